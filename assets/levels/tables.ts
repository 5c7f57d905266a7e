// The meaning of the characters in a map, and how many blocks and objects each of the first twenty levels must have.
import { BlockConfig as Block, type BlockType, frontIds, solidIds } from '../../src/game/tables/BlockConfig';
import { FragileBlockConfig as Kind, type ObjectType } from '../../src/game/tables/FragileBlockConfig';

/** A block of a map, with the properties that its type has in the battle. */
export interface Solid extends BlockType {
  /** What the block's picture shows, such as "stone" (see `BlockConfig`). */
  material: string;
  /** Block ids. If the block's picture depends on its neighbours, only one of several possible ids. */
  ids: number[];
  /** The sides of the cell along which a slope is solid: B(ottom), L(eft), T(op), R(ight). Only set for slopes. */
  full?: string;
  /** True for the sloping roof of a cave. */
  isRoof: boolean;
  /** True if shots or explosions can break the block. */
  isBreakable: boolean;
}
/**
 * Describes a block by its look in the battle's table (`BlockConfig`), or by one of its looks if they depend on the
 * neighbours.
 */
function solid(look: string, full?: string): Solid {
  const ids = solidIds(look);
  const type = Block.ALLBLOCKS[(ids[0] as number) - 1] as BlockType;
  const [material = ''] = look.split(' ');
  const isRoof = material === 'ceiling';
  return { ...type, material, ids, full, isRoof, isBreakable: type.isDestructible || type.isTough };
}
export const SOLID: Readonly<Record<string, Solid>> = {
  '#': solid('turf T'), // any ground
  '/': solid('slope rises-45', 'RB'),
  '\\': solid('slope falls-45', 'BL'),
  '{': solid('slope rises-22-low', 'RB'),
  '[': solid('slope rises-22-high', 'RBL'),
  ']': solid('slope falls-22-high', 'RBL'),
  '}': solid('slope falls-22-low', 'BL'),
  '<': solid('ceiling upper-left', 'TL'), // a sloping roof with rock in the upper left corner
  '>': solid('ceiling upper-right', 'TR'),
  B: solid('stone -'),
  W: solid('wood -'),
  '=': solid('plank -'),
  T: solid('hull -'), // a tough block
  $: solid('gem TRBL rock'), // a tough block with 2 gems
  '~': solid('lava T'),
  _: solid('slime T'), // a swamp
  '|': solid('nothing'), // turns crawlers and flyers
};

export interface Thing {
  /** Object ids. Enemies have one for looking left and one for looking right. */
  ids: number[];
  /** The name under which `Figures` counts the object. */
  group: string;
  foe?: boolean;
  /** True if the enemy looks right. */
  right?: boolean;
  hp?: number;
  gems?: number;
  /** The number of captives in this object. */
  people?: number;
  /** The range of the enemy's weapon, in pixels. */
  range?: number;
  /** The number of free cells that the object needs to its left, to its right and above it. */
  room?: readonly [left: number, right: number, above: number];
  /** The distance at which a unit wakes the enemy, in pixels. */
  wakes?: number;
  /** True if the enemy fires bullets or bombs, which hit whoever is in their way. */
  shoots?: boolean;
  drives?: boolean;
  flies?: boolean;
  /** True if the object doesn't fall when its floor breaks, but stays in the air. */
  still?: boolean;
  /** True if the enemy can only be hit from the left. */
  front?: boolean;
}
const idsOf = (type: ObjectType): number[] =>
  Kind.ALLFRAGILEBLOCKS.flatMap((other, i) => (other === type ? [i + 1] : []));
/**
 * Describes an enemy by its type in the battle's table (`FragileBlockConfig`) when it looks left. `right` is the type
 * when it looks right; null: it never does.
 */
