import type { ArmyUnitInPlay } from '../../ArmyUnitInPlay';
import type { ObjectClip } from '../clips';
import { Attack } from './Attack';
import { fireVolley } from './shots';

/** Leaps at units. They are hurt by a shot that lasts for a moment only, and looks like a flash. */
export class Leap extends Attack {
  override engage(unit: ArmyUnitInPlay, clip: ObjectClip): void {
    const { aim, object, patrol } = this.enemy;
    const direction = aim.directionTo(unit, clip);
    if (!this.isLoaded) return;
    patrol?.leap();
    if (unit.isHidden) return;
    fireVolley(object, clip, direction, (shot) => {
      shot.melee = true;
    });
  }
  override update(): void {
    this.reload();
  }
}
