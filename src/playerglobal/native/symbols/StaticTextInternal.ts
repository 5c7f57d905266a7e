import { define, type uint } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { ElementFormat } from '../../text/engine/ElementFormat';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import { type Purpose, paintContent } from '../display/painting';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { drawLetter, predrawLetter } from '../text/glyphDrawing';

interface StaticTextGlyph {
  readonly format: ElementFormat;
  readonly charCode: uint;
  /** The position of the glyph's origin on the baseline, in pixels, before `__matrix` is applied. */
  readonly x: number;
  readonly y: number;
}
const place = new Matrix();
const box = new Rectangle();

/** Draws each glyph of a static text at the position that the film gives. */
export class StaticTextInternal extends DisplayObjectInternal {
  __text: string | null = null;
  __bounds = new Rectangle();
  __matrix = new Matrix();
  __glyphs: StaticTextGlyph[] = [];
  /** The area that the glyphs may cover, before `__matrix` is applied. */
  __letters = new Rectangle();

  /** Returns the transform from the glyphs to the canvas or bitmap. The next call overwrites the result. */
  private getPlace(world: Matrix): Matrix {
    return place.__copyFrom(this.__matrix).__concat(world);
  }
  override __drawsItself(): boolean {
    return this.__glyphs.length > 0;
  }
  protected override prepare(_ctx: WebGLContext2D, world: Matrix): void {
    const matrix = this.getPlace(world);
    for (const { format, charCode } of this.__glyphs) predrawLetter(format, charCode, matrix);
  }
  protected override drawOwn(ctx: WebGLContext2D, world: Matrix): void {
    const matrix = this.getPlace(world);
    for (const { format, charCode, x, y } of this.__glyphs) drawLetter(ctx, format, charCode, x, y, matrix);
  }
  override __drawAsMask(target: BitmapStore, world: Matrix, purpose: Purpose): void {
    paintContent(this, target, world, purpose);
  }

  /** Returns true anywhere in the bounds of the text, also between its letters. */
  override __hitTestGraphics(x: number, y: number): boolean {
    const transform = this.__getRenderTransform();
    if (!this.__glyphs.length || transform.__isSingular()) return false;
    return this.__bounds.__contains(transform.__transformInverseX(x, y), transform.__transformInverseY(x, y));
  }
  override __getBounds(rect: Rectangle, matrix: Matrix | null): void {
    rect.__expandByBox(this.__bounds, matrix);
  }
  /**
   * Includes the area of the glyphs. The bounds in the film are for its own font, but the font that replaces it may be
   * larger.
   */
  override __getBounds__visible(rect: Rectangle, matrix: Matrix | null): void {
    this.__getBounds(rect, matrix);
    rect.__expandByBox(this.__letters.__transform(box, this.__matrix), matrix);
  }
  override __leaveFilm(): void {
    this.__glyphs = [];
    super.__leaveFilm();
  }
  static {
    define(this, 'flash.__native.format.swf.instance::StaticTextInternal', { plain: true });
  }
}
