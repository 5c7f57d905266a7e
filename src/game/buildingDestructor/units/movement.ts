// Moves the player's units: walking, flying and jumping. Also finds obstacles and holes ahead of units that follow the
// selected one.
import { type b2Body, b2Vec2 } from '../../../../physics/box2d';
import type { int } from '../../../kernel/asc';
import type { CrackableBlock } from '../../box2dTiles/CrackableBlock';
import { SOLID } from '../../box2dTiles/layers';
import { Config } from '../../general/Config';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { Battle } from '../battleState';
import { cameraState } from '../camera';
import { addSmoke } from '../effects';
import { placeOf } from '../objects/clips';
import { testForBlock_layer, testForBlock_layer_grid, testForUnit } from '../pointQueries';
import type { UnitClip } from './clips';
import { isMechBusy, jumpWithMech } from './mech';

const SCALE = Config.m_physScale;
/** Units stay at least this far from the left and right edges of the map, in pixels. */
export const MAP_EDGE = 56;
/** Flying units rise no further when they are this close to the top of the map, in pixels. */
export const TOP_EDGE = 28;
/** Hovering units stay at least this far below the top of the map, in pixels. */
const HIGHEST = 80;
/** A unit moves ahead only if the point at this distance from its centre is free, in pixels. */
const AHEAD = 19;
/** A unit moves up or down only if the point at this distance above or below its centre is free, in pixels. */
const ABOVE = 16;
/** How far one order moves a hovering unit up or down, in pixels. */
const STEP = 7;
// vertical speeds in metres a second: of a jump, of a jet pack, and of hovering units that rise or sink; negative: up
const JUMP = -8;
const THRUST = -4;
const CLIMB = -7;
const SINK = 5;
/**
 * Initial value of `autoJumpDelay`, a countdown in frames that begins with each jump. Only its first half matters: a
 * unit that follows the selected one can't jump again until then.
 */
const JUMP_DELAY = 40;
/** The value of `jumpCount` at the end of each jump. */
export const JUMP_END = 8;
/**
 * Upward speed that a unit gains in each frame of walking uphill, in metres a second. It almost compensates for
 * gravity.
 */
const LIFT = 0.78;
/** Position of the toes relative to `bottomPoint`, which is just below the middle of the feet. In pixels. */
const TOES = { ahead: 15, up: 8 } as const;
// a jet pack's full tank, the fuel that it burns in a frame of use, and the fuel that it regains in any other frame
export const FULL_FUEL = 40;
const BURN_SPEED = 1;
const REFILL_SPEED = 1.3;

const probe = new b2Vec2();
const push = new b2Vec2();

/** Returns true if the unit can't take orders: it is teleporting, inside a transport or paralysed by lightning. */
const isHeld = (unit: ArmyUnitInPlay): boolean => unit.zapCountDown > 0 || unit.teleporting || unit.inTransport;
/**
 * Moves `probe` to a point beside the unit, and from there in steps until it is outside of the unit's body. Distances
 * are in pixels.
 */
function probeFrom(unit: ArmyUnitInPlay, { x, y }: b2Vec2, dx: number, dy: number, stepX: number, stepY = 0): b2Vec2 {
  probe.Set(x + dx / SCALE, y + dy / SCALE);
  while (unit.testPoint(probe)) probe.Set(probe.x + stepX / SCALE, probe.y + stepY / SCALE);
  return probe;
}
/** Returns true if the block stops a unit. Units can move through the invisible blocks at which enemies turn round. */
const stops = (block: CrackableBlock | null): boolean => block !== null && !block.type.isSensor;

// moving left and right

