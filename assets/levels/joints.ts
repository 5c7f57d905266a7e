// Finds blocks that have no connection to the ground.
import { BACK, FRONT, SOLID } from '../../src/game/battlefield/layers';
import { areBeside, findJoined, type PlacedBlock } from '../../src/game/box2dTiles/joining';
import { BlockConfig } from '../../src/game/tables/BlockConfig';
import { layersOf } from './document';
import type { Level } from './level';

interface Block extends PlacedBlock {
  /** The blocks that hold this one, or that it holds. */
  readonly neighbours: Block[];
}
/**
 * Returns the blocks that would fall when the battle starts, because nothing connects them to the ground. If
 * `mayNotHang` is true, also returns blocks that only hang from a block above them. When that block is shot away, they
 * would stay in the air, because the game only lets blocks fall that are level with a broken block or higher.
 */
export function findUnsupported(level: Level, mayNotHang: boolean): PlacedBlock[] {
  const ids = layersOf(level);
  const blocks = new Map<string, Block>();
  const keyOf = (layer: number, column: number, row: number): string => `${layer},${column},${row}`;
  for (const blockLayer of [BACK, SOLID, FRONT])
    for (let column = 0; column < level.columns; column++)
      for (let row = 0; row < level.rows; row++) {
        const type = BlockConfig.ALLBLOCKLAYERS[blockLayer]?.[(ids[blockLayer]?.[column]?.[row] ?? 0) - 1];
        if (type) blocks.set(keyOf(blockLayer, column, row), { type, blockLayer, column, row, neighbours: [] });
      }
  const all = [...blocks.values()];
  for (const block of all)
    for (const other of findJoined(block, (...place) => blocks.get(keyOf(...place)) ?? null)) {
      if (!areBeside(block, other)) continue; // joints at corners don't hold a block
      block.neighbours.push(other);
      other.neighbours.push(block);
    }
  const supported = new Set(all.filter(({ type }) => !type.density));
  for (const block of supported) // also visits those that are added meanwhile
    for (const other of block.neighbours) {
      const hangs = block.blockLayer === SOLID && other.blockLayer === SOLID && other.row > block.row;
      if (!hangs || !mayNotHang) supported.add(other);
    }
  return all.filter((block) => !supported.has(block));
}
