import { define } from '../../kernel/asc';
import { Dirty } from '../native/display/changes';
import { MorphShapeInternal } from '../native/display/MorphShapeInternal';
import { DisplayObject } from './DisplayObject';

/** Shows one state of a shape tween at a time: its first shape, its last one, or one in between. */
export class MorphShape extends DisplayObject {
  declare readonly __internal: MorphShapeInternal;
  override __createInternal(): MorphShapeInternal {
    return new MorphShapeInternal(this);
  }
  /**
   * Selects the state to show. `ratio`: 0 at the start of the tween, 1 at its end. Has no effect if this state doesn't
   * exist yet. The subclass for film symbols creates missing states before.
   */
  __setRatio(ratio: number): void {
    const o = this.__internal;
    const state = o.__shapeStates?.get(ratio);
    if (!state || ratio === o.__currentRatio) return;
    o.__currentRatio = ratio;
    this.__setCurrentState(state);
  }
  __setCurrentState(state: DisplayObject): DisplayObject {
    if (state === this.__internal.__currentState) return state;
    this.__internal.__showState(state);
    this.__setDirty(Dirty.CONTENT);
    return state;
  }
  override toString(): string {
    return '[object MorphShape]';
  }
  static {
    define(this, 'flash.display::MorphShape');
  }
}
