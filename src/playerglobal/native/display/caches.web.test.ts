/*
 * Draws small scenes on a stage of 100 by 100 pixels in a page and checks them mostly by the
 * colours of single canvas pixels. A test puts its objects on the stage with show(), changes them,
 * and takes a picture with draw() or screen(), which validate the frame before they read the
 * canvas. Stage, drawing context and frame counter are shared by the tests, so a test that changes
 * global state has to put it back. Some tests also look at the internal caches or count WebGL
 * calls, because the pixels alone can't tell whether a raster was reused.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { clip, film, place, square } from '../../../../tools/testing/fakes/timelines';
import { callsOf } from '../../../../tools/testing/gl';
import { Screen } from '../../../../tools/testing/screen';
import { Bitmap } from '../../display/Bitmap';
import { BitmapData } from '../../display/BitmapData';
import type { DisplayObject } from '../../display/DisplayObject';
import { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import { Shape } from '../../display/Shape';
import { Sprite } from '../../display/Sprite';
import { Stage } from '../../display/Stage';
import { Event } from '../../events/Event';
import { BevelFilter } from '../../filters/BevelFilter';
import { BitmapFilter } from '../../filters/BitmapFilter';
import { BlurFilter } from '../../filters/BlurFilter';
import { ColorMatrixFilter } from '../../filters/ColorMatrixFilter';
import { ConvolutionFilter } from '../../filters/ConvolutionFilter';
import { DropShadowFilter } from '../../filters/DropShadowFilter';
import { GlowFilter } from '../../filters/GlowFilter';
import { NoiseFilter } from '../../filters/NoiseFilter';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { current, debugFlags } from '../now';
import { FilmMovieClip } from '../symbols/FilmMovieClip';
import { Dirty } from './changes';
import { clearUnusedCaches } from './idleCaches';

const SIZE = 100;
// Without a margin, and with noScale and TL below, a stage coordinate is also the position of a
// canvas pixel, which screen() relies on.
Object.assign(document.body.style, { margin: '0', width: `${SIZE}px`, height: `${SIZE}px` });
const stage = new Stage(Sprite, SIZE, SIZE, null, { parent: document.body });
stage.scaleMode = 'noScale';
stage.align = 'TL';

/**
 * Reads nothing back, so tests that count WebGL calls use this instead of draw().
 */
const frame = () => {
  stage.__frames.__validate();
};
/** Draws a frame and returns the pixels of the canvas. */
function draw(): Uint8Array {
  frame();
  const copy = new BitmapData(SIZE, SIZE);
  stage.__ctx.readPixels(copy);
  return copy.__allocPixels();
}
/** Draws a frame. Returns a function that tells the colour at a point of the canvas, in hexadecimal digits. */
function screen(): (x: number, y: number) => string {
  // The pixels are read once, here. The returned function goes on telling the colours of this
  // picture, so after a change screen() has to be called again.
  const pixels = draw();
  return (x, y) => {
    // Four bytes a pixel, row by row from the top: (30, 11) starts at 4 × (1100 + 30) = 4520. The
    // alpha byte is left out of the result.
    const at = 4 * (SIZE * y + x);
    return [...pixels.subarray(at, at + 3)].map((v) => v.toString(16).padStart(2, '0')).join('');
  };
}
const childrenOf = (o: DisplayObject): DisplayObject[] =>
  o instanceof DisplayObjectContainer ? o.__internal._children.map((child) => child.__external) : [];
/** Returns the largest difference between two pictures in any colour channel. */
const difference = (a: Uint8Array, b: Uint8Array): number =>
  a.reduce((most, v, i) => Math.max(most, Math.abs(v - (b[i] ?? v))), 0);
/**
 * Empties the stage first, so that nothing from an earlier test shows through. Later arguments lie
 * above earlier ones.
 */
const show = (...objects: DisplayObject[]) => {
  stage.removeChildren();
  for (const object of objects) stage.addChild(object);
};
/**
 * The fill isn't ended, so a test can add rectangles to the same graphics later without another
 * beginFill.
 */
const shape = (color: number, draw: (g: Shape['graphics']) => void): Shape => {
  const s = new Shape();
  s.graphics.beginFill(color);
  draw(s.graphics);
  return s;
};
const box = (color: number, x: number, y: number, width: number, height = width) =>
  shape(color, (g) => g.drawRect(x, y, width, height));

