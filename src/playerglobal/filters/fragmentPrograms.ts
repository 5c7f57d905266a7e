import type { Context2D } from '../native/renderer/Context2D';
import { SINGLE_VERTEX } from '../native/renderer/programs';
import type { WContext3D } from '../native/renderer3D/WContext3D';
import type { WProgram3D } from '../native/renderer3D/WProgram3D';

/** Compiled programs by their source text. */
const programCache = new WeakMap<WContext3D, Map<string, WProgram3D>>();

/** Compiles a program in the background. Equal sources share one program. */
export function prepareFragmentShader(ctx: Context2D, text: string, vertexText = SINGLE_VERTEX): WProgram3D {
  const device = ctx.context();
  const programs = programCache.get(device) ?? new Map<string, WProgram3D>();
  const known = programs.get(text);
  if (known) return known;
  const program = device.createProgram();
  programCache.set(device, programs.set(text, program));
  program.uploadFromGLSL(vertexText, text);
  return program;
}
/** Returns `null` if the program doesn't compile; the error has been logged. */
export function fragmentProgram(ctx: Context2D, text: string, vertexText?: string): WProgram3D | null {
  const program = prepareFragmentShader(ctx, text, vertexText);
  return program.linked ? program : null;
}
/**
 * Sets the fragment shader for the following drawings. In it, `uv` is the position in the picture's texture, `fs0`.
 * If it doesn't compile, pictures are drawn unchanged.
 */
export function setFragmentShader(ctx: Context2D, text: string): void {
  ctx.setProgram(fragmentProgram(ctx, text));
}
