// What explosions do to the tiles that they reach, and what they look like: two things, which callers combine.
import { b2Vec2 } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { tileOf } from '../box2dTiles/basicTile';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import type { Tile } from '../box2dTiles/Tile';
import { chance } from '../chance';
import { ScreenShaker } from '../general/ScreenShaker';
import { SoundController } from '../sound/SoundController';
import { make } from '../symbols/make';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import type { CannonBall } from './CannonBall';
import type { FragileBlock } from './FragileBlock';
import { MovingFireBall } from './MovingFireBall';
import { view } from './view';
import { isHitAt } from './weakSpots';

/** In pixels along each axis: nearer tiles are pushed away, those beyond are pulled. */
const REACH = 90;
// the larger, the weaker the push
const LIGHT = 30;
const FIRM = 15;
/** A friend's explosion spares people who stand further away. */
const PEOPLE_DISTANCE = 50;
const push = new b2Vec2();

/** How far a tile is pushed along an axis. */
const pushAlong = (at: number, source: number): number => {
  const force = REACH - Math.abs(at - source);
  return at < source ? -force : force;
};
function pushTile(tile: Tile, source: Tile, power: number, weight: int): void {
  const body = tile.box2dBody;
  if (!body || !tile.clip || !source.clip) return;
  push.Set(
    (pushAlong(tile.clip.x, source.clip.x) / weight) * power,
    (pushAlong(tile.clip.y, source.clip.y) / weight) * power,
  );
  body.ApplyImpulse(push, body.GetPosition());
}
/** Pushes, cracks, lights and hurts what touches the source, or the ring around it. Each tile feels a source once. */
function explode(source: Tile, power: number): void {
  const ball = source.kind === 'ball' ? source : null;
  for (let edge = source.box2dBody?.m_contactList; edge; edge = edge.next) {
    const tile = tileOf(edge.other);
    if (!tile || tile.lastExpHit === source) continue;
    if (tile.kind === 'block') hitBlock(tile, source, power, ball?.startsFire ?? false);
    else if (tile.kind === 'object') hitObject(tile, source, power, ball);
    else if (tile.kind === 'chunk') {
      pushTile(tile, source, power, LIGHT);
      tile.lastExpHit = source;
    } else if (tile.kind === 'unit' && (ball ? !ball.startsFire && !ball.friendly : source.kind !== 'unit')) {
      tile.applyDamage(5 * power);
      pushTile(tile, source, power, LIGHT);
      tile.lastExpHit = source;
    }
  }
}
function hitBlock(block: CrackableBlock, source: Tile, power: number, isFire: boolean): void {
  if (block.isBridge || block.isTough) block.indestructible = false;
  if (block.indestructible || block.destroyed) return;
  block.lastExpHit = source;
  if (block.broken) return;
  if (isFire) block.setOnFire();
  else block.addCrack(2, false);
  pushTile(block, source, power, FIRM);
}
function hitObject(object: FragileBlock, source: Tile, power: number, ball: CannonBall | null): void {
  const { clip } = object;
  if (!clip || !source.clip) return;
  const { x, y } = source.clip;
  const isFar = Math.abs(clip.x - x) > PEOPLE_DISTANCE || Math.abs(clip.y - y) > PEOPLE_DISTANCE;
  if (ball?.friendly && object.isPerson() && isFar) return;
  if (ball?.startsFire) {
    object.setOnFire();
    return;
  }
  object.lastExpHit = source;
  if (isHitAt(object, x, y)) {
    pushTile(object, source, power, FIRM);
    object.applyDamage(power, clip.x < x ? 1 : -1);
  } else if (ball) object.bossTipCount++;
}

/** A little beyond the sides of the view, and over the strip below it. */
const isSeen = (x: number, y: number): boolean =>
  x > view.left - 50 && x < view.right + 50 && y > view.top && y < view.bottom + 30;
function addExplosion(x: number, y: number, scale = 1, container: MovieClip | null = null, fireballs = true): void {
  if (!isSeen(x, y)) {
    SoundController.playSound('explosion_quiet');
    return;
  }
  const explosion = make<MovieClip>('ExplosionAnim');
  explosion.x = x;
  explosion.y = y;
  explosion.scaleX = 2 * scale;
  explosion.scaleY = 2 * scale;
  (container ?? Battle.explosionContainer)?.addChild(explosion);
  if (fireballs) for (let count = 0; count < 2 + chance.below(3); count++) Battle.addMovingFireball(x, y);
  SoundController.playSound('explosion');
  ScreenShaker.shakeScreen(1, 3);
}
function addMovingFireball(x: number, y: number): void {
  const fireball = new MovingFireBall();
  fireball.xPos = x + chance.below(10) - 5;
  fireball.yPos = y + chance.below(10) - 5;
  fireball.vX = 20 * chance.random() - 10;
  fireball.vY = -5 - chance.below(8);
  fireball.life += chance.below(14) - 7;
  fireball.big = chance.random() > 0.3;
  fireball.front = chance.random() > 0.5;
  Battle.movingFireballs.push(fireball);
}

Battle.__provide({
  addExplosion,
  addMovingFireball,
  addExplosiveForce: (ball) => explode(ball, ball.power),
  addExplosiveForce_block: explode,
});
