// biome-ignore-all format: each row of the tables is one line
import { define, type int } from '../../kernel/asc';

/**
 * These one-letter names keep the rows of the tables narrow enough to line up: `o` is false, `X`
 * is true and `_` is null. `_` fills the unused columns of a row, and also the layers without
 * blocks in `ALLBLOCKLAYERS`.
 */
const [o, X, _] = [false, true, null];

/**
 * A type of block: a row of the tables below. Compare types by identity, because several rows have equal values.
 * Columns of type null are unused.
 */
export type BlockRow = readonly [
  isDestructible: boolean, strength: number, _: null, shape: int, connects: boolean, density: number, _: null, _: null,
  isSensor: boolean, isDangerous: boolean, joinsOtherLayers: boolean, isBridge: boolean, isTough: boolean, showsCracks: boolean,
  isSecondary: boolean, angle: number, isSwamp: boolean, animation: int, spreadsFire: boolean, isFlammable: boolean, gems: int,
  joinsOnlyBehind: boolean,
];
/**
 * A flat list in which x and y alternate, so its length must be even: 6 numbers for a triangle, 8
 * for a four-sided shape, 32 for the sixteen points of a crack list.
 */
type Outline = readonly number[];

/** Expands runs of ids with the same type into a list with one row per id. */
function rows(runs: readonly (readonly [count: int, row: BlockRow])[]): BlockRow[] {
  // `fill` puts the same row object into every slot of a run, not copies. That is what makes
  // comparing by identity work: the four ids of `[4, GROUNDBLOCK]` all yield the very same array.
  return runs.flatMap(([count, row]) => Array<BlockRow>(count).fill(row));
}

/** The types of blocks, and the type of each block id for each layer. */
export class BlockConfig {
  // indices of the columns of `BlockRow`
  static readonly DESTRUCTIBLE = 0;
  /**
   * The tables use 1 for nearly every row; 0.5 marks the weaker `FRONTWALL`, and 1.2 the two types
   * of back wall.
   */
  static readonly STRENGTH = 1;
  static readonly SHAPE = 3; // column with the index of the block's outline in ALLPOINTLISTS and ALLCRACKLISTS
  static readonly CONNECT = 4; // column that is true if physics joints hold the block to its neighbours
  /**
   * The rows hold just 0 or 1 here, which gives a density of 0 or 20. Box2D treats a body without
   * mass as static.
   */
  static readonly DENSITYMULT = 5; // column with the density as a multiple of STANDARDDENSITY; 0: the block never moves
  static readonly SENSOR = 8; // column that is true if units pass through the block
  static readonly DANGEROUS = 9;
  static readonly JOINOTHERLAYERS = 10;
  static readonly BRIDGE = 11;
  /**
   * The tough rows, which include the gem rows, have false in the column DESTRUCTIBLE but a
   * density of 1, so they are not fixed in place like the ground.
   */
  static readonly TOUGH = 12; // column that is true for blocks that resist bullets until an explosion or fire hits them
  /**
   * The rows with true here have the shape 0 or 23, and both of these map to `SQUARECRACKLIST`. A
   * row with another shape also needs a fitting entry in `ALLCRACKLISTS` before this is switched
   * on.
   */
  static readonly DOCRACKS = 13;
  static readonly SECONDARYLAYER = 14;
  /**
   * The rows store 42 and 21 degrees, which is less than the outlines give: a rise of 40 over 40
   * pixels is 45 degrees, and 20 over 40 is about 26.6. Don't replace one by the other. Since -1
   * means no floor, a real slope of -1 degree can't be expressed.
   */
  static readonly BLOCKANGLE = 15; // column with the floor's slope in degrees; positive: falls right, -1: no floor
  /**
   * True for lava as well as for the four swamp rows, but false for water. To tell lava from
   * swamp, look at DANGEROUS or ANIMTYPE.
   */
  static readonly SWAMPTILE = 16;
  static readonly ANIMTYPE = 17;
  static readonly FIRESPREADER = 18;
  /**
   * True for `BLOCK1FLAM` and `BRANCHBLOCK`.
   */
  static readonly FLAMMIBLE = 19;
  /**
   * 2 in the three gem rows and 0 in the others.
   */
  static readonly GEMCOUNT = 20;
  /**
   * True for `FRONTVINEPLANT` alone.
   */
  static readonly ONLYJOINDIRECTLYBEHIND = 21;

