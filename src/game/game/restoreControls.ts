import { Gamepad } from '../../controls/Gamepad';
import { Battle } from '../buildingDestructor/battleState';
import { Partner } from '../Partner';

/**
 * Shows the on-screen controls after a panel was closed. They stay hidden if no unit is selected, because they would
 * only cover the view.
 */
export function restoreControls(): void {
  if (Partner.isMobile && Battle.selectedUnit) Gamepad.setControlsVisible(true);
}
