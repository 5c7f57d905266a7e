// Converts the data objects of `Graphics.drawGraphicsData` to drawing commands, and back.

import { ArgumentError, ASTypeError, type int, is } from '../../kernel/asc';
import type { Matrix } from '../geom/Matrix';
import { type BitmapPaint, type Gradient, Opcode } from '../native/renderer/commands';
import type { Drawing } from '../native/renderer/Drawing';
import { type Vector$any, vectorOf } from '../vec/Vector';
import { BitmapData } from './BitmapData';
import { GradientType, GraphicsPathCommand, InterpolationMethod, SpreadMethod } from './enumerations';
import {
  GraphicsBitmapFill,
  GraphicsEndFill,
  GraphicsGradientFill,
  GraphicsPath,
  GraphicsSolidFill,
  GraphicsStroke,
  GraphicsTrianglePath,
  type IGraphicsData,
  IGraphicsFill,
  IGraphicsStroke,
} from './GraphicsData';

const gradientFill = (c: Gradient) =>
  new GraphicsGradientFill(
    c.type,
    c.colors,
    c.alphas,
    c.ratios,
    c.matrix,
    c.spreadMethod,
    c.interpolationMethod,
    c.focalPointRatio,
  );
/** Bitmaps that programs pass to `Graphics` are `BitmapData`. All others are pictures of films. */
const bitmapFill = ({ bitmap, matrix, repeat, smooth }: BitmapPaint) =>
  new GraphicsBitmapFill(bitmap instanceof BitmapData ? bitmap : BitmapData.__showing(bitmap), matrix, repeat, smooth);

const missing = (name: string): never => {
  throw new ASTypeError(`Parameter ${name} must be non-null.`, 2007);
};

/** Returns the arguments of a gradient command, with copies of the arrays and the matrix of `fill`. */
export function gradientPaint(fill: GraphicsGradientFill): Gradient {
  return {
    type: fill.type ?? GradientType.LINEAR,
    colors: fill.colors?.slice() ?? [],
    alphas: fill.alphas?.slice() ?? fill.colors?.map(() => 1) ?? [],
    ratios: fill.ratios?.slice() ?? [],
    matrix: fill.matrix?.clone() ?? null,
    spreadMethod: fill.spreadMethod ?? SpreadMethod.PAD,
    interpolationMethod: fill.interpolationMethod ?? InterpolationMethod.RGB,
    focalPointRatio: fill.focalPointRatio,
  };
}
export function bitmapPaint(
  bitmap: BitmapData | null,
  matrix: Matrix | null,
  repeat: boolean,
  smooth: boolean,
): BitmapPaint {
  return {
    bitmap: bitmap ?? missing('bitmap'),
    matrix: matrix?.clone() ?? null,
    repeat: Boolean(repeat),
    smooth: Boolean(smooth),
  };
}

/** Adds the commands of a path to a drawing. If there are too few coordinates in `data`, the missing ones are 0. */
export function writePath(drawing: Drawing, commands: ArrayLike<int> | null, data: ArrayLike<number> | null): void {
  const opcodes = commands ?? missing('commands');
  const numbers = data ?? missing('data');
  let p = 0;
  const next = () => numbers[p++] ?? 0;
  for (let i = 0; i < opcodes.length; i++)
    switch (opcodes[i]) {
      case GraphicsPathCommand.WIDE_MOVE_TO:
        p += 2;
        drawing.moveTo(next(), next());
        break;
      case GraphicsPathCommand.MOVE_TO:
        drawing.moveTo(next(), next());
        break;
      case GraphicsPathCommand.WIDE_LINE_TO:
        p += 2;
        drawing.lineTo(next(), next());
        break;
      case GraphicsPathCommand.LINE_TO:
        drawing.lineTo(next(), next());
        break;
      case GraphicsPathCommand.CURVE_TO:
        drawing.curveTo(next(), next(), next(), next());
        break;
      case GraphicsPathCommand.CUBIC_CURVE_TO:
        drawing.cubicCurveTo(next(), next(), next(), next(), next(), next());
        break;
    }
}

/** Throws an error if the last triangle isn't complete. */
export function checkTriangles(vertices: ArrayLike<number>, indices: ArrayLike<int> | null): void {
  if (!indices && Math.trunc(vertices.length / 2) % 3)
    throw new ArgumentError('Not enough vertices to close a triangle.');
}
/**
 * Draws triangles. `vertices`: the coordinates x and y of each vertex in turn. `indices`: three vertices for each
 * triangle. If it is null, the vertices are used in their order.
 */
export function writeTriangles(drawing: Drawing, vertices: ArrayLike<number>, indices: ArrayLike<int> | null): void {
  const count = indices ? indices.length : Math.trunc(vertices.length / 2);
  const x = (i: int) => vertices[2 * (indices ? (indices[i] ?? 0) : i)] ?? 0;
  const y = (i: int) => vertices[2 * (indices ? (indices[i] ?? 0) : i) + 1] ?? 0;
  for (let i = 0; i < count; i += 3) {
    drawing.moveTo(x(i), y(i));
    drawing.lineTo(x(i + 1), y(i + 1));
    drawing.lineTo(x(i + 2), y(i + 2));
    drawing.lineTo(x(i), y(i));
  }
}

/**
 * Throws an error if a data object isn't complete. Called for all objects before the first one is drawn, so that no
 * part of an invalid list is drawn.
 */
