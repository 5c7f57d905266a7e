import { define, type int } from '../../kernel/asc';
import type { ClipName } from '../general/make';

/** Points in pixels from a block's centre: x0, y0, x1, y1 … */
type Outline = readonly number[];

/** A type of block. */
export interface BlockType {
  /** The corners of the block. */
  readonly outline: Outline;
  /** Sixteen points of the outline where cracks can end, clockwise from the top left corner. */
  readonly crackEnds: Outline;
  /** False if damage doesn't show. */
  readonly showsCracks: boolean;
  /** True if cracks end just before the block's edge. */
  readonly hasShortCracks: boolean;
  /** True for windows, which show broken glass behind their picture. No type is a window yet. */
  readonly isWindow: boolean;
  /** The symbol of the animation that shows over the block. */
  readonly animation: ClipName | null;
  /**
   * True if the block is drawn apart from others of its layer: in the solid layer behind them, in the front layer in
   * front of them.
   */
  readonly isSecondary: boolean;
  /** True for front blocks that are drawn behind units and objects. */
  readonly isBehindUnits: boolean;

  /** 0: the block never moves. */
  readonly density: number;
  readonly isDestructible: boolean;
  /** The damage that the block resists, where 1 is a stone block. */
  readonly strength: number;
  /** True if the block resists bullets until an explosion or fire hits it. */
  readonly isTough: boolean;
  readonly isFlammable: boolean;
  /** True if a fire spreads to the neighbours after the first crack, instead of the second. No type does this yet. */
  readonly spreadsFire: boolean;
  /** The number of gems that the player gets for breaking the block. */
  readonly gems: int;
  /** True if physics joints hold the block to its neighbours. */
  readonly isJoined: boolean;
  /** True if the block is only joined to the one directly behind it. */
  readonly joinsOnlyBehind: boolean;
  /** True for planks, which are only joined to blocks on their left and right. */
  readonly isPlank: boolean;
  /** True for blocks that hang between their neighbours on both sides by hinges, so that they swing. */
  readonly isBridge: boolean;

  /** True if units pass through the block. */
  readonly isSensor: boolean;
  /** The slope of the block's surface in degrees. Positive: it falls to the right. */
  readonly slope: int;
  /** False if nothing walks on the block, because it lies inside the ground or in a cave's ceiling. */
  readonly isFloor: boolean;
  /** True for the surface of the ground. The drop ship lands at the height of the leftmost block of this kind. */
  readonly isGroundLine: boolean;
  readonly isLava: boolean;
  readonly isWater: boolean;
  /** True if the block slows down what touches it. */
  readonly isSwamp: boolean;
  /** True for a swamp that also slows down what is just above its surface. */
  readonly isDeepSwamp: boolean;
}

export const SQUARE: Outline = [-20, -20, 20, -20, 20, 20, -20, 20];
const RISING: Outline = [-20, 20, 20, -20, 20, 20];
const FALLING: Outline = [-20, -20, 20, 20, -20, 20];
/** Returns the outline of a pool whose surface is at this y. */
const pool = (top: number): Outline => [-20, top, 20, top, 20, 20, -20, 20];

/** Ground, which never moves or breaks. All types of blocks have its properties, except for those that they state. */
const GROUND: BlockType = {
  outline: SQUARE,
  crackEnds: [
    ...[-20, -20, -10, -20, 0, -20, 10, -20, 20, -20, 20, -10, 20, 0, 20, 10],
    ...[20, 20, 10, 20, 0, 20, -10, 20, -20, 20, -20, 10, -20, 0, -20, -10],
  ],
  showsCracks: true,
  hasShortCracks: false,
  isWindow: false,
  animation: null,
  isSecondary: true,
  isBehindUnits: false,
  density: 0,
  isDestructible: false,
  strength: 1,
  isTough: false,
  isFlammable: false,
  spreadsFire: false,
  gems: 0,
  isJoined: true,
  joinsOnlyBehind: false,
  isPlank: false,
  isBridge: false,
  isSensor: false,
  slope: 0,
  isFloor: true,
  isGroundLine: false,
  isLava: false,
  isWater: false,
  isSwamp: false,
  isDeepSwamp: false,
};
/** Returns ground whose upper side slopes, so that units walk up or down. Positive: it falls to the right. */
const slope = (degrees: int, outline: Outline): BlockType => ({
  ...GROUND,
  outline,
  slope: degrees,
  showsCracks: false,
});
/** Returns ground whose lower side slopes, in the ceiling of a cave. */
const ceiling = (outline: Outline): BlockType => ({ ...GROUND, outline, isFloor: false, showsCracks: false });
const swamp = (animation: ClipName): BlockType => ({
  ...GROUND,
  outline: pool(-13),
  showsCracks: false,
  animation,
  isSwamp: true,
});

