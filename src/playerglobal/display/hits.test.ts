/*
 * The tests check which display objects are found at a point, on a fake stage that is started anew
 * before each test. They build small trees, mostly from squares of 10 pixels, and compare the
 * names of the objects found with the expected ones. For mouse events, the stage finds a target
 * and the path of its ancestors is turned into a string. Within a test, changes to the tree add
 * up, so later assertions depend on the state that earlier steps left.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { FakeStage } from '../../../tools/testing/fakes/stage';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { TextField } from '../text/TextField';
import type { DisplayObject } from './DisplayObject';
import type { InteractiveObject } from './InteractiveObject';
import { Shape } from './Shape';
import { SimpleButton } from './SimpleButton';
import { Sprite } from './Sprite';

let stage: FakeStage;
beforeEach(() => {
  stage = FakeStage.start();
});
/** Names an object, places it at `x` and draws a square of 10 × 10 pixels in it. */
const filled = <T extends Shape | Sprite>(object: T, name: string, x = 0): T => {
  object.name = name;
  object.x = x;
  object.graphics.beginFill(0);
  object.graphics.drawRect(0, 0, 10, 10);
  return object;
};
/**
 * The sprite draws nothing itself, so it can be hit only through its children. They are added in
 * order, which puts the last one on top.
 */
const sprite = (name: string, ...children: DisplayObject[]): Sprite => {
  const s = new Sprite();
  s.name = name;
  for (const child of children) s.addChild(child);
  return s;
};
const namesOf = (list: DisplayObject[]): string => list.map((o) => o.__name).join(' ');
/**
 * Returns the names of the objects that receive mouse events at a point: the ancestors of the target, then the target.
 */
const search = (x: number, y = 5): string => {
  const found: DisplayObject[] = [];
  const target = stage.__internal.__findTarget(x, y);
  // Walks up from the target and puts each ancestor in front. The object at the top, which has no
  // parent, isn't listed, and objects that refuse the mouse are left out. Without a target the
  // result is an empty string.
  for (let o = target; o?.__parentInternal; o = o.__parentInternal) if (o.__acceptsMouse()) found.unshift(o.__external);
  return namesOf(found);
};

test('mouseEnabled, mouseChildren and visible decide which object receives mouse events', () => {
  const below = filled(new Sprite(), 'below');
  const child = filled(new Sprite(), 'child');
  const parent = sprite('parent', child);
  stage.addChild(below);
  stage.addChild(parent);
  // Each row holds `mouseEnabled` and `mouseChildren` of the parent, then the expected path. Only
  // if both are false does the search go on to the sprite below.
  const cases: [boolean, boolean, string][] = [
    [true, true, 'parent child'],
    [false, true, 'child'],
    [true, false, 'parent'],
    [false, false, 'below'],
  ];
  for (const [mouseEnabled, mouseChildren, expected] of cases) {
    Object.assign(parent, { mouseEnabled, mouseChildren });
    assert.equal(search(5), expected, `mouseEnabled: ${mouseEnabled}, mouseChildren: ${mouseChildren}`);
  }
  Object.assign(parent, { mouseEnabled: true, mouseChildren: true });
  (child as InteractiveObject).mouseEnabled = false;
  // The parent has no drawing of its own, but receives the events at the square of its disabled
  // child.
  assert.equal(search(5), 'parent');
  parent.visible = false;
  assert.equal(search(5), 'below');
  assert.equal(search(50), '');
});

test('an object that receives the mouse events of its children is hit where they are, including text fields', () => {
  const text = new TextField();
  text.mouseEnabled = false;
  const label = sprite('label', text);
  label.mouseEnabled = label.mouseChildren = false;
  const box = sprite('box', label);
  const below = filled(new Sprite(), 'below');
  stage.addChild(below);
  stage.addChild(box);
  assert.equal(search(5), 'below', 'a label with the mouse disabled lets clicks through');
  assert.ok(box.hitTestPoint(5, 5), 'hitTestPoint counts the label nevertheless');
  // The box now takes the hits of everything inside it, even though the label and its text refuse
  // the mouse themselves.
  box.mouseChildren = false;
  assert.equal(search(5), 'box');
  const button = new SimpleButton(label);
  button.name = 'button';
  stage.addChild(button);
  assert.equal(search(5), 'button');
  button.mouseEnabled = false;
  assert.equal(search(5), 'below');
  below.hitArea = sprite('area', label);
  below.hitArea.visible = false;
  // x = 50 is far outside the square of `below`, so only the text in the hit area can be the
  // reason for this hit. Neither the invisible area nor the disabled label prevents it.
  assert.equal(search(50), 'below');
});

test('a Shape lets the mouse through to its siblings below, or else passes it to its parent', () => {
  const button = filled(new Sprite(), 'button');
  // `picture` covers the button, and `wide` reaches from 5 to 15. At 5 both shapes let the mouse
  // through to the button; at 12 there is only `wide`, so the group is the target.
  stage.addChild(sprite('group', button, filled(new Shape(), 'picture'), filled(new Shape(), 'wide', 5)));
  assert.deepEqual([search(5), search(12)], ['group button', 'group']);
});

