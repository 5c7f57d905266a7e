import type { Matrix } from '../../geom/Matrix';

const fraction = (v: number): number => v - Math.trunc(v);

/** To a whole pixel: up from .4 on, and below 0 away from 0 from .65 on. */
function snapped(v: number): number {
  const f = fraction(v);
  if (f >= 0.4) return Math.trunc(v) + 1;
  return f <= -0.65 ? Math.trunc(v) - 1 : Math.trunc(v);
}
export function snapTransform(m: Matrix): void {
  m.tx = snapped(m.tx);
  m.ty = snapped(m.ty);
}

/** Many GPUs put corners on steps of 1/16 pixel: by less it would come back to the middle. */
const ASIDE = 0.043;
const isHalf = (v: number): boolean => Math.abs(Math.abs(fraction(v)) - 0.5) <= 0.01;
const hasHalfCorner = (start: number, right: number, down: number): boolean =>
  isHalf(start) || isHalf(start + right) || isHalf(start + right + down) || isHalf(start + down);

/** Keeps the corners of a quad off the middle of pixels, where its edge would be left to chance. */
export const aligned = (start: number, right: number, down: number): number =>
  hasHalfCorner(start, right, down) ? start - ASIDE : start;
export function alignTransform(m: Matrix): void {
  m.tx = aligned(m.tx, m.a, m.c);
  m.ty = aligned(m.ty, m.b, m.d);
}
