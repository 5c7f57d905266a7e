// Shows the path of the selected unit's next shot as a line of dots that ends at the point of impact. Only phones need
// it, because they have no pointer to aim with.
import type { Clips } from 'film-clips';
import { b2Segment, type b2Shape } from '../../../../physics/box2d';
import type { DisplayObject } from '../../../playerglobal/flash';
import { Battle } from '../../battlefield/battleState';
import { ALL_EXCEPT_SHOTS, CollisionFilterDefs as Filter } from '../../box2dTiles/CollisionFilterDefs';
import { Config } from '../../general/Config';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { stickClips } from '../sticks';
import type { UnitClip } from './clips';

const SCALE = Config.m_physScale;
/** Distance between two dots, in metres. */
const SPACE = 28 / SCALE;
const STEP = Config.TIME_STEP;
/** Speed that a falling shot gains in each physics step, in metres a second. */
const PULL = Config.GRAVITY * STEP;
/** Number of bisection steps for finding the point of impact within a physics step. */
const HALVINGS = 5;
/** The largest number of shapes that a test for contact considers. */
const MOST_SHAPES = 25;
/** Radius of a shot, in metres. */
const RADIUS = 5 / SCALE;
/** How far a shot can overlap a shape before the physics engine reports a contact, in metres. */
const SINK = 0.5 / SCALE;
/**
 * How far a shot that flies past the corner of a shape can overlap it without a contact, in metres. This is more than
 * `SINK`, because the physics engine treats corners as slightly rounded.
 */
const EDGE_SINK = 0.587 / SCALE;
/**
 * Points of a shot that are tested for contact: its foremost point and one on each side. The numbers are the distances
 * from its centre, ahead and to the side, in metres.
 */
const POINTS = [
  [RADIUS - SINK, 0],
  [0, EDGE_SINK - RADIUS],
  [0, RADIUS - EDGE_SINK],
] as const;

/** The movement of a shot's centre in one physics step, in metres. */
const line = new b2Segment();
const edge = new b2Segment();
const met: b2Shape[] = [];

/** Places the dots along the path of the unit's next shot, and the mark at its point of impact. */
export function showFlight(unit: ArmyUnitInPlay, clip: UnitClip): void {
  const { crosshair } = stickClips;
  if (!crosshair) return;
  // the dots in order from the unit and, as the last child, the mark at the point of impact
  const { flight } = crosshair;
  const { ammo } = unit.type;
  const { shotSpeed: speed } = unit.weapon;
  flight.visible = ammo.attack === 'shot' && speed > 0;
  if (!flight.visible) return;
  flight.rotation = -crosshair.rotation;
  const { x, y } = unit.weapon.muzzle(clip);
  line.p2.Set(x / SCALE, y / SCALE);
  line.p1.SetV(line.p2);
  const velocityX = Math.cos(unit.aim.angle) * unit.direction * speed;
  let velocityY = Math.sin(unit.aim.angle) * speed + PULL;
  const last = flight.numChildren - 1;
  let shown = 0;
  /** Distance from the start of the current physics step to the next dot, in metres. */
  let way = SPACE;
  let part = isFree() ? 1 : 0;
  while (part === 1 && shown < last) {
    line.p1.SetV(line.p2);
    line.p2.Set(line.p1.x + velocityX * STEP, line.p1.y + velocityY * STEP);
    part = findHit();
    const length = Math.hypot(velocityX, velocityY) * STEP;
    for (; shown < last && way < length * part; way += SPACE)
      moveTo(flight.getChildAt(shown++)!, crosshair, way / length);
    way -= length;
    if (ammo.hasGravity) velocityY += PULL;
  }
  for (let i = 0; i < last; i++) flight.getChildAt(i)!.visible = i < shown;
  const hit = flight.getChildAt(last)!;
  hit.visible = part < 1;
  if (hit.visible) moveTo(hit, crosshair, part);
}
/** Returns true if a shot whose centre is at the first point of `line` touches nothing. */
function isFree(): boolean {
  const { x, y } = line.p1;
  return !isStopped(x - RADIUS, y, 2 * RADIUS, 0) && !isStopped(x, y - RADIUS, 0, 2 * RADIUS);
}
/** Returns the part of `line` along which a shot can fly before it hits something, from 0 to 1. */
function findHit(): number {
  const { p1, p2 } = line;
  const wayX = p2.x - p1.x;
  const wayY = p2.y - p1.y;
  const length = Math.hypot(wayX, wayY);
  let free = 1;
  for (let i = 0; i < POINTS.length; i++) {
    const [ahead, aside] = POINTS[i]!;
    const x = p1.x + (wayX * ahead - wayY * aside) / length;
    const y = p1.y + (wayY * ahead + wayX * aside) / length;
    if (!isStopped(x, y, wayX * free, wayY * free)) continue;
    let least = 0;
    for (let half = free / 2, n = 0; n < HALVINGS; half /= 2, n++)
      if (!isStopped(x, y, wayX * (least + half), wayY * (least + half))) least += half;
    free = least;
  }
  return free;
}
/** Returns true if a shape that stops shots crosses the segment that starts at (x, y). */
function isStopped(x: number, y: number, wayX: number, wayY: number): boolean {
  edge.p1.Set(x, y);
  edge.p2.Set(x + wayX, y + wayY);
  const count = Battle.world?.Raycast(edge, met, MOST_SHAPES, true) ?? 0;
  for (let i = 0; i < count; i++) if (stopsShots(met[i]!)) return true;
  return false;
}
function stopsShots(shape: b2Shape): boolean {
  if (shape.IsSensor()) return false;
  const filter = shape.m_filter;
  return (
    (filter.maskBits & Filter.GOODBULLETSCAT) !== 0 &&
    (filter.categoryBits & ALL_EXCEPT_SHOTS) !== 0 &&
    filter.groupIndex !== Filter.FRIENDLYUNITNOCOLGROUP
  );
}
/**
 * Moves a dot to a point of `line`. `part` is 0 at the start of `line` and 1 at its end. The crosshair contains the
 * dot, so the dot's position is relative to it.
 */
function moveTo(dot: DisplayObject, { x, y }: Clips['target_3184'], part: number): void {
  const { p1, p2 } = line;
  dot.x = (p1.x + (p2.x - p1.x) * part) * SCALE + Battle.mapContainer.x - x;
  dot.y = (p1.y + (p2.y - p1.y) * part) * SCALE + Battle.mapContainer.y - y;
}
