import { registered } from '../../kernel/asc';
import type { BuildingDestructorMain } from '../buildingDestructor/BuildingDestructorMain';
import { Gamepad } from '../Gamepad';
import { Partner } from '../Partner';

/** Returns the class of the battle. For modules that can't import it, because it imports them. */
export const battle = (): typeof BuildingDestructorMain =>
  registered('com.brindlewick.buildingDestructor::BuildingDestructorMain') as unknown as typeof BuildingDestructorMain;

/**
 * Shows the on-screen controls after a panel was closed. They stay hidden if no unit is selected, because they would
 * only cover the view.
 */
export function restoreControls(): void {
  const { inGame, selectedUnit } = battle();
  if (Partner.isMobile && inGame && selectedUnit) Gamepad.setControlsVisible(true);
}
