import type { Matrix } from '../../geom/Matrix';

/**
 * Added to texture coordinates, in texels, if a picture isn't smoothed. Exactly between two texels, rounding errors
 * would otherwise decide which of them shows.
 */
export const TEXEL_OFFSET = 1 / 128;
/**
 * Corners closer than this to a pixel centre, in pixels, may end up exactly on it, because GPUs round corners to 1/16
 * pixel or less.
 */
export const NEAR_CENTRE = 1 / 32;
/** Corners that are closer than `NEAR_CENTRE` are moved to this distance from the pixel centre, in pixels. */
export const CENTRE_OFFSET = 1 / 16;
const aligned = (v: number): number => {
  const fromCentre = v - Math.floor(v) - 0.5;
  return Math.abs(fromCentre) > NEAR_CENTRE ? v : v - fromCentre - CENTRE_OFFSET;
};
/**
 * Moves the corners of a quad away from pixel centres, where rounding errors would decide which pixels the quad covers.
 * Each corner is moved on its own, so that adjacent pictures still touch.
 */
export function alignTransform(m: Matrix): void {
  const { a, b, c, d, tx, ty } = m;
  const slant = Math.min(Math.abs(a) + Math.abs(d), Math.abs(b) + Math.abs(c));
  // rotated quads stay as they are: their edges can't lie on the centres of a whole row of pixels
  if (slant > NEAR_CENTRE) return;
  const x = aligned(tx);
  const y = aligned(ty);
  m.__setTo(aligned(tx + a) - x, aligned(ty + b) - y, aligned(tx + c) - x, aligned(ty + d) - y, x, y);
}
