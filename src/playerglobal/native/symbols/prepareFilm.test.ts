import assert from 'node:assert/strict';
import { beforeEach, mock, test } from 'node:test';
import { film } from '../../../../tools/testing/fakes/timelines';
import { clock } from '../../../kernel/asc';
import type { SWFProgressEvent } from '../format/swf/events/SWFProgressEvent';
import { TagImportAssets } from '../format/swf/tags/assetNames';
import { TagDefineBits } from '../format/swf/tags/TagDefineBits';
import { TagDefineBitsLossless } from '../format/swf/tags/TagDefineBitsLossless';
import { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import { current } from '../now';
import { prepareFilm } from './prepareFilm';

type Tag = Parameters<typeof film>[0][number];
const frames: (() => void)[] = [];
const decoding: [tag: Tag, done: () => void, failed: () => void][] = [];
beforeEach(() => {
  frames.length = 0;
  decoding.length = 0;
  mock.restoreAll();
  mock.method(clock, 'requestAnimationFrame', (callback: () => void) => frames.push(callback));
});
const load = (...given: (typeof decoding)[number]): void => void decoding.push(given);
const nextFrame = () => frames.shift()?.();
/** Waits until a preparation has begun. It begins soon after the call, without waiting for a frame. */
const begin = () => Promise.resolve();
const many = <T extends Tag>(count: number, type: new () => T): T[] =>
  Array.from({ length: count }, (_, i) => Object.assign(new type(), { characterId: i + 1 }));

function prepare(tags: readonly Tag[], names = {}) {
  const swf = film(tags, [[]], names);
  const log: string[] = [];
  let progress = 0;
  swf.addEventListener('progress', (event) => {
    progress = (event as SWFProgressEvent).processed;
  });
  prepareFilm(
    swf,
    () => log.push('complete'),
    (reason) => log.push(reason),
    load,
  );
  return { swf, log, getProgress: () => progress };
}

test('at most 512 pictures are decoded at a time; the film is complete in the frame after the last one', async () => {
  const { swf, log, getProgress } = prepare(many(600, TagDefineBits));
  prepareFilm(
    swf,
    () => {},
    () => {},
  );
  await begin();
  assert.deepEqual([decoding.length, getProgress()], [512, 0]);
  for (const [, done] of decoding.slice(0, 10)) done();
  assert.deepEqual([decoding.length, getProgress()], [512, 10]);
  nextFrame();
  assert.equal(decoding.length, 522);
  for (let i = 0; i < 2; i++) {
    for (const [, done] of decoding) done();
    assert.deepEqual(log, []);
    nextFrame();
  }
  assert.deepEqual([decoding.length, getProgress(), log, frames.length], [600, 600, ['complete'], 0]);
  prepareFilm(
    swf,
    () => log.push('at once'),
    () => {},
  );
  assert.equal(log.at(-1), 'at once');
});

test('a film without encoded pictures is complete without waiting for a frame', async () => {
  current.frame = 9; // otherwise the sounds would wait for a later frame of the stage
  const { log, getProgress } = prepare([...many(400, TagDefineSound), ...many(400, TagDefineBitsLossless)]);
  assert.deepEqual(log, []);
  await begin();
  assert.deepEqual([decoding.length, getProgress(), log], [0, 800, ['complete']]);
  const none = prepare([]);
  await begin();
  assert.deepEqual([none.log, frames.length], [['complete'], 0]);
});

test('a film fails if one of its pictures fails, but not if an import fails', async () => {
  const imported = Object.assign(new TagImportAssets(), { url: 'other.swf' });
  const [first, second] = many(2, TagDefineBits) as [TagDefineBits, TagDefineBits];
  const { swf, log } = prepare([imported, first, second], { 2: 'film.Sky' });
  await begin();
  assert.equal(decoding.length, 3);
  const [fromSky, , fromImport] = decoding as [(typeof decoding)[0], unknown, (typeof decoding)[0]];
  fromImport[2]();
  assert.deepEqual(log, []);
  fromSky[2]();
  for (const [, done, failed] of decoding) {
    failed();
    done();
  }
  nextFrame();
  assert.deepEqual([log, frames.length], [[`Can't decompress image (tagId = 2, symbol = "film.Sky").`], 0]);
  const later: string[] = [];
  prepareFilm(
    swf,
    () => {},
    (reason) => later.push(reason),
  );
  assert.equal(later[0], '');
});

test('an unregistered film can not be prepared', () => {
  const swf = film([], [[]]);
  swf.unregister();
  const reasons: string[] = [];
  prepareFilm(
    swf,
    () => {},
    (reason) => reasons.push(reason),
  );
  assert.deepEqual(reasons, ['SWF was unregister while loading abc.js']);
});
