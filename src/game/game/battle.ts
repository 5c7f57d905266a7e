import { registered } from '../../kernel/asc';
import type { BuildingDestructorMain } from '../buildingDestructor/BuildingDestructorMain';

/** The class of the battle, for those whom it stands upon. */
export const battle = (): typeof BuildingDestructorMain =>
  registered('com.brindlewick.buildingDestructor::BuildingDestructorMain') as unknown as typeof BuildingDestructorMain;
