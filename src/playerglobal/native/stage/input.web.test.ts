/*
 * Sends real mouse, touch, wheel and key input to the browser and checks which events the stage
 * dispatches, to which object and in what order. Listeners on the stage and on the boxes `a` and
 * `b` write to one shared log, which a test empties whenever it reads it. The stage, the boxes and
 * the focus are shared too, so a test that moves, removes or drags a box has to put it back. Most
 * tests end with a tap on `b`, which fails if a finger, a button or a drag is left over.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { cdp, setVisible } from '../../../../tools/testing/driver';
import { box, pageFrames, showStage, stageFrames } from '../../../../tools/testing/stage';
import { clock } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { Event } from '../../events/Event';
import { FocusEvent, KeyboardEvent, MouseEvent, TextEvent, TouchEvent } from '../../events/inputEvents';
import { Multitouch } from '../../ui/Multitouch';
import { hooks, type NativeKeyboard } from '../hooks';
import { debugFlags } from '../now';

/**
 * Stands in for the phone's keyboard, so that the last test can open it on a computer. It counts
 * as focused for as long as it is open.
 */
class FakePhoneKeyboard implements NativeKeyboard {
  /** False on a computer, where `show` has no effect and keys arrive through events of the page. */
  isThere = false;
  isOpen = false;
  show(): void {
    this.isOpen = this.isThere;
  }
  hide(): void {
    this.isOpen = false;
  }
  isFocused(): boolean {
    return this.isOpen;
  }
  __updateTransform(): void {}
  /**
   * `declare` only states the type and creates no field. The last test calls both handlers without
   * having set them, so they must have been assigned from outside by then.
   */
  declare onKey: NativeKeyboard['onKey'];
  declare onText: NativeKeyboard['onText'];
}
const phone = new FakePhoneKeyboard();
hooks.keyboard = phone;

const stage = await showStage();
// Without scaling and with the origin at the top left, stage coordinates equal the coordinates
// sent to the page: a touch at x = 210 hits `b` at its local x = 10.
stage.scaleMode = 'noScale';
stage.align = 'TL';
const [a, b] = [box('a', 0, 0), box('b', 200, 0)];
stage.addChild(a);
stage.addChild(b);

const log: string[] = [];
const nameOf = (object: object | null) => (object === stage ? 'stage' : ((object as DisplayObject | null)?.name ?? ''));
/**
 * Collects the values of the static constants of these classes. The `Set` below matters because
 * each pass adds a new listener function: a type that occurred twice would be logged twice.
 */
const types = [MouseEvent, TouchEvent, FocusEvent, KeyboardEvent].flatMap((c) => Object.values(c)) as string[];
for (const object of [stage, a, b])
  for (const type of new Set([...types, 'mouseLeave', 'copy', 'paste']))
    object.addEventListener(type, (e: Event) => {
      // Events that bubble from a box also reach the stage. Comparing the target gives one line
      // for each dispatch, so "rollOver a" and "rollOver stage" stand for two separate events.
      if (e.target === object) log.push(`${type} ${nameOf(object)}`);
    });

/** Sends a touch event. For "touchEnd", the points are those that are lifted. Without points, all are. */
const touch = (type: string, ...points: [id: number, x: number, y: number][]) =>
  cdp('Input.dispatchTouchEvent', { type, touchPoints: points.map(([id, x, y]) => ({ id, x, y })) });
/**
 * `more` is spread last, so it can add fields such as `deltaY` or `buttons`, or replace the ones
 * before it.
 */
const mouse = (type: string, x: number, y: number, button = 'left', more = {}) =>
  cdp('Input.dispatchMouseEvent', { type, x, y, button, clickCount: 1, ...more });
const taken = () => log.splice(0);
/**
 * Empties the whole log, including the lines it filters out, so a later call sees only what
 * happened since. The space after the type demands the whole type and not just its beginning.
 */
const only = (...wanted: string[]) => taken().filter((line) => wanted.some((type) => line.startsWith(`${type} `)));

/**
 * Taps `b` with a finger ID that no other test uses. If an earlier finger still acted as the
 * mouse, "mouseDown b" and "click b" would be missing. Needs `b` at x = 200 and nothing above it.
 */
async function assertNextTapWorks(): Promise<void> {
  await pageFrames(2);
  taken();
  await touch('touchStart', [5, 210, 10]);
  await touch('touchEnd');
  assert.deepEqual(only('mouseDown', 'click', 'touchBegin'), ['mouseDown b', 'touchBegin b', 'click b']);
}

