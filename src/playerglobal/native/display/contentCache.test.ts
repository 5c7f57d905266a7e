/*
 * Checks when rasters of film symbols and drawings are made, kept, shared and disposed, with a
 * fake stage and fake bitmaps. The tests place objects, draw them with `stage.validate()`, and
 * after a change compare bitmaps by identity and by `_invalid`. Expiry depends on `current.frame`,
 * which is set by hand before `clearUnusedCaches` is called, so no test has to wait.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import '../../../../tools/testing/fakes/bitmap';
import { FakeStage } from '../../../../tools/testing/fakes/stage';
import { square } from '../../../../tools/testing/fakes/timelines';
import { RenderingMode } from '../../display/enumerations';
import { Shape } from '../../display/Shape';
import { Sprite } from '../../display/Sprite';
import { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { swf } from '../format/swf/registry';
import { current } from '../now';
import type { BitmapPart } from '../renderer/raster/BitmapPart';
import { FilmDrawing } from '../symbols/FilmDrawing';
import { addVideoObject, clearUnusedCaches } from './idleCaches';

let stage: FakeStage;
let film = 0;
beforeEach(() => {
  // At this rate the 48 frames of the expiry tests are two seconds.
  stage = Object.assign(FakeStage.start(), { _frameRate: 24 });
  film = swf.register();
  // Some tests advance the frame, one of them to 5000, so each has to start from 1 again.
  current.frame = 1;
});
const box = (): Shape => {
  const shape = new Shape();
  shape.graphics.beginFill(0xff0000);
  shape.graphics.drawRect(0, 0, 40, 40);
  return shape;
};
/** Adds an instance of a film symbol without animation to the stage. `place` sets what its film defines. */
function instance(children: number, symbol = 5, place?: (sprite: Sprite) => void): Sprite {
  const sprite = new Sprite();
  for (let i = 0; i < children; i++) sprite.addChild(box());
  place?.(sprite);
  // Comes after the children and `place`, since a change of the content ends `__staticContent`.
  // Instances with the same film and symbol numbers can share a cache.
  Object.assign(sprite.__internal, { __swfUID: film, __swfTagUID: symbol, __staticContent: true });
  stage.addChild(sprite);
  return sprite;
}
/**
 * The first part is the bitmap that `ContentCache.make` adds. Null if the sprite has no content
 * cache.
 */
const rasterOf = ({ __internal: o }: Sprite): BitmapStore | null =>
  (o._contentCache?._parts[0] as BitmapPart | undefined)?.bitmap ?? null;

test('a symbol with ten visible children has a content cache, unless it is nine-sliced or too large', () => {
  // Nine children and the sprite's own drawing make ten, the minimum.
  const withDrawing = instance(9, 2, ({ graphics }) => {
    graphics.beginFill(1);
    graphics.drawRect(0, 0, 5, 5);
  });
  // Only nine of the ten children are shown, one too few.
  const withHidden = instance(10, 3, (o) => ((o.getChildAt(0) as Shape).visible = false));
  const sliced = instance(10, 4, (o) => (o.scale9Grid = new Rectangle(10, 10, 10, 10)));
  // The raster would be more than 200 × 40 = 8000 pixels wide, which exceeds the texture limit of
  // the device.
  const huge = instance(10, 6, (o) => (o.scaleX = 200));
  const all = [instance(9, 1), withDrawing, withHidden, sliced, huge, instance(10)];
  const log = stage.validate() ?? [];
  assert.deepEqual(
    all.map((sprite) => rasterOf(sprite) !== null),
    [false, true, false, false, false, true],
  );
  assert.equal(log.filter((line) => line.startsWith('target') && line !== 'target(-1)').length, 2);
  // 40 pixels and a margin of one on each side.
  assert.equal(rasterOf(all.at(-1)!)?._width, 42);
});

test('a content cache stays valid after moves, turns and small changes of scale, not after changes of a child', () => {
  const sprite = instance(10);
  // The scale and position are changed on a parent, so that the sprite's world matrix changes but
  // its content doesn't.
  const container = new Sprite();
  stage.addChild(container);
  container.addChild(sprite);
  stage.validate();
  const first = rasterOf(sprite);
  const after = (change: Partial<Sprite>) => {
    Object.assign(container, change);
    stage.validate();
    return rasterOf(sprite);
  };
  assert.equal(after({ x: 30, rotation: 40 }), first);
  assert.equal(after({ rotation: 0, scaleX: 1.25 }), first);
  assert.equal(first?._width, 42);
  // A scale of 1.25 still suits the first raster, 1.26 doesn't. The new width is 40 × 1.26 = 50.4,
  // plus 2 for the margins, rounded up to 53.
  const larger = after({ scaleX: 1.26 });
  assert.deepEqual([larger?._width, first?._invalid], [53, true]);
  assert.equal(after({ scaleX: 1 }), larger, 'the new raster is drawn into the same bitmap');
  assert.equal(larger?._width, 42);
  // Moving a child ends `__staticContent`. The sprite was the only user of the cache, so the
  // bitmap is disposed too.
  (sprite.getChildAt(0) as Shape).x = 5;
  stage.validate();
  assert.deepEqual([rasterOf(sprite), larger?._invalid], [null, true]);
});

