/*
 * Checks the canvas renderer by looking at the pixels it paints. Most tests record a drawing in a
 * fresh Graphics, let `played` render it to a small canvas, and then either read single pixels or
 * compare the whole picture with one made by plain canvas commands. The comparison goes through
 * `pixels` and `assertSame`, which allow for small differences in antialiasing. The tests share
 * `picture`, a bitmap with four coloured quarters, and one of them temporarily replaces a method
 * on the shared canvas prototype. The last tests call the renderer directly to check that the
 * context's state is restored and that hit testing agrees with the painting.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { canvas } from '../../../../../tools/testing/canvas';
import { BitmapData } from '../../../display/BitmapData';
import { Graphics } from '../../../display/Graphics';
import { Matrix } from '../../../geom/Matrix';
import { CanvasRenderer } from './CanvasRenderer';

/**
 * Because the result is `void`, a callback may also return a value, which is ignored. Some cases
 * below use this to chain two calls in an array.
 */
type Draw<T> = (target: T) => void;
/**
 * Width and height of the test canvases. The coordinates in the tests are written for this size,
 * so a change here moves the edges that they rely on.
 */
const SIZE = 60;
interface Options {
  matrix?: Matrix;
  asMask?: boolean;
  gluing?: boolean;
}
/**
 * Records the drawing first and renders it in one go afterwards, as gluing and line order depend
 * on the drawing as a whole. Every call uses a new Graphics and a new canvas, so nothing carries
 * over between two calls that are compared.
 */
function played(draw: Draw<Graphics>, { matrix = new Matrix(), asMask = false, gluing = false }: Options = {}) {
  const g = new Graphics();
  draw(g);
  const ctx = canvas(SIZE, SIZE);
  CanvasRenderer.renderGraphics(ctx, g.__drawing, matrix, asMask, gluing);
  return ctx;
}
/** Returns the pixels on a grey background, because the colour of a nearly transparent pixel is inexact. */
const pixels = ({ canvas: element }: CanvasRenderingContext2D) => {
  // Copying to a fresh canvas also makes the comparison independent of any transform or clip that
  // a reference drawing has left on its own context.
  const ctx = canvas(SIZE, SIZE);
  ctx.fillStyle = '#888';
  ctx.fillRect(0, 0, SIZE, SIZE);
  ctx.drawImage(element, 0, 0);
  return ctx.getImageData(0, 0, SIZE, SIZE).data;
};
const pixel = (ctx: CanvasRenderingContext2D, x: number, y: number) => [...ctx.getImageData(x, y, 1, 1).data];
function assertSame(a: CanvasRenderingContext2D, b: CanvasRenderingContext2D, name: string, tolerance = 2): void {
  const [p, q] = [pixels(a), pixels(b)];
  assert.ok(
    q.some((v) => v),
    `${name}: there is something to see`,
  );
  // `at` is the index of a byte, four of which make a pixel, or -1 if all are within the
  // tolerance. For 1450, the pixel is 1450 >> 2 = 362, which lies at 362 % 60 = 2, 362 / 60 = 6,
  // and its bytes start at 1450 & ~3 = 1448.
  const at = p.findIndex((v, i) => Math.abs(v - q[i]!) > tolerance);
  const place = `${(at >> 2) % SIZE}, ${Math.trunc((at >> 2) / SIZE)}`;
  assert.equal(
    at,
    -1,
    `${name} at ${place}: ${p.slice(at & ~3, (at & ~3) + 4)}, not ${q.slice(at & ~3, (at & ~3) + 4)}`,
  );
}

const pictureCanvas = canvas(8, 8);
// Bit 0 of the index selects the column and bit 1 the row: red is top left, green top right, blue
// (i = 2, so x = 0, y = 4) bottom left and yellow bottom right. Several tests below depend on this
// layout.
for (const [i, color] of ['#f00', '#0f0', '#00f', '#ff0'].entries()) {
  pictureCanvas.fillStyle = color;
  pictureCanvas.fillRect((i & 1) * 4, (i >> 1) * 4, 4, 4);
}
const picture = new BitmapData(8, 8, true, 0).__fromElement(pictureCanvas.canvas);
const red = [255, 0, 0, 255];
const green = [0, 255, 0, 255];
const gradientBox = (width: number, height: number, rotation: number, x: number, y: number) => {
  const m = new Matrix();
  m.createGradientBox(width, height, rotation, x, y);
  return m;
};

