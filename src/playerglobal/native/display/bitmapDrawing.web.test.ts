/*
 * Checks what display objects, bitmaps and filters leave behind when they are drawn into a
 * BitmapData. Most tests draw into a bitmap of 8 by 4 pixels and compare it with four strings from
 * rowsOf, one letter for each pixel, so that an expectation can be read as a picture. The helper
 * drawn does this with a new, empty bitmap each time, while stateOf is compared before and after
 * to show that drawing leaves the objects as they were. Each test has to call startContext before
 * it draws.
 */
import assert from 'node:assert/strict';
import { testOnBothVersions } from '../../../../tools/testing/gl';
import { startContext } from '../../../../tools/testing/renderer';
import { Bitmap } from '../../display/Bitmap';
import { BitmapData } from '../../display/BitmapData';
import type { DisplayObject } from '../../display/DisplayObject';
import { Shape } from '../../display/Shape';
import { Sprite } from '../../display/Sprite';
import type { BitmapFilter } from '../../filters/BitmapFilter';
import { GlowFilter } from '../../filters/GlowFilter';
import { Matrix } from '../../geom/Matrix';
import { Point } from '../../geom/Point';
import { Rectangle } from '../../geom/Rectangle';
import { Vector$uint } from '../../vec/Vector';
import { createBuffer } from '../bitmap/BitmapStore';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { maskByLayer, setMaskingLayer } from './masks';

/**
 * Adds to what the object has already drawn, so repeated calls collect several rectangles in one
 * shape.
 */
const box = <T extends Shape | Sprite>(o: T, color: number, x: number, y: number, width: number, height: number): T => {
  o.graphics.beginFill(color);
  o.graphics.drawRect(x, y, width, height);
  return o;
};
/** Returns everything about the object that drawing changes temporarily, such as its matrix and parents. */
const stateOf = (o: DisplayObject) => [
  String(o.transform.matrix),
  o.parent,
  o.mask,
  o.__internal.__renderParentInternal,
];
/**
 * The keys are 0xffff0000 and 0xff0000ff in decimal, because a number used as a key turns into its
 * decimal string. Any other colour becomes a question mark, so a blurred or half transparent edge
 * makes a comparison fail.
 */
const rowsOf = (b: BitmapData): string[] =>
  Array.from({ length: 4 }, (_, y) =>
    Array.from({ length: 8 }, (_, x) => ({ 4294901760: 'r', 4278190335: 'b', 0: '.' })[b.getPixel32(x, y)] ?? '?').join(
      '',
    ),
  );

const drawn = (o: DisplayObject, matrix?: Matrix): string[] => {
  const b = new BitmapData(8, 4, true, 0);
  b.draw(o, matrix);
  return rowsOf(b);
};

testOnBothVersions('draw ignores the position, alpha and parent of a display object, and leaves them unchanged', () => {
  startContext();
  const stage = new Sprite();
  // The red area covers columns 0 to 3 of two rows. The blue child starts at column 2 and is cut
  // off by the lower edge of the bitmap.
  const sprite = box(new Sprite(), 0xff0000, 0, 0, 4, 2);
  sprite.x = sprite.y = 100;
  sprite.alpha = 0.5;
  stage.addChild(sprite);
  const child = box(new Shape(), 0xff, 0, 0, 2, 9);
  child.x = 2;
  sprite.addChild(child);
  const before = stateOf(sprite);
  assert.deepEqual(drawn(sprite), ['rrbb....', 'rrbb....', '..bb....', '..bb....']);
  assert.deepEqual(drawn(sprite, new Matrix(1, 0, 0, 1, 3, 1)), ['........', '...rrbb.', '...rrbb.', '.....bb.']);
  assert.deepEqual(stateOf(sprite), before);

  // The mask covers columns 1 and 2 from row 1 down, and the child columns 2 and 3, so just column
  // 2 stays blue. The black of the mask itself must not appear.
  const mask = box(new Shape(), 0, 1, 1, 2, 9);
  sprite.addChild(mask);
  child.mask = mask;
  assert.deepEqual(drawn(sprite), ['rrrr....', 'rrbr....', '..b.....', '..b.....']);
  assert.deepEqual([child.mask, child.parent], [mask, sprite]);

  // Even if drawing fails halfway, the matrix and the parent must be put back, and the error must
  // not reach the caller of draw.
  sprite.__internal.__draw = () => {
    throw new Error('broken');
  };
  drawn(sprite);
  assert.deepEqual(stateOf(sprite), before);
});

