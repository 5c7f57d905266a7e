/*
 * Checks the drawing commands that a `Graphics` records, and the bounds, change mark and data
 * objects derived from them. Most tests make calls on a new `Graphics`, flatten its commands into
 * one list with `entries` and compare that list with literal values. An array or object passed as
 * an argument stays a single entry, so the fixed offsets in the slices depend on how many
 * arguments each command has. No test looks at pixels: `isStale` on the raster holder stands for
 * the need to draw again.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Matrix } from '../geom/Matrix';
import { Rectangle } from '../geom/Rectangle';
import { Vector$int, Vector$Number, vectorOf } from '../vec/Vector';
import { BitmapData } from './BitmapData';
import { Graphics } from './Graphics';
import {
  type GraphicsPath,
  type GraphicsSolidFill,
  GraphicsStroke,
  GraphicsTrianglePath,
  type IGraphicsData,
} from './GraphicsData';

/** Returns the opcodes of all commands, each followed by its arguments. */
const entries = (g: Graphics): unknown[] =>
  g.__drawing.commands.flatMap(Object.entries).flatMap(([name, value]) => (name === 'from' ? [] : [value]));
const drawn = (draw: (g: Graphics) => void): Graphics => {
  const g = new Graphics();
  draw(g);
  return g;
};
/**
 * Starts from an empty rectangle, because `__getBounds` extends the one it is given. Without any
 * drawn line or curve the result is therefore four zeros.
 */
const bounds = (g: Graphics, m?: Matrix): number[] => {
  const { x, y, width, height } = g.__getBounds(new Rectangle(), m);
  return [x, y, width, height];
};
/**
 * The tolerance absorbs rounding errors of fractions such as 0.025. The lengths are compared
 * first, so that `b[i]` exists for each index.
 */
const near = (a: number[], b: number[]) =>
  assert.ok(a.length === b.length && a.every((v, i) => Math.abs(v - b[i]!) < 1e-9), `${a} is not ${b}`);

test('drawing calls write opcodes and arguments into one list', () => {
  // In the lists, 0 begins a fill, 3 sets a line style, 6 moves and 7 draws a line. Alphas are
  // clamped to 0 to 1, so 5 becomes 1. The last four cases are shortcuts: corners whose radii
  // truncate to 0 give a plain rectangle, and corners that reach half of both sides give an
  // ellipse.
  const cases: [(g: Graphics) => void, unknown[]][] = [
    [
      (g) => {
        g.beginFill(0xff0000);
        g.drawRect(0, 0, 10, 10);
      },
      [0, 0xff0000, 1, 6, 0, 0, 7, 10, 0, 7, 10, 10, 7, 0, 10, 7, 0, 0],
    ],
    [(g) => g.beginFill(4278190080, 5), [0, 4278190080, 1]],
    [(g) => g.beginFill(1, -1), [0, 1, 0]],
    [(g) => g.lineStyle(), [3, Number.NaN, 0, 1, false, 'normal', null, null, 3]],
    [(g) => g.lineStyle(2, 5, 7, true, 'none', 'square', 'miter', 4), [3, 2, 5, 1, true, 'none', 'square', 'miter', 4]],
    [(g) => g.drawRoundRect(1, 2, 5, 5, 0), entries(drawn((g) => g.drawRect(1, 2, 5, 5)))],
    [(g) => g.drawRoundRectComplex(0, 0, 9, 9, 0.5, 0.5, 0.5, 0.5), entries(drawn((g) => g.drawRect(0, 0, 9, 9)))],
    [(g) => g.drawRoundRect(0, 0, 20, 20, 20, 20), entries(drawn((g) => g.drawCircle(10, 10, 10)))],
    [(g) => g.drawRoundRect(0, 0, 20, 10, 20), entries(drawn((g) => g.drawEllipse(0, 0, 20, 10)))],
  ];
  for (const [draw, list] of cases) assert.deepEqual(entries(drawn(draw)), list, String(draw));
  // An ellipse width of 20 gives radii of 10, so the path starts at (100, 50 - 10) and curves
  // around (100, 50) to (90, 50). One move, four curves and four lines make 3 + 4 * 5 + 4 * 3 = 35
  // entries.
  const round = entries(drawn((g) => g.drawRoundRect(0, 0, 100, 50, 20)));
  assert.deepEqual([round.length, ...round.slice(0, 8)], [35, 6, 100, 40, 8, 100, 50, 90, 50]);
  // The path starts at the bottom right corner, although that radius is the last argument: 50 - 4
  // = 46. It then uses 3 at the bottom left, 1 at the top left and 2 at the top right. Four
  // different radii reveal any mix-up.
  const complex = entries(drawn((g) => g.drawRoundRectComplex(0, 0, 100, 50, 1, 2, 3, 4)));
  assert.deepEqual(
    complex,
    [
      6, 100, 46, 8, 100, 50, 96, 50, 7, 3, 50, 8, 0, 50, 0, 47, 7, 0, 1, 8, 0, 0, 1, 0, 7, 98, 0, 8, 100, 0, 100, 2,
    ].concat(7, 100, 46),
  );
  // The diameter 21 is halved to 10, while the left edge stays at -10.5. The centre is thus -0.5
  // and the start 9.5. One move and four cubic curves make 3 + 4 * 7 = 31 entries.
  const circle = entries(drawn((g) => g.drawCircle(0, 0, 10.5)));
  assert.deepEqual([circle.length, ...circle.slice(0, 3)], [31, 6, 9.5, -0.5]);
});

