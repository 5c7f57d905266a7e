// Aims the weapons of the player's units: at the pointer, or on phones in the direction of the stick.
import { Trig } from '../../general/Trig';
import { Partner } from '../../Partner';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { Battle } from '../battleState';
import { aim } from '../input';
import { placeOf } from '../objects/clips';
import type { StateClip, UnitClip } from './clips';
import { showFlight } from './flightPath';

/** Difference in degrees between the stick's angles, where 0 is up, and those of weapons, where 0 is straight ahead. */
const QUARTER = 90;
/**
 * Each pixel between the unit and the pointer adds this much to `firePower`, up to `maxPower`. The higher the power,
 * the faster a shot with a fuse flies. Other shots always have the same speed.
 */
const POWER_PER_PIXEL = 0.8;
const limit = (value: number, least: number, most: number): number => Math.min(Math.max(value, least), most);

/** Returns true if a unit at this x of the map must face left, because the player aims in that direction. */
export const aimsLeft = (x: number): boolean => (Partner.isMobile ? aim.angle > 180 : aim.x < x);

/**
 * Turns the unit's weapon and its aim arrow towards the pointer, or on phones in the direction of the stick. If
 * `keepsAngle` is true, turns them to `fireAngle` instead.
 */
export function updateAimArrow(unit: ArmyUnitInPlay, keepsAngle = false): void {
  const { clip, aimVector, type } = unit;
  if (!clip || unit.teleporting) return;
  if (!keepsAngle) {
    const from = clip.aimPoint && unit.container ? placeOf(clip.aimPoint, unit.container) : clip;
    aimVector.Set((aim.x - from.x) * clip.scaleX, aim.y - from.y);
    unit.fireAngle = Math.atan2(aimVector.y, aimVector.x);
    if (Partner.isMobile) {
      const turned = aim.angle - QUARTER;
      unit.fireAngle = (turned > QUARTER ? 180 - turned : turned) / Trig.RADCONVERT;
    }
  }
  const arrowAngle = unit.fireAngle * Trig.RADCONVERT + QUARTER;
  if (unit.__state === 'aiming' || type.firesOnTheMove) {
    turnWeapon(unit, clip);
    turnParts(unit, clip.unitState);
  }
  unit.firePower = Math.min(POWER_PER_PIXEL * aimVector.Normalize(), unit.maxPower);
  unit.fireRatio = unit.firePower / unit.maxPower;
  if (unit.selected) showFlight(unit, clip);
  const { aimArrow } = clip;
  if (!aimArrow) return;
  aimArrow.rotation = arrowAngle;
  const hasFuse = unit.type.ammo.fuseTime > 0;
  if (aimArrow.arrowPowerFill) aimArrow.arrowPowerFill.scaleY = hasFuse ? unit.fireRatio : 1;
  if (unit.reloadCount > 0 || !type.hasAimArrow) aimArrow.visible = false;
}

/** Lets all units except for the selected one point their weapons straight ahead. Nothing calls this at present. */
export function stopForceFire(): void {
  for (const unit of Battle.levelUnits) {
    if (unit.selected) continue;
    unit.fireAngle = 0;
    updateAimArrow(unit, true);
  }
}

/**
 * Turns the barrel towards the aim, within the limits of the unit's type. Then sets `fireAngle` to the barrel's angle.
 */
function turnWeapon(unit: ArmyUnitInPlay, { unitState: { bazooka, choppa }, rotation, scaleX }: UnitClip): void {
  const { minAngle, maxAngle } = unit.type;
  if (bazooka) {
    const lean = rotation * scaleX;
    bazooka.rotation = limit(unit.fireAngle * Trig.RADCONVERT - lean, minAngle, maxAngle);
    unit.fireAngle = (bazooka.rotation + lean) / Trig.RADCONVERT;
  }
  if (choppa) {
    choppa.rotation = limit(unit.fireAngle * Trig.RADCONVERT, minAngle, maxAngle);
    unit.fireAngle = choppa.rotation / Trig.RADCONVERT;
  }
}
/** Turns the gun, the arms and the head towards the aim. */
function turnParts(unit: ArmyUnitInPlay, state: StateClip): void {
  const angle = unit.fireAngle * Trig.RADCONVERT;
  const slope = Math.abs(Math.sin(unit.fireAngle));
  const isDown = angle > 0;
  const { gun, gunarm, backarm, head, head2, guntube } = state;
  if (gun) {
    gun.rotation = angle;
    if (!unit.type.hovers && !unit.type.isMech) {
      gun.x = 10 * slope - 3.5;
      gun.y = isDown ? 10 : 10 - 10 * slope;
    }
  }
  if (gunarm) {
    gunarm.rotation = angle < 0 ? 1.5 * angle : -angle / 2;
    if (!unit.type.hovers) {
      gunarm.x = (isDown ? 5 : 15) * slope - 6.3;
      gunarm.y = isDown ? 12.5 : 12.5 - 10 * slope;
    }
  }
  if (backarm) backarm.rotation = 2 * angle;
  if (head) {
    head.rotation = angle < 0 ? Math.max(angle / 2, -90) : Math.min(angle / 4, 90);
    // shots that fly straight are aimed through a sight, so the head stays behind the gun
    if (!unit.type.ammo.hasGravity) head.x = -0.85 - (angle < 0 ? 12 : 5) * slope;
  }
  if (guntube) guntube.rotation = angle / 4.5;
  if (head2) head2.rotation = angle / 2;
}
