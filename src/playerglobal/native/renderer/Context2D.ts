import type { int } from '../../../kernel/asc';
import type { WebGLContext2D } from './WebGLContext2D';

/** A shorter name for the type of the drawing context. */
export type Context2D = WebGLContext2D;

/**
 * `get` returns the context of a stage's canvas and makes it the current one (`current.ctx`). `stageContexts.ts` sets
 * this function, or a test that runs without the renderer.
 */
export const context: { get: ((index: int) => Context2D) | null } = { get: null };
/**
 * `render` rasterises the letters that the next frame shows. It is called before each frame is drawn, because uploads
 * during the draw would interrupt its batches. `FontAtlas.ts` sets this function.
 */
export const glyphs = { render: (): void => {} };
