import { define } from '../../../../kernel/asc';
import type { BitmapData } from '../../../display/BitmapData';
import type { DisplayObject } from '../../../display/DisplayObject';
import type { Graphics } from '../../../display/Graphics';
import type { ColorTransform } from '../../../geom/ColorTransform';
import type { Matrix } from '../../../geom/Matrix';
import type { Context2D } from '../Context2D';
import type { CacheDisplayObject } from './CacheDisplayObject';

/** A picture or a line of a record. */
export abstract class CacheDisplayObjectPart {
  colorTransform: ColorTransform | null = null;
  /** False: not drawn. */
  hasAlpha = true;
  constructor(readonly record: CacheDisplayObject) {}
  getCache(): BitmapData | null {
    return null;
  }
  abstract draw(object: DisplayObject, ctx: Context2D, world: Matrix, smoothing: boolean): void;
  /** Its bitmap, if the part has to dispose of it; the part lets go of it. */
  __giveUp(): BitmapData | null {
    return null;
  }
  hitTest(_x: number, _y: number, _world: Matrix, _drawing: Graphics | null): boolean {
    return false;
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObjectPart', { plain: true });
  }
}
