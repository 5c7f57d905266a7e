/*
 * Runs `VersionControl` without a film or a network: a subclass records the frame that would be
 * shown, and the website's answer is put directly into `loader`. `open` takes a clip through
 * `init`, and `answered` then feeds it one answer.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { settings } from '../general/settings';
import { VersionControl } from './VersionControl';

/** The content of a fake local storage. */
const stored = new Map<string, string>();
Object.assign(globalThis, {
  localStorage: { getItem: (k: string) => stored.get(k), setItem: (k: string, v: string) => stored.set(k, v) },
});
// Without a site, `oldVersionDetected` would never show `checkPrompt`.
settings.studioSite = 'https://x.y';

class Clip extends VersionControl {
  override gotoAndStop(frame: string): void {
    this.shown = frame;
  }
  declare shown: string;
}
function open(daysAfterRelease: number): Clip {
  const clip = new Clip();
  // Stays empty if `init` chooses no frame.
  clip.shown = '';
  clip.v_num = { text: '' } as VersionControl['v_num'];
  clip.v_num_new = { text: '' } as VersionControl['v_num'];
  clip.init(1, '1.0', new Date(Date.now() - daysAfterRelease * 86_400_000), 'slug');
  return clip;
}
const answered = (data: string): [string, string | undefined] => {
  const clip = open(8);
  clip.loader = { data } as VersionControl['loader'];
  clip.versionDataReceived();
  return [clip.shown, clip.v_num_new?.text];
};
// Each handled answer is noted in the storage, which would make later clips start at
// `oldButChecked`.
beforeEach(() => stored.clear());

test('a week after its release, the game offers to check for a newer version, until the player does so', () => {
  // The distance in time is absolute, so a release date 8 days ahead also counts.
  assert.deepEqual([open(3).shown, open(8).shown, open(-8).shown], ['', 'checkPrompt', 'checkPrompt']);
  answered('');
  assert.equal(open(8).shown, 'oldButChecked');
});

test('the answer of the website decides what the clip shows', () => {
  assert.equal(answered('s=1&lv=1.0&zip=a.zip')[0], 'noNewVersion');
  // The last `lv` wins, and `%2E` isn't decoded.
  assert.deepEqual(answered('s=1&lv=1.1&lv=1%2E2&zip=a.zip'), ['newVersionFound', 'v1%2E2']);
  for (const answer of ['s=0&lv=2', 's=1', '']) assert.equal(answered(answer)[0], 'oldButChecked', answer);
});