function foe(type: ObjectType, right: ObjectType | null, group: string, room?: Thing['room']): Thing {
  return {
    ids: [...idsOf(type), ...(right ? idsOf(right) : [0])],
    group,
    foe: true,
    hp: type.health,
    gems: type.gems,
    range: type.range,
    wakes: type.wakeDistance,
    shoots: type.attack === 'shoots' && type.weapon.attack === 'shot',
    drives: type.movement === 'drives',
    flies: type.movement === 'flies',
    still: type.isStatic,
    front: type.isBoss,
    room,
  };
}
function captives(group: 'CIVILIANS' | 'BIGCIVILIANS', room?: Thing['room']): Thing {
  const { people, isStatic: still } = Kind[group];
  return { ids: idsOf(Kind[group]), group, people, still, room };
}

// the free cells that tall and large objects need: left, right, above
const TALL = [0, 0, 1] as const;
const LARGE = [1, 2, 3] as const;
const looksLeft: Record<string, Thing> = {
  a: foe(Kind.STANDARDALIENL, Kind.STANDARDALIENR, 'STANDARDALIEN', TALL), // alien, bullets
  g: foe(Kind.STANDARDALIEN2L, Kind.STANDARDALIEN2R, 'STANDARDALIEN2', TALL), // alien, fire bombs
  z: foe(Kind.STANDARDALIEN3L, Kind.STANDARDALIEN3R, 'STANDARDALIEN3', TALL), // alien, tesla
  p: foe(Kind.PLANTALIEN1L, Kind.PLANTALIEN1R, 'PLANTALIEN1', TALL), // plant
  u: foe(Kind.POPUPBADDIEL, Kind.POPUPBADDIER, 'POPUPBADDIE'), // pop-up, bullets
  o: foe(Kind.POPUPBADDIE2L, Kind.POPUPBADDIE2R, 'POPUPBADDIE2'), // pop-up, fire bombs
  j: foe(Kind.SCUTTLEBADDIE1L, Kind.SCUTTLEBADDIE1R, 'SCUTTLEBADDIE1'), // jumping crawler
  x: foe(Kind.SCUTTLEBADDIE2L, Kind.SCUTTLEBADDIE2R, 'SCUTTLEBADDIE2'), // exploding crawler
  f: foe(Kind.FLYINGBUG1L, Kind.FLYINGBUG1R, 'FLYINGBUG'), // flyer, bullets
  v: foe(Kind.FLYINGBUG2L, Kind.FLYINGBUG2R, 'FLYINGBUG'), // flyer, fire bombs
  y: foe(Kind.FLYINGBUG3L, Kind.FLYINGBUG3R, 'FLYINGBUG'), // flyer, tesla
  n: foe(Kind.BUGNEST1, Kind.BUGNEST1R, 'BUGNEST'), // nest of jumpers
  m: foe(Kind.BUGNEST2, Kind.BUGNEST2R, 'BUGNEST'), // nest of exploders
  e: foe(Kind.EGGNEST1, null, 'EGGNEST', LARGE), // egg, hatches flyers
  i: foe(Kind.EGGNEST2, null, 'EGGNEST', LARGE), // egg, hatches bomb flyers
  k: foe(Kind.EGGNEST3, null, 'EGGNEST', LARGE), // egg, hatches tesla flyers
  q: foe(Kind.BIGPLANT, null, 'BIGPLANT', LARGE), // BOSS giant plant
  w: foe(Kind.BOSSWORM, null, 'BOSSWORM', [4, 0, 4]), // BOSS worm (hit it from the left)
  t: foe(Kind.BOSSTESLA, null, 'BOSSTESLA', [0, 0, 4]), // BOSS tesla coil (hit it from the left)
};
/** Objects by character. Each stands on the block below it. Enemies look left as a small letter, right as a capital. */
export const OBJECT: Readonly<Record<string, Thing>> = {
  ...looksLeft,
  ...Object.fromEntries(
    Object.entries(looksLeft)
      .filter(([, { ids }]) => ids[1])
      .map(([c, thing]) => [c.toUpperCase(), { ...thing, right: true }]),
  ),
  b: { ids: idsOf(Kind.OILBARREL), group: 'OILBARREL' },
  c: captives('CIVILIANS'), // captive
  C: captives('BIGCIVILIANS', TALL), // two captives
  D: { ids: idsOf(Kind.DUMMYBADDIE), group: 'DUMMYBADDIE', still: Kind.DUMMYBADDIE.isStatic }, // prop
};

