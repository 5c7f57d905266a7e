/*
 * Compares dispatching an event to one and to ten listeners in our dispatcher, the page's
 * `EventTarget` and eventemitter3. All get the same listeners, and the events are created once,
 * outside the measured functions.
 */
import EventEmitter from 'eventemitter3';
import { Event } from '../src/playerglobal/events/Event';
import { EventDispatcher } from '../src/playerglobal/events/EventDispatcher';
import { bench, sink } from '../tools/testing/bench';

const listeners = Array.from({ length: 10 }, (_, i) => (): void => {
  sink.value = i;
});

for (const count of [1, 10]) {
  const dispatcher = new EventDispatcher();
  const target = new EventTarget();
  const emitter = new EventEmitter();
  for (const listener of listeners.slice(0, count)) {
    dispatcher.addEventListener('tick', listener);
    target.addEventListener('tick', listener);
    emitter.on('tick', listener);
  }
  const event = new Event('tick');
  // The import above hides the page's own `Event`, which therefore has to come from `globalThis`.
  const pageEvent = new globalThis.Event('tick');
  bench(`dispatch to ${count}`, {
    ours: () => dispatcher.__dispatch(event),
    'EventTarget of the page': () => target.dispatchEvent(pageEvent),
    eventemitter3: () => emitter.emit('tick', event),
    'the public dispatchEvent': () => {
      event._target = null;
      return dispatcher.dispatchEvent(event);
    },
  });
}
