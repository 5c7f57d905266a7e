import { define, is, type uint } from '../../../../../kernel/asc';
import type { BitmapStore } from '../../../bitmap/BitmapStore';
import type { BitmapPaint, Gradient } from '../../../renderer/commands';
import type { Drawing } from '../../../renderer/Drawing';
import type { SWF } from '../SWF';
import { IDefinitionBitsTag } from '../tags/ITag';
import { ColorUtils } from '../utils/ColorUtils';
import { DefaultShapeExporter } from './DefaultShapeExporter';
import type { BitmapStyle, GradientStyle, IShapeExporter } from './IShapeExporter';

/** Removes the alpha from the colours of a gradient. `Drawing` takes it only as a separate list. */
function gradientOf(...[type, colors, alphas, ratios, matrix, ...modes]: GradientStyle): Gradient {
  const [spreadMethod, interpolationMethod, focalPointRatio] = modes;
  const rgb = colors.map(ColorUtils.rgb);
  return { type, colors: rgb, alphas, ratios, matrix, spreadMethod, interpolationMethod, focalPointRatio };
}

/** Draws a shape of a film into a `Drawing`. */
export class AS3GraphicsDataShapeExporter extends DefaultShapeExporter {
  /** `pictureOf` returns the bitmap for a picture of the film. */
  constructor(
    private readonly film: SWF,
    private readonly drawing: Drawing,
    private readonly pictureOf: (tag: IDefinitionBitsTag) => BitmapStore,
  ) {
    super();
  }
  override beginShape(): void {
    this.drawing.clear();
  }
  override endLines(): void {
    this.drawing.lineStyle(Number.NaN);
  }
  override beginFill(color: uint, alpha: number = 1): void {
    this.drawing.beginFill(color, alpha);
  }
  override beginGradientFill(...gradient: GradientStyle): void {
    this.drawing.beginGradientFill(gradientOf(...gradient));
  }
  /** Begins a fill with a bitmap of the film. If the film doesn't contain the bitmap, the fill is transparent. */
  override beginBitmapFill(...bitmap: BitmapStyle): void {
    const paint = this.paintOf(...bitmap);
    if (paint) this.drawing.beginBitmapFill(paint);
    else this.drawing.beginFill(0, 0);
  }
  private paintOf(...[bitmapId, matrix = null, repeat = true, smooth = false]: BitmapStyle): BitmapPaint | null {
    const tag = this.film.getDefinitionTag(bitmapId);
    const bitmap = is(tag, IDefinitionBitsTag) ? this.pictureOf(tag as IDefinitionBitsTag) : null;
    return bitmap && { bitmap, matrix, repeat, smooth };
  }
  override endFill(): void {
    this.drawing.endFill();
  }
  /** Sets the line style. A `Drawing` has a single caps style for both ends, so the one for the end is ignored. */
  override lineStyle(...style: Parameters<IShapeExporter['lineStyle']>): void {
    const [thickness = Number.NaN, color = 0, alpha = 1, pixelHinting = false, scaleMode = 'normal'] = style;
    const [, , , , , startCaps = null, , joints = null, miterLimit = 3] = style;
    this.drawing.lineStyle(thickness, color, alpha, pixelHinting, scaleMode, startCaps, joints, miterLimit);
  }
  override lineGradientStyle(...gradient: GradientStyle): void {
    this.drawing.lineGradientStyle(gradientOf(...gradient));
  }
  override lineBitmapStyle(...bitmap: BitmapStyle): void {
    const paint = this.paintOf(...bitmap);
    if (paint) this.drawing.lineBitmapStyle(paint);
  }
  override moveTo(x: number, y: number): void {
    this.drawing.moveTo(x, y);
  }
  override lineTo(x: number, y: number): void {
    this.drawing.lineTo(x, y);
  }
  override curveTo(controlX: number, controlY: number, anchorX: number, anchorY: number): void {
    this.drawing.curveTo(controlX, controlY, anchorX, anchorY);
  }
  static {
    define(this, 'flash.__native.format.swf.exporters::AS3GraphicsDataShapeExporter', { plain: true });
  }
}
