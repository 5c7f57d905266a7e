// Decides which blocks of a map are joined. From this, the battle creates its joints, and the check of the levels finds
// blocks that would fall.
import type { int } from '../../kernel/asc';
import { SOLID } from '../battlefield/layers';
import type { BlockType } from '../tables/BlockConfig';

/** A block in its original place. */
export interface PlacedBlock {
  readonly type: BlockType;
  readonly blockLayer: int;
  readonly column: int;
  readonly row: int;
}
/** Offsets from a block to those that it can be joined to, in cells. The first one is for walls behind solid blocks. */
const PLACES = [
  [0, 0],
  [0, -1],
  [1, -1],
  [1, 0],
  [1, 1],
  [0, 1],
  [-1, 1],
  [-1, 0],
  [-1, -1],
] as const;

const isFlat = ({ isFloor, slope }: BlockType): boolean => isFloor && slope === 0;
/** Returns true if two neighbours touch at their sides. Otherwise, they only touch at a corner. */
export const areBeside = (a: PlacedBlock, b: PlacedBlock): boolean => a.column === b.column || a.row === b.row;

/** Returns true if a block is joined to this neighbour. */
function isJoined(block: PlacedBlock, other: PlacedBlock): boolean {
  const [a, b] = [block.type, other.type];
  if (!a.isJoined || !b.isJoined) return false;
  if (b.isBridge && !a.isBridge) return false; // the bridge is joined to the block instead
  if ((a.isPlank || b.isPlank || a.isBridge) && block.row !== other.row) return false;
  if (a.joinsOnlyBehind && !(block.row === other.row && block.column === other.column)) return false;
  return !(a.isFlammable || b.isFlammable) || (areBeside(block, other) && isFlat(a) && isFlat(b));
}
/**
 * Returns the neighbours to which a block is joined. `at` returns the block of a cell. Blocks of the back and front layer
 * are joined to solid blocks, and only where there is none to others of their own layer.
 */
export function findJoined<B extends PlacedBlock>(block: B, at: (layer: int, column: int, row: int) => B | null): B[] {
  return PLACES.flatMap(([dx, dy]) => {
    const [column, row] = [block.column + dx, block.row + dy];
    const other = at(SOLID, column, row) ?? at(block.blockLayer, column, row);
    return other && other !== block && isJoined(block, other) ? [other] : [];
  });
}
