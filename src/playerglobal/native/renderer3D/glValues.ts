import type { GL } from './WContext3DStateCache';

/** GL constants for the device's enumerations, in the same order. Enumerations start at 1, so element 0 is unused. */
export type GLValues = ReturnType<typeof glValues>;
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
