/*
 * Checks what the rasters of `getRaster` paint and where they are hit. `shown` records a drawing,
 * makes its raster in a given rendering mode, paints that into a bitmap of 80 × 80 pixels and
 * returns the pixels. The tests then compare the modes 'auto' and 'quality' by averaged blocks, or
 * look at single pixels whose expected values follow from the geometry. The last test paints
 * nothing itself and calls `hitTest` on the rasters.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { startContext } from '../../../../../tools/testing/renderer';
import { BitmapData } from '../../../display/BitmapData';
import { Graphics } from '../../../display/Graphics';
import { Matrix } from '../../../geom/Matrix';
import { Rectangle } from '../../../geom/Rectangle';
import { BitmapStore } from '../../bitmap/BitmapStore';
import type { DisplayObjectInternal } from '../../display/DisplayObjectInternal';
import { getRaster } from '../../display/graphicsRaster';

const SIZE = 80;
startContext();
const picture = new BitmapData(16, 16, false);
// Sixteen squares of 4 × 4 pixels, each in its own colour, so that a shifted or mirrored picture
// shows up in a comparison. Square 5 lies at (4, 4) and has the colour 0x50af50.
for (let i = 0; i < 16; i++)
  picture.fillRect(new Rectangle((i & 3) * 4, (i >> 2) * 4, 4, 4), (i << 20) | ((255 - i * 16) << 8) | ((i % 4) * 80));

/** Draws a large gradient from top to bottom. `faintest`: the alpha at the top. */
function sky(g: Graphics, faintest: number): void {
  const down = new Matrix();
  // The gradient runs from y = -250 to y = 50. The stop at 213 therefore lies near y = 0.6 and the
  // one at 226 near y = 16: above the first the alpha is `faintest`, and from there it rises to 1.
  down.createGradientBox(300, 300, Math.PI / 2, 0, -250);
  g.beginGradientFill(
    'linear',
    [0xff, 0x204060, 0xffcc66, 0x802010],
    [faintest, faintest, 1, 0.8],
    [0, 213, 226, 255],
    down,
  );
  g.drawRect(-270, -250, 300, 280);
}

const moving = { __isScrolled: () => true };
/** Draws with `draw` and shows the result in an object. `simplified`: true if it wasn't rasterised. */
function shown(draw: (g: Graphics) => void, mode: string, matrix = new Matrix(), more: object = {}) {
  const object = { ...moving, ...more };
  const g = new Graphics();
  g.renderingMode = mode;
  draw(g);
  const raster = getRaster(g, object as DisplayObjectInternal, matrix, null);
  const target = new BitmapStore(SIZE, SIZE);
  target.__paint((ctx) => raster?.draw(object as DisplayObjectInternal, ctx, matrix, false));
  return { simplified: raster?._simplified, pixels: target.__getPixels() };
}

/**
 * Returns the average values of blocks of 4 × 4 pixels. Only rasters have soft edges, which makes no difference there.
 */
function blocks(pixels: Uint8Array): number[] {
  const sums = Array<number>((SIZE / 4) ** 2 * 4).fill(0);
  pixels.forEach((value, i) => {
    const [x, y] = [(i >> 2) % SIZE, Math.floor(i / 4 / SIZE)];
    // The value with the index 1302 belongs to channel 2 of the pixel (5, 4), hence to block 21,
    // and is added to `sums[86]`. Each block has 16 pixels, so adding sixteenths gives the
    // average.
    const block = (y >> 2) * (SIZE / 4) + (x >> 2);
    sums[4 * block + (i & 3)] = sums[4 * block + (i & 3)]! + value / 16;
  });
  return sums;
}