beforeEach(async () => {
  await pageFrames(2); // until then, mouse events are ignored, because they may be derived from a touch
  stage.focus = null;
  Multitouch.inputMode = 'touchPoint';
  // Has to come last, because clearing the focus can itself dispatch events, such as "focusOut".
  taken();
});

test('a tap dispatches mouse and touch events', async () => {
  await touch('touchStart', [0, 10, 10]);
  assert.deepEqual(taken(), [
    ...['mouseOver a', 'rollOver a', 'rollOver stage'],
    ...['mouseFocusChange stage', 'focusIn a', 'mouseDown a', 'touchBegin a'],
  ]);
  // A finger doesn't hover. Once it is lifted, nothing is under the pointer, so the out events
  // follow the click at once. After a mouse click they don't come until the mouse moves away.
  await touch('touchEnd');
  assert.deepEqual(taken(), [
    ...['mouseUp a', 'click a', 'mouseOut a', 'rollOut a', 'rollOut stage'],
    ...['touchEnd a', 'touchTap a'],
  ]);
  await assertNextTapWorks();
});

test('an object that is removed while it is pressed still receives mouseOut and rollOut', async () => {
  await touch('touchStart', [0, 10, 10]);
  stage.removeChild(a);
  taken();
  // The press was on `a`, but now only the stage is under the finger. So there is no click: `a`
  // gets its out events and "releaseOutside", and then the stage gets its own out events.
  await touch('touchEnd');
  assert.deepEqual(only('click', 'releaseOutside', 'mouseOut', 'rollOut'), [
    ...['mouseOut a', 'rollOut a', 'releaseOutside a', 'mouseOut stage', 'rollOut stage'],
  ]);
  // Index 0 puts `a` below `b` again. The next test relies on that order when it moves `b` over
  // `a`.
  stage.addChildAt(a, 0);
  await assertNextTapWorks();
});

test('an object that moves under a still pointer receives mouseOver and mouseOut', async () => {
  await touch('touchStart', [0, 10, 10]);
  // Puts `b` over `a` while the finger rests. The release looks again at what is under it, so
  // "mouseOut a" and "mouseOver b" come before "mouseUp b". There is no click, because the press
  // was on `a`.
  b.x = 0;
  taken();
  await touch('touchEnd');
  assert.deepEqual(only('mouseOver', 'mouseUp', 'click', 'mouseOut'), [
    ...['mouseOut a', 'mouseOver b', 'mouseUp b', 'mouseOut b'],
  ]);
  await pageFrames(2);
  b.x = 200;
  await mouse('mouseMoved', 40, 40, 'none');
  // The same with a mouse, where the press already notices the change. After the release the mouse
  // is still over `b`, so "mouseOut b" comes only with the move down to y = 150.
  b.x = 0;
  taken();
  await mouse('mousePressed', 40, 40);
  await mouse('mouseReleased', 40, 40);
  await mouse('mouseMoved', 40, 150, 'none');
  assert.deepEqual(only('mouseOver', 'mouseUp', 'mouseOut'), [
    ...['mouseOut a', 'mouseOver b', 'mouseUp b', 'mouseOut b', 'mouseOver stage'],
  ]);
  b.x = 200;
  await assertNextTapWorks();
});

test('only one finger at a time dispatches mouse events', async () => {
  const mice: boolean[] = [];
  const note = (e: TouchEvent) => void mice.push(e.isPrimaryTouchPoint);
  stage.addEventListener(TouchEvent.TOUCH_BEGIN, note);
  await touch('touchStart', [0, 10, 10]);
  // A "touchStart" lists all fingers that are down, and only finger 1 is new here. Finger 0
  // already acts as the mouse, so finger 1 dispatches touch events only.
  await touch('touchStart', [0, 10, 10], [1, 210, 10]);
  stage.removeEventListener(TouchEvent.TOUCH_BEGIN, note);
  assert.deepEqual(mice, [true, false], 'only the finger that also acts as the mouse is the primary touch point');
  assert.deepEqual(only('mouseDown', 'touchBegin'), ['mouseDown a', 'touchBegin a', 'touchBegin b']);
  await touch('touchEnd', [0, 10, 10]);
  // Finger 0 has been lifted, so the role of the mouse is free. The new finger 2 takes it,
  // although finger 1 has been down for longer: a finger that began without the role doesn't get
  // it later.
  await touch('touchStart', [1, 210, 10], [2, 10, 10]);
  assert.deepEqual(only('mouseDown', 'click', 'touchEnd'), ['click a', 'touchEnd a', 'mouseDown a']);
  // Lifts fingers 1 and 2. Both make a "touchTap", but only finger 2 makes a click.
  await touch('touchEnd');
  assert.deepEqual(only('click', 'touchTap'), ['touchTap b', 'click a', 'touchTap a']);
  await assertNextTapWorks();
});

