// Finds the ground below the player's units, and applies the effects of the blocks that they touch.
import { type b2Body, b2Vec2 } from '../../../../physics/box2d';
import { tileOf } from '../../box2dTiles/basicTile';
import type { CrackableBlock } from '../../box2dTiles/CrackableBlock';
import { SOLID } from '../../box2dTiles/layers';
import { Config } from '../../general/Config';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { testForBlock_layer, testForBlock_layer_grid } from '../pointQueries';

const SCALE = Config.m_physScale;
// `probeGround` searches for blocks this far below the feet, and this far to the left and right of them, in pixels
const BELOW = 3;
const BESIDE = 15;
/** The damage that a unit takes when it touches fire or lava. As after any hit, it is then immune for a while. */
const HAZARD_DAMAGE = 4;
/**
 * The explosion sensor of a unit with a sonic boom touches distant blocks, too. Only blocks closer than this affect the
 * unit. In pixels along each axis.
 */
const TOUCH_DISTANCE = 40;
const probe = new b2Vec2();
const touching: b2Body[] = [];

const isSlope = (block: CrackableBlock | null): boolean => block !== null && block.type.slope !== 0;

/** Finds the blocks under the feet. For vehicles, also finds the slope of the ground, because they lean with it. */
export function probeGround(unit: ArmyUnitInPlay, body: b2Body): void {
  setBelowFeet(unit.bottomPoint, unit, body, BELOW);
  unit.bodyUnderFoot = testForBlock_layer_grid(unit.bottomPoint, SOLID);
  if (unit.type.staysUpright) return;
  unit.bodyUnderFootL = findBeside(unit, -BESIDE);
  unit.bodyUnderFootR = findBeside(unit, BESIDE);
  const { bodyUnderFootL: left, bodyUnderFootR: right } = unit;
  const ground = isSlope(left) ? left : isSlope(right) ? right : unit.bodyUnderFoot;
  if (ground?.type.isFloor) unit.landAngle = ground.type.slope;
}
/** Moves a point to `distance` pixels below the feet, or further down until it is outside of the unit's body. */
function setBelowFeet(point: b2Vec2, unit: ArmyUnitInPlay, body: b2Body, distance: number): void {
  const { x, y } = body.GetPosition();
  point.Set(x, y + (unit.feetYPos + distance) / SCALE);
  while (unit.testPoint(point)) point.y += 2 / SCALE;
}
/**
 * Returns the block at the height of the unit's centre, `aside` pixels to the right of it (negative: to the left). If
 * there is none, returns the block at the height of the feet.
 */
function findBeside({ bottomPoint: { x, y }, feetYPos }: ArmyUnitInPlay, aside: number): CrackableBlock | null {
  probe.Set(x + aside / SCALE, y - (feetYPos + 6) / SCALE);
  const block = testForBlock_layer(probe, SOLID);
  if (block) return block;
  probe.y = y - 1 / SCALE;
  return testForBlock_layer(probe, SOLID);
}
/** Returns true if there is ground below the middle of the unit's feet or below one of their edges. */
export function hasGroundBelow(unit: ArmyUnitInPlay, body: b2Body): boolean {
  setBelowFeet(probe, unit, body, 1);
  const { x } = probe;
  const edge = (unit.feetRightEdge - 1) / SCALE;
  for (const at of [x, x - edge, x + edge]) {
    probe.x = at;
    const block = testForBlock_layer(probe, SOLID);
    if (block && !block.type.isSensor) return true;
  }
  return false;
}

/** Damages a unit that touches fire or lava, and notes whether it touches a swamp or water. */
export function applyContacts(unit: ArmyUnitInPlay, body: b2Body): void {
  unit.inSwamp = false;
  unit.inWater = false;
  const hasExplosionSensor = unit.type.ammo.attack === 'selfDestruct';
  for (let i = body.GetTouching(touching) - 1; i >= 0; i--) {
    const tile = tileOf(touching[i] as b2Body);
    if (tile?.kind !== 'block' || (hasExplosionSensor && !isNear(unit, tile))) continue;
    const { type: ground, blockLayer, isBurning } = tile;
    if (isBurning || ground.isLava) unit.applyDamage(HAZARD_DAMAGE);
    if (blockLayer !== SOLID) continue;
    if (ground.isSwamp) unit.inSwamp = true;
    if (ground.isWater) unit.inWater = true;
  }
}
const isNear = (unit: ArmyUnitInPlay, { x, y }: CrackableBlock): boolean =>
  Math.abs(x - unit.x) < TOUCH_DISTANCE && Math.abs(y - unit.y) < TOUCH_DISTANCE;
