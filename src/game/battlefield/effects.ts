// Visual effects: smoke, rubble, the score that floats up from a kill, and the helicopter that picks up units.
import type { int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { chance } from '../general/chance';
import { make } from '../general/make';
import { screen } from '../general/screen';
import { addEmitter } from '../particles/ParticleEmitter';
import { ParticleSystem } from '../particles/ParticleSystem';
import { UnitConfig, type UnitType } from '../tables/UnitConfig';
import { Battle } from './battleState';
import { EffectPicture } from './effectPictures';

/**
 * Adds a particle that rises and fades out. It exists for `minLife` frames and a random number of further frames below
 * `lifeRange`. It rises by `speed` pixels a frame, minus a random integer below `speedRange`.
 */
function puff(
  x: number,
  y: number,
  sprite: int,
  minLife: int,
  lifeRange: int,
  speed: number,
  speedRange: int = 1,
): void {
  addEmitter(x, y, sprite, {
    particleType: ParticleSystem.STEAM,
    particleLifeSpan: minLife + chance.below(lifeRange),
    particlePower: speed,
    particlePowerRange: speedRange,
    fadeAway: true,
    animate: true,
  });
}
const randomVariant = (first: int): int => first + chance.below(3);

/** Not reset for each battle, because it only matters for how smoke looks. */
let isSmoking = false;
/**
 * Returns true for several calls in a row, then false for several, at random, so that smoke rises in puffs. All sources
 * of smoke share this state.
 */
function shouldEmitSmoke(): boolean {
  const emits = isSmoking || chance.random() > 0.7;
  isSmoking = emits;
  if (chance.random() > 0.7) isSmoking = !isSmoking;
  return emits;
}
type Effect = (x: number, y: number) => void;
export const addSteam: Effect = (x, y) =>
  shouldEmitSmoke() && puff(x, y, randomVariant(EffectPicture.STEAM), 10, 5, 6, 3);
export const addSmoke: Effect = (x, y) => shouldEmitSmoke() && puff(x, y, randomVariant(EffectPicture.SMOKE), 10, 5, 1);
export const addSmokeUp: Effect = (x, y) =>
  shouldEmitSmoke() && puff(x, y, randomVariant(EffectPicture.SMOKE), 10, 5, 3);
export const addSmokeUpShort: Effect = (x, y) =>
  shouldEmitSmoke() && puff(x, y, randomVariant(EffectPicture.SMOKE), 1, 3, 3);
export const addMist: Effect = (x, y) => {
  const speed = isSmoking ? 2 : 3; // the first mist of a series rises faster
  if (shouldEmitSmoke()) puff(x, y, EffectPicture.MIST, 15, 5, speed);
};
export const addSmoke2: Effect = (x, y) => puff(x, y, EffectPicture.MIST, 17, 5, 1);
export const addSmoke2_small: Effect = (x, y) => puff(x, y, EffectPicture.SMALL_MIST, 17, 5, 1);
export const addSmoke2_front: Effect = (x, y) => puff(x, y, randomVariant(EffectPicture.SMOKE), 17, 5, 1);
export const addHurricaneParticle: Effect = (x, y) => puff(x, y, EffectPicture.HURRICANE, 10, 5, 8, 2);
/** Returns an effect that adds a ball of flame with a trail of smoke. */
const flame =
  (sprite: int): Effect =>
  (x, y) => {
    addSmoke(x, y);
    addSmoke(x, y);
    puff(x, y, sprite, 20, 1, 1);
  };
export const addFireBall = flame(EffectPicture.FIREBALL);
export const addFireBall2 = flame(EffectPicture.BRIGHT_FIREBALL);
export function addRubbleParticles(x: number, y: number): void {
  if (chance.random() <= 0.5) return;
  addEmitter(x, y, EffectPicture.RUBBLE, {
    particleType: ParticleSystem.RANDOMUPWARDS,
    sparksToEmit: 2,
    particleLifeSpan: 15,
    particlePower: 3,
    gravity: true,
    randomFrame: true,
  });
}

// effects that are clips instead of particles

/** Shows the rising rings of an anti-gravity field at a point of the map. They don't move when the view scrolls. */
export function addAntiGravParticle(x: number, y: number): void {
  const clip = make('AntiGravParticle');
  clip.x = x + Battle.mapContainer.x;
  clip.y = y + Battle.mapContainer.y;
  screen.battleScreen.particleClip.addChild(clip);
}
/** The names of the text fields: one for the score, and four copies behind it that form its outline. */
const TEXT_FIELDS = ['edge1', 'edge2', 'edge3', 'edge4', 'pointValue'] as const;
export function addPointsFloater(x: number, y: number, points: number, prefix = ''): void {
  const floater = make('PointsFloater');
  for (const name of TEXT_FIELDS) floater.points[name].text = `${prefix}${points}`;
  floater.x = x;
  floater.y = y;
  Battle.mapContainer.addChild(floater);
}
/** These units fly out of the battle by themselves. All others are picked up by a helicopter. */
const HELICOPTERS: readonly UnitType[] = [UnitConfig.HELICOPTER1, UnitConfig.HELICOPTER2, UnitConfig.HELICOPTERB];
export function addAirliftClip(unitClip: MovieClip, type: UnitType): void {
  const lift = make('AirliftAnim');
  lift.unit.gotoAndStop(unitClip.currentFrame);
  if (HELICOPTERS.includes(type)) lift.chopper.gotoAndStop('off');
  lift.x = unitClip.x;
  lift.y = unitClip.y;
  Battle.layers.explosions.addChild(lift);
}
