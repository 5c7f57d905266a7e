import { ASError, define, type int, logError, trace, type uint } from '../../../kernel/asc';
import { host } from '../../../kernel/host';
import { IllegalOperationError } from '../../errors/errors';
import type { Rectangle } from '../../geom/Rectangle';
import type { ByteArray } from '../../utils/ByteArray';
import { hooks } from '../hooks';
import {
  NO_WEBGL,
  WContext3DBlendEquation,
  type WContext3DBlendFactor,
  type WContext3DBufferUsage,
  WContext3DClearMask,
  WContext3DCompareMode,
  WContext3DMipFilter,
  WContext3DProgramType,
  WContext3DStencilAction,
  WContext3DTextureFilter,
  WContext3DTriangleFace,
  WContext3DVertexBufferFormat,
  WContext3DWrapMode,
} from './enumerations';
import { type GLValues, glValues } from './glValues';
import { PixelFetch } from './PixelFetch';
import type { Pixmap } from './Pixmap';
import { FLOATS_PER_REGISTER, ProgramConstants } from './ProgramConstants';
import { requestGL } from './requestGL';
import { Samplers, samplerState } from './Samplers';
import { type GL, MAX_SAMPLERS, WContext3DStateCache } from './WContext3DStateCache';
import { WCubeTexture } from './WCubeTexture';
import { WIndexBuffer3D } from './WIndexBuffer3D';
import { WProgram3D } from './WProgram3D';
import { WRectangleTexture } from './WRectangleTexture';
import { WTexture } from './WTexture';
import type { WTextureBase } from './WTextureBase';
import { WTextureCache } from './WTextureCache';
import { WVertexBuffer3D } from './WVertexBuffer3D';
import { WVideoTexture } from './WVideoTexture';

/** Scratch buffer for a transposed matrix. */
const transposedMatrix = new Float64Array(16);

/** The maximum width and height of textures in pixels if WebGL doesn't report a limit. */
const USUAL_TEXTURE = 4096;
/** The maximum width and height of textures in pixels, even if WebGL supports larger ones. */
const LARGEST_TEXTURE = 8192;

/** Truncates to whole pixels, but returns 40 for 39.99999999, because multiplied matrices have such rounding errors. */
const wholePixels = (length: number): int => Math.trunc(length + Math.sign(length) * 0.001);

/** The owner of the canvas, which is notified when the size of the canvas has changed. */
interface Owner {
  __updateTransform(): void;
}

/**
 * Wraps WebGL 2 or WebGL 1 for the rest of the engine. Programs, textures and constants are sent to WebGL at the next
 * draw, and only if they have changed. y counts from the top, on the screen and in textures alike.
 */
export class WContext3D {
  /** If set to 1, new contexts use WebGL 1 even where WebGL 2 is available. */
  static sMaxVersion: int = 2;

  readonly version: int;
  readonly maxTextureWidth: int;
  readonly maxTextureHeight: int;
  readonly maxBackBufferWidth: int;
  readonly maxBackBufferHeight: int;
  readonly driverInfo: string;
  readonly __stateCache: WContext3DStateCache;
  readonly __textureCache = new WTextureCache();
  readonly __vertexConstants = new ProgramConstants();
  readonly __fragmentConstants = new ProgramConstants();
  /** If true, logs an error when a texture can't be used as a render target. */
  enableErrorChecking = false;
  private readonly samplers: Samplers;
  private readonly samplerTextures: (WTextureBase | null)[] = Array(MAX_SAMPLERS).fill(null);
  readonly __samplerStates: int[];
  private readonly values: GLValues;
  /**
   * True for drivers that sometimes ignore a clear within a scissor rectangle. There, each of these clears is sent
   * twice.
   */
  private readonly workaroundClear: boolean;
  __program: WProgram3D | null = null;
  private renderToTexture: WTextureBase | null = null;
  private enableDepthAndStencil = false;
  backBufferWidth: int = 0;
  backBufferHeight: int = 0;
  private backBufferEnableDepthAndStencil = true;
  /**
   * True if the back buffer has an alpha channel that the caller didn't request (Safari). Pixels read from it are made
   * opaque.
   */
  private hasHiddenAlpha = false;
  private stencilComparison: GLenum;
  private stencilRef: int = 0;
  private stencilReadMask: int = 255;
  private stencilWriteMask: int = 255;