test('drawings look the same as if drawn directly with the commands of a canvas', () => {
  // In each pair, the first function draws through Graphics and the second one paints the expected
  // picture directly. The key appears in the message if they differ.
  const cases: Record<string, [Draw<Graphics>, Draw<CanvasRenderingContext2D>]> = {
    'a soft edge': [
      (g) => {
        g.beginFill(0x336699, 0.5);
        g.moveTo(10.3, 10);
        g.cubicCurveTo(60, 10, 0, 50, 50, 50);
      },
      (c) => {
        c.fillStyle = 'rgba(51,102,153,.5)';
        c.moveTo(10.3, 10);
        c.bezierCurveTo(60, 10, 0, 50, 50, 50);
        c.fill();
      },
    ],
    'a hole': [
      (g) => {
        g.beginFill(0xff0000);
        g.drawRect(5, 5, 50, 50);
        g.moveTo(10.5, 10);
        g.curveTo(50, 10, 50, 50);
        g.lineTo(10.5, 50);
      },
      (c) => {
        c.fillStyle = '#f00';
        c.rect(5, 5, 50, 50);
        c.moveTo(10.5, 10);
        c.quadraticCurveTo(50, 10, 50, 50);
        c.lineTo(10.5, 50);
        // Both shapes run clockwise, so the default nonzero rule would fill the inner one, too.
        // With the even-odd rule, the area inside both is left empty, as in a Graphics fill with
        // overlapping shapes.
        c.fill('evenodd');
      },
    ],
    'a linear gradient': [
      (g) => {
        // The third colour must have no effect, because `createGradient` stops after the first
        // ratio that reaches 255. The box starts at x = 10 and is 40 wide, hence the reference
        // gradient from 10 to 50.
        g.beginGradientFill('linear', [0xff0000, 0xff, 0], [1, 0.5, 1], [0, 255, 128], gradientBox(40, 40, 0, 10, 0));
        g.drawRect(0, 0, 60, 60);
      },
      (c) => {
        const paint = c.createLinearGradient(10, 0, 50, 0);
        paint.addColorStop(0, '#f00');
        paint.addColorStop(1, 'rgba(0,0,255,.5)');
        c.fillStyle = paint;
        c.fillRect(0, 0, 60, 60);
      },
    ],
    'a radial gradient': [
      (g) => {
        const box = gradientBox(60, 30, 0, 0, 15);
        g.beginGradientFill('radial', [0xffffff, 0xff00], [1, 1], [64, 255], box, 'pad', 'rgb', 0.5);
        g.drawRect(0, 15, 60, 30);
      },
      (c) => {
        // The path is built before the transform, so it keeps its size of 60 by 30, while the
        // gradient, which is applied when filling, is squeezed into an ellipse. The focus ratio of
        // 0.5 puts the focus 0.5 · 30 = 15 to the right of the centre.
        c.rect(0, 15, 60, 30);
        c.translate(30, 30);
        c.scale(1, 0.5);
        const paint = c.createRadialGradient(15, 0, 0, 0, 0, 30);
        paint.addColorStop(64 / 255, '#fff');
        paint.addColorStop(1, '#0f0');
        c.fillStyle = paint;
        c.fill();
      },
    ],
    'a repeated bitmap': [
      (g) => {
        g.beginBitmapFill(picture, new Matrix(1.5, 0.5, -0.5, 1.5, 3, 4), true, true);
        g.drawRect(5, 5, 50, 50);
      },
      (c) => {
        c.rect(5, 5, 50, 50);
        // The clip is set before the transform, so the painted area stays an upright square while
        // the pattern inside is rotated and scaled. The large rectangle just has to cover that
        // square.
        c.clip();
        c.setTransform(1.5, 0.5, -0.5, 1.5, 3, 4);
        c.fillStyle = c.createPattern(pictureCanvas.canvas, 'repeat')!;
        c.fillRect(-100, -100, 200, 200);
      },
    ],
    'a line with corners': [
      (g) => {
        // Caps, joints and miter limit are chosen to equal the defaults of a canvas, so the
        // reference sets only the width and the colour.
        g.lineStyle(6, 0x3300, 0.5, false, 'normal', 'none', 'miter', 10);
        g.moveTo(10, 10);
        g.lineTo(50, 10);
        g.lineTo(15, 30);
        g.drawRect(20.5, 40, 20, 10);
      },
      (c) => {
        c.lineWidth = 6;
        c.strokeStyle = 'rgba(0,51,0,.5)';
        c.moveTo(10, 10);
        c.lineTo(50, 10);
        c.lineTo(15, 30);
        c.rect(20.5, 40, 20, 10);
        c.stroke();
      },
    ],
    'a line of a gradient': [
      (g) => {
        g.lineStyle(10);
        g.lineGradientStyle('linear', [0xff0000, 0xff], [1, 1], [0, 255], gradientBox(40, 40, 0, 10, 10));
        g.moveTo(10, 30);
        g.curveTo(30, 0, 50, 30);
      },
      (c) => {
        const paint = c.createLinearGradient(10, 0, 50, 0);
        paint.addColorStop(0, '#f00');
        paint.addColorStop(1, '#00f');
        // Without further arguments, `lineStyle` gives round caps, whereas a canvas starts with
        // butt caps.
        Object.assign(c, { strokeStyle: paint, lineWidth: 10, lineCap: 'round' });
        c.moveTo(10, 30);
        c.quadraticCurveTo(30, 0, 50, 30);
        c.stroke();
      },
    ],
    'a line of a bitmap': [
      (g) => {
        g.lineStyle(16);
        g.lineBitmapStyle(picture, new Matrix(2, 0, 0, 2, 1, 2));
        g.moveTo(10, 30);
        g.lineTo(50, 30);
      },
      (c) => {
        c.lineWidth = 8;
        c.lineCap = 'round';
        // The transform is needed to scale the pattern, but it also affects the line. Width and
        // points are therefore converted back: 16 / 2 = 8, (10 - 1) / 2 = 4.5, (30 - 2) / 2 = 14
        // and (50 - 1) / 2 = 24.5.
        c.setTransform(2, 0, 0, 2, 1, 2);
        c.imageSmoothingEnabled = false;
        c.strokeStyle = c.createPattern(pictureCanvas.canvas, 'repeat')!;
        c.moveTo(4.5, 14);
        c.lineTo(24.5, 14);
        c.stroke();
      },
    ],
  };
  for (const [name, [ours, browsers]] of Object.entries(cases)) {
    const expected = canvas(SIZE, SIZE);
    browsers(expected);
    assertSame(played(ours), expected, name);
  }
});