  // values of the column ANIMTYPE: the animation that shows over a block
  static readonly NOANIM = 0;
  static readonly SWAMPANIM = 1;
  static readonly LAVAANIM = 2;
  static readonly TORCHANIM = 3;
  static readonly WATERANIM = 4;
  /**
   * The swamp animations are not consecutive: their values are 1, 5, 6 and 7, with lava, torch and
   * water in between. A test for swamp therefore can't be a simple range.
   */
  static readonly SWAMPANIM2 = 5;
  static readonly SWAMPANIM3 = 6;
  static readonly SWAMPANIM4 = 7;

  /**
   * Multiplied by the column DENSITYMULT, so a row with 1 has a density of 20.
   */
  static readonly STANDARDDENSITY = 20;
  /** Id of lava that lies below other lava. Its animation is hidden, because it shows the surface of the pool. */
  static readonly DEEPLAVA = 69;

  // values of the column SHAPE
  static readonly SQUARESHAPE = 0;
  static readonly FLOORSHAPE = 1;
  static readonly CEILINGSHAPE = 2;
  static readonly RIGHTWALLSHAPE = 3;
  static readonly LEFTWALLSHAPE = 4;
  /**
   * Both cut floors collide exactly like `FLOORSHAPE`, because their entries in `ALLPOINTLISTS`
   * are the same outline. They differ from it in their crack lists, where one lower corner is cut
   * off.
   */
  static readonly FLOORLEFTCUTSHAPE = 5;
  static readonly FLOORRIGHTCUTSHAPE = 6;
  static readonly BRIDGETILESHAPE = 7;
  /**
   * The letters tell how the slope runs: TLBR from the top left to the bottom right, BLTR from the
   * bottom left to the top right. The first matches a positive BLOCKANGLE, the second a negative
   * one.
   */
  static readonly TLBR45SLOPESHAPE = 8;
  static readonly BLTR45SLOPESHAPE = 9;
  /**
   * A shallow slope takes two blocks side by side. From left to right, HI falls from y -20 to 0
   * and LO goes on from 0 to 20 one row of pixels lower in its own block, so the pair descends by
   * one full block.
   */
  static readonly TLBR22SLOPEHISHAPE = 10;
  static readonly TLBR22SLOPELOSHAPE = 11;
  /**
   * For the rising slope the low half comes first from left to right, so LO has the smaller number
   * here, in reverse of the TLBR pair. Swapping the two would break the order of both lists of
   * outlines.
   */
  static readonly BLTR22SLOPELOSHAPE = 12;
  static readonly BLTR22SLOPEHISHAPE = 13;
  /**
   * For roofs the solid part is above the slanted edge, so the slope is the underside of the
   * block. Their rows have -1 as the angle, as there is no floor.
   */
  static readonly ROOFBLTR45SHAPE = 14;
  static readonly ROOFTLBR45SHAPE = 15;
  static readonly SWAMPSHAPE = 16;
  static readonly LAVASHAPE = 17;
  static readonly BRANCHSHAPE = 18;
  static readonly SMALLSQUARESHAPE = 19;
  static readonly TOPLEAFSHAPE = 20;
  static readonly BOTTOMLEAFSHAPE = 21;
  static readonly WATERSHAPE = 22;
  static readonly ROCKTOPSHAPE = 23;
  static readonly VINEPLANTSHAPE = 24;

