// Converts levels to the documents that the game loads. Each cell gets the block whose picture suits its neighbours.
import { BACK, FRONT, OBJECTS, SOLID } from '../../src/game/battlefield/layers';
import { BlockConfig, type BlockId, backIds, frontIds, solidIds } from '../../src/game/tables/BlockConfig';
import { FIGURES } from './figures';
import { at, type Level, load, SIDES, solidAt } from './level';
import { BACK_CHARS, FRONT_CHARS, OBJECT_CHARS, SOLID_CHARS } from './tables';

/** The materials that replace the usual ones of `SOLID_CHARS`, by the look of the level and the block's character. */
const LOOKS: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  rock: { T: 'rock' },
  tree: { W: 'trunk', '=': 'branch' },
  ropes: { '=': 'rope' },
};
/** The materials of '#': ground with a surface, and two for the inside of the ground. */
type GroundKind = 'turf' | 'earth' | 'bedrock';

/** Returns a number from 0 to `n` - 1 that looks random, but is always the same for a cell. */
function hash(x: number, y: number, n: number): number {
  let h = Math.imul(x + 1, 374761393) + Math.imul(y + 1, 668265263);
  h = Math.imul(h ^ (h >>> 13), 1274126177);
  return ((h ^ (h >>> 16)) >>> 0) % n;
}
const pick = <T>(list: readonly T[], x: number, y: number): T => list[hash(x, y, list.length)] as T;

/**
 * The ids of a material's pictures by the open sides of a cell. A side is open if the same material doesn't continue
 * there. The key is the sum of the open sides: top 1, right 2, bottom 4, left 8. Where there are several ids, one is
 * chosen at random, so those that the list repeats are more frequent.
 */
type ByOpenSides = Readonly<Record<number, readonly number[]>>;
/** Returns the pictures of each material that differ by their open sides. Pictures with details aren't among them. */
function picturesOf(blocks: readonly BlockId[]): Record<string, ByOpenSides> {
  const pictures: Record<string, Record<number, number[]>> = {};
  for (const [i, { look }] of blocks.entries()) {
    const [material = '', open = '', detail] = look.split(' ');
    if (detail || !/^([TRBL]+|-)$/.test(open)) continue;
    const sides = [...'TRBL'].reduce((sum, side, i) => sum + (open.includes(side) ? 1 << i : 0), 0);
    pictures[material] ??= {};
    pictures[material][sides] = [...(pictures[material][sides] ?? []), i + 1];
  }
  return pictures;
}
const PICTURES = picturesOf(BlockConfig.SOLID_IDS);
const { earth: EARTH = {}, bedrock: BEDROCK = {} } = PICTURES;
const { cave: CAVE = {} } = picturesOf(BlockConfig.BACK_IDS);
// the plain pictures of these materials are more frequent than others
const [branch = 0, otherBranch = 0] = solidIds('branch -');
const [trunk = 0, otherTrunk = 0] = solidIds('trunk LR');
PICTURES.plank = {
  ...PICTURES.plank,
  0: solidIds('plank -, plank -, plank -, plank - lantern, plank -, plank - moss'),
};
PICTURES.branch = { ...PICTURES.branch, 0: [branch, otherBranch, branch, ...solidIds('branch - lantern')] };
PICTURES.trunk = { ...PICTURES.trunk, 10: [trunk, trunk, trunk, otherTrunk], 0: solidIds('trunk LR foot') };

/** Rare pictures inside the ground. Each appears in about one of every `cells` cells. */
const RARE_PICTURES: Record<GroundKind, [ids: number[], cells: number][]> = {
  turf: [],
  earth: [[solidIds('earth - stones'), 10]],
  bedrock: [
    [solidIds('bedrock - crystals'), 9],
    [solidIds('bedrock - fossils'), 14],
  ],
};
/** Pictures of the ground with lava (~) or a swamp (_) on its right or left. */
const BANKS: Readonly<Record<string, { right: number[]; left: number[] }>> = {
  '~': { right: solidIds('bank T lava-right'), left: solidIds('bank T lava-left') },
  _: { right: solidIds('bank T slime-right'), left: solidIds('bank T slime-left') },
};
/** The materials of the cell below each slope, into which the slope's grass hangs down. */
const BELOW_SLOPE: Readonly<Record<string, string>> = {
  '\\': 'below-falls-45',
  '/': 'below-rises-45',
  '}': 'below-falls-22',
  '{': 'below-rises-22',
};
const countSides = (open: number): number => [1, 2, 4, 8].filter((side) => open & side).length;
/** Returns a picture whose open sides differ least from `open`, a sum of sides as in `ByOpenSides`. */
function nearest(pictures: ByOpenSides = {}, open: number, x: number, y: number): number {
  const distance = (sides: string) => countSides(Number(sides) ^ open);
  const [best] = Object.entries(pictures).sort(([a], [b]) => distance(a) - distance(b) || Number(a) - Number(b));
  return pick(best?.[1] ?? [], x, y);
}