const group = (...children: DisplayObject[]): Sprite => {
  const sprite = new Sprite();
  for (const child of children) sprite.addChild(child);
  return sprite;
};
const [red, blue, white] = ['ff0000', '0000ff', 'ffffff'];

test('a mask clips by its shape or, if both objects are cached, by its alpha', () => {
  const picture = box(0xff0000, 0, 0, 80);
  const mask = shape(0xff, (g) => g.drawCircle(0, 0, 20));
  mask.x = mask.y = 30;
  show(picture, mask);
  picture.mask = mask;
  let at = screen();
  // The circle has its centre at (30, 30) and a radius of 20. (30, 11) is 19 away from it and
  // shows; (12, 12) is about 25 away and doesn't, though it lies in the circle's bounding box.
  assert.deepEqual([at(30, 30), at(30, 11), at(12, 12), at(60, 30)], [red, red, white, white]);
  // Only the mask moves, yet the picture has to change: the circle now spans 40 to 80, which takes
  // in x = 60 and leaves out x = 30.
  mask.x = 60;
  at = screen();
  assert.deepEqual([at(60, 30), at(30, 30)], [red, white]);
  mask.alpha = 0.5; // has no effect, because the mask clips by its shape
  assert.equal(screen()(60, 30), red);
  picture.cacheAsBitmap = mask.cacheAsBitmap = true; // now the mask clips by its alpha
  // Half of the white background shines through the red: 255 × 0.5 gives 7f in green and blue.
  assert.equal(screen()(60, 30), 'ff7f7f');
});

test('a mask can be a group with a bitmap in it, and an outer mask clips the masked object further', () => {
  const picture = box(0xff0000, 0, 0, 100);
  // The bitmap is fully transparent. It still has to clip by its rectangle, which is why (55, 5)
  // is expected to be red.
  const mask = group(box(1, 10, 10, 10), new Bitmap(new BitmapData(10, 10, true, 0)));
  (mask.getChildAt(1) as Bitmap).x = 50;
  const outer = group(group(picture, mask));
  const outerMask = box(1, 0, 0, 100, 15);
  show(outer, outerMask);
  picture.mask = mask;
  outer.mask = outerMask;
  const at = screen();
  // (15, 17) lies in the inner mask but below the 15 rows of the outer one; (30, 5) lies in the
  // outer mask but between the two parts of the inner one.
  assert.deepEqual([at(15, 12), at(55, 5), at(15, 17), at(30, 5)], [red, red, white, white]);
});

test('only the visible part of a very large drawing is rasterised, until other parts come into view', () => {
  const roof = () =>
    shape(0xff0000, (g) => {
      g.moveTo(-900, 350);
      g.lineTo(200, 20);
      g.lineTo(200, 350);
    });
  const [part, whole] = [roof(), roof()];
  // The two drawings differ only in this flag. This one supplies the picture to compare with; the
  // raster width is read from the other.
  whole.__internal.__scrolls = true;
  const shown = (o: Shape, x: number) => {
    show(o);
    o.x = x;
    return draw();
  };
  // 0 means that there is no raster, so the last check, for more than 1000, also proves that one
  // exists.
  const width = () => part.graphics.__holder.raster?.bitmap?._width ?? 0;
  // the tolerance is necessary because the browser rounds the positions of long edges
  const isSame = (x: number) => difference(shown(part, x), shown(whole, x)) < 32;
  assert.deepEqual([isSame(0), width() < 200], [true, true]);
  assert.deepEqual([isSame(10), width() < 200], [true, true], 'after a small move');
  // The rectangle lies at y = 200, below the canvas. What counts is that a changed drawing is
  // again rasterised only in part.
  for (const { graphics } of [part, whole]) graphics.drawRect(20, 200, 9, 9);
  assert.deepEqual([isSame(10), width() < 200], [true, true], 'after a change of the drawing');
  // Both points are far to the left of the canvas, so the answer can't come from visible pixels.
  // With x = 10, the slanted edge is at y = 203 above the first point, which is inside, and at y =
  // 323 below the second, which is outside.
  assert.deepEqual([part.hitTestPoint(-400, 300, true), part.hitTestPoint(-800, 50, true)], [true, false]);
  // The drawing is 1100 wide and now spans -400 to 700, so a part shows that was far outside
  // before. From here on, a raster of nearly the whole width is expected.
  assert.deepEqual([isSame(500), width() > 1000], [true, true]);
});