test('masks and scroll rectangles cut off what can be hit', () => {
  const wide = filled(new Sprite(), 'wide');
  wide.scaleX = 4;
  const group = sprite('group', wide);
  stage.addChild(group);
  const mask = filled(new Shape(), 'mask', 20);
  mask.visible = false;
  group.mask = mask;
  // The content reaches from 0 to 40 and the mask from 20 to 30. The mask works although it is
  // invisible and isn't on the stage.
  assert.deepEqual([search(5), search(25)], ['', 'group wide']);
  // The outer mask starts at 24, so only 24 to 30 remains: 22 is in the first mask but not in
  // both.
  mask.mask = filled(new Shape(), 'outer', 24);
  group.mask = mask;
  assert.deepEqual([search(22), search(25)], ['', 'group wide'], 'the mask of the mask counts, too');
  group.mask = null;
  // The rectangle shows the content from 10 to 20 at the group's own origin, that is from 0 to 10.
  // The right edge is outside: 9.9 hits and 10 doesn't.
  group.scrollRect = new Rectangle(10, 0, 10, 10);
  assert.deepEqual(
    [-1, 0, 9.9, 10].map((x) => search(x)),
    ['', 'group wide', 'group wide', ''],
  );
  group.scaleX = 0;
  assert.equal(search(0), '', 'an object scaled to no width is never hit');
});

test('a sprite with a hitArea is hit there instead of at its own content', () => {
  const picture = filled(new Sprite(), 'picture');
  const area = filled(new Sprite(), 'area', 30);
  area.visible = false;
  const button = sprite('button', picture, area);
  stage.addChild(button);
  button.hitArea = area;
  assert.deepEqual([search(5), search(35)], ['', 'button']);
  assert.equal(namesOf(stage.getObjectsUnderPoint(new Point(35, 5))), 'button');
  button.mouseEnabled = false;
  assert.equal(search(35), '', 'a sprite with the mouse disabled receives no events in its hit area either');
  button.mouseEnabled = true;
  const inner = filled(new Sprite(), 'inner', 15);
  inner.hitArea = filled(new Sprite(), 'innerArea', 100);
  inner.hitArea.visible = false;
  inner.addChild(inner.hitArea);
  button.addChild(inner);
  // `inner` is at 15 and its area at 100 within it, so the area covers 115 to 125 on the stage.
  assert.equal(search(120), 'button inner', 'a child with its own hit area is still hit there');
  const text = new TextField();
  text.name = 'text';
  text.x = 200;
  button.addChild(text);
  assert.equal(search(205), 'button text', 'a text field inside the sprite is still hit');
  const other = sprite('other');
  other.hitArea = area;
  // A hit area belongs to one sprite at a time: assigning it to `other` sets the button's to null.
  // As `other` isn't on the stage, nothing is hit at 35.
  assert.deepEqual([button.hitArea, search(35)], [null, '']);
  const frame = filled(new Sprite(), 'frame', 300);
  const pin = filled(new Sprite(), 'pin', 20);
  frame.addChild(pin);
  frame.mouseEnabled = false;
  pin.hitArea = frame;
  stage.addChild(frame);
  // The frame covers 300 to 310 and the pin 320 to 330, so this point is in the hit area only. The
  // frame is missing from the path because its mouse is disabled.
  assert.equal(search(305), 'pin', 'the hit area may be the parent of the sprite');
});

test('hitTestPoint, getObjectsUnderPoint and hitTestObject', () => {
  const left = filled(new Sprite(), 'left');
  const right = filled(new Sprite(), 'right', 8);
  const shape = filled(new Shape(), 'shape');
  stage.addChild(sprite('group', left, right, shape));
  left.mouseEnabled = false;
  left.visible = false;
  assert.ok(left.hitTestPoint(5, 5, true) && !left.hitTestPoint(12, 5));
  // The hit test must work for a disabled, invisible sprite without changing its settings.
  assert.equal(left.mouseEnabled, false);
  left.visible = true;
  assert.equal(namesOf(stage.getObjectsUnderPoint(new Point(9, 5))), 'left right shape');
  assert.ok(left.hitTestObject(right));
  right.x = 10;
  // `left` ends at 10, where `right` now begins. A shared edge is no overlap, but one pixel is, as
  // the next step shows.
  assert.ok(!left.hitTestObject(right));
  right.x = 9;
  assert.ok(left.hitTestObject(right));
  stage.validate();
  right.x = 9000;
  left.scaleX = 9999;
  stage.validate();
  // By its coordinates alone, `left` would reach 99990 and so cover `right` at 9000.
  assert.equal(left.hitTestObject(right), false, 'an object outside of the canvas overlaps no visible one');
  assert.equal(left.hitTestObject(filled(new Sprite(), 'free')), false);
});
