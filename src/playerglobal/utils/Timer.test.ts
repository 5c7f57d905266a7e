/*
 * Checks timers, timeouts, intervals and URL escaping without waiting for real time. The tests
 * replace the scheduler's clock by a variable, and `pass` advances it and runs the scheduler by
 * hand. Events and calls are written to a log, whose content and order are then compared. The
 * clock goes back to 0 before each test, so a test should stop the timers that it leaves running.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { clock, scheduler } from '../../kernel/asc';
import type { TimerEvent } from '../events/inputEvents';
import { ErrorEvent } from '../events/statusEvents';
import { clearInterval, escapeMultiByte, getTimer, setTimeout, unescapeMultiByte } from './functions';
import { SetIntervalTimer } from './SetIntervalTimer';
import { Timer } from './Timer';

let now = 0;
clock.now = () => now;
/**
 * The clock must move before the frame runs, because the scheduler decides by `clock.now` what is
 * due.
 */
const pass = (milliseconds: number) => {
  now += milliseconds;
  scheduler.frame();
  scheduler.resolve();
};
beforeEach(() => {
  now = 0;
});
/** Starts a timer. Returns it and the log of its events. */
function running(delay: number, repeatCount?: number) {
  const timer = new Timer(delay, repeatCount);
  const log: string[] = [];
  const note = (e: TimerEvent) => log.push(`${e.type} ${timer.currentCount} ${timer.running}`);
  timer.addEventListener('timer', note);
  timer.addEventListener('timerComplete', note);
  timer.start();
  // The second call must change nothing. If it set another interval, each tick would appear twice
  // in the log.
  timer.start();
  return { timer, log };
}

test('after the last tick, the timer stops and dispatches "timerComplete"', () => {
  const { timer, log } = running(1000, 2);
  pass(999);
  assert.equal(log.length, 0);
  pass(1);
  pass(1000);
  assert.deepEqual(log, ['timer 1 true', 'timer 2 true', 'timerComplete 2 false']);
  log.length = 0;
  // Starting again doesn't reset the count. It goes from 2 to 3, which is already past
  // `repeatCount`, so a single tick completes the timer again.
  timer.start();
  pass(1000);
  assert.deepEqual(log, ['timer 3 true', 'timerComplete 3 false']);
  timer.reset();
  assert.equal(timer.currentCount, 0);
});

test('changing `delay` and `repeatCount` while the timer is running', () => {
  const { timer, log } = running(100);
  pass(60);
  // At 60 ms the timer restarts with the new delay, so the next tick is due at 110 ms and not at
  // 100 ms. The one after it follows at 160 ms.
  timer.delay = 50;
  pass(40);
  assert.equal(log.length, 0);
  pass(10);
  pass(50);
  assert.equal(log.length, 2);
  // Two ticks are already counted, so the setter stops the timer at once, but without
  // "timerComplete": the log keeps its two entries.
  timer.repeatCount = 2;
  assert.ok(!timer.running && log.length === 2);

  for (const delay of [-1, Number.NaN, Number.POSITIVE_INFINITY]) {
    const refused = { errorID: 2066, message: 'The Timer delay specified is out of range.' };
    assert.throws(() => new Timer(delay), refused);
    assert.throws(() => (timer.delay = delay), refused);
  }
  // The delay is checked before it is stored, so a refused value leaves the old one in place.
  assert.equal(timer.delay, 50);
});

// `__tick` returns its event to the pool when it is done, and the next tick takes it out again. A
// listener must therefore not keep the event for later.
test('all ticks reuse the same event object', () => {
  const { timer } = running(10);
  const events = new Set<TimerEvent>();
  timer.addEventListener('timer', (e: TimerEvent) => events.add(e));
  pass(10);
  pass(10);
  assert.equal(events.size, 1);
  timer.stop();
});

test('timeouts and intervals call functions', () => {
  const log: unknown[] = [];
  const once = new SetIntervalTimer((...args) => log.push(...args), 10, false, ['a', 1]);
  const again = new SetIntervalTimer(() => log.push('again'), 10, true, []);
  setTimeout((word: string) => log.push(word), 10, 'timeout');
  // Timeouts and intervals can be cancelled by either function, so this callback must never run.
  clearInterval(setTimeout(() => assert.fail('cleared'), 10));
  pass(10);
  pass(10);
  assert.deepEqual(log, ['a', 1, 'again', 'timeout', 'again']);
  SetIntervalTimer.clearInterval(again.id);
  assert.ok(!again.running && !once.running);
  // Ids count from 1. Both entries of the list are null by now: one timer has fired its only time,
  // the other was cleared.
  assert.deepEqual([once.id, again.id, ...SetIntervalTimer.intervals], [1, 2, null, null]);

  clock.startTime = 1000;
  clock.date = () => 3500.7;
  // 3500.7 - 1000 is 2500.7, and the conversion to an integer cuts off the fraction.
  assert.equal(getTimer(), 2500);
});

test('a thrown error event does not stop other timers', () => {
  const log: string[] = [];
  setTimeout(() => {
    throw new ErrorEvent(ErrorEvent.ERROR);
  }, 10);
  setTimeout(() => log.push('next'), 10);
  pass(10);
  pass(10);
  assert.deepEqual(log, ['next']);
});

test('escaping text for URLs', () => {
  assert.equal(escapeMultiByte('a /é'), 'a%20%2F%C3%A9');
  assert.equal(unescapeMultiByte('a%20%2F%C3%A9'), 'a /é');
  // These are the first two bytes of a UTF-8 sequence of three, so they can't be decoded. The next
  // line tries half of a surrogate pair, which has no UTF-8 form.
  assert.throws(() => unescapeMultiByte('%E2%82'), { name: 'URIError', errorID: 0 });
  assert.throws(() => escapeMultiByte('\ud800'), { name: 'URIError', errorID: 0 });
});
