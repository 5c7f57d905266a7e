/** Display positions are whole twentieths of a pixel, cut towards zero. */
export const cutToTwips = (v: number): number => ((20 * v) | 0) / 20;

/** What stands for a value that is not a place: 0. Negative infinity passes; `cutToTwips` makes it 0. */
export const orZero = (v: number): number => (v < Number.POSITIVE_INFINITY ? v : 0);
