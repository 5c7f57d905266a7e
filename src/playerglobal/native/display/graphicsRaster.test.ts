/*
 * Asks for rasters of vector drawings under various matrices, and checks when the same raster
 * comes back, when a new one is drawn and when its bitmap is disposed of. `rasterOf` passes a
 * drawing and a matrix to `getRaster`; `made` lists the bitmaps drawn since the test began, so
 * their number, size and `_invalid` show what happened. That list and the parse counter are reset
 * before each test, but the frame number and the quality from `Raster.setup` carry over, so tests
 * advance the frame relative to its present value.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { rasterised } from '../../../../tools/testing/fakes/bitmap';
import { RecordingContext2D } from '../../../../tools/testing/fakes/context2d';
import { BitmapData } from '../../display/BitmapData';
import type { DisplayObject } from '../../display/DisplayObject';
import { Graphics } from '../../display/Graphics';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import type { IShapeExporter } from '../format/swf/exporters/IShapeExporter';
import type { ShapeTag } from '../format/swf/tags/ITag';
import { current } from '../now';
import type { BitmapPart } from '../renderer/raster/BitmapPart';
import { Raster } from '../renderer/raster/Raster';
import { FilmDrawing } from '../symbols/FilmDrawing';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { getRaster } from './graphicsRaster';
import { clearUnusedCaches } from './idleCaches';

current.ctx = new RecordingContext2D();
beforeEach(() => {
  rasterised.clear();
  exports = 0;
});

/**
 * Tests pick bitmaps by index, in the order in which they were first drawn. A bitmap that is
 * reused for another raster keeps its place and doesn't add to the length.
 */
const made = (): BitmapStore[] => [...rasterised];
const object = { __renderParentInternal: null, __isScrolled: () => true } as DisplayObjectInternal;
/**
 * The view is null, so a raster must contain the whole drawing and is never clipped.
 */
const rasterOf = (g: Graphics, world: Matrix, asMask?: boolean) => getRaster(g, object, world, null, asMask);
const scaled = (k: number, x = 0, y = 0) => new Matrix(k, 0, 0, k, x, y);
const circle = (g = new Graphics()) => {
  g.beginFill(0xff0000);
  g.drawCircle(50, 50, 50);
  return g;
};
/** How often the commands of a shape were parsed. */
let exports = 0;
/**
 * Creates a film's shape: a triangle with the width 10 + 10 · ratio. Until its commands are parsed, its bounds are 99
 * wide, so that tests can tell whether that has happened.
 */
const shape = () =>
  ({
    root: {},
    exportBounds: (rect: Rectangle) => rect.__setTo(0, 0, 99, 99),
    exportShape(to: IShapeExporter, ratio: number) {
      exports++;
      to.beginShape();
      to.beginFill(0xff);
      to.moveTo(0, 0);
      to.lineTo(10 + 10 * ratio, 0);
      to.lineTo(0, 10);
      to.lineTo(0, 0);
      to.endFill();
      to.endShape();
    },
  }) as unknown as ShapeTag;
const widthOf = (g: Graphics) => g.__getBounds(new Rectangle()).width;

test('a raster is reused when the object is moved, rotated or scaled a little', () => {
  const g = circle();
  const first = rasterOf(g, scaled(2));
  const turned = scaled(2, 300, 40).__rotate(1);
  // The raster for scale 2 also serves 1.6 and 2.5, but not 2.6 further down.
  for (const m of [scaled(2, 70, 80), turned, scaled(1.6), scaled(2.5)]) assert.equal(rasterOf(g, m), first);
  // A singular matrix returns before the holder is touched, so the raster is still there for the
  // next call.
  assert.equal(rasterOf(g, new Matrix(0, 0, 1, 2)), null, 'nothing is drawn of an object without width');
  assert.equal(rasterOf(g, scaled(2)), first);
  assert.deepEqual(
    [made().length, made()[0]?._width, made()[0]?._height],
    [1, 202, 202],
    'the bitmap has a margin of one pixel on each side',
  );
  // The circle is now 260 pixels wide, too large for the old bitmap of 202, which is therefore
  // disposed of instead of being reused.
  assert.notEqual(rasterOf(g, scaled(2.6)), first);
  assert.ok(made()[0]?._invalid && made().length === 2);
  rasterOf(g, scaled(3.9));
  assert.equal(made().length, 2, 'a texture that fits is reused');
  const old = g.__holder.raster;
  g.lineTo(0, 0);
  assert.notEqual(rasterOf(g, scaled(3.9)), old);
  assert.equal(made().length, 2, 'the texture is also reused after a change of the drawing');
  // The circle would be 0.5 pixels wide. Unlike under a singular matrix, the holder now sets its
  // raster aside, which disposes of the bitmap.
  assert.equal(rasterOf(g, scaled(0.005)), null, 'nothing is drawn of an object that is too small to be seen');
  assert.ok(made()[1]?._invalid);
  const aslant = rasterOf(g, turned);
  const upright = rasterOf(g, scaled(2));
  assert.notEqual(
    upright,
    aslant,
    'an upright object needs a new raster, because the edges of a rotated one are ragged',
  );
  // The exchange works in one direction only: the upright raster also serves the rotated object.
  assert.equal(rasterOf(g, turned), upright);
});