test('a radial gradient paints all of its fill or line, wherever its focus lies', () => {
  const box = gradientBox(40, 10, 0, 10, 25);
  // The values 1, -1 and 40 lie on or beyond the edge. 0.7 is critical for the line only: there, a
  // circle of radius 10 replaces the 40 by 10 ellipse, and 0.7 · 20 = 14 would be outside.
  // `createGradient` limits the ratio to 0.99 · 0.5, which gives 9.9.
  for (const focus of [-1, 0.7, 1, 40]) {
    const paint: Parameters<Graphics['beginGradientFill']> = [
      'radial',
      [0xffffff, 0xff00],
      [1, 1],
      [0, 255],
      box,
      'pad',
      'rgb',
      focus,
    ];
    const draws: Record<string, Draw<Graphics>> = {
      fill: (g) => {
        g.beginGradientFill(...paint);
        g.drawRect(0, 0, SIZE, SIZE);
      },
      line: (g) => {
        // The pen starts at the origin, so this is the diagonal of the canvas. The farthest
        // corners are about 42 pixels away from it, well within half the width of 60.
        g.lineStyle(2 * SIZE);
        g.lineGradientStyle(...paint);
        g.lineTo(SIZE, SIZE);
      },
    };
    for (const [name, draw] of Object.entries(draws)) {
      const { data } = played(draw).getImageData(0, 0, SIZE, SIZE);
      assert.ok(
        data.every((value, i) => i % 4 !== 3 || value > 250),
        `${name}, focus ${focus}`,
      );
    }
  }
});

