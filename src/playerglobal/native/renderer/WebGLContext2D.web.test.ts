/*
 * Draws small scenes with a real WebGL context and compares the pixels that are read back, the
 * batch counters or the recorded WebGL calls with values worked out by hand. Tests take a shared
 * context from `contextOf`, draw into a `Picture` or onto the screen, and read the result with
 * `pixel` or `onScreen`. A picture has to be seen for some frames before it is drawn from the
 * atlas, so several tests run warm-up frames, or call `atlas.add`, before they count. The shared
 * contexts, `current` and `debugFlags` live on from test to test, so whatever a test changes there
 * has to be reset.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callsOf, testOnBothVersions } from '../../../../tools/testing/gl';
import { BitmapData } from '../../display/BitmapData';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { current, debugFlags } from '../now';
import { BlendMode } from './BlendMode';
import { onDebugKey } from './debugViews';
import { WebGLContext2D } from './WebGLContext2D';

/**
 * Fill colours are written as 0xAARRGGBB, while the `Color` lists below hold the bytes in the
 * order in which they are read back: red, green, blue, alpha, with the colours premultiplied.
 */
const RED = 0xffff0000;
const GREEN = 0xff00ff00;
const BLUE = 0xff0000ff;
const SIZE = 64;
type Color = readonly number[];
const red: Color = [255, 0, 0, 255];
const green: Color = [0, 255, 0, 255];
const blue: Color = [0, 0, 255, 255];
const none: Color = [0, 0, 0, 0];

/**
 * The version serves only as the key here; the constructor is not told about it.
 */
const contexts = new Map<number, WebGLContext2D>();
/** Returns the context for a version of WebGL. Contexts are reused, because creating them takes most of the time. */
function contextOf(version: 1 | 2): WebGLContext2D {
  const ctx = contexts.get(version) ?? new WebGLContext2D(document.createElement('canvas'));
  contexts.set(version, ctx);
  ctx.configureBackBuffer(SIZE, SIZE);
  ctx.atlas.level = 1;
  current.frame++;
  // An earlier test can leave a matrix behind: the one about `restore` ends with a scale of 2 and
  // an offset of 10.
  ctx.resetTransform();
  current.ctx = ctx;
  return ctx;
}
/**
 * A bitmap that is transparent and empty by default, and whose drawn content can be checked. A
 * call of `pixel` reads the whole texture back, so loops over many places are slow.
 */
class Picture extends BitmapData {
  constructor(width: number, height: number, transparent = true, fillColor = 0) {
    super(width, height, transparent, fillColor);
  }
  /** Returns the pixels, which are read back from the texture. */
  pixels(): Uint8Array {
    this.__render((ctx) => ctx.readPixels(this));
    return this.__allocPixels();
  }
  pixel(x: number, y: number): number[] {
    // There are four bytes a pixel, row by row: in a picture 64 wide, pixel (2, 1) starts at byte
    // 4 * (64 + 2) = 264. A place outside gives wrong or no bytes, not an error.
    const at = 4 * (y * this._width + x);
    return Array.from(this.pixels().subarray(at, at + 4));
  }
}
/** Runs `draw` as a frame. Returns the numbers of pictures, of batches, and of pictures drawn outside of batches. */
function inFrame(ctx: WebGLContext2D, draw: () => void): number[] {
  // The frame number has to go up first, because moving a picture into the atlas takes several
  // frames. The counters are read after `batchStop`, when the last batch is finished.
  current.frame++;
  ctx.batchStart();
  draw();
  ctx.batchStop();
  return [ctx.batch.quadsDrawn, ctx.batch.batchesDrawn, ctx.batch.singlesDrawn];
}
/** Returns the colours of the screen at these places. */
function onScreen(ctx: WebGLContext2D, ...places: [x: number, y: number][]): number[][] {
  // The screen is copied once for the whole list of places. `pixels` would not do here, as it
  // reads the texture of the bitmap itself, not the screen.
  const copy = new Picture(SIZE, SIZE);
  ctx.readPixels(copy);
  return places.map(([x, y]) => Array.from(copy.__allocPixels().subarray(4 * (SIZE * y + x), 4 * (SIZE * y + x + 1))));
}
/**
 * Compares channel by channel and allows for rounding. An expected list that is too short fails,
 * since a missing value becomes NaN, but an empty `actual` passes, so the places must lie inside
 * the picture.
 */
const near = (actual: readonly number[], expected: readonly number[], message = '', tolerance = 2) =>
  assert.ok(
    actual.every((v, i) => Math.abs(v - Number(expected[i])) <= tolerance),
    `${message}: ${actual} is not ${expected}`,
  );

