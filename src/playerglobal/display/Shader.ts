// Custom shaders, which are loaded as source code. They run on the GPU as a `ShaderFilter` or as the `blendShader` of a
// display object.
import { define, type int, strict, toNumber, trace } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { fragmentProgram } from '../filters/fragmentPrograms';
import {
  blendShader,
  filterShader,
  type KernelParameter,
  type KernelSource,
  readKernel,
} from '../native/renderer/kernelSource';
import { BLEND_VERTEX } from '../native/renderer/programs';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import type { WProgram3D } from '../native/renderer3D/WProgram3D';
import { ByteArray } from '../utils/ByteArray';

export class ShaderParameter {
  /** The parameter's value, one number for each component of its type. What programs assign isn't checked. */
  value: unknown[];
  /** The type in the shader's code, such as "float" or "float2". */
  readonly type: string;
  readonly index: int;
  constructor({ type, values }: KernelParameter, index: int) {
    this.type = type;
    this.index = index;
    this.value = [...(values?.get('defaultValue') ?? [])];
    if (!values) return;
    const [minValue, maxValue, defValue] = ['minValue', 'maxValue', 'defaultValue'].map((key) => values.get(key) ?? []);
    Object.assign(this, { minValue, maxValue, defValue });
  }
  static {
    define(this, 'flash.display::ShaderParameter', { final: true, dynamic: true });
  }
}

export class ShaderInput {
  /**
   * The `BitmapData` that the shader reads. For a filter's first input, the picture of the filtered object is used
   * instead.
   */
  input: object | null = null;
  width: int = 0;
  height: int = 0;
  readonly channels: int = 4;
  readonly index: int;
  constructor(index: int) {
    this.index = index;
  }
  static {
    define(this, 'flash.display::ShaderInput', { final: true, dynamic: true });
  }
}

/** The parsed code of a shader. The shader's parameters, inputs and attributes are properties of this object. */
export class ShaderData {
  readonly _params: ShaderParameter[] = [];
  readonly _inputs: ShaderInput[] = [];
  /** Null if the shader's code is invalid. */
  readonly __source: KernelSource | null = null;
  __filterText: string | null = null;
  __blendText: string | null = null;
  constructor(bytes: ByteArray | null) {
    const source = read(bytes);
    if (typeof source === 'string') {
      trace(source);
      return;
    }
    this.__source = source;
    this._params = source.parameters.map((parameter, i) => new ShaderParameter(parameter, i));
    this._inputs = source.inputs.map((_, i) => new ShaderInput(i));
    this.__addMember('name', source.name);
    for (const [key, value] of source.about) this.__addMember(key, value.replace(/^"|"$/g, ''));
    for (const [i, { name }] of source.parameters.entries()) this.__addMember(name, this._params[i]);
    for (const [i, name] of source.inputs.entries()) this.__addMember(name, this._inputs[i]);
  }
  /** Adds a property, unless this class has a member of that name. */
  __addMember(name: string, value: unknown): void {
    if (name.startsWith('__') || name === '_params' || name === '_inputs' || name in Object.prototype) return;
    Object.defineProperty(this, name, { value, configurable: true, enumerable: true, writable: true });
  }
  get __ready(): boolean {
    return this.__source !== null;
  }
  __fragmentShaderGLSL(): string {
    this.__filterText ??= this.__source ? filterShader(this.__source) : '';
    return this.__filterText;
  }
  __fragmentBlendShaderGLSL(): string {
    this.__blendText ??= this.__source ? blendShader(this.__source) : '';
    return this.__blendText;
  }
  static {
    define(this, 'flash.display::ShaderData', { final: true, dynamic: true });
  }
}
function read(bytes: ByteArray | null): KernelSource | string {
  const { __bytes: content = new Uint8Array() } = bytes ?? {};
  if (!bytes || !content.length) return 'shader data is empty';
  if (content[0] === 0xa5 && content[1] === 1) return "shader data in '.pbj' format, '.pbk' is expected!";
  bytes.position = 0;
  return readKernel(bytes.readUTFBytes(bytes.length));
}

export class Shader {
  private static made = 0;
  readonly __uid = Shader.made++;
  data: ShaderData | null = null;
  /** Has no effect: all shaders run with the highest precision. */
  precisionHint: string | null = null;
  constructor(code: ByteArray | null = null) {
    if (code) this.byteCode = code;
  }
  set byteCode(value: ByteArray) {
    this.data = new ShaderData(strict(value, ByteArray));
  }
  /**
   * Returns the GPU program for blending, or null if the shader's code is invalid. The object is then blended normally.
   */
  __blendProgram(ctx: WebGLContext2D): WProgram3D | null {
    return this.data?.__ready ? fragmentProgram(ctx, this.data.__fragmentBlendShaderGLSL(), BLEND_VERTEX) : null;
  }
  static {
    define(this, 'flash.display::Shader');
  }
}

/** A shader that runs in the background. This isn't supported: `start` does nothing. */
export class ShaderJob extends EventDispatcher {
  shader: Shader | null;
  target: object | null;
  width: int;
  height: int;
  constructor(shader: Shader | null = null, target: object | null = null, width: int = 0, height: int = 0) {
    super();
    this.shader = strict(shader, Shader);
    this.target = target;
    this.width = toNumber(width) | 0;
    this.height = toNumber(height) | 0;
  }
  get progress(): number {
    return 0;
  }
  start(_waitForCompletion = false): void {}
  cancel(): void {}
  static {
    define(this, 'flash.display::ShaderJob');
  }
}
