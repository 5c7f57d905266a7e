/*
 * Tests the dispatcher through its public methods and, where the effect is otherwise invisible,
 * through its listener lists. Most tests use a small logging helper that turns one dispatch into a
 * string such as "a b true": the listeners in the order of their calls, then the result. Others
 * cover cloning, error reports, weak references, delayed events and memory use. Some replace or
 * drive state shared by the whole process, such as `hooks` and `scheduler`.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { define, is, scheduler } from '../../kernel/asc';
import { hooks } from '../native/hooks';
import { Event } from './Event';
import { EventDispatcher } from './EventDispatcher';
import { IEventDispatcher } from './IEventDispatcher';

class Owner {
  calls = 0;
  onTick(): void {
    this.calls++;
  }
  static {
    // The tests pass `owner.onTick` without its object, yet expect the calls to be counted on that
    // owner, and the methods of two owners to be different listeners. Plain prototype methods give
    // neither, so the class must be registered.
    define(this, 'test::Owner');
  }
}
/**
 * Creates a dispatcher. `add` adds a listener that logs its name and then calls `act`. `send` dispatches an event, and
 * returns the logged names and the result of `dispatchEvent`.
 */
function logging() {
  const dispatcher = new EventDispatcher();
  const log: string[] = [];
  const add = (name: string, priority = 0, act?: (e: Event) => void) => {
    const listener = (e: Event) => {
      log.push(name);
      act?.(e);
    };
    dispatcher.addEventListener('tick', listener, false, priority);
    // Returned so that a test can remove this listener later.
    return listener;
  };
  const send = (event = new Event('tick')) => {
    // Empties the array in place, because the listeners hold the same array. Each call thus
    // returns the names of its own dispatch.
    log.length = 0;
    const result = dispatcher.dispatchEvent(event);
    return `${log.join(' ')} ${result}`;
  };
  return { dispatcher, add, send };
}

test('listeners are called by priority, then in the order in which they were added', () => {
  const { add, send } = logging();
  add('a');
  add('last', -1);
  add('b');
  add('first', 5);
  add('c');
  // Priority 5 comes first and -1 last; a, b and c share priority 0 and keep the order in which
  // they were added.
  assert.equal(send(), 'first a b c last true');
});

test('the same method of the same object is only added once, even for another phase or priority', () => {
  const dispatcher = new EventDispatcher();
  const owner = new Owner();
  dispatcher.addEventListener('tick', owner.onTick);
  // Ignored as a duplicate: the listener neither moves to the capture phase nor gets priority 7,
  // which the single call below confirms.
  dispatcher.addEventListener('tick', owner.onTick, true, 7);
  dispatcher.addEventListener('tick', new Owner().onTick);
  // Two entries: one for `owner` and one for the second, anonymous owner.
  assert.equal(dispatcher._eventListeners?.get('tick')?.length, 2);
  dispatcher.dispatchEvent(new Event('tick'));
  assert.equal(owner.calls, 1);
  // The phase isn't part of the identity either: `true` removes a listener that was added with
  // `false`.
  dispatcher.removeEventListener('tick', owner.onTick, true);
  dispatcher.dispatchEvent(new Event('tick'));
  assert.equal(owner.calls, 1);

  const never = () => assert.fail('capture listeners are not called in the target phase');
  dispatcher.addEventListener('tick', never, true);
  assert.ok(dispatcher.dispatchEvent(new Event('tick')));
  assert.throws(() => dispatcher.addEventListener('tick', null!), { errorID: 2007 });
  assert.throws(() => dispatcher.dispatchEvent(null!), { name: 'TypeError' });
  assert.ok(is(dispatcher, IEventDispatcher));
});

test("listeners that are added or removed during a dispatch don't change this dispatch", () => {
  const { dispatcher, add, send } = logging();
  const added = () => assert.fail('called by the dispatch during which it was added');
  add('a', 0, () => {
    // `b` is declared further down, which works because this function first runs in `send`, after
    // the declaration.
    dispatcher.removeEventListener('tick', b);
    dispatcher.addEventListener('tick', added);
  });
  const b = add('b');
  // `b` is still called, as the dispatch goes on with the listeners it started with. The removal
  // shows in the second `send`.
  assert.equal(send(), 'a b true');
  dispatcher.removeEventListener('tick', added);
  assert.equal(send(), 'a true');
});

