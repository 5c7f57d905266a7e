/*
 * Checks how `sSWFUidUsage` counts the uses of a film: first through sprites that join the stage
 * and are then stopped for their film, then through direct calls that take a class, an instance or
 * a loader. Both tests work on the same global map, the first with a fixed uid, the second with
 * the uid that the registry returns.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { FakeStage } from '../../../../tools/testing/fakes/stage';
import { define } from '../../../kernel/asc';
import { Sprite } from '../../display/Sprite';
import { swf } from '../format/swf/registry';
import type { SWF } from '../format/swf/SWF';
import { setFilm, setReferenceCountByClass, setReferenceCountByInstance, sSWFUidUsage } from './filmUse';

test('the objects of a film are counted while they are on the stage, until the film is unloaded', () => {
  const stage = FakeStage.start();
  const [a, b] = [new Sprite(), new Sprite()];
  for (const o of [a, b]) setFilm(o.__internal, 3, 1);
  const uses = () => sSWFUidUsage.get(3) ?? 0;
  a.addChild(b);
  assert.equal(uses(), 0);
  stage.addChild(a);
  assert.equal(uses(), 2);
  // The drawing and the listener give the sprite something to lose, so that the checks after the
  // stop mean something.
  a.graphics.drawRect(0, 0, 1, 1);
  a.addEventListener('enterFrame', () => {});
  a.__internal.__stopAllMovieClips(true, 3);
  assert.deepEqual([uses(), a.hasEventListener('enterFrame')], [0, false]);
  assert.deepEqual([a.__internal._graphics, b.__internal.__disposed], [null, true]);
});

test('the count of a film can be changed through a class, an instance or a loader of the film', () => {
  const hash = `__${'0123456789abcdef'.repeat(2)}`;
  const film = { uid: -1, getHash: () => hash } as unknown as SWF;
  Object.assign(film, { uid: swf.register(film) });
  const uses = () => sSWFUidUsage.get(film.uid);
  class Hero extends Sprite {
    static {
      define(this, `__${'0123456789abcdef'.repeat(2)}.game::Hero`);
    }
  }
  setReferenceCountByClass(Hero, 1);
  setReferenceCountByInstance(new Hero(), 1);
  setReferenceCountByInstance({ _swf: film }, 1);
  assert.equal(uses(), 3);
  setReferenceCountByInstance({ __swfInstanceUID: film.uid }, -1);
  assert.equal(uses(), 2);
  // 0 resets the count from 2 to 0, -1 can't take it below 0, and the name of `Sprite` contains no
  // film hash, so the last call changes nothing.
  setReferenceCountByClass(Hero, 0);
  setReferenceCountByClass(Hero, -1);
  setReferenceCountByClass(Sprite, 1);
  assert.equal(uses(), 0);
  swf.unregister(film);
});