test("gradients are copied, and their values are clamped in the caller's arrays, too", () => {
  const [colors, alphas, ratios] = [
    [0, 0xff],
    [2, -1],
    [300, 0],
  ];
  const matrix = new Matrix();
  const g = drawn((g) => g.beginGradientFill('linear', colors, alphas, ratios, matrix));
  assert.deepEqual(
    [alphas, ratios],
    [
      [1, 0],
      [255, 0],
    ],
  );
  assert.deepEqual(entries(g).slice(0, 5), [1, 'linear', colors, alphas, ratios]);
  // Compares references: the command must hold its own arrays and matrix, or later changes by the
  // caller would alter the drawing. The opcode and type come first, hence `i + 2`.
  for (const [i, mine] of [colors, alphas, ratios, matrix].entries()) assert.notEqual(entries(g)[i + 2], mine);
  const opaque = drawn((g) => g.beginGradientFill('linear', colors, null, ratios));
  assert.deepEqual(entries(opaque)[3], [1, 1], 'missing alphas become 1');

  const bitmap = new BitmapData(2, 2);
  g.beginBitmapFill(bitmap);
  g.lineBitmapStyle(bitmap, matrix, false, true);
  // The gradient command takes the first 9 entries, and each bitmap command adds 5. The total of
  // 19 below shows that the rejected call wrote nothing.
  assert.deepEqual(entries(g).slice(9), [2, bitmap, null, true, false, 5, bitmap, matrix, false, true]);
  const without = { name: 'TypeError', id: 2007, message: 'Parameter bitmap must be non-null.' };
  assert.throws(() => g.beginBitmapFill(null as unknown as BitmapData), without);
  assert.equal(entries(g).length, 19);
});

