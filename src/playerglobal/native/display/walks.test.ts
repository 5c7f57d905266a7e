/*
 * Checks what a frame draws, and what its predraw visits, after a change in the display tree. Each
 * test builds a small tree on its own fake stage, changes it and validates the stage. `draw`
 * condenses the log of that frame into a string in which boxes are told apart by their x, while
 * `visited` records calls of `__predraw` instead. A change affects more than one frame, so tests
 * that need a quiet start call `rest` first.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { FakeStage } from '../../../../tools/testing/fakes/stage';
import { BitmapData } from '../../display/BitmapData';
import type { DisplayObject } from '../../display/DisplayObject';
import { Shape } from '../../display/Shape';
import { Sprite } from '../../display/Sprite';
import { pixels } from '../bitmap/BitmapStore';

let stage: FakeStage;
beforeEach(() => {
  stage = FakeStage.start();
});
const box = (x: number, size = 10): Shape => {
  const shape = new Shape();
  shape.graphics.beginFill(0xff0000);
  shape.graphics.drawRect(0, 0, size, size);
  shape.x = x;
  return shape;
};
const group = (...children: DisplayObject[]): Sprite => {
  const sprite = new Sprite();
  for (const child of children) sprite.addChild(child);
  return sprite;
};
/** Draws a frame. Returns the x of each box that is drawn, and "=" for each reuse of quads. Null: nothing was drawn. */
const draw = (): string | null => {
  const log = stage.validate();
  // Null differs from an empty string, which stands for a frame that was drawn without any box, as
  // when the last one disappears.
  if (!log) return null;
  // The x is the second to last word: a line that ends in `100 0` yields `100`.
  return log
    .filter((line) => line.startsWith('  at ') || line === 'repeat')
    .map((line) => (line === 'repeat' ? '=' : line.split(' ').slice(-2)[0]))
    .join(' ');
};
const rest = (): void => {
  while (draw() !== null);
  for (let i = 0; i < 3; i++) draw(); // until nothing is in motion any more
};
/** Returns the names of the objects that the predraw visits after a change. */
const visited = (all: Record<string, DisplayObject>, change: () => void): string => {
  rest();
  const names: string[] = [];
  for (const [name, { __internal: o }] of Object.entries(all)) {
    // Taken from the prototype, so a repeated call for the same object wraps the original method
    // again and not the wrapper of the last call.
    const { __predraw } = Object.getPrototypeOf(o);
    o.__predraw = function (...args) {
      if (!names.includes(name)) names.push(name);
      return __predraw.apply(this, args);
    };
  }
  change();
  stage.validate();
  return names.join(' ');
};

test('after a change, two frames are drawn, the second one from reused quads', () => {
  const [a, b] = [box(100), box(200)];
  stage.addChild(group(a, b));
  stage.addChild(box(300));
  assert.deepEqual([draw(), draw(), draw()], ['100 200 300', '=', null]);
  a.x = 150;
  // Only `a` is drawn anew. The other two boxes each reuse their quads, and the next frame repeats
  // everything at once.
  assert.deepEqual([draw(), draw(), draw()], ['150 = =', '=', null]);
  b.graphics.clear();
  assert.deepEqual([draw(), draw(), draw()], ['= =', '=', null]);
});

test('the predraw visits only changed objects and their ancestors', () => {
  const [a, b, c] = [box(10), box(20), box(30)];
  const inner = group(a, b);
  const outer = group(inner, group(c));
  stage.addChild(outer);
  const all = { outer, inner, a, b, c };
  // The changes build on each other. `b` is removed in the sixth, so the last one finds only `a`
  // in `inner`. The move of `a` to 99 visits nothing because `inner` is hidden by then.
  const changes: [() => void, string][] = [
    [() => {}, ''],
    [() => (b.alpha = 0.5), 'outer inner b'],
    [() => (inner.x = 5), 'outer inner b a'],
    [() => (inner.alpha = 0.5), 'outer inner'],
    [() => a.graphics.drawRect(20, 0, 5, 5), 'outer inner a'],
    [() => inner.removeChild(b), 'outer inner'],
    [() => (inner.visible = false), 'outer'],
    [() => (a.x = 99), ''],
    [() => (inner.visible = true), 'outer inner a'],
  ];
  for (const [change, expected] of changes) assert.equal(visited(all, change), expected, String(change));
});

