import { define } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { SimpleButton } from '../../display/SimpleButton';
import type { Stage } from '../../display/Stage';
import { Point } from '../../geom/Point';
import { Dirty } from './changes';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { isCutOff } from './masks';
import { StateHolderInternal } from './StateHolderInternal';
import { setStage } from './tree';

const spot = new Point();

export class SimpleButtonInternal extends StateHolderInternal {
  declare readonly __external: SimpleButton;
  __hitTestState: DisplayObject | null = null;
  /**
   * True if the pointer entered with a mouse button already pressed. The button then shows no over state until the
   * release.
   */
  __ignoreEvent = false;

  override __renew(): void {
    super.__renew();
    this.__ignoreEvent = false;
  }
  __setHitTestState(state: DisplayObject | null): void {
    this.setHitAreaStage(null);
    this.__hitTestState = state;
    this.setHitAreaStage(this._stage);
  }
  /** Sets the stage of the hit test state. Does nothing if that object has a parent, or is a button's visible state. */
  private setHitAreaStage(stage: Stage | null): void {
    const area = this.__hitTestState?.__internal;
    if (area && !area.__renderParentInternal) setStage(area, stage, true, true);
  }
  override __getParts(): readonly DisplayObjectInternal[] {
    const { __downState, __overState, __upState } = this.__external;
    const states = [__downState, this.__hitTestState, __overState, __upState];
    return states.filter((state) => state !== null).map((state) => state.__internal);
  }
  override __setStageChildren(stage: Stage | null): void {
    super.__setStageChildren(stage);
    this.setHitAreaStage(stage);
  }
  /**
   * Returns the current state, or the up state if there is none, and shows it if necessary. While the state has
   * another parent, the button shows nothing.
   */
  private updateState(): DisplayObjectInternal | null {
    const { __external, __currentState } = this;
    const state = (__currentState ?? __external.__upState)?.__internal ?? null;
    if (!state || this.__holds(state)) return state;
    if (state.__renderParentInternal) this.showNothing();
    else if (__currentState) this.__showState(__currentState);
    else __external.__setCurrentState(state.__external);
    return state;
  }
  /** Shows nothing, because the state has another parent. The next frame checks whether it still has one. */
  private showNothing(): void {
    if (this._children.length) {
      this.__takeChild(0);
      this.__setDirty(Dirty.CONTENT);
    }
    this.__redraw();
  }
  protected override refresh(): void {
    this.updateState();
  }

  override __isInteractiveStrict(): boolean {
    return true;
  }
  /**
   * Returns the object that determines where the button is hit, or null if the button can't be hit at the point. Writes
   * to `spot` where the point is for that object, which may have another parent, or none.
   */
  private findArea(x: number, y: number): DisplayObjectInternal | null {
    const state = this.updateState();
    const area = this.__hitTestState?.__internal ?? this._children[0];
    if (!state || !area || (area !== state && !state.__isHittable()) || isCutOff(this, x, y)) return null;
    spot.__setTo(x, y);
    const above = area.__renderParentInternal;
    if (above === this) return area;
    const place = this.__getRenderTransform();
    if (place.__isSingular()) return null;
    place.__transformInversePointInPlace(spot);
    above?.__getRenderTransform().__transformPointInPlace(spot);
    return area;
  }
  override __isHit(x: number, y: number, shape: boolean, forMouse: boolean): boolean {
    return this.findArea(x, y)?.__isHit(spot.x, spot.y, shape, forMouse) ?? false;
  }
  override __collectDrawn(x: number, y: number, found: DisplayObject[], listedAs: DisplayObject): void {
    this.findArea(x, y)?.__collectDrawn(spot.x, spot.y, found, listedAs);
  }
  static {
    define(this, 'flash.__native.display::SimpleButtonInternal', { plain: true });
  }
}
