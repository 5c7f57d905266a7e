import { define } from '../../kernel/asc';
import type { Event, MovieClip } from '../../playerglobal/flash';
import { ArmyManager } from '../buildingDestructor/ArmyManager';
import type { TroopSlot } from '../buildingDestructor/army/troops';
import { Controller } from '../game/Controller';
import { SimpleButton } from './SimpleButton';

/**
 * Selects the unit of a slot. In battle, a click in the squad's panel adds the unit to the group that moves as a whole.
 * In the drop ship's panel, it adds the unit to those that will leave the ship. A second click removes it again.
 */
export class UnitSelectButton extends SimpleButton {
  override over(event: Event): void {
    ArmyManager.showUnitStats(this.__slot());
    super.over(event);
  }
  override buttonAction(): void {
    const slot = this.__slot();
    const page = (slot.parent as MovieClip | null)?.currentLabel;
    if (Controller.root?.currentLabel !== 'theGame') ArmyManager.selectUnit_setup(slot);
    else if (page === 'deploy') ArmyManager.selectUnit_deploy(slot);
    else if (page === 'deployNewUnit') ArmyManager.addRemoveUnitFromDeployQueue(slot);
  }
  __slot(): TroopSlot {
    return this.parent?.parent as unknown as TroopSlot;
  }
  static {
    define(this, 'com.brindlewick.buttons::UnitSelectButton');
  }
}
