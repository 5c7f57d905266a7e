/** Truncates a coordinate to a multiple of 1/20 pixel (a twip), the unit in which films store coordinates. */
export const cutToTwips = (v: number): number => ((20 * v) | 0) / 20;

/** Replaces NaN and infinity by 0. Negative infinity isn't replaced, because `cutToTwips` also returns 0 for it. */
export const orZero = (v: number): number => (v < Number.POSITIVE_INFINITY ? v : 0);
