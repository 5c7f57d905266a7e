import { define, type uint } from '../../../../../kernel/asc';
import type { Gradient } from '../../../renderer/commands';
import type { SWF } from '../SWF';
import { type BitmapStyle, IShapeExporter, type ShapeTarget } from './IShapeExporter';

/** An exporter that does nothing. Subclasses override the methods that they need. */
export class DefaultShapeExporter implements IShapeExporter {
  swf: SWF | null = null;
  graphics: ShapeTarget | null = null;

  init(swf: SWF, graphics: ShapeTarget): void {
    this.swf = swf;
    this.graphics = graphics;
  }
  free(): void {
    this.swf = this.graphics = null;
  }
  beginShape(): void {}
  endShape(): void {}
  beginFills(): void {}
  endFills(): void {}
  beginLines(): void {}
  endLines(_closed: boolean): void {}
  beginFill(_color: uint, _alpha: number = 1): void {}
  beginGradientFill(..._gradient: Gradient): void {}
  beginBitmapFill(..._bitmap: BitmapStyle): void {}
  endFill(): void {}
  lineStyle(..._style: Parameters<IShapeExporter['lineStyle']>): void {}
  lineGradientStyle(..._gradient: Gradient): void {}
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
