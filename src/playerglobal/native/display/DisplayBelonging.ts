import type { int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import type { LoaderInfo } from '../../display/LoaderInfo';
import type { Stage } from '../../display/Stage';
import { Event } from '../../events/Event';
import { scope } from '../now';
import { DisplayLook } from './DisplayLook';
import { countUse, setReferenceCountByClass, setReferenceCountByInstance, sSWFUidUsage } from './filmUse';
import { Dirty } from './flags';

/**
 * Dispatches an event. What its listeners change counts as changed by game code, even while a timeline is building
 * the clip. Each call takes its own event object from the pool, because a listener may cause another event of the
 * same type.
 */
function notify(object: DisplayObject, type: string, bubbles: boolean): void {
  const event = Event.__pool.get().__init(type, bubbles);
  const before = scope.__setPublicScope(true);
  try {
    object.__dispatch(event);
  } finally {
    scope.__setPublicScope(before);
  }
  Event.__pool.release(event);
}

/** Sets the parent, stage and film of a display object, and dispatches the events when these change. */
export abstract class DisplayBelonging extends DisplayLook {
  static readonly sSWFUidUsage = sSWFUidUsage;
  static readonly __setReferenceCountByClass = setReferenceCountByClass;
  static readonly __setReferenceCountByInstance = setReferenceCountByInstance;

  /** The former parent while the events `removed` and `removedFromStage` are dispatched, else null. */
  __disposableParent: DisplayObjectContainer | null = null;
  /** The former stage while the event `removedFromStage` is dispatched, else null. */
  __disposableStage: Stage | null = null;
  _stage: Stage | null = null;
  /** True if the object is on the stage as a state of a button or morph shape. Its public `stage` is then null. */
  __stageInternal = false;
  /** True after the object was notified of its present stage. */
  __stageNotified = false;
  _loaderInfo: LoaderInfo | null = null;
  __swfUID: int = -1;
  __swfTagUID: int = -1;
  /** The film for which `filmUse.ts` counts this object; -1: none. */
  __swfUIDUsed: int = -1;

  __setRenderParent(parent: DisplayObject | null): void {
    this.__renderParentInternal = parent ? parent.__internal : this.__parentInternal;
    this.__setDirty(this.__isDrawingCache() ? Dirty.WORLD : Dirty.WORLD | Dirty.CONTENT);
  }
  __setStageParent(parent: DisplayObject | null): void {
    this.__stageParent = parent;
  }
  __broadcastSetParent(parent: DisplayObjectContainer | null, silent = false): void {
    const old = this.__parent;
    this.__parent = parent;
    this.__parentInternal = parent ? parent.__internal : null;
    this.__renderParentInternal = this.__parentInternal;
    this.__stageParent = null;
    this.__markBranch(Dirty.COLOR); // the color transform of the new parent applies
    if (silent) return;
    if (parent) {
      const { _stage, __stageInternal } = parent.__internal;
      // listeners of `added` may read `stage` already; `addedToStage` is dispatched later, by `__broadcastSetStage`
      if (_stage && !this._stage) this.__setStage(_stage, __stageInternal);
      notify(this.__external, Event.ADDED, true);
    } else {
      this.__disposableParent = old;
      notify(this.__external, Event.REMOVED, true);
      this.__disposableParent = null;
    }
  }
  /**
   * Sets the stage of the object and its descendants, and notifies them, parents first. A silent call dispatches no
   * events; the next call that isn't silent makes up for them.
   */
  __broadcastSetStage(stage: Stage | null, stageInternal: boolean, silent = false): void {
    const old = this._stage;
    const mustNotify = stage
      ? stage !== old || stageInternal !== this.__stageInternal || !this.__stageNotified
      : !!old && this.__stageNotified;
    if (stage !== old || stageInternal !== this.__stageInternal) this.__setStage(stage, stageInternal);
    if (mustNotify && !silent) {
      this.__stageNotified = true;
      if (stage) {
        this.__external.__restoreTimeline();
        notify(this.__external, Event.ADDED_TO_STAGE, false);
      } else {
        this.__disposableStage = old;
        notify(this.__external, Event.REMOVED_FROM_STAGE, false);
        this.__disposableStage = null;
      }
      if (this._stage !== stage) return; // a listener has moved the object, which updated its children, too
    }
    this.__setStageChildren(stage, stageInternal, silent);
  }
  __setStage(stage: Stage | null, stageInternal: boolean): void {
    if (!stage && this._stage && this._stage.__focus === (this.__external as object)) this._stage.__focus = null;
    this._stage = stage;
    this.__stageInternal = stageInternal;
    this.__stageNotified = false;
    this.__invalidateMasks();
    this.__updateReferenceCount();
  }
  /** Returns true if the object is off the stage, or was notified of its stage. */
  __knowsItsStage(): boolean {
    return !this._stage || this.__stageNotified;
  }
  __setStageChildren(_stage: Stage | null, _stageInternal: boolean, _silent: boolean): void {}

  __getSourceTag(): int {
    return 65536 * this.__swfUID + this.__swfTagUID;
  }
  __updateReferenceCount(): void {
    countUse(this);
  }
}
