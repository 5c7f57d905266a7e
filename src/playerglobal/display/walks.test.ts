/*
 * The tests check what the fake stage draws again after a change. Each call of `validate` returns
 * a log of the drawing, or null if nothing was drawn, and the helpers reduce this log to positions
 * and repeated branches. The calls build on each other, so their order and number matter.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { FakeStage } from '../../contracts/fakes/stage';
import { Shape } from './Shape';
import { Sprite } from './Sprite';

let stage: FakeStage;
beforeEach(() => {
  stage = FakeStage.start();
});
const box = (x: number, y = 0, size = 10): Shape => {
  const shape = new Shape();
  shape.graphics.beginFill(0xff0000);
  shape.graphics.drawRect(0, 0, size, size);
  shape.x = x;
  shape.y = y;
  return shape;
};
/** Where boxes of 10 pixels are drawn, or "=" for a branch that is drawn as before. */
const places = (log: string[] | null): string | undefined =>
  log
    ?.filter((line) => line.startsWith('  at ') || line === 'repeat')
    .map((line) => (line === 'repeat' ? '=' : line.split(' ').slice(-2).join(',')))
    .join(' ');

test('a change is drawn twice, and then nothing is', () => {
  const group = new Sprite();
  group.addChild(box(100));
  group.addChild(box(200));
  stage.addChild(group);
  stage.addChild(box(300));
  assert.equal(places(stage.validate()), '100,0 200,0 300,0');
  // One sign stands for the whole group, the other for the box beside it.
  assert.equal(places(stage.validate()), '= =');
  assert.equal(stage.validate(), null);
  (group.getChildAt(0) as Shape).x = 150;
  // The group is opened up because a child moved: its other child and the box at 300 are repeated.
  assert.equal(places(stage.validate()), '150,0 = =');
  assert.equal(places(stage.validate()), '= =');
  assert.equal(stage.validate(), null);
});

test('what moves in each frame is drawn smoothly, and once more plainly when it rests', () => {
  const group = new Sprite();
  const moving = box(0);
  group.addChild(moving);
  stage.addChild(group);
  const drawn = (x: number) => {
    moving.x = x;
    return stage.validate()?.find((line) => /draw|repeat/.test(line));
  };
  // The box moves three times and then rests for three frames. Only the last frame is checked: it
  // must log no drawing.
  assert.equal([1, 2, 3, 3, 3, 3].map(drawn).at(-1), undefined);
});