/** What an id in the maps of the levels stands for. */
export interface BlockId {
  readonly type: BlockType;
  /**
   * What the block's picture shows: a material or thing, usually the sides without a neighbour (T top, R right, B
   * bottom, L left; "-": none), and sometimes a detail. For example "turf TL" or "stone - window". Empty if the id has
   * no picture.
   */
  readonly look: string;
}
/** The ids of blocks with the same type and material. Each id is followed by the rest of its look. */
type Row = readonly [type: BlockType, material: string, ids: string];
/** Returns what the ids 1 to `count` stand for. Those that aren't in `rows` are ground without a picture. */
function readIds(count: int, rows: readonly Row[]): BlockId[] {
  const blocks = Array<BlockId>(count).fill({ type: GROUND, look: '' });
  for (const [type, material, ids] of rows)
    for (const entry of ids.split(', ')) {
      const [id, ...rest] = entry.split(' ');
      blocks[Number(id) - 1] = { type, look: [material, ...rest].join(' ').trim() };
    }
  return blocks;
}

/** The types of blocks, and what each block id stands for. */
export class BlockConfig {
  // ground and pools
  static readonly GROUNDBLOCK = GROUND;
  static readonly GROUNDLINE: BlockType = { ...GROUND, isGroundLine: true };
  static readonly GROUNDBLOCK_FILL: BlockType = { ...GROUND, isFloor: false };
  static readonly GROUNDBLOCK_FILL2: BlockType = { ...GROUND, isFloor: false, isSecondary: false };
  static readonly TLBR45GROUNDBLOCK = slope(42, FALLING);
  static readonly BLTR45GROUNDBLOCK = slope(-42, RISING);
  static readonly TLBR22HIGROUNDBLOCK = slope(21, [-20, -20, 20, 0, 20, 20, -20, 20]);
  static readonly TLBR22LOGROUNDBLOCK = slope(21, [-20, 0, 20, 20, -20, 20]);
  static readonly BLTR22LOGROUNDBLOCK = slope(-21, [-20, 20, 20, 0, 20, 20]);
  static readonly BLTR22HIGROUNDBLOCK = slope(-21, [-20, 0, 20, -20, 20, 20, -20, 20]);
  static readonly ROOFBLTRGROUNDBLOCK = ceiling([-20, -20, 20, -20, -20, 20]);
  static readonly ROOFTLBRGROUNDBLOCK = ceiling([-20, -20, 20, -20, 20, 20]);
  static readonly LAVAMIDBLOCK: BlockType = { ...swamp('LavaAnim'), outline: pool(-10), isLava: true };
  /** Lava below other lava. It has no animation, because the animation shows the surface of a pool. */
  static readonly DEEPLAVA: BlockType = { ...this.LAVAMIDBLOCK, animation: null };
  static readonly SWAMPMIDBLOCK: BlockType = { ...swamp('SwampAnim'), isDeepSwamp: true };
  static readonly SWAMPMIDBLOCK2 = swamp('SwampAnim2');
  static readonly SWAMPMIDBLOCK3 = swamp('SwampAnim3');
  static readonly SWAMPMIDBLOCK4 = swamp('SwampAnim4');
  static readonly WATERBLOCK: BlockType = {
    ...GROUND,
    outline: pool(-5),
    showsCracks: false,
    animation: 'WaterAnim',
    isWater: true,
  };
  /** An invisible mark at which enemies turn round. */
  static readonly TURNBLOCK: BlockType = {
    ...GROUND,
    showsCracks: false,
    isSecondary: false,
    isJoined: false,
    isSensor: true,
  };

