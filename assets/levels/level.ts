// Reads levels, which are maps of characters, and converts them to the documents that the game loads.
import fs from 'node:fs';
import { BlockConfig } from '../../src/game/tables/BlockConfig';
import { BACK, type Legend, SOLID as TILES } from '../film/symbols/blocks-legend';
import { FIGURES, OBJECT, SOLID, type Solid } from './tables';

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
  /** Changes to the usual pictures. For example, "rock" draws tough blocks as rock instead of metal. */
  looks: readonly Look[];
  /** The row of the ground on which the ship lands. */
  ground: number;
  /** Solid blocks and objects. */
  main: Grid;
  /** Walls behind the units. */
  back: Grid;
  /** Plants, signs and walls in front of the blocks. */
  front: Grid;
}
const LOOKS = ['rock', 'tree', 'ropes', 'wax'] as const;
export type Look = (typeof LOOKS)[number];
/**
 * The battle's table of blocks has three types for '#': ground with a surface, and two for the inside of the ground.
 */
export type GroundKind = 'top' | 'fill' | 'dark';

export const at = (grid: Grid, x: number, y: number): string | undefined => grid[y]?.[x];
export const solidAt = (level: Level, x: number, y: number): Solid | undefined => SOLID[at(level.main, x, y) ?? ''];

/** Returns a number from 0 to `n` - 1 that looks random, but is always the same for a cell. */
function hash(x: number, y: number, n: number): number {
  let h = Math.imul(x + 1, 374761393) + Math.imul(y + 1, 668265263);
  h = Math.imul(h ^ (h >>> 13), 1274126177);
  return ((h ^ (h >>> 16)) >>> 0) % n;
}
const pick = <T>(list: readonly T[], x: number, y: number): T => list[hash(x, y, list.length)] as T;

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
    looks: LOOKS.filter((look) => looks.split(' ').includes(look)),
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

/**
 * Picture ids by the open sides of a cell. A side is open if the same material doesn't continue there. The key is the
 * sum of the open sides: top 1, right 2, bottom 4, left 8.
 */
type ByOpenSides<T> = Readonly<Record<number, T>>;
/** Returns the ids of a material's pictures without details. */
function picturesOf(material: string, legend: Legend): ByOpenSides<number[]> {
  const pictures: Record<number, number[]> = {};
  for (const [id, [what, open = '', detail]] of Object.entries(legend)) {
    if (what !== material || detail || !/^([TRBL]+|-)$/.test(open)) continue;
    const sides = [...'TRBL'].reduce((sum, side, i) => sum + (open.includes(side) ? 1 << i : 0), 0);
    pictures[sides] = [...(pictures[sides] ?? []), Number(id)];
  }
  return pictures;
}
/** Picture ids of tough blocks. */
const STEEL = picturesOf('hull', TILES);
/** Picture ids of tough blocks in levels with the look "rock". */
const ROCK = picturesOf('rock', TILES);
/** Picture ids of the ground. */
const EARTH: Record<GroundKind, ByOpenSides<number>> = {
  top: { 0: 15, 1: 1, 9: 2, 3: 3, 11: 4, 5: 20, 13: 21, 7: 22 },
  fill: { 0: 5, 1: 12, 8: 9, 2: 10, 4: 11 },
  dark: { 0: 26, 12: 23, 6: 24, 10: 25 },
};
/** Rare pictures inside the ground. Each appears in about one of every `cells` cells. */
const RARE_PICTURES: Record<GroundKind, [id: number, cells: number][]> = {
  top: [],
  fill: [[7, 10]],
  dark: [
    [28, 9],
    [27, 14],
  ],
};
/** Picture ids of the ground beside lava (~) and swamps (_), by the side on which these are. 2: right, 8: left. */
const BANKS: Readonly<Record<string, ByOpenSides<number>>> = { '~': { 2: 67, 8: 70 }, _: { 2: 87, 8: 90 } };
/** Picture ids of the cell below each slope, into which the slope's grass hangs down. */
const BELOW_SLOPE: Readonly<Record<string, ByOpenSides<number>>> = {
  '\\': { 0: 33, 2: 8 },
  '/': { 0: 34, 8: 6 },
  '}': { 0: 29 },
  '{': { 0: 30 },
};
/**
 * Picture ids of planks: for the left end, the middle, the right end and for a single cell. One of each list is chosen
 * at random.
 */