test('a rotated and masked drawing between two pixels shows no row twice', () => {
  const [drawing, mask] = [new Shape(), box(0, 0, 0, SIZE)];
  show(drawing, mask);
  drawing.mask = mask;
  // 256 grey levels over 90 pixels are about 2.8 a pixel. Turned by 77 or 103 degrees the gradient
  // runs almost straight down, so neighbouring rows differ by more than one level, and equal rows
  // mean that one was shown twice.
  const fade = new Matrix();
  fade.createGradientBox(90, 90, 0, -45, -45);
  for (const rotation of [77, 103])
    for (let size = 80; size < 90; size++) {
      drawing.graphics.clear(); // forces a new raster, which isn't in the atlas yet
      drawing.graphics.beginGradientFill('linear', [0, 0xffffff], [1, 1], [0, 255], fade);
      drawing.graphics.drawRect(-size / 2, -size / 2, size, size);
      Object.assign(drawing, { x: 50.5, y: 50.5, rotation });
      const at = screen();
      for (let y = 21; y < 80; y++) assert.notEqual(at(50, y), at(50, y - 1), `${rotation}, ${size}: ${y}`);
    }
});

test('the scroll rectangle of a mask shifts and clips the mask', () => {
  const [picture, mask] = [box(0xff0000, 0, 0, 100), group(box(1, 30, 0, 10))];
  mask.scrollRect = new Rectangle(20, 0, 50, 50);
  show(picture, mask);
  picture.mask = mask;
  // The box at 30 to 40 moves left by the 20 of the scroll rectangle and clips at 10 to 20. (35,
  // 5) is where it would clip without the shift.
  const at = screen();
  assert.deepEqual([at(15, 5), at(5, 5), at(35, 5)], [red, white, white]);
});

test('a mask clips an object in another container, also if a container is cached or moves', () => {
  const [picture, mask] = [box(0xff0000, 0, 0, 80), box(1, 0, 0, 20)];
  const [inner, holder] = [group(picture), group(mask)];
  Object.assign(inner, { x: 10, y: 10 });
  show(group(inner, holder));
  picture.mask = mask;
  // Reads three columns of one row, so that each result tells where the mask's 20 pixels are: from
  // 0, from 15 or from 40.
  const places = () => {
    const at = screen();
    return [12, 22, 42].map((x) => at(x, 15));
  };
  assert.deepEqual(places(), [red, white, white]);
  // Makes the container a cached one, while the mask stays outside it in another container. The
  // picture must not change.
  inner.blendMode = 'multiply';
  assert.deepEqual(places(), [red, white, white]);
  inner.blendMode = 'normal';
  holder.x = 15;
  assert.deepEqual(places(), [white, red, white]);
  const [shown, moving] = [group(box(1, 0, 0, 20)), box(0xff0000, 0, 0, 80)];
  show(shown, moving);
  moving.mask = shown.getChildAt(0);
  assert.deepEqual(places(), [red, white, white]);
  // Neither the masked object nor the mask itself changes here, only the parent of the mask. The
  // masked object has to be drawn again all the same.
  shown.x = 40;
  assert.deepEqual(places(), [white, white, red]);
});

test('a scroll rectangle shows only its part of a container, also if that is rotated', () => {
  const content = group(box(0xff0000, 0, 0, 50), box(0xff, 50, 0, 50));
  content.scrollRect = new Rectangle(40, 0, 20, 20);
  show(content);
  let at = screen();
  // The columns 40 to 60 of the content appear at 0 to 20, with the change from red to blue at 50
  // - 40 = 10.
  assert.deepEqual([at(5, 5), at(15, 5), at(25, 5), at(5, 25)], [red, blue, white, white]);
  content.rotation = 45;
  content.x = 50;
  at = screen();
  // The square of 20 now stands on its corner, with its top at (50, 0) and its lowest point at
  // about y = 28. (40, 2) and (60, 2) lie in its bounding box but outside its slanted sides, so
  // clipping by the bounding box would fail here.
  assert.deepEqual([at(50, 5), at(50, 24), at(40, 2), at(60, 2)], [red, blue, white, white]);
});

