import { registered } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import type { Main } from './Main';

export interface Battle extends Main {
  applyGlows(): void;
}
/** The class of the battle, as the shell below it sees it. */
interface BattleClass {
  new (): Battle;
  /** The pointer is on a button that lies over the battlefield: presses are not for the battle. */
  overSpecialButton: boolean;
  readonly inGame: boolean;
  readonly gameContainer: MovieClip | null;
  /** Its last combo above 1. */
  readonly lastCombo: number;
  /** One step; 1 moves the view to the left. */
  scrollH(direction: number): void;
}
export const battle = (): BattleClass =>
  registered('com.brindlewick.buildingDestructor::BuildingDestructorMain') as unknown as BattleClass;
