// Renders the pictures of effects before the first battle, in small steps, so that the battle doesn't stutter when they
// first appear.
import type { int } from '../../kernel/asc';
import { rasteriseForGood } from '../../playerglobal/extensions';
import { BitmapData, Matrix, type MovieClip, Shape } from '../../playerglobal/flash';
import { Cor } from '../general/Cor';
import { type ClipName, make } from '../general/make';
import { ParticleSystem } from '../particles/ParticleSystem';
import { drawBolt, makeBolt } from './lightning';
import { VIEWWINDOWHEIGHT, VIEWWINDOWWIDTH } from './view';

/** The particle sprites, indexed by id: symbol, scale, and factors for red, green and blue. */
const SPRITES: readonly (readonly [ClipName, number, number, number, number])[] = [
  ['FireballAnim', 0.5, 1, 1, 1],
  ['RubbleParticles', 3, 1, 1, 1],
  ['StarParticles', 1, 0, 1, 0],
  ['StarParticles', 1, 0, 1, 1],
  ['StarParticles', 1, 0, 0, 1],
  ['StarParticles', 1, 1, 0, 1],
  ['SteamParticle1', 1, 1, 1, 1],
  ['SteamParticle2', 0.75, 1, 1, 1],
  ['SteamParticle3', 1.1, 1, 1, 1],
  ['SteamParticle1', 0.5, 0.4, 0.4, 0.4],
  ['SteamParticle2', 0.75, 0.4, 0.4, 0.4],
  ['SteamParticle3', 0.6, 0.4, 0.4, 0.4],
  ['SteamParticle1', 1, 0.4, 0.4, 1],
  ['SteamParticle2', 0.75, 0.7, 0.7, 1],
  ['SteamParticle3', 1.1, 0.4, 0.4, 0.6],
  ['MistParticle', 0.6, 1, 1, 1],
  ['HurricaneParticle', 2, 1, 1, 1],
  ['FireballAnim', 0.75, 1, 1, 0.7],
  ['MistParticle', 0.45, 0.8, 0.8, 0.8],
  ['AntiGravParticle', 1, 1, 1, 1],
];
/** The ids of sprites that effects use. STEAM and SMOKE have three variants each, with consecutive ids. */
export const EffectPicture = {
  FIREBALL: 0,
  RUBBLE: 1,
  STEAM: 6,
  SMOKE: 9,
  MIST: 15,
  HURRICANE: 16,
  BRIGHT_FIREBALL: 17,
  SMALL_MIST: 18,
} as const;
/** The sprites that are rendered in advance. The others are rendered when they are first used. */
const PREPARED: readonly int[] = [
  EffectPicture.RUBBLE,
  EffectPicture.SMOKE,
  EffectPicture.SMOKE + 1,
  EffectPicture.SMOKE + 2,
  EffectPicture.MIST,
  EffectPicture.BRIGHT_FIREBALL,
  EffectPicture.SMALL_MIST,
];

/** Registers and renders the sprites, one in each step of the generator. Does nothing if that has been done. */
export function* prepareEffects(root: MovieClip): Generator<void> {
  if (ParticleSystem.inited) return;
  ParticleSystem.init(root, VIEWWINDOWWIDTH, VIEWWINDOWHEIGHT);
  for (const [symbol, ...look] of SPRITES) ParticleSystem.addParticleSprite(make(symbol), ...look);
  for (const id of PREPARED) yield* ParticleSystem.particleSprites[id]?.prepare() ?? [];
  const explosion = make('ExplosionAnim');
  // at these scales, the bitmaps of explosions just fit into textures of 256 pixels, and those of debris into 128
  yield* cacheFrames(explosion, 2.8);
  for (const debris of [explosion.exp1, explosion.exp2]) yield* cacheFrames(debris, 2.4);
  yield* drawOnce();
}
/**
 * Renders all frames of an explosion's clip and caches their bitmaps. They are rendered at twice the clip's size,
 * because the battle shows it that large. `maxScale` limits the scale, so that small textures are enough.
 */
function* cacheFrames(clip: MovieClip, maxScale: number): Generator<void> {
  const scale = Math.min(2 * Cor.gamepadScale, maxScale);
  for (let frame = 1; frame <= clip.totalFrames; frame++) {
    clip.gotoAndStop(frame);
    for (let i = 0; i < clip.numChildren; i++) {
      const child = clip.getChildAt(i);
      if (child instanceof Shape) rasteriseForGood(child, scale);
    }
    yield;
  }
}
/**
 * Draws floating scores, helicopters, shots and lightning once off-screen, because drawing them for the first time is
 * slow.
 */
function* drawOnce(): Generator<void> {
  const scene = new BitmapData(256, 256, true, 0);
  const middle = new Matrix(1, 0, 0, 1, 128, 128);
  for (const symbol of ['PointsFloater', 'AirliftAnim', 'AllAmmo'] as const) {
    const clip = make(symbol);
    for (let frame = 1; frame <= clip.totalFrames; frame++) {
      clip.gotoAndStop(frame);
      scene.draw(clip, middle);
      yield;
    }
  }
  const bolt = makeBolt(4, 3, false);
  for (let i = 0; i < 4; i++) {
    drawBolt(bolt, -100, -100, 100, 100);
    scene.draw(bolt, middle);
    yield;
  }
  scene.dispose();
}