test('the glow of a child fills the scroll rectangle of its container, and ends at its edges', () => {
  const item = box(0xff0000, 40, 40, 20);
  item.filters = [new GlowFilter(0xff, 1, 6, 6, 20)];
  const list = group(item);
  list.scrollRect = new Rectangle(20, 20, 41, 60);
  show(list);
  const at = screen();
  // Shifted by 20, the item covers 20 to 40 and the view is 41 wide. Column 40 is the last one in
  // which the glow may show; column 41 must stay white.
  assert.deepEqual([at(18, 30), at(30, 18), at(30, 41), at(40, 30), at(41, 30)], [blue, blue, blue, blue, white]);
  list.scrollRect = new Rectangle(0, 0, 1e5, 1e5);
  assert.equal(screen()(38, 50), blue);
  // Without a cache the width counts as SIZE, which makes the assertion fail instead of passing
  // unnoticed.
  assert.ok(
    (list.__internal._cache?.bitmap?._width ?? SIZE) < SIZE / 2,
    'the cache covers only the content, not the whole scroll rectangle',
  );
});

test('an object that a scroll rectangle clips on one side keeps its soft edge on the other sides', () => {
  // The disc starts at 60.6 - 49 = 11.6, so row 11 holds only white and partly covered pixels. The
  // row is read up to column 58, the last one that the scroll rectangle shows, and has to match
  // the picture without a scroll rectangle.
  const topRows = [null, new Rectangle(0, 0, 59, 59)].map((scrollRect) => {
    const disc = group(shape(0xff0000, (g) => g.drawCircle(60.6, 60.6, 49)));
    disc.scrollRect = scrollRect;
    show(disc);
    return draw().subarray(4 * SIZE * 11, 4 * (SIZE * 11 + 59));
  }) as [Uint8Array, Uint8Array];
  assert.ok(difference(...topRows) < 8);
});

test('the shadows of three nested objects show completely', () => {
  const shadowed = (object: DisplayObject) =>
    Object.assign(object, { filters: [new DropShadowFilter(10, 90, 0xff, 1, 0, 0)] });
  // Each shadow falls 10 pixels straight down without blur. The box covers the rows 40 to 50, and
  // each level adds ten more: to 60, 70 and 80. Row 85 stays white.
  show(shadowed(group(shadowed(group(shadowed(box(0xff0000, 40, 40, 10)))))));
  const at = screen();
  assert.deepEqual(
    [45, 55, 65, 75, 85].map((y) => at(45, y)),
    [red, blue, blue, blue, white],
  );
});

test('the blur around a part that a mask or scroll rectangle shows is the same on all sides', () => {
  // Both ways show the same window, 40 to 60. The scroll rectangle moves its content to the
  // origin, so x and y bring it back.
  const cuts: ((o: Sprite, mask: Shape) => void)[] = [
    (o, mask) => Object.assign(o, { mask }),
    (o) => Object.assign(o, { scrollRect: new Rectangle(40, 40, 20, 20), x: 40, y: 40 }),
  ];
  for (const cut of cuts) {
    const picture = group(new Bitmap(new BitmapData(100, 100, false, 0)));
    const mask = box(0, 40, 40, 20);
    show(picture, mask);
    cut(picture, mask);
    picture.filters = [new BlurFilter(8, 8)];
    const at = screen();
    // The window covers the pixels 40 to 59, so 59 + i and 40 - i are equally far outside it. In
    // the second case the box is no mask and shows as a black square, but it stays within the
    // window and doesn't touch the compared pixels.
    for (const i of [1, 2, 3, 4, 5]) {
      assert.equal(at(59 + i, 50), at(40 - i, 50));
      assert.equal(at(50, 59 + i), at(50, 40 - i));
    }
  }
});

test('content that a scroll rectangle shifts into view shows in a cached container, too', () => {
  const content = box(0xff0000, 1000, 1000, 50);
  // At its own coordinates the content lies at 1000, far off the canvas; the scroll rectangle
  // brings it to 0 to 20. A cached container that measured the unshifted content would leave it
  // out.
  content.scrollRect = new Rectangle(1010, 1010, 20, 20);
  const cached = group(content);
  cached.blendMode = 'multiply';
  show(cached);
  const at = screen();
  assert.deepEqual([at(5, 5), at(25, 5)], [red, white]);
});

