/** Returns 0 for infinite values and NaN. */
export const finite = (value: number): number => (Number.isFinite(value) ? value : 0);
