/** Rounds a position towards zero to whole twips. A twip is 1/20 of a pixel. */
export const cutToTwips = (v: number): number => ((20 * v) | 0) / 20;

/** Replaces NaN and infinity by 0. Negative infinity stays, because `cutToTwips` also converts it to 0. */
export const orZero = (v: number): number => (v < Number.POSITIVE_INFINITY ? v : 0);
