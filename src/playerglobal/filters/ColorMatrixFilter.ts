import { define, strict } from '../../kernel/asc';
import { multiplier } from '../native/renderer/color';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { WContext3DProgramType } from '../native/renderer3D/enumerations';
import { BitmapFilter } from './BitmapFilter';
import { setFragmentShader } from './fragmentPrograms';

const PROGRAM = `
precision highp float;
uniform sampler2D fs0; varying vec2 uv;
uniform mat4 fc0; uniform vec4 fc4;
void main() {
  vec4 s = texture2D(fs0, uv);
  if (s.a > 0.) s.rgb /= s.a;
  s = clamp(s * fc0 + fc4, 0., 1.);
  gl_FragColor = vec4(s.rgb * s.a, s.a);
}`;
const IDENTITY = [1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0];
const constants = new Float32Array(20);

/** Computes the new colour of each pixel from its old red, green, blue and alpha values. */
export class ColorMatrixFilter extends BitmapFilter {
  /**
   * Four rows with five numbers each, for the new red, green, blue and alpha. A row has the factors for the old red,
   * green, blue and alpha, and a number from -255 to 255 that is added.
   */
  matrix: number[];
  constructor(matrix: number[] | null = null) {
    super();
    const given = strict(matrix, Array) as number[] | null;
    this.matrix = IDENTITY.map((value, i) => (given ? given[i]! : value));
  }
  override __settings(): readonly unknown[] {
    return [this.matrix];
  }
  /** Returns this filter instead of a copy. So display objects also show later changes of `matrix`. */
  override __forDrawing(): this {
    return this;
  }
  override __isIdentical(): boolean {
    return !this.matrix || IDENTITY.every((value, i) => this.matrix[i] === value);
  }
  /** Selects the shader and sets its constants. Factors of 64 or more count as 0, as in colour transforms. */
  override __setup(ctx: WebGLContext2D): void {
    const matrix = this.matrix ?? IDENTITY;
    for (let row = 0; row < 4; row++) {
      for (let i = 0; i < 4; i++) constants[4 * row + i] = multiplier(matrix[5 * row + i] ?? 0);
      constants[16 + row] = (matrix[5 * row + 4] ?? 0) / 255;
    }
    setFragmentShader(ctx, PROGRAM);
    ctx.device.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, 0, constants);
  }
  static {
    define(this, 'flash.filters::ColorMatrixFilter');
  }
}
