/*
 * Feeds made-up times to `FramePacer` and checks how many application frames it grants, without a
 * real clock. `at` creates a pacer whose time starts at 0, and `run` plays even or jittered page
 * frames into it. Times given to one pacer must rise, because its averages and remaining time
 * carry over between calls.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { FramePacer } from './FramePacer';

const at = (rate: number, skipping = false): FramePacer => {
  const pacer = new FramePacer(skipping, 60);
  pacer.__setRate(rate, 0);
  return pacer;
};
/**
 * Returns the numbers of the page frames that run an application frame, counted from 1. `jitter`: by how many
 * milliseconds page frames are alternately late and early.
 */
function run(pacer: FramePacer, pageFrameRate: number, count: number, jitter = 0): number[] {
  const ran = [];
  for (let i = 1; i <= count; i++)
    if (pacer.__countDue((i * 1000) / pageFrameRate + (i % 2 ? jitter : -jitter))) ran.push(i);
  return ran;
}

test('the frame rate is an integer from 1 to 60 and sets the time limit for frames', () => {
  // 1000 / 24 * 1.2 lands just below 50 in floating point, so it is truncated to 49.
  const rates: [given: number, rate: number, budget: number][] = [
    [24, 24, 49],
    [0, 1, 1000],
    [1000, 60, 50],
    [Number.NaN, 24, 49],
    [Number.POSITIVE_INFINITY, 24, 49],
    [Number.NEGATIVE_INFINITY, 1, 1000],
    [30.9, 30, 50],
    [10, 10, 100],
    [19, 19, 52],
  ];
  for (const [given, rate, budget] of rates) {
    const pacer = at(given);
    assert.deepEqual([pacer._frameRate, pacer._timeLimit], [rate, budget]);
    assert.equal(pacer.__setRate(given, 5), false, 'setting the same rate again changes nothing');
  }
});

test('at any rate of page frames, 24 frames a second run at an even pace', () => {
  for (const pageFrameRate of [30, 50, 60, 90, 120, 144])
    for (const jitter of [0, 2]) {
      const ran = run(at(24), pageFrameRate, 15 * pageFrameRate, jitter);
      // The averaged page frame starts at 1000 / 60 ms and needs time to approach the real
      // duration.
      const settled = ran.filter((at) => at > 5 * pageFrameRate);
      const gaps = settled.slice(1).map((at, i) => at - settled[i]!);
      const page = `at ${pageFrameRate} page frames a second`;
      assert.ok(Math.abs(ran.length - 360) <= 1, `${ran.length / 15} frames a second ${page}`);
      assert.ok(
        Math.max(...gaps) - Math.min(...gaps) <= 1,
        `an application frame every ${Math.min(...gaps)} to ${Math.max(...gaps)} page frames, ${page}`,
      );
    }
});

test('at 60 page frames a second, every second or third one runs a frame', () => {
  for (const jitter of [0, 2]) {
    const ran = run(at(24), 60, 60, jitter);
    assert.deepEqual(ran.slice(0, 7), [1, 3, 5, 8, 10, 13, 15]);
    // 24 frames, plus one because the first is due at once.
    assert.equal(ran.length, 25);
  }
  assert.equal(run(at(60), 60, 600, 2).length, 600);
});

test('only one frame is run after a long pause', () => {
  const pacer = at(24);
  run(pacer, 60, 60);
  // The pause of 59 seconds counts as only one frame duration, 41.7 ms.
  assert.deepEqual(
    [60_000, 60_017, 60_033, 60_050].map((now) => pacer.__countDue(now)),
    [1, 0, 0, 1],
  );
});

test('after a slow phase, frames soon run at their normal rate', () => {
  const pacer = at(50);
  // Each 33 ms page frame runs one 20 ms frame. If the other 13 ms added up, all 60 page frames
  // below would run one.
  for (let now = 33; now < 3000; now += 33) pacer.__countDue(now);
  let count = 0;
  for (let i = 1; i <= 60; i++) count += pacer.__countDue(3000 + (i * 1000) / 60);
  assert.ok(count < 53, `${count} frames in a second`);
});

test('with skipping, extra frames make up for late ones', () => {
  const pacer = at(24, true);
  pacer.__addOverhead(40, 60);
  // 100 ms of work exceed a 41.7 ms frame by 58.3, capped at the time limit of 49.
  assert.equal(pacer._delay, 49);
  // One regular frame and one extra, which leaves 49 - 41.7, truncated to 7.
  assert.equal(pacer.__countDue(17), 2);
  assert.equal(pacer._delay, 7);
});