test('frames use the back buffer only while something that reads the canvas is on it', () => {
  const ctx = stage.__ctx;
  const content = box(0xff0000, 0, 0, 20);
  const multiplied = group(content);
  multiplied.blendMode = 'multiply';
  show(box(0xff, 0, 0, 50), multiplied);
  // The order matters: screen() draws the frame, and only then does the target tell what that
  // frame used.
  const look = (): unknown[] => [screen()(5, 5), ctx.__frameTarget !== null];
  // Red multiplied with blue is black. When the multiplied content leaves the canvas or is hidden,
  // plain blue is left and the back buffer should go, even if the change was made to a child of
  // the blended object.
  const changes: [DisplayObject, object, object][] = [
    [multiplied, { x: 500 }, { x: 0 }],
    [content, { x: 500 }, { x: 0 }],
    [content, { visible: false }, { visible: true }],
  ];
  for (const [object, away, back] of changes) {
    assert.deepEqual(look(), ['000000', true]);
    Object.assign(object, away);
    assert.deepEqual(look(), [blue, false], JSON.stringify(away));
    Object.assign(object, back);
  }
  assert.deepEqual(look(), ['000000', true]);
});

test('a rotated scroll rectangle works in each WebGL context of a page', () => {
  // Kept, and put back after both screens were drawn, so that the following tests work with the
  // context and the stage of this file.
  const { ctx, stage } = current;
  const colors = [1, 2].map(() => {
    const content = group(box(0xff0000, 10, 10, 5), box(0xff0000, 30, 30, 15));
    content.scrollRect = new Rectangle(0, 0, 50, 50);
    content.rotation = 10;
    const other = new Screen(SIZE);
    other.stage.addChild(content);
    other.draw();
    // The pixel in column 29 and row 42. Turned back by 10 degrees it is at about (36, 36), inside
    // the second box and the scroll rectangle. WebGL objects belong to one context, so the second
    // screen fails if it gets something that was made for the first.
    const at = 4 * (SIZE * 42 + 29);
    return other
      .read()
      .subarray(at, at + 4)
      .join();
  });
  Object.assign(current, { ctx, stage });
  assert.deepEqual(colors, ['255,0,0,255', '255,0,0,255']);
});

test('a cached object looks like one that is drawn directly, edges included', () => {
  const look = (size: number, change: Partial<Sprite>) => {
    const disc = shape(0x123456, (g) => g.drawCircle(size, size, 15));
    const object = group(disc);
    Object.assign(object, change);
    show(object);
    const direct = draw();
    // On a white background, multiplying gives the same colours as normal drawing, but it makes
    // the object go through a bitmap cache.
    object.blendMode = 'multiply';
    const cached = draw();
    // Without this check, the test would also pass if both pictures were drawn directly.
    assert.ok(object.__internal._cache);
    assert.ok(difference(direct, cached) <= 2, `${size} ${JSON.stringify(change)}`);
  };
  for (const size of [20, 20.3, 20.8]) for (const x of [0, 0.2, 0.45, 0.7, 0.9]) look(size, { x: 10 + x, y: 10 + x });
  look(20, { x: 40.3, rotation: 30 });
  // The mirrored disc lies above its origin, so y moves it back onto the canvas, to the rows 25.7
  // to 55.7.
  look(20, { scaleX: 1.7, scaleY: -1, y: 60.7 });
});

test('a symbol looks the same when it is drawn from its content cache', () => {
  const symbol = group(...Array.from({ length: 12 }, (_, i) => shape(0x15 * i, (g) => g.drawCircle(7 * i, 10, 8))));
  Object.assign(symbol, { x: 8.4, y: 20, alpha: 0.5 });
  symbol.blendMode = 'multiply';
  show(symbol);
  const direct = draw();
  // A whole pixel keeps the fraction of 0.4, so the edges fall on the pixel grid as before and the
  // two pictures can be compared.
  symbol.x += 1;
  symbol.__internal.__setDirty(Dirty.CONTENT); // so that its bitmap cache is drawn again
  Object.assign(symbol.__internal, { __swfUID: 1, __swfTagUID: 1, __staticContent: true });
  const still = draw();
  assert.ok(symbol.__internal._contentCache);
  // Leaving out the first pixel undoes the move by one column. At the row ends this compares the
  // last column with the first column of the next row, which works because both are white; the
  // last pixel has no partner and counts as equal.
  assert.ok(difference(direct, still.subarray(4)) <= 2, 'equal except for rounding');
});

