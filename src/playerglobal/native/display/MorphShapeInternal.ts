import { define } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { StateHolderInternal } from './StateHolderInternal';

export class MorphShapeInternal extends StateHolderInternal {
  /** The shape at present: 0 is the first drawing of the morph, 1 the second one. -1: no shape yet. */
  __currentRatio = -1;
  /** The shapes between the two drawings that were made so far, by their exact ratio. */
  __shapeStates: Map<number, DisplayObject> | null = null;

  override __isInteractive(): boolean {
    return false;
  }
  override __acceptsMouse(): boolean {
    return false;
  }
  override __collectDrawn(x: number, y: number, found: DisplayObject[], listedAs: DisplayObject): void {
    if (this.__isHit(x, y, false, false)) found.push(listedAs);
  }
  static {
    define(this, 'flash.__native.display::MorphShapeInternal', { plain: true });
  }
}
