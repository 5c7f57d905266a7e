// Who listens for the events that the stage sends to everybody, so that no frame walks the whole tree for them.
import type { int } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { Listener } from '../native/events/Listener';
import { WeakToken } from '../native/utils/WeakToken';

/** By type, in the order in which they are told. Objects are held weakly, on the display list or off it. */
export const sBroadcastEvents: ReadonlyMap<string, Listener[]> = new Map(
  [Event.ACTIVATE, Event.DEACTIVATE, Event.ENTER_FRAME, Event.EXIT_FRAME, Event.FRAME_CONSTRUCTED, Event.RENDER].map(
    (type) => [type, []],
  ),
);

const token = new WeakToken({
  __finalizeToken(gone: WeakToken): void {
    for (const list of sBroadcastEvents.values()) {
      const at = EventDispatcher.__indexOfListener__custom(list, gone.weakKey);
      if (at >= 0) Listener.__pool.release((list.splice(at, 1)[0] as Listener).__identity());
    }
  },
});

/** By the key that stands for the object: to ask each of thousands of weak references for theirs takes far longer. */
const indexIn = (list: readonly Listener[], object: EventDispatcher): int =>
  EventDispatcher.__indexOfListener__custom(list, WeakToken.SUPPORTED ? token.getWeakKey(object) : object);

/** The first registration decides about the place. */
export function joinBroadcast(type: string, object: EventDispatcher, useCapture: boolean, priority: int): void {
  const list = sBroadcastEvents.get(type);
  if (!list || indexIn(list, object) >= 0) return;
  const isWeak = WeakToken.SUPPORTED;
  const record = Listener.__pool
    .get()
    .__setTo(isWeak ? token.createWeakKey(object) : object, useCapture, priority, isWeak);
  list.splice(EventDispatcher.__indexOfPriority(list, priority), 0, record);
}
export function leaveBroadcast(type: string, object: EventDispatcher): void {
  const list = sBroadcastEvents.get(type);
  const at = list ? indexIn(list, object) : -1;
  if (!list || at < 0) return;
  Listener.__pool.release((list.splice(at, 1)[0] as Listener).__identity());
  for (const other of sBroadcastEvents.values()) if (other !== list && indexIn(other, object) >= 0) return; // the key still serves there
  token.deleteWeakKey(object);
}
