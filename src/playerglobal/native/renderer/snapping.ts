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

/** Who reads a picture that isn't smoothed does so this much aside: between two texels a row would show both, by chance. */
export const BESIDE_TEXEL = 1 / 128;
/** GPUs put corners on steps of 1/16 pixel or finer ones: so near to the middle of a pixel one may come to lie in it. */
export const NEAR_MIDDLE = 1 / 32;
export const ASIDE = 1 / 16;
const aligned = (v: number): number => {
  const beside = v - Math.floor(v) - 0.5;
  return Math.abs(beside) > NEAR_MIDDLE ? v : v - beside - ASIDE;
};
/**
 * Keeps the corners of a quad off the middle of pixels, where it would be left to chance which rows of its picture show. Each goes
 * aside by itself: those of pictures that touch stay together.
 */
export function alignTransform(m: Matrix): void {
  const { a, b, c, d, tx, ty } = m;
  const slant = Math.min(Math.abs(a) + Math.abs(d), Math.abs(b) + Math.abs(c));
  if (slant > NEAR_MIDDLE) return; // no row ends at once, and the fourth corner can't go by itself
  const x = aligned(tx);
  const y = aligned(ty);
  m.__setTo(aligned(tx + a) - x, aligned(ty + b) - y, aligned(tx + c) - x, aligned(ty + d) - y, x, y);
}