test('a linear gradient is painted even if its box has no height', () => {
  // With a height of 0, the matrix has d = 0 and would squeeze the gradient into a line.
  // `withoutCollapse` sets d to a, which matches the square box. The ramp is horizontal, so the
  // different vertical position doesn't show.
  const [flat, square] = [0, 40].map((height) =>
    played((g) => {
      g.beginGradientFill('linear', [0xff0000, 0xff], [1, 1], [0, 255], gradientBox(40, height, 0, 10, 0));
      g.drawRect(0, 0, SIZE, SIZE);
    }),
  ) as [CanvasRenderingContext2D, CanvasRenderingContext2D];
  assertSame(flat, square, 'a ramp');
});

test('a line is painted even if the width of its gradient is not a number', () => {
  for (const type of ['linear', 'radial']) {
    const ctx = played((g) => {
      g.lineStyle(20);
      // `createGradient` falls back to the identity matrix here, as canvases throw an error for
      // coordinates that aren't finite. Both colours are red because it doesn't matter where the
      // gradient ends up, only that the line is painted.
      g.lineGradientStyle(type, [0xff0000, 0xff0000], [1, 1], [0, 255], gradientBox(Number.NaN, 20, 0, 0, 0));
      g.lineTo(SIZE, 0);
    });
    assert.deepEqual(pixel(ctx, 30, 5), red, type);
  }
});

test('nothing is painted beside a bitmap that is not repeated', () => {
  const { createPattern } = CanvasRenderingContext2D.prototype;
  // acts like Firefox, which repeats the outermost pixels beside the bitmap
  CanvasRenderingContext2D.prototype.createPattern = function (image, repetition) {
    const { width, height } = image as HTMLCanvasElement;
    const wide = canvas(width + SIZE, height);
    wide.drawImage(image as HTMLCanvasElement, 0, 0);
    // Stretches the last column of the image over the space to its right. If the renderer has
    // added its transparent border, that column is transparent and nothing shows. `patternOf`
    // caches patterns by bitmap, so `picture` mustn't be painted unrepeated before this test, or
    // the replacement might not be called for it.
    wide.drawImage(image as HTMLCanvasElement, width - 1, 0, 1, height, width, 0, SIZE, height);
    return createPattern.call(this, wide.canvas, repetition);
  };
  const ctx = played((g) => {
    g.beginBitmapFill(picture, new Matrix(1, 0, 0, 1, 10, 0), false);
    g.drawRect(0, 0, 50, 8);
    g.endFill();
    g.lineStyle(8, 0, 1, false, 'normal', 'none');
    g.lineBitmapStyle(picture, new Matrix(1, 0, 0, 1, 10, 20), false);
    g.moveTo(0, 24);
    g.lineTo(50, 24);
  });
  // The prototype is shared by all contexts, so the original method has to be back before another
  // test paints a pattern.
  CanvasRenderingContext2D.prototype.createPattern = createPattern;
  // Row 0 belongs to the fill and row 20 to the line, which is 8 wide around y = 24. The bitmap is
  // shifted by 10 and covers the columns 10 to 17, so 9 and 18 are its direct neighbours.
  for (const y of [0, 20])
    assert.deepEqual(
      [9, 10, 17, 18].map((x) => pixel(ctx, x, y).join()),
      ['0,0,0,0', '255,0,0,255', '0,255,0,255', '0,0,0,0'],
    );
});

