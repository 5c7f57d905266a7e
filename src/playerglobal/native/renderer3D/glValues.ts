import type { GL } from './WContext3DStateCache';

export type GLValues = ReturnType<typeof glValues>;
/**
 * Returns the WebGL constants for the enumerations of `WContext3D`. In each list, the index is the value of the
 * enumeration. Enumerations start at 1, so index 0 is unused.
 */
export function glValues(gl: GL) {
  const minMax = 'MIN' in gl ? { MIN_EXT: gl.MIN, MAX_EXT: gl.MAX } : gl.getExtension('EXT_blend_minmax');
  return {
    blendFactors: [
      undefined,
      gl.ONE,
      gl.ZERO,
      gl.SRC_ALPHA,
      gl.SRC_COLOR,
      gl.ONE_MINUS_SRC_ALPHA,
      gl.ONE_MINUS_SRC_COLOR,
      gl.DST_ALPHA,
      gl.DST_COLOR,
      gl.ONE_MINUS_DST_ALPHA,
      gl.ONE_MINUS_DST_COLOR,
    ],
    blendEquations: [
      undefined,
      gl.FUNC_ADD,
      gl.FUNC_SUBTRACT,
      gl.FUNC_REVERSE_SUBTRACT,
      minMax?.MIN_EXT,
      minMax?.MAX_EXT,
    ],
    comparisons: [undefined, gl.ALWAYS, gl.NEVER, gl.LESS, gl.LEQUAL, gl.EQUAL, gl.GEQUAL, gl.GREATER, gl.NOTEQUAL],
    stencilActions: [undefined, gl.KEEP, gl.ZERO, gl.INCR, gl.DECR, gl.INVERT, gl.INCR_WRAP, gl.DECR_WRAP, gl.REPLACE],
  };
}