testOnBothVersions('the mask of an object that is drawn into a bitmap shows the same part as on the stage', () => {
  startContext();
  const parent = new Sprite();
  const masked = box(new Sprite(), 0xff0000, 0, 0, 8, 4);
  const mask = box(new Shape(), 0, 2, 1, 2, 1);
  parent.addChild(masked);
  parent.scaleX = 2;
  masked.x = 100;
  masked.mask = mask;
  // The mask is first a sibling of the masked object at the same x of 100, then its child at 0.
  // Seen from the masked object it lies in the same place both times, at columns 2 and 3 of row 1,
  // so the same pictures are expected.
  for (const [holder, x] of [
    [parent, 100],
    [masked, 0],
  ] as const) {
    holder.addChild(mask);
    mask.x = x;
    const before = stateOf(mask);
    assert.deepEqual(drawn(masked), ['........', '..rr....', '........', '........']);
    assert.deepEqual(drawn(masked, new Matrix(1, 0, 0, 1, 3, 1)), ['........', '........', '.....rr.', '........']);
    // Doubled in both directions, columns 2 and 3 of row 1 become columns 4 to 7 of rows 2 and 3.
    assert.deepEqual(drawn(masked, new Matrix(2, 0, 0, 2)), ['........', '........', '....rrrr', '....rrrr']);
    assert.deepEqual(stateOf(mask), before);
  }
  // The red part starts at column 1 + 2 = 3. The parent's scaleX of 2 has no effect, because the
  // parent is now the object that is drawn, and its own matrix is ignored.
  masked.x = 1;
  assert.deepEqual(
    drawn(parent),
    ['........', '...rr...', '........', '........'],
    'the masked object and the mask are children of the drawn parent',
  );
  mask.y = 1;
  parent.visible = false;
  assert.deepEqual(drawn(parent), ['........', '........', '...rr...', '........'], 'a hidden parent is drawn, too');
  mask.y = 0;

  const group = new Sprite();
  const outer = box(new Shape(), 0, 3, 0, 9, 9);
  group.addChild(masked);
  for (const o of [group, mask, outer]) {
    parent.addChild(o);
    // Group and mask are both at 50 in the parent, so the mask still starts at column 2 of the
    // group. To find this out, drawing has to go through the parent, which isn't drawn itself.
    o.x = 50;
  }
  assert.deepEqual(
    drawn(group),
    ['........', '..rr....', '........', '........'],
    'the mask is outside of the drawn group',
  );
  assert.deepEqual(drawn(group, new Matrix(2, 0, 0, 2)), ['........', '........', '....rrrr', '....rrrr']);
  // The outer mask begins at column 3, so of columns 2 and 3 just the latter is left.
  mask.mask = outer;
  masked.mask = mask;
  assert.deepEqual(
    drawn(group),
    ['........', '...r....', '........', '........'],
    'the mask is itself masked by another object',
  );
});

testOnBothVersions('a container that masks its own child is drawn in its colours', () => {
  startContext();
  const [masked, other] = [box(new Shape(), 0xff, 0, 0, 2, 2), box(new Shape(), 0xff0000, 1, 1, 3, 3)];
  const container = new Sprite();
  container.addChild(masked);
  container.addChild(other);
  masked.mask = container;
  // Row 3 lies below the masked square, so it shows whether the rest of the container keeps its
  // red although the container also serves as a mask.
  assert.equal(drawn(container)[3], '.rrr....');
});

testOnBothVersions('a rectangle half a pixel high has the same total alpha at any position', () => {
  startContext();
  const rule = box(new Shape(), 0xff0000, 0, 0, 8, 1);
  for (let y = 1; y < 2; y += 0.1) {
    // The rectangle is half a pixel high. At 1.3 it lies within row 1, and at 1.7 it is spread
    // over rows 1 and 2, but the alpha of the column must always add up to about 255 / 2.
    const b = new BitmapData(8, 4, true, 0);
    b.draw(rule, new Matrix(1, 0, 0, 0.5, 0, y));
    const ink = [0, 1, 2, 3].reduce((sum, row) => sum + (b.getPixel32(4, row) >>> 24), 0);
    assert.ok(Math.abs(ink - 128) <= 1, `at ${y}: ${ink}`);
  }
  const steps = new Shape();
  // Twelve rectangles of height 0.3 end at 3.6, and the fourth row is expected to be fully red as
  // well.
  for (let y = 0; y < 12; y++) box(steps, 0xff0000, 0, y, 8, 1);
  assert.deepEqual(
    drawn(steps, new Matrix(1, 0, 0, 0.3)),
    Array(4).fill('rrrrrrrr'),
    'adjacent thin rectangles have no gaps between them',
  );
});

