import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Event } from './Event';
import { EventDispatcher } from './EventDispatcher';
import { EventPhase } from './EventPhase';

/** A dispatcher with a parent. Events run through the capture, target and bubbling phases, as in the DOM. */
class Branch extends EventDispatcher {
  constructor(readonly parent: Branch | null) {
    super();
  }
  override __dispatch(event: Event): boolean {
    event.__identity();
    const ancestors: Branch[] = [];
    for (let b = this.parent; b; b = b.parent) ancestors.push(b);
    const visit = (branch: Branch, phase: number) => {
      const list = branch._eventListeners?.get(event._type);
      event._eventPhase = phase;
      return !!list && branch.__dispatchEvent(list, event.__setTarget(this, branch));
    };
    return !(
      [...ancestors].reverse().some((b) => visit(b, EventPhase.CAPTURING_PHASE)) ||
      visit(this, EventPhase.AT_TARGET) ||
      (event._bubbles && ancestors.some((b) => visit(b, EventPhase.BUBBLING_PHASE)))
    );
  }
}

type Sent = Pick<globalThis.Event, 'eventPhase' | 'stopPropagation' | 'stopImmediatePropagation' | 'preventDefault'>;
interface Sender {
  addEventListener(type: string, listener: (e: Sent) => void, useCapture: boolean): void;
  removeEventListener(type: string, listener: (e: Sent) => void, useCapture: boolean): void;
}

let seed = 7;
const random = (below: number) => {
  seed = (seed * 48271) % 2147483647;
  return seed % below;
};
const ACTIONS = [
  '',
  '',
  '',
  '',
  'stopPropagation',
  'stopImmediatePropagation',
  'preventDefault',
  'add',
  'remove',
] as const;

/**
 * Adds listeners to three nested objects, which are either dispatchers or DOM elements. `levels`: these objects, from
 * the outermost to the innermost. `plan`: the object, phase and action of each listener. Returns the log of their
 * calls.
 */
function listen(levels: Sender[], plan: { level: number; useCapture: boolean; action: (typeof ACTIONS)[number] }[]) {
  const log: string[] = [];
  const above = (level: number) => levels[Math.max(level - 1, 0)]!;
  const late = (e: Sent) => log.push(`late ${e.eventPhase}`);
  const listeners = plan.map(({ level, useCapture, action }, i) => (e: Sent) => {
    log.push(`${i} ${level} ${e.eventPhase}`);
    // in the bubbling phase, the listeners of the parent are called later, so this change must have an effect on them
    if (action === 'add' && !useCapture && level) above(level).addEventListener('tick', late, false);
    else if (action === 'remove' && !useCapture && level)
      plan.forEach((other, k) => {
        if (other.level === level - 1) above(level).removeEventListener('tick', listeners[k]!, other.useCapture);
      });
    else if (action && action !== 'add' && action !== 'remove') e[action]();
  });
  plan.forEach(({ level, useCapture }, i) => {
    levels[level]!.addEventListener('tick', listeners[i]!, useCapture);
  });
  return log;
}

test('nested dispatchers call their listeners in the same order as nested DOM elements', () => {
  for (let round = 0; round < 300; round++) {
    const plan = Array.from({ length: 3 + random(8) }, () => {
      const level = random(3);
      return { level, useCapture: level < 2 && !random(2), action: ACTIONS[random(ACTIONS.length)] ?? '' };
    });
    const bubbles = random(4) > 0;
    const top = new Branch(null);
    const middle = new Branch(top);
    const branches = [top, middle, new Branch(middle)] as const;
    const ours = listen(branches as unknown as Sender[], plan);

    const elements = [0, 1, 2].map(() => document.createElement('div'));
    elements.reduce((parent, child) => parent.appendChild(child));
    const theirs = listen(elements as unknown as Sender[], plan);

    const result = branches[2].dispatchEvent(new Event('tick', bubbles, true));
    const expected = elements[2]?.dispatchEvent(new globalThis.Event('tick', { bubbles, cancelable: true }));
    assert.deepEqual(ours, theirs, JSON.stringify({ plan, bubbles }));
    assert.equal(result, expected);
  }
});
