import type { BitmapData } from '../display/BitmapData';
import type { Context2D } from '../native/renderer/Context2D';
import { emptyLike } from './BitmapFilter';
import { composite } from './blurPasses';
import { BitmapFilterType } from './enumerations';

/** A filter that draws outside of the picture's edge, inside, or both. */
export interface Sided {
  readonly type: string | null;
  /** Returns a new bitmap of the picture, with the effect inside (`inner`) or outside of its edge. */
  __drawSide(ctx: Context2D, source: BitmapData, pooled: boolean, inner: boolean): BitmapData;
}
/** Draws the sides that `filter.type` names. An unknown type draws nothing. */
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