/**
 * Returns the open sides of a cell as a sum: top 1, right 2, bottom 4, left 8. A side is open if `joins` returns false
 * for the character of the neighbour there. `joins` also gets the neighbour's index in `SIDES`.
 */
const openSides = (level: Level, x: number, y: number, joins: (c: string | undefined, side: number) => boolean) =>
  SIDES.reduce((sum, [dx, dy], side) => sum + (joins(at(level.main, x + dx, y + dy), side) ? 0 : 1 << side), 0);

/**
 * Returns true if the ground continues in the neighbour `c`. It doesn't continue in blocks that can be shot away, so
 * that its surface looks complete when they are gone.
 */
function groundJoins(c: string | undefined, side: number): boolean {
  const solid = SOLID_CHARS[c ?? '#'];
  if (!solid || solid.isSensor || solid.isPlank) return false;
  if (solid.full) return solid.full.includes('BLTR'[side]!);
  return !solid.isBreakable || (side > 0 && !!solid.isFlammable);
}

/**
 * Chooses the type of each '#' cell. The keys are "x,y". Ground beside wood must be 'turf'; other cells get the type
 * whose pictures suit them best. `FIGURES` fixes the number of cells of each type in the first twenty levels.
 */
function groundKinds(level: Level): Map<string, GroundKind> {
  /** The cells that have no type yet. The lower the number for a type, the better it suits the cell. */
  const cells: ({ x: number; y: number } & Record<GroundKind, number>)[] = [];
  for (let y = 0; y < level.rows; y++)
    for (let x = 0; x < level.columns; x++) {
      if (at(level.main, x, y) !== '#') continue;
      const sides = openSides(level, x, y, groundJoins);
      const above = at(level.main, x, y - 1) ?? '';
      const beside = SIDES.map(([dx, dy]) => at(level.main, x + dx, y + dy) ?? '');
      const wood = beside.some((c) => SOLID_CHARS[c]?.isFlammable);
      const shore = beside.some((c) => c in BANKS);
      const inner = !sides && !(above in BELOW_SLOPE);
      const any = hash(x, y, 997) / 1000;
      let turf = inner ? 4 + any : 9;
      if (wood || (sides & 1 && !x)) turf = 0;
      else if (sides & 1) turf = shore || !(sides in EARTH) ? 1 : SOLID_CHARS[above] ? 3 : 2;
      const bedrock = sides && sides in BEDROCK ? 0 : inner ? 1 + any : 9;
      cells.push({ x, y, turf, bedrock, earth: 0 });
    }
  const count = (kind: GroundKind, below: number): number => cells.filter((cell) => cell[kind] < below).length;
  // in later levels, all cells with a surface are 'turf'; lower corners, thin pillars and 30 % of the cells inside the
  // ground are 'bedrock'
  const turf = FIGURES.ground.turf[level.number - 1] ?? count('turf', 4);
  const bedrock = FIGURES.ground.bedrock[level.number - 1] ?? count('bedrock', 1.3);
  const kinds = new Map<string, GroundKind>();
  const assign = (kind: GroundKind, count = cells.length): void => {
    cells.sort((a, b) => a[kind] - b[kind] || a.y - b.y || a.x - b.x);
    for (const { x, y } of cells.splice(0, count)) kinds.set(`${x},${y}`, kind);
  };
  assign('turf', turf);
  assign('bedrock', bedrock);
  assign('earth');
  return kinds;
}
function groundId(level: Level, kind: GroundKind, x: number, y: number): number {
  const sides = openSides(level, x, y, groundJoins);
  const beside = (dx: number, dy: number) => at(level.main, x + dx, y + dy) ?? '';
  const below = kind === 'earth' && BELOW_SLOPE[beside(0, -1)];
  if (below) return nearest(PICTURES[below], sides, x, y);
  const bank = BANKS[beside(1, 0)]?.right ?? BANKS[beside(-1, 0)]?.left;
  if (kind === 'turf' && sides === 1 && bank) return pick(bank, x, y);
  const rare = sides ? undefined : RARE_PICTURES[kind].find(([[id = 0], cells]) => hash(x + id, y, cells) === 0);
  return rare ? pick(rare[0], x, y) : nearest(PICTURES[kind], sides, x, y);
}

