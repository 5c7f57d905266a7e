// Damages the player's units. Dead units fall to the ground and stay there.
import { SoundController } from '../../sound/SoundController';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { deselectAllUnits, gotoNextLiveMan } from '../command';
import { sayFarewell } from '../hud';
import { hasGroundBelow } from './ground';
import { unloadUnit } from './transit';

/** Number of frames after a light or hard hit in which the unit takes no damage. */
const IMMUNITY = { light: 20, hard: 65 } as const;
/** Hits that do at least this much damage are hard: the unit is then immune for longer. */
const HARD_HIT = 1;
/** Strength of the jump that a hit causes; a normal jump has 1. */
const HOP = 0.3;

export function hurt(unit: ArmyUnitInPlay, amount: number): void {
  if (unit.invincibility > 0 || unit.teleporting || unit.inTransport || !unit.__isAlive) return;
  unit.armyUnitStat.currentHealth -= amount;
  if (unit.__isAlive) {
    unit.invincibility = amount >= HARD_HIT ? IMMUNITY.hard : IMMUNITY.light;
    unit.moveUp(HOP);
  } else {
    die(unit);
    SoundController.playSound('hurtsound');
  }
  SoundController.playSound('impact');
}
export function die(unit: ArmyUnitInPlay): void {
  const { clip, armyUnitStat } = unit;
  armyUnitStat.currentHealth = 0;
  if (unit.type.ammo.attack !== 'selfDestruct') sayFarewell(armyUnitStat);
  unloadUnit(unit);
  unit.__show('die');
  clip?.clickArrow.gotoAndStop(2);
  if (clip?.fuelbar) clip.fuelbar.visible = false;
  unit.lightning.stop();
  if (unit.selected) {
    deselectAllUnits();
    gotoNextLiveMan();
  }
  // Turn the shapes into sensors, so that the dead unit doesn't block the way. Existing contacts stay solid, so the
  // unit still rests on its ground.
  for (let shape = unit.box2dBody?.GetShapeList(); shape; shape = shape.GetNext()) shape.m_isSensor = true;
}
/** Makes the body of a dead unit static once it lies on the ground. If the ground breaks, the body falls again. */
export function checkDeadLanding(unit: ArmyUnitInPlay): void {
  const { box2dBody: body, deadLanded } = unit;
  if (!body || hasGroundBelow(unit, body) === deadLanded) return;
  if (!deadLanded) {
    unit.setDeadLanded();
    return;
  }
  unit.deadLanded = false;
  body.SetMassFromShapes();
  body.WakeUp();
}