test('mouse and fingers on the stage scroll no page, and each release asks for full screen', async () => {
  // Holds the type together with whether the default action was prevented. A single event that was
  // let through would add an entry such as "touchmove false" and fail the comparison.
  const seen = new Set<string>();
  const note = (e: globalThis.Event) => seen.add(`${e.type} ${e.defaultPrevented}`);
  // In alphabetical order, because the list is compared with the sorted entries of `seen`.
  const kinds = ['mousedown', 'mousemove', 'touchmove', 'touchstart'];
  for (const type of kinds) addEventListener(type, note);
  let releases = 0;
  // The counter is set on the instance itself, so deleting that property below is enough to remove
  // it.
  stage.__page.__gotoFullscreen = () => releases++;
  await mouse('mouseMoved', 10, 10, 'none');
  await mouse('mousePressed', 10, 10);
  await mouse('mouseReleased', 10, 10);
  await touch('touchStart', [0, 10, 10]);
  await touch('touchStart', [0, 10, 10], [1, 210, 10]);
  await touch('touchMove', [0, 10, 10], [1, 250, 60]);
  await touch('touchEnd', [1, 250, 60]);
  await touch('touchEnd');
  for (const type of kinds) removeEventListener(type, note);
  Reflect.deleteProperty(stage.__page, '__gotoFullscreen');
  // The three releases are the mouse button, finger 1 and finger 0, so each finger counts
  // separately.
  assert.deepEqual([[...seen].sort(), releases], [kinds.map((type) => `${type} true`), 3]);
  await assertNextTapWorks();
});

test('a touch that begins outside the stage dispatches no mouse events', async () => {
  const beside = document.createElement('div');
  beside.style.cssText = 'position: fixed; left: 300px; top: 0; width: 50px; height: 50px; z-index: 99';
  document.body.append(beside);
  const seen: [number, boolean][] = [];
  const note = (e: TouchEvent) => void seen.push([e.touchPointID, e.isPrimaryTouchPoint]);
  stage.addEventListener(TouchEvent.TOUCH_MOVE, note);
  // Starts on the element beside the stage, which covers x from 300 to 350, and then moves over
  // `b`. Browsers keep sending a touch to the element it started on, wherever the finger goes.
  await touch('touchStart', [0, 310, 10]);
  await touch('touchMove', [0, 210, 10]);
  await touch('touchEnd');
  stage.removeEventListener(TouchEvent.TOUCH_MOVE, note);
  beside.remove();
  // The stage reports the move and the end at `b`, but with the ID -1 and not as the primary touch
  // point. There is no "touchTap", since the touch didn't begin on the stage.
  assert.deepEqual([seen, taken()], [[[-1, false]], ['touchMove b', 'touchEnd b']]);
  await assertNextTapWorks();
});

test('a touch whose end was not reported ends when the next one begins', async () => {
  await touch('touchStart', [0, 10, 10]);
  taken();
  // as if the system took over the gesture: the page gets no event for its end
  const swallow = (e: globalThis.Event) => e.stopImmediatePropagation();
  // Listeners in the capture phase of the document run before those of the elements inside it, so
  // the stage doesn't learn that the finger is gone.
  for (const type of ['touchend', 'touchcancel']) document.addEventListener(type, swallow, true);
  await touch('touchCancel');
  for (const type of ['touchend', 'touchcancel']) document.removeEventListener(type, swallow, true);
  assert.deepEqual(taken(), []);
  // Finger 0 is no longer among the touches of the page. Its release is dispatched first, at `a`
  // where it was pressed, so that finger 7 can act as the mouse on `b`.
  await touch('touchStart', [7, 210, 10]);
  assert.deepEqual(only('mouseUp', 'touchEnd', 'mouseDown', 'touchBegin'), [
    ...['mouseUp a', 'touchEnd a'],
    ...['mouseDown b', 'touchBegin b'],
  ]);
  await touch('touchEnd');
  await assertNextTapWorks();
});

