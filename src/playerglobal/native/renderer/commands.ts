// A drawing is one flat list of commands: opcodes, each followed by its arguments. `Graphics` writes the list.

import type { int, uint } from '../../../kernel/asc';
import type { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';

/** A drawing, as the renderer reads it. `Graphics` implements this. */
export interface Drawing {
  readonly _commands: readonly unknown[];
  readonly _commandsLength: int;
  readonly _source: Drawing | null;
  readonly __boundsTolerance: number;
  readonly __hasClearFill: boolean;
  __getBounds(rect: Rectangle, matrix?: Matrix | null): Rectangle;
  __updateBitmapVersion(bitmap: BitmapStore): void;
}

/** The opcodes. `GraphicsPathCommand`, the public enumeration, numbers its commands differently. */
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
/** The number of arguments after each opcode. */
export const ARGUMENTS_LENGTH: readonly int[] = [2, 8, 4, 8, 8, 4, 2, 2, 4, 6, 0];

/** Returns the index of the command after the one at `i`. */
export const nextCommand = (list: readonly unknown[], i: int): int => i + 1 + (ARGUMENTS_LENGTH[list[i] as int] as int);
export const beginsFill = (opcode: int): boolean => opcode <= Command.BEGIN_BITMAP_FILL;
/** True for moves, lines and curves. Their last two arguments are the pen's new position. */
export const isPath = (opcode: int): boolean => opcode >= Command.MOVE_TO && opcode <= Command.CUBIC_CURVE_TO;

export type Gradient = [
  type: string, // "linear", "radial"
  colors: uint[], // 0xRRGGBB
  alphas: number[], // 0 to 1
  ratios: number[], // 0 to 255
  matrix: Matrix | null, // transforms the gradient, but not the path that it fills
  spreadMethod: string,
  interpolationMethod: string,
  focalPointRatio: number,
];
export type BitmapPaint = [bitmap: BitmapStore, matrix: Matrix | null, repeat: boolean, smooth: boolean];
/** The arguments of each opcode, in their order in the list. Coordinates are pixels of the object's own space. */
export interface CommandArguments {
  BEGIN_FILL: [color: uint, alpha: number]; // 0xRRGGBB, 0 to 1
  BEGIN_GRADIENT_FILL: Gradient;
  BEGIN_BITMAP_FILL: BitmapPaint;
  LINE_STYLE: [
    thickness: number, // pixels; NaN ends the line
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
