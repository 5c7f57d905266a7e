import { define, type int } from '../../../../kernel/asc';
import type { Matrix } from '../../../geom/Matrix';
import { CacheDisplayObject, proportion } from './CacheDisplayObject';
import { CacheDisplayObjectPartFill9Grid } from './CacheDisplayObjectPartFill9Grid';

/** A record whose bitmap is cut in nine: the corners keep their size, the middle stretches. */
export class CacheDisplayObject9Grid extends CacheDisplayObject {
  constructor(_world: Matrix | null, qualityScale: number) {
    super(null, qualityScale);
  }
  override createFill(): CacheDisplayObjectPartFill9Grid {
    return this.__add(new CacheDisplayObjectPartFill9Grid(this));
  }
  override getType(): int {
    return 1;
  }
  /** Only the resolution counts. */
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
