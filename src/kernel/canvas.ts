import type { int } from './coercions';

/**
 * The canvases of all stages, kept on `globalThis` because two scripts share them: `start/early.ts` makes the first one
 * before the app loads.
 */
const page = globalThis as { stageCanvases?: Map<int, HTMLCanvasElement> };
page.stageCanvases ??= new Map();
const canvases = page.stageCanvases;

/**
 * Returns the canvas of the stage with this index. The canvas is created on the first call, which can be before the
 * stage exists.
 */
export function getCanvas(index: int = 0): HTMLCanvasElement {
  let canvas = canvases.get(index);
  if (!canvas) {
    canvas = document.createElement('canvas');
    Object.assign(canvas.style, { width: '100%', height: '100%', position: 'absolute', zIndex: '32' });
    canvases.set(index, canvas);
  }
  return canvas;
}
/**
 * Gives the canvas the page's size in device pixels. Call it before the WebGL context is created: each later resize
 * reallocates its buffers.
 */
export function fitPage(canvas: HTMLCanvasElement): HTMLCanvasElement {
  const { width, height } = document.documentElement.getBoundingClientRect();
  const size = { width: Math.round(width * devicePixelRatio) || 1, height: Math.round(height * devicePixelRatio) || 1 };
  if (canvas.width !== size.width || canvas.height !== size.height) Object.assign(canvas, size);
  return canvas;
}
