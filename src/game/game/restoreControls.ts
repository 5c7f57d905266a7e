import { Battle } from '../buildingDestructor/battleState';
import { Gamepad } from '../Gamepad';
import { Partner } from '../Partner';

/**
 * Shows the on-screen controls after a panel was closed. They stay hidden if no unit is selected, because they would
 * only cover the view.
 */
export function restoreControls(): void {
  if (Partner.isMobile && Battle.inGame && Battle.selectedUnit) Gamepad.setControlsVisible(true);
}
