import type { int } from '../../../kernel/asc';
import type { WebGLContext2D } from './WebGLContext2D';

/** The drawing context of a stage canvas as other rooms may use it: all but the renderer's own members. */
export type Context2D = {
  [K in keyof WebGLContext2D as K extends `__${string}` ? never : K]: WebGLContext2D[K] extends (
    ...args: infer A
  ) => WebGLContext2D
    ? (...args: A) => Context2D
    : WebGLContext2D[K];
};

/** Filled by the renderer, or by tests that need none: makes the context at the first call and sets `current.ctx`. */
export const context: { get: ((index: int) => Context2D) | null } = { get: null };
/** Called before anything of a frame is drawn: whoever draws his pictures here leaves the frame's own draws together. */
export const beforeFrame: (() => void)[] = [];
