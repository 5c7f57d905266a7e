/*
 * Draws the gamepad's controls on a page and compares screenshots of them before and after a
 * change. The controls are created once and shared: the first test registers the films and fonts
 * and starts the gamepad, and the second relies on that and on the hidden controls having been
 * shown again, so the order of these two matters. Both move a shared clock forward instead of
 * waiting in real time. The last test takes no screenshot and checks the size of a single part's
 * bitmap.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import films from 'made-films';
import { cdp } from '../../tools/testing/driver';
import { box, setScreen, stageFrames, startStage } from '../../tools/testing/stage';
import 'all-classes';
import { clock } from '../kernel/asc';
import { Point } from '../playerglobal/flash';
import { startCodec } from '../playerglobal/native/codec/startCodec';
import { SWF } from '../playerglobal/native/format/swf/SWF';
import type { FilmMovieClip } from '../playerglobal/native/symbols/FilmMovieClip';
import { addFont } from '../playerglobal/native/text/loadFonts';
import { Capabilities } from '../playerglobal/system/Capabilities';
import { ByteArray } from '../playerglobal/utils/ByteArray';
import type { BaseControl } from './controls/BaseControl';
import { ControlArrows } from './controls/ControlArrows';
import { ControlWheelRotate } from './controls/ControlWheelRotate';
import { ControlButton, ControlCheckBox, ControlShooterFire } from './controls/KeyControl';
import { ControlPedal } from './controls/pedals';
import { Gamepad } from './Gamepad';
import { Part } from './themes/Part';

const arrows = new ControlArrows('left');
const wheel = new ControlWheelRotate('left');
const pedals = new ControlPedal('right');
const button = new ControlButton('right', 13);
const checkBox = new ControlCheckBox('right', 80);
const fire = new ControlShooterFire('right');

interface Area {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}
/** Returns a screenshot of this part of the page. */
async function pictureOf({ x, y, width, height }: Area): Promise<string> {
  const { data } = (await cdp('Page.captureScreenshot', { clip: { x, y, width, height, scale: 1 } })) as {
    data: string;
  };
  return data;
}
const { now } = clock;
let skipped = 0;
// Adds to the real time instead of replacing it, so the clock also runs between the jumps.
clock.now = () => now() + skipped;
/** Moves the clock forward until released buttons look released, and waits until they are drawn. */
const rest = async (): Promise<void> => {
  skipped += 150;
  await stageFrames(3);
};
/**
 * Copies the rectangle, because `placeSide` writes new positions into the model's own one.
 */
const boundsOf = ({ model }: BaseControl): Area => model.controlBounds.clone();

test('controls and buttons that are hidden before the start are only drawn once they are shown', async () => {
  await startCodec();
  for (const { bytes, hash, fonts } of films) {
    for (const [name, file] of Object.entries(fonts)) addFont(name.replace(/^.*?\//, ''), file);
    SWF.createInstance(new ByteArray().__fromArrayBuffer(bytes), hash).register();
  }
  // Has to come before the gamepad starts: `GUIManager` creates the controls' components in its
  // constructor, and only on mobile devices.
  Capabilities.CONSTS = { ...Capabilities.CONSTS, mobile: true };
  await setScreen(1024, 538);
  const stage = startStage();
  // At this point no component exists yet that could react to a change, so the components must
  // take the hidden state from the controls when they are created.
  arrows.setButtonVisible(37, false);
  fire.visible = false;
  Gamepad.initialize(stage, new Point(640, 480), [arrows, wheel, pedals, button, checkBox, fire]);
  await rest();
  const { x, y, width, height } = boundsOf(arrows);
  // The left 30% of the control's width stands for its left arrow.
  const left = { x, y, width: width * 0.3, height };
  const [empty, hidden] = [await pictureOf(left), await pictureOf(boundsOf(fire))];
  // Changes another arrow of the same control. If that made the control draw all of its arrows
  // again, the hidden one would appear in `left`.
  arrows.setButtonEnabled(38, false);
  fire.visible = true;
  await rest();
  assert.equal(await pictureOf(left), empty, 'the left arrow stays hidden when another one changes');
  assert.notEqual(await pictureOf(boundsOf(fire)), hidden);
  arrows.setButtonVisible(37, true);
  await rest();
  assert.notEqual(await pictureOf(left), empty);
});

test('each state changes how a control looks, and its end restores the previous look', async () => {
  // Each state has a control of its own, so all of them can be on at once and each picture shows
  // the effect of just one.
  const states: readonly [name: string, control: BaseControl, set: (isOn: boolean) => void][] = [
    ['pressed', fire, (isOn) => (isOn ? fire.onMouseDown(0, 0, 0) : fire.onMouseUp(0, 0, 0))],
    ['out of use', button, (isOn) => Object.assign(button, { enabled: !isOn })],
    ['with another key', checkBox, (isOn) => checkBox.setKeyCodes(isOn ? 81 : 80)],
    ['one arrow out of use', arrows, (isOn) => arrows.setButtonEnabled(39, !isOn)],
    ['one pedal hidden', pedals, (isOn) => pedals.setButtonVisible(40, !isOn)],
    ['turned', wheel, (isOn) => Object.assign(wheel.model, { viewAngle: isOn ? 30 : 0 }).setButtonState('up')],
  ];
  const areas = states.map(([, control]) => boundsOf(control));
  const pictures = (): Promise<string[]> => Promise.all(areas.map(pictureOf));
  // Starts from the state "off", then takes pictures until two rounds in a row are equal.
  // Otherwise a control that is still being drawn could end up in `before`, and later comparisons
  // would report a change that no state caused.
  for (const [, , set] of states) set(false);
  let before = await pictures();
  for (let last = ''; last !== String(before); before = await pictures()) {
    last = String(before);
    await rest();
  }
  /**
   * Turns all states on or off. Returns the names of those whose control then looks different from `before`. On a busy
   * machine this takes a while, so it waits up to 20 seconds for the expected result.
   */
  const changed = async (isOn: boolean): Promise<string[]> => {
    for (const [, , set] of states) set(isOn);
    // Measures the limit with `performance.now()`, because each `rest` moves `clock` forward by
    // 150 ms. After the limit it returns the names found so far, so the failed assertion shows
    // which controls differ from the expected result.
    for (const end = performance.now() + 20_000; ; ) {
      await rest();
      const now = await pictures();
      const names = states.filter((_, i) => now[i] !== before[i]).map(([name]) => name);
      if (names.length === (isOn ? states.length : 0) || performance.now() > end) return names;
    }
  };
  assert.deepEqual(
    await changed(true),
    states.map(([name]) => name),
  );
  assert.deepEqual(await changed(false), []);
});

test('a part without a picture for its disabled state keeps its last one when it is drawn in another size', () => {
  const clip = () => Object.assign(box('look', 0, 0, 10), { totalFrames: 2, gotoAndStop() {} });
  const part = new Part([clip(), clip(), clip()] as object[] as FilmMovieClip[]);
  part.draw(1);
  part.enable(false);
  part.draw(2);
  // The box of size 10 is drawn at scale 2, which gives 20. A bitmap left over from the first
  // drawing would have only half this width.
  assert.equal(part.bitmap.bitmapData?.width, 20 * Capabilities.pixelAspectRatio);
});
