import { define } from '../../../../kernel/asc';
import type { Matrix } from '../../../geom/Matrix';
import { CacheDisplayObject, proportion } from './CacheDisplayObject';
import { CacheDisplayObjectPartFill9Grid } from './CacheDisplayObjectPartFill9Grid';

/** A cache whose bitmap is drawn in nine slices: the corners keep their size, the other slices stretch. */
export class CacheDisplayObject9Grid extends CacheDisplayObject {
  override readonly isSliced = true;
  constructor(_world: Matrix | null, qualityScale: number) {
    super(null, qualityScale);
  }
  protected override createFill(): CacheDisplayObjectPartFill9Grid {
    return new CacheDisplayObjectPartFill9Grid(this);
  }
  /** Ignores the scale of the object, because the slices adapt to it. */
  override getCacheRatio(_world: Matrix, qualityScale: number): number {
    return proportion(qualityScale, this._qualityScale);
  }
  override isCacheValid(world: Matrix, qualityScale: number): boolean {
    return this.__isNear(world, qualityScale);
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObject9Grid', { plain: true });
  }
}