testOnBothVersions('pictures with different smoothing and colours share one batch', (version) => {
  const ctx = contextOf(version);
  const target = new Picture(SIZE, SIZE);
  const pictures = [RED, GREEN, BLUE].map((c) => new Picture(2, 2, true, c));
  const half = new ColorTransform(1, 1, 1, 0.5);
  const draw = () => {
    ctx.save().setRenderToBitmapData(target).clear();
    // The 90 pictures form 3 rows of 30, each picture 2 by 2 pixels. Colours repeat every three
    // pictures and smoothing alternates, so neighbours in the batch differ in both.
    for (let i = 0; i < 90; i++) {
      ctx.setTransform(1, 0, 0, 1, (i % 30) * 2, Math.trunc(i / 30) * 2);
      ctx.setColorTransform(i === 89 ? half : new ColorTransform());
      ctx.drawImage(pictures[i % 3]!, i % 2 === 0);
    }
    ctx.restore();
  };
  // The numbers are quads, batches and singles. In the second frame, the 3 copies into the atlas
  // count as quads too, 90 + 3 = 93, and also as the 3 singles. From the third frame on, a single
  // batch is left.
  assert.deepEqual(inFrame(ctx, draw), [90, 0, 90], 'new pictures are drawn one by one');
  assert.deepEqual(inFrame(ctx, draw), [93, 3, 3], 'the second frame copies them into the atlas');
  assert.deepEqual(inFrame(ctx, draw), [90, 1, 0]);
  // Both pixel columns of the first four pictures are checked, so a smoothed picture must not take
  // in colour from its neighbour.
  for (const [x, color] of [red, green, blue, red].entries())
    for (const dx of [0, 1]) assert.deepEqual(target.pixel(2 * x + dx, 1), color);
  // The last picture, i = 89, is blue, in column 29 and row 2, so it covers the pixels from (58,
  // 4) to (59, 5). Half of the alpha gives 128, and premultiplied blue is 128 as well.
  near(target.pixel(59, 5), [0, 0, 128, 128], 'half transparent');

  // after a picture has changed, it is drawn outside of batches at first
  const [first] = pictures as [Picture];
  first.fillRect(first.rect, GREEN);
  const drawFirst = () => ctx.drawImage(first, false);
  // The three frames run in the order of the list: drawn singly, copied into the atlas, then drawn
  // from there. Of the second one only the number of batches is compared, because the copy changes
  // the other counts.
  assert.deepEqual(
    [inFrame(ctx, drawFirst), inFrame(ctx, drawFirst)[1], inFrame(ctx, drawFirst)],
    [[1, 0, 1], 1, [1, 1, 0]],
  );
});

testOnBothVersions('a batch holds 16383 quads', (version) => {
  const ctx = contextOf(version);
  const picture = new Picture(1, 1, true, RED);
  const draw = (count: number) => () => {
    for (let i = 0; i < count; i++) ctx.drawImage(picture, false);
  };
  // Two frames with a single quad bring the picture into the atlas, so that no copying disturbs
  // the counts that follow. The quad after the 16383rd then has to open a second batch.
  inFrame(ctx, draw(1));
  inFrame(ctx, draw(1));
  assert.deepEqual(inFrame(ctx, draw(16383)), [16383, 1, 0]);
  assert.deepEqual(inFrame(ctx, draw(16384)), [16384, 2, 0]);
});

testOnBothVersions('a batch and a single draw give the same pixels', (version) => {
  const ctx = contextOf(version);
  // The four quarters get different colours, with `i & 1` as the column and `i >> 1` as the row. A
  // flipped or shifted picture would therefore show, and the last quarter is half transparent.
  const picture = new Picture(8, 8);
  for (const [i, color] of [RED, GREEN, BLUE, 0x80ffff00].entries())
    picture.fillRect(new Rectangle((i & 1) * 4, (i >> 1) * 4, 4, 4), color);
  // Adding the picture directly saves the warm-up frames: the first frame below can already draw
  // it in a batch.
  assert.ok(ctx.atlas.add(picture, false));
  // The last transform drives red and blue far beyond 255, so both ways of drawing must limit the
  // values alike.
  const colors = {
    plain: new ColorTransform(),
    tinted: new ColorTransform(0.5, 0.25, 1, 0.5, 40, 0, 0, 0),
    'too much': new ColorTransform(100, 1, 1, 1, 0, 0, 300, 0),
  };
  // These are 3 * 2 * 2 = 12 combinations. The region reaches down to y = 42, though the picture
  // is only 8 high, so both ways must also treat the part outside alike.
  for (const [name, color] of Object.entries(colors))
    for (const smoothing of [false, true])
      for (const region of [null, new Rectangle(2, 2, 5, 40)]) {
        const [single, batched] = [0, 1].map((batches) => {
          const target = new Picture(SIZE, SIZE);
          const draw = () => {
            // The matrix turns and enlarges the picture and puts it at a fraction of a pixel, so
            // edges and texture coordinates don't fall on whole pixels.
            ctx.save().setRenderToBitmapData(target).setColorTransform(color).setTransform(3, 1, -1, 3, 20.3, 5.2);
            ctx.drawImage(picture, smoothing, region);
            ctx.restore();
          };
          // The counts prove that the picture went through a batch. Otherwise the test could
          // compare the single draw with itself.
          if (batches) assert.deepEqual(inFrame(ctx, draw), [1, 1, 0]);
          else draw();
          return target.pixels();
        }) as [Uint8Array, Uint8Array];
        // Two empty targets would be equal too, so something has to be visible.
        assert.ok(single.some((v) => v > 0));
        // This counts bytes, not pixels. A difference of up to 3 is accepted as rounding.
        const differing = single.filter((v, i) => Math.abs(v - Number(batched[i])) > 3).length;
        assert.equal(differing, 0, `${name}, smoothing ${smoothing}, region ${region}`);
      }
});

