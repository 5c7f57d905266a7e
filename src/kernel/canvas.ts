import type { int } from './coercions';

const canvases = new Map<int, HTMLCanvasElement>();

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
