/*
 * Checks when objects get a bitmap cache, how large it is and what makes it stale, using a fake
 * stage and a fake bitmap module instead of a GPU. The tests build small trees with box and group,
 * change something, and let stage.validate draw frames. buildsOf counts how often
 * BitmapCache.redraw runs meanwhile, so an unchanged count means that the cached bitmap was shown
 * again. Sizes are compared with the bounds of the content plus filter margins and one pixel on
 * each side.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import '../../../../tools/testing/fakes/bitmap';
import { FakeStage } from '../../../../tools/testing/fakes/stage';
import type { DisplayObject } from '../../display/DisplayObject';
import { Shape } from '../../display/Shape';
import { Sprite } from '../../display/Sprite';
import { BitmapFilter } from '../../filters/BitmapFilter';
import { Rectangle } from '../../geom/Rectangle';
import { type BitmapStore, createBuffer } from '../bitmap/BitmapStore';
import { current } from '../now';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { BitmapCache } from './bitmapCache';
import { clearUnusedCaches } from './idleCaches';
import { setFilters } from './look';

let stage: FakeStage;
beforeEach(() => {
  stage = FakeStage.start();
  // The frame number is shared by the whole module graph, and one test moves it to 1000, so it is
  // set back each time.
  current.frame = 1;
});
const box = (size = 10, x = 0, y = 0): Shape => {
  const shape = new Shape();
  shape.graphics.beginFill(0xff0000);
  shape.graphics.drawRect(0, 0, size, size);
  shape.x = x;
  shape.y = y;
  return shape;
};
const group = (...children: DisplayObject[]): Sprite => {
  const sprite = new Sprite();
  for (const child of children) sprite.addChild(child);
  return sprite;
};
/** A filter that draws nothing, but needs `margin` pixels around its object. */
class Margin extends BitmapFilter {
  constructor(readonly margin: number) {
    super();
  }
  override __settings(): unknown[] {
    return [this.margin];
  }
  override __bounds(rect: Rectangle): Rectangle {
    // The given rectangle itself has to grow: BitmapCache ignores the return value when it applies
    // filters one after another.
    return rect.__inflate(this.margin, this.margin);
  }
  override __apply(_ctx: WebGLContext2D, source: BitmapStore): BitmapStore {
    // The result must be a new bitmap, because the cache disposes the source as soon as the filter
    // has been applied.
    return createBuffer(source._width, source._height);
  }
}
const filter = (margin = 0) => new Margin(margin);
/** Returns a function that draws some frames and then tells how often the object was drawn into its cache so far. */
function buildsOf(object: DisplayObject, frames = 3): () => number {
  let builds = 0;
  const cache = object.__internal.__getCache();
  // The property on the instance hides the method of the prototype, which is still called to do
  // the work. The count belongs to this one cache, and stops if the object gets another one after
  // a disposal.
  cache.redraw = (...args) => {
    builds++;
    BitmapCache.prototype.redraw.apply(cache, args);
  };
  return () => {
    // Drawing more than one frame also reveals a cache that is needlessly drawn again in the
    // frames after a change.
    for (let i = 0; i < frames; i++) stage.validate();
    return builds;
  };
}

test('filters, masks, scroll rectangles and some blend modes need a bitmap cache', () => {
  const needs = (set: (o: Sprite, other: Sprite) => void): boolean => {
    // Each case gets a fresh pair of siblings, so that no setting carries over from the case
    // before.
    const [object, other] = [group(box()), group(box())];
    stage.addChild(object);
    stage.addChild(other);
    set(object, other);
    stage.validate();
    return object.__internal._cache !== null;
  };
  const alphaChild = (object: Sprite) => {
    (object.getChildAt(0) as Shape).blendMode = 'alpha';
  };
  // The answer is about the first parameter of each function. In the last two cases that is the
  // mask, and the second parameter is the object it masks.
  const cases: [boolean, string, (o: Sprite, other: Sprite) => void][] = [
    [false, 'cacheAsBitmap alone', (o) => Object.assign(o, { cacheAsBitmap: true })],
    [false, 'a layer without a child that requires it', (o) => Object.assign(o, { blendMode: 'layer' })],
    [true, 'a layer with an alpha child', (o) => alphaChild(Object.assign(o, { blendMode: 'layer' }))],
    [true, 'a blend mode that reads the target', (o) => Object.assign(o, { blendMode: 'multiply' })],
    [true, 'a filter', (o) => setFilters(o.__internal, [filter()])],
    [true, 'a scroll rectangle', (o) => Object.assign(o, { scrollRect: new Rectangle(0, 0, 5, 5) })],
    [true, 'a masked object', (o, mask) => Object.assign(o, { mask })],
    [false, 'a mask', (mask, o) => Object.assign(o, { mask })],
    [
      true,
      'a mask, if `cacheAsBitmap` is set for it and for the masked object',
      (mask, o) => {
        Object.assign(o, { mask, cacheAsBitmap: true });
        mask.cacheAsBitmap = true;
      },
    ],
  ];
  for (const [expected, name, set] of cases) assert.equal(needs(set), expected, name);
});

