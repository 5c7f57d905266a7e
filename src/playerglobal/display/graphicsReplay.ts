// Converts the data objects of `Graphics.drawGraphicsData` to drawing commands, and back.

import { ArgumentError, ASTypeError, type int, is } from '../../kernel/asc';
import type { Matrix } from '../geom/Matrix';
import {
  type BitmapPaint,
  Command,
  type CommandArguments,
  type Gradient,
  nextCommand,
} from '../native/renderer/commands';
import { type Vector$any, vectorOf } from '../vec/Vector';
import type { BitmapData } from './BitmapData';
import { GradientType, GraphicsPathCommand, InterpolationMethod, SpreadMethod } from './enumerations';
import type { Graphics } from './Graphics';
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

/** `BitmapPaint` with the class of all bitmaps that programs pass to `Graphics`. */
type BitmapFill = ConstructorParameters<typeof GraphicsBitmapFill>;

const pathCommands = {
  [Command.MOVE_TO]: GraphicsPathCommand.MOVE_TO,
  [Command.LINE_TO]: GraphicsPathCommand.LINE_TO,
  [Command.CURVE_TO]: GraphicsPathCommand.CURVE_TO,
  [Command.CUBIC_CURVE_TO]: GraphicsPathCommand.CUBIC_CURVE_TO,
} as Readonly<Record<int, int>>;

const missing = (name: string): never => {
  throw new ASTypeError(`Parameter ${name} must be non-null.`, 2007);
};

/** Returns the arguments of a gradient command, with copies of the arrays and the matrix of `fill`. */
export function gradientPaint(fill: GraphicsGradientFill): Gradient {
  return [
    fill.type ?? GradientType.LINEAR,
    fill.colors?.slice() ?? [],
    fill.alphas?.slice() ?? fill.colors?.map(() => 1) ?? [],
    fill.ratios?.slice() ?? [],
    fill.matrix?.clone() ?? null,
    fill.spreadMethod ?? SpreadMethod.PAD,
    fill.interpolationMethod ?? InterpolationMethod.RGB,
    fill.focalPointRatio,
  ];
}
export function bitmapPaint(
  bitmap: BitmapData | null,
  matrix: Matrix | null,
  repeat: boolean,
  smooth: boolean,
): BitmapPaint {
  return [bitmap ?? missing('bitmap'), matrix?.clone() ?? null, Boolean(repeat), Boolean(smooth)];
}

/** Adds the commands of a path to a drawing. If there are too few coordinates in `data`, the missing ones are 0. */
export function writePath(g: Graphics, commands: ArrayLike<int> | null, data: ArrayLike<number> | null): void {
  const opcodes = commands ?? missing('commands');
  const numbers = data ?? missing('data');
  let p = 0;
  const next = () => numbers[p++] ?? 0;
  for (let i = 0; i < opcodes.length; i++)
    switch (opcodes[i]) {
      case GraphicsPathCommand.WIDE_MOVE_TO:
        p += 2;
        g.__moveTo(next(), next());
        break;
      case GraphicsPathCommand.MOVE_TO:
        g.__moveTo(next(), next());
        break;
      case GraphicsPathCommand.WIDE_LINE_TO:
        p += 2;
        g.__lineTo(next(), next());
        break;
      case GraphicsPathCommand.LINE_TO:
        g.__lineTo(next(), next());
        break;
      case GraphicsPathCommand.CURVE_TO:
        g.__curveTo(next(), next(), next(), next());
        break;
      case GraphicsPathCommand.CUBIC_CURVE_TO:
        g.__cubicCurveTo(next(), next(), next(), next(), next(), next());
        break;
    }
}

function checkTriangles(vertices: ArrayLike<number>, indices: ArrayLike<int> | null): void {
  if (!indices && Math.trunc(vertices.length / 2) % 3)
    throw new ArgumentError('Not enough vertices to close a triangle.');
}
/**
 * Draws triangles. `vertices`: the coordinates x and y of each vertex in turn. `indices`: three vertices for each
 * triangle. If it is null, the vertices are used in their order.
 */
