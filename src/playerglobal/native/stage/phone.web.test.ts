/*
 * Checks how the stage fits the screen of a phone: rotation, changes of size and pixel ratio,
 * masks, and the positions of taps. The first test creates the stage, and the later ones take it
 * from `current` or the page, so they can't run without it. Each test sets its own screen with
 * `setScreen`, and the size is put back afterwards. Results are read from the events, from the
 * size of the canvas and from the colors on the screen.
 */
import assert from 'node:assert/strict';
import { afterEach, test } from 'node:test';
import { cdp, colorAt } from '../../../../tools/testing/driver';
import { box, pageFrames, setScreen, showStage, stageFrames } from '../../../../tools/testing/stage';
import { BitmapData } from '../../display/BitmapData';
import { Event } from '../../events/Event';
import { MouseEvent } from '../../events/inputEvents';
import { StageOrientationEvent } from '../../events/statusEvents';
import { Point } from '../../geom/Point';
import { Capabilities } from '../../system/Capabilities';
import { getCachedObjects } from '../display/idleCaches';
import { current } from '../now';

/**
 * Imitates Firefox: when the page is notified that the screen has turned, existing media queries still have their old
 * results.
 */
const { matchMedia } = globalThis;
// `matches` is copied once and doesn't change later, so code that keeps such an object sees the
// old orientation. Replaced before the stage is created, so that the stage gets only these
// objects.
globalThis.matchMedia = (query) => ({ matches: matchMedia(query).matches }) as MediaQueryList;

