// What a battle shows besides its tiles: smoke, rubble, points, who is lifted out.
import type { int } from '../../kernel/asc';
import { ColorTransform, type MovieClip, type TextField } from '../../playerglobal/flash';
import { chance } from '../chance';
import { type ParticleSprite, ParticleSystem } from '../particles/ParticleSystem';
import { make } from '../symbols/make';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';

const PLAIN = new ColorTransform();
const DARK = new ColorTransform(0.4, 0.4, 0.4);
const smoke: ParticleSprite[] = [[], [], []];
const cloud: ParticleSprite = [];
const smallCloud: ParticleSprite = [];
const flame: ParticleSprite = [];
const rubble: ParticleSprite = [];

/** Takes the pictures of all particles, some with each step. Whatever moves shows every second frame of its symbol. */
export function* prepareEffects(): Generator<void> {
  yield* ParticleSystem.__take(smoke[0] as ParticleSprite, 'SteamParticle1', 0.5, 2, DARK);
  yield* ParticleSystem.__take(smoke[1] as ParticleSprite, 'SteamParticle2', 0.75, 2, DARK);
  yield* ParticleSystem.__take(smoke[2] as ParticleSprite, 'SteamParticle3', 0.6, 2, DARK);
  yield* ParticleSystem.__take(cloud, 'MistParticle', 0.6, 2, PLAIN);
  yield* ParticleSystem.__take(smallCloud, 'MistParticle', 0.45, 2, new ColorTransform(0.8, 0.8, 0.8));
  yield* ParticleSystem.__take(flame, 'FireballAnim', 0.75, 2, new ColorTransform(1, 1, 0.7));
  yield* ParticleSystem.__take(rubble, 'RubbleParticles', 3, 1, PLAIN);
}

/** It drifts to the left, or not. */
function puff(sprite: ParticleSprite, x: number, y: number, rise: number, shortest: int, longest: int): void {
  const life = shortest + chance.below(longest - shortest + 1);
  ParticleSystem.__puff(sprite, x + chance.below(4) - 2, y + chance.below(4) - 2, -chance.below(2), -rise, life);
}
const anySmoke = (): ParticleSprite => smoke[chance.below(smoke.length)] as ParticleSprite;

let isSmoking = false;
/** Now and then: not all that could smoke does. */
function addSmoke(x: number, y: number, rise = 1): void {
  const isLit = isSmoking || chance.random() > 0.7;
  if (isLit) puff(anySmoke(), x, y, rise, 10, 14);
  isSmoking = isLit;
  if (chance.random() > 0.7) isSmoking = !isSmoking;
}
function addFireBall2(x: number, y: number): void {
  addSmoke(x, y);
  addSmoke(x, y);
  puff(flame, x, y, 1, 20, 20);
}
function addRubbleParticles(x: number, y: number): void {
  if (chance.random() <= 0.5) return;
  for (let i = 0; i < 2; i++)
    ParticleSystem.__chip(rubble, chance.below(rubble.length), x, y, chance.below(6) - 3, -chance.below(3), 15);
}

// clips that play once

type Floater = MovieClip & { readonly points: MovieClip & Record<string, TextField> };
/** The text, and the same around it as its edge. */
const TEXTS = ['edge1', 'edge2', 'edge3', 'edge4', 'pointValue'];
function addPointsFloater(x: number, y: number, points: number, prefix = ''): void {
  const floater = make<Floater>('PointsFloater');
  for (const name of TEXTS) {
    const field = floater.points[name];
    if (field) field.text = `${prefix}${points}`;
  }
  floater.x = x;
  floater.y = y;
  Battle.gameContainer?.addChild(floater);
}
/** Units that leave without the airlift's help: they fly. */
const FLYERS = [6, 7, 18];
function addAirliftClip(unitClip: MovieClip): void {
  const lift = make<MovieClip & { readonly unit: MovieClip; readonly chopper: MovieClip }>('AirliftAnim');
  lift.unit.gotoAndStop(unitClip.currentFrame);
  if (FLYERS.includes(unitClip.currentFrame)) lift.chopper.gotoAndStop('off');
  lift.x = unitClip.x;
  lift.y = unitClip.y;
  Battle.explosionContainer?.addChild(lift);
}

Battle.__provide({
  addSmoke,
  addSmokeUp: (x, y) => addSmoke(x, y, 3),
  addSmoke2: (x, y) => puff(cloud, x, y, 1, 17, 21),
  addSmoke2_small: (x, y) => puff(smallCloud, x, y, 1, 17, 21),
  addSmoke2_front: (x, y) => puff(anySmoke(), x, y, 1, 17, 21),
  addFireBall2,
  addRubbleParticles,
  addPointsFloater,
  addAirliftClip,
});
