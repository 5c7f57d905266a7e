/*
 * Defines the commands through which a shape is drawn, without saying where the drawing goes. The
 * style tuples double as parameter lists: methods take them as rest parameters, so an exporter can
 * pass a whole style on or destructure it.
 */
import { defineInterface, type uint } from '../../../../../kernel/asc';
import type { Matrix } from '../../../../geom/Matrix';

/**
 * The entries of `colors`, `alphas` and `ratios` belong together by index: [0xff0000, 0x0000ff],
 * [1, 0.5] and [0, 255] fade from opaque red to half-transparent blue.
 */
export type GradientStyle = [
  type: string, // "linear", "radial"
  colors: uint[],
  alphas: number[], // 0 to 1
  ratios: number[], // 0 to 255
  matrix: Matrix | null,
  spreadMethod: string,
  interpolationMethod: string,
  focalPointRatio: number,
];
/**
 * Only the id is required. `AS3GraphicsDataShapeExporter` takes a missing matrix as null, `repeat`
 * as true and `smooth` as false.
 */
export type BitmapStyle = [bitmapId: uint, matrix?: Matrix | null, repeat?: boolean, smooth?: boolean];

/** Receives the drawing commands of a shape. */
export interface IShapeExporter {
  beginShape(): void;
  endShape(): void;
  beginFills(): void;
  endFills(): void;
  beginLines(): void;
  endLines(closed: boolean): void;
  beginFill(color: uint, alpha?: number): void;
  beginGradientFill(...gradient: GradientStyle): void;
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
  /**
   * Has no thickness of its own, so `lineStyle` has to come first, as with `Graphics`.
   */
  lineGradientStyle(...gradient: GradientStyle): void;
  lineBitmapStyle(...bitmap: BitmapStyle): void;
  moveTo(x: number, y: number): void; // in pixels
  lineTo(x: number, y: number): void;
  curveTo(controlX: number, controlY: number, anchorX: number, anchorY: number): void;
}
export const IShapeExporter = defineInterface<IShapeExporter>(
  'flash.__native.format.swf.exporters.core::IShapeExporter',
);