testOnBothVersions('without smoothing, pictures show whole pixel columns and no gap where they touch', (version) => {
  const ctx = contextOf(version);
  const picture = new Picture(10, 10, true, RED);
  // Even columns become green and odd ones stay red, so a column that is doubled or left out
  // changes the pattern.
  for (let x = 0; x < 10; x += 2) picture.fillRect(new Rectangle(x, 0, 1, 10), GREEN);
  assert.ok(ctx.atlas.add(picture, false));
  // Each combination of scale, turn and place is painted twice, in a batch and as single draws.
  // The places go in steps of an eighth of a pixel, which binary fractions hold exactly.
  for (const paint of [(draw: () => void) => inFrame(ctx, draw), (draw: () => void) => draw()])
    for (const scale of [1, 1.003, 2.5])
      for (const turn of [0, 0.2])
        for (let place = 20; place < 21; place += 0.125) {
          const target = new Picture(SIZE, SIZE);
          paint(() => {
            ctx.save().setRenderToBitmapData(target);
            for (let i = 0; i < 9; i++) {
              // The nine copies form a 3 by 3 grid from -15 to 15 around the origin. Scaling and
              // turning follow, and the move to `place` comes last, so the middle of the grid ends
              // up exactly there.
              ctx.setTransform(1, 0, 0, 1, 10 * (i % 3) - 15, 10 * Math.trunc(i / 3) - 15);
              ctx.scale(scale, scale).rotate(turn).translate(place, place);
              ctx.drawImage(picture, false);
            }
            ctx.restore();
          });
          // As one number per pixel, 0 means fully transparent, which makes gaps easy to find.
          const pixels = new Uint32Array(target.pixels().buffer);
          // Takes the 18 by 18 pixels that start at (11, 11). Even when turned by 0.2, the grid
          // covers this square, so an empty pixel in it can only be a gap between copies.
          const inside = Array.from({ length: 18 }, (_, y) => pixels.slice(SIZE * (y + 11) + 11, SIZE * (y + 11) + 29));
          const name = `scale ${scale}, turn ${turn}, at ${place}`;
          assert.ok(!inside.some((row) => row.includes(0)), `${name}: no gap`);
          // The stripes are vertical, so without a turn the rows must be identical, also across
          // the seams between copies. Turned stripes differ from row to row.
          if (!turn) for (const row of inside) assert.deepEqual(row, inside[0], name);
        }
});

testOnBothVersions('without smoothing, a corner near a pixel centre counts as left of it and above', (version) => {
  const ctx = contextOf(version);
  const picture = new Picture(8, 8, true, RED);
  assert.ok(ctx.atlas.add(picture, false));
  for (const paint of [(draw: () => void) => inFrame(ctx, draw), (draw: () => void) => draw()])
    for (const place of [10.48, 10.5, 10.52]) {
      const target = new Picture(SIZE, SIZE);
      paint(() => {
        ctx.save().setRenderToBitmapData(target).setTransform(1, 0, 0, 1, place, place);
        ctx.drawImage(picture, false);
        ctx.restore();
      });
      // For the three places, the 8 pixels from 10 to 17 must be covered, in both directions. At
      // 10.52 the edge lies right of the centre of pixel 10, at 10.5, and yet that pixel is drawn,
      // while pixel 18 stays empty although the other edge is at 18.52.
      const covered = [9, 10, 17, 18].map((at) => [target.pixel(at, 12), target.pixel(12, at)]);
      assert.deepEqual(
        covered,
        [none, red, red, none].map((c) => [c, c]),
        `at ${place}`,
      );
    }
});

