/*
 * Tests the canvases of two 3D layers on a shared stage: their stacking, position and visibility
 * by the colours on the screen, then the replacement of a context. The second test needs the
 * contexts that the first one created.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { colorAt } from '../../../tools/testing/driver';
import { box, pageFrames, stageFrames, startStage } from '../../../tools/testing/stage';
import { Event } from '../events/Event';
import type { Stage3D } from './Stage3D';
import { StageAlign, StageScaleMode } from './stageEnumerations';

const stage = startStage();
const [layer, upper] = stage.stage3Ds as unknown as [Stage3D, Stage3D];

test('3D layers are shown in their order, below everything that the stage draws', async () => {
  stage.scaleMode = StageScaleMode.NO_SCALE;
  stage.align = StageAlign.TOP_LEFT;
  stage.addChild(box('red', 60, 0, 20));
  const events: unknown[] = [];
  upper.addEventListener(Event.CONTEXT3D_CREATE, (event) => events.push(event.target));
  // The fraction is cut off, so the upper layer starts at 40: pixel 39 still shows the lower one.
  upper.x = 40.7;
  // The upper layer gets its canvas first, so the order of creation can't be what puts it on top.
  for (const [l, blue] of [
    [upper, 1],
    [layer, 0],
  ] as const) {
    l.requestContext3D();
    l.context3D?.configureBackBuffer(100, 50, 0);
    l.context3D?.clear(0, 1 - blue, blue);
  }
  // The event comes from a timer, so listeners can still be added right after the request.
  assert.deepEqual(events, []);
  while (!events.length) await pageFrames(1);
  await stageFrames(1);
  assert.deepEqual(events, [upper]);
  const colors = async () => [await colorAt(39, 10), await colorAt(40, 10), await colorAt(70, 10)];
  assert.deepEqual(await colors(), [
    [0, 255, 0],
    [0, 0, 255],
    [255, 0, 0],
  ]);
  upper.visible = false;
  await stageFrames(1);
  assert.deepEqual((await colors())[1], [0, 255, 0]);
});

test('a new 3D context replaces the previous one; if its creation fails, the previous one stays', () => {
  const canvases = () => [...stage.__page.__bodyInternal.querySelectorAll('canvas')];
  const before = canvases();
  const { context3D } = layer;
  const { getContext } = HTMLCanvasElement.prototype;
  // Without a WebGL context the constructor throws before the old context and canvas are touched.
  HTMLCanvasElement.prototype.getContext = () => null;
  try {
    assert.throws(() => layer.requestContext3D(), { errorID: 3710 });
  } finally {
    HTMLCanvasElement.prototype.getContext = getContext;
  }
  assert.deepEqual([layer.context3D, canvases()], [context3D, before]);
  layer.requestContext3D();
  assert.equal(canvases().length, before.length);
  assert.ok(context3D?.__wctx3D.__gl.isContextLost());
});