function check(data: unknown): void {
  if (data instanceof GraphicsPath && !data.commands) missing('commands');
  if (data instanceof GraphicsPath && !data.data) missing('data');
  if (data instanceof GraphicsTrianglePath && data.vertices) checkTriangles(data.vertices, data.indices);
  if (data instanceof GraphicsBitmapFill && !data.bitmapData) missing('bitmap');
  if (data instanceof GraphicsStroke) check(data.fill);
}
export function writeGraphicsData(drawing: Drawing, list: ArrayLike<IGraphicsData | null>): void {
  for (let i = 0; i < list.length; i++) check(list[i]);
  for (let i = 0; i < list.length; i++) {
    const data = list[i];
    if (data instanceof GraphicsPath) writePath(drawing, data.commands, data.data);
    else if (data instanceof GraphicsTrianglePath) {
      if (data.vertices?.length) writeTriangles(drawing, data.vertices, data.indices);
    } else if (data instanceof GraphicsEndFill) drawing.endFill();
    else if (data instanceof GraphicsSolidFill) drawing.beginFill(data.color, data.alpha);
    else if (data instanceof GraphicsGradientFill) drawing.beginGradientFill(gradientPaint(data));
    else if (data instanceof GraphicsBitmapFill)
      drawing.beginBitmapFill(bitmapPaint(data.bitmapData, data.matrix, data.repeat, data.smooth));
    else if (data instanceof GraphicsStroke) writeStroke(drawing, data);
    else if (is(data, IGraphicsStroke)) drawing.lineStyle(Number.NaN);
  }
}
function writeStroke(drawing: Drawing, stroke: GraphicsStroke): void {
  const { fill, thickness, pixelHinting, scaleMode, caps, joints, miterLimit } = stroke;
  if (fill instanceof GraphicsEndFill) return;
  if (!is(fill, IGraphicsFill)) {
    drawing.lineStyle(Number.NaN);
    return;
  }
  const [color, alpha] = fill instanceof GraphicsSolidFill ? [fill.color, fill.alpha] : [0, 1];
  drawing.lineStyle(thickness, color, alpha, pixelHinting, scaleMode, caps, joints, miterLimit);
  if (fill instanceof GraphicsGradientFill) drawing.lineGradientStyle(gradientPaint(fill));
  if (fill instanceof GraphicsBitmapFill)
    drawing.lineBitmapStyle(bitmapPaint(fill.bitmapData, fill.matrix, fill.repeat, fill.smooth));
}

const DataVector = vectorOf<IGraphicsData>('flash.display::IGraphicsData');
/**
 * Converts the commands of a drawing to data objects. If the line style changes within a fill, the fill consists of
 * several `GraphicsPath` objects, with one `GraphicsEndFill` after the last.
 */
export function readGraphicsData(drawing: Drawing): Vector$any<IGraphicsData | null> {
  drawing.parse();
  const list = new DataVector();
  let path: GraphicsPath | null = null;
  let isOpen = false; // true if there was a path command since the last `GraphicsEndFill`
  let stroke: GraphicsStroke | null = null;
  const addToPath = (command: int, ...coordinates: number[]) => {
    path ??= new GraphicsPath();
    path.__push(command, ...coordinates);
    isOpen = true;
  };
  const finishPath = () => {
    if (path) list.push(path);
    path = null;
  };
  const endFill = () => {
    finishPath();
    if (isOpen) list.push(new GraphicsEndFill());
    isOpen = false;
  };
  for (const c of drawing.commands)
    switch (c.opcode) {
      case Opcode.BEGIN_FILL:
        finishPath();
        list.push(new GraphicsSolidFill(c.color, c.alpha));
        break;
      case Opcode.BEGIN_GRADIENT_FILL:
        finishPath();
        list.push(gradientFill(c));
        break;
      case Opcode.BEGIN_BITMAP_FILL:
        finishPath();
        list.push(bitmapFill(c));
        break;
      case Opcode.END_FILL:
        endFill();
        break;
      case Opcode.LINE_STYLE: {
        finishPath();
        const { thickness, pixelHinting, scaleMode, caps, joints, miterLimit } = c;
        const fill = new GraphicsSolidFill(c.color, c.alpha);
        stroke = new GraphicsStroke(thickness, pixelHinting, scaleMode, caps, joints, miterLimit, fill);
        list.push(stroke);
        break;
      }
      case Opcode.LINE_GRADIENT_STYLE:
        if (stroke) stroke.fill = gradientFill(c);
        break;
      case Opcode.LINE_BITMAP_STYLE:
        if (stroke) stroke.fill = bitmapFill(c);
        break;
      case Opcode.MOVE_TO:
        addToPath(GraphicsPathCommand.MOVE_TO, c.x, c.y);
        break;
      case Opcode.LINE_TO:
        addToPath(GraphicsPathCommand.LINE_TO, c.x, c.y);
        break;
      case Opcode.CURVE_TO:
        addToPath(GraphicsPathCommand.CURVE_TO, c.x1, c.y1, c.x, c.y);
        break;
      case Opcode.CUBIC_CURVE_TO:
        addToPath(GraphicsPathCommand.CUBIC_CURVE_TO, c.x1, c.y1, c.x2, c.y2, c.x, c.y);
    }
  endFill();
  return list;
}