test("a film's shape is parsed when it is first needed; instances share it until they are changed", () => {
  const root = new FilmDrawing(shape(), 0);
  const [a, b] = [new Graphics().__show(root), new Graphics().__show(root)];
  // Asking for the bounds or for `__hasCommands` doesn't parse the shape, so the width is still
  // the provisional 99.
  assert.deepEqual([widthOf(b), b.__hasCommands, exports], [99, true, 0]);
  // Adding a command parses the shape and gives `b` a drawing of its own. The root keeps its 6
  // commands (two for the fill, one move, three lines), and `b` has 7.
  b.lineTo(50, 0);
  assert.deepEqual([widthOf(a), widthOf(b), root.commands.length, b.__drawing.commands.length], [10, 50, 6, 7]);
  a.clear();
  assert.deepEqual([widthOf(a), widthOf(new Graphics().__show(root)), exports], [0, 10, 1]);
});

test('instances of a shape share a raster, which is disposed of when the last one stops using it', () => {
  const root = new FilmDrawing(shape(), 0);
  const [a, b, c, mask] = [1, 2, 3, 4].map(() => new Graphics().__show(root)) as [
    Graphics,
    Graphics,
    Graphics,
    Graphics,
  ];
  const raster = rasterOf(a, scaled(10));
  assert.equal(rasterOf(b, scaled(11)), raster);
  // Scale 11 is close enough to 10 to share the raster, but 20 isn't, and a mask needs its own
  // even at the same scale. That makes three bitmaps.
  assert.notEqual(rasterOf(c, scaled(20)), raster);
  assert.notEqual(rasterOf(mask, scaled(10), true), raster);
  assert.equal(made().length, 3);
  // `a` leaves the shared raster because its drawing now differs. `b` still holds it, so the
  // bitmap is disposed of only when `b` is cleared, too.
  a.lineTo(0, 0);
  assert.ok(b.__holder.raster === raster && !made()[0]?._invalid);
  b.clear();
  assert.ok(made()[0]?._invalid);
});

test('a shape that was drawn by __drawForGood is used at any scale and never drawn again', () => {
  const root = new FilmDrawing(shape(), 0);
  new Graphics().__show(root).__drawForGood(4);
  for (const scale of [1, 20]) {
    const g = new Graphics().__show(root);
    assert.equal(rasterOf(g, scaled(scale))?._parts[0]?.bitmap?._invalid, false);
    g.clear();
  }
  // No instance uses the raster any more and it is long idle, yet it must survive. Its width of 42
  // is 10 · 4 plus the margins, so neither scale 1 nor 20 has led to another bitmap.
  current.frame += 1000;
  clearUnusedCaches();
  assert.deepEqual(
    made().map((bitmap) => [bitmap._width, bitmap._invalid]),
    [[42, false]],
  );
});

test('a shape whose scale alternates keeps one raster for each scale, until one is unused for 48 frames', () => {
  const root = new FilmDrawing(shape(), 0);
  const both = [1, 2].map(() => new Graphics().__show(root));
  // Ends at scale 20, so both drawings hold the second raster, and the first, for scale 10, is
  // kept without a user.
  for (const scale of [10, 20, 10, 20, 10, 20])
    for (const g of both) assert.equal(rasterOf(g, scaled(scale))?._parts[0]?.bitmap?._invalid, false);
  assert.equal(made().length, 2);
  const invalid = () => made().map((bitmap) => bitmap._invalid);
  current.frame += 47;
  clearUnusedCaches();
  assert.deepEqual(invalid(), [false, false]);
  current.frame++;
  clearUnusedCaches();
  assert.deepEqual(invalid(), [true, false], 'only the raster that no drawing uses is disposed of');
});