test('the bounds contain all drawn lines and curves, extended by the thickness of the lines', () => {
  const line = (thickness: number) => (g: Graphics) => {
    g.lineStyle(thickness);
    g.moveTo(0, 0);
    g.lineTo(10, 0);
  };
  const from = (draw: (g: Graphics) => void) => (g: Graphics) => {
    g.moveTo(0, 0);
    draw(g);
  };
  // A bare move adds no bounds, and neither do points with NaN or infinite coordinates.
  // Thicknesses 1, 3 and 4 extend the line by 1, 2 and 2 on each side, which is half the thickness
  // rounded up. The quadratic curve reaches only half the height of its control point, 5 of 10.
  const cases: [(g: Graphics) => void, number[]][] = [
    [(g) => g.moveTo(5, 5), [0, 0, 0, 0]],
    [line(0), [0, -0.025, 10, 0.05]],
    [line(1), [-1, -1, 12, 2]],
    [line(3), [-2, -2, 14, 4]],
    [line(4), [-2, -2, 14, 4]],
    [
      (g) => {
        g.lineStyle(1 / 0);
        g.drawRect(0, 0, 10, 10);
      },
      [0, 0, 10, 10],
    ],
    [from((g) => g.curveTo(5, 10, 10, 0)), [0, 0, 10, 5]],
    [from((g) => g.cubicCurveTo(0, 10, 10, 20, 10, 0)), [0, 0, 10, 12]],
    [from((g) => g.cubicCurveTo(0, 10, 10, 10, 10, 0)), [0, 0, 10, 7]],
    [(g) => g.drawEllipse(10, 20, 30, 40), [10, 20, 30, 40]],
    [(g) => g.drawRect(10, 20, -5, 5), [5, 20, 5, 5]],
    [
      (g) => {
        g.lineTo(Number.NaN, 5);
        g.drawRect(0, 0, 10, 10);
        g.lineTo(5, Number.POSITIVE_INFINITY);
      },
      [0, 0, 10, 10],
    ],
  ];
  for (const [draw, expected] of cases) near(bounds(drawn(draw)), expected);
  const g = drawn((g) => g.drawRect(0, 0, 10, 10));
  // A style set after the rectangle must not widen the lines drawn before it.
  g.lineStyle(10);
  near(bounds(g), [0, 0, 10, 10]);
  // The matrix maps (x, y) to (20 - y, x + 5), so x runs from 10 to 20 and y from 5 to 15.
  near(bounds(g, new Matrix(0, 1, -1, 0, 20, 5)), [10, 5, 10, 10]);
});

test('only calls that can change the picture mark the drawing as changed', () => {
  const g = new Graphics();
  g.beginFill(1);
  g.lineStyle(1);
  g.moveTo(1, 1);
  assert.equal(g.__holder.isStale, false);
  for (const change of [() => g.lineTo(2, 2), () => g.endFill(), () => g.clear(), () => g.copyFrom(new Graphics())]) {
    // Reset before each call, or the mark left by the first one would hide a later call that fails
    // to set it.
    g.__holder.isStale = false;
    change();
    assert.equal(g.__holder.isStale, true, String(change));
  }
});

test('changing a copy of a drawing leaves the original unchanged', () => {
  const a = drawn((g) => {
    g.beginFill(1);
    g.drawRect(0, 0, 5, 5);
  });
  const b = new Graphics();
  b.copyFrom(a);
  // Copying from itself must keep the commands. The fill and the rectangle take 3 + 15 = 18
  // entries, and the line adds 3 to the copy alone.
  b.copyFrom(b);
  b.lineTo(20, 20);
  assert.deepEqual([entries(b).slice(0, 18), entries(b).length, entries(a).length], [entries(a), 21, 18]);
  near(bounds(b), [0, 0, 20, 20]);
  b.copyFrom(null);
  assert.deepEqual([entries(b).length, bounds(b)], [0, [0, 0, 0, 0]]);
});

