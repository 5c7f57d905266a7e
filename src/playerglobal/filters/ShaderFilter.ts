import { define } from '../../kernel/asc';
import { isNamed, type Named, strictNamed } from '../../kernel/named';
import type { BitmapData } from '../display/BitmapData';
import type { Shader, ShaderData } from '../display/Shader';
import type { BitmapStore } from '../native/bitmap/BitmapStore';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { WContext3DProgramType } from '../native/renderer3D/enumerations';
import { FLOATS_PER_REGISTER } from '../native/renderer3D/ProgramConstants';
import { BitmapFilter } from './BitmapFilter';
import { setFragmentShader } from './fragmentPrograms';

const shaderClass: Named<Shader> = { name: 'flash.display::Shader' };
const bitmapClass: Named<BitmapData> = { name: 'flash.display::BitmapData' };
/**
 * The number of pictures that a shader can read. The first constant registers hold the sizes of these pictures, the
 * next ones hold the parameters of the shader.
 */
const MAX_INPUTS = 3;

/** Draws a picture with a custom shader, using the current values of its parameters. */
export class ShaderFilter extends BitmapFilter {
  shader: Shader | null;
  // these four values are stored, but have no effect
  bottomExtension = 0;
  leftExtension = 0;
  rightExtension = 0;
  topExtension = 0;
  constructor(shader: Shader | null = null) {
    super();
    this.shader = strictNamed(shader, shaderClass);
  }
  override __settings(): readonly unknown[] {
    return [this.shader];
  }
  override clone(): this | null {
    const { bottomExtension, leftExtension, rightExtension, topExtension } = this;
    return Object.assign(super.clone()!, { bottomExtension, leftExtension, rightExtension, topExtension });
  }
  /** Returns null if the shader's code is missing or invalid. The picture is then drawn unchanged. */
  private _data(): ShaderData | null {
    return this.shader?.data?.__ready ? this.shader.data : null;
  }
  override __describe(): string {
    const data = this._data();
    if (!data) return '';
    const values = data._params.map(({ value }) => `(${value})`);
    const extensions = [this.bottomExtension, this.leftExtension, this.rightExtension, this.topExtension];
    return [...extensions, this.shader?.__uid, ...values].join();
  }
  override __setup(ctx: WebGLContext2D, source: BitmapStore): void {
    const data = this._data();
    if (!data) return;
    const constants = new Float32Array(FLOATS_PER_REGISTER * (MAX_INPUTS + data._params.length));
    const inputs = data._inputs.slice(1, MAX_INPUTS).map(({ input }) => (isNamed(input, bitmapClass) ? input : null));
    [source, ...inputs].forEach((bitmap, i) => {
      const texture = bitmap?.__getTexture();
      if (texture) constants.set([texture.__width, texture.__height], FLOATS_PER_REGISTER * i + 2);
      if (i === 1) ctx.setSampler1BitmapData(bitmap);
      if (i === 2) ctx.setSampler2BitmapData(bitmap);
    });
    data._params.forEach(({ value }, i) => {
      const numbers = value.slice(0, FLOATS_PER_REGISTER).map((v) => Number(v) || 0);
      constants.set(numbers, FLOATS_PER_REGISTER * (MAX_INPUTS + i));
    });
    setFragmentShader(ctx, data.__fragmentShaderGLSL());
    ctx.device.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, 0, constants);
  }
  static {
    define(this, 'flash.filters::ShaderFilter');
  }
}