test('hiding the page ends all touches and clears the focus', async () => {
  await touch('touchStart', [0, 10, 10], [1, 210, 10]);
  taken();
  setVisible(false);
  // Only finger 0 acted as the mouse, so there is one "mouseUp" but a "touchEnd" for each finger.
  // The focus is cleared after that.
  assert.deepEqual(only('mouseUp', 'touchEnd', 'focusOut'), ['mouseUp a', 'touchEnd a', 'touchEnd b', 'focusOut a']);
  setVisible(true);
  // For the browser, both fingers are still down. They have to be lifted before the next tap can
  // begin as a new touch.
  await touch('touchEnd');
  await assertNextTapWorks();
});

test('a press on one object and a release on another are no click', async () => {
  await pageFrames(2);
  // Moves the mouse over `a` first, so that the over events are out of the log before the press.
  await mouse('mouseMoved', 10, 10, 'none');
  taken();
  await mouse('mousePressed', 10, 10);
  await mouse('mouseReleased', 10, 10);
  assert.deepEqual(only('mouseDown', 'mouseUp', 'click', 'mouseOut', 'rollOut'), [
    'mouseDown a',
    'mouseUp a',
    'click a',
  ]);
  await mouse('mousePressed', 10, 10);
  // Moves to `b` with the button held. The release then gives "mouseUp b", and `a` is told by
  // "releaseOutside" that its press has ended without a click.
  await mouse('mouseMoved', 220, 10);
  await mouse('mouseReleased', 220, 10);
  assert.deepEqual(taken(), [
    ...['mouseDown a'],
    ...['mouseOut a', 'rollOut a', 'mouseOver b', 'rollOver b', 'mouseMove b'],
    ...['mouseUp b', 'releaseOutside a'],
  ]);
  await mouse('mousePressed', 220, 10, 'right');
  await mouse('mouseReleased', 220, 10, 'right');
  // Unlike the other events of the right button, "rightClick" goes to the stage and not to `b`,
  // and it comes before "rightMouseUp".
  assert.deepEqual(taken(), ['rightMouseDown b', 'contextMenu b', 'rightClick stage', 'rightMouseUp b']);
  await assertNextTapWorks();
});

test('all mouse events have the position of the pointer', async () => {
  const places = new Map<string, unknown[]>();
  // The key uses the target and not the object that listens, because some of these events bubble
  // to the stage. If an event occurs again, the later position replaces the earlier one.
  const read = (e: MouseEvent) => places.set(`${e.type} ${nameOf(e.target)}`, [e.stageX, e.stageY, e.localX]);
  const told = ['rollOver', 'rollOut', 'mouseOver', 'mouseOut', 'releaseOutside', 'rightClick'];
  for (const object of [stage, b, a]) for (const type of told) object.addEventListener(type, read);
  await mouse('mouseMoved', 10, 20, 'none');
  await mouse('mousePressed', 10, 20);
  await mouse('mouseMoved', 220, 30);
  await mouse('mouseReleased', 220, 30);
  await mouse('mousePressed', 220, 30, 'right');
  await mouse('mouseReleased', 220, 30, 'right');
  for (const object of [stage, b, a]) for (const type of told) object.removeEventListener(type, read);
  // The events that tell `a` that the pointer has left carry the new position, not the last one
  // inside `a`. As `a` is at x = 0, its local x is 220. For `b` at x = 200 it is 220 - 200 = 20.
  for (const line of ['rollOut a', 'mouseOut a', 'releaseOutside a', 'rightClick stage'])
    assert.deepEqual(places.get(line), [220, 30, 220], line);
  for (const line of ['rollOver b', 'mouseOver b']) assert.deepEqual(places.get(line), [220, 30, 20], line);
});

test('releasing one mouse button does not release another one', async () => {
  await mouse('mouseMoved', 10, 10, 'none');
  taken();
  // `buttons` is a bit mask of what is held after the event: 1 is the left button, 2 the right
  // one, 3 both. Releasing the right button leaves 1, so the left press goes on and still ends in
  // a click.
  await mouse('mousePressed', 10, 10, 'left', { buttons: 1 });
  await mouse('mousePressed', 10, 10, 'right', { buttons: 3 });
  await mouse('mouseReleased', 10, 10, 'right', { buttons: 1 });
  await mouse('mouseReleased', 10, 10, 'left', { buttons: 0 });
  assert.deepEqual(only('mouseDown', 'rightMouseDown', 'rightMouseUp', 'mouseUp', 'click'), [
    ...['mouseDown a', 'rightMouseDown a', 'rightMouseUp a', 'mouseUp a', 'click a'],
  ]);
  await assertNextTapWorks();
});