export function walk(unit: ArmyUnitInPlay, direction: int): void {
  const { clip, box2dBody: body, type } = unit;
  if (!clip || !body || isHeld(unit) || isMechBusy(unit)) return;
  const isAtEdge = direction < 0 ? clip.x <= MAP_EDGE : clip.x >= Battle.MAPPIXELWIDTH - MAP_EDGE;
  if (!isAtEdge) {
    const ahead = probeFrom(unit, body.GetPosition(), AHEAD * direction, 0, 5 * direction);
    if (stops(testForBlock_layer(ahead, SOLID))) return;
    pushAlong(unit, body, direction);
    if (type.facesAhead) clip.scaleX = direction;
  }
  cameraState.focusOnNextLiveMan = false;
}
function pushAlong(unit: ArmyUnitInPlay, body: b2Body, direction: int): void {
  const { speed, flies, hovers } = unit.type;
  const force = hovers ? 10 : flies ? 3 : 6;
  push.Set(force * speed * direction, isUphill(unit, direction) ? -LIFT * body.m_mass : 0);
  body.ApplyImpulse(push, body.GetWorldCenter());
  const { m_linearVelocity: velocity } = body;
  if (!hovers && velocity.x * direction > 2 * speed) velocity.x = 2 * speed * direction;
}
/** Returns true if the unit walks up a slope. It then needs an upward push, or it would get stuck. */
function isUphill({ bodyUnderFoot, bottomPoint, type }: ArmyUnitInPlay, direction: int): boolean {
  if (type.hovers || !bodyUnderFoot) return false;
  const size = type.bodyScale / SCALE;
  probe.Set(bottomPoint.x + TOES.ahead * size * direction, bottomPoint.y - TOES.up * size);
  return rises(bodyUnderFoot, direction) || rises(testForBlock_layer(probe, SOLID), direction);
}
function rises(block: CrackableBlock | null, direction: int): boolean {
  return block !== null && block.type.slope * direction < 0;
}

// moving up and down

export function rise(unit: ArmyUnitInPlay, strength: number): boolean {
  const { clip, box2dBody: body } = unit;
  if (!clip || !body || isHeld(unit) || isMechBusy(unit)) return false;
  cameraState.focusOnNextLiveMan = false;
  const above = probeFrom(unit, body.GetPosition(), 0, -ABOVE, 0, -2);
  const find = unit.type.flies ? testForBlock_layer_grid : testForBlock_layer;
  if (stops(find(above, SOLID))) return false;
  body.WakeUp();
  if (!unit.type.flies) {
    jump(unit, body, strength);
    return true;
  }
  if (clip.y <= TOP_EDGE) return false;
  if (!unit.type.hovers) thrust(unit, clip, body);
  else if (unit.hoverY * SCALE > HIGHEST) flyTo(unit, body, -STEP, CLIMB);
  return false;
}
/**
 * Starts a jump if the unit stands on the ground, or makes the current jump higher. `strength` is 1 for a normal jump.
 */
function jump(unit: ArmyUnitInPlay, body: b2Body, strength: number): void {
  const { type, jumpCount } = unit;
  const speed = JUMP * strength * type.jumpSpeed;
  const { m_linearVelocity: velocity } = body;
  unit.autoJumpDelay = JUMP_DELAY;
  if (jumpCount > 0 && jumpCount < JUMP_END) {
    unit.jumpCount = velocity.y < 0 ? jumpCount + 1 : JUMP_END;
    if (velocity.y < 0) velocity.y = speed;
  } else if (standsOnGround(unit)) {
    velocity.y = speed;
    unit.jumpCount = JUMP_END + 1 - type.jumpTime;
  }
}
function standsOnGround({ bodyUnderFoot, bottomPoint, feetRightEdge, type }: ArmyUnitInPlay): boolean {
  const edge = (feetRightEdge * type.bodyScale - 1) / SCALE;
  return (
    bodyUnderFoot !== null ||
    [-edge, edge].some((aside) => {
      probe.Set(bottomPoint.x + aside, bottomPoint.y);
      return testForBlock_layer(probe, SOLID) !== null;
    })
  );
}
function thrust(unit: ArmyUnitInPlay, clip: UnitClip, body: b2Body): void {
  if (unit.jetPackFuel > 0) {
    body.m_linearVelocity.y = THRUST;
    unit.jetPackFuel = Math.max(unit.jetPackFuel - BURN_SPEED, 0);
  } else unit.autoJumpDelay = JUMP_DELAY;
  unit.jetPacking = true;
  showFuel(unit, clip);
  if (unit.type.isMech) jumpWithMech(unit, clip);
}
function showFuel({ jetPackFuel }: ArmyUnitInPlay, { fuelbar }: UnitClip): void {
  if (fuelbar) fuelbar.fill.scaleY = jetPackFuel / FULL_FUEL;
}
/** Shows flame and smoke while the jet pack is used, and refills its fuel while it isn't. */
export function tendJetPack(unit: ArmyUnitInPlay, clip: UnitClip): void {
  const { jetpack } = clip.unitState;
  const burns = unit.jetPacking && unit.jetPackFuel > 0;
  if (!unit.jetPacking && unit.jetPackFuel < FULL_FUEL) {
    unit.jetPackFuel = Math.min(unit.jetPackFuel + REFILL_SPEED, FULL_FUEL);
    showFuel(unit, clip);
  }
  unit.jetPacking = false;
  if (!jetpack) return;
  const flame = burns ? 'on' : 'off';
  if (jetpack.currentLabel !== flame) jetpack.gotoAndStop(flame);
  if (!burns || !unit.container) return;
  for (const vent of [jetpack.smoke1, jetpack.smoke2]) {
    const { x, y } = placeOf(vent, unit.container);
    addSmoke(x, y);
  }
}