  // the outline of each shape, as corners in pixels from the block's centre: x0, y0, x1, y1 …
  static readonly SQUAREPOINTLIST: Outline = [-20, -20, 20, -20, 20, 20, -20, 20];
  /**
   * y grows downwards, so this is the lower part of the block, 16 pixels thick. The crack outline
   * starts higher, at y -5, so cracks can reach beyond the area that collides.
   */
  static readonly FLOORPOINTLIST: Outline = [-20, 4, 20, 4, 20, 20, -20, 20];
  static readonly CEILINGPOINTLIST: Outline = [-20, -20, 20, -20, 20, 0, -20, 0];
  /**
   * The wall fills the left half of the block, from x -20 to 0, while its crack outline extends to
   * x 5.
   */
  static readonly RIGHTWALLPOINTLIST: Outline = [-20, -20, 0, -20, 0, 20, -20, 20];
  static readonly LEFTWALLPOINTLIST: Outline = [-5, -20, 15, -20, 15, 20, -5, 20];
  /**
   * One pixel narrower than the block on both sides, which leaves a gap of 2 pixels between
   * neighbours 40 pixels apart.
   */
  static readonly BRIDGEPOINTLIST: Outline = [-19, -20, 19, -20, 19, 1, -19, 1];
  /**
   * Like the other outlines, this one is convex and runs clockwise on the screen. Keep both when
   * editing, because Box2D polygons must be convex and have a consistent winding.
   */
  static readonly TLBR45SLOPEPOINTS: Outline = [-20, -20, 20, 20, -20, 20];
  static readonly BLTR45SLOPEPOINTS: Outline = [-20, 20, 20, -20, 20, 20];
  static readonly TLBR22SLOPEPOINTSHI: Outline = [-20, -20, 20, 0, 20, 20, -20, 20];
  static readonly TLBR22SLOPEPOINTSLO: Outline = [-20, 0, 20, 20, -20, 20];
  static readonly BLTR22SLOPEPOINTSLO: Outline = [-20, 20, 20, 0, 20, 20];
  static readonly BLTR22SLOPEPOINTSHI: Outline = [-20, 0, 20, -20, 20, 20, -20, 20];
  static readonly ROOFBLTR45SLOPEPOINTS: Outline = [-20, -20, 20, -20, -20, 20];
  static readonly ROOFTLBR45SLOPEPOINTS: Outline = [-20, -20, 20, -20, 20, 20];
  /**
   * The surface lies below the top edge of the block: by 7 pixels for swamp, 10 for lava and 15
   * for water. Things that rest on it thus sink in a little compared with the ground beside it.
   */
  static readonly SWAMPSQUAREPOINTS: Outline = [-20, -13, 20, -13, 20, 20, -20, 20];
  static readonly LAVASQUAREPOINTS: Outline = [-20, -10, 20, -10, 20, 20, -20, 20];
  static readonly BRANCHSHAPEPOINTS: Outline = [-20, -20, 20, -20, 20, -3, -20, -3];
  static readonly SMALLSQUAREPOINTLIST: Outline = [-10, -10, 10, -10, 10, 10, -10, 10];
  static readonly TOPLEAFPOINTLIST: Outline = [-20, 0, 20, 0, 20, 20, -20, 20];
  static readonly BOTTOMLEAFPOINTLIST: Outline = [-20, -20, 20, -20, 20, 0, -20, 0];
  static readonly WATERSQUAREPOINTS: Outline = [-20, -5, 20, -5, 20, 20, -20, 20];
  /**
   * A triangle with its tip at y -15, 5 pixels below the top edge of the block. Its cracks would
   * use the full square.
   */
  static readonly ROCKTOPSHAPEPOINTS: Outline = [-20, 20, 0, -15, 20, 20];
  static readonly VINEPLANTPOINTLIST: Outline = [-2, -2, 2, -2, 2, 2, -2, 2];
  /**
   * Indexed by the column SHAPE, so the order must follow the SHAPE constants, and `ALLCRACKLISTS`
   * needs the same 25 positions. Static fields are initialised from top to bottom, so the outlines
   * must stay above this list.
   */
  static readonly ALLPOINTLISTS: readonly Outline[] = [
    this.SQUAREPOINTLIST,
    this.FLOORPOINTLIST,
    this.CEILINGPOINTLIST,
    this.RIGHTWALLPOINTLIST,
    this.LEFTWALLPOINTLIST,
    this.FLOORPOINTLIST,
    this.FLOORPOINTLIST,
    this.BRIDGEPOINTLIST,
    this.TLBR45SLOPEPOINTS,
    this.BLTR45SLOPEPOINTS,
    this.TLBR22SLOPEPOINTSHI,
    this.TLBR22SLOPEPOINTSLO,
    this.BLTR22SLOPEPOINTSLO,
    this.BLTR22SLOPEPOINTSHI,
    this.ROOFBLTR45SLOPEPOINTS,
    this.ROOFTLBR45SLOPEPOINTS,
    this.SWAMPSQUAREPOINTS,
    this.LAVASQUAREPOINTS,
    this.BRANCHSHAPEPOINTS,
    this.SMALLSQUAREPOINTLIST,
    this.TOPLEAFPOINTLIST,
    this.BOTTOMLEAFPOINTLIST,
    this.WATERSQUAREPOINTS,
    this.ROCKTOPSHAPEPOINTS,
    this.VINEPLANTPOINTLIST,
  ];

