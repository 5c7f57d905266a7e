import { define } from '../../../../kernel/asc';
import type { Matrix } from '../../../geom/Matrix';
import { proportion, Raster } from './Raster';
import { SlicedBitmapPart } from './SlicedBitmapPart';

/** A raster whose bitmap is drawn in nine slices: the corners keep their size, the other slices stretch. */
export class SlicedRaster extends Raster {
  override readonly isSliced = true;
  constructor(_world: Matrix | null, qualityScale: number) {
    super(null, qualityScale);
  }
  protected override createPart(): SlicedBitmapPart {
    return new SlicedBitmapPart(this);
  }
  /** Ignores the scale of the object, because the slices adapt to it. */
  override getScaleRatio(_world: Matrix, qualityScale: number): number {
    return proportion(qualityScale, this._qualityScale);
  }
  override suits(world: Matrix, qualityScale: number): boolean {
    return this.__isNear(world, qualityScale);
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObject9Grid', { plain: true });
  }
}