test('stopping the propagation skips listeners, preventing the default action changes the result', () => {
  const act = (f: (e: Event) => void) => {
    const { add, send } = logging();
    add('a', 0, f);
    add('b');
    return send();
  };
  assert.equal(
    act((e) => e.stopPropagation()),
    'a b true',
  );
  // The rest of the listeners are skipped, but the result stays true: it reflects prevention, not
  // stopping.
  assert.equal(
    act((e) => e.stopImmediatePropagation()),
    'a true',
  );
  assert.equal(
    act((e) => e.preventDefault()),
    'a b false',
  );
});

test('an event that already has a target is cloned before it is dispatched', () => {
  const { dispatcher, add, send } = logging();
  const seen: Event[] = [];
  add('a', 0, (e) => seen.push(e));
  const event = new Event('tick');
  send(event);
  send(event);
  // The first dispatch leaves the target set on the event, so the second one delivers a clone. The
  // original still has its target.
  assert.ok(seen[0] === event && seen[1] !== event && event.target === dispatcher);
  event.target = null;
  send(event);
  // With the target set back to null, the object itself is delivered again.
  assert.equal(seen[2], event);

  const unheard = new Event('silence');
  dispatcher.dispatchEvent(unheard);
  // Without listeners for its type the event isn't touched, so it gets no target and can be
  // dispatched later without a clone.
  assert.equal(unheard.target, null);

  // this getter returns null at the first read only; if `dispatchEvent` read it twice, it would clone the event
  const child = {};
  class Report extends Event {
    reads = 0;
    override get target(): object | null {
      // The increment returns the old count: the first read sees 0 and gives null, later ones give
      // `child`.
      return this.reads++ ? child : null;
    }
  }
  const report = new Report('tick');
  send(report);
  // The order matters: the second operand reads `target` itself. A count of 2 therefore leaves
  // exactly one read for `dispatchEvent`.
  assert.ok(seen[3] === report && report.target === child && report.reads === 2);
});

test('a listener can dispatch the event again or change its targets without affecting other listeners', () => {
  const { dispatcher, add, send } = logging();
  // With `dispatcher` passed to its constructor, `other` dispatches events whose target is
  // `dispatcher`, as the first of the three entries shows.
  const other = new EventDispatcher(dispatcher);
  const targets: unknown[] = [];
  other.addEventListener('tick', (e) => targets.push(e.target));
  add('a', 0, (e) => {
    other.dispatchEvent(e);
    // If the targets were set just once for each dispatch, `b` would see null. They have to be set
    // again before each listener.
    e.target = e.currentTarget = null;
  });
  add('b', 0, (e) => targets.push(e.target, e.currentTarget));
  send();
  assert.deepEqual(targets, [dispatcher, dispatcher, dispatcher]);
});

test('an error is reported once; an error that occurs while reporting is only logged', (t) => {
  // Keeps the output quiet and counts the calls. The test context restores `console.log` when the
  // test ends.
  const logged = t.mock.method(console, 'log', () => {}).mock;
  const { reportError } = hooks;
  const reported: unknown[] = [];
  const { dispatcher, add, send } = logging();
  hooks.reportError = (e) => {
    reported.push((e as Error).message);
    // Dispatches during the report, and the listener of this event throws as well. Reporting that
    // error too would lead to an endless recursion.
    dispatcher.dispatchEvent(new Event('uncaught'));
    return true;
  };
  try {
    dispatcher.addEventListener('uncaught', () => {
      throw new Error('again');
    });
    add('a', 0, () => {
      throw new Error('boom');
    });
    add('b');
    // The error neither leaves `dispatchEvent` nor keeps `b` from being called, but it turns the
    // result into false.
    assert.equal(send(), 'a b false');
    assert.deepEqual(reported, ['boom']);
    send();
    // Each of the two dispatches reports "boom" once and logs "again" once.
    assert.deepEqual([reported.length, logged.callCount()], [2, 2]);
  } finally {
    // `hooks` is shared by all modules, so the original function has to return even if an
    // assertion fails.
    hooks.reportError = reportError;
  }
});

