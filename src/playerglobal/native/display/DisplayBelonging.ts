import type { int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import type { LoaderInfo } from '../../display/LoaderInfo';
import type { Stage } from '../../display/Stage';
import { Event } from '../../events/Event';
import { scope } from '../now';
import { DisplayMasks } from './DisplayMasks';
import { countUse, setReferenceCountByClass, setReferenceCountByInstance, sSWFUidUsage } from './filmUse';
import { Dirty } from './flags';

/**
 * Listeners are game code, also where a film's clip is being built: what they do to it isn't the film's. They may change the tree and cause
 * the next event of the same kind, so each takes one of its own.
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

/** Where an object belongs: its parent, stage and film; and who is told when that changes. */
export abstract class DisplayBelonging extends DisplayMasks {
  static readonly sSWFUidUsage = sSWFUidUsage;
  static readonly __setReferenceCountByClass = setReferenceCountByClass;
  static readonly __setReferenceCountByInstance = setReferenceCountByInstance;

  /** The parent and the stage that are being left, while that is told. */
  __disposableParent: DisplayObjectContainer | null = null;
  __disposableStage: Stage | null = null;
  _stage: Stage | null = null;
  /** It stands there as a part of a button or morph, and the public `stage` reads null. */
  __stageInternal = false;
  /** The present stage was told. */
  __stageNotified = false;
  _loaderInfo: LoaderInfo | null = null;
  __accessibilityProperties: object | null = null;
  __swfUID: int = -1;
  __swfTagUID: int = -1;
  /** The film that it is counted for. */
  __swfUIDUsed: int = -1;

  __setRenderParent(parent: DisplayObject | null): void {
    this.__renderParent = parent;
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
    this.__renderParent = parent;
    this.__renderParentInternal = this.__parentInternal;
    this.__stageParent = null;
    this._dirty |= Dirty.PARENT;
    this.__markBranch();
    if (silent) return;
    if (parent) {
      const { _stage, __stageInternal } = parent.__internal;
      if (_stage && !this._stage) this.__setStage(_stage, __stageInternal); // its listeners ask for it; the next call tells it
      notify(this.__external, Event.ADDED, true);
    } else {
      this.__disposableParent = old;
      notify(this.__external, Event.REMOVED, true);
      this.__disposableParent = null;
    }
  }
  /** The object is told before its children. Who was placed silently is told by the next call. */
  __broadcastSetStage(stage: Stage | null, stageInternal: boolean, silent = false): void {
    const old = this._stage;
    const isNews = stage
      ? stage !== old || stageInternal !== this.__stageInternal || !this.__stageNotified
      : !!old && this.__stageNotified;
    if (stage !== old || stageInternal !== this.__stageInternal) this.__setStage(stage, stageInternal);
    if (isNews && !silent) {
      this.__stageNotified = true;
      if (stage) {
        this.__external.__restoreTimeline();
        notify(this.__external, Event.ADDED_TO_STAGE, false);
      } else {
        this.__disposableStage = old;
        notify(this.__external, Event.REMOVED_FROM_STAGE, false);
        this.__disposableStage = null;
      }
      if (this._stage !== stage) return; // a listener moved it, and its children with it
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
  /** Nothing to tell about its stage. */
  __isTold(): boolean {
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
