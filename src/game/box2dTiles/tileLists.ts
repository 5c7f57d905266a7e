// The lists of all tiles in the battle. The course of a battle depends on their order.
import type { int } from '../../kernel/asc';
import { perBattle } from '../general/perBattle';
import type { BlockPieces } from './BlockPieces';
import type { CrackableBlock } from './CrackableBlock';
import type { Tile } from './Tile';

type Unit = Extract<Tile, { readonly kind: 'unit' }>;
type FragileBlock = Extract<Tile, { readonly kind: 'object' }>;

const lists = perBattle(() => ({
  /** Scenery: blocks without a body. */
  staticObjects: [] as CrackableBlock[],
  /** All other tiles. Enemies, people and units are also in the lists below. */
  dynamicObjects: [] as Tile[],
  levelBadUnits: [] as FragileBlock[],
  civilianObjects: [] as FragileBlock[],
  /**
   * Includes units that have died. The keys for the next and the previous unit follow the order of this list, and the
   * last followers stay closest to the selected unit. `lineUp` sorts it; new units are added at the end.
   */
  levelUnits: [] as Unit[],
}));
/** The lists for all other files. Only the functions of this file change them. */
export const tiles: { readonly [Name in keyof typeof lists]: Readonly<(typeof lists)[Name]> } = lists;

/** Adds a tile to the end of the lists that it belongs to. It must have its body already, unless it is scenery. */
export function addTile(tile: Tile): void {
  if (tile.kind === 'block' && !tile.box2dBody) {
    lists.staticObjects.push(tile);
    return;
  }
  lists.dynamicObjects.push(tile);
  if (tile.kind === 'unit') lists.levelUnits.push(tile);
  else if (tile.kind === 'object' && tile.enemy) lists.levelBadUnits.push(tile);
  else if (tile.kind === 'object' && tile.type.class === 'civilian') lists.civilianObjects.push(tile);
}
/** Replaces a broken block by its pieces, at the same place in `dynamicObjects`. */
export function replaceBlock(block: CrackableBlock, pieces: BlockPieces): void {
  lists.dynamicObjects[lists.dynamicObjects.indexOf(block)] = pieces;
}
/** Destroys the tile at this index of `dynamicObjects`, and removes it from this list. */
export function removeTile(index: number): void {
  lists.dynamicObjects[index]!.destroy();
  lists.dynamicObjects.splice(index, 1);
}
/** Removes destroyed enemies from `levelBadUnits`. Called once a frame. */
export function forgetDeadBaddies(): void {
  if (lists.levelBadUnits.some(({ destroyed }) => destroyed))
    lists.levelBadUnits = lists.levelBadUnits.filter(({ destroyed }) => !destroyed);
}
/** Removes a unit from `levelUnits`, because the player withdraws it from the battle. */
export function forgetUnit(unit: Unit): void {
  lists.levelUnits = lists.levelUnits.filter((other) => other !== unit);
}
/** Destroys all tiles. */
export function destroyTiles(): void {
  const tiles = [...lists.dynamicObjects, ...lists.staticObjects];
  lists.dynamicObjects = []; // so that shots that release lightning at their end strike nothing
  for (const tile of tiles) tile.destroy();
}
/**
 * Sorts the units by x: ascending if `direction` is 1, descending if it is -1. Called while the selected unit walks.
 * Uses insertion sort, which is the fastest for a short list that is almost sorted.
 */
export function lineUp(direction: int): void {
  const units = lists.levelUnits;
  for (let i = 1; i < units.length; i++) {
    const unit = units[i]!;
    let at = i;
    for (; at > 0 && (units[at - 1]!.x - unit.x) * direction > 0; at--) units[at] = units[at - 1]!;
    units[at] = unit;
  }
}
