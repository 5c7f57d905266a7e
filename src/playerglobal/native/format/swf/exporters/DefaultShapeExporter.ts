/*
 * Provides an empty body for each drawing command, so that an exporter can leave out those that it
 * has no use for. `AS3GraphicsDataShapeExporter`, for example, doesn't override `beginFills` or
 * `endShape`, and calls to them end here without effect.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { type BitmapStyle, type GradientStyle, IShapeExporter } from './IShapeExporter';

/** An exporter that does nothing. Subclasses override the methods that they need. */
export class DefaultShapeExporter implements IShapeExporter {
  beginShape(): void {}
  endShape(): void {}
  beginFills(): void {}
  endFills(): void {}
  beginLines(): void {}
  endLines(_closed: boolean): void {}
  /**
   * An override doesn't inherit this default and has to declare its own.
   */
  beginFill(_color: uint, _alpha: number = 1): void {}
  beginGradientFill(..._gradient: GradientStyle): void {}
  beginBitmapFill(..._bitmap: BitmapStyle): void {}
  endFill(): void {}
  lineStyle(..._style: Parameters<IShapeExporter['lineStyle']>): void {}
  lineGradientStyle(..._gradient: GradientStyle): void {}
  lineBitmapStyle(..._bitmap: BitmapStyle): void {}
  moveTo(_x: number, _y: number): void {}
  lineTo(_x: number, _y: number): void {}
  curveTo(_controlX: number, _controlY: number, _anchorX: number, _anchorY: number): void {}
  static {
    define(this, 'flash.__native.format.swf.exporters.core::DefaultShapeExporter', {
      plain: true,
      implements: [IShapeExporter],
    });
  }
}