testOnBothVersions('a rectangle of thin lines that begins at (0, 0) is drawn completely inside the bitmap', () => {
  startContext();
  const frame = new Shape();
  // A line of width 1 around x = 0 would mathematically lie half outside of the bitmap. The
  // expected picture has it in whole pixels, at columns 0 and 7 and rows 0 and 3.
  frame.graphics.lineStyle(1, 0xff0000);
  frame.graphics.drawRect(0, 0, 7, 3);
  assert.deepEqual(drawn(frame), ['rrrrrrrr', 'r......r', 'r......r', 'rrrrrrrr']);
});

testOnBothVersions('a bitmap can be drawn into itself, and is read before it changes', () => {
  startContext();
  const b = new BitmapData(8, 4, true, 0);
  b.fillRect(new Rectangle(0, 0, 2, 1), 0xffff0000);
  const filled = new Shape();
  // The fill refers to the bitmap and not to a copy of it: the second draw below also repeats the
  // pixels that the first draw adds later.
  filled.graphics.beginBitmapFill(b);
  filled.graphics.drawRect(0, 0, 8, 4);
  // The red pair at the top left is copied to row 1. The next draw moves both pairs by (4, 2), to
  // rows 2 and 3. If the bitmap were read while it changes, further copies would appear.
  b.draw(new Bitmap(b), new Matrix(1, 0, 0, 1, 1, 1));
  b.draw(filled, new Matrix(1, 0, 0, 1, 4, 2));
  assert.deepEqual(rowsOf(b), ['rr......', '.rr.....', '....rr..', '.....rr.']);

  const fillWith = (picture: BitmapData, x: number, width: number, repeat: boolean) => {
    const shape = new Shape();
    shape.graphics.beginBitmapFill(picture, new Matrix(1, 0, 0, 1, 1, 1), repeat);
    shape.graphics.drawRect(x, 1, width, 3);
    return shape;
  };
  // Each function draws the picture into the target, which may be the same bitmap. The cases cover
  // skewing with smoothing, mirroring, blend modes, a clip rectangle, plain and repeated fills,
  // regions, a filter and blended copying. One region begins at (9, 9), outside of the picture.
  const shown: ((target: BitmapData, picture: BitmapData) => void)[] = [
    (to, picture) => to.draw(new Bitmap(picture), new Matrix(1.5, 0.5, 0, 1, 1, 0), null, null, null, true),
    (to, picture) => to.draw(picture, new Matrix(-1, 0, 0, 1, 8, 0), null, 'difference'),
    (to, picture) => to.draw(new Bitmap(picture), new Matrix(1, 0, 0, 1, 2, 1), null, 'add', new Rectangle(3, 1, 3, 2)),
    (to, picture) => to.draw(fillWith(picture, 1.5, 4, false)),
    (to, picture) => to.draw(fillWith(picture, 0, 8, true), new Matrix(0.5, 0, 0, 0.5, 1, 1)),
    (to, picture) => to.draw(Object.assign(new Bitmap(picture), { region: new Rectangle(1, 1, 3, 2) })),
    (to, picture) => to.draw(Object.assign(new Bitmap(picture), { region: new Rectangle(9, 9, 3, 2) })),
    (to, picture) => to.draw(Object.assign(new Bitmap(picture), { filters: [new GlowFilter(0xff, 1, 3, 3)] })),
    (to, picture) => to.copyPixels(picture, new Rectangle(0, 0, 5, 3), new Point(2, 1), null, null, true),
  ];
  for (const [i, show] of shown.entries()) {
    const own = new BitmapData(8, 4, true, 0);
    // Every third pixel is transparent and the others are opaque with different colours, so a
    // shifted or doubly blended pixel shows up. The largest summand, 31 * 0x50307, stays below
    // 0x1000000 and leaves the alpha alone.
    own.setVector(
      own.rect,
      Vector$uint.from(Array.from({ length: 32 }, (_, i) => (i % 3 ? 0xff000000 + 0x50307 * i : 0))),
    );
    const other = own.clone();
    // The separate target must come first, because the second call changes the bitmap that serves
    // as the source of both.
    show(other, own);
    show(own, own);
    assert.equal(own.compare(other), 0, `a bitmap is drawn into itself as into another one, case ${i}`);
  }
});

testOnBothVersions('draw ignores the masks of timelines: the mask draws nothing, the masked object is complete', () => {
  startContext();
  const layer = box(new Shape(), 0, 0, 0, 1, 1);
  const shown = box(new Shape(), 0xff0000, 0, 0, 8, 2);
  setMaskingLayer(layer.__internal, true);
  maskByLayer(shown.__internal, layer.__internal);
  const b = new BitmapData(8, 4, true, 0);
  const version = b._version;
  b.draw(layer);
  // An unchanged version means that the bitmap wasn't even touched, which is more than looking the
  // same.
  assert.equal(b._version, version);
  assert.deepEqual(drawn(shown), ['rrrrrrrr', 'rrrrrrrr', '........', '........']);
  assert.equal(shown.__internal.__mask, layer.__internal);
});

