// Reads levels, which are maps of characters.
import fs from 'node:fs';
import { SOLID_CHARS, type Solid } from './tables';

/** Characters by row, then column. */
export type Grid = string[][];
export interface Level {
  number: number;
  columns: number;
  rows: number;
  name: string;
  /** The text of the briefing. "|" starts a new line. */
  text: string;
  /** A note for the level's authors. The game doesn't show it. */
  idea: string;
  /**
   * Three numbers, separated by spaces: the type of the landscape (see `LANDS` in assets/film/symbols/blocks-land.ts),
   * and the y of its near and of its far background, in pixels.
   */
  sky: string;
  /** What the mission's picture shows, in words that assets/film/symbols/screens/missions.ts lists. */
  picture: string;
  /** Changes to the usual pictures (see `LOOKS`). "wax" turns the props into figures of wax. */
  looks: readonly string[];
  /** The row of the ground on which the ship lands. */
  ground: number;
  /** Solid blocks and objects. */
  main: Grid;
  /** Walls behind the units. */
  back: Grid;
  /** Plants, signs and walls in front of the blocks. */
  front: Grid;
}

export const at = (grid: Grid, x: number, y: number): string | undefined => grid[y]?.[x];
export const solidAt = (level: Level, x: number, y: number): Solid | undefined =>
  SOLID_CHARS[at(level.main, x, y) ?? ''];
/** The neighbours of a cell: above, right, below, left. */
export const SIDES = [
  [0, -1],
  [1, 0],
  [0, 1],
  [-1, 0],
] as const;

export function parse(text: string): Level {
  const heads: Record<string, string> = {};
  const grids: Record<string, Grid> = {};
  let rows: Grid = [];
  for (const line of text.split('\n')) {
    const row = /^\s*\d+\|(.*)$/.exec(line)?.[1];
    const [, key = '', value = ''] = /^(\w+) ?(.*)$/.exec(line) ?? [];
    if (row !== undefined) rows.push([...row]);
    else if (['main', 'back', 'front'].includes(key)) {
      rows = [];
      grids[key] = rows;
    } else if (key) heads[key] = value;
  }
  const { main = [], back = [], front = [] } = grids;
  const { level, name = '', text: briefing = '', idea = '', sky = '', picture = '', looks = '' } = heads;
  const size = { columns: main[0]?.length ?? 0, rows: main.length };
  return {
    ...{ number: Number(level), name, text: briefing, idea, sky, picture },
    looks: looks.split(' '),
    ground: main.findIndex(([first]) => first === '#'),
    ...{ ...size, main, back, front },
  };
}

const MAPS = 'assets/levels/maps';
/** Returns all levels in order. */
export const load = (): Level[] =>
  fs
    .readdirSync(MAPS)
    .sort()
    .map((file) => parse(fs.readFileSync(`${MAPS}/${file}`, 'utf8')));
