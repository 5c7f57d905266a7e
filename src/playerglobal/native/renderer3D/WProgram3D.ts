import { define, type int, logError, settings } from '../../../kernel/asc';
import { ASError } from '../../../kernel/errors';
import { IllegalOperationError } from '../../errors/errors';
import type { ByteArray } from '../../utils/ByteArray';
import { convertToGLSL, type SamplerStates } from './agal/convertToGLSL';
import { FLOATS_PER_REGISTER, type ProgramConstants } from './ProgramConstants';
import type { WContext3D } from './WContext3D';
import type { GL } from './WContext3DStateCache';

/** A shader uniform whose value is taken from constant registers. */
interface Uniform {
  readonly constants: ProgramConstants;
  readonly firstRegister: int;
  /** The register after the last one that the uniform uses. */
  readonly endRegister: int;
  /** Sends the current value to WebGL. */
  readonly send: () => void;
}

/**
 * A vertex and a fragment shader. Names in their source decide what is bound: "va0" is attribute 0, "vc4" and "fc4" are
 * constant register 4, "fs1" is texture unit 1. Vertex shaders must multiply the position by "vcPositionScale", which
 * flips the picture vertically when a texture is the render target.
 */
export class WProgram3D {
  /** The texture units that the program samples. */
  readonly __units: int[] = [];
  /** Sampler states that the shader bytecode defines, by texture unit. */
  __samplerStates: SamplerStates = [];
  readonly __gl: GL;
  private programID: WebGLProgram | null = null;
  private shaders: WebGLShader[] = [];
  /** True if the program was compiled successfully. Null until the compiler's result has been read. */
  private _linked: boolean | null = null;
  private readonly uniforms: Uniform[] = [];
  private positionScale: WebGLUniformLocation | null = null;
  /** The last sent value of "vcPositionScale": 1, or -1 to flip the picture. 0: none was sent. */
  private positionScaleY = 0;
  /** The version of the vertex constants that was last sent to WebGL. -1: none. */
  private sentVertex = -1;
  /** The version of the fragment constants that was last sent to WebGL. -1: none. */
  private sentFragment = -1;
  constructor(readonly __context: WContext3D) {
    this.__gl = __context.__gl;
  }

  /**
   * Creates the program from shader bytecode or GLSL text. In debug mode, this waits for the compiler, so that errors
   * are thrown here.
   */
  uploadFromAGAL(vertexBytes: ByteArray, fragmentBytes: ByteArray): void {
    const states: SamplerStates = [];
    this.uploadFromGLSL(convertToGLSL(vertexBytes.__bytes), convertToGLSL(fragmentBytes.__bytes, states));
    this.__samplerStates = states;
    if (settings.debug && this.programID) this.finish(this.programID);
  }
  /**
   * Creates the program from GLSL, without waiting for the compiler. To compile several programs in parallel, upload
   * all of them before you read `linked` of the first.
   */
  uploadFromGLSL(vertexSource: string, fragmentSource: string): void {
    const { __gl: gl } = this;
    this.dispose();
    const program = gl.createProgram() as WebGLProgram;
    this.programID = program;
    for (const [type, source] of [
      [gl.VERTEX_SHADER, vertexSource],
      [gl.FRAGMENT_SHADER, fragmentSource],
    ] as const) {
      const shader = gl.createShader(type)!;
      gl.shaderSource(shader, source);
      gl.compileShader(shader);
      gl.attachShader(program, shader);
      this.shaders.push(shader);
    }
    for (const [, name = '', index] of vertexSource.matchAll(/ (va(\d+))/g))
      gl.bindAttribLocation(program, Number(index), name);
    gl.linkProgram(program);
  }
  /**
   * True if the program can draw. The first read waits for the compiler. A failure is logged and, in debug mode,
   * thrown.
   */
  get linked(): boolean {
    if (this._linked === null && this.programID) this.finish(this.programID);
    return this._linked === true;
  }
  private finish(program: WebGLProgram): void {
    const { __gl: gl } = this;
    this._linked = gl.getProgramParameter(program, gl.LINK_STATUS);
    if (this._linked) this.findUniforms(program);
    else this.report(program);
  }
  private report(program: WebGLProgram): void {
    const { __gl: gl } = this;
    if (gl.isContextLost()) return;
    const logs = [
      ...['vertex', 'fragment'].map((kind, i) => [kind, gl.getShaderInfoLog(this.shaders[i]!)]),
      ['link', gl.getProgramInfoLog(program)],
    ];
    const [kind, log] = logs.find(([, text]) => text) ?? ['link', ''];
    logError(`${kind}: ${log}`);
    if (settings.debug) throw new ASError(`Error compiling ${kind} shader: ${log}`);
  }

