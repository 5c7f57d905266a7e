// Wakes enemies and moves them.
import { type b2Body, b2Vec2 } from '../../../../physics/box2d';
import { SOLID } from '../../box2dTiles/layers';
import { Config } from '../../general/Config';
import { battleChance } from '../battleChance';
import { Battle } from '../battleState';
import type { FragileBlock } from '../FragileBlock';
import { testForBaddie, testForBlock_layer, testForBlock_layer_grid } from '../pointQueries';
import { beginSweep } from './bolts';

const SCALE = Config.m_physScale;
// a unit wakes an enemy only if their heights differ by at most this many pixels; flying units have a limit of their
// own
const NEAR = 60;
const NEAR_FLYER = 240;
// how far enemies move away from their starting point, in pixels; those with the movement DRIVE go further
const PATROL = 350;
const LONG_PATROL = 2000;
/** Enemies turn round at this x, because the drop ship stands left of it. In pixels of the map. */
const LEFT_END = 600;
/** Enemies turn round at this distance from the right edge of the map, in pixels. */
const RIGHT_END = 80;
/** An enemy that has turned round can turn again after this many frames. */
const TURN_DELAY = 5;
/** Number of enemies that leave a nest when it wakes. */
const HATCHED_AT_WAKING = 3;
/**
 * An enemy sees a hole ahead if there is no ground at any of these points. They are offsets in pixels from the point
 * ahead of its feet, and aren't mirrored if it faces left.
 */
const GAP = { across: [-4, 1, 6, 11], down: [-4, 4, 12, 20, 28] } as const;
const BELOW_FEET = Config.ARMYUNITGRIDSIZE / 2 + 5;
const AHEAD = Config.ARMYUNITGRIDSIZE / 2 + 20;
const UP = new b2Vec2(0, -12);
const LEAP = new b2Vec2(0, -75);
const probe = new b2Vec2();
const ground = new b2Vec2();
const groundAt = (point: b2Vec2): boolean => testForBlock_layer_grid(point, SOLID) !== null;

// sleeping and waking enemies

/** Updates the clip of a sleeping enemy, and wakes the enemy if a unit is near or if it burns. Called each frame. */
export function sleep(enemy: FragileBlock): void {
  enemy.__follow();
  enemy.__cull();
  enemy.activate();
}
const isWokenBy =
  ({ x, y, type }: FragileBlock) =>
  (unit: (typeof Battle.levelUnits)[number]): boolean => {
    if (Math.abs(unit.x - x) > type.wakeDistance) return false;
    return type.isBoss || Math.abs(unit.y - y) <= (unit.type.flies ? NEAR_FLYER : NEAR);
  };
/** Wakes an enemy if a unit is near, if it burns, or if `isForced` is true. From then on it moves and attacks. */
export function wake(enemy: FragileBlock, isForced: boolean): void {
  if (!isForced && !enemy.isBurning && !Battle.levelUnits.some(isWokenBy(enemy))) return;
  const popup = enemy.clip?.unitstate.popup;
  enemy.activated = true;
  if (popup) popup.play();
  else if (enemy.__state === 'idle') enemy.__show('normal');
  enemy.nest?.disturb(HATCHED_AT_WAKING);
  if (enemy.type.sweeps) beginSweep(enemy);
  enemy.__addExtraShapes();
}

// walking, hopping and flying

/**
 * Stores the angle of the ground below a driving enemy in `landAngle`. Ends its attack if it has landed after a leap.
 */
export function probeGround(enemy: FragileBlock): void {
  const { x, y } = (enemy.box2dBody as b2Body).GetPosition();
  probe.Set(x, y + BELOW_FEET / SCALE);
  while (enemy.testPoint(probe)) probe.y += 2 / SCALE;
  const block = testForBlock_layer_grid(probe, SOLID);
  if (!block) return;
  if (!block.type.isFloor) return;
  enemy.landAngle = block.type.slope;
  if (enemy.__state !== 'attack') return;
  enemy.__show('normal');
  enemy.reloadCount = -10;
}

