// Bitmaps and a drawing context that draw on canvases of the page, for tests that read pixels.

import type { BitmapData } from '../../../src/playerglobal/display/BitmapData';
import { Rectangle } from '../../../src/playerglobal/geom/Rectangle';
import { CanvasRenderer } from '../../../src/playerglobal/native/renderer/canvas/CanvasRenderer';
import { type BitmapDrawRegion, SimpleShapes } from '../../../src/playerglobal/native/renderer/SimpleShapes';
import type { WebGLContext2D } from '../../../src/playerglobal/native/renderer/WebGLContext2D';
import { FakeBitmap } from './bitmap';
import { RecordingContext2D } from './context2d';

/**
 * Backs bitmaps and a drawing context with canvas elements, so that tests can read back the pixels
 * that were drawn. A bitmap keeps its pixels on a canvas of its own size, and the context paints
 * such bitmaps, repeated tiles and lines on another canvas. Each drawing method of the context and
 * its shapes first calls begin, which copies the inherited matrix and alpha to the canvas, and
 * then paints at once. Bitmaps passed to the context must be of the class declared here, since the
 * casts don't check it.
 */
export function canvas(width: number, height: number): CanvasRenderingContext2D {
  const element = Object.assign(document.createElement('canvas'), { width, height });
  return element.getContext('2d', { willReadFrequently: true })!;
}

export class CanvasBitmap extends FakeBitmap {
  /**
   * The initializer runs after the base constructor, which must have set the width and height by
   * then.
   */
  readonly canvas = canvas(this._width, this._height);
  /** Returns a new bitmap with what `draw` has drawn. */
  static of(width: number, height: number, draw: (ctx: CanvasRenderingContext2D) => void): CanvasBitmap {
    const bitmap = new CanvasBitmap(width, height);
    draw(bitmap.canvas);
    return bitmap;
  }
  override __fromGraphics(...args: Parameters<BitmapData['__fromGraphics']>): this {
    // Canvas drawing blends over what is there, so without this the old pixels would show through.
    this.canvas.clearRect(0, 0, this._width, this._height);
    CanvasRenderer.renderGraphics(this.canvas, ...args);
    this.__endModifyPixels();
    return this;
  }
  override __fromElement(element: CanvasImageSource): this {
    // Nothing is cleared first: old pixels stay visible under transparent parts of the element.
    this.canvas.drawImage(element, 0, 0);
    return this;
  }
  override __createPattern(...[ctx, repeat, border = 0]: Parameters<BitmapData['__createPattern']>): CanvasPattern {
    // A border adds transparent pixels on each side. A 16 x 16 bitmap with border 1 gives an 18 x
    // 18 pattern with the bitmap at (1, 1).
    const framed = canvas(this._width + 2 * border, this._height + 2 * border);
    framed.drawImage(this.canvas.canvas, border, border);
    return ctx.createPattern(framed.canvas, repeat ? 'repeat' : 'no-repeat')!;
  }
  override __resize(width: number, height: number): this {
    // Assigning a canvas size erases its pixels and resets its drawing state, even if the size
    // stays the same.
    this._width = this.canvas.canvas.width = width;
    this._height = this.canvas.canvas.height = height;
    return this;
  }
  override __getPixels(): Uint8Array {
    // The bytes are a copy in the order red, green, blue, alpha, so writing to them does not
    // change the bitmap.
    return new Uint8Array(this.canvas.getImageData(0, 0, this._width, this._height).data.buffer);
  }
}

class CanvasShapes extends SimpleShapes {
  /**
   * The bitmap stays transparent. It serves as a marker that drawImage recognizes by identity.
   */
  private readonly pixel = { _bitmapData: new CanvasBitmap(16, 16), _region: new Rectangle(8, 8, 1, 1) };
  constructor(private readonly context: CanvasContext2D) {
    super(context);
  }
  override get white(): BitmapDrawRegion {
    return this.pixel;
  }
  override drawLines(points: readonly number[], width: number, color = 0): void {
    const ctx = this.context.begin(true);
    // Padding keeps the color valid: 0xff becomes "#0000ff". A canvas ignores an invalid color and
    // keeps the previous one.
    ctx.strokeStyle = `#${color.toString(16).padStart(6, '0')}`;
    ctx.lineWidth = width;
    ctx.lineCap = ctx.lineJoin = 'round';
    ctx.beginPath();
    // The first lineTo on an empty path only sets the starting point, so no moveTo is needed.
    for (let i = 0; i < points.length; i += 2) ctx.lineTo(points[i]!, points[i + 1]!);
    ctx.stroke();
  }
}
export class CanvasContext2D extends RecordingContext2D {
  readonly canvas = canvas(this.width, this.height);
  override readonly shapes = new CanvasShapes(this);
  constructor(
    readonly width: number,
    readonly height: number,
  ) {
    super();
  }
  /** Applies the current matrix and alpha to the canvas. */
  begin(smoothing: boolean): CanvasRenderingContext2D {
    const { a, b, c, d, tx, ty } = this.getTransform();
    // This replaces the matrix of the previous call, so transforms do not add up.
    this.canvas.setTransform(a, b, c, d, tx, ty);
    this.canvas.imageSmoothingEnabled = smoothing;
    this.canvas.globalAlpha = this.__colorTransform.alphaMultiplier;
    return this.canvas;
  }
  override drawImage(...[bitmap, smoothing, region]: Parameters<WebGLContext2D['drawImage']>): boolean {
    const ctx = this.begin(smoothing);
    const { x, y, width, height } = region ?? (bitmap as CanvasBitmap).rect;
    ctx.fillStyle = `#${this.__colorTransform.color.toString(16).padStart(6, '0')}`;
    // The white pixel becomes a filled unit square that the matrix scales, so a = 10 and d = 20
    // paint 10 x 20 pixels. Other bitmaps are drawn without the color.
    if (bitmap === this.shapes.white._bitmapData) ctx.fillRect(0, 0, 1, 1);
    else ctx.drawImage((bitmap as CanvasBitmap).canvas.canvas, x, y, width, height, 0, 0, width, height);
    return false;
  }
  override drawRepeat(...[bitmap, smoothing, tile, fill]: Parameters<WebGLContext2D['drawRepeat']>): void {
    const ctx = this.begin(smoothing);
    const source = bitmap as CanvasBitmap;
    const pattern = ctx.createPattern(source.canvas.canvas, 'repeat')!;
    const { _width: w, _height: h } = source;
    // The tile matrix maps a unit square to one tile, but a pattern is measured in bitmap pixels.
    // A bitmap 4 pixels wide with tile.a = 8 needs the scale 8 / 4 = 2.
    pattern.setTransform(new DOMMatrix([tile.a / w, tile.b / w, tile.c / h, tile.d / h, tile.tx, tile.ty]));
    ctx.fillStyle = pattern;
    ctx.fillRect(fill.tx, fill.ty, fill.a, fill.d);
  }
}
