import assert from 'node:assert/strict';
import { test } from 'node:test';
import { box, ctx, pageFrames, startStage } from '../../../tools/testing/stage';
import { Event } from '../events/Event';
import { Sprite } from './Sprite';
import { Stage } from './Stage';

const log: string[] = [];
class Main extends Sprite {
  constructor() {
    super();
    log.push(`made at frame ${Stage.sFrameNumber}`);
    for (const type of [Event.ENTER_FRAME, Event.FRAME_CONSTRUCTED, Event.EXIT_FRAME, Event.RENDER])
      this.addEventListener(type, () => log.push(type));
  }
}
const stage = startStage({}, Main);
const atStart = [...log];

test('the document class and its first frame come with the stage', () => {
  assert.deepEqual(atStart, ['made at frame 0', 'frameConstructed', 'exitFrame']);
  assert.equal(stage.root, stage);
  const { loaderInfo } = stage;
  assert.deepEqual([loaderInfo?.bytesLoaded, loaderInfo?.bytesTotal, loaderInfo?.loader], [1024, 1024, null]);
});

test('a frame in its order', async () => {
  log.length = 0;
  stage.invalidate();
  while (!log.includes('render')) await pageFrames(1);
  assert.deepEqual(log.slice(-4), ['enterFrame', 'frameConstructed', 'exitFrame', 'render']);
});

test('a change is drawn twice, a still screen costs nothing', async () => {
  const drawn = () => ctx.log.filter((line) => line === 'present').length;
  await pageFrames(15);
  ctx.log.length = 0;
  stage.addChild(box('a', 10, 10));
  await pageFrames(15);
  assert.equal(drawn(), 2);
});
