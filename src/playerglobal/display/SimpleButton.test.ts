/*
 * Tests how a button picks, shows and hit-tests its state objects, and how a morph shape follows
 * its ratio. The tests send mouse events straight to `__dispatchMouse` and then read the current
 * state from the button's internal object. Some effects appear only when `stage.validate()`
 * updates the picture, so the place of that call among the steps matters. The lines it returns
 * tell what was drawn and where.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { FakeStage } from '../../../tools/testing/fakes/stage';
import { MouseEvent } from '../events/inputEvents';
import { Matrix } from '../geom/Matrix';
import { Point } from '../geom/Point';
import { Bitmap } from './Bitmap';
import { BitmapData } from './BitmapData';
import { MorphShape } from './MorphShape';
import { MovieClip } from './MovieClip';
import { Shape } from './Shape';
import { SimpleButton } from './SimpleButton';
import { Sprite } from './Sprite';

let stage: FakeStage;
// A new stage for each test keeps objects of an earlier test from being drawn or hit.
beforeEach(() => {
  stage = FakeStage.start();
});
/**
 * Counts restarts instead of playing. `declare` creates no field, so `starts` is missing until the
 * first call, and a count made during the base constructor wouldn't be reset.
 */
class Clip extends MovieClip {
  declare starts: number;
  override gotoAndPlay(): void {
    this.starts = (this.starts ?? 0) + 1;
  }
}
const square = (name: string, size = 20): Sprite => {
  const sprite = new Sprite();
  sprite.name = name;
  sprite.graphics.beginFill(1);
  sprite.graphics.drawRect(0, 0, size, size);
  return sprite;
};
const shown = (button: SimpleButton): string | null | undefined => button.__internal.__currentState?.name;
const targetAt = (x: number, y: number): string | null | undefined =>
  stage.__internal.__findTarget(x, y)?.__external.name;

test('mouse events change the state of a button', () => {
  const button = new SimpleButton(square('up'), square('over'), square('down'));
  stage.addChild(button);
  const seen: (string | null | undefined)[] = [];
  for (const type of ['mouseOver', 'mouseDown', 'mouseOut', 'mouseUp', 'click'])
    button.addEventListener(type, () => seen.push(shown(button)));
  const after = (type: string, buttonDown = false) => {
    const event = new MouseEvent(type);
    event.buttonDown = buttonDown;
    button.__dispatchMouse(event);
    return shown(button);
  };
  // Entering with the mouse button held down keeps the up state, and the release then leads to the
  // over state.
  assert.deepEqual(
    [after('mouseOver'), after('mouseDown'), after('mouseOut'), after('mouseOver', true), after('mouseUp')],
    ['over', 'down', 'up', 'up', 'over'],
  );
  assert.deepEqual(seen, ['over', 'down', 'up', 'up', 'over'], 'listeners see the new state');
  assert.equal(after('mouseOut'), 'up');
  button.overState = null;
  // Without an over state, the up state takes its place, both on entering and after the release.
  assert.deepEqual([after('mouseOver'), after('mouseDown'), after('mouseUp')], ['up', 'down', 'up']);
});

test('setting a state removes its object from the old parent and restarts its clips', () => {
  const holder = new Sprite();
  const [clip, over] = [new Clip(), square('over')];
  holder.addChild(clip);
  const group = new Sprite();
  group.addChild(holder);
  const button = new SimpleButton();
  stage.addChild(button);
  button.overState = over;
  assert.equal(shown(button), 'over', 'a button without a current state shows the first one that is set');
  button.upState = holder;
  assert.equal(shown(button), 'over');
  button.__dispatchMouse(new MouseEvent('mouseOut'));
  // The clip inside the holder has been restarted once. The holder has left its group, and as a
  // state of a button it has neither a parent nor a stage, even while it is shown.
  assert.deepEqual([clip.starts, group.numChildren, holder.parent, holder.stage], [1, 0, null, null]);
  // The new state is a child of the old one, which is on display. The change takes effect at once:
  // the holder loses the clip, and the clip restarts a second time.
  button.upState = clip;
  assert.deepEqual([button.__internal.__currentState, holder.numChildren, clip.starts], [clip, 0, 2]);
  button.__dispatchMouse(new MouseEvent('mouseDown'));
  // The event itself leaves no current state. The up state is filled in, and its clip restarted a
  // third time, by the update that follows.
  assert.equal(button.__internal.__currentState, null);
  stage.validate();
  assert.deepEqual(
    [button.__internal.__currentState, clip.starts],
    [clip, 3],
    'a pressed button without a down state shows its up state',
  );
});