test('an object that is moved off the canvas or hidden disappears, and shows again when it is back', () => {
  const a = box(100);
  stage.addChild(group(a));
  rest();
  a.x = 700;
  assert.deepEqual([draw(), draw(), draw()], ['', '=', null]);
  a.x = 650;
  assert.equal(draw(), null, 'moves outside');
  a.x = 640;
  assert.equal(draw(), null, 'touches the edge');
  // The x is the left edge of the box, so at 639 one column of pixels is back in view.
  a.x = 639;
  assert.equal(draw(), '639');
  a.visible = false;
  assert.deepEqual([draw(), draw(), draw()], ['', '=', null]);
  a.visible = true;
  assert.equal(draw(), '639');
  a.alpha = 0.005;
  assert.equal(draw(), '');
  stage.removeChildAt(0);
  assert.equal(draw(), '');
  assert.equal(draw(), '');
  assert.equal(draw(), null);
});

test('an object is drawn with smoothing while it moves, and without it once it stops', () => {
  const shape = box(0);
  const moving = group(shape);
  stage.addChild(group(moving));
  const smooth: (boolean | null)[] = [];
  shape.__internal.__draw = (_ctx, smoothing) => smooth.push(smoothing);
  for (const x of [1, 2, 3, 3, 3, 3]) {
    moving.x = x;
    if (!stage.validate()) smooth.push(null);
  }
  // The fourth frame finds that the motion has ended and draws without smoothing. The fifth adds
  // no entry, because it reuses quads without calling `__draw`. The sixth draws nothing.
  assert.deepEqual(smooth, [false, true, true, false, null]);
});

test('after a change of a mask, the predraw visits the masked object', () => {
  const masks = group(box(0));
  const maskParent = group(masks);
  const masked = box(10);
  const far = group(masked);
  stage.addChild(far);
  stage.addChild(maskParent);
  masked.mask = masks;
  // `masks` is listed to show that it isn't visited itself: its changes reach the predraw through
  // `masked`.
  const all = { far, masked, masks };
  assert.equal(
    visited(all, () => (masks.getChildAt(0) as Shape).graphics.drawRect(20, 0, 9, 9)),
    'far masked',
  );
  assert.equal(
    visited(all, () => (maskParent.x = 5)),
    'far masked',
  );
  // `visited` rests before it applies a change, so the removal itself isn't counted below, only
  // the move.
  maskParent.removeChild(masks);
  assert.equal(
    visited(all, () => (masks.x = 5)),
    'far masked',
    'also if the mask has no parent',
  );
});

test('an object with the blend mode "erase" is drawn only inside a layer', () => {
  const eraser = box(20);
  const layer = group(box(10), eraser);
  stage.addChild(layer);
  eraser.blendMode = 'erase';
  assert.equal(draw(), '10');
  // The eraser counts for the bounds although it isn't drawn: the boxes span 10 to 30, which makes
  // 20.
  assert.deepEqual([layer.width, layer.__internal._cache !== null], [20, false]);
  layer.blendMode = 'layer';
  draw();
  assert.ok(layer.__internal._cache);
  layer.removeChild(eraser);
  assert.equal(draw(), '10');
  assert.equal(layer.__internal._cache !== null, false);
});

test('a drawing is drawn again after a change of the bitmap that fills it', () => {
  const bitmap = new BitmapData(4, 4);
  const painted = new Shape();
  painted.graphics.beginBitmapFill(bitmap);
  painted.graphics.drawRect(0, 0, 4, 4);
  const parent = group(painted);
  stage.addChild(parent);
  rest();
  const change = () => {
    bitmap.__endModifyPixels();
    // Without a new count, `markChangedBitmaps` would return before it checks any object.
    pixels.changes++;
  };
  change();
  assert.notEqual(draw(), null);
  rest();
  stage.removeChild(parent);
  rest();
  // This change drops the drawing from the list of watched objects, as it is off the stage. Adding
  // it again must put it back, or the last change would go unnoticed.
  change();
  assert.equal(draw(), null);
  stage.addChild(parent);
  assert.notEqual(draw(), null);
  rest();
  change();
  assert.notEqual(draw(), null, 'also after the drawing was off the stage');
});