  // the sixteen points of each outline where cracks can end, clockwise from the top left corner
  static readonly SQUARECRACKLIST: Outline = [-20, -20, -10, -20, 0, -20, 10, -20, 20, -20, 20, -10, 20, 0, 20, 10, 20, 20, 10, 20, 0, 20, -10, 20, -20, 20, -20, 10, -20, 0, -20, -10];
  /**
   * As in the other crack lists, the points 0, 4, 8 and 12 are the corners, here (-20, -5), (20,
   * -5), (20, 20) and (-20, 20), with three points between two corners. The spacing may be uneven,
   * as on the short sides here.
   */
  static readonly FLOORCRACKLIST: Outline = [-20, -5, -10, -5, 0, -5, 10, -5, 20, -5, 20, 2, 20, 7, 20, 15, 20, 20, 10, 20, 0, 20, -10, 20, -20, 20, -20, 15, -20, 7, -20, 2];
  static readonly CEILINGCRACKLIST: Outline = [-20, -20, -10, -20, 0, -20, 10, -20, 20, -20, 20, -10, 20, -5, 20, 0, 20, 5, 10, 5, 0, 5, -10, 5, -20, 5, -20, 0, -20, -5, -20, -10];
  static readonly RIGHTWALLCRACKLIST: Outline = [-20, -20, -10, -20, -5, -20, 0, -20, 5, -20, 5, -10, 5, 0, 5, 10, 5, 20, 0, 20, -10, 20, -15, 20, -20, 20, -20, 10, -20, 0, -20, -10];
  static readonly LEFTWALLCRACKLIST: Outline = [-5, -20, 0, -20, 10, -20, 15, -20, 20, -20, 20, -10, 20, 0, 20, 10, 20, 20, 10, 20, 5, 20, 0, 20, -5, 20, -5, 10, -5, 0, -5, -10];
  /**
   * The lower left corner, point 12, moves from x -20 to -15, and point 13 to -17, which draws the
   * cut. The right-hand variant does the same with the points 8 and 7.
   */
  static readonly FLOORCRACKLIST_LEFTCUT: Outline = [-20, -5, -10, -5, 0, -5, 10, -5, 20, -5, 20, 2, 20, 7, 20, 15, 20, 20, 10, 20, 0, 20, -10, 20, -15, 20, -17, 15, -20, 7, -20, 2];
  static readonly FLOORCRACKLIST_RIGHTCUT: Outline = [-20, -5, -10, -5, 0, -5, 10, -5, 20, -5, 20, 2, 20, 7, 17, 15, 15, 20, 10, 20, 0, 20, -10, 20, -20, 20, -20, 15, -20, 7, -20, 2];
  static readonly BRIDGECRACKLIST: Outline = [-20, -20, -10, -20, 0, -20, 10, -20, 20, -20, 20, -15, 20, -10, 20, -5, 20, 0, 10, 0, 0, 0, -10, 0, -20, 0, -20, -5, -20, -10, -20, -15];
  static readonly BRANCHCRACKLIST: Outline = [-20, -20, -10, -20, 0, -20, 10, -20, 20, -20, 20, -16, 20, -12, 20, -7, 20, -3, 10, -3, 0, -3, -10, -3, -20, -3, -20, -7, -20, -12, -20, -16];
  /**
   * Slopes, liquids, leaves and the small shapes have no crack outline of their own and fall back
   * to the square. The branch outline must stay at index 18, the value of `BRANCHSHAPE`.
   */
  static readonly ALLCRACKLISTS: readonly Outline[] = [
    this.SQUARECRACKLIST,
    this.FLOORCRACKLIST,
    this.CEILINGCRACKLIST,
    this.RIGHTWALLCRACKLIST,
    this.LEFTWALLCRACKLIST,
    this.FLOORCRACKLIST_LEFTCUT,
    this.FLOORCRACKLIST_RIGHTCUT,
    this.BRIDGECRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
    this.BRANCHCRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
    this.SQUARECRACKLIST,
  ];

