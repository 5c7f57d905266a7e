/**
 * Added to texture coordinates, in texels, if a picture isn't smoothed. Exactly between two texels, rounding errors
 * would otherwise decide which of them shows.
 */
export const TEXEL_OFFSET = 1 / 128;
/**
 * Corners closer than this to a pixel centre, in pixels, may end up exactly on it, because GPUs round corners to 1/16
 * pixel or less.
 */
const NEAR_CENTRE = 1 / 32;
/** Corners that are closer than `NEAR_CENTRE` are moved to this distance from the pixel centre, in pixels. */
export const CENTRE_OFFSET = 1 / 16;
/**
 * A GLSL function that moves a corner of a quad away from pixel centres, where rounding errors would decide which pixels
 * the quad covers. Each corner is moved on its own, so that adjacent pictures still touch. Corners of smoothed pictures
 * stay where they are.
 */
export const ALIGNED = `
vec2 aligned(vec2 corner, float smoothed) {
  vec2 fromCentre = fract(corner) - .5;
  return corner - (1. - smoothed) * step(abs(fromCentre), vec2(${NEAR_CENTRE})) * (fromCentre + ${CENTRE_OFFSET});
}`;
