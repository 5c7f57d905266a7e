/*
 * Drives the controls through their touch handlers and compares the events that reach a plain
 * dispatcher, used as the stage, with expected text. Listeners write each event to `log` in a
 * short form, and `takeLog` empties it, so an assertion covers just what happened since the
 * previous one. Time is simulated: timers run when a test calls `pass`. The clock, the stage and
 * the log are shared by the tests, and `beforeEach` renews the log and the start time.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { clock, scheduler } from '../../kernel/asc';
import type { Stage } from '../../playerglobal/display/Stage';
import { EventDispatcher } from '../../playerglobal/events/EventDispatcher';
import { GamepadEventsDispatcher } from '../events/GamepadEventsDispatcher';
import type { GamepadKeyboardEvent, GamepadRotateEvent, GamepadStickEvent } from '../events/gamepadEvents';
import type { BaseControl } from './BaseControl';
import { ControlArrows } from './ControlArrows';
import { ControlWheelRotate } from './ControlWheelRotate';
import { ControlButton, ControlCheckBox, ControlShooterFire } from './KeyControl';
import { ControlPedal, ControlPedalGas } from './pedals';
import { ControlCamera, ControlJoystick } from './StickControl';

let now = 0;
clock.now = () => now;
/** Moves the clock forward a millisecond at a time, so that each timer runs when it is due. */
function pass(milliseconds: number): void {
  for (const end = now + milliseconds; now < end; ) {
    // Advances before the timers run, so `pass(530)` includes a timer that is due at exactly 530.
    now++;
    scheduler.frame();
    scheduler.resolve();
  }
}
const stage = new EventDispatcher();
GamepadEventsDispatcher._stage = stage as unknown as Stage;
let log: string[] = [];
let start = 0;
/**
 * `splice(0)` returns the entries and clears the array in one step.
 */
const takeLog = (): string => log.splice(0).join(' ');
for (const type of ['keyDown', 'keyUp'])
  stage.addEventListener(type, ({ keyCode }: GamepadKeyboardEvent) => log.push(`${type.slice(3)}${keyCode}`));
// The unary plus turns the rounded text back into a number, which drops trailing zeros: 0.5 is
// logged as 0.5, not 0.50.
for (const type of ['joystickStart', 'joystickChange', 'joystickEnd', 'cameraStart', 'cameraChange', 'cameraEnd'])
  stage.addEventListener(type, ({ velocityX: x, velocityY: y, angle }: GamepadStickEvent) =>
    log.push(`${type}(${+x.toFixed(2)},${+y.toFixed(2)},${Math.round(angle)})`),
  );
for (const type of ['rotateStart', 'rotateChange', 'rotateEnd'])
  stage.addEventListener(type, ({ angle }: GamepadRotateEvent) => log.push(`${type}(${Math.round(angle)})`));
beforeEach(() => {
  // The clock continues from test to test and is not reset, so tests that record times subtract
  // `start`.
  now += 10_000;
  start = now;
  log = [];
});
/**
 * Places a control as a layout does: 100 x 100 pixels at (100, 100). The hit area is larger by `around` pixels on each
 * side.
 */
function placed<C extends BaseControl>(control: C, around = 0): C {
  control.model.controlBounds.__setTo(100, 100, 100, 100);
  control.model.controlHitArea.__setTo(100 - around, 100 - around, 100 + 2 * around, 100 + 2 * around);
  return control;
}
/**
 * Asks `hitTest` first and presses only if the control accepts the touch. The result tells whether
 * it did.
 */
const press = (control: BaseControl, x: number, y: number, id = 0): boolean => {
  const isTaken = control.hitTest(x, y, id);
  if (isTaken) control.onMouseDown(x, y, id);
  return isTaken;
};

test('a held key repeats as on a keyboard', () => {
  const button = placed(new ControlButton('left', 80));
  const times: number[] = [];
  const note = () => times.push(now - start);
  stage.addEventListener('keyDown', note);
  press(button, 150, 150);
  pass(600);
  button.onMouseUp(150, 150, 0);
  pass(600);
  stage.removeEventListener('keyDown', note);
  // The first repetition comes after 530 ms, the others 33 ms apart. The next would be due at 629,
  // after the release at 600, and the second `pass` shows that it no longer comes.
  assert.deepEqual(times, [0, 530, 563, 596]);
  assert.equal(takeLog(), 'Down80 Down80 Down80 Down80 Up80');
});

