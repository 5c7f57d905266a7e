import type { Context2D } from '../native/renderer/Context2D';
import { SINGLE_VERTEX } from '../native/renderer/programs';
import type { WContext3D } from '../native/renderer3D/WContext3D';
import type { WProgram3D } from '../native/renderer3D/WProgram3D';

/** By their text; null: it doesn't compile. */
const made = new WeakMap<WContext3D, Map<string, WProgram3D | null>>();

/** Compiled once. Null: it can't be, which was logged. */
export function fragmentProgram(ctx: Context2D, text: string, vertexText = SINGLE_VERTEX): WProgram3D | null {
  const device = ctx.context();
  const programs = made.get(device) ?? new Map<string, WProgram3D | null>();
  const known = programs.get(text);
  if (known !== undefined) return known;
  made.set(device, programs.set(text, null));
  const program = device.createProgram();
  program.uploadFromGLSL(vertexText, text);
  if (!program.linked) return null;
  programs.set(text, program);
  return program;
}
/**
 * What is drawn with a program goes through this fragment shader from now on: `uv` is the place in the picture's texture, `fs0`. If it doesn't
 * compile, pictures are drawn as they are.
 */
export function setFragmentShader(ctx: Context2D, text: string): void {
  ctx.setProgram(fragmentProgram(ctx, text));
}