test('`removeEventListeners` removes all listeners of one type, or of all types', () => {
  const { dispatcher, add, send } = logging();
  add('a');
  dispatcher.addEventListener('other', () => {});
  dispatcher.removeEventListeners('tick');
  assert.ok(!dispatcher.hasEventListener('tick') && dispatcher.willTrigger('other'));
  assert.equal(send(), ' true');
  dispatcher.removeEventListeners('');
  assert.ok(!dispatcher.hasEventListener('other'));
});

/**
 * Needs a Node process with `--expose-gc`, which provides `gc`. The first pause ends the current
 * job, because the targets of weak references that were just read stay alive until then. The
 * second gives finalization callbacks time to run.
 */
const collectGarbage = async () => {
  await new Promise((done) => setTimeout(done, 0));
  (globalThis as unknown as { gc: () => void }).gc();
  await new Promise((done) => setTimeout(done, 10));
};

test('a weakly referenced method remains a listener as long as its object exists', async () => {
  const dispatcher = new EventDispatcher();
  const kept = new Owner();
  dispatcher.addEventListener('tick', kept.onTick, false, 0, true);
  // Nothing else refers to this owner, so it can be collected and must not keep a place in the
  // list.
  dispatcher.addEventListener('tick', new Owner().onTick, false, 0, true);
  let strong = 0;
  // A function that isn't a method of an object has no owner whose lifetime could decide, so it
  // stays although a weak reference was requested.
  dispatcher.addEventListener('tick', () => strong++, false, 0, true);
  await collectGarbage();
  dispatcher.dispatchEvent(new Event('tick'));
  assert.deepEqual([kept.calls, strong], [1, 1]);
  await collectGarbage();
  // Two of the three listeners remain: the method of `kept` and the arrow function.
  assert.equal(dispatcher._eventListeners?.get('tick')?.length, 2);
});

test('a weakly referenced method can listen to several event types', async () => {
  const dispatcher = new EventDispatcher();
  const owner = new Owner();
  // The inner function confines `method` to its own scope, so after it returns the test itself
  // holds `owner` but not the method.
  (() => {
    const method = owner.onTick;
    for (const type of ['a', 'b']) dispatcher.addEventListener(type, method, false, 0, true);
    // Removing the method for one type must not release what keeps it alive for the other.
    dispatcher.removeEventListener('a', method);
  })();
  await collectGarbage();
  dispatcher.dispatchEvent(new Event('b'));
  assert.equal(owner.calls, 1);
});

test('`dispatchEventAsync` delays events while the page is hidden, and keeps their order', () => {
  const { dispatcher, add } = logging();
  const types: string[] = [];
  add('a', 0, (e) => types.push(e.type));
  dispatcher.addEventListener('tock', (e) => types.push(e.type));
  // Taken without its object on purpose: the method has to work as a plain callback.
  const send = dispatcher.dispatchEventAsync;
  send(new Event('tick'));
  assert.equal(types.length, 1);
  scheduler.pause();
  send(new Event('tock'));
  send(new Event('tick'));
  assert.equal(types.length, 1);
  scheduler.frame();
  scheduler.resolve();
  // Both delayed events arrive in the order in which they were sent, after the one that was
  // delivered at once.
  assert.deepEqual(types, ['tick', 'tock', 'tick']);
});

test('repeated dispatches allocate no memory', () => {
  const dispatcher = new EventDispatcher();
  let calls = 0;
  for (let i = 0; i < 3; i++) dispatcher.addEventListener('tick', () => calls++);
  const event = new Event('tick');
  const run = () => {
    // Calls `__dispatch` directly with the same event, so neither a new event nor a clone is part
    // of the measurement.
    for (let i = 0; i < 20_000; i++) dispatcher.__dispatch(event);
  };
  // Two unmeasured runs let the engine compile the code and make its one-time allocations first.
  run();
  run();
  const before = process.memoryUsage().heapUsed;
  run();
  const bytes = (process.memoryUsage().heapUsed - before) / 20_000;
  // 3 runs of 20,000 dispatches with 3 listeners make 180,000 calls. The limit isn't 0, since the
  // heap also changes for other reasons: 8 bytes a dispatch allow 160,000 bytes for the measured
  // run.
  assert.ok(calls === 180_000 && bytes < 8, `${bytes} bytes a dispatch`);
});
