import { define, type int } from '../../kernel/asc';
import type { BitmapData } from '../../playerglobal/flash';
import { isInView } from '../battlefield/view';
import { Config } from '../general/Config';
import { basicTile } from './basicTile';
import { cutPieces, reusePieces, showPiece } from './blockPictures';
import type { CrackableBlock } from './CrackableBlock';
import { CrackableBlockChunk } from './CrackableBlockChunk';
import type { CrackLines } from './CrackLines';

/** The pieces of a broken block. In the battle's list of tiles, they take the place of the block for some seconds. */
export class BlockPieces extends basicTile {
  declare readonly kind: 'pieces';
  readonly chunks: readonly CrackableBlockChunk[];
  /** Pictures of the pieces, side by side in one bitmap. */
  private readonly pictures: BitmapData | null;
  /** Number of frames until the pieces disappear. */
  private life: int = 50;

  /** Creates the pieces of a block, which must still have its body. */
  constructor(block: CrackableBlock, lines: CrackLines) {
    super();
    this.x = block.x;
    this.y = block.y;
    this.destroyed = false;
    const outlines = lines.cut();
    const { __picture: picture, crackRotation: rotation } = block;
    const brightness = block.fire?.brightness ?? 1;
    const cracks = lines.bitmap?.bitmapData ?? null;
    this.pictures = picture && cutPieces(outlines, { picture, cracks, rotation, brightness });
    this.chunks = outlines.map((outline, index) => {
      const chunk = new CrackableBlockChunk(block, outline);
      if (this.pictures && picture) chunk.clip?.addChild(showPiece(this.pictures, index, picture.scale));
      return chunk;
    });
  }
  override update(): void {
    this.life--;
    for (const chunk of this.chunks) {
      if (chunk.destroyed || !chunk.clip) continue; // a shot has hit the piece
      chunk.update();
      chunk.clip.visible = isInView(chunk.x, chunk.y, Config.GRIDSIZE);
      if (this.life <= 10) chunk.clip.alpha = this.life / 10;
    }
    if (!this.life) this.destroy();
  }
  override destroy(): void {
    if (this.destroyed) return;
    this.destroyed = true;
    for (const chunk of this.chunks) chunk.destroy();
    if (this.pictures) reusePieces(this.pictures);
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::BlockPieces', { plain: true, defaults: { kind: 'pieces' } });
  }
}
