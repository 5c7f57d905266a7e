import { define } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { Stage } from '../../display/Stage';
import { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';

/**
 * Shows one of several objects: a button's state, or the shape of a morph's ratio. For the walks that is its only child. The game sees
 * no child: the state has no parent, it is told nothing of the stage, and its public `stage` is null.
 */
export class StateHolderInternal extends DisplayObjectContainerInternal {
  __currentState: DisplayObject | null = null;

  __showState(state: DisplayObject | null): void {
    const old = this.__currentState?.__internal;
    this.__currentState = state;
    if (old) {
      this.__takeChild(0);
      // else game code has put it into a container, or another button shows it
      if (old.__stageParent === this.__external) {
        old.__setStageParent(null);
        old.__setRenderParent(null);
        old.__broadcastSetStage(null, true, true);
      }
    }
    if (state) {
      this.__insertChild(state.__internal, 0);
      this.__hold(state);
      state.__concatTotalFrames(this._concatenatedTotalFrames);
    }
  }
  /** It stands where this object does. */
  __hold(state: DisplayObject): void {
    state.__internal.__setStageParent(this.__external);
    state.__setRenderParent(this.__external);
    this.__giveStage(state, this._stage);
  }
  /** What stands in a container has its stage from there. */
  __giveStage(state: DisplayObject | null, stage: Stage | null): void {
    if (!state?.__internal.__parent) state?.__broadcastSetStage(stage, true, true);
  }
  override __setStageChildren(stage: Stage | null): void {
    this.__giveStage(this.__currentState, stage);
  }
  static {
    define(this, 'flash.__native.display::StateHolderInternal', { plain: true });
  }
}