test('lines lie above their own fill and below the next one, and are at least a pixel wide', () => {
  const ctx = played((g) => {
    g.beginFill(0xff0000);
    g.lineStyle(10, 0xff00);
    g.drawRect(10, 10, 20, 20);
    g.beginFill(0xff);
    g.lineStyle();
    g.drawRect(20, 20, 30, 30);
    g.endFill();
    g.lineStyle(0);
    g.moveTo(0, 55.5);
    g.lineTo(60, 55.5);
  });
  // The green line covers 5 pixels on both sides of its rectangle. So (18, 18) shows the red fill,
  // (12, 20) the line above it, and (28, 28) the blue fill that was begun later. The line of width
  // 0 at y = 55.5 fills row 55 and leaves row 56 empty.
  const seen = [pixel(ctx, 18, 18), pixel(ctx, 12, 20), pixel(ctx, 28, 28), pixel(ctx, 40, 55), pixel(ctx, 40, 56)];
  assert.deepEqual(seen, [
    [255, 0, 0, 255],
    [0, 255, 0, 255],
    [0, 0, 255, 255],
    [0, 0, 0, 255],
    [0, 0, 0, 0],
  ]);
  const fine = played(
    (g) => {
      g.lineStyle(0);
      g.moveTo(0, 5.25);
      g.lineTo(30, 5.25);
    },
    { matrix: new Matrix(2, 0, 0, 2) },
  );
  // The line lies at 5.25 · 2 = 10.5 and must fill row 10 alone. If its minimum width of one pixel
  // were scaled as well, it would reach from 9.5 to 11.5 and touch row 11.
  assert.deepEqual([pixel(fine, 20, 10)[3], pixel(fine, 20, 11)[3]], [255, 0]);
  const dot = played((g) => {
    g.lineStyle(10);
    g.moveTo(30, 30);
    g.lineTo(30, 30);
    g.moveTo(50, 30);
  });
  // A line back to its own starting point gives a round dot with a radius of 5, while a `moveTo`
  // without a following line paints nothing.
  assert.deepEqual([pixel(dot, 27, 32)[3], pixel(dot, 36, 30)[3], pixel(dot, 50, 30)[3]], [255, 0, 0]);
});

test('a line style stays valid for several fills, also if these touch', () => {
  const pie = (g: Graphics) => {
    // The style is set once, before the first of four triangles that meet in the centre. Each
    // outer side must still get its line after the earlier fills have ended, and no enlarged
    // neighbour may cover it.
    g.lineStyle(6, 0xff);
    for (const [x, y, toX, toY] of [
      [5, 5, 55, 5],
      [55, 5, 55, 55],
      [55, 55, 5, 55],
      [5, 55, 5, 5],
    ] as const) {
      g.beginFill(0xff0000);
      g.moveTo(30, 30);
      g.lineTo(x, y);
      g.lineTo(toX, toY);
      g.lineTo(30, 30);
      g.endFill();
    }
  };
  const ctx = played(pie, { gluing: true });
  const sides = [pixel(ctx, 30, 5), pixel(ctx, 55, 30), pixel(ctx, 30, 55), pixel(ctx, 5, 30)];
  assert.deepEqual(sides, Array(4).fill([0, 0, 255, 255]));

  const sharpLines = played((g) => {
    g.lineStyle(20);
    g.lineBitmapStyle(picture, new Matrix(5, 0, 0, 5), true, false);
    g.beginBitmapFill(picture, null, true, true);
    g.drawRect(10, 10, 40, 40);
  });
  // The picture is enlarged five times, so red changes to green at x = 4 · 5 = 20. Pure colours on
  // both sides show that the line stays unsmoothed although the fill that begins after it is
  // smoothed.
  assert.deepEqual([pixel(sharpLines, 19, 5), pixel(sharpLines, 20, 5)], [red, green]);
});

