/*
 * Checks dragging, the frames and tab settings of a clip without a timeline, the argument checks
 * of scenes and the failing calls of AVM1 movies. The drag tests run on a fake stage: they set the
 * pointer by hand and update the drag themselves, then read the sprite's position.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { FakeStage } from '../../../tools/testing/fakes/stage';
import { IllegalOperationError } from '../errors/errors';
import { Rectangle } from '../geom/Rectangle';
import { AVM1Movie } from './AVM1Movie';
import { FrameLabel } from './FrameLabel';
import { MovieClip } from './MovieClip';
import { Scene } from './Scene';
import { Sprite } from './Sprite';

let stage: FakeStage;
const sprite = (x = 0, y = 0): Sprite => {
  const s = new Sprite();
  s.x = x;
  s.y = y;
  stage.addChild(s);
  return s;
};
/** Moves the mouse pointer. */
const point = (x: number, y = 0) => {
  stage.__canvasMouse.__setTo(x, y);
  Sprite.__updateDragObject(false);
};
beforeEach(() => {
  stage = FakeStage.start();
});

test('a dragged sprite stays within its bounds, and follows the pointer again once that has returned', () => {
  const s = sprite(10);
  point(200);
  s.startDrag(false, new Rectangle(0, 0, 100, 0));
  // The drag starts with the sprite at 10 and the pointer at 200, so the sprite's place is the
  // pointer minus 190, limited to 0 to 100. The first move gives 170 - 190 = -20, so 0. After the
  // fourth, the pointer is at 700, and -405 takes it to 295, which gives 105 and still 100. Only
  // the next 10 pixels bring the sprite back to 95.
  const moves: [number, number][] = [
    [-30, 0],
    [5, 0],
    [25, 10],
    [500, 100],
    [-405, 100],
    [-10, 95],
    [-900, 0],
    [875, 70],
  ];
  for (const [by, x] of moves) {
    point(stage.__canvasMouse.x + by);
    assert.equal(s.x, x, `after a movement by ${by} pixels`);
  }
  const other = sprite(50, 50);
  point(0);
  // A negative width and height span the range backwards: x may be 50 to 100 and y 80 to 100.
  other.startDrag(true, new Rectangle(100, 100, -50, -20));
  assert.deepEqual([other.x, other.y], [50, 80]);
  point(70, 300);
  assert.deepEqual([other.x, other.y, s.x], [70, 100, 0], 'only the last sprite is dragged');
  stage.removeChild(other);
  point(60, 90);
  stage.addChild(other);
  point(55, 85);
  assert.equal(other.x, 70, 'removing the sprite from its parent has ended the drag');
  new Sprite().startDrag();
  point(0);
  // Starts at 70 with the pointer at 0. If stopping through another sprite didn't end this drag,
  // the next move would give 79.
  other.startDrag();
  s.stopDrag();
  point(9);
  assert.equal(other.x, 70);
});

test('a dragged sprite follows the total movement of the pointer, even if a listener rounds each position', () => {
  const s = sprite(20);
  point(23);
  s.startDrag();
  const steps = [];
  for (let x = 24; x <= 40; x += 4) {
    // The sprite's place is the pointer minus 3, whatever the rounding did before: 28 gives 25,
    // rounded to 30, and 40 gives 37, rounded to 40. Adding each step of 4 to the rounded position
    // would leave it at 20 forever.
    point(x);
    s.x = Math.round(s.x / 10) * 10;
    steps.push(s.x);
  }
  assert.deepEqual(steps, [20, 30, 30, 30, 40]);
});

test('a MovieClip without a timeline has one frame, accepts frame numbers and rejects labels', () => {
  const clip = new MovieClip();
  for (const frame of [3, '3', 0]) clip.gotoAndStop(frame);
  for (const frame of ['intro', 1.5, 2 ** 40, null])
    assert.throws(() => clip.gotoAndPlay(frame), { errorID: 2109, message: `Frame label ${frame} not found.` });
  assert.deepEqual([clip.currentLabels, clip.totalFrames, clip.currentScene.numFrames], [[], 1, 1]);
  assert.equal(clip.tabEnabled, false);
  clip.buttonMode = true;
  assert.equal(clip.tabEnabled, true);
  clip.tabEnabled = false;
  assert.equal(clip.tabEnabled, false);
  assert.ok(clip.useHandCursor && clip.mouseEnabled && clip.mouseChildren && clip.tabIndex === -1);
});

test('the constructor of Scene ignores arguments of the wrong type', () => {
  const labels = [new FrameLabel('a', 1)];
  const scene = new Scene(labels, 'one', 3);
  scene.labels.pop();
  assert.deepEqual([scene.labels, scene.name, scene.numFrames], [labels, 'one', 3]);
  // A text isn't a list of labels, 1 isn't a name and 2.5 isn't a whole number.
  const wrong = new Scene('labels', 1, 2.5);
  assert.deepEqual([wrong.labels, wrong.name, wrong.numFrames], [[], undefined, undefined]);
});

test('all calls to an AVM1Movie fail', () => {
  const movie = new AVM1Movie();
  assert.throws(() => movie.call('f'), IllegalOperationError);
  assert.throws(() => movie.addCallback('f', () => {}), IllegalOperationError);
  assert.throws(() => movie.__callAS3('f', null!), { name: 'Error' });
});
