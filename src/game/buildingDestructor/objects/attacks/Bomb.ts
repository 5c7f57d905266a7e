import type { int } from '../../../../kernel/asc';
import type { ArmyUnitInPlay } from '../../ArmyUnitInPlay';
import { queueExplosion } from '../../explosionQueue';
import { type ObjectClip, scale } from '../clips';
import { Attack } from './Attack';
import { turnToNearest } from './targets';

/** The countdown starts only if the unit's height differs from the enemy's by at most this many pixels. */
const LEVEL = 60;

/** Lets an enemy blow itself up near a unit. */
export class Bomb extends Attack {
  /** Number of frames until the explosion. 0: the countdown hasn't started. */
  private timeLeft: int = 0;

  override engage(unit: ArmyUnitInPlay, clip: ObjectClip): void {
    const { aim, object, patrol } = this.enemy;
    if (aim.pointAt(unit, clip) === null) patrol?.moveOn();
    else if (!this.timeLeft && Math.abs(unit.y - object.y) <= LEVEL) {
      this.timeLeft = object.type.reloadTime;
      patrol?.halt();
    }
  }
  /** The enemy swells during the countdown, and turns to the units. */
  override update(clip: ObjectClip, nearest: ArmyUnitInPlay | null): void {
    const { object } = this.enemy;
    if (!this.timeLeft) return;
    turnToNearest(object, nearest);
    const time = object.type.reloadTime;
    this.timeLeft--;
    if (this.timeLeft > 0) scale(clip.unitstate, 1 + (time - this.timeLeft) / time / 2);
    else {
      queueExplosion(object);
      this.enemy.blewItselfUp = true;
      object.kill();
    }
  }
}