test('a film symbol shows the changes of a bitmap that a listener has added to it', () => {
  const pixels = new BitmapData(20, 20, false, 0xff0000);
  const bricks = Array.from({ length: 11 }, (_, i) => place(i + 2, 1, { x: 8 * i, y: 50 }));
  const wall = clip(3, [place(1, 2), ...bricks]);
  const root = new FilmMovieClip();
  // The listener must be there before constructFromTag builds the clips. It fills only clips
  // without children, here the empty symbol 2; the added bitmap is no FilmMovieClip, so its own
  // event adds nothing.
  root.addEventListener(Event.ADDED, ({ target }) => {
    if (target instanceof FilmMovieClip && !target.numChildren) target.addChild(new Bitmap(pixels));
  });
  root.constructFromTag(film([square(1), clip(2, []), wall], [[place(1, 3)]]));
  show(root);
  assert.equal(screen()(5, 5), red);
  // Changes the pixels without touching a clip or its list of children, so a raster kept for the
  // symbol would go on showing red.
  pixels.fillRect(pixels.rect, 0x0000ff);
  assert.equal(screen()(5, 5), blue);
});

test('a moving mask takes four draw calls a frame, and new textures only when its size changes', () => {
  const picture = box(0xff0000, 0, 0, 80);
  const mask = shape(0xff, (g) => g.drawCircle(0, 0, 20));
  show(picture, mask);
  picture.mask = mask;
  const wander = () => {
    for (let i = 0; i < 30; i++) {
      Object.assign(mask, { x: i, y: 2 * i, scaleX: 1 + i / 100 });
      frame();
      current.frame++;
      clearUnusedCaches();
    }
  };
  // The first round isn't counted, since it also creates what later frames reuse.
  wander();
  const { createTexture = 0, drawElements = 0 } = callsOf(wander);
  // 4.2 × 30 = 126, so six calls are left over for the occasional new texture. The mask grows from
  // 40 to about 52 pixels in width during a round, which may need some textures but not one a
  // frame.
  assert.ok(createTexture < 5 && drawElements < 4.2 * 30, `${createTexture} textures, ${drawElements} draws`);
});

test('filters run when their object changes, not when it only moves', () => {
  const object = group(box(0xff0000, 0, 0, 30));
  const other = box(0xff, 60, 60, 9);
  show(object, other);
  object.filters = [new GlowFilter(0xff, 1, 3, 3, 3, 1, true), new GlowFilter(0x702178), new DropShadowFilter()];
  frame();
  const drawsOf = (work: () => void): number => {
    const frames = () => {
      for (let i = 0; i < 10; i++) {
        current.frame++;
        work();
        frame();
      }
    };
    frames(); // pictures are copied into the atlas when they are drawn a second time
    return callsOf(frames).drawElements ?? 0;
  };
  // If nothing changes, the ten frames don't draw at all. When one of the objects moves, a single
  // call a frame has to be enough for both, which leaves none for the filters.
  assert.equal(
    drawsOf(() => {}),
    0,
  );
  assert.equal(
    drawsOf(() => other.x++),
    10,
  );
  assert.equal(
    drawsOf(() => object.x++),
    10,
  );
  // The filters are new objects or were read back, but have the same settings. Assigning them must
  // not count as a change.
  assert.equal(
    drawsOf(() => (object.filters = [new GlowFilter(0xff, 1, 3, 3, 3, 1, true), ...object.filters.slice(1)])),
    0,
  );
});