/** Returns the block id of a cell, which also depends on its neighbours. */
function solidId(level: Level, kinds: Map<string, GroundKind>, x: number, y: number): number {
  const c = at(level.main, x, y) ?? '';
  const kind = SOLID_CHARS[c];
  if (!kind) return 0;
  if (c === '#') return groundId(level, kinds.get(`${x},${y}`)!, x, y);
  const continues = (o: string | undefined, side: number) =>
    o === c || (kind.isPlank ? o === 'W' : o === '#' && (side === 2 || !kind.isFlammable));
  const open = openSides(level, x, y, continues);
  const material = level.looks.map((look) => LOOKS[look]?.[c]).find(Boolean) ?? kind.material;
  return PICTURES[material] ? nearest(PICTURES[material], open, x, y) : pick(kind.ids, x, y);
}
function objectId(level: Level, x: number, y: number): number {
  const thing = OBJECT_CHARS[at(level.main, x, y) ?? ''];
  if (!thing) return 0;
  if (thing.group === 'DUMMYBADDIE') {
    const [wax, ...props] = thing.ids;
    return level.looks.includes('wax') ? wax! : pick(props, x, y);
  }
  return thing.foe ? thing.ids[thing.right ? 1 : 0]! : pick(thing.ids, x, y);
}
/** Returns the id of a cell's back wall: stone above the ground line, with rows of windows, and earth below it. */
function backId(level: Level, x: number, y: number): number {
  const wall = (a: number, b: number) => BACK_CHARS[at(level.back, a, b) ?? ''];
  const closed = (a: number, b: number) => wall(a, b) && !solidAt(level, a, b);
  const type = wall(x, y);
  if (!type) return 0;
  /** Returns the n-th id with this look, among the walls that can be broken or among the others. */
  const id = (look: string, n = 0) => backIds(look).filter((id) => BlockConfig.ALLBGBLOCKS[id - 1] === type)[n]!;
  const chance = hash(x, y, 60);
  const room = [-1, 0, 1].every((a) => [-1, 0, 1].every((b) => closed(x + a, y + b)));
  const height = level.ground - y;
  if (height <= 0) {
    const open = SIDES.reduce((sum, [dx, dy], side) => {
      const joins = wall(x + dx, y + dy) || groundJoins(at(level.main, x + dx, y + dy), side);
      return sum + (joins ? 0 : 1 << side);
    }, 0);
    if (type.isDestructible) return id('earth -');
    if (open) return nearest(CAVE, open, x, y);
    if (!room || chance >= 24) return id('earth -');
    return chance < 8 ? id('earth - spot', chance < 4 ? 1 : 0) : id('earth -', 1);
  }
  if (!wall(x, y - 1) && !solidAt(level, x, y - 1))
    return id(wall(x - 1, y) ? (wall(x + 1, y) ? 'stone T' : 'stone TR') : 'stone TL');
  if (room && height % 5 === 3 && x % 5 === 2) return id('stone - window');
  if (room && !chance) return id('stone - curl');
  return id('stone -', chance % 2);
}
/** Pictures of creepers, which grow on solid blocks. */
const CREEPERS: ByOpenSides = {
  1: frontIds('vine drape, vine drape flip, vine hang, vine drape+flowers, vine hang flip, vine drape'),
  9: frontIds('vine corner'),
  3: frontIds('vine corner flip'),
  8: frontIds('vine shelf'),
  2: frontIds('vine shelf flip'),
};
function frontId(level: Level, x: number, y: number): number {
  const c = at(level.front, x, y) ?? '.';
  if (c !== 'v') return pick(FRONT_CHARS[c] ?? [0], x, y);
  const joins = (o: string | undefined) => !!o && !!SOLID_CHARS[o] && !SOLID_CHARS[o].isSensor;
  return nearest(CREEPERS, openSides(level, x, y, joins), x, y);
}

/** Block or object ids by column, then row. */
type Ids = number[][];
/** Returns the ids of all cells by the number of the layer. */
export function layersOf(level: Level): Record<number, Ids> {
  const kinds = groundKinds(level);
  const layer = (cell: (x: number, y: number) => number): Ids =>
    Array.from({ length: level.columns }, (_, x) => Array.from({ length: level.rows }, (_, y) => cell(x, y)));
  return {
    [BACK]: layer((x, y) => backId(level, x, y)),
    [SOLID]: layer((x, y) => solidId(level, kinds, x, y)),
    [OBJECTS]: layer((x, y) => objectId(level, x, y)),
    [FRONT]: layer((x, y) => frontId(level, x, y)),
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
function documentOf(level: Level): string {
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
/** Returns the documents of all levels in order. */
export const documents = (): string[] => load().map(documentOf);