test('a dragged sprite follows the pointer until the pointer leaves the stage', async () => {
  await mouse('mouseMoved', 10, 10, 'none');
  await mouse('mousePressed', 10, 10);
  // Keeps the distance between the sprite and the pointer, here 10 pixels each way. Pointer
  // positions of 160 and 30 therefore give x = 150 and x = 20.
  a.startDrag();
  const places: number[] = [];
  const read = () => places.push(a.x);
  stage.addEventListener(MouseEvent.MOUSE_MOVE, read);
  taken();
  await mouse('mouseMoved', 160, 15); // farther than the width of the box
  await mouse('mouseMoved', 30, 15);
  stage.removeEventListener(MouseEvent.MOUSE_MOVE, read);
  assert.deepEqual(places, [150, 20], 'the sprite is moved before "mouseMove" is dispatched');
  assert.deepEqual(taken(), ['mouseMove a', 'mouseMove a'], 'the dragged sprite stays under the pointer');
  await mouse('mouseMoved', -20, 15);
  await mouse('mouseMoved', -40, 400);
  // Outside the stage, the sprite keeps its last place, (30 - 10, 15 - 10) = (20, 5), while
  // `mouseX` and `mouseY` still follow the pointer.
  assert.deepEqual([a.x, a.y, stage.mouseX, stage.mouseY], [20, 5, -40, 400]);
  await mouse('mouseReleased', -40, 400);
  // The two moves outside leave a single line, "mouseLeave". The release out there still ends the
  // press on `a`.
  assert.deepEqual(taken(), [
    'mouseLeave stage',
    'mouseUp stage',
    'releaseOutside a',
    'mouseOut a',
    'rollOut a',
    'mouseOver stage',
    'mouseOut stage',
  ]);
  a.stopDrag();
  a.x = a.y = 0;
  await assertNextTapWorks();
});

test('a sprite that is dragged without a press moves to the next touch before mouseDown', async () => {
  await touch('touchStart', [0, 10, 10]);
  // `true` locks the origin of the sprite to the pointer. The drag outlasts the touch that started
  // it, so it is still active when the next finger comes down.
  a.startDrag(true);
  await touch('touchEnd');
  const places: number[][] = [];
  const read = () => places.push([a.x, a.y]);
  stage.addEventListener(MouseEvent.MOUSE_DOWN, read);
  taken();
  await touch('touchStart', [0, 150, 130]);
  stage.removeEventListener(MouseEvent.MOUSE_DOWN, read);
  a.stopDrag();
  await touch('touchEnd');
  a.x = a.y = 0;
  // The listener already finds the sprite at (150, 130), and the press goes to `a`: the drag is
  // applied before the target of "mouseDown" is chosen.
  assert.deepEqual([places, only('mouseDown')], [[[150, 130]], ['mouseDown a']]);
  await assertNextTapWorks();
});

test('quick clicks are counted, and every second one can be a double click', async () => {
  const counts: number[] = [];
  const count = (e: MouseEvent) => counts.push(e.clickCount);
  a.addEventListener(MouseEvent.MOUSE_DOWN, count);
  a.doubleClickEnabled = true;
  const { now } = clock;
  const time = now();
  clock.now = () => time; // the clock stands still, so a slow page doesn't matter
  // The press at 70 starts a new count, although it is only 30 pixels from the one before, just as
  // 40 is from 10. It is 60 pixels from the first press.
  for (const x of [10, 40, 40, 70]) {
    await mouse('mousePressed', x, 10);
    await mouse('mouseReleased', x, 10);
  }
  // The last press is at the same place, but 500 ms later, which is too late to continue the
  // count.
  clock.now = () => time + 500;
  await mouse('mousePressed', 70, 10);
  await mouse('mouseReleased', 70, 10);
  clock.now = now;
  a.removeEventListener(MouseEvent.MOUSE_DOWN, count);
  a.doubleClickEnabled = false;
  assert.deepEqual(counts, [1, 2, 3, 1, 1]);
  // Only the second click makes a double click. The third one has an odd count, and the last two
  // are first clicks again.
  assert.deepEqual(only('doubleClick'), ['doubleClick a']);
});

test('the delta of mouseWheel is negative for downwards and at least 3', async () => {
  const deltas: number[] = [];
  stage.addEventListener(MouseEvent.MOUSE_WHEEL, (e: MouseEvent) => deltas.push(e.delta));
  await mouse('mouseWheel', 10, 10, 'none', { deltaX: 0, deltaY: 120 });
  // Waits until the first wheel event has reached the stage before the second one is sent.
  while (!deltas.length) await pageFrames(1);
  await mouse('mouseWheel', 10, 10, 'none', { deltaX: 0, deltaY: -120 });
  assert.deepEqual(deltas, [-3, 3]);
});

