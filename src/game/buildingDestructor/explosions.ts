// Explosions of shots, units and level objects.
import { b2Vec2 } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import { Battle } from '../battlefield/battleState';
import { view } from '../battlefield/view';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { type Tile, tileOf } from '../box2dTiles/Tile';
import { chance } from '../general/chance';
import { make } from '../general/make';
import { isNear } from '../general/place';
import { ScreenShaker } from '../general/ScreenShaker';
import { SoundController } from '../sound/SoundController';
import type { CannonBall } from './CannonBall';
import type { FragileBlock } from './FragileBlock';
import { addMovingFireball } from './MovingFireBall';
import { isHitAt } from './weakSpots';

/**
 * Explosions push tiles away that are closer than this, and pull in tiles that are further away. In pixels, for the
 * horizontal and the vertical distance separately.
 */
const REACH = 90;
/** The force of an explosion on units and on pieces of blocks is divided by this. */
const LIGHT_TILE = 30;
/** The force of an explosion on whole blocks and on level objects is divided by this. */
const HEAVY_TILE = 15;
/** Explosions of the player's shots hurt people only within this distance, in pixels along each axis. */
const PEOPLE_DISTANCE = 50;
/** The damage of every explosion to a block. */
const BLOCK_DAMAGE = 2;
/** The damage of an explosion to a unit, for each unit of its power. */
const UNIT_DAMAGE = 5;
const push = new b2Vec2();

/** Returns the force on a tile along one axis. Positive: to the right or down. */
const pushAlong = (at: number, source: number): number => {
  const force = REACH - Math.abs(at - source);
  return at < source ? -force : force;
};
function pushTile(tile: Tile, source: Tile, power: number, divisor: int): void {
  const body = tile.box2dBody;
  if (!body) return;
  push.Set((pushAlong(tile.x, source.x) / divisor) * power, (pushAlong(tile.y, source.y) / divisor) * power);
  body.ApplyImpulse(push, body.GetPosition());
}
/**
 * The tiles that can explode: all except blocks. The physics engine keeps no contacts between joined bodies, nor between
 * bodies that can't move, so the explosion of a block would spare the blocks around it. To blow up a block, launch an
 * explosive shot in its place.
 */
type Source = Exclude<Tile, CrackableBlock>;
/** Shows an explosion at a tile, `source`, and applies its force. */
export function explode(source: Source, power: number, scale = 1): void {
  showExplosion(source, scale);
  addExplosiveForce(source, power);
}
/**
 * Pushes, cracks, ignites and damages the tiles that touch the exploding tile, `source`, or its explosion sensor. Each
 * source affects a tile only once.
 */
export function addExplosiveForce(source: Source, power: number): void {
  const ball = source.kind === 'ball' ? source : null;
  for (let edge = source.box2dBody?.m_contactList; edge; edge = edge.next) {
    const tile = tileOf(edge.other);
    if (!tile || tile.lastExpHit === source) continue;
    if (tile.kind === 'block') hitBlock(tile, source, power, ball?.type.startsFire ?? false);
    else if (tile.kind === 'object') hitObject(tile, source, power, ball);
    else if (tile.kind === 'chunk') {
      pushTile(tile, source, power, LIGHT_TILE);
      tile.lastExpHit = source;
    } else if (tile.kind === 'unit' && (ball ? !ball.type.startsFire && !ball.friendly : source.kind !== 'unit')) {
      tile.applyDamage(UNIT_DAMAGE * power);
      pushTile(tile, source, power, LIGHT_TILE);
      tile.lastExpHit = source;
    }
  }
}
function hitBlock(block: CrackableBlock, source: Tile, power: number, isFire: boolean): void {
  block.soften();
  if (block.indestructible) return;
  block.lastExpHit = source;
  if (isFire) block.setOnFire();
  else block.applyDamage(BLOCK_DAMAGE, false);
  pushTile(block, source, power, HEAVY_TILE);
}
function hitObject(object: FragileBlock, source: Tile, power: number, ball: CannonBall | null): void {
  if (ball?.friendly && object.isPerson() && !isNear(object, source, PEOPLE_DISTANCE)) return;
  if (ball?.type.startsFire) {
    object.setOnFire();
    return;
  }
  object.lastExpHit = source;
  if (isHitAt(object, source.x, source.y)) {
    pushTile(object, source, power, HEAVY_TILE);
    object.applyDamage(power, object.x < source.x ? 1 : -1);
  } else if (ball && object.enemy) object.enemy.noteWeakHit();
}

/** Returns true for a point in the view, or up to 50 pixels beside it or 30 pixels below it. */
const isNearView = (x: number, y: number): boolean =>
  x > view.left - 50 && x < view.right + 50 && y > view.top && y < view.bottom + 30;
export function showExplosion({ x, y }: Tile, scale = 1): void {
  if (!isNearView(x, y)) {
    SoundController.playSound('explosion_quiet');
    return;
  }
  const explosion = make('ExplosionAnim');
  explosion.x = x;
  explosion.y = y;
  explosion.scaleX = 2 * scale;
  explosion.scaleY = 2 * scale;
  Battle.layers.explosions.addChild(explosion);
  // the limit is drawn anew each time, so that four fireballs are rare
  for (let count = 0; count < 2 + chance.below(3); count++) addMovingFireball(x, y);
  SoundController.playSound('explosion');
  ScreenShaker.shakeScreen(1, 3);
}
