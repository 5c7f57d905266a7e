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
 * Callbacks that run before each frame is drawn. Pictures that they update don't interrupt the batches of the frame.
 */
export const beforeFrame: (() => void)[] = [];
