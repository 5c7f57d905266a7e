import { registered } from '../../kernel/asc';
import type { BuildingDestructorMain } from '../buildingDestructor/BuildingDestructorMain';
import { Gamepad } from '../Gamepad';
import { Partner } from '../Partner';

/** The class of the battle, for those whom it stands upon. */
export const battle = (): typeof BuildingDestructorMain =>
  registered('com.brindlewick.buildingDestructor::BuildingDestructorMain') as unknown as typeof BuildingDestructorMain;

/** When a panel closes: whoever steered a unit goes on. Without one the sticks would only cover the soldiers. */
export function bringControlsBack(): void {
  const { inGame, selectedUnit } = battle();
  if (Partner.isMobile && inGame && selectedUnit) Gamepad.setControlsVisible(true);
}
