// What a battle shows besides its tiles: smoke, rubble, points, who is lifted out.
import type { int } from '../../kernel/asc';
import { type MovieClip, Shape, type TextField } from '../../playerglobal/flash';
import { Cor } from '../Cor';
import { chance } from '../chance';
import { Controller } from '../game/Controller';
import '../particles/ParticleEmitter';
import { ParticleSystem } from '../particles/ParticleSystem';
import { make } from '../symbols/make';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';

/** By their ids: symbol, size, and how much is left of red, green and blue. */
const SPRITES: readonly (readonly [string, number, number, number, number])[] = [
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
const FIREBALL = 0;
const RUBBLE = 1;
const STEAM = 6;
const SMOKE = 9;
const MIST = 15;
const HURRICANE = 16;
const BRIGHT_FIREBALL = 17;
const SMALL_MIST = 18;
/** What battles show; the other sprites are drawn when somebody asks for them. */
const IN_USE = [RUBBLE, SMOKE, SMOKE + 1, SMOKE + 2, MIST, BRIGHT_FIREBALL, SMALL_MIST];

/** Registers the sprites once, and draws them in steps. */
export function* prepareEffects(root: MovieClip): Generator<void> {
  if (ParticleSystem.inited) return;
  ParticleSystem.init(root, Battle.VIEWWINDOWWIDTH, Battle.VIEWWINDOWHEIGHT);
  for (const [symbol, ...look] of SPRITES) ParticleSystem.addParticleSprite(make(symbol), ...look);
  for (const id of IN_USE) yield* ParticleSystem.particleSprites[id]?.prepare() ?? [];
  const explosion = make<MovieClip & { readonly exp1: MovieClip; readonly exp2: MovieClip }>('ExplosionAnim');
  yield* drawForGood(explosion, 2.8);
  for (const debris of [explosion.exp1, explosion.exp2]) yield* drawForGood(debris, 2.4);
}
/** Explosions come in swarms, twice as large as drawn. At these scales their pictures just fit textures of 256 and 128 pixels. */
function* drawForGood(clip: MovieClip, largest: number): Generator<void> {
  const scale = Math.min(2 * Cor.gamepadScale, largest);
  for (let frame = 1; frame <= clip.totalFrames; frame++) {
    clip.gotoAndStop(frame);
    for (let i = 0; i < clip.numChildren; i++) {
      const child = clip.getChildAt(i);
      if (child instanceof Shape) child.graphics.__drawForGood(scale);
    }
    yield;
  }
}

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
  if (isSteaming()) puff(x, y, oneOf3(SMOKE), 10, 5, 1);
}
function addMist(x: number, y: number): void {
  const power = steamFrame ? 2 : 3;
  if (isSteaming()) puff(x, y, MIST, 15, 5, power);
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
  ParticleSystem.addRandomFrameEmitter(x, y, 2, 1, 1, kind, 15, RUBBLE, 0, 3, 1, false, true);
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
  addSteam: (x, y) => isSteaming() && puff(x, y, oneOf3(STEAM), 10, 5, 6, 3),
  addSmoke,
  addSmokeUp: (x, y) => isSteaming() && puff(x, y, oneOf3(SMOKE), 10, 5, 3),
  addSmokeUpShort: (x, y) => isSteaming() && puff(x, y, oneOf3(SMOKE), 1, 3, 3),
  addMist,
  addFireBall: addFlame(FIREBALL),
  addFireBall2: addFlame(BRIGHT_FIREBALL),
  addSmoke2: (x, y) => puff(x, y, MIST, 17, 5, 1),
  addSmoke2_small: (x, y) => puff(x, y, SMALL_MIST, 17, 5, 1),
  addSmoke2_front: (x, y) => puff(x, y, oneOf3(SMOKE), 17, 5, 1),
  addHurricaneParticle: (x, y) => puff(x, y, HURRICANE, 10, 5, 8, 2),
  addRubbleParticles,
  addAntiGravParticle,
  addPointsFloater,
  addAirliftClip,
});