  /** Creates a context for a canvas. Throws error 3710 if WebGL is unavailable. */
  static createContext(
    canvas: HTMLCanvasElement,
    attributes: WebGLContextAttributes = {},
    owner: Owner | null = null,
  ): WContext3D {
    const wanted: WebGLContextAttributes = {
      alpha: false,
      depth: false,
      stencil: false,
      antialias: false,
      premultipliedAlpha: false,
      ...attributes,
    };
    const hidesAlpha = !wanted.alpha && host.browser === 'Safari';
    if (hidesAlpha) {
      wanted.alpha = true;
      canvas.style.background = 'black';
    }
    // logged on all these devices, because `requestGL` doesn't even try WebGL 2 there
    if (host.os === 'iOS')
      logError('WARNING: WebGL 2.0 support is detected, but disabled in the engine due to bugs in Safari.');
    const gl = requestGL(canvas, wanted, WContext3D.sMaxVersion);
    if (!gl || gl.isContextLost()) throw notAvailable();
    const context = new WContext3D(canvas, gl, owner);
    context.hasHiddenAlpha = hidesAlpha;
    return context;
  }

  private constructor(
    readonly __canvas: HTMLCanvasElement,
    readonly __gl: GL,
    private readonly owner: Owner | null,
  ) {
    const gl = __gl;
    this.version = 'createSampler' in gl ? 2 : 1;
    trace(`[Context3D] WebGL version: ${this.version}`);
    __canvas.addEventListener('webglcontextlost', reportLoss);
    this.__stateCache = new WContext3DStateCache(gl);
    this.samplers = new Samplers(gl, this.__stateCache);
    const { CLAMP } = WContext3DWrapMode;
    const usual = samplerState(CLAMP, WContext3DTextureFilter.LINEAR, WContext3DMipFilter.MIPNONE);
    this.__samplerStates = Array(MAX_SAMPLERS).fill(usual);
    this.values = glValues(gl);
    this.stencilComparison = gl.ALWAYS;
    [this.maxBackBufferWidth, this.maxBackBufferHeight] = gl.getParameter(gl.MAX_VIEWPORT_DIMS);
    const largest = Math.min(gl.getParameter(gl.MAX_TEXTURE_SIZE) || USUAL_TEXTURE, LARGEST_TEXTURE);
    this.maxTextureWidth = this.maxTextureHeight = largest;
    const info = gl.getExtension('WEBGL_debug_renderer_info');
    const vendor = gl.getParameter(info ? info.UNMASKED_VENDOR_WEBGL : gl.VENDOR);
    const renderer = gl.getParameter(info ? info.UNMASKED_RENDERER_WEBGL : gl.RENDERER);
    const language = gl.getParameter(gl.SHADING_LANGUAGE_VERSION);
    this.driverInfo = `OpenGL Vendor=${vendor} Version=${gl.getParameter(gl.VERSION)} Renderer=${renderer} GLSL=${language}`;
    this.workaroundClear = String(renderer).includes('HD Graphics 630');
  }

  // methods that select, clear and read the render target

