import { SINGLE_VERTEX } from '../native/renderer/programs';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import type { WContext3D } from '../native/renderer3D/WContext3D';
import type { WProgram3D } from '../native/renderer3D/WProgram3D';

/** The programs of each context, by the source code of their fragment shader. */
const programCache = new WeakMap<WContext3D, Map<string, WProgram3D>>();

/**
 * Starts to compile a program in the background, and returns it. `text`: the source code of the fragment shader. If
 * there is already a program for this code, that one is returned.
 */
export function prepareFragmentShader(ctx: WebGLContext2D, text: string, vertexText = SINGLE_VERTEX): WProgram3D {
  const { device } = ctx;
  const programs = programCache.get(device) ?? new Map<string, WProgram3D>();
  const known = programs.get(text);
  if (known) return known;
  const program = device.createProgram();
  programCache.set(device, programs.set(text, program));
  program.uploadFromGLSL(vertexText, text);
  return program;
}
/** Returns the compiled program for a fragment shader, or null after logging an error if the source code is invalid. */
export function fragmentProgram(ctx: WebGLContext2D, text: string, vertexText?: string): WProgram3D | null {
  const program = prepareFragmentShader(ctx, text, vertexText);
  return program.linked ? program : null;
}
/**
 * Selects the fragment shader for the following drawing operations. `text`: its source code, which can read the picture
 * from `fs0` at the position `uv`. If the code is invalid, pictures are drawn unchanged.
 */
export function setFragmentShader(ctx: WebGLContext2D, text: string): void {
  ctx.setProgram(fragmentProgram(ctx, text));
}
