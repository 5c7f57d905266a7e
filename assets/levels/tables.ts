// The meaning of the characters in a map.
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
  const type = Block.ALLBLOCKS[ids[0]! - 1]!;
  const [material = ''] = look.split(' ');
  const isRoof = material === 'ceiling';
  return { ...type, material, ids, full, isRoof, isBreakable: type.isDestructible || type.isTough };
}
export const SOLID_CHARS: Readonly<Record<string, Solid>> = {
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
  /** The name under which `FIGURES` counts the object. */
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
    shoots: type.attack === 'shoots' || type.attack === 'strikes',
    drives: type.movement === 'drives',
    flies: type.movement === 'flies',
    still: type.isStatic,
    front: type.isArmoured,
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
export const OBJECT_CHARS: Readonly<Record<string, Thing>> = {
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
export const BACK_CHARS: Readonly<Record<string, BlockType>> = {
  '+': Block.BACKWALL_INV_S,
  x: Block.BACKWALL1, // breaks
};
const plants = (names: string): number[] => names.split(' ').flatMap((name) => frontIds(`plant ${name}`));
/**
 * The characters in a map's front grid, which has what is drawn in front of the blocks. One of the ids is chosen at
 * random, so those that the list repeats are more frequent. There is also "v" for a creeper on a solid block; its id
 * depends on the neighbours (see `CREEPERS`).
 */
export const FRONT_CHARS: Readonly<Record<string, number[]>> = {
  i: plants('grass tall grass broad tall bloom grass mushrooms reeds pebbles'), // in front of the units
  f: plants('near1 near2 near3 near4'), // large plants in front of all
  b: plants('bush curler boulder lamp bush curler bush boulder arrow beware'), // behind the units
  w: frontIds('curtain vines'), // breaks, and hides what is behind it
};
