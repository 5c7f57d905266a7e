/** What is endless or no number counts as 0. */
export const finite = (value: number): number => (Number.isFinite(value) ? value : 0);