testOnBothVersions('without smoothing, an enlarged region shows none of the pixels around it', (version) => {
  const ctx = contextOf(version);
  const picture = new Picture(6, 6, true, GREEN);
  const piece = new Rectangle(2, 2, 2, 2);
  picture.fillRect(piece, RED);
  // The red region grows to 40 by 40 pixels and is tried at 32 offsets within a pixel, because
  // sampling next to its edge depends on the fraction.
  for (let place = 2; place < 3; place += 1 / 32) {
    const target = new Picture(SIZE, SIZE);
    ctx.save().setRenderToBitmapData(target).setTransform(20, 0, 0, 20, place, place);
    ctx.drawImage(picture, false, piece);
    ctx.restore();
    // A set of the whole target catches even one stray pixel: green from around the region would
    // add a third value.
    const colors = new Set(new Uint32Array(target.pixels().buffer));
    assert.deepEqual(colors, new Set([0, 0xff0000ff]), `at ${place}`); // ABGR
  }
});

/** The formulas of the blend modes. `d`: the target's colour, `s`: the picture's colour, 0 to 1, not premultiplied. */
const formulas: Record<string, (d: number, s: number) => number> = {
  MULTIPLY: (d, s) => d * s,
  SCREEN: (d, s) => d + s - d * s,
  LIGHTEN: Math.max,
  DARKEN: Math.min,
  DIFFERENCE: (d, s) => Math.abs(d - s),
  // The same as HARDLIGHT with the two colours swapped. At d = 0.5 both branches give s, so there
  // is no jump.
  OVERLAY: (d, s) => (d <= 0.5 ? 2 * d * s : 1 - 2 * (1 - d) * (1 - s)),
  HARDLIGHT: (d, s) => (s <= 0.5 ? 2 * d * s : 1 - 2 * (1 - d) * (1 - s)),
  // With this formula, the general equation in the test shrinks to a * s + (1 - a) * b * d, the
  // usual drawing of one colour over another.
  NORMAL_1: (_d, s) => s,
};
const straight = (argb: number) => [16, 8, 0].map((shift) => ((argb >>> shift) & 255) / 255);
/**
 * The shift has to be unsigned: with `>>`, an alpha of 0x80 or more would come out negative.
 */
const alphaOf = (argb: number) => (argb >>> 24) / 255;

testOnBothVersions('blend modes follow the compositing formulas', (version) => {
  const ctx = contextOf(version);
  // Draws one picture over a filled target and returns a pixel well inside it. The picture covers
  // about 5 to 9 across and 6 to 9 down, so (7, 8) is free of edge effects.
  const drawn = (mode: number, below: number, above: number, transparent = true) => {
    const target = new Picture(16, 16, transparent, below);
    const picture = new Picture(4, 4, true, above);
    ctx.save().setRenderToBitmapData(target).blendMode(mode).translate(5.3, 6);
    ctx.drawImage(picture, false);
    ctx.restore();
    return target.pixel(7, 8);
  };
  for (const [name, blend] of Object.entries(formulas))
    for (const below of [0xff4080c0, 0x80c08040, 0])
      for (const above of [0xffc04080, 0x8020ff60]) {
        const [a, b] = [alphaOf(above), alphaOf(below)];
        const [s, d] = [straight(above), straight(below)];
        const expected = s.map((v, i) => {
          const u = Number(d[i]);
          // The three terms are the picture where the target is empty, the target where the
          // picture is empty, and the blend where both are present. If both are opaque, only the
          // last one remains: MULTIPLY of red 0xc0 over 0x40 gives 192 * 64 / 255, about 48. The
          // sum is already premultiplied, like the pixels that are read back.
          return 255 * (a * (1 - b) * v + (1 - a) * b * u + a * b * blend(u, v));
        });
        const message = `${name} of ${above.toString(16)} over ${below.toString(16)}`;
        near(drawn(BlendMode[name as 'MULTIPLY'], below, above), [...expected, 255 * (a + b - a * b)], message, 3);
      }
  const half = 0x80ff0000;
  // The entries are mode, colour below, colour above, premultiplied result and whether the target
  // is transparent. ERASE with alpha 0x40 leaves 255 - 64 = 191 of blue and of alpha, but an
  // opaque target keeps alpha 255. INTERSECT_INTERCHANGE keeps the picture where the target is
  // empty, 128 * 0.75 = 96 red, and the target where the picture is, 64 * 0.5 = 32 blue.
  const others: [number, number, number, Color, boolean?][] = [
    [BlendMode.ADD, 0xff202020, 0xff302010, [0x50, 0x40, 0x30, 255]],
    [BlendMode.SUBTRACT, 0xff808080, 0xff302010, [0x50, 0x60, 0x70, 255]],
    [BlendMode.INVERT, 0xffffffff, 0xff123456, [0, 0, 0, 255]],
    [BlendMode.INVERT, 0xff00ffff, 0x80123456, [128, 127, 127, 255]],
    [BlendMode.INVERT, 0, 0x80123456, [128, 128, 128, 128]],
    [BlendMode.ALPHA, 0xff0000ff, half, [0, 0, 128, 128]],
    [BlendMode.ERASE, 0xff0000ff, 0x40ff0000, [0, 0, 191, 191]],
    [BlendMode.ERASE, 0xff0000ff, 0x40ff0000, [0, 0, 191, 255], false],
    [BlendMode.DISABLED, 0xff0000ff, half, [128, 0, 0, 128]],
    [BlendMode.INTERSECT_INTERCHANGE, 0x400000ff, half, [96, 0, 32, 128]],
    [BlendMode.SHADER, 0xff0000ff, 0, [0, 0, 255, 255]],
  ];
  for (const [mode, below, above, expected, transparent] of others)
    near(drawn(mode, below, above, transparent), expected, `mode ${mode} of ${above.toString(16)}`);
});

