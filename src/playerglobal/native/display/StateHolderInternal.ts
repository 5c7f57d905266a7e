import { define } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { Stage } from '../../display/Stage';
import { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from './DisplayObjectInternal';

/**
 * Shows one of several objects: a button's state, or the shape of a morph's ratio. For the walks that is its only child. The game sees
 * no child: the state has no parent, it is told nothing of the stage, and its public `stage` is null.
 */
export class StateHolderInternal extends DisplayObjectContainerInternal {
  __currentState: DisplayObject | null = null;

  __showState(state: DisplayObject | null): void {
    const old = this.__currentState?.__internal;
    if (this._children.length) this.__takeChild(0);
    if (old && this.__holds(old)) {
      old.__setStageParent(null);
      old.__setRenderParent(null);
      old.__broadcastSetStage(null, true, true);
    }
    this.__currentState = state;
    const next = state?.__internal;
    if (!next || next.__parent) return; // a listener has put it into another container
    next.__markBranch(); // who showed it until now has to look
    this.__insertChild(next, 0);
    next.__setStageParent(this.__external);
    next.__setRenderParent(this.__external);
    next.__broadcastSetStage(this._stage, true, true);
    next.__external.__concatTotalFrames(this._concatenatedTotalFrames);
  }
  /** False: game code has put it into a container since, or another button shows it. */
  __holds(state: DisplayObjectInternal): boolean {
    return state.__stageParent === this.__external;
  }
  override __setStageChildren(stage: Stage | null): void {
    const state = this.__currentState?.__internal;
    if (state && this.__holds(state)) state.__broadcastSetStage(stage, true, true);
  }
  static {
    define(this, 'flash.__native.display::StateHolderInternal', { plain: true });
  }
}