test('a bitmap cache stays valid when its object moves, but not when content, scale or rotation change', () => {
  const glowing = group(box(20));
  setFilters(glowing.__internal, [filter(5)]);
  const parent = group(glowing);
  stage.addChild(parent);
  const builds = buildsOf(glowing);
  const after = (change: () => void) => {
    // Drawing frames before the change settles whatever is still outstanding, so the difference
    // counts just the redraws that the change causes.
    const before = builds();
    change();
    return builds() - before;
  };
  assert.equal(builds(), 1);
  // 20 for the box, 2 * 5 for the filter margin and 2 * 1 for the border make 32.
  const bitmap = glowing.__internal._cache?.bitmap;
  assert.deepEqual(
    [bitmap?._width, bitmap?._height],
    [32, 32],
    'the box, with the filter margin and a pixel on each side',
  );
  assert.equal(stage.validate(), null, 'an unchanged screen is not drawn again');
  assert.deepEqual(
    [
      after(() => {
        parent.x = 30;
      }),
      after(() => {
        glowing.y = 7.35;
      }),
      after(() => {
        glowing.alpha = 0.5;
      }),
    ],
    [0, 0, 0],
  );
  assert.equal(glowing.__internal._cache?.bitmap, bitmap);
  assert.deepEqual(
    [
      after(() => {
        // Rotation and scale alter the part of the world matrix that BitmapCache.update compares,
        // while a mere move is left out of that comparison. The moved child and the new filter
        // change the content instead.
        parent.rotation = 30;
      }),
      after(() => {
        glowing.scaleX = 2;
      }),
      after(() => {
        (glowing.getChildAt(0) as Shape).x = 3;
      }),
      after(() => setFilters(glowing.__internal, [filter(6)])),
    ],
    [1, 1, 1, 1],
  );
  setFilters(glowing.__internal, []);
  stage.validate();
  assert.equal(glowing.__internal._cache, null, 'without filters, the object needs no cache');
});

test('the cache of a masked object stays valid while object and mask move together', () => {
  // The mask covers 20 to 50 in both directions, well inside the picture of 100, so the cache is
  // 30 + 2 = 32 pixels wide.
  const [picture, mask] = [group(box(100)), box(30, 20, 20)];
  const parent = group(picture, mask);
  stage.addChild(parent);
  picture.mask = mask;
  const builds = buildsOf(picture);
  assert.equal(builds(), 1);
  assert.equal(picture.__internal._cache?.bitmap?._width, 32, 'the part inside the mask, with a pixel on each side');
  // Moving the parent shifts picture and mask alike. Moving either one alone changes which part of
  // the picture shows, so the next two steps each cost one redraw.
  parent.x = 50;
  assert.equal(builds(), 1);
  mask.x += 10;
  assert.equal(builds(), 2);
  picture.x += 10;
  assert.equal(builds(), 3);
  // The mask now has a square of 40 over the one of 30, which makes the cache 40 + 2 = 42 pixels
  // wide.
  mask.graphics.drawRect(0, 0, 40, 40);
  assert.equal(builds(), 4);
  assert.equal(picture.__internal._cache?.bitmap?._width, 42);
  // Nothing of the picture is left inside the mask, but the cache still keeps a bitmap one pixel
  // wide.
  mask.x = 1000;
  assert.equal(builds(), 5);
  assert.equal(picture.__internal._cache?.bitmap?._width, 1, 'the mask hides the whole object');
});

