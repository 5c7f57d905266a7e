// Units that can't be controlled: inside a transport, teleporting, or paralysed by lightning. Also stuns enemies and
// reveals spies.
import { type b2Body, b2Vec2 } from '../../../../physics/box2d';
import type { MovieClip } from '../../../playerglobal/flash';
import { SOLID } from '../../box2dTiles/layers';
import { Config } from '../../general/Config';
import { screen } from '../../general/screen';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { Battle } from '../battleState';
import { SHOCK } from '../lightning';
import { testForBlock_layer_grid } from '../pointQueries';
import { MAP_EDGE, TOP_EDGE } from './movement';

const SCALE = Config.m_physScale;
/** Duration of a teleport in frames. The unit moves to its new position halfway through. */
const TELEPORT = 50;
/** Flying units arrive this many pixels above the requested position. */
const FLYERS_ABOVE = 60;
// free space that these units need above their centre, in pixels
const MECH = 50;
const CAR = 30;
// where a passenger leaves, in pixels from the transport's centre
const DOOR = 30;
const BELOW_DOOR = 10;
/** `stunNearbyBaddies` stuns enemies within this distance, in pixels along each axis. */
const STUN_REACH = 160;
/** The number of frames for which it stuns them. */
const STUN = 120;
const place = new b2Vec2();

export function loadUnit(transport: ArmyUnitInPlay, passenger: ArmyUnitInPlay): void {
  if (transport.transporting) return;
  transport.transporting = true;
  transport.unitInTransport = passenger;
  passenger.inTransport = true;
  passenger.box2dBody?.m_linearVelocity.SetZero();
}
/** Puts the passenger on the ground behind the transport. */
export function unloadUnit(transport: ArmyUnitInPlay): void {
  const { unitInTransport: passenger, box2dBody: body } = transport;
  if (!transport.transporting || !passenger || !body) return;
  transport.transporting = false;
  passenger.inTransport = false;
  const { x, y } = body.GetPosition();
  place.Set(x - (DOOR * (transport.clip?.scaleX ?? 1)) / SCALE, y + BELOW_DOOR / SCALE);
  passenger.box2dBody?.SetXForm(place, 0);
  passenger.box2dBody?.WakeUp(); // a sleeping body would hang in the air
  passenger.bringToFront();
}

/**
 * Returns true if the unit has enough space at a point of the map. Mechs, tanks and jeeps are higher than a block, so
 * they would get stuck under low ceilings.
 */
function hasRoom(unit: ArmyUnitInPlay, x: number, y: number): boolean {
  const isCar = !unit.type.flies && unit.type.bodyScale > 1;
  const top = unit.type.isMech ? MECH : isCar ? CAR : 0;
  return [0, top / 2, top].every((above) => {
    place.Set(x / SCALE, (y - above) / SCALE);
    return !testForBlock_layer_grid(place, SOLID);
  });
}
/**
 * Starts to teleport the unit to a point of the map, in pixels. Returns false if it can't be there, for example inside
 * a wall.
 */
export function startTeleport(unit: ArmyUnitInPlay, x: number, y: number): boolean {
  const across = Math.min(Math.max(Math.trunc(x), MAP_EDGE), Battle.MAPPIXELWIDTH - MAP_EDGE);
  const asked = Math.trunc(y);
  const height = unit.type.flies && asked - FLYERS_ABOVE > TOP_EDGE ? asked - FLYERS_ABOVE : asked;
  if (unit.teleporting || unit.inTransport || height <= TOP_EDGE || !hasRoom(unit, across, height)) return false;
  unit.teleporting = true;
  unit.teleportCountDown = TELEPORT;
  unit.teleportDestX = across;
  unit.teleportDestY = height;
  return true;
}
/** Counts down the teleport of a unit, and moves the unit to its new position halfway through. Called each frame. */
export function teleport(unit: ArmyUnitInPlay, body: b2Body): void {
  unit.__show('teleport');
  unit.teleportCountDown--;
  if (unit.teleportCountDown <= TELEPORT / 2) {
    place.Set(unit.teleportDestX / SCALE, unit.teleportDestY / SCALE);
    body.SetXForm(place, 0);
    body.WakeUp(); // a sleeping body would hang in the air
    unit.hoverY = place.y;
    unit.hoverPositionChanged = true;
  }
  if (unit.teleportCountDown > 0) return;
  unit.teleporting = false;
  unit.__show('idle');
}

/** Takes health from a unit that an enemy's lightning paralyses, until `zapCountDown` is over. Called each frame. */
export function beShocked(unit: ArmyUnitInPlay): void {
  const record = unit.armyUnitStat;
  if (record.currentHealth > SHOCK.unit) record.currentHealth -= SHOCK.unit;
  else if (unit.__isAlive) {
    record.currentHealth = 0.1;
    unit.applyDamage(0.1);
  }
  unit.zapCountDown--;
  if (unit.__isAlive) unit.__show('shock');
}

// Abilities that no unit uses at present.

export function stunNearbyBaddies({ x, y }: ArmyUnitInPlay): void {
  for (const enemy of Battle.levelBadUnits)
    if (Math.abs(enemy.x - x) <= STUN_REACH && Math.abs(enemy.y - y) <= STUN_REACH) enemy.stunTime = STUN;
}
/** Reveals a spy: from now on, enemies shoot at her. */
export function spotted(unit: ArmyUnitInPlay): void {
  const bar = unit.clip?.unitState.spottedBar;
  if (!bar) return;
  unit.isHidden = false;
  bar.gotoAndStop(2);
  const sign = screen.root?.getChildByName('spyDetectedClip') as MovieClip | null | undefined;
  sign?.gotoAndStop(2);
  (sign?.getChildByName('spyBar') as MovieClip | null | undefined)?.gotoAndStop(1);
}
