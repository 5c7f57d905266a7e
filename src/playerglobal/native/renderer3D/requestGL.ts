import { host } from '../../../kernel/host';

/** Of the context that draws the stage. */
export const STAGE_ATTRIBUTES: WebGLContextAttributes = {
  alpha: true,
  depth: false,
  stencil: false,
  antialias: true,
  premultipliedAlpha: true,
};

/** WebGL 2, else 1. A phone of Apple's gets 1: its WebGL 2 is faulty. */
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