/** The characters in a map's back grid, which has the walls behind the units. */
export const BACK: Readonly<Record<string, BlockType>> = {
  '+': Block.BACKWALL_INV_S,
  x: Block.BACKWALL1, // breaks
};
const plants = (names: string): number[] => names.split(' ').flatMap((name) => frontIds(`plant ${name}`));
/**
 * The characters in a map's front grid, which has what is drawn in front of the blocks. One of the ids is chosen at
 * random, so those that the list repeats are more frequent. There is also "v" for a creeper on a solid block; its id
 * depends on the neighbours (see `CREEPERS`).
 */
export const FRONT: Readonly<Record<string, number[]>> = {
  i: plants('grass tall grass broad tall bloom grass mushrooms reeds pebbles'), // in front of the units
  f: plants('near1 near2 near3 near4'), // large plants in front of all
  b: plants('bush curler boulder lamp bush curler bush boulder arrow beware'), // behind the units
  w: frontIds('curtain vines'), // breaks, and hides what is behind it
};

// The kinds of blocks that `ROWS` counts. Each of its lines has a number for each of them, in this order.
const SOLIDS = ['turf', 'earth', 'bedrock', 'slope', 'roof', 'B', 'W', '=', 'T', '$', '~', '_', '|'];
const OBJECTS = [
  ...['STANDARDALIEN', 'STANDARDALIEN2', 'STANDARDALIEN3', 'PLANTALIEN1', 'POPUPBADDIE', 'POPUPBADDIE2'],
  ...['SCUTTLEBADDIE1', 'SCUTTLEBADDIE2', 'FLYINGBUG', 'BUGNEST', 'EGGNEST', 'BIGPLANT', 'BOSSWORM', 'BOSSTESLA'],
  ...['OILBARREL', 'CIVILIANS', 'BIGCIVILIANS', 'DUMMYBADDIE'],
];
const FRONTS = ['i', 'v', 'f', 'b', 'w'];
/**
 * The numbers of the first twenty levels, one line each, in four parts:
 * 1. the number of columns and rows, the row of the ground, the number of back walls, and how many of these can be
 * broken
 * 2. the number of cells with each of `SOLIDS`
 * 3. the number of objects of each group in `OBJECTS`
 * 4. a column, and the number of each of `FRONTS` in the front grid up to this column; empty if any number is allowed
 */
