import { tiles } from '../box2dTiles/tileLists';
import { perBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';

const state = perBattle(() => ({ unit: null as ArmyUnitInPlay | null }));
/** The unit that the player commands. Only `select` changes it. */
export const selection: Readonly<typeof state> = state;
/** Selects a unit, or none. `selectUnit` and `deselectAllUnits` in command.ts also update the group and the camera. */
export function select(unit: ArmyUnitInPlay | null): void {
  for (const { clip } of tiles.levelUnits) clip?.clickArrow.gotoAndStop('off');
  screen.battleScreen.selectedUnitInfo.visible = false;
  state.unit = unit;
  unit?.bringToFront();
}