test('a listener can hide the control that sends its key: this ends the press, and the key does not repeat', () => {
  const controls = [
    new ControlButton('left', 80),
    new ControlArrows('left', 80, 81, 82, 83),
    new ControlPedal('left', 82, 80),
  ];
  for (const control of controls) {
    placed(control);
    // Runs while `onMouseDown` is still sending the key, so the release happens in the middle of
    // the press.
    const hide = () => {
      control.visible = false;
    };
    stage.addEventListener('keyDown', hide);
    // Each point lies on the button with code 80. For the pedals, which meet at about (183, 183),
    // (190, 110) is almost straight up, at about 275 degrees, and that is the brake.
    const [x, y] = control instanceof ControlPedal ? [190, 110] : [110, 150];
    assert.ok(press(control, x, y));
    stage.removeEventListener('keyDown', hide);
    // Longer than the 530 ms delay, so a timer that survived the release would show up in the log.
    pass(1000);
    assert.equal(takeLog(), 'Down80 Up80', control.controlType);
    assert.ok(!control.isControlPressed(0));
  }
});

test('a finger that slides to another button presses nothing if the control was hidden meanwhile', () => {
  const arrows = placed(new ControlArrows());
  press(arrows, 110, 150);
  const hide = () => {
    arrows.visible = false;
  };
  stage.addEventListener('keyUp', hide);
  // Slides from the left to the up button. The key up of the left one hides the control before the
  // up button is pressed, so no Down38 may follow.
  arrows.onMouseMove(150, 110, 0);
  stage.removeEventListener('keyUp', hide);
  assert.deepEqual([takeLog(), arrows.isControlPressed(0)], ['Down37 Up37', false]);
});

test('a button is released when the finger has slid too far from its middle', () => {
  const cases: readonly [control: BaseControl, reach: number][] = [
    [new ControlButton(), 50],
    [new ControlShooterFire(), 100],
    [new ControlPedalGas(), 100],
  ];
  for (const [control, reach] of cases) {
    press(placed(control), 150, 150);
    // Exactly at the limit the button is still held; one pixel further releases it.
    control.onMouseMove(150 + reach, 150, 0);
    const isHeld = control.isControlPressed(0);
    control.onMouseMove(151 + reach, 150, 0);
    assert.deepEqual([isHeld, control.isControlPressed(0)], [true, false], control.controlType);
  }
  assert.equal(takeLog(), 'Down83 Up83 Down88 Up88 Down87 Up87');
});

test('a check box holds its key from the first tap to the end of the second', () => {
  const box = placed(new ControlCheckBox());
  for (const expected of ['Down83', 'Down83 Up83']) {
    press(box, 150, 150);
    box.onMouseUp(150, 150, 0);
    // Also shows that the key does not repeat between the taps, although it counts as held.
    pass(1000);
    assert.equal(takeLog(), expected);
  }
  assert.ok(!box.selected);
});