const PLANKS = [[112], [113, 113, 113, 136, 113, 151], [114], [135]];
/** Like `PLANKS`, for levels with the look "tree". */
const BRANCHES = [[99], [95, 101, 95, 96], [100], [104]];
/** Like `PLANKS`, for levels with the look "ropes". */
const ROPES = [[107], [108, 149], [109], [109]];
/** Picture ids of wood in levels with the look "tree". One of each list is chosen at random. */
const TRUNK: ByOpenSides<number[]> = { 11: [94], 10: [91, 91, 91, 92], 0: [93], 9: [98], 3: [97] };

const countSides = (open: number): number => [1, 2, 4, 8].filter((side) => open & side).length;
/** Returns the picture whose open sides differ least from `open`, a sum of sides as in `ByOpenSides`. */
function nearest<T>(pictures: ByOpenSides<T>, open: number): T {
  const distance = (sides: string) => countSides(Number(sides) ^ open);
  const [best] = Object.entries(pictures).sort(([a], [b]) => distance(a) - distance(b) || Number(a) - Number(b));
  return (best as [string, T])[1];
}

/** The neighbours of a cell: above, right, below, left. */
const AROUND = [
  [0, -1],
  [1, 0],
  [0, 1],
  [-1, 0],
] as const;
/**
 * Returns the open sides of a cell as a sum: top 1, right 2, bottom 4, left 8. A side is open if `joins` returns false
 * for the character of the neighbour there. `joins` also gets the neighbour's index in `AROUND`.
 */
const openSides = (level: Level, x: number, y: number, joins: (c: string | undefined, side: number) => boolean) =>
  AROUND.reduce((sum, [dx, dy], side) => sum + (joins(at(level.main, x + dx, y + dy), side) ? 0 : 1 << side), 0);

/**
 * Returns true if the ground continues in the neighbour `c`. It doesn't continue in blocks that can be shot away, so
 * that its surface looks complete when they are gone.
 */
function groundJoins(c: string | undefined, side: number): boolean {
  const solid = SOLID[c ?? '#'];
  if (!solid || solid.ghost || solid.thin) return false;
  if (solid.full) return solid.full.includes('BLTR'[side] as string);
  return !solid.soft || (side > 0 && !!solid.burns);
}

/**
 * Chooses the type of each '#' cell. The keys are "x,y". Ground beside wood must be 'top'; other cells get the type
 * whose pictures suit them best. `FIGURES` fixes the number of cells of each type in the first twenty levels.
 */
