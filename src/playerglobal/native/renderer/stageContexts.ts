import type { int } from '../../../kernel/asc';
import { fitPage, getCanvas } from '../../../kernel/canvas';
import { current } from '../now';
import { WebGLContext2D } from './WebGLContext2D';

/** The contexts of the stages' canvases, by the index of the stage. */
const contexts = new Map<int, WebGLContext2D>();

/**
 * Returns the context of a stage's canvas and makes it the current one (`current.ctx`). A new canvas is as large as the
 * page until the stage resizes it.
 */
export function getContext(index: int = 0): WebGLContext2D {
  let ctx = contexts.get(index);
  if (!ctx) {
    const canvas = fitPage(getCanvas(index));
    ctx = new WebGLContext2D(canvas);
    contexts.set(index, ctx);
    ctx.configureBackBuffer(canvas.width, canvas.height);
  }
  current.ctx = ctx;
  return ctx;
}