testOnBothVersions('`drawRepeat` and `drawClamp` work if a picture fills only a part of its texture', (version) => {
  const ctx = contextOf(version);
  const picture = new Picture(3, 3, true, RED);
  picture.fillRect(new Rectangle(2, 0, 1, 3), GREEN);
  const target = new Picture(SIZE, SIZE);
  ctx.save().setRenderToBitmapData(target).translate(10, 0);
  // Makes a copy 6 pixels wide that starts at x = 2, so a pixel of the picture becomes 2 by 2
  // pixels.
  const tile = new Matrix(6, 0, 0, 6, 2, 0);
  for (const smoothing of [false, true]) {
    target.__clean();
    // The last matrix maps the unit square to the area to fill, here 24 by 6 pixels. The repeated
    // copies start at x = 2, so the first two pixels show the green end of the copy before.
    ctx.drawRepeat(picture, smoothing, tile, new Matrix(24, 0, 0, 6, 0, 0));
    ctx.drawClamp(picture, smoothing, tile, new Matrix(24, 0, 0, 6, 0, 20));
    const row = (y: number) => Array.from({ length: 24 }, (_, x) => target.pixel(10 + x, y));
    if (!smoothing) {
      const colors = (pattern: string) => [...pattern].map((c) => (c === 'r' ? red : green));
      assert.deepEqual(row(3), colors('ggrrrrggrrrrggrrrrggrrrr'));
      // Left of the picture its red edge goes on, and from x = 6 its green one does.
      assert.deepEqual(row(23), colors('rrrrrrgggggggggggggggggg'));
    }
    assert.ok(
      row(3).every((c) => c[3] === 255),
      'there is no gap between the copies',
    );
    // The pixels just left, right and below the filled area must stay empty.
    assert.deepEqual([target.pixel(9, 3), target.pixel(34, 3), target.pixel(12, 6)], [none, none, none]);
  }
  ctx.restore();
});

testOnBothVersions('a clip rectangle is in pixels of the target, and replaces the previous one', (version) => {
  const ctx = contextOf(version);
  const picture = new Picture(20, 20, true, RED);
  // The heights differ, so a clip rectangle worked out with the height of the wrong target would
  // show.
  const [a, b] = [new Picture(SIZE, SIZE), new Picture(SIZE, 30)] as const;
  const frames = () => {
    for (const target of [a, b]) {
      // Only the second rectangle counts: it leaves x from 4 to 13 and y from 2 to 6. Pixel (3, 3)
      // lies in the first one alone and must stay empty.
      ctx.save().setRenderToBitmapData(target).clear().clipRectSeparate(0, 0, 5, 5).clipRectSeparate(4, 2, 10, 5);
      ctx.drawImage(picture, false);
      ctx.translate(30, 0).clipRectSeparate(30, 0, 20, 20); // cuts off a part of the second picture only
      ctx.drawImage(picture, false);
      ctx.translate(10, 10).drawImage(picture, false);
      ctx.restore();
    }
  };
  // The picture is new in the first frame and comes from the atlas in the second. Each frame
  // clears its targets, so the checks see the second one.
  for (let i = 0; i < 2; i++) inFrame(ctx, frames);
  for (const target of [a, b])
    assert.deepEqual(
      [
        [3, 3],
        [4, 2],
        [13, 6],
        [14, 6],
        [4, 7],
        [49, 19],
        [50, 19],
        [45, 21],
      ].map(([x, y]) => target.pixel(Number(x), Number(y))[3]),
      [0, 255, 255, 0, 0, 255, 0, 0],
    );
  a.__clean();
  // The second rectangle has no width and must draw nothing.
  ctx
    .save()
    .setRenderToBitmapData(a)
    .fillRect(new Rectangle(1, 1, 2, 2), BLUE)
    .fillRect(new Rectangle(5, 5, 0, 9), BLUE);
  ctx.restore();
  assert.deepEqual([a.pixel(2, 2), a.pixel(3, 3), a.pixel(9, 9)], [blue, none, none]);
});

