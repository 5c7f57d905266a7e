import { define, type int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { SimpleButton } from '../../display/SimpleButton';
import type { Stage } from '../../display/Stage';
import { scope } from '../now';
import type { Context2D } from '../renderer/Context2D';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Dirty, Search } from './flags';
import { StateHolderInternal } from './StateHolderInternal';

export class SimpleButtonInternal extends StateHolderInternal {
  declare readonly __external: SimpleButton;
  __hitTestState: DisplayObject | null = null;
  /** The pointer came with its button pressed elsewhere: until that is released, it isn't over this button. */
  __ignoreEvent = false;

  __setHitTestState(state: DisplayObject | null): void {
    this.giveStage(null);
    this.__hitTestState = state;
    this.giveStage(this._stage);
  }
  /** What is only hit is on the stage with its button, though nobody sees it, unless it has a place of its own. */
  private giveStage(stage: Stage | null): void {
    const area = this.__hitTestState?.__internal;
    if (area && !area.__parent && !area.__stageParent) area.__broadcastSetStage(stage, true, true);
  }
  override __setStageChildren(stage: Stage | null): void {
    super.__setStageChildren(stage);
    this.giveStage(stage);
  }
  /** A press without a down state leaves none: then the up state is back. What stands elsewhere is taken once it is free. */
  private needState(): DisplayObjectInternal | null {
    const { __external, __currentState } = this;
    const state = (__currentState ?? __external.__upState)?.__internal ?? null;
    if (!state || this.__holds(state)) return state;
    if (state.__parent || state.__stageParent) this.waitFor();
    else if (__currentState) this.__showState(__currentState);
    else __external.__setCurrentState(state.__external);
    return state;
  }
  /** The button shows nothing, and looks again in the next frame. */
  private waitFor(): void {
    if (this._children.length) {
      this.__takeChild(0);
      this._dirty |= Dirty.CONTENT;
    }
    this.__markBranch();
  }
  override __predraw(ctx: Context2D, flags: int, asMask: boolean): boolean {
    this.needState();
    return super.__predraw(ctx, flags, asMask);
  }

  override __isInteractiveStrict(): boolean {
    return true;
  }
  /** Nothing inside a button is ever the target. */
  override __hitTest(
    x: number,
    y: number,
    shape: boolean,
    list: DisplayObject[] | null,
    search: int,
    owner: DisplayObjectInternal,
  ): boolean {
    const state = this.needState();
    const area = this.__hitTestState?.__internal ?? this._children[0];
    if (!state || !area || !owner.__isHittable() || this.__isCutOff(x, y)) return false;
    const { __renderParent } = area;
    this.lendPlace(area, this.__external);
    const found = search === Search.DRAWN ? list : null;
    const inside = list && search === Search.MOUSE && this._mouseEnabled ? Search.WHOLE : search;
    const isHit = area.__hitTest(x, y, shape, found, inside, area === state ? owner : state);
    this.lendPlace(area, __renderParent);
    if (search === Search.DRAWN) return false;
    if (isHit && this._mouseEnabled) list?.push(owner.__external);
    return isHit;
  }
  /** A look at where it would lie is no change that the game made. */
  private lendPlace(area: DisplayObjectInternal, parent: DisplayObject | null): void {
    if (area.__renderParent === parent) return;
    const before = scope.__setPublicScope(false);
    area.__setRenderParent(parent);
    scope.__setPublicScope(before);
  }
  static {
    define(this, 'flash.__native.display::SimpleButtonInternal', { plain: true });
  }
}
