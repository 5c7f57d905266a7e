// What takes a unit of the player out of play for a while: transports, teleports, the lightning of enemies.
import { type b2Body, b2Vec2 } from '../../../../physics/box2d';
import type { MovieClip } from '../../../playerglobal/flash';
import { Config } from '../../game/Config';
import { Controller } from '../../game/Controller';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { BuildingDestructorMain as Battle } from '../BuildingDestructorMain';
import { UnitConfig } from '../UnitConfig';
import { MAP_EDGE, TOP_EDGE } from './movement';

const SCALE = Config.m_physScale;
/** Frames of a teleport; half-way the unit is there. */
const TELEPORT = 50;
const FLYERS_ABOVE = 60;
// what they need above their middle, in pixels
const MECH = 50;
const CAR = 30;
// from the middle of a transport, in pixels
const DOOR = 30;
const BELOW_DOOR = 10;
const STUN = 120;
const place = new b2Vec2();

export function loadUnit(transport: ArmyUnitInPlay, passenger: ArmyUnitInPlay): void {
  if (transport.transporting) return;
  transport.transporting = true;
  transport.unitInTransport = passenger;
  passenger.inTransport = true;
  passenger.box2dBody?.m_linearVelocity.SetZero();
}
/** Lets the passenger out behind the transport. */
export function unloadUnit(transport: ArmyUnitInPlay): void {
  const { unitInTransport: passenger, box2dBody: body } = transport;
  if (!transport.transporting || !passenger || !body) return;
  transport.transporting = false;
  passenger.inTransport = false;
  const { x, y } = body.GetPosition();
  place.Set(x - (DOOR * (transport.clip?.scaleX ?? 1)) / SCALE, y + BELOW_DOOR / SCALE);
  passenger.box2dBody?.SetXForm(place, 0);
  passenger.bringToFront();
}

/** Mechs, tanks and jeeps are taller than a block: under a low roof they would be wedged in. */
function hasRoom(unit: ArmyUnitInPlay, x: number, y: number): boolean {
  const isCar = !unit.__flies && unit.__type[UnitConfig.PHYSOBJSCALE] > 1;
  const top = unit.isMechSuit ? MECH : isCar ? CAR : 0;
  return [0, top / 2, top].every((above) => {
    place.Set(x / SCALE, (y - above) / SCALE);
    return !Battle.testForBlock_layer_grid(place, 1);
  });
}
/** In pixels. Whether it goes there: nobody is sent into a wall, nor out of the map. */
export function teleportTo(unit: ArmyUnitInPlay, x: number, y: number): boolean {
  const across = Math.min(Math.max(Math.trunc(x), MAP_EDGE), Battle.MAPPIXELWIDTH - MAP_EDGE);
  const asked = Math.trunc(y);
  const height = unit.__flies && asked - FLYERS_ABOVE > TOP_EDGE ? asked - FLYERS_ABOVE : asked;
  if (unit.teleporting || unit.inTransport || height <= TOP_EDGE || !hasRoom(unit, across, height)) return false;
  unit.teleporting = true;
  unit.teleportCountDown = TELEPORT;
  unit.teleportDestX = across;
  unit.teleportDestY = height;
  return true;
}
/** One frame of a teleport: halfway through, the unit changes its place. */
export function teleport(unit: ArmyUnitInPlay, body: b2Body): void {
  unit.__show('teleport');
  unit.teleportCountDown--;
  if (unit.teleportCountDown <= TELEPORT / 2) {
    place.Set(unit.teleportDestX / SCALE, unit.teleportDestY / SCALE);
    body.SetXForm(place, 0);
    unit.hoverY = place.y;
    unit.hoverPositionChanged = true;
  }
  if (unit.teleportCountDown > 0) return;
  unit.teleporting = false;
  unit.__show('idle');
}

/** A frame in which lightning holds it. */
export function beShocked(unit: ArmyUnitInPlay): void {
  const record = unit.armyUnitStat;
  if (unit.__isAlive) record.currentHealth -= UnitConfig.TESLA[UnitConfig.AMMOFIREPOWER] / 3;
  if (!unit.__isAlive) {
    record.currentHealth = 0.1;
    unit.applyDamage(0.1);
  }
  if (unit.zapCountDown > 0) unit.zapCountDown--;
  if (unit.zapCountDown === 0) unit.beingZapped = false;
  if (unit.__isAlive) unit.__show('shock');
}

export function stunNearbyBaddies({ x, y }: ArmyUnitInPlay, distance: number): void {
  for (const enemy of Battle.levelBadUnits)
    if (Math.abs(enemy.x - x) <= distance && Math.abs(enemy.y - y) <= distance) enemy.stunTime = STUN;
}
/** The spy's cover is gone. */
export function spotted(unit: ArmyUnitInPlay): void {
  const bar = unit.clip?.unitState.spottedBar;
  if (!bar) return;
  unit.isHidden = false;
  bar.gotoAndStop(2);
  const sign = Controller.root?.getChildByName('spyDetectedClip') as MovieClip | null | undefined;
  sign?.gotoAndStop(2);
  (sign?.getChildByName('spyBar') as MovieClip | null | undefined)?.gotoAndStop(1);
}