testOnBothVersions('nothing that is drawn into a disposed bitmap appears on the screen', (version) => {
  const ctx = contextOf(version);
  const target = new Picture(SIZE, SIZE);
  const picture = new Picture(20, 20, true, RED);
  ctx.atlas.add(picture, false);
  ctx.clear();
  inFrame(ctx, () => {
    // The picture is in the atlas already, so this draw can still be waiting in the batch when its
    // target is disposed. The flush then has to drop it, and the later calls meet a target that is
    // gone from the start.
    ctx.save().setRenderToBitmapData(target).drawImage(picture, false);
    target.dispose();
    ctx.batch.flush();
    ctx.drawRepeat(picture, false, new Matrix(), new Matrix(20, 0, 0, 20));
    // A fill would cover the whole screen if it went there, which the check at (40, 40) would
    // show.
    ctx.fill(BLUE).restore();
  });
  assert.deepEqual(onScreen(ctx, [5, 5], [40, 40]), [none, none]);
});

testOnBothVersions('rectangles, frames, lines and discs share one batch', (version) => {
  const ctx = contextOf(version);
  const target = new Picture(SIZE, SIZE);
  const draw = () => {
    ctx.save().setRenderToBitmapData(target).clear();
    ctx.shapes.drawRect(1, 1, 4, 3, 0xff0000);
    // The sides of this frame are 2 pixels wide, its top and bottom 1 pixel: (11, 4) is green and
    // (12, 4) empty, (15, 7) is green and (15, 6) empty.
    ctx.shapes.drawFrame(10, 0, 10, 8, 0x00ff00, 2, 1);
    // With a width of 4, the line covers the rows 18 to 21. Its ends reach beyond x = 10 and x =
    // 50, hence the blue at (9, 20).
    ctx.shapes.drawLine(10, 20, 50, 20, 4, 0x0000ff, true, true);
    ctx.shapes.drawLine(5, 30, 5, 40, 0.2, 0x0000ff);
    ctx.shapes.drawCircle(40, 45, 10, 0xff0000);
    ctx.restore();
  };
  inFrame(ctx, draw);
  assert.equal(inFrame(ctx, draw)[1], 1);
  const expected: [number, number, Color][] = [
    [1, 1, red],
    [4, 3, red],
    [5, 3, none],
    [11, 4, green],
    [12, 4, none],
    [18, 4, green],
    [15, 7, green],
    [15, 6, none],
    [30, 18, blue],
    [30, 21, blue],
    [30, 22, none],
    [9, 20, blue],
    [40, 45, red],
    [40, 36, red],
    [32, 37, none],
  ];
  for (const [x, y, color] of expected) near(target.pixel(x, y), color, `at ${x}, ${y}`, 10);
});

testOnBothVersions('a half-transparent line is not darker at its corners, in a frame and outside', (version) => {
  const ctx = contextOf(version);
  const target = new Picture(SIZE, SIZE);
  const draw = (points: number[]) => {
    ctx
      .save()
      .setRenderToBitmapData(target)
      .clear()
      .colorTransform(new ColorTransform(1, 1, 1, 0.5));
    // If the pieces of a line were blended one over the other, alpha would rise from 128 to about
    // 191 where they overlap.
    ctx.shapes.drawLines(points, 8, 0x0000ff);
    ctx.restore();
  };
  const half: Color = [0, 0, 128, 128];
  for (const paint of [(draw: () => void) => inFrame(ctx, draw), (draw: () => void) => draw()]) {
    // The point (30, 20) occurs twice, so a piece without length must not spoil the corner. The
    // checks lie on its inner and outer side.
    paint(() => draw([10, 20, 30, 20, 30, 20, 30, 40, 50, 50]));
    const expected: [number, number, Color][] = [
      [7, 20, half],
      [10, 20, half],
      [20, 20, half],
      [30, 20, half],
      [32, 17, half],
      [28, 22, half],
      [30, 40, half],
      [50, 50, half],
      [20, 15, none],
      [5, 20, none],
    ];
    for (const [x, y, color] of expected) near(target.pixel(x, y), color, `at ${x}, ${y}`, 10);
    // The path ends where it began, so its first and last piece must not overlap there either.
    paint(() => draw([10, 10, 40, 10, 40, 40, 10, 40, 10, 10]));
    for (const [x, y] of [
      [10, 10],
      [25, 10],
      [40, 40],
      [10, 25],
    ] as const)
      near(target.pixel(x, y), half, `of the frame at ${x}, ${y}`, 10);
    paint(() => draw([10, 50, 30, 12, 50, 50, 10, 50]));
    for (const [x, y] of [
      [30, 12],
      [30, 16],
      [12, 48],
      [50, 50],
      [45, 48],
    ] as const)
      near(target.pixel(x, y), half, `of the triangle at ${x}, ${y}`, 10);
    // The tip is at y = 12 and half of the width is 4, so a round corner ends at y = 8, while a
    // pointed one would go further up.
    near(target.pixel(30, 7), none, 'its corners are round');
    paint(() => draw([10, 10, 40, 40, 10, 10]));
    // Both pixels are equally far from the middle of the line, on the same side of it.
    near(target.pixel(38, 36), target.pixel(14, 12), 'the way back is as wide at both ends');
    // A line without length still gives a dot as wide as the line.
    paint(() => draw([20, 20, 20, 20]));
    for (const x of [17, 20, 23]) near(target.pixel(x, 20), half, `the dot at ${x}`, 10);
  }
});

