import type { WebGLContext2D } from './WebGLContext2D';

/** A shorter name for the type of the drawing context. */
export type Context2D = WebGLContext2D;