test('a clip that restarts as a state of a button may remove this button', () => {
  const [clip, box] = [new Clip(), new Sprite()];
  const button = new SimpleButton(clip);
  for (const o of [new Sprite(), button]) box.addChild(o);
  stage.addChild(box);
  stage.validate();
  // This is set after the first update, so the removal happens in the next one: the press leaves
  // no current state, and falling back to the up state restarts the clip while `box` is being
  // updated.
  clip.gotoAndPlay = () => box.removeChildren();
  button.__dispatchMouse(new MouseEvent('mouseDown'));
  stage.validate();
  box.addChild(square('next'));
  // The new child is drawn, which shows that `box` can still be updated after it was emptied in
  // the middle of an update.
  assert.match(stage.validate()?.join() ?? '', /drawImage/);
});

test('a button shows nothing while its state object is shown in a container or by another button', () => {
  const up = new Bitmap(new BitmapData(20, 20));
  const [button, other, box] = [new SimpleButton(up, square('over')), new SimpleButton(), new Sprite()];
  Object.assign(button, { x: 100, name: 'button' });
  other.x = 200;
  for (const o of [box, button, other]) stage.addChild(o);
  /**
   * Returns the x positions at which the state is drawn, its stage, and the object that a click on the button would
   * hit.
   */
  const look = () => {
    // Without this, an unchanged picture might not be drawn again, and the log would hold no
    // position to read.
    up.__internal.__redraw();
    const log = stage.validate() ?? [];
    // The line after a `drawImage` line ends with the matrix, whose last two numbers are x and y.
    const drawn = log.flatMap((line, i) => (line.startsWith('drawImage') ? log[i + 1]!.split(' ').at(-2) : []));
    return [drawn.join(), up.stage, targetAt(110, 10)];
  };
  const send = (type: string) => button.__dispatchMouse(new MouseEvent(type));
  assert.deepEqual(look(), ['100', null, 'button']);
  box.addChild(up);
  // The bitmap is now drawn at the place of `box` and has a stage. The button has nothing to show,
  // so a click at its place hits nothing.
  assert.deepEqual(look(), ['0', stage, undefined]);
  send('mouseDown');
  assert.deepEqual(look(), ['0', stage, undefined], 'a pressed button without a down state shows nothing either');
  box.removeChild(up);
  assert.deepEqual(look(), ['100', null, 'button']);
  other.upState = up;
  // The button that took the object last shows it. The first one is empty until the other gives
  // the object up.
  assert.deepEqual(look(), ['200', null, undefined]);
  stage.removeChild(button);
  // Removing a button that doesn't show the object at present must not take it off the stage, as
  // the other button still shows it.
  assert.equal(up.__internal._stage, stage);
  stage.addChild(button);
  other.upState = null;
  assert.deepEqual(look(), ['100', null, 'button']);
  box.addChild(up);
  send('mouseOver');
  stage.validate();
  assert.equal(up.parent, box, 'the container keeps the state object while the button shows another state');
});