  /** The width of the render target in pixels. */
  get targetWidth(): int {
    return this.renderToTexture ? this.renderToTexture.__width : this.backBufferWidth;
  }
  get targetHeight(): int {
    return this.renderToTexture ? this.renderToTexture.__height : this.backBufferHeight;
  }
  getRenderToTexture(): WTextureBase | null {
    return this.renderToTexture;
  }
  /** Sets the size of the back buffer, in device pixels. */
  configureBackBuffer(width: int, height: int, enableDepthAndStencil: boolean = true): void {
    this.backBufferWidth = width;
    this.backBufferHeight = height;
    this.backBufferEnableDepthAndStencil = enableDepthAndStencil;
    const canvas = this.__canvas;
    if (canvas.width !== width || canvas.height !== height) {
      canvas.width = width;
      canvas.height = height;
      this.owner?.__updateTransform();
    }
    if (!this.renderToTexture) this.setRenderToBackBuffer();
  }
  /**
   * Makes the back buffer the render target. Like every change of the target, this also removes the scissor rectangle.
   */
  setRenderToBackBuffer(): void {
    if (this.renderToTexture) this.setScissorRectangle(null);
    this.renderToTexture = null;
    const { __stateCache: state, __gl: gl } = this;
    state.bindFramebuffer(null);
    state.frontFace(gl.CCW);
    state.viewport(0, 0, this.backBufferWidth, this.backBufferHeight);
    this.updateDepthAndStencil(this.backBufferEnableDepthAndStencil);
  }
  setRenderToTexture(texture: WTextureBase, enableDepthAndStencil: boolean = false): void {
    if (this.renderToTexture === texture && this.enableDepthAndStencil === enableDepthAndStencil) return;
    texture.__bindAsTarget(enableDepthAndStencil);
    this.setScissorRectangle(null);
    this.renderToTexture = texture;
    const { __stateCache: state, __gl: gl } = this;
    state.frontFace(gl.CW); // vertex shaders flip y when drawing into a texture, which reverses the order of vertices
    state.viewport(0, 0, texture.__width, texture.__height);
    this.updateDepthAndStencil(enableDepthAndStencil);
    if (this.enableErrorChecking) this.checkTarget(texture);
  }
  private checkTarget({ __width: width, __height: height }: WTextureBase): void {
    const { __gl: gl } = this;
    const status = gl.checkFramebufferStatus(gl.FRAMEBUFFER);
    if (status !== gl.FRAMEBUFFER_COMPLETE)
      logError(`Error: WContext3D.setRenderToTexture status:${status} width:${width} height:${height}`);
  }
  private updateDepthAndStencil(on: boolean): void {
    this.enableDepthAndStencil = on;
    this.__stateCache.enable(this.__gl.DEPTH_TEST, on);
    this.__stateCache.enable(this.__gl.STENCIL_TEST, on);
  }
  setScissorRectangle(rectangle: Rectangle | null): void {
    const { __stateCache: state, __gl: gl } = this;
    state.enable(gl.SCISSOR_TEST, rectangle !== null);
    if (!rectangle) return;
    const y = wholePixels(rectangle.y);
    const height = Math.max(wholePixels(rectangle.height), 0);
    state.scissor(
      wholePixels(rectangle.x),
      this.renderToTexture ? y : this.backBufferHeight - y - height,
      Math.max(wholePixels(rectangle.width), 0),
      height,
    );
  }
  /**
   * Clears within the scissor rectangle, if one is set. `mask` selects colour, depth and stencil. Depth and stencil are
   * cleared even if their write masks are off.
   */
  clear(
    red: number = 0,
    green: number = 0,
    blue: number = 0,
    alpha: number = 1,
    depth: number = 1,
    stencil: uint = 0,
    mask: uint = WContext3DClearMask.ALL,
  ): void {
    const { __gl: gl, __stateCache: state } = this;
    const depthMask = state._depthMask;
    let bits = 0;
    if (mask & WContext3DClearMask.COLOR) {
      bits |= gl.COLOR_BUFFER_BIT;
      gl.clearColor(red, green, blue, alpha);
    }
    if (mask & WContext3DClearMask.DEPTH) {
      bits |= gl.DEPTH_BUFFER_BIT;
      state.depthMask(true);
      gl.clearDepth(depth);
    }
    if (mask & WContext3DClearMask.STENCIL) {
      bits |= gl.STENCIL_BUFFER_BIT;
      gl.stencilMask(255);
      gl.clearStencil(stencil);
    }
    gl.clear(bits);
    if (this.workaroundClear && state.isEnabled(gl.SCISSOR_TEST)) gl.clear(bits);
    state.depthMask(depthMask);
    if (mask & WContext3DClearMask.STENCIL) gl.stencilMask(this.stencilWriteMask);
  }
  /** Clears the whole target. The scissor rectangle is ignored, but stays set. */
  clearAll(...values: Parameters<WContext3D['clear']>): void {
    const { __gl: gl, __stateCache: state } = this;
    const isCut = state.isEnabled(gl.SCISSOR_TEST);
    state.enable(gl.SCISSOR_TEST, false);
    this.clear(...values);
    state.enable(gl.SCISSOR_TEST, isCut);
  }
  /** Replaces the bitmap's picture by the pixels of the render target. */
  drawToBitmapData(bitmap: Pixmap | null): void {
    bitmap?.__fromPixels(this.readPixels(bitmap), bitmap._width, bitmap._height, !this.renderToTexture);
  }
  /**
   * Copies the pixels of a bitmap's own texture, which must be the render target, to the bitmap's memory. The picture
   * stays the same, so the texture isn't marked as outdated.
   */
  readOwnTexture(bitmap: Pixmap | null): void {
    const isFlipped = !this.renderToTexture;
    bitmap?.__storePixels(this.readPixels(bitmap), bitmap._width, bitmap._height, isFlipped);
  }
  /**
   * Starts to copy the pixels of a bitmap's own texture, which must be the render target, to the bitmap's memory.
   * Returns null in WebGL 1, which can only read synchronously.
   */
  fetchPixels(bitmap: Pixmap): PixelFetch | null {
    const { __gl: gl } = this;
    return 'fenceSync' in gl ? new PixelFetch(gl, bitmap) : null;
  }
  /**
   * Reads as many pixels as the bitmap has, from the top left corner of the render target. The back buffer returns its
   * rows from the bottom up, textures from the top down.
   */
  private readPixels(bitmap: Pixmap): Uint8Array {
    const { __gl: gl } = this;
    const pixels = bitmap.__allocPixels();
    const y = this.renderToTexture ? 0 : this.backBufferHeight - bitmap._height;
    gl.readPixels(0, y, bitmap._width, bitmap._height, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
    if (this.hasHiddenAlpha && !this.renderToTexture) for (let i = 3; i < pixels.length; i += 4) pixels[i] = 255;
    return pixels;
  }

  // methods that set blending, write masks, culling, and the depth and stencil tests

  setColorMask(red: boolean, green: boolean, blue: boolean, alpha: boolean): void {
    this.__gl.colorMask(red, green, blue, alpha);
  }
  setCulling(face: WContext3DTriangleFace): void {
    const { __stateCache: state, __gl: gl } = this;
    const { NONE, BACK, FRONT, FRONT_AND_BACK } = WContext3DTriangleFace;
    state.enable(gl.CULL_FACE, face !== NONE);
    // callers treat clockwise triangles as front faces, WebGL counter-clockwise ones
    if (face === BACK) state.cullFace(gl.FRONT);
    else if (face === FRONT) state.cullFace(gl.BACK);
    else if (face === FRONT_AND_BACK) state.cullFace(gl.FRONT_AND_BACK);
    else if (face !== NONE) throw new IllegalOperationError();
  }
  setDepthTest(writeMask: boolean, compareMode: WContext3DCompareMode): void {
    this.__stateCache.depthMask(writeMask);
    this.__stateCache.depthFunction(glValue(this.values.comparisons, compareMode));
  }
  /** Sets what the stencil test does. The triangle face is ignored: both faces share one setting. */
  setStencilActions(
    _triangleFace: WContext3DTriangleFace = WContext3DTriangleFace.FRONT_AND_BACK,
    compareMode: WContext3DCompareMode = WContext3DCompareMode.ALWAYS,
    actionOnBothPass: WContext3DStencilAction = WContext3DStencilAction.KEEP,
    actionOnStencilFail: WContext3DStencilAction = WContext3DStencilAction.KEEP,
    actionOnDepthFail: WContext3DStencilAction = WContext3DStencilAction.KEEP,
  ): void {
    const { __gl: gl } = this;
    const { comparisons, stencilActions: actions } = this.values;
    this.stencilComparison = comparisons[compareMode] ?? gl.EQUAL;
    gl.stencilOp(
      actions[actionOnStencilFail] ?? gl.KEEP,
      actions[actionOnDepthFail] ?? gl.KEEP,
      actions[actionOnBothPass] ?? gl.KEEP,
    );
    gl.stencilFunc(this.stencilComparison, this.stencilRef, this.stencilReadMask);
  }
  setStencilReferenceValue(value: uint, readMask: uint = 255, writeMask: uint = 255): void {
    const { __gl: gl } = this;
    this.stencilRef = value;
    this.stencilReadMask = readMask;
    this.stencilWriteMask = writeMask;
    gl.stencilFunc(this.stencilComparison, value, readMask);
    gl.stencilMask(writeMask);
  }
  setBlendFactors(
    source: WContext3DBlendFactor,
    destination: WContext3DBlendFactor,
    equation: WContext3DBlendEquation = WContext3DBlendEquation.ADD,
  ): void {
    this.setBlendFactorsSeparate(source, destination, equation, null, null, null);
  }
  /**
   * Sets the blend factors for colour and for alpha. If the source or destination factor is null, blending is turned
   * off. If an alpha factor is null or 0, alpha is blended like colour.
   */
  setBlendFactorsSeparate(
    source: WContext3DBlendFactor | null,
    destination: WContext3DBlendFactor | null,
    equation: WContext3DBlendEquation | null,
    sourceAlpha: WContext3DBlendFactor | 0 | null,
    destinationAlpha: WContext3DBlendFactor | 0 | null,
    equationAlpha: WContext3DBlendEquation | 0 | null,
  ): void {
    const { __stateCache: state, __gl: gl } = this;
    const { blendFactors, blendEquations } = this.values;
    const isBlended = source !== null && destination !== null;
    state.enable(gl.BLEND, isBlended);
    if (!isBlended) return;
    const color = glValue(blendEquations, equation);
    state.blendEquation(color, equationAlpha ? glValue(blendEquations, equationAlpha) : color);
    const from = glValue(blendFactors, source);
    const to = glValue(blendFactors, destination);
    if (sourceAlpha && destinationAlpha)
      state.blendFunction(from, to, glValue(blendFactors, sourceAlpha), glValue(blendFactors, destinationAlpha));
    else state.blendFunction(from, to, from, to);
  }

  // methods that set the inputs of the next draw call, and draw

  /**
   * Sets the program for the next draws. This also applies the sampler states that the program defines, so call
   * `setSamplerStateAt` after this method.
   */
  setProgram(program: WProgram3D): void {
    if (!program) throw new IllegalOperationError();
    this.__program = program;
    const states = program.__samplerStates;
    for (let i = 0; i < states.length; i++) this.__samplerStates[i] = states[i] ?? this.__samplerStates[i]!;
  }
  /**
   * Sets the buffer from which an attribute is read. `offset`: the position of the attribute in a vertex, in 32-bit
   * values.
   */
  setVertexBufferAt(
    index: int,
    buffer: WVertexBuffer3D | null,
    offset: int = 0,
    format: WContext3DVertexBufferFormat = WContext3DVertexBufferFormat.FLOAT_4,
  ): void {
    const { BYTES_4, FLOAT_1 } = WContext3DVertexBufferFormat;
    if (!(format >= FLOAT_1 && format <= BYTES_4)) throw new IllegalOperationError();
    if (!this.__stateCache.updateAttribute(index, buffer, offset, format) || !buffer) return;
    const { __gl: gl } = this;
    const isBytes = format === BYTES_4;
    const start = offset * Float32Array.BYTES_PER_ELEMENT;
    const type = isBytes ? gl.UNSIGNED_BYTE : gl.FLOAT;
    gl.vertexAttribPointer(index, isBytes ? 4 : format, type, isBytes, buffer.__stride, start);
  }
  /** Sets how a texture is sampled. `sampler`: the number of the texture unit, 0 to 7. */
  setSamplerStateAt(
    sampler: int,
    wrap: WContext3DWrapMode,
    filter: WContext3DTextureFilter,
    mipFilter: WContext3DMipFilter,
  ): void {
    if (!(sampler >= 0 && sampler < MAX_SAMPLERS)) throw new ASError('sampler out of range');
    this.__samplerStates[sampler] = samplerState(wrap, filter, mipFilter);
  }
  setTextureAt(sampler: int, texture: WTextureBase | null): void {
    this.samplerTextures[sampler] = texture;
    texture?.__update();
  }
  /** Sets constant registers, each of which holds four numbers. `numRegisters`: -1 writes all of `data`. */
  setProgramConstantsFromVector(
    programType: WContext3DProgramType,
    firstRegister: int,
    data: ArrayLike<number>,
    numRegisters: int = -1,
  ): void {
    const constants = programType === WContext3DProgramType.VERTEX ? this.__vertexConstants : this.__fragmentConstants;
    constants.write(firstRegister, data, numRegisters < 0 ? data.length : numRegisters * FLOATS_PER_REGISTER);
  }
  /**
   * Sets constant registers. The bytes are read as little-endian, whatever their `endian` says. If `numRegisters` is
   * -1, all complete registers from the offset on are written.
   */
  setProgramConstantsFromByteArray(
    programType: WContext3DProgramType,
    firstRegister: int,
    numRegisters: int,
    bytes: ByteArray,
    byteOffset: uint,
  ): void {
    const size = Float32Array.BYTES_PER_ELEMENT;
    const start = byteOffset - (byteOffset % size);
    const count = numRegisters < 0 ? Math.trunc((bytes.length - start) / size / FLOATS_PER_REGISTER) : numRegisters;
    const piece = bytes.__peek(start, start + count * size * FLOATS_PER_REGISTER).slice();
    const data = new Float32Array(piece.buffer, 0, Math.trunc(piece.length / size));
    this.setProgramConstantsFromVector(programType, firstRegister, data, count);
  }
  /** Sets four constant registers to the columns of a matrix, or to its rows if `transposed` is true. */
  setProgramConstantsFromMatrix(
    programType: WContext3DProgramType,
    firstRegister: int,
    matrix: { readonly rawData: ArrayLike<number> },
    transposed: boolean = false,
  ): void {
    const { rawData } = matrix;
    if (transposed) for (let i = 0; i < 16; i++) transposedMatrix[i] = rawData[(i & 3) * 4 + (i >> 2)]!;
    this.setProgramConstantsFromVector(programType, firstRegister, transposed ? transposedMatrix : rawData);
  }
  /**
   * Draws triangles. `firstIndex`: the position of the first index in the buffer, in bytes. `numTriangles`: -1 draws
   * all triangles from there on.
   */
  drawTriangles(indexBuffer: WIndexBuffer3D, firstIndex: int = 0, numTriangles: int = -1): void {
    const program = this.__program;
    if (!program?.__flush()) return;
    const { __stateCache: state, __gl: gl, samplerTextures: textures } = this;
    const units = program.__units;
    for (let i = 0; i < units.length; i++) {
      const unit = units[i]!;
      const texture = textures[unit] as WTextureBase | null;
      state.bindTexture(unit, texture);
      if (texture) this.samplers.apply(unit, texture, this.__samplerStates[unit]!);
    }
    state.bindElementBuffer(indexBuffer.__id);
    const count = numTriangles < 0 ? indexBuffer.__numIndices - (firstIndex >> 1) : 3 * numTriangles;
    gl.drawElements(gl.TRIANGLES, count, gl.UNSIGNED_SHORT, firstIndex);
  }
  finish(): void {
    this.__gl.finish();
  }

  // methods that create textures, which are always 8-bit RGBA, buffers and programs

  createTexture(width: int, height: int): WTexture {
    return new WTexture(this, width, height);
  }
  createCubeTexture(size: int): WCubeTexture {
    return new WCubeTexture(this, size);
  }
  createRectangleTexture(width: int, height: int): WRectangleTexture {
    return new WRectangleTexture(this, width, height);
  }
  createVideoTexture(): WVideoTexture {
    return new WVideoTexture(this);
  }
  createVertexBuffer(numVertices: int, data32PerVertex: int, usage?: WContext3DBufferUsage): WVertexBuffer3D {
    return new WVertexBuffer3D(this, numVertices, data32PerVertex, usage);
  }
  createIndexBuffer(numIndices: int, usage?: WContext3DBufferUsage): WIndexBuffer3D {
    return new WIndexBuffer3D(this, numIndices, usage);
  }
  createProgram(): WProgram3D {
    return new WProgram3D(this);
  }

  /**
   * Releases the WebGL context, because browsers allow only a few and drop the oldest. Later calls on this object have
   * no effect.
   */
  dispose(): void {
    this.__canvas.removeEventListener('webglcontextlost', reportLoss);
    this.__gl.getExtension('WEBGL_lose_context')?.loseContext();
  }
  /** Removes a disposed texture from the state of the context. */
  __forgetTexture(texture: WTextureBase): void {
    if (this.renderToTexture === texture) this.setRenderToBackBuffer();
    this.__stateCache.forgetTexture(texture);
    const textures = this.samplerTextures;
    for (let i = 0; i < MAX_SAMPLERS; i++) if (textures[i] === texture) textures[i] = null;
  }
  static {
    define(this, 'flash.__native.renderer3D::WContext3D', { plain: true });
  }
}

function glValue(values: (GLenum | undefined)[], name: int | null): GLenum {
  const value = name === null ? undefined : values[name];
  if (value === undefined) throw new IllegalOperationError();
  return value;
}

const notAvailable = (): ASError => new ASError('WebGL is not available. Please restart your browser.', NO_WEBGL);
/**
 * Reports that WebGL was lost. The error isn't thrown, because pages opened from a file get no details of thrown
 * errors.
 */
const reportLoss = (): void => void hooks.reportError(notAvailable());
