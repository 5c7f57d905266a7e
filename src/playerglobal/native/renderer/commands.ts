// Drawings: one flat command list, read by the rasteriser, the simplifier and the seam closer, written by calls and by films.

import type { int, uint } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import type { Matrix } from '../../geom/Matrix';

/** The opcodes in their order, from 0. Public path commands have other numbers. */
export const Command = {
  BEGIN_FILL: 0,
  BEGIN_GRADIENT_FILL: 1,
  BEGIN_BITMAP_FILL: 2,
  LINE_STYLE: 3,
  LINE_GRADIENT_STYLE: 4,
  LINE_BITMAP_STYLE: 5,
  MOVE_TO: 6,
  LINE_TO: 7,
  CURVE_TO: 8,
  CUBIC_CURVE_TO: 9,
  END_FILL: 10,
} as const;
/** Arguments behind each opcode: the next command stands at i + 1 + ARGUMENTS_LENGTH[list[i]]. */
export const ARGUMENTS_LENGTH: readonly int[] = [2, 8, 4, 8, 8, 4, 2, 2, 4, 6, 0];

export type Gradient = [
  type: string, // "linear", "radial"
  colors: uint[], // 0xRRGGBB
  alphas: number[], // 0 to 1
  ratios: number[], // 0 to 255
  matrix: Matrix | null, // of the paint, not of the path
  spreadMethod: string,
  interpolationMethod: string,
  focalPointRatio: number,
];
export type BitmapPaint = [bitmap: BitmapData, matrix: Matrix | null, repeat: boolean, smooth: boolean];
/** What stands behind each opcode, in this order. Coordinates are pixels of the object's own space. */
export interface CommandArguments {
  BEGIN_FILL: [color: uint, alpha: number]; // 0xRRGGBB, 0 to 1
  BEGIN_GRADIENT_FILL: Gradient;
  BEGIN_BITMAP_FILL: BitmapPaint;
  LINE_STYLE: [
    thickness: number, // pixels; NaN: no line from here on
    color: uint,
    alpha: number,
    pixelHinting: boolean,
    scaleMode: string | null,
    caps: string | null,
    joints: string | null,
    miterLimit: number,
  ];
  LINE_GRADIENT_STYLE: Gradient;
  LINE_BITMAP_STYLE: BitmapPaint;
  MOVE_TO: [x: number, y: number];
  LINE_TO: [x: number, y: number];
  CURVE_TO: [controlX: number, controlY: number, anchorX: number, anchorY: number];
  CUBIC_CURVE_TO: [
    controlX1: number,
    controlY1: number,
    controlX2: number,
    controlY2: number,
    anchorX: number,
    anchorY: number,
  ];
  END_FILL: [];
}
