import { b2Vec2 } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import type { Bitmap, MovieClip } from '../../playerglobal/flash';
import { battleChance } from '../battlefield/battleChance';
import type { FrameRecord } from '../battlefield/ClipPreRenderer';
import { Config } from '../general/Config';
import type { BlockType } from '../tables/BlockConfig';
import { cornersOf } from './basicTile';
import { drawCrack, makeCracks } from './blockPictures';

/**
 * The three lines along which a block cracks, and finally breaks. They run from a point near its middle to the top, to
 * the right and to the left. Positions are relative to the body.
 */
export class CrackLines {
  /** The point where the lines meet, in pixels. */
  private readonly middle: b2Vec2;
  /** The points where the lines end, as indices of the type's `crackEnds`. */
  private readonly ends: readonly [top: int, right: int, left: int];
  /** Shows the cracks over the block's picture. */
  bitmap: Bitmap | null = null;

  constructor(private readonly type: BlockType) {
    const x = 6 * battleChance.random() - 3;
    const y = 6 * battleChance.random() - 3;
    this.middle = new b2Vec2(x, type.isPlank ? -12 : type.isBridge ? y - 10 : y);
    // each line ends at one of the three points between two corners
    this.ends = [1 + battleChance.below(3), 5 + battleChance.below(3), 13 + battleChance.below(3)];
  }
  /** Draws the line with this index over a block's picture. `rotation` is the block's `crackRotation`. */
  draw(index: int, clip: MovieClip, { scale }: FrameRecord, rotation: int): void {
    if (!this.bitmap) {
      this.bitmap = makeCracks(scale, rotation);
      clip.addChild(this.bitmap);
    }
    const { bitmapData } = this.bitmap;
    const { crackEnds, hasShortCracks } = this.type;
    const at = 2 * this.ends[index]!;
    const end = { x: crackEnds[at]!, y: crackEnds[at + 1]! };
    if (bitmapData) drawCrack(bitmapData, scale, this.middle, end, !hasShortCracks);
  }
  /** Returns the corners of the three pieces, in metres. */
  cut(): b2Vec2[][] {
    const points = cornersOf(this.type.crackEnds);
    const middle = this.middle.Copy();
    middle.Multiply(1 / Config.m_physScale);
    const [top, right, left] = this.ends;
    // points 0, 4, 8 and 12 are the block's corners, clockwise from the top left
    const outlines = [
      [left, 0, top],
      [top, 4, right],
      [right, 8, 12, left],
    ];
    return outlines.map((corners) => [...corners.map((index) => points[index]!), middle]);
  }
}
