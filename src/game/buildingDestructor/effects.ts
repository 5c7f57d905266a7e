// What a battle shows besides its tiles: smoke, rubble, points, who is lifted out.
import type { int } from '../../kernel/asc';
import type { MovieClip, TextField } from '../../playerglobal/flash';
import { chance } from '../chance';
import { Controller } from '../game/Controller';
import '../particles/ParticleEmitter';
import { ParticleSystem } from '../particles/ParticleSystem';
import { make } from '../symbols/make';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import { Sprite } from './effectPictures';

/** One that rises and fades. Frames from the shortest life on; speeds are pixels a frame. */
function puff(x: number, y: number, sprite: int, shortest: int, spread: int, power: number, range = 1): void {
  const life = shortest + chance.below(spread);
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
    power,
    range,
    false,
    false,
    true,
    ...look,
  );
}
const oneOf3 = (first: int): int => first + chance.below(3);

let steamFrame = false;
/** Now and then: not all that could smoke does. They take turns, whatever they are. */
function isSteaming(): boolean {
  const isLit = steamFrame || chance.random() > 0.7;
  steamFrame = isLit;
  if (chance.random() > 0.7) steamFrame = !steamFrame;
  return isLit;
}
function addSmoke(x: number, y: number): void {
  if (isSteaming()) puff(x, y, oneOf3(Sprite.SMOKE), 10, 5, 1);
}
function addMist(x: number, y: number): void {
  const power = steamFrame ? 2 : 3;
  if (isSteaming()) puff(x, y, Sprite.MIST, 15, 5, power);
}
const addFlame =
  (sprite: int) =>
  (x: number, y: number): void => {
    addSmoke(x, y);
    addSmoke(x, y);
    puff(x, y, sprite, 20, 1, 1);
  };
function addRubbleParticles(x: number, y: number): void {
  if (chance.random() <= 0.5) return;
  const kind = ParticleSystem.RANDOMUPWARDS;
  ParticleSystem.addRandomFrameEmitter(x, y, 2, 1, 1, kind, 15, Sprite.RUBBLE, 0, 3, 1, false, true);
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

/** It stays where it is on the screen. */
function addAntiGravParticle(x: number, y: number): void {
  const clip = make<MovieClip>('AntiGravParticle');
  clip.x = x + (Battle.gameContainer?.x ?? 0);
  clip.y = y + (Battle.gameContainer?.y ?? 0);
  Controller.root?.particleClip?.addChild(clip);
}

Battle.__provide({
  addSteam: (x, y) => isSteaming() && puff(x, y, oneOf3(Sprite.STEAM), 10, 5, 6, 3),
  addSmoke,
  addSmokeUp: (x, y) => isSteaming() && puff(x, y, oneOf3(Sprite.SMOKE), 10, 5, 3),
  addSmokeUpShort: (x, y) => isSteaming() && puff(x, y, oneOf3(Sprite.SMOKE), 1, 3, 3),
  addMist,
  addFireBall: addFlame(Sprite.FIREBALL),
  addFireBall2: addFlame(Sprite.BRIGHT_FIREBALL),
  addSmoke2: (x, y) => puff(x, y, Sprite.MIST, 17, 5, 1),
  addSmoke2_small: (x, y) => puff(x, y, Sprite.SMALL_MIST, 17, 5, 1),
  addSmoke2_front: (x, y) => puff(x, y, oneOf3(Sprite.SMOKE), 17, 5, 1),
  addHurricaneParticle: (x, y) => puff(x, y, Sprite.HURRICANE, 10, 5, 8, 2),
  addRubbleParticles,
  addAntiGravParticle,
  addPointsFloater,
  addAirliftClip,
});
