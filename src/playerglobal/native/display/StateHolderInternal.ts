import { define } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { Stage } from '../../display/Stage';
import { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { setHolder, setStage } from './tree';

/**
 * Shows one of several objects: a state of a button, or the shape for a ratio of a morph shape. The engine treats
 * that object as the only child. To game code it isn't a child: it has no parent, gets no events about the stage, and
 * its public `stage` is null.
 */
export class StateHolderInternal extends DisplayObjectContainerInternal {
  __currentState: DisplayObject | null = null;

  __showState(state: DisplayObject | null): void {
    const old = this.__currentState?.__internal;
    if (this._children.length) this.__takeChild(0);
    if (old && this.__holds(old)) {
      setHolder(old, null);
      setStage(old, null, true, true);
    }
    this.__currentState = state;
    const next = state?.__internal;
    if (!next || next.__parent) return; // a listener has put the new state into a container
    next.__redraw(); // if another button has shown this state until now, that button must update
    this.__insertChild(next, 0);
    setHolder(next, this);
    setStage(next, this._stage, true, true);
  }
  /** Returns false if game code has moved the state to a container or to another button. */
  __holds(state: DisplayObjectInternal): boolean {
    return state.__renderParentInternal === this;
  }
  /** The holder receives the mouse events, never an object inside the state. */
  override __findTarget(x: number, y: number): DisplayObjectInternal | null {
    return this.__isHit(x, y, true, !this._mouseEnabled) ? this : null;
  }
  override __getParts(): readonly DisplayObjectInternal[] {
    return [];
  }
  override __setStageChildren(stage: Stage | null): void {
    const state = this.__currentState?.__internal;
    if (state && this.__holds(state)) setStage(state, stage, true, true);
  }
  static {
    define(this, 'flash.__native.display::StateHolderInternal', { plain: true });
  }
}