testOnBothVersions('successive lines in a bitmap take one draw call', (version) => {
  const ctx = contextOf(version);
  const target = new Picture(SIZE, SIZE);
  const drawn = callsOf(() => {
    ctx.save().setRenderToBitmapData(target);
    for (let x = 10; x < 50; x += 10) ctx.shapes.drawLines([x, 10, x, 50], 4, 0xff0000);
    ctx.shapes.drawLines([5, 30, 55, 30], 4, 0x0000ff);
    ctx.restore();
    // The flush belongs inside `callsOf`; a draw still waiting in the batch would not be counted.
    ctx.batch.flush();
  });
  assert.equal(drawn.drawElements, 1);
  // Sharing one call must not change the order: the blue line came last and lies on top of the red
  // one.
  assert.deepEqual([target.pixel(40, 20), target.pixel(40, 30)], [red, blue]);
});

testOnBothVersions('a frame with a blend mode that reads the target is drawn into a bitmap first', (version) => {
  const ctx = contextOf(version);
  const picture = new Picture(20, 20, true, 0xff808080);
  ctx.present();
  const show = (needBackBuffer: boolean) => {
    ctx.batchStart();
    ctx.enter(needBackBuffer);
    ctx.save().fill(0xffff8000).blendMode(BlendMode.MULTIPLY).translate(10, 30).drawImage(picture, false);
    ctx.restore();
    ctx.batchStop();
    // A frame drawn straight to the screen has touched it by now. One drawn into a bitmap reaches
    // it only with `present`.
    assert.equal(ctx.dirty(), !needBackBuffer);
    ctx.present();
    return onScreen(ctx, [15, 35], [15, 25]);
  };
  // Multiplying by 0x80 halves the fill: 255 becomes 128 and 128 becomes 64. The second place is
  // above the picture and shows the plain fill.
  assert.deepEqual(show(true), [
    [128, 64, 0, 255],
    [255, 128, 0, 255],
  ]);
  assert.equal(ctx.contextScope.width, SIZE);
  assert.deepEqual(show(false)[0], [128, 128, 128, 255], 'on the screen, the mode acts like the normal one');
});

test('`restore` restores the state, and matrices are applied in the right order', () => {
  const ctx = contextOf(2);
  const bitmap = new Picture(30, 20);
  ctx.setTransform(2, 0, 0, 2, 0, 0).translate(10, 0);
  // `translate` acts after the scale, so the offset is 10 and not 20. `modelTransform` below acts
  // before it: 10 + 2 * 10 = 30.
  assert.equal(ctx.getTransform().tx, 10);
  ctx
    .save()
    .modelTransform(new Matrix(1, 0, 0, 1, 10, 0))
    .setRenderToBitmapData(bitmap)
    .blendMode(0)
    .clipRectSeparate(1, 2, 3, 4);
  // The first 30 is the offset, the second the width of the bitmap. Blend mode 0 is stored as 1.
  assert.deepEqual([ctx.getTransform().tx, ctx.contextScope.width, ctx.__blendMode], [30, 30, 1]);
  ctx.saveAndReset();
  assert.ok(ctx.getTransform().__isIdentical() && ctx.__clipRect.isEmpty());
  assert.equal(ctx.contextScope.width, SIZE);
  // States are stacked: the first `restore` goes back to the bitmap, the second to the screen with
  // the offset of 10 and no clip rectangle.
  ctx.restore();
  assert.equal(ctx.contextScope.height, 20);
  ctx.restore();
  assert.deepEqual([ctx.getTransform().tx, ctx.contextScope.width, ctx.__clipRect.isEmpty()], [10, SIZE, true]);
});

