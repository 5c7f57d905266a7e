/*
 * Checks the numbers that `layOut` computes for the game's rectangle and for the bounds and hit
 * areas of the controls, without drawing anything. The screen's height in inches is simulated by a
 * variable that the tests set before a layout, because it decides how low the controls are and how
 * much they may grow.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { Stage } from '../../playerglobal/display/Stage';
import { Point } from '../../playerglobal/geom/Point';
import type { Rectangle } from '../../playerglobal/geom/Rectangle';
import { startCodec } from '../../playerglobal/native/codec/startCodec';
import { Capabilities } from '../../playerglobal/system/Capabilities';
import type { BaseControl } from '../controls/BaseControl';
import { ControlArrows } from '../controls/ControlArrows';
import { ControlStart } from '../controls/ControlStart';
import { ControlButton } from '../controls/KeyControl';
import { ControlCamera, ControlJoystick } from '../controls/StickControl';
import { GamepadData } from '../models/GamepadData';
import { layOut } from './layout';

/**
 * With 100 dots per inch, `layOut` gets exactly this number when it divides the resolution by the
 * density. The getter reads the variable anew each time, so a test only has to assign it.
 */
let inches = 2.9;
Object.defineProperties(Capabilities, {
  screenDPI: { value: 100 },
  screenResolutionY: { get: () => 100 * inches },
});
beforeEach(startCodec);

/** Lays out the controls on a stage of this size. */
function laidOut(
  [stageWidth, stageHeight]: readonly [number, number],
  controls: BaseControl[],
  mode = 'transparent',
  gameSize: unknown = 'auto',
  alignment = 'center',
): GamepadData {
  // A plain object is enough here, since `layOut` reads only the size from the stage.
  const data = new GamepadData({ stageWidth, stageHeight } as Stage, gameSize, controls, mode, alignment);
  layOut(data);
  return data;
}
const corners = ({ x, y, right, bottom }: Rectangle): number[] => [x, y, right, bottom].map(Math.round);
const bounds = ({ model }: BaseControl): number[] => corners(model.controlBounds);
const area = ({ model }: BaseControl): number[] => corners(model.controlHitArea);
/**
 * The order matters: `placeSide` stacks each side from the bottom up, so `aim` is below `camera`,
 * and `walk` below `next`.
 */
const sticks = () => {
  const controls = [
    new ControlJoystick('right'),
    new ControlJoystick('left'),
    new ControlButton('left'),
    new ControlCamera('right'),
  ] as const;
  return { controls: [...controls], aim: controls[0], walk: controls[1], next: controls[2], camera: controls[3] };
};

test('controls over the game are within the screen, do not overlap, and are large enough for a thumb', () => {
  const sizes = [
    [568, 320],
    [1060, 360],
    [667, 375],
    [844, 390],
    [915, 412],
    [1024, 768],
    [1180, 820],
    [1366, 1024],
  ] as const;
  for (const [w, h] of sizes)
    for (const size of [
      [w, h],
      [h, w],
    ] as const) {
      // Heights above 700 count as a large screen: 1024 x 768 gets 6 inches, 568 x 320 gets 2.9.
      inches = size[1] > 700 ? 6 : 2.9;
      const { controls } = sticks();
      laidOut(size, controls);
      controls.forEach(({ model: { controlBounds: one } }, i) => {
        const where = `${controls[i]?.controlType} ${one} on ${size}`;
        assert.ok(one.x >= 0 && one.y >= 0 && one.right <= size[0] && one.bottom <= size[1], where);
        assert.ok(one.width >= 44, where);
        for (const { model } of controls.slice(i + 1)) assert.ok(!one.intersects(model.controlBounds), where);
      });
    }
});

test('the hit area of a stick is half as wide as the stage, and that of the control above ends at its top', () => {
  inches = 2;
  const { controls, aim, walk, next, camera } = sticks();
  const data = laidOut([1024, 538], controls);
  assert.deepEqual([data.gameRectangle?.toString(), walk.model.isLower], ['(x=0, y=0, w=1024, h=538)', true]);
  // Two inches is below the small screen's height, so the controls are centred on 538 / 2 = 269.
  // On the left they are 180 + 90 = 270 high and reach from 134 to 404.
  assert.deepEqual([walk, next, aim, camera].map(bounds), [
    [14, 224, 194, 404],
    [14, 134, 104, 224],
    [830, 249, 1010, 429],
    [870, 109, 1010, 249],
  ]);
  // The areas of `next` and `camera` are as wide as the control plus the margin of 14 at the edge,
  // so 90 + 14 = 104 for `next`.
  assert.deepEqual([walk, next, aim, camera].map(area), [
    [0, 224, 512, 538],
    [0, 134, 104, 224],
    [512, 249, 1024, 538],
    [870, 109, 1024, 249],
  ]);
});

test('the game shrinks until the controls fit beside it', () => {
  const isMobile = Capabilities.CONSTS;
  Capabilities.CONSTS = { ...isMobile, mobile: true };
  const rectangle = (mode: string, width: number): string => {
    const data = laidOut(
      [width, 538],
      [new ControlJoystick('left'), new ControlArrows('right')],
      mode,
      new Point(4, 3),
    );
    return `${data.gamepadMode} ${corners(data.gameRectangle)}`;
  };
  // Above the large screen's 8 inches nothing is added to the scale, so the widths below are those
  // of controls that aren't enlarged.
  inches = 9;
  assert.equal(rectangle('auto', 1100), 'window 204,10,896,528');
  // At full height the game is 717 wide, which leaves 153 on each side. The widest control needs
  // 190, but half of that is enough in this mode.
  assert.equal(rectangle('bumper', 1024), 'bumper 153,0,871,538');
  // Here only 41 would be left, less than half of 190. The game therefore shrinks to 800 - 2 * 190
  // = 420 by 315, as in the mode `window`.
  assert.equal(rectangle('bumper', 800), 'window 190,112,610,427');
  Capabilities.CONSTS = isMobile;
  assert.equal(rectangle('window', 1024), 'window 153,0,871,538', 'without a touch screen, controls need no room');
});

test('on small screens controls are enlarged as far as they fit; a start control needs no room', () => {
  inches = 2;
  const [start, lower, upper] = [
    new ControlStart('left'),
    new ControlButton('left'),
    new ControlButton('left'),
  ] as const;
  // The game is a square of 538, so 531 pixels are free on each side and the height is what limits
  // the scale. With this alignment, each control gets a slot as high as the highest control.
  laidOut([1600, 538], [start, lower, upper], 'window', new Point(1, 1), 'bottom');
  assert.ok(lower.model.controlScale > 1600 / 1024);
  assert.deepEqual([start.model.controlBounds.y, lower.model.isLower, start.model.isLower], [0, true, false]);
  assert.ok(upper.model.controlBounds.bottom <= lower.model.controlBounds.y);
  // At this size a button is 90 high, so six of them need at least 540 of the stage's 538 pixels.
  const many = Array.from({ length: 6 }, () => new ControlButton('right'));
  assert.throws(() => laidOut([1024, 538], many), /^Error: Too many controls on right side\./);
});
