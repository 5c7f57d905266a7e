import { define } from '../../kernel/asc';
import type { Event, MovieClip } from '../../playerglobal/flash';
import { isOn, selectSlot, showStatsOf, type TroopSlot, toggleGrouped, toggleQueued } from '../army/troops';
import { SimpleButton } from './SimpleButton';

/**
 * Selects the unit of a slot. In battle, a click in the squad's panel adds the unit to the group that moves as a whole.
 * In the drop ship's panel, it adds the unit to those that will leave the ship. A second click removes it again.
 */
export class UnitSelectButton extends SimpleButton {
  override over(event: Event): void {
    showStatsOf(this.slot());
    super.over(event);
  }
  override buttonAction(): void {
    const slot = this.slot();
    const page = (slot.parent as MovieClip | null)?.currentLabel;
    if (!isOn('theGame')) selectSlot(slot);
    else if (page === 'deploy') toggleGrouped(slot);
    else if (page === 'deployNewUnit') toggleQueued(slot);
  }
  private slot(): TroopSlot {
    return this.parent?.parent as TroopSlot;
  }
  static {
    define(this, 'com.brindlewick.buttons::UnitSelectButton');
  }
}
