import type { BitmapData } from '../display/BitmapData';
import type { Context2D } from '../native/renderer/Context2D';
import { emptyLike } from './BitmapFilter';
import { composite } from './blurPasses';
import { BitmapFilterType } from './enumerations';

/** A filter that can draw its effect outside of the picture, inside of it, or both. */
export interface Sided {
  readonly type: string | null;
  /**
   * Returns a new bitmap that contains the picture with the effect. `inner`: the effect is drawn inside of the picture
   * instead of outside.
   */
  __drawSide(ctx: Context2D, source: BitmapData, pooled: boolean, inner: boolean): BitmapData;
}
/** Draws the effect on the sides that `filter.type` selects. If the type is unknown, there is no effect. */
export function drawSides(ctx: Context2D, source: BitmapData, pooled: boolean, filter: Sided): BitmapData {
  const { FULL, INNER, OUTER } = BitmapFilterType;
  const { type } = filter;
  if (type === OUTER || type === INNER) return filter.__drawSide(ctx, source, pooled, type === INNER);
  if (type !== FULL) return emptyLike(source, pooled);
  const inner = filter.__drawSide(ctx, source, true, true);
  const result = composite(ctx, filter.__drawSide(ctx, source, true, false), pooled, inner, false, false);
  inner.dispose();
  return result;
}
