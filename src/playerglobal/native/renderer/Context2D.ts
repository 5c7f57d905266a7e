import type { int } from '../../../kernel/asc';
import type { WebGLContext2D } from './WebGLContext2D';

/** The public members of `WebGLContext2D`: all whose names don't begin with `__`. */
export type Context2D = {
  [K in keyof WebGLContext2D as K extends `__${string}` ? never : K]: WebGLContext2D[K] extends (
    ...args: infer A
  ) => WebGLContext2D
    ? (...args: A) => Context2D
    : WebGLContext2D[K];
};

/**
 * `get` returns the context of a stage's canvas and makes it the current one (`current.ctx`). The renderer sets this
 * function, or a test that runs without the renderer.
 */
export const context: { get: ((index: int) => Context2D) | null } = { get: null };
/**
 * Callbacks that run before each frame is drawn. Pictures that they update don't interrupt the batches of the frame.
 */
export const beforeFrame: (() => void)[] = [];
