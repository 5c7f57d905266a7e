import type { WebGLContext2D } from '../../../contracts/context2d';
import { scope } from '../../../contracts/ports';
import type { Stage } from '../../../contracts/stage';
import { define, type int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { SimpleButton } from '../../display/SimpleButton';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { StateHolderInternal } from './StateHolderInternal';

export class SimpleButtonInternal extends StateHolderInternal {
  declare readonly __external: SimpleButton;
  /** The pointer came with its button pressed elsewhere: until that is released, it isn't over this button. */
  __ignoreEvent = false;

  /** A press without a down state leaves none. */
  __needState(): DisplayObject | null {
    return this.__currentState ?? this.__external.__setCurrentState(this.__external.__upState);
  }
  override __predraw(ctx: WebGLContext2D, flags: int, asMask: int): boolean {
    this.__needState();
    return super.__predraw(ctx, flags, asMask);
  }
  override __setStageChildren(stage: Stage | null): void {
    super.__setStageChildren(stage);
    this.__external.hitTestState?.__broadcastSetStage(stage, true, true);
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
    if (!owner.__isHittable() || this.__isCutOff(x, y)) return false;
    const isHit = this.__hitTestStates(x, y, shape, mouse ? null : list, mouse, owner);
    if (!mouse) return false;
    if (isHit && this._mouseEnabled) list?.push(owner.__external);
    return isHit;
  }
  __hitTestStates(
    x: number,
    y: number,
    shape: boolean,
    list: DisplayObject[] | null,
    mouse: boolean,
    owner: DisplayObjectInternal,
  ): boolean {
    const state = this.__needState()?.__internal;
    if (!state) return false;
    const hit = this.__external.hitTestState?.__internal;
    if (!hit) return state.__hitTest(x, y, shape, list, mouse, owner);
    const { __renderParent } = hit;
    this.__lendPlace(hit, this.__external);
    const isHit = hit.__hitTest(x, y, shape, list, mouse, state);
    this.__lendPlace(hit, __renderParent);
    return isHit;
  }
  /** A look at where it would lie is no change that the game made. */
  __lendPlace(hit: DisplayObjectInternal, parent: DisplayObject | null): void {
    if (hit.__renderParent === parent) return;
    const before = scope.__setPublicScope(0);
    hit.__setRenderParent(parent);
    scope.__setPublicScope(before);
  }
  static {
    define(this, 'flash.__native.display::SimpleButtonInternal', { plain: true });
  }
}