test('each ratio of a morph shape has its own raster', () => {
  const tag = shape();
  const [start, end] = [0, 1].map((ratio) => new FilmDrawing(tag, ratio)) as [FilmDrawing, FilmDrawing];
  const g = new Graphics().__show(start);
  const first = rasterOf(g, scaled(10));
  assert.equal(rasterOf(g.__show(start), scaled(10)), first);
  assert.equal(first?.bitmap?._width, 102);
  const last = rasterOf(g.__show(end), scaled(10));
  // At ratio 1 the triangle is 20 wide instead of 10, so the bitmap has 20 · 10 + 2 = 202 pixels
  // instead of 102.
  assert.notEqual(last, first);
  assert.equal(rasterOf(g, scaled(10)), last, 'the raster for a ratio is reused');
  assert.equal(last?.bitmap?._width, 202);
});

test('a drawing whose bitmap fill has changed is drawn again once', () => {
  const bitmap = new BitmapData(10, 10);
  const g = new Graphics();
  g.beginBitmapFill(bitmap);
  g.drawRect(0, 0, 30, 30);
  assert.equal(g.__validateBitmaps(), false);
  rasterOf(g, scaled(1));
  assert.equal(g.__validateBitmaps(), false);
  // Reports a change of the pixels. The drawing counts as changed until its raster has been drawn
  // again.
  bitmap.__endModifyPixels();
  const old = g.__holder.raster;
  assert.equal(g.__validateBitmaps(), true);
  assert.notEqual(rasterOf(g, scaled(1)), old);
  assert.equal(g.__validateBitmaps(), false);
  g.clear();
  // Clearing the drawing must not dispose of the bitmap used as its fill.
  assert.equal(bitmap._invalid, false);
});

test('hit tests use the exact shape of a rotated drawing, and never hit one without width', () => {
  const at = (m: Matrix) =>
    ({
      __internal: object,
      __globalToLocal__world: (p, out) => m.__transformInversePointInPlace(out.__copyFrom(p)),
    }) as DisplayObject;
  const g = new Graphics();
  g.beginFill(1);
  g.drawRect(0, 0, 10, 10);
  const turned = scaled(2)
    .__rotate(Math.PI / 4)
    .__translate(100, 100);
  const hits = (x: number, y: number, shapeFlag = true) => g.__hitTest(at(turned), x, y, shapeFlag, turned);
  // The square becomes a diamond with its corners at about (100, 100), (114, 114), (100, 128) and
  // (86, 114). The point (112, 102) is inside its bounding box but outside the diamond, so a test
  // against the box alone would wrongly hit.
  assert.deepEqual([hits(100, 110), hits(100, 127), hits(112, 102), hits(99, 99)], [true, true, false, false]);
  const flat = new Matrix(0, 0, 0, 1, 5, 5);
  assert.equal(g.__hitTest(at(flat), 5, 5, false, flat), false);
});

test('large drawings are rasterised at a lower resolution, depending on their size and the stage quality', () => {
  const scales = (quality: string, ...sizes: number[]) => {
    Raster.setup(1280, 720, quality);
    return sizes.map((size) => Raster.calcQualityScale(size, 1));
  };
  assert.deepEqual(scales('medium', 100, 240, 400), [1, 0.85, 0.75]);
  assert.deepEqual(scales('low', 400), [0.5]);
  // The quality is still `low` from the line above, so the circle, 400 pixels wide at this scale,
  // is drawn with half of them: 200 plus the margins.
  const raster = rasterOf(circle(), scaled(4));
  const fill = raster?._parts[0] as BitmapPart;
  assert.deepEqual([fill.bitmap?._width, fill.smoothing], [202, true], 'a raster of low resolution is smoothed');
  assert.deepEqual(scales('high', 400, 3000, 4096 * 20), [1, 0.65, 0.025]);
  const large = circle();
  // Without sizes, `scales` only sets the quality. The same circle is then requested each time, so
  // a width that stays the same means that the raster was kept.
  const widths = ['medium', 'high', 'medium', 'low', 'high'].map((quality) => {
    scales(quality);
    return rasterOf(large, scaled(4))?._parts[0]?.bitmap?._width;
  });
  assert.deepEqual(widths, [303, 303, 303, 202, 404], 'a change of the quality by one step keeps the raster');
});
