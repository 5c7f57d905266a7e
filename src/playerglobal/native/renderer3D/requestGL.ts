import { host } from '../../../kernel/host';

export const STAGE_ATTRIBUTES: WebGLContextAttributes = {
  alpha: true,
  depth: false,
  stencil: false,
  antialias: true,
  premultipliedAlpha: true,
};

/**
 * Returns a WebGL 2 context, or WebGL 1 if that is unavailable or `newest` is 1. On iOS, it is always WebGL 1, because
 * WebGL 2 is faulty there.
 */
export function requestGL(
  canvas: HTMLCanvasElement,
  attributes: WebGLContextAttributes,
  newest = 2,
): WebGLRenderingContext | WebGL2RenderingContext | null {
  const isNewer = newest > 1 && host.os !== 'iOS';
  for (const kind of isNewer ? ['webgl2', 'webgl', 'experimental-webgl'] : ['webgl', 'experimental-webgl']) {
    const gl = canvas.getContext(kind, attributes) as WebGLRenderingContext | null;
    if (gl) return gl;
  }
  return null;
}