test('if a fill ends before its outline is closed, the line closes it', () => {
  // Tells what is visible at two points of the outline: (10, 20) on the left side, which `open`
  // leaves out, and (30, 50) on the bottom side, which it draws. Blue means the line, red alone
  // the fill, and an empty string neither.
  const line = (draw: Draw<Graphics>) => {
    const ctx = played((g) => {
      g.lineStyle(4, 0xff);
      g.beginFill(0xff0000);
      draw(g);
    });
    return [pixel(ctx, 10, 20), pixel(ctx, 30, 50)].map(([red, , blue]) => (blue ? 'line' : red ? 'fill' : ''));
  };
  const open = (g: Graphics) => {
    g.moveTo(10, 10);
    g.lineTo(50, 10);
    g.lineTo(50, 50);
    g.lineTo(10, 50);
  };
  // The closing line is drawn with the style that is valid when the outline gets closed. If the
  // style is removed first, or if the fill hasn't ended yet, the left side shows just the fill.
  const cases: [string, Draw<Graphics>, string[]][] = [
    ['endFill', (g) => g.endFill(), ['line', 'line']],
    ['another fill', (g) => g.beginFill(0), ['line', 'line']],
    ['moveTo', (g) => g.moveTo(0, 0), ['line', 'line']],
    ['another line', (g) => [g.lineStyle(4, 0xff), g.endFill()], ['line', 'line']],
    ['no line', (g) => [g.lineStyle(), g.endFill()], ['fill', 'line']],
    ['nothing yet', () => {}, ['fill', 'line']],
  ];
  for (const [name, end, expected] of cases)
    assert.deepEqual(
      line((g) => {
        open(g);
        end(g);
      }),
      expected,
      name,
    );
  const cut = (draw: Draw<Graphics>) =>
    line((g) => {
      g.moveTo(10, 5);
      draw(g);
      g.endFill();
    })[0];
  // The curve ends at (10, 55), so the closing line runs up along x = 10 through the tested point.
  // A single straight line encloses nothing, and a way back along y = 5 wouldn't come near that
  // point.
  assert.deepEqual([cut((g) => g.curveTo(90, 30, 10, 55)), cut((g) => g.lineTo(50, 5))], ['line', '']);
});

test('nearly transparent fills are left out, but a mask shows all fills in black', () => {
  const draw = (g: Graphics) => {
    g.beginFill(0xff0000, 0.004);
    g.drawRect(0, 0, 10, 10);
    g.beginGradientFill('linear', [1, 2], [0, 0.004], [0, 255]);
    g.drawRect(10, 0, 10, 10);
    g.beginFill(0xff0000, 0.5);
    g.lineStyle(4);
    g.drawRect(20, 0, 10, 10);
  };
  // The first three points lie inside the three fills. The last one is just outside the third
  // fill, on its line, so it becomes empty in a mask, where lines are left out.
  const alphas = (ctx: CanvasRenderingContext2D) => [5, 15, 25, 30].map((x) => pixel(ctx, x, 5)[3]);
  assert.deepEqual(alphas(played(draw)), [0, 0, 128, 255]);
  assert.deepEqual(alphas(played(draw, { asMask: true })), [255, 255, 255, 0]);
});

