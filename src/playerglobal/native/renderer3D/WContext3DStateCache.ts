import { define, type int } from '../../../kernel/asc';
import type { WTextureBase } from './WTextureBase';
import type { WVertexBuffer3D } from './WVertexBuffer3D';

export type GL = WebGLRenderingContext | WebGL2RenderingContext;

const MAX_ATTRIBUTES = 16;
export const MAX_SAMPLERS = 8;

/**
 * Keeps a copy of the WebGL state. Each method calls WebGL only if it would change this state. So all changes of the
 * state must be made through this class.
 */
export class WContext3DStateCache {
  private readonly textures: (WTextureBase | null)[] = Array(MAX_SAMPLERS).fill(null);
  /** The active texture unit. */
  private unit: int = 0;
  private _program: WebGLProgram | null = null;
  private framebuffer: WebGLFramebuffer | null = null;
  private arrayBuffer: WebGLBuffer | null = null;
  private elementBuffer: WebGLBuffer | null = null;
  private premultiply = false;
  private readonly enabled = new Set<GLenum>();
  private readonly attributes = Array.from({ length: MAX_ATTRIBUTES }, () => ({
    buffer: null as WVertexBuffer3D | null,
    offset: 0,
    format: 0,
  }));
  // the arguments of the last calls of `gl.viewport`, `gl.scissor` and so on
  private readonly _viewport: int[] = [-1, -1, -1, -1];
  private readonly _scissor: int[] = [-1, -1, -1, -1];
  private readonly _blendEquation: int[] = [0, 0];
  private readonly _blendFunction: int[] = [-1, -1, -1, -1]; // 0 is a valid factor
  private _frontFace: GLenum = 0;
  private _cullFace: GLenum = 0;
  private _depthFunction: GLenum = 0;
  _depthMask = true;

  constructor(private readonly gl: GL) {}