export function writeTriangles(g: Graphics, vertices: ArrayLike<number>, indices: ArrayLike<int> | null): void {
  checkTriangles(vertices, indices);
  const count = indices ? indices.length : Math.trunc(vertices.length / 2);
  const x = (i: int) => vertices[2 * (indices ? (indices[i] ?? 0) : i)] ?? 0;
  const y = (i: int) => vertices[2 * (indices ? (indices[i] ?? 0) : i) + 1] ?? 0;
  for (let i = 0; i < count; i += 3) {
    g.__moveTo(x(i), y(i));
    g.__lineTo(x(i + 1), y(i + 1));
    g.__lineTo(x(i + 2), y(i + 2));
    g.__lineTo(x(i), y(i));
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
export function writeGraphicsData(g: Graphics, list: ArrayLike<IGraphicsData | null>): void {
  for (let i = 0; i < list.length; i++) check(list[i]);
  for (let i = 0; i < list.length; i++) {
    const data = list[i];
    if (data instanceof GraphicsPath) writePath(g, data.commands, data.data);
    else if (data instanceof GraphicsTrianglePath) {
      if (data.vertices?.length) writeTriangles(g, data.vertices, data.indices);
    } else if (data instanceof GraphicsEndFill) g.__endFill();
    else if (data instanceof GraphicsSolidFill) g.__beginFill(data.color, data.alpha);
    else if (data instanceof GraphicsGradientFill) g.__beginGradientFill(...gradientPaint(data));
    else if (data instanceof GraphicsBitmapFill)
      g.__beginBitmapFill(...bitmapPaint(data.bitmapData, data.matrix, data.repeat, data.smooth));
    else if (data instanceof GraphicsStroke) writeStroke(g, data);
    else if (is(data, IGraphicsStroke)) g.__lineStyle(Number.NaN);
  }
}
function writeStroke(g: Graphics, stroke: GraphicsStroke): void {
  const { fill, thickness, pixelHinting, scaleMode, caps, joints, miterLimit } = stroke;
  if (fill instanceof GraphicsEndFill) return;
  if (!is(fill, IGraphicsFill)) {
    g.__lineStyle(Number.NaN);
    return;
  }
  const [color, alpha] = fill instanceof GraphicsSolidFill ? [fill.color, fill.alpha] : [0, 1];
  g.__lineStyle(thickness, color, alpha, pixelHinting, scaleMode, caps, joints, miterLimit);
  if (fill instanceof GraphicsGradientFill) g.__lineGradientStyle(...gradientPaint(fill));
  if (fill instanceof GraphicsBitmapFill)
    g.__lineBitmapStyle(...bitmapPaint(fill.bitmapData, fill.matrix, fill.repeat, fill.smooth));
}

const DataVector = vectorOf<IGraphicsData>('flash.display::IGraphicsData');
/**
 * Converts the commands of a drawing to data objects. If the line style changes within a fill, the fill consists of
 * several `GraphicsPath` objects, with one `GraphicsEndFill` after the last.
 */
export function readGraphicsData(g: Graphics): Vector$any<IGraphicsData | null> {
  const list = new DataVector();
  const { _commands: c, _commandsLength: length } = g;
  let path: GraphicsPath | null = null;
  let isOpen = false; // true if there was a path command since the last `GraphicsEndFill`
  let stroke: GraphicsStroke | null = null;
  const finishPath = () => {
    if (path) list.push(path);
    path = null;
  };
  const endFill = () => {
    finishPath();
    if (isOpen) list.push(new GraphicsEndFill());
    isOpen = false;
  };
  for (let i = 0, next = 0; i < length; i = next) {
    next = nextCommand(c, i);
    const opcode = c[i] as int;
    const args = c.slice(i + 1, next);
    switch (opcode) {
      case Command.BEGIN_FILL:
        finishPath();
        list.push(new GraphicsSolidFill(...(args as CommandArguments['BEGIN_FILL'])));
        break;
      case Command.BEGIN_GRADIENT_FILL:
        finishPath();
        list.push(new GraphicsGradientFill(...(args as Gradient)));
        break;
      case Command.BEGIN_BITMAP_FILL:
        finishPath();
        list.push(new GraphicsBitmapFill(...(args as BitmapFill)));
        break;
      case Command.END_FILL:
        endFill();
        break;
      case Command.LINE_STYLE: {
        finishPath();
        const [thickness, color, alpha, ...form] = args as CommandArguments['LINE_STYLE'];
        stroke = new GraphicsStroke(thickness, ...form, new GraphicsSolidFill(color, alpha));
        list.push(stroke);
        break;
      }
      case Command.LINE_GRADIENT_STYLE:
        if (stroke) stroke.fill = new GraphicsGradientFill(...(args as Gradient));
        break;
      case Command.LINE_BITMAP_STYLE:
        if (stroke) stroke.fill = new GraphicsBitmapFill(...(args as BitmapFill));
        break;
      default:
        path ??= new GraphicsPath();
        isOpen = true;
        path.__push(pathCommands[opcode] as int, ...(args as number[]));
    }
  }
  endFill();
  return list;
}
