/*
 * Tests events on their own, without a dispatcher: how they print, which phases they accept, and
 * how their flags relate to a browser event. A plain object with two recording methods takes the
 * place of the browser event, and releasing an event to the pool must drop it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Event } from './Event';
import { EventPhase } from './EventPhase';

test('`toString` and `formatToString` print fields', () => {
  const event = new Event('open');
  assert.equal(String(event), '[Event type="open" bubbles=false cancelable=false eventPhase=2]');
  // The space after the class name is printed even if no fields follow.
  assert.equal(event.formatToString('Event'), '[Event ]');
  assert.equal(event.formatToString('E', 'target', 'nothing'), '[E target=null nothing=undefined]');
  assert.equal(new Event(5 as never).type, '5');
});

test('`eventPhase` can only be set to the target phase and the bubbling phase', () => {
  const event = new Event('open');
  const after = (phase: number) => {
    event.eventPhase = phase;
    return event.eventPhase;
  };
  // The event starts in phase 2. 1 is ignored, 3.7 is truncated to 3, -1 wraps to a huge number
  // and is ignored like 4, and 2 is accepted again.
  assert.deepEqual([1, 3.7, -1, 4, 2].map(after), [2, 3, 3, 3, 2]);
  assert.throws(() => new EventPhase(), { message: 'Abstract class error' });
});

test('stopping or preventing an event does the same to the browser event that caused it', () => {
  const forwarded: string[] = [];
  const event = new Event('touch');
  event._base = {
    preventDefault: () => forwarded.push('prevent'),
    stopPropagation: () => forwarded.push('stop'),
  } as unknown as globalThis.Event;
  event.stopImmediatePropagation();
  event.preventDefault();
  event.preventDefault();
  event.stopPropagation();
  // `stopImmediatePropagation` forwards nothing, and the second `preventDefault` returns early, so
  // two entries remain.
  assert.deepEqual(forwarded, ['prevent', 'stop']);
  assert.ok(event.stopsPropagation && event.stopsImmediatePropagation && event.isDefaultPrevented());
  const copy = event.clone();
  assert.ok(!copy.stopsPropagation && !copy.isDefaultPrevented() && copy._base === null);
  Event.__pool.release(event);
  assert.equal(event._base, null);
});
