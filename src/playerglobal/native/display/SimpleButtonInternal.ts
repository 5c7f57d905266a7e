import { define, type int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { SimpleButton } from '../../display/SimpleButton';
import type { Stage } from '../../display/Stage';
import { scope } from '../now';
import type { Context2D } from '../renderer/Context2D';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { StateHolderInternal } from './StateHolderInternal';

export class SimpleButtonInternal extends StateHolderInternal {
  declare readonly __external: SimpleButton;
  __hitTestState: DisplayObject | null = null;
  /** The pointer came with its button pressed elsewhere: until that is released, it isn't over this button. */
  __ignoreEvent = false;

  /** It is on the stage with its button, though nobody sees it. */
  __setHitTestState(state: DisplayObject | null): void {
    const old = this.__hitTestState;
    this.__hitTestState = state;
    if (old !== this.__currentState) this.__giveStage(old, null);
    this.__giveStage(state, this._stage);
  }
  /** A press without a down state leaves none. One that game code showed by itself is back once it has no parent. */
  private needState(): DisplayObject | null {
    const state = this.__currentState;
    if (!state) return this.__external.__setCurrentState(this.__external.__upState);
    if (!state.__internal.__parent && !state.__internal.__stageParent) this.__hold(state);
    return state;
  }
  override __predraw(ctx: Context2D, flags: int, asMask: boolean): boolean {
    this.needState();
    return super.__predraw(ctx, flags, asMask);
  }
  override __setStageChildren(stage: Stage | null): void {
    super.__setStageChildren(stage);
    this.__giveStage(this.__hitTestState, stage);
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
    mouse: boolean,
    owner: DisplayObjectInternal,
  ): boolean {
    const state = this.needState()?.__internal;
    if (!state || !owner.__isHittable() || this.__isCutOff(x, y)) return false;
    const area = this.__hitTestState?.__internal ?? state;
    const { __renderParent } = area;
    this.lendPlace(area, this.__external);
    const isHit = area.__hitTest(x, y, shape, mouse ? null : list, mouse, area === state ? owner : state);
    this.lendPlace(area, __renderParent);
    if (mouse && isHit && this._mouseEnabled) list?.push(owner.__external);
    return mouse && isHit;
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