export function descend(unit: ArmyUnitInPlay): void {
  const { clip, box2dBody: body } = unit;
  if (!clip || !body || isHeld(unit)) return;
  const below = probeFrom(unit, body.GetPosition(), 0, ABOVE, 0, 2);
  if (stops(testForBlock_layer_grid(below, SOLID))) return;
  body.WakeUp();
  if (unit.type.flies && clip.y < Battle.MAPPIXELHEIGHT) flyTo(unit, body, STEP, SINK);
}
function flyTo(unit: ArmyUnitInPlay, body: b2Body, way: number, speed: number): void {
  unit.hoverY = body.GetPosition().y + way / SCALE;
  body.m_linearVelocity.y = speed;
  unit.hoverPositionChanged = true;
}
/** Called each frame for hovering units. Keeps living units at their height. Dead ones fall. */
export function holdHeight(unit: ArmyUnitInPlay, body: b2Body): void {
  body.m_linearDamping = unit.__isAlive ? 4 : 0;
  if (!unit.__isAlive) return;
  const place = body.GetPosition();
  const { y: speed } = body.m_linearVelocity;
  if (!unit.hoverPositionChanged) {
    probe.Set(place.x, unit.hoverY);
    body.SetXForm(probe, body.GetAngle());
  } else if (speed === 0 || (unit.hoverY - place.y) * speed <= 0) {
    unit.hoverY = place.y;
    body.m_linearVelocity.y = 0;
    unit.hoverPositionChanged = false;
  }
  unit.hover();
}

// looking for obstacles and holes

/** To find holes, these points ahead of the unit are searched for ground. In pixels. */
const HOLE = { across: [0, 5, 10, 15], down: [0, 8, 16, 24, 32] } as const;
/** A unit looks for walls this many pixels plus `FURTHER` metres ahead of its centre. */
const LOOK_AHEAD = 34;
/** A unit looks for walls this much further ahead than `LOOK_AHEAD`, and for holes as much further again. In metres. */
const FURTHER = 0.75;
/** Units step down by at most this many pixels. A deeper drop is a hole. */
const STEP_DOWN = 40;
/** The steepest slope that a block can have, in degrees. */
const STEEP = 42;

/**
 * Returns true if an obstacle or a hole is ahead, or another unit of the group if `testUnits` is true. Sets
 * `blockageJumpable` to true if the unit could jump over it.
 */
export function isWayBlocked(unit: ArmyUnitInPlay, direction: int, testUnits: boolean): boolean {
  const { box2dBody: body } = unit;
  unit.blockageJumpable = false;
  if (unit.autoJumpDelay > 0 && --unit.autoJumpDelay === JUMP_DELAY / 2) unit.jumpCount = 0;
  if (!body) return true;
  const ahead = probeFrom(unit, body.GetPosition(), LOOK_AHEAD * direction, 0, 4 * direction);
  ahead.x += FURTHER * direction;
  if (testUnits && testForUnit(ahead)?.armyUnitStat.grouped) return true;
  const block = testForBlock_layer_grid(ahead, SOLID);
  const isWall = block?.type.slope === 0;
  const isBlocked = isWall || (!unit.type.hovers && !hasGround(ahead, direction));
  if (!isWall && unit.landAngle !== -STEEP * direction) return isBlocked;
  if (block?.type.isLava) return true;
  unit.blockageJumpable = true;
  return isBlocked;
}
const isSafe = (block: CrackableBlock | null): boolean => block !== null && !block.isBurning && !block.type.isLava;
/**
 * Returns true if there is safe ground ahead. Searches several columns of points for blocks. One column is enough if
 * its lowest block neither burns nor is lava.
 */
function hasGround({ x, y }: b2Vec2, direction: int): boolean {
  for (const across of HOLE.across) {
    let isGround = false;
    for (const down of HOLE.down) {
      probe.Set(x + ((4 + across) / SCALE + FURTHER) * direction, y + (Config.ARMYUNITGRIDSIZE + 4 + down) / SCALE);
      const block = testForBlock_layer_grid(probe, SOLID);
      if (block) isGround = isSafe(block);
    }
    if (isGround) return true;
  }
  probe.y += STEP_DOWN / SCALE;
  return isSafe(testForBlock_layer_grid(probe, SOLID));
}