test('changes of a filter that was read from an object have no effect until it is set again', () => {
  const object = box(0xff0000, 20, 20, 30);
  show(object);
  object.filters = [new GlowFilter(0xff, 1, 6, 6, 10)];
  const [glow] = object.filters as [GlowFilter];
  glow.color = 0xff00;
  // Using the changed filter on another object must not carry the change over to the first one.
  box(0, 0, 0, 9).filters = [glow];
  // Forces the object to be drawn again. Otherwise an old raster could hide that the changed
  // filter had taken effect. (35, 19) lies one pixel above the box, in the glow.
  object.graphics.drawRect(50, 20, 9, 30);
  assert.equal(screen()(35, 19), blue);
  object.filters = [glow];
  assert.equal(screen()(35, 19), '00ff00');

  const weights = [1];
  object.filters = [new ConvolutionFilter(1, 1, weights)];
  // With a weight of 1 the filter leaves the picture as it is, with 0 it gives black. The changed
  // array is the one that was passed in, so red shows that the filter in use doesn't follow it.
  weights[0] = 0;
  object.graphics.drawRect(50, 20, 9, 31);
  assert.equal(screen()(35, 35), red);
  object.filters = object.filters.slice();
  assert.equal(screen()(35, 35), '000000');

  // two kinds of filters are an exception: their changes show at the next drawing
  const black = Array.from({ length: 20 }, (_, i) => Number(i === 18));
  // Entry 18 keeps the alpha, and the empty colour rows give black. The noise lies between 0 and 0
  // and is on the blue channel only. Later, entry 14 adds 255 to blue and the noise is fixed at
  // 255, so both end in pure blue.
  for (const filter of [new ColorMatrixFilter(black), new NoiseFilter(1, 0, 0, 4)]) {
    object.filters = [filter];
    assert.equal(screen()(35, 35), '000000');
    const [held] = object.filters;
    if (held instanceof ColorMatrixFilter) held.matrix[14] = 255;
    if (held instanceof NoiseFilter) held.low = held.high = 255;
    object.graphics.drawRect(50, 20, 9, 32);
    assert.equal(screen()(35, 35), blue);
  }
});

test('an error in a filter leaves the object and its surroundings visible', () => {
  class Broken extends BitmapFilter {
    override __settings(): unknown[] {
      return [];
    }
    override __setup(): void {
      throw new Error('a filter');
    }
  }
  const [object, other] = [box(0xff, 10, 10, 20), box(0xff0000, 40, 10, 20)];
  const holder = group(object, other);
  // With a filter on the container, the error happens while the picture of the container is being
  // made. That picture and the sibling in it have to survive.
  holder.filters = [new GlowFilter()];
  object.filters = [new Broken()];
  show(holder);
  const at = screen();
  assert.deepEqual([at(20, 20), at(50, 20), at(80, 80)], [blue, red, white]);
});

test('the debug view tints cached bitmaps and marks their corners', () => {
  const object = box(0xffffff, 0, 0, 30);
  object.scrollRect = new Rectangle(0, 0, 30, 30);
  show(object);
  debugFlags.cacheDebug = true;
  const at = screen();
  // Switched off before the assertion, so that a failure doesn't leave the debug view on for the
  // tests that follow.
  debugFlags.cacheDebug = false;
  assert.deepEqual([at(2, 2), at(15, 15), at(28, 28)], [red, 'bfbfff', red]);
});

