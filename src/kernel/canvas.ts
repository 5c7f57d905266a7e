import type { int } from './coercions';

/** Of the whole page: a script before the app's has made the first one. */
const page = globalThis as { stageCanvases?: Map<int, HTMLCanvasElement> };
page.stageCanvases ??= new Map();
const canvases = page.stageCanvases;

/** The canvas of a stage, which the stage puts on the page. Its drawing context is made before there is a stage. */
export function getCanvas(index: int = 0): HTMLCanvasElement {
  let canvas = canvases.get(index);
  if (!canvas) {
    canvas = document.createElement('canvas');
    Object.assign(canvas.style, { width: '100%', height: '100%', position: 'absolute', zIndex: '32' });
    canvases.set(index, canvas);
  }
  return canvas;
}
/** As large as the page, in device pixels. Before there is a context, since the browser makes its buffers anew for each size. */
export function fitPage(canvas: HTMLCanvasElement): HTMLCanvasElement {
  const { width, height } = document.documentElement.getBoundingClientRect();
  const size = { width: Math.round(width * devicePixelRatio) || 1, height: Math.round(height * devicePixelRatio) || 1 };
  if (canvas.width !== size.width || canvas.height !== size.height) Object.assign(canvas, size);
  return canvas;
}