async function tap(x: number, y: number): Promise<void> {
  await cdp('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ id: 0, x, y }] });
  await cdp('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}
afterEach(() => setScreen(640, 480));

test('in the wrong orientation, the stage is rotated, and taps hit what is visible there', async () => {
  Capabilities.CONSTS = { ...Capabilities.CONSTS, mobile: true };
  await setScreen(400, 200, 2);
  const stage = await showStage({ mobile: { orientation: 'auto' } });
  stage.scaleMode = 'noScale';
  stage.align = 'TL';
  const target = box('target', 100, 0, 50);
  stage.addChild(target);
  const log: string[] = [];
  target.addEventListener(MouseEvent.CLICK, (e: MouseEvent) => log.push(`click ${e.stageX} ${e.stageY}`));
  const { ORIENTATION_CHANGE, ORIENTATION_MISMATCH } = StageOrientationEvent;
  for (const type of [ORIENTATION_CHANGE, ORIENTATION_MISMATCH, Event.RESIZE, Event.ACTIVATE, Event.DEACTIVATE])
    stage.addEventListener(type, () => log.push(`${type} ${stage.stageWidth} ${stage.stageHeight}`));
  const canvas = stage.body.querySelector('canvas')!;
  // Reading also empties the log, so each comparison covers only what happened since the one
  // before.
  const read = () => [stage.quality, stage.orientationMismatch, canvas.width, canvas.height, log.splice(0)];

  await tap(120, 10);
  assert.deepEqual(read(), ['medium', false, 800, 400, ['click 120 10']]);

  // Turns the screen upright. The stage keeps its 400 by 200 pixels and its canvas of 800 by 400,
  // and is rotated instead of resized, so there is no "resize" event.
  await setScreen(200, 400, 2);
  assert.deepEqual(read(), ['medium', true, 800, 400, ['orientationChange 400 200', 'orientationMismatch 400 200']]);
  // On the rotated stage, the screen position (190, 120) is the stage position (120, 200 - 190) =
  // (120, 10), inside the red box. The position (10, 120) is (120, 190), where the stage is empty.
  assert.deepEqual(await colorAt(190, 120), [255, 0, 0]);
  assert.deepEqual(await colorAt(10, 120), [255, 255, 255]);
  await tap(190, 120);
  assert.deepEqual(log.splice(0), ['click 120 10']);

  // Turning back and growing happen in one step. "orientationChange" still sees the old width of
  // 400, and "resize" then reports 450. The canvas gets 450 * 2 = 900 pixels.
  await setScreen(450, 200, 2);
  await tap(120, 10);
  assert.deepEqual(read(), [
    ...['medium', false, 900, 400],
    ['orientationChange 400 200', 'resize 450 200', 'click 120 10'],
  ]);

  // Notes the width in each frame during the change. If the canvas and the ratio were updated at
  // different times, a listener could see 900 / 3 = 300 or 1350 / 2 = 675.
  const widths = new Set<number>();
  const noteWidth = () => widths.add(stage.stageWidth);
  stage.addEventListener(Event.ENTER_FRAME, noteWidth);
  await setScreen(450, 200, 3);
  stage.removeEventListener(Event.ENTER_FRAME, noteWidth);
  assert.deepEqual(read(), ['medium', false, 1350, 600, ['resize 450 200']]);
  assert.deepEqual([...widths], [450], '`stageWidth` stays the same while the pixel ratio changes');

  // The page only seems to lose the focus. The stage deactivates at once and activates again when
  // it finds that the page is still visible.
  dispatchEvent(new FocusEvent('blur'));
  while (log.length < 2) await pageFrames(1); // until the next check finds that the page is visible
  assert.deepEqual(log.splice(0), ['deactivate 450 200', 'activate 450 200']);
  await tap(120, 10);
  assert.deepEqual(log, ['click 120 10']);
});

test('the canvas is as wide as the screen, even if that is a fractional number of CSS pixels', async () => {
  const canvas = document.querySelector('canvas')!;
  // The product is rounded to the nearest pixel: 411 * 2.625 = 1078.875 gives 1079, and 411.43 *
  // 2.625 = 1080.004 gives 1080.
  const widths: [css: number, ratio: number, pixels: number][] = [
    [411, 2.625, 1079],
    [411.43, 2.625, 1080],
    [392.73, 2.75, 1080],
  ];
  for (const [css, ratio, pixels] of widths) {
    // The width is set before `setScreen`, whose change of the screen makes the stage measure
    // again.
    document.body.style.width = `${css}px`;
    await setScreen(500, 200, ratio);
    assert.equal(canvas.width, pixels, `${css} CSS pixels`);
  }
  document.body.style.width = '';
});

test('a mask outside the display list clips the same part at every pixel ratio, on and off the stage', async () => {
  const stage = current.stage!;
  const [picture, mask] = [box('picture', 0, 100), box('mask', 50, 100)];
  picture.mask = mask;
  for (const ratio of [1, 2, 3]) {
    await setScreen(400, 200, ratio);
    const b = new BitmapData(100, 100, true, 0);
    // Draws the picture while it is off the stage. The mask starts 50 pixels to the right of it,
    // so only the columns from 50 to 99 of the bitmap are filled.
    b.draw(picture);
    assert.equal(String(b.getColorBoundsRect(0xff000000, 0, false)), '(x=50, y=0, w=50, h=100)');
    assert.deepEqual([picture.hitTestPoint(25, 150, true), picture.hitTestPoint(75, 150, true)], [false, true]);
    stage.addChild(picture);
    await stageFrames(1);
    // Moves the mask away and back between two frames. The hit tests and conversions below must be
    // right without waiting for another frame.
    mask.x = 0;
    mask.x = 50;
    assert.deepEqual([mask.hitTestPoint(25, 150), mask.hitTestPoint(75, 150)], [false, true]);
    assert.equal(String(mask.localToGlobal(new Point(1, 1))), '(x=51, y=101)');
    assert.equal(String(mask.globalToLocal(new Point(51, 101))), '(x=1, y=1)');
    assert.deepEqual(
      [await colorAt(25, 150), await colorAt(75, 150)],
      [
        [255, 255, 255],
        [255, 0, 0],
      ],
      `at a pixel ratio of ${ratio}`,
    );
    stage.removeChild(picture);
  }
  // The outer mask ends at x = 80, so only the part from 50 to 80 remains: 75 is inside, 90 is
  // not.
  mask.mask = box('outer', 0, 100, 80);
  assert.deepEqual([mask.hitTestPoint(75, 150), mask.hitTestPoint(90, 150)], [true, false]);
  stage.addChild(picture);
  picture.mask = mask;
  await stageFrames(1);
  assert.deepEqual(
    [(await colorAt(75, 150))[1], (await colorAt(90, 150))[1]],
    [0, 255],
    'the mask has a mask of its own',
  );
  picture.visible = false;
  // Waits until the hidden picture is no longer among the cached objects. Then the pixel ratio
  // changes, and the picture has to be drawn correctly when it is shown again.
  while (getCachedObjects().includes(picture.__internal)) {
    current.frame += 1000; // as if much time had passed
    await stageFrames(1);
  }
  await setScreen(400, 200, 1);
  picture.visible = true;
  await stageFrames(1);
  assert.deepEqual(
    [(await colorAt(75, 150))[1], (await colorAt(90, 150))[1]],
    [0, 255],
    'also after the pixel ratio has changed while the picture was hidden',
  );
  stage.removeChild(picture);
});

test('an object that is removed during a tap still receives the right positions', async () => {
  const stage = current.stage!;
  await setScreen(400, 200, 2);
  const { MOUSE_DOWN, MOUSE_OUT, MOUSE_UP, CLICK, RELEASE_OUTSIDE } = MouseEvent;
  for (const leaving of [MOUSE_DOWN, MOUSE_UP]) {
    const target = box('target', 10, 10);
    stage.addChild(target);
    const places = new Set<string>();
    for (const type of [MOUSE_DOWN, MOUSE_OUT, MOUSE_UP, CLICK, RELEASE_OUTSIDE])
      target.addEventListener(type, (e: MouseEvent) => places.add(`${e.localX} ${e.localY}, ${e.stageX} ${e.stageY}`));
    // Added after the listeners that note the positions, so the event that causes the removal is
    // noted first. Those that follow reach a target that is no longer on the stage.
    target.addEventListener(leaving, () => stage.removeChild(target));
    await tap(100, 60);
    // All events must agree on one entry: the local position is (100 - 10, 60 - 10) = (90, 50),
    // even after the removal.
    assert.deepEqual([...places], ['90 50, 100 60'], leaving);
  }
});
