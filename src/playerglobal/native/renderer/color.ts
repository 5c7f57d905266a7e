import type { ColorTransform } from '../../geom/ColorTransform';

/** Returns true if the transform changes any colour. */
export const isColored = (c: ColorTransform): boolean =>
  c.redMultiplier !== 1 ||
  c.greenMultiplier !== 1 ||
  c.blueMultiplier !== 1 ||
  c.alphaMultiplier !== 1 ||
  c.redOffset !== 0 ||
  c.greenOffset !== 0 ||
  c.blueOffset !== 0 ||
  c.alphaOffset !== 0;

const TOO_LARGE = 64;
/** Returns a colour multiplier for the GPU programs. For compatibility with existing films, 64 and more count as 0. */
export const multiplier = (value: number): number => (value < TOO_LARGE ? value : 0);