test('removing a button leaves its hitTestState on the stage if that is also a child of a container', () => {
  const [group, button, area] = [new Sprite(), new SimpleButton(), square('area')];
  let additions = 0;
  area.addEventListener('addedToStage', () => additions++);
  group.addChild(area);
  group.addChild(button);
  button.hitTestState = area;
  stage.addChild(group);
  // The area is reached both as a child of the group and as the button's hit area, yet it is added
  // to the stage once.
  assert.deepEqual([additions, area.stage], [1, stage]);
  group.removeChild(button);
  assert.equal(area.stage, stage);
});

test('a button is hit within its hitTestState, or within its current state if it has none', () => {
  const button = new SimpleButton(square('up'));
  button.name = 'button';
  const parent = new Sprite();
  parent.name = 'parent';
  parent.addChild(button);
  stage.addChild(parent);
  button.x = 100;
  stage.validate();
  assert.deepEqual([targetAt(110, 10), targetAt(130, 10)], ['button', undefined]);
  button.hitTestState = square('hit', 50);
  stage.validate();
  // The hit area spans x from 100 to 150, so 130 is inside and 151 outside. The width still comes
  // from the up state, which is 20 wide.
  assert.deepEqual([targetAt(130, 10), targetAt(151, 10), button.width], ['button', undefined, 20]);
  assert.equal(parent.__internal.__lastPicture.isUnchanged, true, 'a hit test leaves nothing to update');
  button.x = 0;
  // No update runs after the move, so hit tests have to use the new position right away.
  assert.deepEqual([targetAt(30, 10), targetAt(130, 10)], ['button', undefined]);
  // The button is listed, not the object that serves as its hit area.
  assert.deepEqual(
    stage.getObjectsUnderPoint(new Point(30, 10)).map((o) => o.name),
    ['button'],
  );
  // Hit tests must not leave the hit area attached to the button as if it were being drawn there.
  assert.equal(button.hitTestState.__internal.__renderParentInternal, null);
  button.__dispatchMouse(new MouseEvent('mouseDown'));
  assert.equal(
    targetAt(30, 10),
    'button',
    'a pressed button without a down state is still hit within its hitTestState',
  );
  button.mouseEnabled = false;
  // With the mouse disabled, the button passes the hit on to its parent.
  assert.equal(targetAt(30, 10), 'parent');
  button.mouseEnabled = true;
  button.scaleX = 0;
  // At a scale of 0 the button has no area, so not even its own origin is hit.
  assert.equal(targetAt(0, 10), undefined);
});

test('a morph shape is drawn, measured and hit as the shape for its ratio', () => {
  const morph = new MorphShape();
  stage.addChild(morph);
  morph.x = 50;
  const state = (size: number): Shape => {
    const shape = new Shape();
    shape.graphics.beginFill(1);
    shape.graphics.drawRect(0, 0, size, 10);
    return shape;
  };
  morph.__internal.__shapeStates = new Map([
    [0, state(10)],
    [0.5, state(20)],
  ]);
  const at = (ratio: number) => {
    morph.__setRatio(ratio);
    const drawn = stage.validate()?.filter((line) => line.startsWith('  at'));
    // The point lies 15 to the right of the morph shape at x 50, so it misses the shape that is 10
    // wide and hits the one that is 20 wide.
    return [morph.width, morph.hitTestPoint(65, 5, true), drawn?.join()];
  };
  // Builds the expected log line from the numbers of a matrix. For a size of 10 it is "at 10 0 0
  // 10 50 0" after two spaces: the width and height are the scales, and 50 is the x position.
  const place = (size: number) =>
    `  at ${new Matrix(size, 0, 0, 10, 50)
      .toString()
      .match(/[\d.]+/g)
      ?.join(' ')}`;
  assert.deepEqual(
    [at(0), at(0.5)],
    [
      [10, false, place(10)],
      [20, true, place(20)],
    ],
  );
  // No shape is stored for 0.7, so the one for 0.5 stays, with its width of 20.
  assert.equal(at(0.7)[0], 20, 'a ratio without a shape has no effect');
});