const ROWS = `
59 12 10 12 0|46 123 3 12 0 0 11 2 0 0 0 0 0|3 0 0 0 0 0 0 0 0 0 0 0 0 0 0 2 0 1|58 14 10 3 2 0
70 23 18 196 0|97 272 11 8 10 2 13 8 5 4 0 0 0|9 0 0 0 0 0 0 0 0 0 0 0 0 0 9 6 0 0|62 29 9 3 14 0
100 15 13 48 0|97 153 9 18 8 0 8 17 14 1 0 0 5|10 0 0 0 0 0 7 0 0 0 0 0 0 0 15 5 0 0|37 7 9 0 3 0
91 18 15 98 0|113 157 14 10 13 0 9 9 3 3 0 0 0|8 0 0 0 5 0 1 0 0 0 0 0 0 0 4 8 0 27|22 0 0 0 0 0
77 22 20 162 0|101 146 17 8 11 0 15 16 3 3 0 0 0|4 4 0 0 3 0 5 0 0 0 0 0 0 0 9 4 0 6|36 6 5 3 0 0
80 22 20 72 0|89 109 31 6 12 6 12 20 13 9 3 0 2|11 0 0 0 2 0 3 8 0 0 0 0 0 0 3 5 0 5|18 0 0 0 0 0
106 21 17 257 0|134 226 26 14 6 10 20 28 28 4 5 0 0|9 1 0 0 3 0 0 1 7 0 0 0 0 0 7 3 0 10|
99 19 17 127 11|130 99 6 2 8 13 3 2 7 4 3 0 0|7 0 0 0 2 0 0 3 3 3 0 0 0 0 8 5 0 10|
94 28 16 337 0|150 412 15 16 23 11 8 16 0 0 0 4 9|5 4 0 0 1 0 2 1 1 2 1 0 0 0 5 4 0 12|
103 20 18 151 26|130 151 17 6 13 26 6 11 0 0 0 0 6|4 0 0 16 1 0 0 1 0 0 1 0 0 0 8 6 3 5|
90 17 15 68 13|99 104 9 0 4 14 13 14 8 0 0 0 0|0 0 0 15 0 0 0 1 0 0 0 1 0 0 8 2 2 0|50 14 3 4 1 0
86 21 17 243 47|117 229 34 12 17 26 7 14 5 3 0 3 0|9 2 0 7 0 3 0 3 2 2 0 0 0 0 16 1 4 9|
74 28 18 355 0|122 411 21 22 23 11 14 10 25 2 0 0 0|5 3 0 4 1 2 1 0 2 4 0 0 0 0 6 2 2 8|
60 23 9 206 4|115 149 39 7 35 4 13 18 21 0 0 0 0|5 3 0 18 1 2 0 0 0 2 1 1 0 0 11 1 3 4|59 41 3 3 23 0
87 24 12 402 29|143 340 30 13 20 18 8 6 12 4 0 0 0|12 3 0 3 1 4 0 0 0 3 1 0 0 0 8 5 4 5|
75 21 13 247 20|117 122 36 12 27 28 4 3 22 0 6 0 0|19 0 0 7 2 0 3 0 0 0 1 0 1 0 11 4 4 5|61 14 0 3 7 6
91 28 16 494 9|143 474 28 8 15 14 9 13 32 5 0 0 0|5 2 5 2 1 1 5 0 3 3 1 0 0 0 20 4 3 5|
98 30 14 289 11|131 605 54 18 39 20 19 14 33 3 0 21 1|0 4 14 12 4 0 2 2 0 0 1 0 0 0 10 5 0 0|
100 24 21 592 21|127 342 61 21 33 31 0 8 7 5 4 10 8|12 2 1 3 5 4 5 1 1 2 1 0 1 0 8 3 4 4|
88 20 14 230 12|106 310 38 15 28 12 16 37 25 0 0 21 0|8 6 2 20 1 0 1 0 0 3 0 1 1 1 11 5 2 3|`;
const zip = (keys: string[], values: number[]): Record<string, number> =>
  Object.fromEntries(keys.map((key, i) => [key, values[i] ?? 0]));

/** How many blocks and objects of each kind a level must have. Only the first twenty levels have such numbers. */
export interface Figures {
  columns: number;
  rows: number;
  /** The row of the ground on which the ship lands. */
  ground: number;
  /** How many cells with "+" and with "x" the map's back grid must have (see `BACK`). */
  back: Record<string, number>;
  /**
   * The number of blocks by character, except that '#' is counted as "turf", "earth" and "bedrock", slopes as "slope",
   * and sloping roofs as "roof".
   */
  solid: Record<string, number>;
  /** How many objects of each group the level must have. The groups have names such as "OILBARREL". */
  object: Record<string, number>;
  /**
   * The number of plants, signs and front walls by character, in the columns from 0 to `last`. Null if any number is
   * allowed.
   */
  front: { last: number; count: Record<string, number> } | null;
}
export const FIGURES: readonly Figures[] = ROWS.trim()
  .split('\n')
  .map((row) => {
    const parts = row.split('|').map((part) => part.trim().split(' ').map(Number));
    const [[columns = 0, rows = 0, ground = 0, back = 0, soft = 0] = [], solid = [], object = [], front = []] = parts;
    const [last = 0, ...count] = front;
    return {
      columns,
      rows,
      ground,
      back: { '+': back - soft, x: soft },
      solid: zip(SOLIDS, solid),
      object: zip(OBJECTS, object),
      front: count.length ? { last, count: zip(FRONTS, count) } : null,
    };
  });