test('a drawing looks the same as quads and as a raster', () => {
  const simple: Record<string, (g: Graphics) => void> = {
    rectangles: (g) => {
      g.beginFill(0xff336699, 0.5);
      g.drawRect(1, 2, 10, 8);
      // Touches the first rectangle at x = 11. As both are half transparent, a gap or an overlap
      // would change the colour there.
      g.drawRect(11, 2, 10, 8);
      g.beginFill(0xff0000);
      // The negative size makes the rectangle extend left and up from its start, over x from 10 to
      // 20 and y from 15 to 20.
      g.drawRect(20, 20, -10, -5);
    },
    outlines: (g) => {
      g.beginFill(0xff00);
      g.lineStyle(2, 0xff);
      g.drawRect(5, 5, 10, 10);
      g.drawRect(15, 5, 10, 20);
    },
    lines: (g) => {
      g.lineStyle(3, 0xff0000);
      g.moveTo(5, 5);
      g.lineTo(20, 15);
      g.lineTo(5, 25);
      g.lineStyle(1);
      g.lineTo(30, 25);
    },
    'fine lines': (g) => {
      for (const [i, thickness] of [0, 0.25, 0.75].entries()) {
        g.lineStyle(thickness);
        // With the matrix used below, y = 5.25 becomes 15.5, the middle of a pixel row. The three
        // thicknesses become 0, 0.5 and 1.5 pixels.
        g.moveTo(5, 5.25 + 5 * i);
        g.lineTo(30, 5.25 + 5 * i);
      }
    },
    'a large gradient': (g) => sky(g, 0.3),
    'a fitting bitmap': (g) => {
      g.beginBitmapFill(picture, new Matrix(1, 0, 0, 1, 4, 6), false);
      g.drawRect(4, 6, 16, 16);
    },
    'a clipped bitmap': (g) => {
      // The picture is mirrored and twice as wide: it covers x from 2 to 34 and y from 6 to 22.
      // The rectangle goes down to y = 40, so the edge pixels of the picture have to fill the
      // rest.
      g.beginBitmapFill(picture, new Matrix(-2, 0, 0, 1, 34, 6), false);
      g.drawRect(10, 10, 16, 30);
    },
    'a repeated bitmap': (g) => {
      // Copies of the picture meet at 19 and 35 in both directions, so the rectangle contains
      // several seams.
      g.beginBitmapFill(picture, new Matrix(1, 0, 0, 1, 3, 3));
      g.drawRect(4, 6, 32, 30);
    },
  };
  for (const [name, draw] of Object.entries(simple)) {
    const matrix = new Matrix(2, 0, 0, 2, 3, 5);
    const [quads, raster] = [shown(draw, 'auto', matrix), shown(draw, 'quality', matrix)];
    assert.deepEqual([quads.simplified, raster.simplified], [true, false], name);
    const [actual, expected] = [blocks(quads.pixels), blocks(raster.pixels)];
    const difference = Math.max(...actual.map((v, i) => Math.abs(v - expected[i]!)));
    // Two empty pictures would also be equal, so at least one expected value must differ from
    // zero. The tolerance of 40 out of 255 leaves room for soft edges.
    assert.ok(expected.some((v) => v) && difference < 40, `${name}: ${difference}`);
  }
});

test('the lines of a squeezed drawing neither vanish nor look too thick', () => {
  const frame = (g: Graphics) => {
    g.lineStyle(2);
    g.drawRect(0, 0, 50, 400);
  };
  for (const mode of ['auto', 'quality'])
    for (const turned of [false, true]) {
      // Both matrices shrink the height of 400 to 40 pixels and keep the width of 50. The second
      // also swaps the axes, so that the squeezed lines run down the canvas instead of across.
      const matrix = turned ? new Matrix(0, 1, 0.1, 0, 10, 10) : new Matrix(1, 0, 0, 0.1, 10, 10);
      const { pixels } = shown(frame, mode, matrix);
      /** Returns the sum of the alphas (0 to 1) in column 30 of the canvas (`down`) or in row 30. */
      const ink = (down: boolean) => {
        let sum = 0;
        for (let i = 0; i < SIZE; i++) sum += pixels[4 * (down ? i * SIZE + 30 : 30 * SIZE + i) + 3]!;
        return Math.round(sum / 255);
      };
      // The first count crosses the two lines that the matrix squeezes to 0.2 pixels; they must
      // still show as one pixel each. The second crosses the two that keep their thickness of 2
      // pixels, which makes 4.
      assert.deepEqual([ink(!turned), ink(turned)], [2, 4], `${mode} ${turned}`);
    }
});

