import type { Context2D } from '../native/renderer/Context2D';
import { SINGLE_VERTEX } from '../native/renderer/programs';
import type { WContext3D } from '../native/renderer3D/WContext3D';
import type { WProgram3D } from '../native/renderer3D/WProgram3D';

/** By their text; null: it doesn't compile. */
const made = new WeakMap<WContext3D, Map<string, WProgram3D | null>>();

/**
 * What is drawn with a program goes through this fragment shader from now on: `uv` is the place in the picture's texture, `fs0`. It is
 * compiled once; if that fails, which is logged, pictures are drawn as they are.
 */
export function setFragmentShader(ctx: Context2D, text: string): void {
  const device = ctx.context();
  const programs = made.get(device) ?? new Map<string, WProgram3D | null>();
  let program = programs.get(text);
  if (program === undefined) {
    made.set(device, programs.set(text, null));
    const fresh = device.createProgram();
    fresh.uploadFromGLSL(SINGLE_VERTEX, text);
    program = fresh.linked ? fresh : null;
    programs.set(text, program);
  }
  ctx.setProgram(program);
}