test('no background shows between fills that touch', () => {
  const two =
    (x: number, gap: number, alpha = 1) =>
    (g: Graphics) => {
      for (const left of [x - 20, x + gap]) {
        g.beginFill(0xff0000, alpha);
        g.drawRect(left, 10, 20, 20);
      }
    };
  // Reads the alpha of the pixel that the common edge crosses. At x = 30.5, two opaque fills each
  // cover half of it, which gives 1 - 0.5 · 0.5 = 0.75, or about 191.
  const seam = (draw: Draw<Graphics>, options?: Options) => pixel(played(draw, options), 30, 20)[3]!;
  assert.ok(seam(two(30.5, 0)) < 200, 'without gluing, the background shows');
  // The second fill starts at 30.5 and is extended by 0.8 to 29.7, so it covers pixel 30
  // completely. `stretch` gets there with the scale 1 + 0.8 / 20 = 1.04 and the shift -2.02, which
  // leave the far edge at 50.5.
  assert.ok(seam(two(30.5, 0), { gluing: true }) > 250);
  // A gap of 0.1 is below the limit of 2 · 0.095 = 0.19, so these fills count as touching, and the
  // gap is added to the extension.
  assert.ok(seam(two(30.4, 0.1), { gluing: true }) > 250);
  // The shift puts the edge at 2 · 30.5 - 30.5 = 30.5 again, in the middle of the tested pixel.
  // The overlap is measured in canvas pixels, so it is just 0.4 units of the drawing here.
  const double = { gluing: true, matrix: new Matrix(2, 0, 0, 2, -30.5, 0) };
  assert.ok(seam(two(30.5, 0), double) > 250, 'no background shows under a scaling matrix');
  // a common edge of any shape, which the two fills draw in opposite directions
  const edges: Record<string, (g: Graphics, back: boolean) => void> = {
    // Forwards, the edge runs from (12, 50) to (47, 5), and `back` reverses it. The cubic curve
    // has to swap its control points for this, or the two edges wouldn't coincide.
    line: (g, back) => (back ? g.lineTo(12, 50) : g.lineTo(47, 5)),
    curve: (g, back) => (back ? g.curveTo(25, 25, 12, 50) : g.curveTo(25, 25, 47, 5)),
    'cubic curve': (g, back) => (back ? g.cubicCurveTo(10, 10, 50, 50, 12, 50) : g.cubicCurveTo(50, 50, 10, 10, 47, 5)),
  };
  const photo = new BitmapData(8, 8, false).__fromElement(pictureCanvas.canvas);
  const paints: Record<string, Draw<Graphics>> = {
    gradient: (g) =>
      g.beginGradientFill('linear', [0xff0000, 0x800000], [1, 1], [0, 255], gradientBox(60, 60, 0, 0, 0)),
    photo: (g) => g.beginBitmapFill(photo, new Matrix(1.5, 0.5, -0.5, 1.5, 3, 4), true, true),
  };
  const cases = Object.entries(edges).flatMap(([edge, go]) =>
    Object.entries(paints).map(([paint, begin]) => ({ name: `${edge}, ${paint}`, go, begin })),
  );
  for (const { name, go, begin } of cases) {
    // The bounds of the two halves overlap instead of touching side by side, so `glue` returns no
    // stretch for them. The slanted edge has to be hidden by extending the first half under the
    // second one.
    const halves = (g: Graphics) => {
      begin(g);
      g.moveTo(12, 50);
      go(g, false);
      g.lineTo(0, 0);
      g.beginFill(0xff);
      g.moveTo(47, 5);
      go(g, true);
      g.lineTo(60, 60);
    };
    /** Returns the lowest alpha around the middle of the common edge. */
    const faintest = (gluing: boolean) => {
      const { data } = played(halves, { gluing }).getImageData(18, 22, 16, 10);
      return Math.min(...data.filter((_, i) => i % 4 === 3));
    };
    // The check without gluing proves that the background really shines through in this scene.
    // Otherwise the second check would pass without testing anything.
    assert.ok(faintest(false) < 200 && faintest(true) > 245, `${name}: ${faintest(false)}, ${faintest(true)}`);
  }
  const disc = (g: Graphics) => {
    const at = (i: number) =>
      [30.3 + 25 * Math.cos((i * Math.PI) / 6), 30.2 + 25 * Math.sin((i * Math.PI) / 6)] as const;
    for (let i = 0; i < 12; i++) {
      g.beginFill(0xff0000);
      g.moveTo(30.3, 30.2);
      g.lineTo(...at(i));
      g.lineTo(...at(i + 1));
      g.lineTo(30.3, 30.2);
    }
  };
  for (const scale of [1, 0.5]) {
    const ctx = played(disc, { gluing: true, matrix: new Matrix(scale, 0, 0, scale) });
    // This square lies well inside the disc, so its alphas depend on the seams between the sectors
    // and their common centre, not on the outer edge.
    const inside = ctx.getImageData(16 * scale, 16 * scale, 28 * scale, 28 * scale).data;
    assert.ok(Math.min(...inside.filter((_, i) => i % 4 === 3)) > 250, `a disc of twelve sectors, ${scale}`);
  }
  // a fill isn't extended because of a later one on top of it, whatever the directions in which they are drawn
  for (const back of [false, true]) {
    const shaded = (g: Graphics) => {
      g.beginFill(0xff0000);
      g.moveTo(10, 10);
      g.lineTo(50, 30);
      g.lineTo(10, 50);
      g.lineTo(10, 10);
      g.beginFill(0x800000);
      // The darker triangle lies inside the red one and shares its edge from (10, 10) to (50, 30).
      // Both are on the same side of that edge, so an extended red fill would stick out beyond it.
      g.moveTo(back ? 10 : 50, back ? 10 : 30);
      g.lineTo(back ? 50 : 10, back ? 30 : 10);
      g.lineTo(30, 30);
    };
    assertSame(played(shaded, { gluing: true }), played(shaded), 'a shade');
  }
  // if one of two adjacent fills is very thin, the other one must not become visible beyond it
  const rim = (g: Graphics) => {
    g.beginFill(0xff);
    g.moveTo(30, 50);
    g.lineTo(10, 10);
    g.lineTo(10.5, 10);
    g.lineTo(30.5, 50);
    g.lineTo(30, 50);
  };
  const body = (g: Graphics) => {
    g.beginFill(0xff0000);
    g.moveTo(10, 10);
    g.lineTo(30, 50);
    g.lineTo(10, 50);
    g.lineTo(10, 10);
  };
  for (const [first, second] of [
    [rim, body],
    [body, rim],
  ] as const) {
    const rimmed = (g: Graphics) => {
      first(g);
      second(g);
    };
    // In this row, the rim ends at about x = 20.75 and the body at 20.25. Pixel 21 lies just
    // beyond both, so a body extended by more than the width of the rim would show up here.
    const beside = pixel(played(rimmed, { gluing: true }), 21, 30)[3]!;
    assert.ok(beside < 40, `beside a rim: ${beside}`);
  }
  // fills with a gap between them aren't changed
  const apart = two(30, 0.5);
  assertSame(played(apart, { gluing: true }), played(apart), 'a gap');
});