  // buildings
  static readonly BLOCK1: BlockType = { ...GROUND, isSecondary: false, density: 20, isDestructible: true };
  static readonly BLOCK1SHORTCRACKS: BlockType = { ...this.BLOCK1, hasShortCracks: true };
  static readonly BLOCK1FLAM: BlockType = { ...this.BLOCK1, isFlammable: true };
  static readonly BRANCHBLOCK: BlockType = {
    ...this.BLOCK1FLAM,
    outline: [-20, -20, 20, -20, 20, -3, -20, -3],
    crackEnds: [
      ...[-20, -20, -10, -20, 0, -20, 10, -20, 20, -20, 20, -16, 20, -12, 20, -7],
      ...[20, -3, 10, -3, 0, -3, -10, -3, -20, -3, -20, -7, -20, -12, -20, -16],
    ],
    showsCracks: false,
    isPlank: true,
  };
  /** No level has bridges yet. */
  static readonly BRIDGE: BlockType = {
    ...this.BLOCK1,
    outline: [-19, -20, 19, -20, 19, 1, -19, 1],
    crackEnds: [
      ...[-20, -20, -10, -20, 0, -20, 10, -20, 20, -20, 20, -15, 20, -10, 20, -5],
      ...[20, 0, 10, 0, 0, 0, -10, 0, -20, 0, -20, -5, -20, -10, -20, -15],
    ],
    isDestructible: false,
    isBridge: true,
  };
  static readonly TOUGHBLOCK: BlockType = { ...this.BLOCK1, isDestructible: false, isTough: true };
  static readonly TOUGHBLOCKANGLE1: BlockType = {
    ...this.TOUGHBLOCK,
    outline: RISING,
    slope: -42,
    showsCracks: false,
  };
  static readonly TOUGHBLOCKANGLE2: BlockType = {
    ...this.TOUGHBLOCK,
    outline: FALLING,
    slope: 42,
    showsCracks: false,
  };
  static readonly TOUGHBLOCKTOP: BlockType = { ...this.TOUGHBLOCK, outline: [-20, 20, 0, -15, 20, 20] };
  static readonly GEMBLOCK: BlockType = { ...this.TOUGHBLOCK, gems: 2 };
  static readonly GEMBLOCK1: BlockType = { ...this.TOUGHBLOCKANGLE1, gems: 2 };
  static readonly GEMBLOCK2: BlockType = { ...this.TOUGHBLOCKANGLE2, gems: 2 };

  // the back layer
  static readonly BACKWALL_INV_S: BlockType = { ...GROUND, showsCracks: false, strength: 1.2, isJoined: false };
  static readonly BACKWALL1: BlockType = { ...this.BLOCK1, showsCracks: false, strength: 1.2, isSensor: true };

  // the front layer
  static readonly FRONTWALL: BlockType = { ...this.BLOCK1, showsCracks: false, strength: 0.5, isSensor: true };
  static readonly FRONTWALL_STATIC_INV_FRONTMOST: BlockType = {
    ...GROUND,
    showsCracks: false,
    isJoined: false,
    isSensor: true,
  };
  static readonly FRONTWALL_STATIC_INV: BlockType = { ...this.FRONTWALL_STATIC_INV_FRONTMOST, isSecondary: false };
  static readonly FRONTWALL_STATIC_INV_BACK: BlockType = { ...this.FRONTWALL_STATIC_INV, isBehindUnits: true };
  static readonly FRONTVINEPLANT: BlockType = {
    ...this.FRONTWALL,
    outline: [-2, -2, 2, -2, 2, 2, -2, 2],
    isSecondary: true,
    isDestructible: false,
    strength: 1,
    joinsOnlyBehind: true,
  };