export function groundKinds(level: Level): Map<string, GroundKind> {
  /** The cells that have no type yet. The lower the number for a type, the better it suits the cell. */
  const cells: { x: number; y: number; top: number; dark: number; fill: number }[] = [];
  for (let y = 0; y < level.rows; y++)
    for (let x = 0; x < level.columns; x++) {
      if (at(level.main, x, y) !== '#') continue;
      const sides = openSides(level, x, y, groundJoins);
      const above = at(level.main, x, y - 1) ?? '';
      const beside = AROUND.map(([dx, dy]) => at(level.main, x + dx, y + dy) ?? '');
      const wood = beside.some((c) => SOLID[c]?.burns);
      const shore = beside.some((c) => c in BANKS);
      const inner = !sides && !BELOW_SLOPE[above];
      const any = hash(x, y, 997) / 1000;
      let top = inner ? 4 + any : 9;
      if (wood || (sides & 1 && !x)) top = 0;
      else if (sides & 1) top = shore || !(sides in EARTH.fill) ? 1 : SOLID[above] ? 3 : 2;
      const dark = sides && sides in EARTH.dark ? 0 : inner ? 1 + any : 9;
      cells.push({ x, y, top, dark, fill: 0 });
    }
  const count = (kind: 'top' | 'dark', below: number): number => cells.filter((cell) => cell[kind] < below).length;
  // `FIGURES` has the number of cells of each type for the first twenty levels. In later ones, all cells with a surface
  // are 'top'; lower corners, thin pillars and 30 % of the cells inside the ground are 'dark'.
  const { top = count('top', 4), dark = count('dark', 1.3) } = FIGURES[level.number - 1]?.solid ?? {};
  const kinds = new Map<string, GroundKind>();
  const assign = (kind: GroundKind, count = cells.length): void => {
    cells.sort((a, b) => a[kind] - b[kind] || a.y - b.y || a.x - b.x);
    for (const { x, y } of cells.splice(0, count)) kinds.set(`${x},${y}`, kind);
  };
  assign('top', top);
  assign('dark', dark);
  assign('fill');
  return kinds;
}
function groundId(level: Level, kind: GroundKind, x: number, y: number): number {
  const sides = openSides(level, x, y, groundJoins);
  const bank = (dx: number) => BANKS[at(level.main, x + dx, y) ?? '']?.[dx > 0 ? 2 : 8];
  const under = kind === 'fill' && BELOW_SLOPE[at(level.main, x, y - 1) ?? ''];
  if (under) return nearest(under, sides);
  if (kind === 'top' && sides === 1) return bank(1) ?? bank(-1) ?? 1;
  const find = sides ? undefined : RARE_PICTURES[kind].find(([id, cells]) => hash(x + id, y, cells) === 0);
  return find ? find[0] : nearest(EARTH[kind], sides);
}

/** Returns the block id of a cell, which also depends on its neighbours. */
function solidId(level: Level, kinds: Map<string, GroundKind>, x: number, y: number): number {
  const { looks } = level;
  const c = at(level.main, x, y) ?? '';
  const kind = SOLID[c];
  if (!kind) return 0;
  if (c === '#') return groundId(level, kinds.get(`${x},${y}`) as GroundKind, x, y);
  const continues = (o: string | undefined, side: number) =>
    o === c || (kind.thin ? o === 'W' : o === '#' && (side === 2 || !kind.burns));
  const open = openSides(level, x, y, continues);
  if (c === 'B') return 41 + open;
  if (c === 'W') return looks.includes('tree') ? pick(nearest(TRUNK, open), x, y) : 115 + open;
  if (c === 'T') return pick(nearest(looks.includes('rock') ? ROCK : STEEL, open), x, y);
  if (c === '~' && !(open & 1)) return BlockConfig.ALLBLOCKS.indexOf(BlockConfig.DEEPLAVA) + 1;
  if (c === '=') {
    const part = open & 8 ? (open & 2 ? 3 : 0) : open & 2 ? 2 : 1;
    const deck = looks.includes('tree') ? BRANCHES : looks.includes('ropes') ? ROPES : PLANKS;
    return pick(deck[part] as number[], x, y);
  }
  return pick(kind.ids as number[], x, y);
}
function objectId(level: Level, x: number, y: number): number {
  const thing = OBJECT[at(level.main, x, y) ?? ''];
  if (!thing) return 0;
  if (thing.group === 'DUMMYBADDIE') {
    const [wax, ...props] = thing.ids;
    return level.looks.includes('wax') ? (wax as number) : pick(props, x, y);
  }
  return thing.foe ? (thing.ids[thing.right ? 1 : 0] as number) : pick(thing.ids, x, y);
}
/** Picture ids of the edges of the earth wall behind a cave. One of each list is chosen at random. */
const CAVE = picturesOf('cave', BACK);
/** Returns the id of a cell's back wall: stone above the ground line, with rows of windows, and earth below it. */
function backId(level: Level, x: number, y: number): number {
  const wall = (a: number, b: number) => '+x'.includes(at(level.back, a, b) ?? '.');
  const closed = (a: number, b: number) => wall(a, b) && !solidAt(level, a, b);
  if (!wall(x, y)) return 0;
  const soft = at(level.back, x, y) === 'x';
  const chance = hash(x, y, 60);
  const room = [-1, 0, 1].every((a) => [-1, 0, 1].every((b) => closed(x + a, y + b)));
  const height = level.ground - y;
  if (height <= 0) {
    const open = AROUND.reduce((sum, [dx, dy], side) => {
      const joins = wall(x + dx, y + dy) || groundJoins(at(level.main, x + dx, y + dy), side);
      return sum + (joins ? 0 : 1 << side);
    }, 0);
    if (soft) return 63;
    if (open) return pick(nearest(CAVE, open), x, y);
    return !room || chance >= 24 ? 16 : chance < 4 ? 18 : chance < 8 ? 17 : 21;
  }
  if (!wall(x, y - 1) && !solidAt(level, x, y - 1))
    return (soft ? 26 : 5) + (wall(x - 1, y) ? (wall(x + 1, y) ? 0 : 2) : 1);
  if (room && height % 5 === 3 && x % 5 === 2) return soft ? 25 : 4;
  if (room && !chance) return soft ? 29 : 3;
  return (soft ? 22 : 1) + (chance % 2);
}
/**
 * Picture ids by the characters of the front grid (see `FRONT`), except creepers. One of each list is chosen at random.
 */