test('drawings that quads can not show are rasterised', () => {
  const filled = (draw: (g: Graphics) => void) => (g: Graphics) => {
    g.beginFill(1);
    draw(g);
  };
  const complex: Record<string, (g: Graphics) => void> = {
    'a round corner': filled((g) => g.drawRoundRect(0, 0, 20, 20, 5)),
    'a gradient': (g) => {
      g.beginGradientFill('linear', [1], [1], [1]);
      g.drawRect(0, 0, 9, 9);
    },
    'a slanted gradient': (g) => {
      g.beginGradientFill('linear', [0, 0xff], [1, 1], [0, 255], new Matrix(1, 0.1, -0.1, 1));
      g.drawRect(0, 0, 999, 999);
    },
    'a triangle': filled((g) => {
      g.lineTo(9, 0);
      g.lineTo(9, 9);
      g.lineTo(0, 0);
    }),
    'a box with a fold': filled((g) => {
      // All edges are parallel to the axes and the path returns to its start, but it runs back
      // over itself and encloses no area. Looking at the directions of the edges isn't enough to
      // recognise a rectangle.
      for (const [x, y] of [
        [9, 0],
        [9, 9],
        [9, 0],
        [0, 0],
      ] as const)
        g.lineTo(x, y);
    }),
    'a hole': filled((g) => {
      g.drawRect(0, 0, 20, 20);
      g.drawRect(30, 0, 20, 20);
      // Lies inside the first rectangle of the same fill and so cuts a hole into it, while the
      // second rectangle stands apart.
      g.drawRect(5, 5, 5, 5);
    }),
    'sharp corners': (g) => {
      g.lineStyle(5, 0, 1, false, 'normal', null, 'miter');
      g.drawRect(0, 0, 9, 9);
    },
    'a faint line': (g) => {
      g.lineStyle(5, 0, 0.5);
      g.drawRect(0, 0, 9, 9);
    },
    'a turned bitmap': (g) => {
      g.beginBitmapFill(picture, new Matrix(1, 1, -1, 1), false);
      g.drawRect(0, 0, 9, 9);
    },
  };
  for (const [name, draw] of Object.entries(complex)) assert.equal(shown(draw, 'auto').simplified, false, name);
  const asMask = new Graphics();
  asMask.lineStyle(5, 0, 0.5);
  asMask.beginFill(0xff0000, 0);
  asMask.drawRect(0, 0, 9, 9);
  const mask = getRaster(asMask, {} as DisplayObjectInternal, new Matrix(), null, true);
  const [part] = mask?._parts ?? [];
  // In a mask, invisible and faint paint counts as opaque. The clear red fill and the
  // half-transparent line therefore share one part, with an alpha multiplier of 1 and the colour
  // 0.
  assert.deepEqual(
    [mask?._parts.length, part?.colorTransform?.alphaMultiplier, part?.colorTransform?.color],
    [1, 1, 0],
  );
});

test('a raster has room for curves, pointed corners and lines that become thicker', () => {
  const growing = (g: Graphics) => {
    g.lineStyle(1);
    g.moveTo(10, 30);
    g.lineTo(40, 30);
    g.lineStyle(30);
    g.lineTo(40, 50);
    g.lineTo(60, 55);
  };
  // The thick line starts at (40, 30), and its round end has a radius of 15, so it reaches up to y
  // = 15. The thin line before it would need no room above y = 29.5.
  assert.equal(shown(growing, 'quality').pixels[4 * (17 * SIZE + 40) + 3], 255);
  const roof = (g: Graphics) => {
    g.lineStyle(10, 0, 1, false, 'normal', null, 'miter');
    g.moveTo(20, 60);
    g.lineTo(40, 20);
    g.lineTo(60, 60);
  };
  const tip = shown(roof, 'auto').pixels;
  // The sides meet at a sharp angle, which puts the tip about 11.2 pixels above the corner, near y
  // = 8.8. A round corner would end at y = 15 and leave row 11 empty.
  assert.deepEqual(
    [7, 11].map((y) => tip[4 * (y * SIZE + 40) + 3]),
    [0, 255],
  );
  const hill = (g: Graphics) => {
    g.beginFill(0);
    g.moveTo(0, 0);
    g.cubicCurveTo(0, 10, 10, 10, 10, 0); // reaches down to y = 7.5
  };
  const { pixels } = shown(hill, 'auto', new Matrix(8, 0, 0, 8));
  // Column 40 is the lowest point of the curve, at x = 5. Its depth of 7.5 becomes 60 pixels, so
  // row 60 is the first that must stay empty.
  const alphas = [57, 58, 60].map((y) => pixels[4 * (y * SIZE + 40) + 3]);
  assert.deepEqual(alphas, [255, 255, 0]);
});

