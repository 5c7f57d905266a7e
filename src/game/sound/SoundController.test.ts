/*
 * Checks `SoundController` with stub clips that record in `played` what they were told to play.
 * The controller is static, so its clips, switches and current tune outlast a test. Each test
 * therefore passes in its own clips and ends with an empty `init`, which sets them back to null.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { SoundId } from '../general/labels';
import { SoundController } from './SoundController';

test('an effect with several versions never plays the same one twice in a row', () => {
  const played: string[] = [];
  const clips = ['impact', 'impact_2', 'impact_3', 'coin'].map((name) => ({
    name,
    currentFrame: 1,
    gotoAndPlay(frame: number) {
      // `playSound` reads this frame to decide whether the effect has only just begun, so the stub
      // has to move as a real clip would.
      this.currentFrame = frame;
      played.push(name);
    },
  }));
  SoundController.init({ getChildByName: (name: string) => clips.find((clip) => clip.name === name) ?? null } as never);
  const play = (id: SoundId, times: number) => {
    for (let i = 0; i < times; i++) {
      SoundController.playSound(id);
      SoundController.playSound(id); // is ignored, because the effect has just started
      for (const clip of clips) clip.currentFrame = 1;
    }
    // Empties `played` as well as returning it, so each call reports only its own plays.
    return played.splice(0);
  };
  const takes = play('impact', 60);
  assert.equal(takes.length, 60);
  // With three versions, `playSound` steps on by 1 or 2 modulo 3: after index 2 comes 0 or 1,
  // never 2. The first name is compared with undefined and passes.
  assert.ok(takes.every((name, i) => name !== takes[i - 1]));
  assert.equal(new Set(takes).size, 3);
  // A single version leaves no others, so the index stays (0 + 1 + 0) % 1 = 0 and the effect may
  // repeat.
  assert.deepEqual(play('coin', 3), ['coin', 'coin', 'coin']);
  assert.deepEqual(play('nothing' as SoundId, 1), []);
  SoundController.init();
});

test('music that is turned on again plays the tune of the current screen', () => {
  const played: string[] = [];
  SoundController.init(null, { gotoAndPlay: (label: string) => played.push(label), gotoAndStop() {} } as never);
  SoundController.playMusic('tune1');
  SoundController.toggleMusic();
  SoundController.toggleMusic();
  SoundController.toggleMusic();
  SoundController.playMusic('tune2');
  // The second 'tune1' comes from switching music back on. 'tune2' was requested while music was
  // off, so it was only remembered.
  assert.deepEqual(played, ['tune1', 'tune1']);
  SoundController.toggleMusic();
  assert.deepEqual(played, ['tune1', 'tune1', 'tune2']);
  // Clears the current tune, which `init` leaves alone. The four toggles have already left music
  // on.
  SoundController.stopMusic();
  SoundController.init();
});
