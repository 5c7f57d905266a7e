// Finds the block at a point. Blocks that haven't moved are found by their cell of the level's grid. Freed blocks,
// which may have moved, are searched one by one.
import type { b2Vec2 } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import { Config } from '../general/Config';
import { perBattle } from '../general/perBattle';
import type { CrackableBlock } from './CrackableBlock';

type Test = (block: CrackableBlock, point: b2Vec2) => boolean;

const SCALE = Config.m_physScale / Config.GRIDSIZE; // cells per metre
/** Tolerance, in cells: a point on the edge of two cells belongs to both. */
const EDGE = 1e-6;
/** A little more than the distance from a block's centre to its corners, in metres. */
const REACH = 30 / Config.m_physScale;
const MOST_ROWS = 4096;

const blocks = perBattle(() => ({
  cells: new Map<int, CrackableBlock>(),
  loose: new Set<CrackableBlock>(),
}));

const cellOf = (layer: int, column: int, row: int): int => (layer * MOST_ROWS + column) * MOST_ROWS + row;
/** Returns the number of the cell where a block was built. Blocks that were built later have higher numbers. */
const homeOf = ({ blockLayer, column, row }: CrackableBlock): int => cellOf(blockLayer, column, row);

export const blockGrid = {
  /** Adds a block, which must stand at its original place. */
  add(block: CrackableBlock): void {
    blocks.cells.set(homeOf(block), block);
  },
  /**
   * Removes a block from its cell, so that `find` uses its current position instead. Must be called when the block
   * becomes movable.
   */
  release(block: CrackableBlock): void {
    if (blocks.cells.delete(homeOf(block))) blocks.loose.add(block);
  },
  remove(block: CrackableBlock): void {
    const { cells, loose } = blocks;
    if (!loose.delete(block) && cells.get(homeOf(block)) === block) cells.delete(homeOf(block));
  },
  /** Returns the block that was built in this cell, or null if it has been freed or removed. */
  at: (layer: int, column: int, row: int): CrackableBlock | null =>
    blocks.cells.get(cellOf(layer, column, row)) ?? null,

  /**
   * Returns the block of a layer that passes the test for this point, or null. If there are several, returns the one
   * that was built first.
   */
  find(point: b2Vec2, layer: int, test: Test): CrackableBlock | null {
    const { cells, loose } = blocks;
    let found: CrackableBlock | null = null;
    const right = Math.floor(point.x * SCALE + EDGE);
    const bottom = Math.floor(point.y * SCALE + EDGE);
    for (let column = Math.floor(point.x * SCALE - EDGE); column <= right; column++)
      for (let row = Math.floor(point.y * SCALE - EDGE); row <= bottom; row++) {
        const block = cells.get(cellOf(layer, column, row));
        if (!found && block && test(block, point)) found = block;
      }
    for (const block of loose) {
      if (block.blockLayer !== layer || (found && homeOf(found) < homeOf(block)) || !block.box2dBody) continue;
      const { x, y } = block.box2dBody.GetPosition();
      if (Math.abs(x - point.x) < REACH && Math.abs(y - point.y) < REACH && test(block, point)) found = block;
    }
    return found;
  },
};