test('instances of a symbol share a content cache, which is disposed with the last of them', () => {
  // All three have symbol 5, but a raster made for scale 1 doesn't suit scale 3, so `large` gets
  // its own.
  const [owner, borrower, large] = [instance(10), instance(10), instance(10, 5, (o) => (o.scaleX = 3))];
  stage.validate();
  const shared = rasterOf(owner);
  assert.ok(shared && rasterOf(borrower) === shared && rasterOf(large) !== shared);
  for (const [sprite, isGone] of [
    [owner, false],
    [borrower, true],
  ] as const) {
    // Makes this sprite leave the shared cache. The first time, the number of users falls from 2
    // to 1 and the bitmap survives; the second time it reaches 0.
    (sprite.getChildAt(0) as Shape).x = 5;
    stage.validate();
    assert.deepEqual([rasterOf(sprite), shared._invalid], [null, isGone]);
  }
});

test("the content cache of a hidden or removed object expires, that of an unchanged visible one doesn't", () => {
  // The symbols differ, so that no raster is kept alive by another instance.
  const resting = instance(10, 1);
  const hidden = instance(10, 2);
  const removed = instance(10, 4);
  const masked = new Sprite();
  masked.addChild(box());
  masked.scrollRect = new Rectangle(0, 0, 20, 20);
  stage.addChild(masked);
  stage.validate();
  hidden.visible = false;
  stage.removeChild(removed);
  stage.validate();
  // Gives one digit per sprite, 1 if it still has its raster. Nothing is drawn between the calls.
  const kept = (frame: number) => {
    current.frame = frame;
    clearUnusedCaches();
    return [resting, hidden, removed].map((sprite) => (rasterOf(sprite) ? 1 : 0)).join('');
  };
  // All were last drawn at frame 1. At 48, 47 frames have passed and every raster remains; at 49
  // it is 48 frames, and only the visible sprite keeps its raster, even at 5000.
  assert.deepEqual([2, 48, 49, 5000].map(kept), ['111', '111', '100', '100']);
  assert.ok(masked.__internal._cache);
});

test('the raster of a removed drawing is reused if the same film shape appears again soon', () => {
  const drawing = new FilmDrawing(square(1), 0);
  const fire = () => {
    const shot = new Shape();
    shot.graphics.__show(drawing)._renderingMode = RenderingMode.QUALITY;
    stage.addChild(shot);
    stage.validate();
    return shot;
  };
  const pictureOf = ({ graphics }: Shape) => graphics.__holder.raster?.bitmap ?? null;
  const end = (shot: Shape, frames: number) => {
    stage.removeChild(shot);
    current.frame += frames;
    clearUnusedCaches();
  };
  const first = fire();
  const picture = pictureOf(first);
  end(first, 1);
  const second = fire();
  assert.equal(pictureOf(second), picture);
  // Also rules out that both pictures are null, which the comparison above would accept.
  assert.equal(picture?._invalid, false);
  // The first shot was gone for one frame when its raster was reused. Here 48 frames pass, which
  // is long enough to dispose it.
  end(second, 48);
  assert.equal(picture?._invalid, true);
});

test('objects of an unloaded film lose their rasters and listeners', () => {
  const sprite = instance(10);
  const video = (_disposed: boolean) => {
    const object = instance(0);
    // Without children these objects get no content cache, so they are registered here for
    // `clearUnusedCaches` to find them.
    addVideoObject(Object.assign(object.__internal, { __netStream: { _disposed } }));
    return object;
  };
  const all = [sprite, video(false), video(true)];
  for (const object of all) object.addEventListener('x', () => {});
  stage.validate();
  const raster = rasterOf(sprite);
  clearUnusedCaches();
  swf.unregister({ uid: film, getHash: () => null } as unknown as Parameters<typeof swf.unregister>[0]);
  clearUnusedCaches();
  assert.deepEqual([rasterOf(sprite), raster?._invalid], [null, true]);
  // The object whose stream was already disposed keeps its listener.
  assert.deepEqual(
    all.map((object) => object.hasEventListener('x')),
    [false, false, true],
  );
});
