// On phones, where no pointer shows it: dots along the way that the selected unit's next shot takes, up to what it hits.
import { b2Segment, type b2Shape } from '../../../../physics/box2d';
import type { DisplayObject, MovieClip } from '../../../playerglobal/flash';
import { basicTile } from '../../box2dTiles/basicTile';
import { CollisionFilterDefs as Filter } from '../../box2dTiles/CollisionFilterDefs';
import { Config } from '../../game/Config';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { BuildingDestructorMain as Battle } from '../BuildingDestructorMain';
import { UnitConfig } from '../UnitConfig';
import type { UnitClip } from './clips';
import { muzzleOf, speedOfShots } from './firing';

const SCALE = Config.m_physScale;
/** Metres from one dot to the next. */
const SPACE = 28 / SCALE;
/** In so many parts of this space the place of a hit is looked for. */
const PARTS = 4;
const MOST_SHAPES = 25;
/** Half the width of a shot, and what physics counts as touching. */
const SHOT = 6 / SCALE;

/** The crosshair of phones, which turns with the aim. */
interface Crosshair extends MovieClip {
  /** The dots, from the unit on. The last child shows what is hit. */
  readonly flight?: MovieClip | null;
}
/** From one dot to the next, by the middle of the shot. */
const line = new b2Segment();
const edge = new b2Segment();
const met: b2Shape[] = [];

export function showFlight(unit: ArmyUnitInPlay, clip: UnitClip): void {
  const crosshair = Battle.crosshair as Crosshair | null;
  const flight = crosshair?.flight;
  if (!crosshair || !flight) return;
  const ammo = unit.__ammo;
  const speed = speedOfShots(unit);
  flight.visible = ammo[UnitConfig.AMMOFRAME] > 0 && ammo !== UnitConfig.SONICBOOM && speed > 0;
  if (!flight.visible) return;
  flight.rotation = -crosshair.rotation;
  const { x, y } = muzzleOf(unit, clip);
  line.p2.Set(x / SCALE, y / SCALE);
  const pull = ammo[UnitConfig.NOAMMOGRAVITY] ? 0 : Battle.GRAVITY;
  const velocityX = Math.cos(unit.fireAngle) * clip.scaleX * speed;
  let velocityY = Math.sin(unit.fireAngle) * speed;
  const last = flight.numChildren - 1;
  let isFlying = true;
  for (let i = 0; i < last; i++) {
    const dot = flight.getChildAt(i) as DisplayObject;
    if (isFlying) {
      const time = SPACE / Math.hypot(velocityX, velocityY);
      velocityY += pull * time;
      line.p1.SetV(line.p2);
      line.p2.Set(line.p1.x + velocityX * time, line.p1.y + velocityY * time);
      isFlying = !findHit();
      if (isFlying) moveToEnd(dot, crosshair);
    }
    dot.visible = isFlying;
  }
  const hit = flight.getChildAt(last) as DisplayObject;
  hit.visible = !isFlying;
  if (!isFlying) moveToEnd(hit, crosshair);
}
/** Whether a shot on the line meets what stops it. The line ends there then. */
function findHit(): boolean {
  const { p1, p2 } = line;
  const [partX, partY] = [(p2.x - p1.x) / PARTS, (p2.y - p1.y) / PARTS];
  const width = SHOT / Math.hypot(partX, partY);
  let way = Number.POSITIVE_INFINITY;
  for (const side of [-width, width]) {
    edge.p1.Set(p1.x - partY * side, p1.y + partX * side);
    edge.p2.Set(p2.x - partY * side, p2.y + partX * side);
    const shape = firstStop();
    if (!shape) continue;
    let part = 0;
    for (; part < PARTS && !shape.TestPoint(shape.m_body.GetXForm(), edge.p1); part++)
      edge.p1.Set(edge.p1.x + partX, edge.p1.y + partY);
    way = Math.min(way, part);
  }
  if (way > PARTS) return false;
  p2.Set(p1.x + partX * way, p1.y + partY * way);
  return true;
}
/** On the way of one edge of the shot. */
function firstStop(): b2Shape | null {
  const count = basicTile.box2dWorld?.Raycast(edge, met, MOST_SHAPES, true) ?? 0;
  for (let i = 0; i < count; i++) if (stopsShots(met[i] as b2Shape)) return met[i] as b2Shape;
  return null;
}
function stopsShots(shape: b2Shape): boolean {
  const { categoryBits, maskBits, groupIndex } = shape.m_filter;
  const isFriend = groupIndex === Filter.FRIENDLYUNITNOCOLGROUP;
  const isShot = (categoryBits & (Filter.GOODBULLETSCAT | Filter.BADBULLETSCAT)) !== 0;
  return !shape.IsSensor() && !isFriend && !isShot && (maskBits & Filter.GOODBULLETSCAT) !== 0;
}
function moveToEnd(dot: DisplayObject, { x, y }: Crosshair): void {
  dot.x = line.p2.x * SCALE + (Battle.gameContainer?.x ?? 0) - x;
  dot.y = line.p2.y * SCALE + (Battle.gameContainer?.y ?? 0) - y;
}