export function move(enemy: FragileBlock): void {
  const { clip, box2dBody: body, type } = enemy;
  const { movement } = type;
  if (!clip || !body || movement === 'stands' || movement === 'fixed') return;
  if (movement === 'flies' && clip.y > enemy.initialClipY) body.ApplyImpulse(UP, body.GetWorldCenter());
  if (enemy.movementPaused && enemy.canShoot) return;
  body.WakeUp();
  body.SetXForm(body.GetPosition(), 0);
  if (movement === 'hops') {
    hop(enemy, body, clip.x);
    return;
  }
  const isOut = isAtEnd(enemy, clip.x);
  const mustTurn = isOut || isBlocked(enemy, body);
  if (!isOut) leapOver(enemy, body);
  if (mustTurn && !enemy.turnDelay) {
    const isLeft = clip.x < enemy.initialClipX;
    enemy.__face(movement === 'flies' ? (isLeft ? 1 : -1) : -enemy.blockDir);
    enemy.turnDelay = TURN_DELAY;
  }
  const speed = speedOf(enemy, mustTurn);
  if (speed !== null) body.m_linearVelocity.x = speed * enemy.blockDir * type.speed;
}
/** Makes a hopping enemy hop at random intervals if it stands on the ground. It may turn round afterwards. */
function hop(enemy: FragileBlock, body: b2Body, x: number): void {
  if (enemy.jumpDelay > 0) {
    enemy.jumpDelay--;
    return;
  }
  enemy.jumpDelay = 15 + Math.round(60 * battleChance.random());
  const at = body.GetPosition();
  probe.Set(at.x, at.y + Config.ARMYUNITGRIDSIZE / SCALE);
  if (!testForBlock_layer(probe, SOLID)) return;
  const { blockDir, jumpBack } = enemy;
  const ahead = (jumpBack ? -1.5 * battleChance.random() : 3) * blockDir;
  body.ApplyImpulse(new b2Vec2(ahead, -10 - 50 * battleChance.random()), body.GetWorldCenter());
  enemy.jumpBack = false;
  if (jumpBack) return;
  if (Math.abs(x - enemy.initialClipX) > PATROL) enemy.__face(x < enemy.initialClipX ? 1 : -1);
  else if (battleChance.random() < 0.5) enemy.__face(-blockDir);
}
/**
 * Returns the enemy's speed in metres a second, or null if it stays the same. Positive: forwards. An enemy whose gun
 * can't point at the target backs off, until its way is blocked (`mustTurn`).
 */
function speedOf(enemy: FragileBlock, mustTurn: boolean): number | null {
  const isBomb = enemy.type.attack === 'selfDestructs';
  if (!enemy.canShoot) return mustTurn ? null : isBomb ? 2 : -2;
  if (enemy.selfDestructCountDown > 0) return 0;
  return enemy.__state === 'attack' ? 3 : 2;
}
function isAtEnd({ initialClipX, type }: FragileBlock, x: number): boolean {
  const way = type.movement === 'drives' ? LONG_PATROL : PATROL;
  return Math.abs(x - initialClipX) > way || x < LEFT_END || x > Battle.MAPPIXELWIDTH - RIGHT_END;
}
/** Returns true if a wall, a hole or another enemy blocks the way ahead. */
function isBlocked(enemy: FragileBlock, body: b2Body): boolean {
  const { blockDir, type } = enemy;
  const { x, y } = body.GetPosition();
  probe.Set(x + (AHEAD * blockDir) / SCALE, y);
  while (enemy.testPoint(probe)) probe.x += (4 * blockDir) / SCALE;
  const block = testForBlock_layer(probe, SOLID);
  if (block?.type.slope === 0) return true;
  if (type.isSolid ? testForBaddie(probe, enemy.spawnedFrom) : block) return true;
  return type.movement === 'drives' && enemy.__state !== 'attack' && isHoleAt(probe);
}
function isHoleAt({ x, y }: b2Vec2): boolean {
  for (const across of GAP.across)
    for (const down of GAP.down) {
      ground.Set(x + across / SCALE, y + (Config.ARMYUNITGRIDSIZE + down) / SCALE);
      if (groundAt(ground)) return false;
    }
  return true;
}
/** If another enemy of the same type is at the same place, this one jumps over it and turns round. */
function leapOver(enemy: FragileBlock, body: b2Body): void {
  if (enemy.type.attack !== 'leaps' || enemy.__state === 'attack' || enemy.stunTime) return;
  const other = testForBaddie(body.GetPosition());
  if (!other || other === enemy || other.type !== enemy.type || other.__state === 'attack') return;
  leap(enemy);
  enemy.__face(-enemy.blockDir);
}
export function leap(enemy: FragileBlock): void {
  const body = enemy.box2dBody as b2Body;
  body.ApplyImpulse(LEAP, body.GetWorldCenter());
  enemy.__show('attack');
}