testOnBothVersions('a repeated frame allocates almost no memory and makes no redundant WebGL calls', (version) => {
  const ctx = contextOf(version);
  const pictures = Array.from({ length: 50 }, (_, i) => new Picture(10, 10, true, 0xff000000 + i));
  const large = new Picture(400, 20, true, RED);
  // Does the work of `inFrame` itself, because the frame here also includes `enter` and `present`.
  const draw = () => {
    current.frame++;
    ctx.batchStart();
    ctx.enter(false);
    ctx.save().fill(GREEN).drawImage(large, true);
    for (let i = 0; i < 1000; i++) {
      ctx
        .save()
        .translate(i % 60, i % 50)
        .drawImage(pictures[i % 50]!, (i & 1) === 0);
      ctx.restore();
    }
    ctx.restore();
    ctx.batchStop();
    ctx.present();
  };
  const frames = 6;
  // `performance.memory` exists only in browsers based on Chromium, and TypeScript's own types
  // lack it.
  const used = () => (performance as unknown as { memory: { usedJSHeapSize: number } }).memory.usedJSHeapSize;
  const measure = () => {
    const before = used();
    for (let i = 0; i < frames; i++) draw();
    return (used() - before) / frames;
  };
  // The compiler also allocates memory, so the lowest value counts. Negative ones come from a garbage collection.
  const rounds = Array.from({ length: 12 }, measure).filter((bytes) => bytes >= 0);
  // If a garbage collection spoiled all the rounds, the minimum of nothing is Infinity and the
  // test fails.
  const least = Math.min(...rounds);
  assert.ok(least < 2000, `${rounds} bytes a frame`); // not 0, because the test records the WebGL calls
  // The rounds above have warmed everything up, so this is a steady frame. The comparison is
  // exact: a WebGL call that is not listed, or one too many, fails the test.
  assert.deepEqual(callsOf(draw), {
    clearColor: 1,
    clear: 1,
    bindTexture: 2,
    useProgram: 2,
    bindBuffer: 2,
    bufferData: 2,
    drawElements: 2,
  });
});

test('the atlas grows when it is full, and keeps its pictures', () => {
  // Takes a context of its own, so that the large pictures and the other level don't affect the
  // atlas that the other tests share.
  const ctx = new WebGLContext2D(document.createElement('canvas'));
  ctx.configureBackBuffer(SIZE, SIZE);
  ctx.atlas.level = 2;
  current.ctx = ctx;
  const pictures = Array.from({ length: 8 }, (_, i) => new Picture(700, 700, true, [RED, GREEN, BLUE][i % 3]));
  const draw = () => {
    for (const [i, picture] of pictures.entries()) {
      // Shrinks each picture to a single pixel at (i, 0), so one row of the screen shows all
      // eight.
      ctx.setTransform(1 / 700, 0, 0, 1 / 700, i, 0);
      ctx.drawImage(picture, false);
    }
  };
  for (let frame = 0; frame < 2; frame++) inFrame(ctx, draw);
  // One batch without singles means that the eight pictures are in the atlas together. The colours
  // then show that growing did not mix them up.
  assert.deepEqual(inFrame(ctx, draw), [8, 1, 0]);
  const shown = onScreen(ctx, ...pictures.map((_, i) => [i, 0] as [number, number]));
  assert.deepEqual(
    shown,
    pictures.map((_, i) => [red, green, blue][i % 3]),
  );
});

test('the debug views show the atlas, or a frame up to one of its draws', () => {
  const ctx = contextOf(2);
  const pictures = [RED, GREEN, BLUE].map((color) => new Picture(10, 10, true, color));
  const show = (): number[][] => {
    current.frame++;
    ctx.batchStart();
    ctx.enter(false);
    ctx.save().fill(0);
    // The offsets add up, so the pictures start at x = 12, 24 and 36, and the three places read
    // lie 3 pixels inside them.
    for (const picture of pictures) ctx.translate(12, 0).drawImage(picture, false);
    ctx.restore();
    ctx.batchStop();
    ctx.present();
    return onScreen(ctx, [15, 5], [27, 5], [39, 5]);
  };
  for (let i = 0; i < 3; i++) show();
  Object.assign(debugFlags, { renderDebug: true, renderDraw: true });
  assert.deepEqual(show(), [none, none, none]);
  // 39 is the key code of the right arrow, 37 that of the left one. Two presses let the frame go
  // on up to its second picture, so the third stays hidden.
  onDebugKey(39);
  onDebugKey(39);
  assert.deepEqual(show(), [red, green, none]);
  Object.assign(debugFlags, { renderDraw: false, renderAtlas: true, renderAtlasScale: 1, renderAtlasX: -3 });
  onDebugKey(37);
  const { _posX, _posY } = pictures[1]!.__atlasCopy.entry!;
  // Moves the view so that the atlas copy of the green picture starts at (5, 5) on the screen. At
  // scale 1, (12, 12) is then 7 pixels inside it, whatever place the atlas gave it.
  Object.assign(debugFlags, { renderAtlasX: 5 - _posX, renderAtlasY: 5 - _posY });
  show();
  assert.deepEqual(onScreen(ctx, [12, 12]), [green]);
  // The flags are shared by the whole module, so they must be off again before normal frames are
  // drawn.
  Object.assign(debugFlags, { renderDebug: false, renderAtlas: false });
  assert.deepEqual(show(), [red, green, blue]);
});
