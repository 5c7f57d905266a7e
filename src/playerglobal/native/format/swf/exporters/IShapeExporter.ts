import { defineInterface, type uint } from '../../../../../kernel/asc';
import type { Matrix } from '../../../../geom/Matrix';
import type { BitmapPaint, CommandArguments, Gradient } from '../../../renderer/commands';
import type { SWF } from '../SWF';

export type BitmapStyle = [bitmapId: uint, matrix?: Matrix | null, repeat?: boolean, smooth?: boolean];

/** What a shape is drawn into. `Graphics` implements this. */
export interface ShapeTarget {
  __clear(): void;
  __beginFill(color: uint, alpha: number): void;
  __beginGradientFill(...paint: Gradient): void;
  __beginBitmapFill(...paint: BitmapPaint): void;
  __endFill(): void;
  __lineStyle(...style: Partial<CommandArguments['LINE_STYLE']>): void;
  __lineGradientStyle(...paint: Gradient): void;
  __lineBitmapStyle(...paint: BitmapPaint): void;
  __moveTo(x: number, y: number): void;
  __lineTo(x: number, y: number): void;
  __curveTo(controlX: number, controlY: number, x: number, y: number): void;
  /** Called at the end. */
  __modified(): void;
}

/** Receives the drawing commands of a shape. */
export interface IShapeExporter {
  init(swf: SWF, graphics: ShapeTarget): void;
  free(): void;
  beginShape(): void;
  endShape(): void;
  beginFills(): void;
  endFills(): void;
  beginLines(): void;
  endLines(closed: boolean): void;
  beginFill(color: uint, alpha?: number): void;
  beginGradientFill(...gradient: Gradient): void;
  beginBitmapFill(...bitmap: BitmapStyle): void;
  endFill(): void;
  /** Like `lineStyle` of `Graphics`, but with separate caps for the start and the end. */
  lineStyle(
    thickness?: number, // in pixels
    color?: uint,
    alpha?: number,
    pixelHinting?: boolean,
    scaleMode?: string,
    startCaps?: string | null,
    endCaps?: string | null,
    joints?: string | null,
    miterLimit?: number,
  ): void;
  lineGradientStyle(...gradient: Gradient): void;
  lineBitmapStyle(...bitmap: BitmapStyle): void;
  moveTo(x: number, y: number): void; // in pixels
  lineTo(x: number, y: number): void;
  curveTo(controlX: number, controlY: number, anchorX: number, anchorY: number): void;
}
export const IShapeExporter = defineInterface<IShapeExporter>(
  'flash.__native.format.swf.exporters.core::IShapeExporter',
);
