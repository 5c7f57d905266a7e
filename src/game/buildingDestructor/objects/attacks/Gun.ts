import { SoundController } from '../../../sound/SoundController';
import type { ArmyUnitInPlay } from '../../ArmyUnitInPlay';
import type { ObjectClip } from '../clips';
import { Attack } from './Attack';
import { fireVolley, isBehindBlocks } from './shots';

/** Shoots at units. The enemy stands still meanwhile. */
export class Gun extends Attack {
  /** True if the gun points at a unit in this frame. */
  private isAiming = false;

  override engage(unit: ArmyUnitInPlay, clip: ObjectClip): void {
    const { aim, patrol } = this.enemy;
    const direction = aim.pointAt(unit, clip);
    this.isAiming = direction !== null;
    patrol?.pause();
    if (direction === null) patrol?.backOff();
    else if (this.isLoaded && !unit.isHidden) this.fire(unit, clip, direction);
  }
  protected fire(unit: ArmyUnitInPlay, clip: ObjectClip, direction: number): void {
    const { object } = this.enemy;
    if (isBehindBlocks(object, clip, unit)) {
      this.reloadCount = 0;
      return;
    }
    fireVolley(object, clip, direction);
    SoundController.playSound('genshootsound');
    clip.unitstate.badgun?.gotoAndPlay('fire');
  }
  /**
   * Makes the gun tremble just before it shoots. Without a target, the gun slowly turns back until it points straight
   * ahead.
   */
  override update({ unitstate: { badgun, badhead } }: ObjectClip): void {
    const { isAiming } = this;
    const { type } = this.enemy.object;
    this.isAiming = false;
    this.reload();
    if (!badgun) return;
    const charge = this.reloadCount / type.reloadTime;
    const scale = type.gunScale * (isAiming && charge > 0.6 ? 1 + 0.05 * Math.sin(50 * charge) : 1);
    if (badgun.scaleX !== scale) {
      badgun.scaleX = scale;
      badgun.scaleY = scale;
    }
    if (isAiming) return;
    this.reloadCount = 0;
    const { rotation } = badgun;
    if (!rotation) return;
    badgun.rotation = Math.sign(rotation) * Math.max(Math.abs(rotation) - 3, 0);
    if (badhead) badhead.rotation = badgun.rotation / 2;
  }
}
