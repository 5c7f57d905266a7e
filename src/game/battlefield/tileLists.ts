// Changes the lists of tiles in `Battle`, which are read-only for all other files. The course of a battle depends on
// their order.
import type { int } from '../../kernel/asc';
import type { BlockPieces } from '../box2dTiles/BlockPieces';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import type { Tile } from '../box2dTiles/Tile';
import type { ArmyUnitInPlay } from '../buildingDestructor/ArmyUnitInPlay';
import { Battle } from './battleState';

/** Returns a list of `Battle` in a form that can be changed. */
const changeable = <T>(list: readonly T[]): T[] => list as T[];

/** Adds a tile to the end of the lists that it belongs to. It must have its body already, unless it is scenery. */
export function addTile(tile: Tile): void {
  if (tile.kind === 'block' && !tile.box2dBody) {
    changeable(Battle.staticObjects).push(tile);
    return;
  }
  changeable(Battle.dynamicObjects).push(tile);
  if (tile.kind === 'unit') changeable(Battle.levelUnits).push(tile);
  else if (tile.kind === 'object' && tile.enemy) changeable(Battle.levelBadUnits).push(tile);
  else if (tile.kind === 'object' && tile.type.class === 'civilian') changeable(Battle.civilianObjects).push(tile);
}
/** Replaces a broken block by its pieces, at the same place in `dynamicObjects`. */
export function replaceBlock(block: CrackableBlock, pieces: BlockPieces): void {
  changeable(Battle.dynamicObjects)[Battle.dynamicObjects.indexOf(block)] = pieces;
}
/** Destroys the tile at this index of `dynamicObjects`, and removes it from this list. */
export function removeTile(index: number): void {
  Battle.dynamicObjects[index]!.destroy();
  changeable(Battle.dynamicObjects).splice(index, 1);
}
/** Removes destroyed enemies from `levelBadUnits`. Called once a frame. */
export function forgetDeadBaddies(): void {
  if (Battle.levelBadUnits.some(({ destroyed }) => destroyed))
    Battle.levelBadUnits = Battle.levelBadUnits.filter(({ destroyed }) => !destroyed);
}
/** Removes a unit from `levelUnits`, because the player withdraws it from the battle. */
export function forgetUnit(unit: ArmyUnitInPlay): void {
  Battle.levelUnits = Battle.levelUnits.filter((other) => other !== unit);
}
/** Destroys all tiles. */
export function destroyTiles(): void {
  const tiles = [...Battle.dynamicObjects, ...Battle.staticObjects];
  Battle.dynamicObjects = []; // so that shots that release lightning at their end strike nothing
  for (const tile of tiles) tile.destroy();
}
/**
 * Sorts the units by x: ascending if `direction` is 1, descending if it is -1. Called while the selected unit walks.
 * Uses insertion sort, which is the fastest for a short list that is almost sorted.
 */
export function lineUp(direction: int): void {
  const units = changeable(Battle.levelUnits);
  for (let i = 1; i < units.length; i++) {
    const unit = units[i]!;
    let at = i;
    for (; at > 0 && (units[at - 1]!.x - unit.x) * direction > 0; at--) units[at] = units[at - 1]!;
    units[at] = unit;
  }
}
