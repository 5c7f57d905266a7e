import type { BitmapStore } from '../native/bitmap/BitmapStore';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { emptyLike } from './BitmapFilter';
import { composite } from './blurPasses';
import { BitmapFilterType } from './enumerations';

/** A filter that can draw its effect inside of the picture, outside of it, or both. */
export interface Sided {
  /** Selects where the effect is drawn. A value of `BitmapFilterType`. */
  readonly type: string | null;
  /**
   * Returns a new bitmap that contains the picture with the effect. `inner`: the effect is drawn inside of the picture
   * instead of outside.
   */
  __drawSide(ctx: WebGLContext2D, source: BitmapStore, inner: boolean): BitmapStore;
}
/** Returns a new bitmap with the picture and the effect. If `filter.type` is unknown, the bitmap is empty. */
export function drawSides(ctx: WebGLContext2D, source: BitmapStore, filter: Sided): BitmapStore {
  const { FULL, INNER, OUTER } = BitmapFilterType;
  const { type } = filter;
  if (type === OUTER || type === INNER) return filter.__drawSide(ctx, source, type === INNER);
  if (type !== FULL) return emptyLike(source);
  const inner = filter.__drawSide(ctx, source, true);
  const result = composite(ctx, filter.__drawSide(ctx, source, false), { picture: inner });
  inner.dispose();
  return result;
}
