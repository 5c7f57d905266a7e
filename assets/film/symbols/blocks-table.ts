// Reads from the battle's table of blocks: the kind of each tile id, and the outline of each kind.
import { BlockConfig, type BlockType } from '../../../src/game/tables/BlockConfig';

type Point = readonly [x: number, y: number];

/** Maps each type of block to its name, such as "GROUNDBLOCK". */
const names = new Map<unknown, string>(Object.entries(BlockConfig).map(([name, row]) => [row, name]));
const kindOf = (type: BlockType): string => names.get(type) ?? '';
const pointsOf = (outline: readonly number[]): Point[] =>
  outline.flatMap((x, i): Point[] => (i % 2 ? [] : [[x, outline[i + 1] ?? 0]]));

export const ALLBGBLOCKS = BlockConfig.ALLBGBLOCKS.map(kindOf);
export const ALLBLOCKS = BlockConfig.ALLBLOCKS.map(kindOf);
export const ALLFRONTBLOCKS = BlockConfig.ALLFRONTBLOCKS.map(kindOf);
export const BODY: Readonly<Record<string, readonly Point[]>> = Object.fromEntries(
  [...BlockConfig.ALLBGBLOCKS, ...BlockConfig.ALLBLOCKS, ...BlockConfig.ALLFRONTBLOCKS].map((type) => [
    kindOf(type),
    pointsOf(type.outline),
  ]),
);
