// The listeners for events that the stage dispatches to all objects, such as "enterFrame". With these lists, no frame
// has to walk the whole display tree.
import type { int } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { Listener } from '../native/events/Listener';
import { type WeakStorage, WeakToken } from '../native/utils/WeakToken';

/** Compares the weak references themselves. Resolving thousands of them to their objects takes far longer. */
const indexOf = (list: readonly Listener[], held: object | null): number =>
  list.findIndex((record) => record.listener === held);
const indexIn = (list: readonly Listener[], object: EventDispatcher): number =>
  indexOf(list, WeakToken.SUPPORTED ? token.getWeakKey(object) : object);
const removeAt = (list: Listener[], at: int): void =>
  Listener.__pool.release((list.splice(at, 1)[0] as Listener).__identity());

/**
 * The listening objects by event type, in the order in which they are called. They are held weakly, whether on the display list or not.
 * When one is garbage-collected, `__finalizeToken` is called. It is a method of the map because tokens hold only a weak reference to it.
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

/** Adds an object to the list of this event. The priority of its first listener decides its position. */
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
  for (const other of sBroadcastEvents.values()) if (other !== list && indexIn(other, object) >= 0) return; // the other list still needs the key
  token.deleteWeakKey(object);
}
