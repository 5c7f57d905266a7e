import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import films from 'made-films';
import { cdp, colorAt, setVisible } from '../../tools/testing/driver';
import { box, pageFrames, setScreen, showStage } from '../../tools/testing/stage';
import 'all-classes';
import { clock } from '../kernel/asc';
import { MouseEvent, type Stage, type TouchEvent } from '../playerglobal/flash';
import { startCodec } from '../playerglobal/native/codec/startCodec';
import { SWF } from '../playerglobal/native/format/swf/SWF';
import { Capabilities } from '../playerglobal/system/Capabilities';
import { ByteArray } from '../playerglobal/utils/ByteArray';
import { ControlButton } from './controls/KeyControl';
import { ControlCamera, ControlJoystick } from './controls/StickControl';
import type { GamepadEvent, GamepadKeyboardEvent, GamepadStickEvent } from './events/gamepadEvents';
import { Gamepad } from './Gamepad';

let stage: Stage;
const log: string[] = [];
const takeLog = (): string => log.splice(0).join(' ');
const aim = new ControlJoystick('right', 2);
const walk = new ControlJoystick('left');
const next = new ControlButton('left', 80, 777);
const controls = [aim, walk, next, new ControlCamera('right')];

type Finger = readonly [id: number, x: number, y: number];
/** Sends a touch event to the page. For "touchEnd", `points` are the lifted fingers. None: all fingers. */
const touch = (type: string, ...points: readonly Finger[]): Promise<unknown> =>
  cdp('Input.dispatchTouchEvent', { type, touchPoints: points.map(([id, x, y]) => ({ id, x, y })) });
/** Taps with a finger. The game's clock is stopped meanwhile, so that a slow tap doesn't repeat the key. */
async function tap(finger: Finger): Promise<void> {
  const { now } = clock;
  const time = now();
  clock.now = () => time;
  await touch('touchStart', finger);
  await touch('touchEnd');
  clock.now = now;
}
const middle = ({ model }: ControlJoystick | ControlButton, id: number): Finger => {
  const { x, y, width, height } = model.controlBounds;
  return [id, x + width / 2, y + height / 2];
};
const by = ([id, x, y]: Finger, dx: number, dy = 0): Finger => [id, x + dx, y + dy];

beforeEach(async () => {
  await pageFrames(2);
  takeLog(); // discards events that a busy page sent after the previous test
});

test("`initialize` reports the game's area at once, and can only be called once", async () => {
  await startCodec();
  for (const { bytes, hash } of films) SWF.createInstance(new ByteArray().__fromArrayBuffer(bytes), hash).register();
  Capabilities.CONSTS = { ...Capabilities.CONSTS, mobile: true };
  await setScreen(844, 390);
  stage = await showStage({ mobile: { orientation: 'auto' } });
  stage.color = 0;
  const button = box('button', 400, 10, 50);
  stage.addChild(button);
  button.addEventListener(MouseEvent.CLICK, () => log.push('click'));
  stage.addEventListener('viewport', ({ data }: GamepadEvent) => log.push(`viewport ${data?.width}x${data?.height}`));
  for (const type of ['joystickStart', 'joystickEnd'])
    stage.addEventListener(type, ({ control }: GamepadStickEvent) => log.push(`${type.slice(8)}:${control?.position}`));
  for (const type of ['keyDown', 'keyUp'])
    stage.addEventListener(type, ({ keyCode }: GamepadKeyboardEvent) => log.push(`${type} ${keyCode}`));
  Gamepad.initialize(stage, 'auto', controls, 'DEVELOPER', 'transparent');
  assert.equal(takeLog(), 'viewport 844x390');
  assert.throws(() => Gamepad.initialize(stage, 'auto'), /can't call initialize more then once/);
  assert.deepEqual(Gamepad.getControlList(['joystick', 'joystick']), [aim, walk]);
  assert.equal(Gamepad.getControlByID(777), next);
});

test('a third finger can click a button of the game while two thumbs hold sticks', async () => {
  const [left, right] = [middle(walk, 1), middle(aim, 2)];
  await touch('touchStart', left);
  await touch('touchStart', left, right);
  await touch('touchMove', by(left, 40), by(right, 0, -30));
  assert.deepEqual([walk.model.x > 0.4, aim.model.y < -0.3, takeLog()], [true, true, 'Start:left Start:right']);
  await touch('touchStart', by(left, 40), by(right, 0, -30), [3, 420, 30]);
  await touch('touchEnd', [3, 420, 30]);
  await touch('touchEnd', by(right, 0, -30));
  assert.deepEqual([takeLog(), walk.model.x > 0.4], ['click End:right', true]);
  await touch('touchEnd');
  assert.equal(takeLog(), 'End:left');
});

test('the game receives taps, except those on a control', async () => {
  const note = ({ stageX }: TouchEvent) => log.push(`tap ${Math.round(stageX)}`);
  stage.addEventListener('touchTap', note);
  await tap([1, 420, 30]);
  await tap(middle(next, 1));
  await tap([1, 430, 30]);
  stage.removeEventListener('touchTap', note);
  assert.equal(takeLog(), 'click tap 420 keyDown 80 keyUp 80 click tap 430');
});

test("a button sends its key during the page's touch event, not later", async () => {
  const seen: string[] = [];
  const note = () => seen.push(takeLog());
  for (const type of ['touchstart', 'touchend']) addEventListener(type, note);
  await tap(middle(next, 1));
  for (const type of ['touchstart', 'touchend']) removeEventListener(type, note);
  assert.deepEqual(seen, ['keyDown 80', 'keyUp 80']);
});

test('a key is sent to the object that has the focus, which keeps the focus', async () => {
  const fields = [500, 600].map((x) => box(`at ${x}`, x, 10, 50));
  for (const field of fields) {
    stage.addChild(field);
    field.addEventListener('keyDown', () => log.push(`${field.name}`));
    await tap([1, field.x + 25, 35]);
  }
  await tap(middle(next, 1));
  assert.deepEqual([takeLog(), stage.focus?.name], ['at 600 keyDown 80 keyUp 80', 'at 600']);
  for (const field of fields) stage.removeChild(field);
});

test('a held stick is released when the screen turns, the app is hidden, or the controls are hidden', async () => {
  const hold = () => touch('touchStart', middle(walk, 1));
  const size = walk.model.controlBounds.width;
  await hold();
  await setScreen(568, 320);
  assert.equal(takeLog(), 'Start:left End:left viewport 568x320');
  assert.ok(walk.model.controlBounds.width < size, 'the control has shrunk with the screen');
  await touch('touchEnd');
  await hold();
  await setScreen(320, 568);
  assert.equal(takeLog(), 'Start:left End:left', 'the stage is turned, and the viewport stays the same');
  await touch('touchEnd');
  await setScreen(568, 320);
  await hold();
  setVisible(false);
  setVisible(true);
  assert.equal(takeLog(), 'Start:left End:left');
  await touch('touchEnd');
  await hold();
  Gamepad.setControlsVisible(false);
  assert.equal(takeLog(), 'Start:left End:left');
  await touch('touchEnd');
  await hold();
  await touch('touchEnd');
  assert.equal(takeLog(), '', 'hidden controls ignore touches');
  Gamepad.setControlsVisible(true);
});

test('a pressed button looks different', async () => {
  const place = middle(next, 1);
  const [, x, y] = place;
  const rest = await colorAt(x, y);
  await touch('touchStart', place);
  const isAtRest = async (): Promise<boolean> => String(await colorAt(x, y)) === String(rest);
  while (await isAtRest()) await pageFrames(1);
  await touch('touchEnd');
});