  static readonly GROUNDBLOCK:                    BlockRow = [o,   1, _,  0, X, 0, _, _, o, o, X, o, o, X, X,   0, o, 0, o, o, 0, o];
  /**
   * Differs from `GROUNDBLOCK` only in the angle: -1 says that this block offers no floor.
   * `GROUNDBLOCK_FILL2` in turn differs from this row only in the column SECONDARYLAYER.
   */
  static readonly GROUNDBLOCK_FILL:               BlockRow = [o,   1, _,  0, X, 0, _, _, o, o, X, o, o, X, X,  -1, o, 0, o, o, 0, o];
  static readonly GROUNDBLOCK_FILL2:              BlockRow = [o,   1, _,  0, X, 0, _, _, o, o, X, o, o, X, o,  -1, o, 0, o, o, 0, o];
  static readonly TLBR45GROUNDBLOCK:              BlockRow = [o,   1, _,  8, X, 0, _, _, o, o, X, o, o, o, X,  42, o, 0, o, o, 0, o];
  static readonly BLTR45GROUNDBLOCK:              BlockRow = [o,   1, _,  9, X, 0, _, _, o, o, X, o, o, o, X, -42, o, 0, o, o, 0, o];
  static readonly TLBR22HIGROUNDBLOCK:            BlockRow = [o,   1, _, 10, X, 0, _, _, o, o, X, o, o, o, X,  21, o, 0, o, o, 0, o];
  static readonly TLBR22LOGROUNDBLOCK:            BlockRow = [o,   1, _, 11, X, 0, _, _, o, o, X, o, o, o, X,  21, o, 0, o, o, 0, o];
  static readonly BLTR22LOGROUNDBLOCK:            BlockRow = [o,   1, _, 12, X, 0, _, _, o, o, X, o, o, o, X, -21, o, 0, o, o, 0, o];
  static readonly BLTR22HIGROUNDBLOCK:            BlockRow = [o,   1, _, 13, X, 0, _, _, o, o, X, o, o, o, X, -21, o, 0, o, o, 0, o];
  static readonly ROOFBLTRGROUNDBLOCK:            BlockRow = [o,   1, _, 14, X, 0, _, _, o, o, X, o, o, o, X,  -1, o, 0, o, o, 0, o];
  static readonly ROOFTLBRGROUNDBLOCK:            BlockRow = [o,   1, _, 15, X, 0, _, _, o, o, X, o, o, o, X,  -1, o, 0, o, o, 0, o];
  static readonly LAVAMIDBLOCK:                   BlockRow = [o,   1, _, 17, X, 0, _, _, o, X, X, o, o, o, X,   0, X, 2, o, o, 0, o];
  /**
   * The four swamp rows are equal except for their animation.
   */
  static readonly SWAMPMIDBLOCK:                  BlockRow = [o,   1, _, 16, X, 0, _, _, o, o, X, o, o, o, X,   0, X, 1, o, o, 0, o];
  static readonly SWAMPMIDBLOCK2:                 BlockRow = [o,   1, _, 16, X, 0, _, _, o, o, X, o, o, o, X,   0, X, 5, o, o, 0, o];
  static readonly SWAMPMIDBLOCK3:                 BlockRow = [o,   1, _, 16, X, 0, _, _, o, o, X, o, o, o, X,   0, X, 6, o, o, 0, o];
  static readonly SWAMPMIDBLOCK4:                 BlockRow = [o,   1, _, 16, X, 0, _, _, o, o, X, o, o, o, X,   0, X, 7, o, o, 0, o];
  static readonly WATERBLOCK:                     BlockRow = [o,   1, _, 22, X, 0, _, _, o, o, X, o, o, o, X,   0, o, 4, o, o, 0, o];
  /**
   * A sensor with density 0 and no joints: units pass through it, and it stays in place without
   * being held by its neighbours.
   */
  static readonly TURNBLOCK:                      BlockRow = [o,   1, _,  0, o, 0, _, _, X, o, o, o, o, o, o,   0, o, 0, o, o, 0, o];
  static readonly BLOCK1:                         BlockRow = [X,   1, _,  0, X, 1, _, _, o, o, X, o, o, X, o,   0, o, 0, o, o, 0, o];
  static readonly BLOCK1FLAM:                     BlockRow = [X,   1, _,  0, X, 1, _, _, o, o, X, o, o, X, o,   0, o, 0, o, X, 0, o];
  static readonly BRANCHBLOCK:                    BlockRow = [X,   1, _, 18, X, 1, _, _, o, o, o, o, o, o, o,   0, o, 0, o, X, 0, o];
  static readonly TOUGHBLOCK:                     BlockRow = [o,   1, _,  0, X, 1, _, _, o, o, X, o, X, X, o,   0, o, 0, o, o, 0, o];
  static readonly TOUGHBLOCKANGLE1:               BlockRow = [o,   1, _,  9, X, 1, _, _, o, o, X, o, X, o, o, -42, o, 0, o, o, 0, o];
  static readonly TOUGHBLOCKANGLE2:               BlockRow = [o,   1, _,  8, X, 1, _, _, o, o, X, o, X, o, o,  42, o, 0, o, o, 0, o];
  static readonly TOUGHBLOCKTOP:                  BlockRow = [o,   1, _, 23, X, 1, _, _, o, o, X, o, X, X, o,   0, o, 0, o, o, 0, o];
  static readonly GEMBLOCK:                       BlockRow = [o,   1, _,  0, X, 1, _, _, o, o, X, o, X, X, o,   0, o, 0, o, o, 2, o];
  static readonly GEMBLOCK1:                      BlockRow = [o,   1, _,  9, X, 1, _, _, o, o, X, o, X, o, o, -42, o, 0, o, o, 2, o];
  static readonly GEMBLOCK2:                      BlockRow = [o,   1, _,  8, X, 1, _, _, o, o, X, o, X, o, o,  42, o, 0, o, o, 2, o];
  static readonly BACKWALL_INV_S:                 BlockRow = [o, 1.2, _,  0, o, 0, _, _, o, o, o, o, o, o, X,   0, o, 0, o, o, 0, o];
  static readonly BACKWALL1:                      BlockRow = [X, 1.2, _,  0, X, 1, _, _, X, o, X, o, o, o, o,   0, o, 0, o, o, 0, o];
  /**
   * Has the same values as `FRONTWALL_STATIC_INV`, so the two can be told apart by identity but
   * not by comparing columns. Don't merge them.
   */
  static readonly FRONTWALL_STATIC_INV_BACK:      BlockRow = [o,   1, _,  0, o, 0, _, _, X, o, X, o, o, o, o,   0, o, 0, o, o, 0, o];
  static readonly FRONTWALL_STATIC_INV:           BlockRow = [o,   1, _,  0, o, 0, _, _, X, o, X, o, o, o, o,   0, o, 0, o, o, 0, o];
  static readonly FRONTWALL:                      BlockRow = [X, 0.5, _,  0, X, 1, _, _, X, o, X, o, o, o, o,   0, o, 0, o, o, 0, o];
  static readonly FRONTWALL_STATIC_INV_FRONTMOST: BlockRow = [o,   1, _,  0, o, 0, _, _, X, o, X, o, o, o, X,   0, o, 0, o, o, 0, o];
  static readonly FRONTVINEPLANT:                 BlockRow = [o,   1, _, 24, X, 1, _, _, X, o, X, o, o, o, X,   0, o, 0, o, o, 0, X];

