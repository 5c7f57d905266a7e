// Visual effects: smoke, rubble, the score that floats up from a kill, and the helicopter that picks up units.
import type { int } from '../../kernel/asc';
import type { MovieClip, TextField } from '../../playerglobal/flash';
import { chance } from '../chance';
import '../particles/ParticleEmitter';
import { ParticleSystem } from '../particles/ParticleSystem';
import { make } from '../symbols/make';
import { Battle } from './battleState';
import { Sprite } from './effectPictures';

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
  const life = minLife + chance.below(lifeRange);
  const look = [false, true, true] as const;
  ParticleSystem.addEmitter(
    x,
    y,
    1,
    1,
    1,
    ParticleSystem.STEAM,
    life,
    sprite,
    0,
    speed,
    speedRange,
    false,
    false,
    true,
    ...look,
  );
}
const randomVariant = (first: int): int => first + chance.below(3);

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
export const addSmoke: Effect = (x, y) => shouldEmitSmoke() && puff(x, y, randomVariant(Sprite.SMOKE), 10, 5, 1);
export const addSmokeUp: Effect = (x, y) => shouldEmitSmoke() && puff(x, y, randomVariant(Sprite.SMOKE), 10, 5, 3);
export const addSmoke2: Effect = (x, y) => puff(x, y, Sprite.MIST, 17, 5, 1);
export const addSmoke2_small: Effect = (x, y) => puff(x, y, Sprite.SMALL_MIST, 17, 5, 1);
export const addSmoke2_front: Effect = (x, y) => puff(x, y, randomVariant(Sprite.SMOKE), 17, 5, 1);
/** Adds a ball of flame with a trail of smoke. */
export const addFireBall2: Effect = (x, y) => {
  addSmoke(x, y);
  addSmoke(x, y);
  puff(x, y, Sprite.BRIGHT_FIREBALL, 20, 1, 1);
};
export function addRubbleParticles(x: number, y: number): void {
  if (chance.random() <= 0.5) return;
  const kind = ParticleSystem.RANDOMUPWARDS;
  ParticleSystem.addRandomFrameEmitter(x, y, 2, 1, 1, kind, 15, Sprite.RUBBLE, 0, 3, 1, false, true);
}

// effects that are clips instead of particles

type Floater = MovieClip & { readonly points: MovieClip & Record<string, TextField> };
/** The names of the text fields: one for the score, and four copies behind it that form its outline. */
const TEXT_FIELDS = ['edge1', 'edge2', 'edge3', 'edge4', 'pointValue'];
export function addPointsFloater(x: number, y: number, points: number, prefix = ''): void {
  const floater = make<Floater>('PointsFloater');
  for (const name of TEXT_FIELDS) {
    const field = floater.points[name];
    if (field) field.text = `${prefix}${points}`;
  }
  floater.x = x;
  floater.y = y;
  Battle.gameContainer?.addChild(floater);
}
/** Frame numbers of the flying units in their clip. They leave the battle without a helicopter. */
const FLYER_FRAMES = [6, 7, 18];
export function addAirliftClip(unitClip: MovieClip): void {
  const lift = make<MovieClip & { readonly unit: MovieClip; readonly chopper: MovieClip }>('AirliftAnim');
  lift.unit.gotoAndStop(unitClip.currentFrame);
  if (FLYER_FRAMES.includes(unitClip.currentFrame)) lift.chopper.gotoAndStop('off');
  lift.x = unitClip.x;
  lift.y = unitClip.y;
  Battle.explosionContainer?.addChild(lift);
}
