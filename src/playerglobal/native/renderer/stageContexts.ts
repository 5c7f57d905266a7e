import type { int } from '../../../kernel/asc';
import { fitPage, getCanvas } from '../../../kernel/canvas';
import { current } from '../now';
import { context } from './Context2D';
import { WebGLContext2D } from './WebGLContext2D';

/** The contexts of the stages' canvases, by the index of the stage. */
const contexts = new Map<int, WebGLContext2D>();

/** A new canvas is as large as the page until the stage resizes it. */
context.get = (index) => {
  let ctx = contexts.get(index);
  if (!ctx) {
    const canvas = fitPage(getCanvas(index));
    ctx = new WebGLContext2D(canvas);
    contexts.set(index, ctx);
    ctx.configureBackBuffer(canvas.width, canvas.height);
  }
  current.ctx = ctx;
  return ctx;
};
