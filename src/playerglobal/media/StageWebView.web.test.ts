/*
 * Follows two web views in a real page from the first request to disposal, checking the iframes in
 * the document and the boxes they cover.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { pageFrames, startStage } from '../../../tools/testing/stage';
import { Rectangle } from '../geom/Rectangle';
import { StageWebView } from './StageWebView';

test('a web view appears over the stage, loads what was requested before, and is removed by dispose', async () => {
  const stage = startStage();
  const [view, above] = [new StageWebView(), new StageWebView()];
  const loaded = new Promise((done) => view.addEventListener('complete', done));
  view.loadString('<title>News</title>Hello');
  view.stage = stage;
  // A stage alone isn't enough: without a viewport there is no iframe yet.
  assert.equal(document.querySelector('iframe'), null);
  view.viewPort = new Rectangle(10, 20, 200, 100);
  await loaded;
  const frame = document.querySelector('iframe')!;
  const box = () => {
    const { x, y, width, height } = frame.getBoundingClientRect();
    return [x, y, width, height];
  };
  assert.deepEqual([view.title, view.location.slice(0, 5), ...box()], ['News', 'blob:', 10, 20, 200, 100]);
  view.viewPort = new Rectangle(0, 5, 50, 50);
  assert.deepEqual(box(), [0, 5, 50, 50]);
  above.stage = stage;
  above.viewPort = new Rectangle(0, 0, 9, 9);
  // The ids start at 0 in this process, so 33 and 34 hold only while no other view is created
  // before these two.
  assert.deepEqual(
    [...document.querySelectorAll('iframe')].map((f) => Number(f.style.zIndex)),
    [33, 34],
  );
  view.viewPort = null;
  above.dispose();
  assert.equal(document.querySelector('iframe'), null);
  view.viewPort = new Rectangle(0, 0, 9, 9);
  await pageFrames(1);
  // It must be the same element, because a view without a viewport keeps its iframe.
  assert.equal(document.querySelector('iframe'), frame);
  view.dispose();
  assert.deepEqual([view.location, stage.__stageWebViews.length], ['about:blank', 0]);
  assert.throws(() => view.loadURL('/'));
});
