// Functions for the units in battle (`tiles.levelUnits`) that nothing calls at present.
import { Battle } from '../battlefield/battleState';
import { tiles } from '../box2dTiles/tileLists';
import type { ArmyUnit } from '../campaign/ArmyUnit';
import { GameState } from '../campaign/GameState';
import { showGround } from './camera';
import { createUnit } from './dropShip';

/** Units that don't come from the ship begin in a row. This is the x of the first one, in pixels. */
const FIRST_X = 50;
const X_STEP = 60;
/** The units fall to the ground from this height, in pixels. */
const HEIGHT = 100;

export const countLiveUnits = (): number => tiles.levelUnits.filter((unit) => unit.isAlive).length;
/** Lets all units except for the selected one point their weapons straight ahead. */
export function stopForceFire(): void {
  for (const unit of tiles.levelUnits) if (!unit.selected) unit.aim.pointAhead();
}
/** Adds a unit to the battle, at the end of the row. */
export function deployUnit(record: ArmyUnit): void {
  createUnit(record, FIRST_X + X_STEP * tiles.levelUnits.length, Battle.groundLevelY - HEIGHT);
}
/** Adds all units of the army that were selected for this mission, and shows them. */
export function spawnInitialUnits(): void {
  for (const record of GameState.campaign.currentArmy) {
    if (record.selectedForNextLevel) deployUnit(record);
  }
  showGround();
}