test('rendering restores the state of the context', () => {
  const ctx = canvas(SIZE, SIZE);
  ctx.setTransform(2, 0, 0, 2, 3, 4);
  ctx.fillStyle = '#123456';
  const g = new Graphics();
  g.beginFill(1, 0.5);
  g.drawRect(0, 0, 5, 5);
  CanvasRenderer.renderGraphics(ctx, g.__drawing, new Matrix(), false, true);
  CanvasRenderer.renderImage(ctx, pictureCanvas.canvas);
  assert.deepEqual([ctx.getTransform().a, ctx.fillStyle, ctx.globalAlpha], [2, '#123456', 1]);
  // The image is painted under the transform of the context. The centre of this pixel maps to
  // ((4.5 - 3) / 2, (5.5 - 4) / 2) = (0.75, 0.75), in the red quarter.
  assert.deepEqual(pixel(ctx, 4, 5), [255, 0, 0, 255]);
});

test('`covers` returns true for the pixels that a drawing paints', () => {
  const g = new Graphics();
  g.beginFill(0xff0000, 0.5);
  g.drawCircle(12, 12, 8);
  g.beginFill(0, 0); // invisible, except in a mask
  g.drawCircle(18, 14, 8);
  g.endFill();
  g.lineStyle(1.5, 0xff);
  g.moveTo(2, 24);
  g.lineTo(27, 20);
  // The points are in canvas pixels, and the matrix maps them back by (x - 1) / 2 and (y + 3) / 2.
  // They become (12, 12) in the visible circle, (24.5, 14) in the invisible one alone, (14.5, 22)
  // on the line and (24.5, 26.5) beside everything. In a mask, the invisible circle counts and the
  // line doesn't.
  const covered = (asMask: boolean) =>
    [
      [25, 21],
      [50, 25],
      [30, 41],
      [50, 50],
    ].map(([x = 0, y = 0]) => CanvasRenderer.covers(g.__drawing, new Matrix(2, 0, 0, 2, 1, -3), x, y, asMask));
  assert.deepEqual(covered(false), [true, false, true, false]);
  assert.deepEqual(covered(true), [true, true, false, false]);
});