  private findUniforms(program: WebGLProgram): void {
    const { __gl: gl, __context: context } = this;
    const count = gl.getProgramParameter(program, gl.ACTIVE_UNIFORMS);
    for (let i = 0; i < count; i++) {
      const { name, type, size } = gl.getActiveUniform(program, i)!;
      const location = gl.getUniformLocation(program, name)!;
      const constant = /^(vc|fc)(\d+)/.exec(name);
      if (name === 'vcPositionScale') this.positionScale = location;
      else if (constant) {
        const constants = constant[1] === 'vc' ? context.__vertexConstants : context.__fragmentConstants;
        this.uniforms.push(uniform(gl, constants, Number(constant[2]), location, type, size));
      } else if (type === gl.SAMPLER_2D || type === gl.SAMPLER_CUBE) this.bindSampler(program, name, location, size);
    }
  }
  /** Makes a sampler read from the texture unit whose number is part of the sampler's name. */
  private bindSampler(program: WebGLProgram, name: string, location: WebGLUniformLocation, size: int): void {
    if (size !== 1) throw new IllegalOperationError('!!! TODO: uniform location on webgl');
    const unit = Number(/\d+/.exec(name)?.[0] ?? 0);
    this.__context.__stateCache.useProgram(program);
    this.__gl.uniform1i(location, unit);
    this.__units.push(unit);
  }

  /** Activates the program and sends the constants that changed since its last draw. Returns false if it can't draw. */
  __flush(): boolean {
    if (!this.linked) return false;
    const { __gl: gl, __context: context } = this;
    context.__stateCache.useProgram(this.programID);
    const scaleY = context.getRenderToTexture() ? -1 : 1;
    if (this.positionScaleY !== scaleY) {
      this.positionScaleY = scaleY;
      gl.uniform4f(this.positionScale, 1, scaleY, 1, 1);
    }
    const vertex = context.__vertexConstants;
    const fragment = context.__fragmentConstants;
    if (this.sentVertex === vertex.__version && this.sentFragment === fragment.__version) return true;
    for (const u of this.uniforms) {
      const sent = u.constants === vertex ? this.sentVertex : this.sentFragment;
      if (sent < 0 || u.constants.isNewer(u.firstRegister, u.endRegister, sent)) u.send();
    }
    this.sentVertex = vertex.__version;
    this.sentFragment = fragment.__version;
    return true;
  }

  dispose(): void {
    const { __gl: gl } = this;
    if (!this.programID) return;
    this.__context.__stateCache.forgetProgram(this.programID);
    gl.deleteProgram(this.programID);
    for (const shader of this.shaders) gl.deleteShader(shader);
    this.programID = null;
    this._linked = null;
    this.positionScale = null;
    this.positionScaleY = 0;
    this.sentVertex = this.sentFragment = -1;
    this.shaders.length = this.uniforms.length = this.__units.length = 0;
  }
  static {
    define(this, 'flash.__native.renderer3D.shaders::WProgram3D', { plain: true });
  }
}

/**
 * Describes a uniform whose value begins at the constant register `firstRegister`. `size`: the length of an array, or
 * 1. Only as many numbers are sent as the uniform holds, because WebGL rejects more.
 */
function uniform(
  gl: GL,
  constants: ProgramConstants,
  firstRegister: int,
  location: WebGLUniformLocation,
  type: GLenum,
  size: int,
): Uniform {
  const start = firstRegister * FLOATS_PER_REGISTER;
  const of = (floats: int, send: (data: Float32Array) => void): Uniform => {
    const end = start + floats * size;
    const data = constants.__values.subarray(start, end);
    return { constants, firstRegister, endRegister: Math.ceil(end / FLOATS_PER_REGISTER), send: () => send(data) };
  };
  switch (type) {
    case gl.FLOAT_MAT2:
      return of(4, (data) => gl.uniformMatrix2fv(location, false, data));
    case gl.FLOAT_MAT3:
      return of(9, (data) => gl.uniformMatrix3fv(location, false, data));
    case gl.FLOAT_MAT4:
      return of(16, (data) => gl.uniformMatrix4fv(location, false, data));
    case gl.FLOAT:
      return of(1, (data) => gl.uniform1fv(location, data));
    case gl.FLOAT_VEC2:
      return of(2, (data) => gl.uniform2fv(location, data));
    case gl.FLOAT_VEC3:
      return of(3, (data) => gl.uniform3fv(location, data));
    default:
      return of(4, (data) => gl.uniform4fv(location, data));
  }
}