  // the types of the blocks in the back, solid and front layer, each list indexed by block id - 1
  static readonly ALLBGBLOCKS: readonly BlockRow[] = rows([
    [21, this.BACKWALL_INV_S], [24, this.BACKWALL1], [10, this.BACKWALL_INV_S],
    [16, this.BACKWALL1], [247, this.GROUNDBLOCK],
  ]);
  /**
   * Ids follow from the running total of the counts, so inserting a run or changing a count shifts
   * every later id. For example, the runs before `LAVAMIDBLOCK` add up to 67, so lava has the ids
   * 68 and 69. Both share one row, which is why `DEEPLAVA` has to be an id. The list ends at id
   * 168.
   */
  static readonly ALLBLOCKS: readonly BlockRow[] = rows([
    [4, this.GROUNDBLOCK], [8, this.GROUNDBLOCK_FILL], [1, this.TLBR45GROUNDBLOCK],
    [1, this.BLTR45GROUNDBLOCK], [1, this.GROUNDBLOCK], [1, this.TLBR22HIGROUNDBLOCK],
    [1, this.TLBR22LOGROUNDBLOCK], [1, this.BLTR22LOGROUNDBLOCK], [1, this.BLTR22HIGROUNDBLOCK],
    [3, this.GROUNDBLOCK], [6, this.GROUNDBLOCK_FILL2], [2, this.GROUNDBLOCK_FILL],
    [1, this.ROOFBLTRGROUNDBLOCK], [1, this.ROOFTLBRGROUNDBLOCK], [2, this.GROUNDBLOCK_FILL],
    [6, this.TOUGHBLOCK], [26, this.BLOCK1], [1, this.GROUNDBLOCK], [2, this.LAVAMIDBLOCK],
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
    [1, this.BRANCHBLOCK], [2, this.BLOCK1FLAM], [1, this.TURNBLOCK], [7, this.BLOCK1],
    [4, this.TOUGHBLOCK], [1, this.TOUGHBLOCKTOP], [2, this.TOUGHBLOCK],
  ]);
  /**
   * The first run gives the ids 1 to 6 and the vines have 30 to 59. The ids in
   * `FRONTBLOCKPRECEDENCE` come from these two runs, so it must be adapted when the counts up to
   * there change.
   */
  static readonly ALLFRONTBLOCKS: readonly BlockRow[] = rows([
    [6, this.FRONTWALL_STATIC_INV_BACK], [8, this.FRONTWALL_STATIC_INV], [4, this.FRONTWALL],
    [6, this.FRONTWALL_STATIC_INV_FRONTMOST], [5, this.FRONTWALL], [30, this.FRONTVINEPLANT],
    [161, this.GROUNDBLOCK],
  ]);
  /** The lists of block types, indexed by the number of their layer. Null: the layer has no blocks. */
  static readonly ALLBLOCKLAYERS: readonly (readonly BlockRow[] | null)[] = [
    this.ALLBGBLOCKS, this.ALLBLOCKS, _, _, _, _, this.ALLFRONTBLOCKS,
  ];
  /** Ids of front blocks that are drawn behind units and objects. */
  static readonly FRONTBLOCKPRECEDENCE: ReadonlySet<int> = new Set([1, 2, 3, 4, 5, 6, 31, 32, 34, 35, 37, 38, 39, 40, 44, 45, 46, 47, 50, 53, 57]);
  static {
    define(this, 'com.brindlewick.buildingDestructor::BlockConfig', { plain: true });
  }
}
