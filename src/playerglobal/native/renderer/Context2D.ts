import type { WebGLContext2D } from './WebGLContext2D';

/** A shorter name for the type of the drawing context. */
export type Context2D = WebGLContext2D;

/**
 * `render` rasterises the letters that the next frame shows. It is called before each frame is drawn, because uploads
 * during the draw would interrupt its batches. `FontAtlas.ts` sets this function.
 */
export const glyphs = { render: (): void => {} };
