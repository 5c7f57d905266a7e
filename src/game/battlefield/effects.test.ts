/*
 * Checks effects by what they leave behind, not by how they look. The first test swaps the
 * particle system's sprites for numbered placeholders, fires each effect thousands of times and
 * compares the extremes of the emitters' properties. The second moves the camera and reads where a
 * clip lands. Both change shared state, so each puts it back at its end.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { startBattles } from '../../../tools/testing/battle';
import { setFields } from '../../../tools/testing/setFields';
import { MovieClip } from '../../playerglobal/flash';
import { resetBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { ParticleSystem } from '../particles/ParticleSystem';
import { Battle } from './battleState';
import * as effects from './effects';

before(startBattles);

test('each kind of smoke has its own pictures, duration and speed', () => {
  const { particleSprites, particleLayers } = ParticleSystem;
  // The index of a placeholder equals its sprite id, so `indexOf` below turns an emitter's sprite
  // back into its id.
  const sprites = Array.from({ length: 20 }, (_, id) => ({ id }));
  setFields(ParticleSystem, { particleSprites: sprites as never, particleLayers: [{}] as never });
  /** Returns the values that each property of the particles takes, in ascending order. */
  const valuesOf = (effect: (x: number, y: number) => void): string => {
    // A fresh list keeps the emitters of the previous effect out of this one's ranges.
    ParticleSystem.activeEmitters = [];
    // Smoke is skipped at random and its values are random, so many calls are needed to meet both
    // extremes. The x of 7.5 is expected back as 7.
    for (let i = 0; i < 3000; i++) effect(7.5, 8);
    const emitted = ParticleSystem.activeEmitters.map((emitter) => [
      emitter.xPos,
      emitter.yPos,
      sprites.indexOf(emitter.particleSprite as never),
      emitter.particleLifeSpan,
      emitter.particlePower,
      emitter.particlePowerRange,
    ]);
    const ranges = [0, 1, 2, 3, 4, 5].map((property) => {
      const values = [...new Set(emitted.map((particle) => particle[property]!))].sort((a, b) => a - b);
      // Only the extremes are shown: fire uses sprites 0 and 9 to 11, which gives `0-11`.
      return values.length > 1 ? `${values[0]}-${values.at(-1)}` : `${values[0]}`;
    });
    return ranges.join(' ');
  };
  assert.deepEqual(
    {
      steam: valuesOf(effects.addSteam),
      short: valuesOf(effects.addSmokeUpShort),
      mist: valuesOf(effects.addMist),
      hurricane: valuesOf(effects.addHurricaneParticle),
      fire: valuesOf(effects.addFireBall), // with smoke
    },
    {
      steam: '7 8 6-8 10-14 6 3',
      short: '7 8 9-11 1-3 3 1',
      mist: '7 8 15 15-19 2-3 1',
      hurricane: '7 8 16 10-14 8 2',
      fire: '7 8 0-11 10-20 1 1',
    },
  );
  setFields(ParticleSystem, { particleSprites, particleLayers, activeEmitters: [] });
});

test('the rings of an anti-gravity field appear where the view shows that point of the map', () => {
  const particleClip = new MovieClip();
  screen.root = { ...screen.battleScreen, particleClip } as never;
  // With this camera, map point (300, 200) appears at 300 - 100 = 200 and 200 - 20 = 180.
  Object.assign(Battle.mapContainer, { x: -100, y: -20 });
  effects.addAntiGravParticle(300, 200);
  const rings = particleClip.getChildAt(0);
  assert.deepEqual([rings?.x, rings?.y], [200, 180]);
  screen.root = null;
  resetBattle();
});