  // What the ids of each layer stand for, indexed by id - 1. The game takes the types from here, the film draws the looks,
  // and the levels choose ids by their looks. To add a block, add its id here.

  /** Walls and plants behind the units. A "spot" is a cell for one of the small pictures of `largePictures.ts`. */
  // biome-ignore format: a line for each type and material
  static readonly BACK_IDS: readonly BlockId[] = readIds(318, [
    [this.BACKWALL_INV_S, 'stone', '1 -, 2 -, 3 - curl, 4 - window, 5 T, 6 TL, 7 TR'],
    [this.BACKWALL_INV_S, 'cave', '8 L, 9 L, 10 R, 11 R, 12 T, 13 B, 14 TL, 15 TR, 19 BL, 20 BR'],
    [this.BACKWALL_INV_S, 'earth', '16 -, 17 - spot, 18 - spot, 21 -'],
    [this.BACKWALL1, 'stone', '22 -, 23 -, 24 -, 25 - window, 26 T, 27 TL, 28 TR, 29 - curl'],
    [this.BACKWALL1, 'wood', '30 -, 31 -, 32 -, 33 - window, 34 T, 35 TL, 36 TR, 37 - ladder'],
    [this.BACKWALL1, 'metal', '38 -, 39 -, 40 -, 41 - lamp, 42 T, 43 TL, 44 TR, 45 - pipe'],
    [this.BACKWALL_INV_S, 'trellis', '46'],
    [this.BACKWALL_INV_S, 'lantern', '47'],
    [this.BACKWALL_INV_S, 'trunk', '48 LR'],
    [this.BACKWALL_INV_S, 'crown', '49 -'],
    [this.BACKWALL_INV_S, 'fern', '50'],
    [this.BACKWALL_INV_S, 'garland', '51'],
    [this.BACKWALL_INV_S, 'growth', '52'],
    [this.BACKWALL_INV_S, 'pipes', '53'],
    [this.BACKWALL_INV_S, 'rope-ladder', '54'],
    [this.BACKWALL_INV_S, 'leaves', '55'],
    [this.BACKWALL1, 'bamboo', '56 -, 57 -, 58 - window, 59 T'],
    [this.BACKWALL1, 'glass', '60 -, 61 T'],
    [this.BACKWALL1, 'hull', '62 -'],
    [this.BACKWALL1, 'earth', '63 -'],
    [this.BACKWALL1, '', '64, 65, 66, 67, 68, 69, 70, 71'],
  ]);
  /** The ground, buildings, and everything else on which units stand or into which they run. */
  // biome-ignore format: a line for each type and material
  static readonly SOLID_IDS: readonly BlockId[] = readIds(168, [
    [this.GROUNDLINE, 'turf', '1 T, 2 TL, 3 TR, 4 TLR'],
    [this.GROUNDBLOCK, 'turf', '15 -, 20 TB, 21 TLB, 22 TRB'],
    [this.GROUNDBLOCK, 'bank', '67 T lava-right, 70 T lava-left, 87 T slime-right, 90 T slime-left'],
    [this.GROUNDBLOCK_FILL, 'earth', '5 -, 7 - stones, 9 L, 10 R, 11 B, 12 T'],
    [this.GROUNDBLOCK_FILL, 'below-falls-45', '33 -, 8 R'],
    [this.GROUNDBLOCK_FILL, 'below-rises-45', '34 -, 6 L'],
    [this.GROUNDBLOCK_FILL, 'below-falls-22', '29 -'],
    [this.GROUNDBLOCK_FILL, 'below-rises-22', '30 -'],
    [this.GROUNDBLOCK_FILL2, 'bedrock', '23 LB, 24 RB, 25 LR, 26 -, 27 - fossils, 28 - crystals'],
    [this.TLBR45GROUNDBLOCK, 'slope', '13 falls-45'],
    [this.BLTR45GROUNDBLOCK, 'slope', '14 rises-45'],
    [this.TLBR22HIGROUNDBLOCK, 'slope', '16 falls-22-high'],
    [this.TLBR22LOGROUNDBLOCK, 'slope', '17 falls-22-low'],
    [this.BLTR22LOGROUNDBLOCK, 'slope', '18 rises-22-low'],
    [this.BLTR22HIGROUNDBLOCK, 'slope', '19 rises-22-high'],
    [this.ROOFBLTRGROUNDBLOCK, 'ceiling', '31 upper-left'],
    [this.ROOFTLBRGROUNDBLOCK, 'ceiling', '32 upper-right'],
    [this.LAVAMIDBLOCK, 'lava', '68 T'],
    [this.DEEPLAVA, 'lava', '69 -'],
    [this.SWAMPMIDBLOCK, 'slime', '71 T'],
    [this.SWAMPMIDBLOCK2, 'goo', '72 T'],
    [this.SWAMPMIDBLOCK3, 'mire', '73 T'],
    [this.SWAMPMIDBLOCK4, 'mud', '74 T'],
    [this.WATERBLOCK, 'water', '88 T, 89 T'],
    [this.TURNBLOCK, 'nothing', '154'],

    [this.BLOCK1, 'stone', '41 -, 42 T, 43 R, 44 TR, 45 B, 46 TB, 47 RB, 48 TRB'],
    [this.BLOCK1, 'stone', '49 L, 50 TL, 51 RL, 52 TRL, 53 BL, 54 TBL, 55 RBL, 56 TRBL'],
    [this.BLOCK1, 'stone', '157 - curl, 158 - niche, 159 LR pillar'],
    [this.BLOCK1, 'glass', '57 LR, 58 TB, 59 -, 60 TRBL'],
    [this.BLOCK1, 'metal', '61 -, 62 LR, 63 TB, 64 TLR, 65 TRBL, 66 T, 155 TL, 156 TR'],
    [this.BLOCK1SHORTCRACKS, 'wheel', '160 TRBL'],
    [this.BLOCK1SHORTCRACKS, 'urn', '161 TRBL'],
    [this.BLOCK1FLAM, 'wood', '115 -, 116 T, 117 R, 118 TR, 119 B, 120 TB, 121 RB, 122 TRB'],
    [this.BLOCK1FLAM, 'wood', '123 L, 124 TL, 125 RL, 126 TRL, 127 BL, 128 TBL, 129 RBL, 130 TRBL'],
    [this.BLOCK1FLAM, 'crate', '131 TRBL'],
    [this.BLOCK1FLAM, 'door', '153 LR'],
    [this.BLOCK1FLAM, 'bamboo', '150 LR, 152 TB'],
    [this.BLOCK1FLAM, 'thatch', '132 TL, 133 T, 134 TR'],
    [this.BLOCK1FLAM, 'trunk', '91 LR, 92 LR, 93 LR foot, 94 TLR, 97 TR, 98 TL'],
    [this.BLOCK1FLAM, 'crown', '102 TL, 103 T, 105 TR, 106 L, 110 -, 111 R, 137 BL, 141 B fruit, 143 BR, 146 TRBL'],
    [this.BRANCHBLOCK, 'branch', '95 -, 96 - lantern, 99 L, 100 R, 101 -, 104 LR'],
    [this.BRANCHBLOCK, 'rope', '107 L, 108 -, 109 R, 149 -'],
    [this.BRANCHBLOCK, 'plank', '112 L, 113 -, 114 R, 135 LR, 136 - lantern, 151 - moss'],
    [this.BRANCHBLOCK, 'cane', '138 L, 139 -, 140 R, 142 LR'],
    [this.BRANCHBLOCK, 'vine', '144 L, 145 -, 147 R, 148 - flower'],
    [this.TOUGHBLOCK, 'hull', '35 TRBL, 36 LR, 37 TB, 38 -, 39 T, 40 TLR'],
    [this.TOUGHBLOCK, 'rock', '75 T, 76 TRBL, 79 -, 80 B, 162 TL, 163 TR, 164 L, 165 R, 167 LR, 168 TLR'],
    [this.TOUGHBLOCKANGLE1, 'rock', '77 rises'],
    [this.TOUGHBLOCKANGLE2, 'rock', '78 falls'],
    [this.TOUGHBLOCKTOP, 'rock', '166 peak'],
    [this.GEMBLOCK, 'gem', '81 TRBL rock, 82 TRBL rock, 85 TRBL stone, 86 - stone'],
    [this.GEMBLOCK1, 'gem', '83 rises rock'],
    [this.GEMBLOCK2, 'gem', '84 falls rock'],
  ]);
  /** Plants, signs and walls in front of the solid blocks. In the looks, "flip" mirrors a creeper and "+" joins two. */
  // biome-ignore format: a line for each type and material
  static readonly FRONT_IDS: readonly BlockId[] = readIds(220, [
    [this.FRONTWALL_STATIC_INV_BACK, 'plant', '1 arrow, 2 beware, 3 lamp, 4 curler, 5 bush, 6 boulder'],
    [this.FRONTWALL_STATIC_INV, 'plant', '7 grass, 8 tall, 9 broad, 10 mushrooms, 11 pebbles, 12 log, 13 bloom, 14 reeds'],
    [this.FRONTWALL_STATIC_INV_FRONTMOST, 'plant', '19 near1, 20 near2, 21 near3, 22 near4, 23 near5, 24 near6'],
    [this.FRONTWALL, 'lattice', '15 bamboo, 16 wood, 25 metal, 26 stone, 28 glass'],
    [this.FRONTWALL, 'curtain', '17 vines, 18 cloth, 27 beads, 29 thatch'],
    [this.FRONTVINEPLANT, 'vine', '30 hang, 31 drape, 32 corner, 33 corner flip, 34 creep, 35 wind, 36 wind flip'],
    [this.FRONTVINEPLANT, 'vine', '37 flowers, 38 bell, 39 shelf, 40 shelf flip, 41 moss, 42 moss flip, 43 root'],
    [this.FRONTVINEPLANT, 'vine', '44 root flip, 45 venom, 46 venom flip, 47 eyes, 48 bigleaf, 49 bigleaf flip'],
    [this.FRONTVINEPLANT, 'vine', '50 paper, 51 hang flip, 52 drape flip, 53 creep flip, 54 flowers flip, 55 bell flip'],
    [this.FRONTVINEPLANT, 'vine', '56 eyes flip, 57 paper flip, 58 drape+flowers, 59 moss+bell'],
  ]);

