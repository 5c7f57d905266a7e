/*
 * Tests when a `Bitmap` is redrawn, when it can be collected, and which points hit it. Each test
 * starts with a new `FakeStage`, which returns a log of its drawing calls from `validate`. `draws`
 * empties that log and counts the images, so a test has to call it before a change to be sure that
 * later drawing comes from this change alone.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import records from 'class-records';
import { FakeStage } from '../../../tools/testing/fakes/stage';
import { Rectangle } from '../geom/Rectangle';
import { clearUnusedCaches } from '../native/display/idleCaches';
import { Bitmap } from './Bitmap';
import { BitmapData } from './BitmapData';

let stage: FakeStage;
beforeEach(() => {
  stage = FakeStage.start();
});
/**
 * Calls `validate` until it has nothing more to report, since one pass can leave work for the
 * next. Afterwards the stage is up to date.
 */
const draws = (): number => {
  let count = 0;
  for (let log = stage.validate(); log; log = stage.validate())
    count += log.filter((line) => line.startsWith('drawImage')).length;
  return count;
};

test('a bitmap is drawn again only after a change of its pixels or settings', () => {
  const pixels = new BitmapData(30, 20);
  // Two bitmaps share the same pixels, so a setting of one can be told apart from a change of the
  // pixels.
  const [bitmap, twin] = [new Bitmap(pixels), new Bitmap(pixels)];
  stage.addChild(bitmap);
  stage.addChild(twin);
  const after = (change: () => void) => {
    change();
    return draws() > 0;
  };
  assert.equal(draws(), 2);
  assert.equal(draws(), 0);
  assert.ok(after(() => pixels.setPixel(1, 1, 5)));
  assert.ok(after(() => Object.assign(bitmap, { smoothing: true })));
  assert.ok(after(() => Object.assign(bitmap, { region: new Rectangle(5, 5, 10, 10) })));
  assert.deepEqual([bitmap.width, bitmap.height, twin.width], [10, 10, 30]);
  // A region with equal numbers and the same pixels count as no change. The region survives,
  // because assigning the same `bitmapData` returns early.
  assert.ok(!after(() => Object.assign(bitmap, { region: new Rectangle(5, 5, 10, 10), bitmapData: pixels })));
  assert.ok(after(() => Object.assign(bitmap, { bitmapData: new BitmapData(8, 8) })));
  // New pixels clear the region, so the width is that of the whole new image.
  assert.deepEqual([bitmap.region, bitmap.width], [null, 8]);
  stage.removeChild(bitmap);
  // Uses up the redraw caused by the removal, so that the next pass shows only the effect of
  // `dispose`.
  draws();
  pixels.dispose();
  // The result must be false and not undefined: the stage does redraw for the twin, but without an
  // image.
  assert.deepEqual([stage.validate()?.some((line) => line.startsWith('drawImage')), twin.width], [false, 0]);
});

test('a bitmap that was removed from the stage can be garbage-collected before its pixels', async () => {
  const pixels = new BitmapData(30, 20);
  // The bitmap lives only in this function, so that no variable of the test keeps it alive. The
  // pixels stay reachable through the closure.
  const show = () => {
    const bitmap = stage.addChild(new Bitmap(pixels));
    draws();
    stage.removeChild(bitmap);
    draws();
    return new WeakRef(bitmap);
  };
  const gone = show();
  clearUnusedCaches();
  await new Promise((ok) => setTimeout(ok, 0)); // the WeakRef keeps its target alive until the current task ends
  // The function `gc` exists only if Node runs with `--expose-gc`.
  (globalThis as unknown as { gc: () => void }).gc();
  assert.equal(gone.deref(), undefined);
});

test('hit tests count the right and bottom edges of a bitmap, but not the left and top edges', () => {
  const bitmap = new Bitmap(new BitmapData(30, 20, true, 0));
  stage.addChild(bitmap);
  bitmap.x = 100;
  const hits = (...points: [number, number][]) => points.map(([x, y]) => bitmap.hitTestPoint(x, y, true));
  // The bitmap covers x from 100 to 130. Its pixels are fully transparent, yet they are hit, so
  // alpha plays no part.
  assert.deepEqual(hits([100, 5], [100.5, 5], [130, 20], [130.5, 5], [110, 0]), [false, true, true, false, false]);
  bitmap.region = new Rectangle(10, 0, 10, 20);
  // A region 10 wide ends at 110, wherever it starts in the image.
  assert.deepEqual(hits([109, 5], [111, 5]), [true, false]);
  bitmap.x = -5;
  bitmap.scaleX = 0;
  assert.deepEqual(hits([5, 5], [-5, 5]), [false, false], 'a bitmap scaled to no width is never hit');
  bitmap.scaleX = 1;
  bitmap.bitmapData?.dispose();
  assert.deepEqual(hits([0, 5]), [false]);
});

test('pixelSnapping keeps any text; "region" is no public property', () => {
  const bitmap = new Bitmap(null, 'never');
  const read = (value: string | null) => {
    bitmap.pixelSnapping = value;
    return bitmap.pixelSnapping;
  };
  assert.deepEqual([bitmap.pixelSnapping, read(null), read('x')], ['never', 'auto', 'x']);
  // The class record lists the public properties, and `region` is kept out of it by `unlisted`.
  const record = records['flash.display::Bitmap'] ?? '';
  assert.ok(record.includes('"smoothing"') && !record.includes('"region"'));
});