testOnBothVersions('applyFilter draws the whole result of a filter, also where it extends beyond the source', () => {
  startContext();
  /** A filter that draws the picture twice, the second time two pixels further right. */
  const echo = {
    __bounds: (rect: Rectangle) => rect.__setTo(rect.x, rect.y, rect.width + 1.5, rect.height),
    __boundsDraw: (rect: Rectangle) => echo.__bounds(rect),
    __apply(ctx: WebGLContext2D, source: BitmapData) {
      const result = createBuffer(source._width, source._height);
      // The context is the one that is painting the target, so the filter has to restore its state
      // before the result can be drawn with it.
      ctx.saveAndReset().setRenderToBitmapData(result).drawImage(source, false);
      ctx.translate(2, 0).drawImage(source, false);
      ctx.restore();
      return result;
    },
  } as unknown as BitmapFilter;
  const source = box(new Shape(), 0xff0000, 0, 0, 8, 4);
  const picture = new BitmapData(8, 4, true, 0);
  picture.draw(source);
  const target = new BitmapData(8, 4, true, 0xff0000ff);
  const version = target._version;
  // The destination lies right of the bitmap, whose columns end at 7, and the next call has no
  // filter. Neither may change the target.
  target.applyFilter(picture, new Rectangle(0, 0, 1, 2), new Point(8, 0), echo);
  target.applyFilter(picture, new Rectangle(0, 0, 1, 2), new Point(1, 0), null);
  assert.equal(target._version, version);
  // The copies land in columns 1 and 3, and the gap between them becomes transparent, as the
  // result replaces the old blue pixels instead of being blended with them.
  target.applyFilter(picture, new Rectangle(0, 0, 1, 2), new Point(1, 1), echo);
  // The source region reaches beyond the picture, and the result beyond the target, so just two
  // red pixels in the corner remain.
  target.applyFilter(picture, new Rectangle(3, 3, 9, 9), new Point(6, 3), echo);
  assert.deepEqual(rowsOf(target), ['bbbbbbbb', 'br.rbbbb', 'br.rbbbb', 'bbbbbbrr']);
  const opaque = new BitmapData(8, 4, false, 0xff);
  opaque.applyFilter(picture, new Rectangle(0, 0, 1, 2), new Point(1, 1), echo);
  assert.equal(opaque.getPixel32(2, 1), 0xff000000, 'the pixel between both copies is opaque');
  opaque.applyFilter(opaque, opaque.rect, new Point(), new GlowFilter(0xff0000, 1, 4, 4, 9, 1, true));
  assert.equal(rowsOf(opaque)[0], 'rrrrrrrr', 'an inner glow also begins at the edges of an opaque bitmap');
  // From 0.5 to 0.5 + 1 + 1.5 = 3, rounded outwards to whole pixels, gives x = 0 and a width of 3.
  assert.equal(String(target.generateFilterRect(new Rectangle(0.5, 0, 1, 2), echo)), '(x=0, y=0, w=3, h=2)');
  // Unlike applyFilter, which ignores a missing filter, this method throws an error.
  assert.throws(() => target.generateFilterRect(target.rect, null!), { id: 2007 });
  const sheet = new BitmapData(8, 4, true, 0xff0000ff);
  sheet.applyFilter(sheet, new Rectangle(3, 1, 2, 2), new Point(3, 1), new GlowFilter(0xff0000, 1, 4, 4, 9, 1, true));
  assert.equal(rowsOf(sheet)[0], 'bbbbbbbb', 'pixels around the region are read by the filter, but not changed');
  const halo = new BitmapData(8, 8, true, 0);
  const glow = new GlowFilter(0xff0000, 1, 5, 5, 99);
  // Around the region of 2 by 2 pixels at (3, 3), the glow needs three pixels on each side to
  // reach all edges: 3 + 2 + 3 = 8. The colour bounds below enclose the pixels whose alpha isn't
  // 0.
  halo.applyFilter(picture, new Rectangle(0, 0, 2, 2), new Point(3, 3), glow);
  assert.equal(
    String(halo.getColorBoundsRect(0xff000000, 0, false)),
    '(x=0, y=0, w=8, h=8)',
    'the glow reaches all edges of the bitmap',
  );
  assert.equal(String(halo.generateFilterRect(new Rectangle(3, 3, 2, 2), glow)), '(x=0, y=0, w=8, h=8)');
});