test('a cache shows a child with smoothing while it moves, and without it once it stops', () => {
  const moving = box(20);
  // The second box keeps the size of the cache constant: the moving one ends at 6 + 20 = 26 at
  // most, inside the 30 of its neighbour.
  const glowing = group(moving, box(30));
  setFilters(glowing.__internal, [filter()]);
  stage.addChild(glowing);
  const builds = buildsOf(glowing, 1);
  const frames = Array.from({ length: 9 }, (_, frame) => {
    // The child moves to 2, 4 and 6 in frames 1 to 3, and counts as moving from the second step
    // on. When it stops, one more redraw replaces the smoothed picture, and after that the count
    // stays at 5.
    if (frame < 4) moving.x = 2 * frame;
    return `${builds()}${moving.__internal.__isInMotion ? ' smooth' : ''}`;
  });
  assert.deepEqual(frames, ['1', '2', '3 smooth', '4 smooth', '5', '5', '5', '5', '5']);
});

test('the cache of an unchanged mask is made again after it was disposed as idle', () => {
  const [picture, mask] = [group(box(100)), group(box(50))];
  stage.addChild(picture);
  stage.addChild(mask);
  setFilters(mask.__internal, [filter(2)]); // so that the mask has a cache
  picture.mask = mask;
  const cached = () => [picture, mask].map(({ __internal }) => __internal._cache !== null);
  stage.validate();
  assert.deepEqual(cached(), [true, true]);
  // A hidden picture is no longer drawn and its mask isn't needed either, so by frame 1000 both
  // caches count as idle.
  picture.visible = false;
  stage.validate();
  current.frame = 1000;
  clearUnusedCaches();
  assert.deepEqual(cached(), [false, false]);
  // Nothing about the mask itself has changed, so its cache must come back simply because it is
  // missing.
  picture.visible = true;
  stage.validate();
  assert.deepEqual(cached(), [true, true]);
});

test('the cache of an object much larger than the canvas holds only the part near the canvas', () => {
  const world = group(box(5000));
  setFilters(world.__internal, [filter()]);
  stage.addChild(world);
  const builds = buildsOf(world);
  builds();
  const cache = world.__internal._cache?.bitmap;
  // The sizes imply a canvas of 640 by 480: 1.5 * 640 + 2 = 962 and 1.5 * 480 + 2 = 722. There is
  // no spare part to the left or above, where the object ends.
  assert.deepEqual([cache?._width, cache?._height], [962, 722], 'the canvas, and half a canvas to the right and below');
  // The cached part reaches to 960 in the object, which is now at 960 - 300 = 660 on the canvas
  // and still beyond its right edge at 640.
  world.x = -300;
  assert.equal(builds(), 1, 'the cached part still covers the canvas');
  // Now it would end at 960 - 400 = 560 and leave a gap, so the cache is drawn again. This time
  // there is content on the left as well, which gives 2 * 640 + 2 = 1282.
  world.x = -400;
  assert.equal(builds(), 2);
  assert.equal(world.__internal._cache?.bitmap?._width, 1282);
});

test('the cache of a container has room for the filters of a cached child', () => {
  const inner = group(box(20));
  setFilters(inner.__internal, [filter(5)]);
  inner.x = 100;
  const outer = group(inner);
  setFilters(outer.__internal, [filter(3)]);
  stage.addChild(outer);
  // The left edge lies at 100 - 5 - 3 - 1 = 91, and the width is 20 + 2 * (5 + 3) + 2 = 38.
  const builds = buildsOf(outer);
  assert.equal(builds(), 1);
  assert.equal(
    outer.__internal._cache?.layout.toCanvas.tx,
    91,
    'both filter margins and a pixel to the left of the child',
  );
  assert.equal(outer.__internal._cache?.bitmap?._width, 38);
  // A change two levels down must also reach the cache of the outer container, which holds a
  // picture of the inner one.
  (inner.getChildAt(0) as Shape).y = 2;
  assert.equal(builds(), 2);
});
