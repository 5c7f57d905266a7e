import { define } from '../../../../kernel/asc';
import type { ColorTransform } from '../../../geom/ColorTransform';
import type { Matrix, ReadonlyMatrix } from '../../../geom/Matrix';
import type { Rectangle } from '../../../geom/Rectangle';
import type { BitmapStore } from '../../bitmap/BitmapStore';
import type { Drawing } from '../Drawing';
import type { WebGLContext2D } from '../WebGLContext2D';
import type { Raster } from './Raster';

/** The members of a display object that nine-slice scaling uses. */
export interface Sliceable {
  readonly _scale9Grid: Rectangle | null;
  readonly __transform: { readonly _matrix: ReadonlyMatrix } | null;
  readonly __parentInternal: Sliceable | null;
  readonly __renderParentInternal: Sliceable | null;
}

/** A part of a `Raster`: a bitmap, or a stroked line of a vector drawing. */
export abstract class RasterPart {
  colorTransform: ColorTransform | null = null;
  /** False if the part is invisible. It isn't drawn then. */
  hasAlpha = true;
  /** Null for lines. */
  bitmap: BitmapStore | null = null;
  constructor(readonly raster: Raster) {}
  abstract draw(object: Sliceable, ctx: WebGLContext2D, world: Matrix, smoothing: boolean): void;
  /** Removes the bitmap from the part. Returns it if the part owned it: then the caller has to dispose of it. */
  __releaseBitmap(): BitmapStore | null {
    return null;
  }
  hitTest(_x: number, _y: number, _world: Matrix, _drawing: Drawing | null): boolean {
    return false;
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObjectPart', { plain: true });
  }
}