test('a stick moves to the finger, sends its position, and returns to its place when it is released', () => {
  const stick = placed(new ControlJoystick('right', 2), 50);
  // The `guiModel` setter copies these flags to the model, but this test does not assign
  // `guiModel`.
  stick.model.horizontalMove = stick.model.verticalMove = true;
  press(stick, 120, 180);
  // Centred on the finger: 120 minus half the width of 100 is 70, which is within the hit area
  // from 50 to 250.
  assert.equal(stick.model.shownBounds.x, 70);
  assert.ok(!stick.hitTest(120, 180, 1), 'a second finger is ignored');
  stick.onMouseMove(145, 180, 0);
  // Far outside, so each axis is limited to 1 on its own, while the angle still comes from the
  // unlimited offsets 17.6 and -23.6. This gives 37 degrees and not 45.
  stick.onMouseMove(1000, -1000, 0);
  assert.equal(stick.model.viewDistance, 1);
  stick.onKeyDown(80);
  stick.onMouseUp(0, 0, 0);
  assert.equal(stick.model.shownBounds.x, 100);
  const [first, ...more] = takeLog().split(' ');
  assert.equal(first, 'joystickStart(0,0,0)');
  assert.equal(more.join(' '), 'joystickChange(0.5,0,90) joystickChange(1,-1,37) joystickEnd(0,0,37)');
  // Centring would put the left edge at 2, but the hit area begins at 50. The finger is then 2
  // pixels from the edge: 2 * 2 / 100 - 1 = -0.96.
  press(stick, 52, 52);
  assert.match(takeLog(), /^joystickStart\(-0.96,-0.96,315\)$/, 'the stick stays within its hit area');
  stick.enabled = false;
  assert.match(takeLog(), /^joystickEnd\(0,0/);
});

test('a stick can send arrow keys', () => {
  const camera = placed(new ControlCamera('right', -1, true, true, true));
  camera.model.horizontalMove = camera.model.verticalMove = true;
  // A touch at the exact middle gives 0 on both axes, so no arrow key is sent yet.
  press(camera, 150, 150);
  for (const [x, y] of [
    [190, 160],
    [190, 150],
    [155, 190],
  ] as const)
    camera.onMouseMove(x, y, 0);
  // Just past the delay of 530 ms, so Down40 is repeated once. The second move sent nothing,
  // because the right arrow was already held.
  pass(540);
  camera.onMouseUp(0, 0, 0);
  assert.equal(takeLog(), 'Down39 Up39 Down40 Down40 Up40');
});

test('arrow buttons: each finger holds one button and can slide to another', () => {
  const arrows = placed(new ControlArrows());
  assert.deepEqual(
    [press(arrows, 150, 110, 0), press(arrows, 110, 150, 1), press(arrows, 150, 112, 2)],
    [true, true, false],
  );
  assert.equal(takeLog(), 'Down38 Down37');
  arrows.onMouseMove(190, 150, 0);
  arrows.onMouseMove(110, 150, 0);
  assert.equal(takeLog(), 'Up38 Down39', 'another finger holds the left button');
  arrows.setButtonEnabled(38, false);
  // The up button is disabled, so the finger lets go of the left one and holds nothing afterwards.
  arrows.onMouseMove(150, 110, 1);
  assert.deepEqual([takeLog(), arrows.isControlPressed(1)], ['Up37', false]);
  // This changes the look of the right button but not the touch that holds it, so hiding the
  // control still has to send Up39.
  arrows.onKeyUp(39);
  arrows.visible = false;
  assert.equal(takeLog(), 'Up39');
  arrows.visible = true;
  for (const code of [38, 40]) arrows.setButtonVisible(code, false);
  assert.ok(press(arrows, 110, 190), 'two visible buttons share the whole control');
  arrows.visible = false;
  assert.equal(takeLog(), 'Down37 Up37');
});

test('arrow buttons: on a diagonal, up wins over left and right, and these win over down', () => {
  const arrows = placed(new ControlArrows());
  for (const [x, y] of [
    [120, 120],
    [180, 120],
    [120, 180],
    [180, 180],
    [150, 150],
  ] as const) {
    press(arrows, x, y);
    arrows.onMouseUp(x, y, 0);
  }
  assert.equal(takeLog(), 'Down38 Up38 Down38 Up38 Down37 Up37 Down39 Up39 Down39 Up39');
});

test('pedals: both can be held at once, and a needle follows the gas pedal', () => {
  const pedals = placed(new ControlPedal('right'), 60);
  pedals.gamepadMode = 'window';
  // Assigning even null runs the setter, which puts the needle into its resting state for the mode
  // set above.
  pedals.guiModel = null;
  assert.ok(press(pedals, 120, 120, 0) && press(pedals, 220, 220, 1));
  assert.ok(!pedals.hitTest(220, 220, 2));
  assert.equal(takeLog(), 'Down40 Down38');
  pass(300);
  assert.equal(pedals.model.viewAngle, 60);
  // The brake has to be free first, because a finger cannot slide to a button that another one
  // holds.
  pedals.onMouseUp(0, 0, 0);
  pedals.onMouseMove(120, 120, 1);
  assert.equal(takeLog(), 'Up40 Up38 Down40');
  pass(300);
  assert.equal(pedals.model.viewAngle, -90);
  pedals.acceleration = 50;
  assert.equal(pedals.acceleration, 0, 'only touches change it in automatic mode');
  pedals.visible = false;
  assert.equal(takeLog(), 'Up40');
});

test('a wheel turns with the finger about its centre', () => {
  const wheel = placed(new ControlWheelRotate(), 100);
  press(wheel, 150, 125); // straight above the centre
  wheel.onMouseMove(175, 150, 0);
  // Half a turn from where the finger started, yet the wheel stays at 90 degrees and reports that
  // value again.
  wheel.onMouseMove(150, 175, 0);
  pass(300);
  assert.equal(wheel.model.viewAngle, 90);
  wheel.onMouseUp(0, 0, 0);
  assert.equal(wheel.model.viewAngle, 0);
  assert.equal(takeLog(), 'rotateStart(0) rotateChange(90) rotateChange(90) rotateEnd(0)');

  const keys = placed(new ControlWheelRotate('left', false, true), 100);
  press(keys, 150, 125);
  keys.onMouseMove(125, 150, 0);
  // Shorter than the repeat delay, so the log holds a single Down37.
  pass(300);
  keys.onKeyDown(65);
  keys.onMouseUp(0, 0, 0);
  pass(1000);
  assert.equal(takeLog(), 'Down37 Up37');
});

test('two controls cannot have the same id', () => {
  const first = new ControlButton('left', 80, 777);
  assert.throws(() => new ControlButton('left', 80, 777), /^Error: ID 777 already in use!/);
  // Changing the id claims 778 and gives 777 back. The last line passes if it does not throw.
  first.controlID = 778;
  assert.throws(() => new ControlButton('left', 80, 778));
  new ControlButton('left', 80, 777);
});