test('keys and shortcuts are dispatched to the object that has the focus', async () => {
  const key = (type: string, name: string, code: number, modifiers = 0) =>
    cdp('Input.dispatchKeyEvent', { type, key: name, windowsVirtualKeyCode: code, modifiers });
  let codes: number[] = [];
  const read = (e: KeyboardEvent) => {
    codes = [e.keyCode, e.charCode];
  };
  stage.addEventListener(KeyboardEvent.KEY_DOWN, read);
  await key('keyDown', 'ArrowLeft', 37);
  // Without a focus, keys go to the stage. An arrow key produces no character, so its `charCode`
  // is 0.
  assert.deepEqual([taken(), codes], [['keyDown stage'], [37, 0]]);
  stage.focus = b;
  taken();
  // Modifier 2 is the Ctrl key. The stage turns Ctrl+C into "copy" right after "keyDown".
  // `keyCode` 67 stands for the key and `charCode` 99 for the small letter "c".
  await key('keyDown', 'c', 67, 2);
  await key('keyUp', 'c', 67, 2);
  assert.deepEqual(
    [taken(), codes],
    [
      ['keyDown b', 'copy b', 'keyUp b'],
      [67, 99],
    ],
  );
  // `dispatchEvent` returns false if a listener prevented the default action, so `paste` returns
  // true when the stage has taken the event for itself.
  const paste = (): boolean => !document.body.dispatchEvent(new ClipboardEvent('paste', { cancelable: true }));
  assert.deepEqual([paste(), taken()], [true, ['paste b']]);
  const input = document.body.appendChild(document.createElement('input'));
  input.focus();
  assert.deepEqual([paste(), taken()], [false, []], 'the page keeps what is pasted into its own elements');
  input.remove();
  debugFlags.renderDebug = true;
  await key('keyDown', 'c', 67, 2);
  await key('keyUp', 'c', 67, 2);
  paste();
  debugFlags.renderDebug = false;
  assert.deepEqual(taken(), [], 'the game gets no input while a debug view is shown');
  await assertNextTapWorks();
});

test('mouse events that the browser derives from touches cause no second click', async () => {
  // Kept to be put back at the end. While sound counts as suspended, `preventScroll` leaves
  // touches alone, and the browser follows each tap with mouse events of its own.
  const { sound } = hooks;
  // then the stage lets the browser derive mouse events from touches
  hooks.sound = { isAvailable: () => true, isSuspended: () => true, setPageHidden() {} };
  let copies = 0;
  const copy = () => copies++;
  // Blocks the page for 40 ms in each click, so that the derived mouse events arrive late.
  const work = () => {
    for (const end = performance.now() + 40; performance.now() < end; );
  };
  addEventListener('mousedown', copy, true);
  a.addEventListener(MouseEvent.CLICK, work);
  for (let i = 0; i < 5; i++) {
    await touch('touchStart', [0, 10, 10]);
    await touch('touchEnd');
    // Waits for the derived "mousedown" of this tap. Without it, the test could pass before the
    // browser had sent any.
    while (copies <= i) await pageFrames(1);
    await pageFrames(2);
  }
  a.removeEventListener(MouseEvent.CLICK, work);
  removeEventListener('mousedown', copy, true);
  hooks.sound = sound;
  assert.deepEqual([only('click').length, copies], [5, 5]);
});

test('the phone keyboard opens for an object that needs it, and sends it keys and text', async () => {
  const texts: string[] = [];
  b.addEventListener(TextEvent.TEXT_INPUT, (e: TextEvent) => texts.push(e.text));
  phone.isThere = true;
  b.__isKeyboardRequired = () => true;
  stage.focus = b;
  // The keyboard opens and closes with a frame of the stage, not at the moment the focus is set.
  await stageFrames(1);
  assert.equal(phone.isOpen, true);
  taken();
  phone.onKey(new globalThis.KeyboardEvent('keydown', { key: 'q', keyCode: 81 }));
  phone.onText('Ж', new globalThis.Event('input'));
  // "textInput" isn't among the logged types, so the text shows up only in `texts`.
  assert.deepEqual([taken(), texts], [['keyDown b'], ['Ж']]);
  stage.focus = null;
  await stageFrames(1);
  assert.equal(phone.isOpen, false);
});
