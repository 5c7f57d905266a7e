import assert from 'node:assert/strict';
import { afterEach, test } from 'node:test';
import { cdp } from '../../../../tools/testing/driver';
import { box, startStage } from '../../../../tools/testing/stage';
import { Event } from '../../events/Event';
import { MouseEvent } from '../../events/inputEvents';
import { StageOrientationEvent } from '../../events/statusEvents';
import { Capabilities } from '../../system/Capabilities';

async function hold(width: number, height: number, deviceScaleFactor: number): Promise<void> {
  const type = width > height ? 'landscapePrimary' : 'portraitPrimary';
  const screenOrientation = { type, angle: width > height ? 90 : 0 };
  await cdp('Emulation.setDeviceMetricsOverride', {
    width,
    height,
    deviceScaleFactor,
    mobile: false,
    screenOrientation,
  });
  await new Promise((ok) => setTimeout(ok, 100));
}
async function tap(x: number, y: number): Promise<void> {
  await cdp('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ id: 0, x, y }] });
  await cdp('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}
afterEach(() => hold(640, 480, 1));

test('a phone that is held the wrong way: the stage turns, and taps find what they show', async () => {
  Capabilities.CONSTS = { ...Capabilities.CONSTS, mobile: true };
  await hold(800, 400, 2);
  const stage = startStage({ mobile: { orientation: 'auto' } });
  stage.scaleMode = 'noScale';
  stage.align = 'TL';
  const target = box('target', 200, 0);
  stage.addChild(target);
  const log: string[] = [];
  target.addEventListener(MouseEvent.CLICK, (e: MouseEvent) => log.push(`click ${e.stageX} ${e.stageY}`));
  const { ORIENTATION_CHANGE, ORIENTATION_MISMATCH } = StageOrientationEvent;
  for (const type of [ORIENTATION_CHANGE, ORIENTATION_MISMATCH, Event.RESIZE, Event.ACTIVATE, Event.DEACTIVATE])
    stage.addEventListener(type, () => log.push(`${type} ${stage.stageWidth} ${stage.stageHeight}`));
  const canvas = stage.body.querySelector('canvas') as HTMLCanvasElement;
  const read = () => [stage.quality, stage.orientationMismatch, canvas.width, canvas.height, log.splice(0)];

  await tap(250, 50);
  assert.deepEqual(read(), ['medium', false, 1600, 800, ['click 250 50']]);

  await hold(400, 800, 2);
  assert.deepEqual(read(), ['medium', true, 1600, 800, ['orientationChange 800 400', 'orientationMismatch 800 400']]);
  const { width, height } = canvas.getBoundingClientRect();
  assert.deepEqual([width, height], [400, 800]);
  await tap(350, 250);
  assert.deepEqual(log.splice(0), ['click 250 50']);

  await hold(900, 400, 2);
  await tap(250, 50);
  assert.deepEqual(read(), [
    ...['medium', false, 1800, 800],
    ['orientationChange 800 400', 'resize 900 400', 'click 250 50'],
  ]);

  await hold(900, 400, 3);
  assert.deepEqual(read(), ['medium', false, 2700, 1200, ['resize 900 400']]);

  dispatchEvent(new FocusEvent('blur'));
  await new Promise((ok) => setTimeout(ok, 250));
  assert.deepEqual(log.splice(0), ['deactivate 900 400', 'activate 900 400']);
  await tap(250, 50);
  assert.deepEqual(log, ['click 250 50']);
});
