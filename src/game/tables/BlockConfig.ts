import { define, type int } from '../../kernel/asc';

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
  readonly animation: string | null;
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
  isLava: false,
  isWater: false,
  isSwamp: false,
  isDeepSwamp: false,
};
const slope = (degrees: int, outline: Outline): BlockType => ({
  ...GROUND,
  outline,
  slope: degrees,
  showsCracks: false,
});
const ceiling = (outline: Outline): BlockType => ({ ...GROUND, outline, isFloor: false, showsCracks: false });
const swamp = (animation: string): BlockType => ({
  ...GROUND,
  outline: pool(-13),
  showsCracks: false,
  animation,
  isSwamp: true,
});

/** Expands runs of ids with the same type into a list with one type per id. */
function typesOf(runs: readonly (readonly [count: int, type: BlockType])[]): BlockType[] {
  return runs.flatMap(([count, type]) => Array<BlockType>(count).fill(type));
}

/** The types of blocks, and the type of each block id for each layer. */
export class BlockConfig {
  // ground and pools
  static readonly GROUNDBLOCK: BlockType = { ...GROUND };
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
  /** Lava below other lava. It has no animation, because that shows the surface of the pool. */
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

  // the types of the blocks in the back, solid and front layer, each list indexed by block id - 1
  // biome-ignore format: several runs of ids in a line
  static readonly ALLBGBLOCKS: readonly BlockType[] = typesOf([
    [21, this.BACKWALL_INV_S], [24, this.BACKWALL1], [10, this.BACKWALL_INV_S],
    [16, this.BACKWALL1], [247, this.GROUNDBLOCK],
  ]);
  // biome-ignore format: several runs of ids in a line
  static readonly ALLBLOCKS: readonly BlockType[] = typesOf([
    [4, this.GROUNDBLOCK], [8, this.GROUNDBLOCK_FILL], [1, this.TLBR45GROUNDBLOCK],
    [1, this.BLTR45GROUNDBLOCK], [1, this.GROUNDBLOCK], [1, this.TLBR22HIGROUNDBLOCK],
    [1, this.TLBR22LOGROUNDBLOCK], [1, this.BLTR22LOGROUNDBLOCK], [1, this.BLTR22HIGROUNDBLOCK],
    [3, this.GROUNDBLOCK], [6, this.GROUNDBLOCK_FILL2], [2, this.GROUNDBLOCK_FILL],
    [1, this.ROOFBLTRGROUNDBLOCK], [1, this.ROOFTLBRGROUNDBLOCK], [2, this.GROUNDBLOCK_FILL],
    [6, this.TOUGHBLOCK], [26, this.BLOCK1], [1, this.GROUNDBLOCK], [1, this.LAVAMIDBLOCK], [1, this.DEEPLAVA],
    [1, this.GROUNDBLOCK], [1, this.SWAMPMIDBLOCK], [1, this.SWAMPMIDBLOCK2],
    [1, this.SWAMPMIDBLOCK3], [1, this.SWAMPMIDBLOCK4], [2, this.TOUGHBLOCK],
    [1, this.TOUGHBLOCKANGLE1], [1, this.TOUGHBLOCKANGLE2], [2, this.TOUGHBLOCK],
    [2, this.GEMBLOCK], [1, this.GEMBLOCK1], [1, this.GEMBLOCK2], [2, this.GEMBLOCK],
    [1, this.GROUNDBLOCK], [2, this.WATERBLOCK], [1, this.GROUNDBLOCK], [4, this.BLOCK1FLAM],
    [2, this.BRANCHBLOCK], [2, this.BLOCK1FLAM], [3, this.BRANCHBLOCK], [2, this.BLOCK1FLAM],
    [1, this.BRANCHBLOCK], [2, this.BLOCK1FLAM], [3, this.BRANCHBLOCK], [2, this.BLOCK1FLAM],
    [3, this.BRANCHBLOCK], [20, this.BLOCK1FLAM], [2, this.BRANCHBLOCK], [1, this.BLOCK1FLAM],
    [3, this.BRANCHBLOCK], [1, this.BLOCK1FLAM], [1, this.BRANCHBLOCK], [1, this.BLOCK1FLAM],
    [2, this.BRANCHBLOCK], [1, this.BLOCK1FLAM], [3, this.BRANCHBLOCK], [1, this.BLOCK1FLAM],
    [1, this.BRANCHBLOCK], [2, this.BLOCK1FLAM], [1, this.TURNBLOCK], [5, this.BLOCK1], [2, this.BLOCK1SHORTCRACKS],
    [4, this.TOUGHBLOCK], [1, this.TOUGHBLOCKTOP], [2, this.TOUGHBLOCK],
  ]);
  // biome-ignore format: several runs of ids in a line
  static readonly ALLFRONTBLOCKS: readonly BlockType[] = typesOf([
    [6, this.FRONTWALL_STATIC_INV_BACK], [8, this.FRONTWALL_STATIC_INV], [4, this.FRONTWALL],
    [6, this.FRONTWALL_STATIC_INV_FRONTMOST], [5, this.FRONTWALL], [30, this.FRONTVINEPLANT],
    [161, this.GROUNDBLOCK],
  ]);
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
