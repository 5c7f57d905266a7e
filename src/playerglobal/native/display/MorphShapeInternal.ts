import { define } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import type { Search } from './flags';
import { isCutOff } from './masks';
import { StateHolderInternal } from './StateHolderInternal';

export class MorphShapeInternal extends StateHolderInternal {
  /** The shape at present: 0 is the first drawing of the morph, 1 the second one. -1: no shape yet. */
  __currentRatio = -1;
  /** The shapes between the two drawings that were made so far, by their exact ratio. */
  __shapeStates: Map<number, DisplayObject> | null = null;

  override __isInteractive(): boolean {
    return false;
  }
  override __hitTest(
    x: number,
    y: number,
    shape: boolean,
    list: DisplayObject[] | null,
    search: Search,
    owner: DisplayObjectInternal,
  ): boolean {
    const state = this.__currentState?.__internal;
    return !!state && !isCutOff(this, x, y) && state.__hitTest(x, y, shape, list, search, owner);
  }
  static {
    define(this, 'flash.__native.display::MorphShapeInternal', { plain: true });
  }
}
