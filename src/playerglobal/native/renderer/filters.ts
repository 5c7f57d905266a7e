// Filters, as the renderer and the display list use them.
import type { int } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import type { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import type { Context2D } from './Context2D';

/** One that is not ready answers its bounds as they came. */
export interface BitmapFilter {
  readonly __notImplemented: boolean; // true: it draws nothing and is passed over
  clone(): BitmapFilter;
  __getHash(): string | null; // equal texts, equal filters
  __setFixedHash(): this; // freezes the text: after this nobody changes the filter
  __init(ctx: Context2D | null): void; // null: no stage yet, tried again later
  __isIdentical(): boolean; // changes nothing
  __bounds(rect: Rectangle): Rectangle; // grows and returns `rect` to what the result covers
  __boundsDraw(rect: Rectangle): Rectangle; // the same with what is drawn on the way
  /** Returns a new bitmap; the source stays the caller's to dispose of. */
  __apply(
    ctx: Context2D,
    source: BitmapData,
    pooled: boolean, // the result is used once: it may be a BUFFER
    matrix: Matrix | null, // the stage's scale
    rect: Rectangle | null, // where the source has content, in its pixels; null: everywhere
  ): BitmapData;
}

/** Filled by the filters: makes their programs for a WebGL version. The renderer asks once. */
export const filters: { manager: ((version: int) => object) | null } = { manager: null };