test('a nine-slice grid keeps the size of the corners', () => {
  const button = (g: Graphics) => {
    g.beginFill(0xff0000);
    g.drawRoundRect(0, 0, 20, 20, 12);
    g.beginFill(0xff);
    g.drawRect(6, 6, 8, 8);
  };
  const under = (a: number, d: number) => {
    const matrix = new Matrix(a, 0, 0, d, 2, 2);
    const object = { _scale9Grid: new Rectangle(6, 6, 8, 8), __transform: { _matrix: matrix } };
    const { pixels } = shown(button, 'auto', matrix, object);
    // Joins red, blue and alpha, each rounded to 0 or 1: '101' is opaque red, '011' opaque blue
    // and '000' empty.
    return (x: number, y: number) => [0, 2, 3].map((c) => Math.round(pixels[4 * (y * SIZE + x) + c]! / 255)).join('');
  };
  const wide = under(3, 2);
  // The button covers x from 2 to 62 and y from 2 to 42, and its borders stay 6 pixels wide. The
  // blue middle thus starts at (8, 8); with plain scaling, (9, 9) would still be red.
  assert.deepEqual(
    [wide(2, 2), wide(4, 7), wide(7, 7), wide(9, 9), wide(54, 34), wide(57, 20), wide(61, 41)],
    ['000', '101', '101', '011', '011', '101', '000'],
  );
  const tight = under(0.5, 1);
  // The button is only 10 pixels wide, less than the 6 + 6 of its borders, so no blue is left in
  // the middle row.
  assert.deepEqual(
    [tight(3, 12), tight(7, 12), tight(10, 12), tight(12, 12)],
    ['101', '101', '101', '000'],
    'the corners shrink if there is no room for them',
  );
});

test('a drawing is hit where it paints or has an invisible fill, also while it is rotated', () => {
  const g = new Graphics();
  g.beginFill(1);
  g.drawEllipse(0, 0, 40, 20);
  const raster = getRaster(g, moving as DisplayObjectInternal, new Matrix(2, 0, 0, 2), null);
  const turned = new Matrix(0, 2, -2, 0, 50, 10); // rotated by 90°: extends from 10 to 50 across and from 10 to 90 down
  const hits = [
    [30, 50],
    [30, 12],
    [12, 12],
    [30, 92],
  ].map(([x, y]) => raster?.hitTest(x!, y!, turned));
  // Going back through `turned`, the points are (20, 10), (1, 10), (1, 19) and (41, 10) in the
  // ellipse's own space: the centre, just inside the left tip, an empty corner of the box, and
  // outside.
  assert.deepEqual(hits, [true, true, false, false]);

  const area = new Graphics(); // an invisible fill, which serves as a hit area
  area.beginFill(0, 0);
  area.drawCircle(20, 20, 10);
  const unseen = getRaster(area, moving as DisplayObjectInternal, new Matrix(), null);
  // The bitmap is transparent everywhere, so a hit can come only from the drawing passed along.
  // The point (11, 11) is in the circle's box but 12.7 from its centre, beyond the radius of 10.
  assert.deepEqual(
    [20, 11, 9].map((x) => unseen?.hitTest(x, x, new Matrix(), area.__drawing)),
    [true, false, false],
  );

  const lines = new Graphics();
  lines.lineStyle(6);
  lines.lineTo(20, 0);
  lines.lineTo(20, 20);
  const strokes = getRaster(lines, moving as DisplayObjectInternal, new Matrix(), null);
  const onLine = [
    [-2, 0],
    [10, 5],
    [44, 20],
    [30, 20],
    [40, 47],
  ].map(([x, y]) => strokes?.hitTest(x!, y!, new Matrix(2, 0, 0, 2), lines.__drawing));
  // At twice the scale the line reaches 6 pixels to each side. The first point is in the round
  // start, the next two are 5 and 4 pixels away, and the last two miss by being 10 and 7 away.
  assert.deepEqual([strokes?._simplified, ...onLine], [true, true, true, true, false, false]);

  const fading = new Graphics();
  sky(fading, 0);
  const strip = getRaster(fading, moving as DisplayObjectInternal, new Matrix(), null);
  const isHit = (y: number) => strip?.hitTest(9, y, new Matrix(), fading.__drawing);
  // All three points are tested against a plain rectangle that ends at y = 30. At y = -5 the point
  // is inside it, but the gradient is still fully transparent there.
  assert.deepEqual([strip?._simplified, isHit(20), isHit(-5), isHit(31)], [true, true, false, false]);
});
