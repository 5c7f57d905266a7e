/*
 * Drives the scheduler by hand on a fake clock: `pass` sets the time, starts a frame and resolves
 * it, and callbacks write to a log that the tests compare. The timers live in the scheduler's
 * module, so the tests share them.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { clock, scheduler } from './asc';

let now = 0;
let log: string[] = [];
clock.now = () => now;
const note = (name: string) => () => void log.push(`${name}@${now}`);
const pass = (time: number) => {
  now = time;
  scheduler.frame();
  scheduler.resolve();
};
beforeEach(() => {
  now = Math.ceil(now / 10000 + 1) * 10000; // later than all timers of the previous test
  log = [];
});

test('timeouts fire once, in a later frame, and in the order of their creation', () => {
  const start = now;
  scheduler.setTimeout(note('a'), 0);
  scheduler.setTimeout(() => {
    log.push('b');
    // A negative delay counts as 0, so this is due at once, but it waits for the next pass because
    // its own frame can't fire it.
    scheduler.setTimeout(note('inner'), -5);
  }, 0);
  scheduler.clearInterval(scheduler.setTimeout(note('cleared'), 0));
  scheduler.setTimeout(note('whole'), 2.9);
  scheduler.resolve();
  assert.deepEqual(log, []);
  pass(start + 1);
  assert.deepEqual(log, [`a@${start + 1}`, 'b']);
  pass(start + 2);
  assert.deepEqual(log.slice(2), [`whole@${start + 2}`, `inner@${start + 2}`]);
  pass(start + 3);
  assert.equal(log.length, 4);
});

test('a delayed interval catches up by one call per frame, and keeps its rhythm', () => {
  const start = now;
  const id = scheduler.setInterval(() => void log.push(String(now - start)), 100);
  // Calls are due at 100, 200, 300, 400 and 500. The pass at 420 makes the call for 200, then 421
  // and 422 make those for 300 and 400.
  for (const t of [100, 150, 420, 421, 422, 423, 499, 500]) pass(start + t);
  scheduler.clearInterval(id);
  assert.deepEqual(log, ['100', '420', '421', '422', '500']);
});

test('while the page is hidden, timers are paused and calls are deferred', () => {
  const start = now;
  scheduler.setTimeout(note('timer'), 1000);
  pass(start + 200);
  scheduler.pause();
  const later = scheduler.handler((n: number) => log.push(`call ${n}`));
  later(1);
  later(2);
  now = start + 9200;
  scheduler.setTimeout(note('made meanwhile'), 10);
  now = start + 10200;
  scheduler.resolve();
  assert.deepEqual(log, []);
  // This frame ends the pause, which began at 200. The first timer moves by 10000, from 1000 to
  // 11000; the one made at 9200 moves by only 1000, from 9210 to 10210.
  pass(start + 10200);
  assert.deepEqual(log, ['call 1', 'call 2']);
  pass(start + 10210);
  pass(start + 10999);
  pass(start + 11000);
  assert.deepEqual(log.slice(2), [`made meanwhile@${start + 10210}`, `timer@${start + 11000}`]);
});

test('an error in one timer doesn’t stop the others', () => {
  const start = now;
  const { log: print } = console;
  console.log = () => {};
  scheduler.setTimeout(() => {
    throw new Error('x');
  }, 0);
  scheduler.setTimeout(note('next'), 0);
  pass(start + 1);
  console.log = print;
  assert.equal(log.length, 1);
});
