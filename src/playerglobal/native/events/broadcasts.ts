// Lists of the objects that listen for events such as "enterFrame", which the stage dispatches to all objects. They
// avoid a search through the display tree in each frame.
import type { int } from '../../../kernel/asc';
import { Event } from '../../events/Event';
import { EventDispatcher } from '../../events/EventDispatcher';
import { type WeakStorage, WeakToken } from '../utils/WeakToken';
import { Listener } from './Listener';

/**
 * Returns the index of a listener, or -1. `held`: the weak reference to it, or the listener itself if the browser has
 * no weak references. Comparing references is much faster than dereferencing them.
 */
const indexOf = (list: readonly Listener[], held: object | null): number =>
  list.findIndex((record) => record.listener === held);
const indexIn = (list: readonly Listener[], object: EventDispatcher): number =>
  indexOf(list, WeakToken.SUPPORTED ? token.getWeakKey(object) : object);
const removeAt = (list: Listener[], at: int): void => Listener.__pool.release(list.splice(at, 1)[0]!.__identity());

/**
 * For each event type, the objects that listen for it, in the order in which they are called. The lists don't keep
 * objects in memory: `__finalizeToken` is called for each object that was garbage-collected, and removes it.
 */
export const sBroadcastEvents: ReadonlyMap<string, Listener[]> & WeakStorage = Object.assign(
  new Map<string, Listener[]>(
    [Event.ACTIVATE, Event.DEACTIVATE, Event.ENTER_FRAME, Event.EXIT_FRAME, Event.FRAME_CONSTRUCTED, Event.RENDER].map(
      (type) => [type, []],
    ),
  ),
  {
    __finalizeToken({ weakKey }: WeakToken): void {
      for (const list of sBroadcastEvents.values()) {
        const at = indexOf(list, weakKey);
        if (at >= 0) removeAt(list, at);
      }
    },
  },
);
const token = new WeakToken(sBroadcastEvents);

/**
 * Adds an object to the list of this event type, which is sorted by priority. If the object has several listeners, the
 * first one decides its position.
 */
export function addBroadcastListener(type: string, object: EventDispatcher, useCapture: boolean, priority: int): void {
  const list = sBroadcastEvents.get(type);
  if (!list || indexIn(list, object) >= 0) return;
  const isWeak = WeakToken.SUPPORTED;
  const record = Listener.__pool
    .get()
    .__setTo(isWeak ? token.createWeakKey(object) : object, useCapture, priority, isWeak);
  list.splice(EventDispatcher.__indexOfPriority(list, priority), 0, record);
}
export function removeBroadcastListener(type: string, object: EventDispatcher): void {
  const list = sBroadcastEvents.get(type);
  const at = list ? indexIn(list, object) : -1;
  if (!list || at < 0) return;
  removeAt(list, at);
  // the object's weak reference is kept if the list of another event type still contains it
  for (const other of sBroadcastEvents.values()) if (other !== list && indexIn(other, object) >= 0) return;
  token.deleteWeakKey(object);
}