const PLANTS: Readonly<Record<string, number[]>> = {
  i: [7, 8, 7, 9, 8, 13, 7, 10, 14, 11],
  f: [19, 20, 21, 22],
  b: [5, 4, 6, 3, 5, 4, 5, 6, 1, 2],
  w: [17],
};
/** Picture ids of creepers, which grow on solid blocks. One of each list is chosen at random. */
const CREEPERS: ByOpenSides<number[]> = { 1: [31, 52, 30, 58, 51, 31], 9: [32], 3: [33], 8: [39], 2: [40] };
function frontId(level: Level, x: number, y: number): number {
  const c = at(level.front, x, y) ?? '.';
  if (c !== 'v') return pick(PLANTS[c] ?? [0], x, y);
  const joins = (o: string | undefined) => !!o && !!SOLID[o] && !SOLID[o].ghost;
  return pick(nearest(CREEPERS, openSides(level, x, y, joins)), x, y);
}

/** Block or object ids by column, then row. */
export type Ids = number[][];
/** Returns the ids of all cells, by the number of the layer: 0 back, 1 solid blocks, 2 objects, 6 front. */
export function layersOf(level: Level): Record<number, Ids> {
  const kinds = groundKinds(level);
  const layer = (cell: (x: number, y: number) => number): Ids =>
    Array.from({ length: level.columns }, (_, x) => Array.from({ length: level.rows }, (_, y) => cell(x, y)));
  return {
    0: layer((x, y) => backId(level, x, y)),
    1: layer((x, y) => solidId(level, kinds, x, y)),
    2: layer((x, y) => objectId(level, x, y)),
    6: layer((x, y) => frontId(level, x, y)),
  };
}

const escapeXML = (text: string): string =>
  text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;').replace(/"/g, '&quot;');
const element = (name: string, values: Record<string, string | number>): string =>
  `<${name}${Object.entries(values)
    .map(([key, value]) => ` ${key}="${escapeXML(String(value))}"`)
    .join('')} />`;

/**
 * Returns the level as the document that the game loads. The elements `map_bg` and `parallax1` to `parallax4` and the
 * attribute `mapaim` belong to the format, but the game doesn't read them.
 */
export function documentOf(level: Level): string {
  const layers = layersOf(level);
  const empty = Array(level.rows).fill(0);
  const [groundtype = '', ground1y = '', ground2y = ''] = level.sky.split(' ');
  let text = element('level_size', { data: `${level.columns},${level.rows}` });
  for (let layer = 0; layer < 7; layer++)
    for (let x = 0; x < level.columns; x++)
      text += element(`layer_${layer}_${x}`, { data: (layers[layer]?.[x] ?? empty).join(',') });
  text += element('map_bg', { data: 1 });
  text += element('map_info', { mapaim: 0, mapname: level.name, mapdescription: level.text });
  text += element('ground_info', { groundtype, ground1y, ground2y });
  for (let n = 1; n < 5; n++) text += element(`parallax${n}`, { data: '' });
  return `<level_data>${text}</level_data>`;
}
