// Tells display objects their parent and their stage, and dispatches the events for it. Containers keep the lists of
// children (`DisplayObjectContainer.ts`). Also finds the common ancestor of two objects.

import type { DisplayObject } from '../../display/DisplayObject';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import type { Stage } from '../../display/Stage';
import { Event } from '../../events/Event';
import { Dirty } from './changes';
import type { DisplayObjectInternal, Writable } from './DisplayObjectInternal';
import { countUse } from './filmUse';
import { invalidateMasks } from './masks';
import { watchBitmaps } from './shownBitmaps';

/**
 * Dispatches an event. Each call takes its own event object from the pool, because a listener may cause another event
 * of the same type.
 */
function notify(object: DisplayObject, type: string, bubbles: boolean): void {
  const event = Event.__pool.get().__init(type, bubbles);
  object.__dispatch(event);
  Event.__pool.release(event);
}

type TreeObject = Writable<
  | '__renderParentInternal'
  | '__parentInternal'
  | '__disposableParent'
  | '__disposableStage'
  | '_stage'
  | '__stageInternal'
  | '__stageNotified'
>;

/** Called after the object was added to a container, or removed from it. A silent call dispatches no events. */
export function setParent(o: TreeObject, parent: DisplayObjectContainer | null, silent = false): void {
  const old = o.__parent;
  o.__parentInternal = o.__renderParentInternal = parent?.__internal ?? null;
  o.__setDirty(Dirty.COLOR); // the color transform of the new parent applies
  if (silent) return;
  if (parent) {
    const { _stage, __stageInternal } = parent.__internal;
    // listeners of `added` may read `stage` already; `addedToStage` is dispatched later, by `setStage`
    if (_stage && !o._stage) joinStage(o, _stage, __stageInternal);
    notify(o.__external, Event.ADDED, true);
  } else {
    o.__disposableParent = old;
    notify(o.__external, Event.REMOVED, true);
    o.__disposableParent = null;
  }
}
/** Shows an object as the state of a button or morph shape, which doesn't become its parent. Null ends that. */
export function setHolder(o: TreeObject, holder: DisplayObjectInternal | null): void {
  o.__renderParentInternal = holder;
  o.__setDirty(Dirty.MATRIX | Dirty.COLOR);
}
/**
 * Sets the stage of an object and its descendants, and notifies them, parents first. A silent call dispatches no
 * events; the next call that isn't silent makes up for them.
 */
export function setStage(o: TreeObject, stage: Stage | null, stageInternal: boolean, silent = false): void {
  const old = o._stage;
  const isNew = stage !== old || stageInternal !== o.__stageInternal;
  const mustNotify = !silent && (stage ? isNew || !o.__stageNotified : !!old && o.__stageNotified);
  if (isNew) joinStage(o, stage, stageInternal);
  if (mustNotify) o.__stageNotified = true;
  if (stage) o.__resume(); // first, because listeners may read what the clip shows
  if (mustNotify) {
    if (stage) notify(o.__external, Event.ADDED_TO_STAGE, false);
    else {
      o.__disposableStage = old;
      notify(o.__external, Event.REMOVED_FROM_STAGE, false);
      o.__disposableStage = null;
    }
  }
  if (o._stage !== stage) return; // a listener or frame script has moved the object, which updated its children, too
  o.__setStageChildren(stage, stageInternal, silent);
}
/** Called after the object was removed. Its public `parent` is still `parent` while the events are dispatched. */
export function leaveStage(o: TreeObject, parent: DisplayObjectContainer, silent: boolean): void {
  o.__disposableParent = parent;
  setStage(o, null, parent.__internal.__stageInternal, silent);
  o.__disposableParent = null;
}
function joinStage(o: TreeObject, stage: Stage | null, stageInternal: boolean): void {
  const old = o._stage;
  if (!stage && old && old.__focus === (o.__external as object)) old.__focus = null;
  if (!stage !== !old) countUse(o, stage ? 1 : -1);
  o._stage = stage;
  o.__stageInternal = stageInternal;
  o.__stageNotified = false;
  invalidateMasks(o);
  if (stage) watchBitmaps(o);
}
/** Returns the nearest common ancestor, and its children that contain `a` and `b`. Null if one contains the other. */
export function findBranches(a: DisplayObjectInternal, b: DisplayObjectInternal) {
  for (let onB = b; onB.__parentInternal; onB = onB.__parentInternal)
    for (let onA = a; onA.__parentInternal; onA = onA.__parentInternal)
      if (onA.__parentInternal === onB.__parentInternal)
        return onA === onB ? null : { parent: onA.__parentInternal, a: onA, b: onB };
  return null;
}