test('drawPath and drawTriangles write lines and curves; missing coordinates are 0', () => {
  const ints = (...v: number[]) => Vector$int.create(...v);
  const numbers = (...v: number[]) => Vector$Number.create(...v);
  const path = drawn((g) => g.drawPath(ints(1, 2, 6, 0), numbers(1, 2, 3, 4)));
  assert.deepEqual(entries(path), [6, 1, 2, 7, 3, 4, 9, 0, 0, 0, 0, 0, 0]);
  // Command 5 is a line with two pairs of coordinates, of which the first is skipped.
  assert.deepEqual(entries(drawn((g) => g.drawPath(ints(5), numbers(9, 9, 3, 4)))), [7, 3, 4]);
  assert.throws(() => new Graphics().drawPath(null as unknown as Vector$int, numbers()), { id: 2007 });
  const corners = numbers(0, 0, 1, 0, 1, 1, 5, 5, 6, 5, 6, 6);
  // Without indices, each three vertices form a triangle of one move and three lines, 12 entries.
  // The slice shows the second one, closed at its first corner.
  const triangles = entries(drawn((g) => g.drawTriangles(corners)));
  assert.deepEqual([triangles.length, ...triangles.slice(12)], [24, 6, 5, 5, 7, 6, 5, 7, 6, 6, 7, 5, 5]);
  // Index 99 lies beyond the vertices, so that corner becomes (0, 0).
  assert.deepEqual(
    entries(drawn((g) => g.drawTriangles(corners, ints(2, 1, 99)))),
    [6, 1, 1, 7, 1, 0, 7, 0, 0, 7, 1, 1],
  );
  const g = new Graphics();
  assert.throws(() => g.drawTriangles(numbers(0, 0, 1, 0, 1, 1, 5, 5)), {
    name: 'ArgumentError',
    message: 'Not enough vertices to close a triangle.',
  });
  g.drawTriangles(numbers());
  // Neither the rejected vertices nor the empty list may mark the drawing as changed.
  assert.equal(g.__holder.isStale, false);
});

test('drawing the result of readGraphicsData writes the same commands again', () => {
  const bitmap = new BitmapData(2, 2);
  const g = drawn((g) => {
    g.beginFill(0xff0000, 0.5);
    g.drawRect(0, 0, 10, 10);
    g.endFill();
    g.endFill();
    g.lineStyle(2);
    g.lineGradientStyle('radial', [1, 2], [1, 1], [0, 255], new Matrix(), 'pad', 'rgb', 0.5);
    g.beginBitmapFill(bitmap, new Matrix(2, 0, 0, 2), true, true);
    g.curveTo(1, 2, 3, 4);
    g.cubicCurveTo(1, 2, 3, 4, 5, 6);
    g.lineStyle(3);
    g.lineTo(7, 8);
    g.lineStyle();
    g.endFill();
  });
  const data = g.readGraphicsData();
  // The line style and its gradient are read as one stroke, and the second `endFill` yields no
  // object.
  assert.equal(
    [...data].map((d) => /\w+(?=])/.exec(String(d))?.[0]).join(),
    'GraphicsSolidFill,GraphicsPath,GraphicsEndFill,GraphicsStroke,GraphicsBitmapFill,' +
      'GraphicsPath,GraphicsStroke,GraphicsPath,GraphicsStroke,GraphicsEndFill',
  );
  const [fill, path] = data as unknown as [GraphicsSolidFill, GraphicsPath];
  assert.deepEqual([fill.color, fill.alpha, [...(path.commands ?? [])]], [0xff0000, 0.5, [1, 2, 2, 2, 2]]);
  const again = drawn((g) => g.drawGraphicsData(data));
  // Entry 19 is that second `endFill`, which is missing after the round trip.
  assert.deepEqual(entries(again), [...entries(g).slice(0, 19), ...entries(g).slice(20)]);
  const DataVector = vectorOf<IGraphicsData>('flash.display::IGraphicsData');
  const noLine = DataVector.create(new GraphicsStroke(5));
  const [opcode, thickness] = entries(drawn((g) => g.drawGraphicsData(noLine)));
  assert.deepEqual([opcode, thickness], [3, Number.NaN], 'a stroke without a fill ends the lines');
  const noVertices = DataVector.create(new GraphicsTrianglePath(Vector$Number.create(), Vector$int.create(0, 1, 2)));
  assert.deepEqual(entries(drawn((g) => g.drawGraphicsData(noVertices))), []);
  const open = new GraphicsTrianglePath(Vector$Number.create(0, 0, 1, 0, 1, 1, 5, 5));
  // The invalid path comes last, after valid data, so an error found only while writing would
  // leave commands behind.
  data.push(open);
  const untouched = new Graphics();
  assert.throws(() => untouched.drawGraphicsData(data), /Not enough vertices/);
  assert.equal(untouched.__hasCommands, false, 'no part of an invalid list is drawn');
});