  enable(capability: GLenum, on: boolean): void {
    if (this.enabled.has(capability) === on) return;
    if (on) {
      this.enabled.add(capability);
      this.gl.enable(capability);
    } else {
      this.enabled.delete(capability);
      this.gl.disable(capability);
    }
  }
  isEnabled(capability: GLenum): boolean {
    return this.enabled.has(capability);
  }
  useProgram(program: WebGLProgram | null): void {
    if (this._program === program) return;
    this._program = program;
    this.gl.useProgram(program);
  }
  bindFramebuffer(framebuffer: WebGLFramebuffer | null): void {
    if (this.framebuffer === framebuffer) return;
    this.framebuffer = framebuffer;
    this.gl.bindFramebuffer(this.gl.FRAMEBUFFER, framebuffer);
  }
  bindArrayBuffer(buffer: WebGLBuffer | null): void {
    if (this.arrayBuffer === buffer) return;
    this.arrayBuffer = buffer;
    this.gl.bindBuffer(this.gl.ARRAY_BUFFER, buffer);
  }
  bindElementBuffer(buffer: WebGLBuffer | null): void {
    if (this.elementBuffer === buffer) return;
    this.elementBuffer = buffer;
    this.gl.bindBuffer(this.gl.ELEMENT_ARRAY_BUFFER, buffer);
  }
  /**
   * Stores the buffer and layout of a vertex attribute. If they have changed, binds the buffer and returns true: then
   * the caller must call `vertexAttribPointer`.
   */
  updateAttribute(index: int, buffer: WVertexBuffer3D | null, offset: int, format: int): boolean {
    const a = this.attributes[index];
    if (!a || (a.buffer === buffer && a.offset === offset && a.format === format)) return false;
    if (!buffer) this.gl.disableVertexAttribArray(index);
    else if (!a.buffer) this.gl.enableVertexAttribArray(index);
    a.buffer = buffer;
    a.offset = offset;
    a.format = format;
    if (buffer) this.bindArrayBuffer(buffer.__id);
    return buffer !== null;
  }
  activate(unit: int): void {
    if (this.unit === unit) return;
    this.unit = unit;
    this.gl.activeTexture(this.gl.TEXTURE0 + unit);
  }
  bindTexture(unit: int, texture: WTextureBase | null): void {
    const bound = this.textures[unit];
    if (bound === texture) return;
    this.activate(unit);
    this.textures[unit] = texture;
    if (texture) this.gl.bindTexture(texture.__textureTarget, texture.__textureID);
    else if (bound) this.gl.bindTexture(bound.__textureTarget, null);
  }
  /**
   * Binds a texture so that its pixels can be changed. This may replace the texture that the last draw used in the
   * active unit, but each draw binds its own textures again.
   */
  bindTextureToEdit(texture: WTextureBase): void {
    this.bindTexture(this.unit, texture);
  }
  premultiplyUploads(on: boolean): void {
    if (this.premultiply === on) return;
    this.premultiply = on;
    this.gl.pixelStorei(this.gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, on);
  }
  viewport(x: int, y: int, width: int, height: int): void {
    if (update4(this._viewport, x, y, width, height)) this.gl.viewport(x, y, width, height);
  }
  scissor(x: int, y: int, width: int, height: int): void {
    if (update4(this._scissor, x, y, width, height)) this.gl.scissor(x, y, width, height);
  }
  blendEquation(color: GLenum, alpha: GLenum): void {
    const e = this._blendEquation;
    if (e[0] === color && e[1] === alpha) return;
    e[0] = color;
    e[1] = alpha;
    this.gl.blendEquationSeparate(color, alpha);
  }
  blendFunction(source: GLenum, destination: GLenum, sourceAlpha: GLenum, destinationAlpha: GLenum): void {
    if (update4(this._blendFunction, source, destination, sourceAlpha, destinationAlpha))
      this.gl.blendFuncSeparate(source, destination, sourceAlpha, destinationAlpha);
  }
  frontFace(winding: GLenum): void {
    if (this._frontFace === winding) return;
    this._frontFace = winding;
    this.gl.frontFace(winding);
  }
  cullFace(face: GLenum): void {
    if (this._cullFace === face) return;
    this._cullFace = face;
    this.gl.cullFace(face);
  }
  depthFunction(comparison: GLenum): void {
    if (this._depthFunction === comparison) return;
    this._depthFunction = comparison;
    this.gl.depthFunc(comparison);
  }
  depthMask(on: boolean): void {
    if (this._depthMask === on) return;
    this._depthMask = on;
    this.gl.depthMask(on);
  }

  /**
   * Must be called when a texture is deleted: WebGL then unbinds it, so it's removed from the copy of the state, too.
   */
  forgetTexture(texture: WTextureBase): void {
    for (let i = 0; i < MAX_SAMPLERS; i++) if (this.textures[i] === texture) this.textures[i] = null;
  }
  forgetVertexBuffer(buffer: WVertexBuffer3D): void {
    for (let i = 0; i < MAX_ATTRIBUTES; i++)
      if (this.attributes[i]?.buffer === buffer) this.updateAttribute(i, null, 0, 0);
    this.forgetBuffer(buffer.__id);
  }
  forgetProgram(program: WebGLProgram): void {
    if (this._program === program) this.useProgram(null);
  }
  forgetBuffer(buffer: WebGLBuffer): void {
    if (this.arrayBuffer === buffer) this.arrayBuffer = null;
    if (this.elementBuffer === buffer) this.elementBuffer = null;
  }
  static {
    define(this, 'flash.__native.renderer3D.state::WContext3DStateCache', { plain: true });
  }
}

/** Stores four numbers. Returns false if they were already stored. */
function update4(values: int[], a: int, b: int, c: int, d: int): boolean {
  if (values[0] === a && values[1] === b && values[2] === c && values[3] === d) return false;
  values[0] = a;
  values[1] = b;
  values[2] = c;
  values[3] = d;
  return true;
}
