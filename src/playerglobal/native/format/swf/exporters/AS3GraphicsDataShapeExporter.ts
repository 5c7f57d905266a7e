import { define, is, type uint } from '../../../../../kernel/asc';
import { hooks } from '../../../hooks';
import type { BitmapPaint, Gradient } from '../../../renderer/commands';
import { IDefinitionBitsTag } from '../tags/ITag';
import { ColorUtils } from '../utils/ColorUtils';
import { DefaultShapeExporter } from './DefaultShapeExporter';
import type { BitmapStyle, IShapeExporter } from './IShapeExporter';

/** Removes the alpha from the colours of a gradient. `Graphics` takes it only as a separate list. */
const withoutAlpha = ([type, colors, ...rest]: Gradient): Gradient => [type, colors.map(ColorUtils.rgb), ...rest];

/** Draws a shape into a `Graphics` object, which is set by `init`. Without one (after `free`), nothing is drawn. */
export class AS3GraphicsDataShapeExporter extends DefaultShapeExporter {
  override beginShape(): void {
    this.graphics?.__clear();
  }
  override endShape(): void {
    this.graphics?.__modified();
  }
  override endLines(): void {
    this.graphics?.__lineStyle(Number.NaN);
  }
  override beginFill(color: uint, alpha: number = 1): void {
    this.graphics?.__beginFill(color, alpha);
  }
  override beginGradientFill(...gradient: Gradient): void {
    this.graphics?.__beginGradientFill(...withoutAlpha(gradient));
  }
  /** Begins a fill with a bitmap of the film. If the film doesn't contain the bitmap, the fill is transparent. */
  override beginBitmapFill(...bitmap: BitmapStyle): void {
    const paint = this.paintOf(...bitmap);
    if (paint) this.graphics?.__beginBitmapFill(...paint);
    else this.graphics?.__beginFill(0, 0);
  }
  private paintOf(...[bitmapId, matrix = null, repeat = true, smooth = false]: BitmapStyle): BitmapPaint | null {
    const tag = this.swf?.getDefinitionTag(bitmapId);
    const bitmap = is(tag, IDefinitionBitsTag) ? hooks.pictureOf(tag as IDefinitionBitsTag) : null;
    return bitmap && [bitmap, matrix, repeat, smooth];
  }
  override endFill(): void {
    this.graphics?.__endFill();
  }
  /** Sets the line style. `Graphics` has a single caps style for both ends, so the one for the end is ignored. */
  override lineStyle(...style: Parameters<IShapeExporter['lineStyle']>): void {
    const [thickness = Number.NaN, color = 0, alpha = 1, pixelHinting = false, scaleMode = 'normal'] = style;
    const [, , , , , startCaps = null, , joints = null, miterLimit = 3] = style;
    this.graphics?.__lineStyle(thickness, color, alpha, pixelHinting, scaleMode, startCaps, joints, miterLimit);
  }
  override lineGradientStyle(...gradient: Gradient): void {
    this.graphics?.__lineGradientStyle(...withoutAlpha(gradient));
  }
  override lineBitmapStyle(...bitmap: BitmapStyle): void {
    const paint = this.paintOf(...bitmap);
    if (paint) this.graphics?.__lineBitmapStyle(...paint);
  }
  override moveTo(x: number, y: number): void {
    this.graphics?.__moveTo(x, y);
  }
  override lineTo(x: number, y: number): void {
    this.graphics?.__lineTo(x, y);
  }
  override curveTo(controlX: number, controlY: number, anchorX: number, anchorY: number): void {
    this.graphics?.__curveTo(controlX, controlY, anchorX, anchorY);
  }
  static {
    define(this, 'flash.__native.format.swf.exporters::AS3GraphicsDataShapeExporter', { plain: true });
  }
}