test('after random changes, the canvas looks as if everything were drawn anew', () => {
  let seed = 7;
  const random = (n: number) => {
    // A fixed seed gives the same changes in each run, so a failure can be repeated. The product
    // stays below 2^53 and is therefore exact.
    seed = (seed * 48271) % 2147483647;
    return seed % n;
  };
  const pick = <T>(list: readonly T[]): T => list[random(list.length)] as T;
  const place = <T extends DisplayObject>(o: T): T => Object.assign(o, { x: random(50), y: random(50) });
  const leaf = () => place(shape(random(0xffffff), (g) => g.drawCircle(20, 20, 20 + random(20))));
  const all = (o: DisplayObject): DisplayObject[] => [o, ...childrenOf(o).flatMap(all)];
  // An object can't be masked by itself, by something inside it or by something that contains it;
  // in these cases the mask is removed.
  const mask = (o: DisplayObject, by: DisplayObject) =>
    Object.assign(o, { mask: all(o).includes(by) || all(by).includes(o) ? null : by });
  const blend = (o: DisplayObject) =>
    Object.assign(o, { blendMode: pick(['normal', 'multiply', 'layer', 'add', 'alpha', 'erase']) });
  const filters = [[], [new BlurFilter(8, 3)], [new GlowFilter(), new DropShadowFilter()], [new BevelFilter()]];
  const filter = (o: DisplayObject) => Object.assign(o, { filters: pick(filters) });
  // Each of the twelve entries is equally likely, so an entry that is repeated comes up more
  // often: moving has a chance of 3 in 12. The tree itself is never removed, because its parent is
  // the stage, so there is always something to pick.
  const changes = (
    ...looks: ((o: DisplayObject, other: DisplayObject) => void)[]
  ): ((o: DisplayObject, other: DisplayObject) => void)[] => [
    place,
    place,
    place,
    (o) => Object.assign(o, { alpha: random(3) / 2 }),
    (o) => Object.assign(o, { visible: random(3) > 0 }),
    (o) => Object.assign(o, { scrollRect: random(2) ? new Rectangle(random(10), random(10), 30, 30) : null }),
    ...looks,
    (o) => o.parent?.addChild(leaf()),
    (o) => o.parent?.addChild(place(group(leaf(), leaf()))),
    (o) => o.parent !== stage && o.parent?.removeChild(o),
  ];
  // The rounds 0 to 4 mix blend modes and masks, the rounds 5 to 7 use filters.
  const kinds = [changes(blend, mask, mask), changes(filter, filter, filter)] as const;
  for (let round = 0; round < 8; round++) {
    const tree = group(leaf(), group(leaf(), leaf()), leaf());
    show(tree);
    for (let step = 0; step < 12; step++) {
      for (let i = 0; i < 3; i++) pick(kinds[round < 5 ? 0 : 1])(pick(all(tree)), pick(all(tree)));
      // A jump of 60 frames lets rasters grow old, so the clean-up meets both fresh and long
      // unused ones.
      current.frame += pick([1, 1, 60]);
      clearUnusedCaches();
      frame();
      // Nothing has changed since frame(), so this also checks that the picture outlasts a frame
      // without changes.
      const kept = draw();
      // Drops the caches and marks each object as moved and changed, so that the next picture
      // can't rest on earlier work. A difference means that a change above didn't reach a cache.
      for (const { __internal } of all(tree)) {
        __internal._cache?.dispose();
        __internal.__setDirty(Dirty.MATRIX | Dirty.CONTENT);
      }
      assert.ok(difference(kept, draw()) <= 2, `round ${round}, step ${step}`);
    }
  }
});

test('the corners and sides of a stretched nine-slice drawing keep their size', () => {
  const panel = shape(0xff0000, (g) => {
    g.drawRect(0, 0, 8, 8);
    g.beginFill(0x0000ff);
    g.drawRect(3, 3, 2, 2);
  });
  const holder = group(panel);
  holder.scale9Grid = new Rectangle(3, 3, 2, 2);
  holder.scaleX = holder.scaleY = 12; // 96 pixels wide, of which the corners take 6
  show(holder);
  const at = screen();
  // The corners keep 3 pixels each, so the middle 2 units stretch over 96 - 6 = 90 pixels and blue
  // covers 3 to 93. Plain scaling would show it only from 36 to 60.
  const line = [1, 4, 8, 30, 48, 70, 87, 91, 94].map((x) => at(x, 48));
  assert.deepEqual(line, [red, blue, blue, blue, blue, blue, blue, blue, red]);

  const sides = shape(0x0000ff, (g) => {
    g.drawRect(10, 0, 20, 20);
    for (const x of [0, 30]) {
      g.beginFill(0xff0000);
      g.drawRect(x, 0, 10, 20);
    }
  });
  const wide = group(sides);
  wide.scaleX = 2.5; // 100 pixels wide
  show(wide);
  const across = () => {
    const at = screen();
    return [8, 12, 50, 87, 91].map((x) => at(x, 10));
  };
  // Scaled by 2.5, the red sides reach to 25 and start again at 75. With the grid they are 10 wide
  // and blue covers 10 to 90, which changes the columns 12 and 87.
  assert.deepEqual(across(), [red, red, blue, red, red]);
  wide.scale9Grid = new Rectangle(10, 5, 20, 10); // now the red sides take only 20 pixels
  assert.deepEqual(across(), [red, blue, blue, blue, red]);
  // Removing the grid from an object that was already drawn has to bring back the plain scaling.
  wide.scale9Grid = null;
  assert.deepEqual(across(), [red, red, blue, red, red]);
});