  // the types of each layer's ids, indexed by id - 1
  static readonly ALLBGBLOCKS: readonly BlockType[] = this.BACK_IDS.map(({ type }) => type);
  static readonly ALLBLOCKS: readonly BlockType[] = this.SOLID_IDS.map(({ type }) => type);
  static readonly ALLFRONTBLOCKS: readonly BlockType[] = this.FRONT_IDS.map(({ type }) => type);
  /** The lists of block types, indexed by the number of their layer. Null: the layer has no blocks. */
  static readonly ALLBLOCKLAYERS: readonly (readonly BlockType[] | null)[] = [
    this.ALLBGBLOCKS,
    this.ALLBLOCKS,
    null,
    null,
    null,
    null,
    this.ALLFRONTBLOCKS,
  ];
  static {
    define(this, 'com.brindlewick.buildingDestructor::BlockConfig', { plain: true });
  }
}

/** Returns the ids with these looks, which are separated by commas: "turf T, earth T". */
function idsOf(blocks: readonly BlockId[], looks: string): int[] {
  return looks.split(', ').flatMap((wanted) => {
    const ids = blocks.flatMap(({ look }, i) => (look === wanted ? [i + 1] : []));
    if (!ids.length) throw new Error(`BlockConfig has no block that looks like "${wanted}"`);
    return ids;
  });
}
export const backIds = (looks: string): int[] => idsOf(BlockConfig.BACK_IDS, looks);
export const solidIds = (looks: string): int[] => idsOf(BlockConfig.SOLID_IDS, looks);
export const frontIds = (looks: string): int[] => idsOf(BlockConfig.FRONT_IDS, looks);
