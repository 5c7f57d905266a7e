// The commands of vector drawings. `Drawing` stores them.

import type { uint } from '../../../kernel/asc';
import type { Matrix } from '../../geom/Matrix';
import type { BitmapStore } from '../bitmap/BitmapStore';

/** The kinds of commands. `GraphicsPathCommand`, the public enumeration, numbers its commands differently. */
export const Opcode = {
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
interface Of<Name extends keyof typeof Opcode> {
  readonly opcode: (typeof Opcode)[Name];
}

export interface Gradient {
  readonly type: string; // "linear", "radial"
  readonly colors: uint[]; // 0xRRGGBB
  readonly alphas: number[]; // 0 to 1
  readonly ratios: number[]; // 0 to 255
  readonly matrix: Matrix | null; // transforms the gradient, but not the path that it fills
  readonly spreadMethod: string;
  readonly interpolationMethod: string;
  readonly focalPointRatio: number;
}
export interface BitmapPaint {
  readonly bitmap: BitmapStore;
  readonly matrix: Matrix | null;
  readonly repeat: boolean;
  readonly smooth: boolean;
}

interface SolidFill extends Of<'BEGIN_FILL'> {
  readonly color: uint; // 0xRRGGBB
  readonly alpha: number; // 0 to 1
}
interface GradientFill extends Of<'BEGIN_GRADIENT_FILL'>, Gradient {}
interface BitmapFill extends Of<'BEGIN_BITMAP_FILL'>, BitmapPaint {}
export interface LineStyle extends Of<'LINE_STYLE'> {
  readonly thickness: number; // pixels; NaN ends the line
  readonly color: uint;
  readonly alpha: number;
  readonly pixelHinting: boolean;
  readonly scaleMode: string | null;
  readonly caps: string | null;
  readonly joints: string | null;
  readonly miterLimit: number;
}
interface LineGradientStyle extends Of<'LINE_GRADIENT_STYLE'>, Gradient {}
interface LineBitmapStyle extends Of<'LINE_BITMAP_STYLE'>, BitmapPaint {}
/** The pen's new position, in pixels of the object's own space. */
interface Position {
  readonly x: number;
  readonly y: number;
}
interface Move extends Of<'MOVE_TO'>, Position {}
interface Ends extends Position {
  /** The path command before this one. The line or curve starts at its position. */
  readonly from: PathCommand;
}
interface Line extends Of<'LINE_TO'>, Ends {}
/** A quadratic curve with the control point x1, y1. */
interface Curve extends Of<'CURVE_TO'>, Ends {
  readonly x1: number;
  readonly y1: number;
}
interface CubicCurve extends Of<'CUBIC_CURVE_TO'>, Ends {
  readonly x1: number;
  readonly y1: number;
  readonly x2: number;
  readonly y2: number;
}
export type BeginFill = SolidFill | GradientFill | BitmapFill;
export type LinePaint = LineGradientStyle | LineBitmapStyle;
export type Segment = Line | Curve | CubicCurve;
export type PathCommand = Move | Segment;
export type Command = BeginFill | LineStyle | LinePaint | PathCommand | Of<'END_FILL'>;

export const beginsFill = (command: Command): command is BeginFill => command.opcode <= Opcode.BEGIN_BITMAP_FILL;
export const isSegment = (command: Command): command is Segment =>
  command.opcode >= Opcode.LINE_TO && command.opcode <= Opcode.CUBIC_CURVE_TO;
