import { define, int, strict, toNumber, uint } from '../../kernel/asc';
import { BitmapData } from '../display/BitmapData';
import { EventDispatcher } from '../events/EventDispatcher';
import { Matrix3D } from '../geom/Matrix3D';
import { Rectangle } from '../geom/Rectangle';
import { WContext3DClearMask } from '../native/renderer3D/enumerations';
import { WContext3D } from '../native/renderer3D/WContext3D';
import { ByteArray } from '../utils/ByteArray';
import { Vector$Number } from '../vec/Vector';
import { IndexBuffer3D, Program3D, VertexBuffer3D } from './buffers';
import {
  Context3DBlendEquation,
  Context3DBlendFactor,
  Context3DBufferUsage,
  Context3DCompareMode,
  Context3DMipFilter,
  Context3DProfile,
  Context3DProgramType,
  Context3DStencilAction,
  Context3DTextureFilter,
  Context3DTriangleFace,
  Context3DVertexBufferFormat,
  Context3DWrapMode,
} from './enumerations';
import { CubeTexture, RectangleTexture, Texture, TextureBase, VideoTexture } from './textures';

/** Returns the internal object of a texture, buffer or program. Throws an error if `resource` is null. */
const nativeOf = <T>(resource: { readonly __native: T } | null): T => resource!.__native;

/** Draws 3D graphics on a canvas. This is the public interface of `WContext3D`, which calls WebGL. */
export class Context3D extends EventDispatcher {
  static get supportsVideoTexture(): boolean {
    return true;
  }
  readonly __wctx3D: WContext3D;
  totalGPUMemory: int = 0;
  constructor(
    canvas: HTMLCanvasElement,
    attributes: WebGLContextAttributes = {},
    owner: { __updateTransform(): void } | null = null,
  ) {
    super();
    this.__wctx3D = WContext3D.createContext(canvas, attributes, owner);
  }

  get enableErrorChecking(): boolean {
    return this.__wctx3D.enableErrorChecking;
  }
  set enableErrorChecking(value: boolean) {
    this.__wctx3D.enableErrorChecking = Boolean(value);
  }
  get profile(): string {
    return Context3DProfile.BASELINE;
  }
  get driverInfo(): string {
    return this.__wctx3D.driverInfo;
  }
  get maxBackBufferWidth(): int {
    return this.__wctx3D.maxBackBufferWidth;
  }
  get maxBackBufferHeight(): int {
    return this.__wctx3D.maxBackBufferHeight;
  }
  get maxTextureWidth(): int {
    return this.__wctx3D.maxTextureWidth;
  }
  get maxTextureHeight(): int {
    return this.__wctx3D.maxTextureHeight;
  }
  get backBufferWidth(): int {
    return this.__wctx3D.backBufferWidth;
  }
  get backBufferHeight(): int {
    return this.__wctx3D.backBufferHeight;
  }
  /** The width of the texture that is the render target, or 0 if the canvas is the render target. */
  get renderBufferWidth(): int {
    return this.__wctx3D.getRenderToTexture()?.__width ?? 0;
  }
  get renderBufferHeight(): int {
    return this.__wctx3D.getRenderToTexture()?.__height ?? 0;
  }
  /** Does nothing, so the context can still be used. `Stage3D` releases it when another context is requested. */
  dispose(_recreate = true): void {}

  // methods that select, clear and read the render target

  /** `_antiAlias` is ignored, because anti-aliasing can't be changed after the context was created. */
  configureBackBuffer(
    width: int,
    height: int,
    _antiAlias: int,
    enableDepthAndStencil = true,
    _wantsBestResolution = false,
  ): void {
    this.__wctx3D.configureBackBuffer(int(width), int(height), Boolean(enableDepthAndStencil));
  }
  setRenderToBackBuffer(): void {
    this.__wctx3D.setRenderToBackBuffer();
  }
  setRenderToTexture(
    texture: TextureBase,
    enableDepthAndStencil = false,
    _antiAlias: int = 0,
    _surfaceSelector: int = 0,
    _colorOutputIndex: int = 0,
  ): void {
    this.__wctx3D.setRenderToTexture(nativeOf(strict(texture, TextureBase)), Boolean(enableDepthAndStencil));
  }
  setScissorRectangle(rectangle: Rectangle | null): void {
    this.__wctx3D.setScissorRectangle(strict(rectangle, Rectangle) ?? null);
  }
  /**
   * Clears the whole render target, even outside of the scissor rectangle. `mask` selects the buffers to clear (colour,
   * depth, stencil), as a combination of `Context3DClearMask` flags.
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
    const [r, g, b, a, d] = [red, green, blue, alpha, depth].map(toNumber);
    this.__wctx3D.clearAll(r, g, b, a, d, uint(stencil), uint(mask));
  }
  drawToBitmapData(destination: BitmapData | null): void {
    this.__wctx3D.drawToBitmapData(strict(destination, BitmapData));
  }
  /** Ends the frame, and makes the canvas the render target again if it was a texture. */
  present(): void {
    this.__wctx3D.setRenderToBackBuffer();
  }
  __finish(): void {
    this.__wctx3D.finish();
  }

  // methods that set blending, write masks, culling, and the depth and stencil tests

  setBlendFactors(
    sourceFactor: string,
    destinationFactor: string,
    blendEquation: string = Context3DBlendEquation.ADD,
  ): void {
    this.__wctx3D.setBlendFactors(
      Context3DBlendFactor.toNative(sourceFactor),
      Context3DBlendFactor.toNative(destinationFactor),
      Context3DBlendEquation.toNative(blendEquation),
    );
  }
  setBlendFactorsSeparate(
    sourceFactor: string,
    destinationFactor: string,
    blendEquation: string,
    sourceFactorAlpha: string,
    destinationFactorAlpha: string,
    blendEquationAlpha: string,
  ): void {
    this.__wctx3D.setBlendFactorsSeparate(
      Context3DBlendFactor.toNative(sourceFactor),
      Context3DBlendFactor.toNative(destinationFactor),
      Context3DBlendEquation.toNative(blendEquation),
      Context3DBlendFactor.toNative(sourceFactorAlpha),
      Context3DBlendFactor.toNative(destinationFactorAlpha),
      Context3DBlendEquation.toNative(blendEquationAlpha),
    );
  }
  setColorMask(red: boolean, green: boolean, blue: boolean, alpha: boolean): void {
    this.__wctx3D.setColorMask(Boolean(red), Boolean(green), Boolean(blue), Boolean(alpha));
  }
  setDepthTest(depthMask: boolean, passCompareMode: string): void {
    this.__wctx3D.setDepthTest(Boolean(depthMask), Context3DCompareMode.toNative(passCompareMode));
  }
  setCulling(triangleFaceToCull: string): void {
    this.__wctx3D.setCulling(Context3DTriangleFace.toNative(triangleFaceToCull));
  }
  setStencilActions(
    triangleFace: string = Context3DTriangleFace.FRONT_AND_BACK,
    compareMode: string = Context3DCompareMode.ALWAYS,
    actionOnBothPass: string = Context3DStencilAction.KEEP,
    actionOnDepthFail: string = Context3DStencilAction.KEEP,
    actionOnDepthPassStencilFail: string = Context3DStencilAction.KEEP,
  ): void {
    const { toNative } = Context3DStencilAction;
    const bothPass = toNative(actionOnBothPass);
    const depthFail = toNative(actionOnDepthFail);
    const stencilFail = toNative(actionOnDepthPassStencilFail);
    this.__wctx3D.setStencilActions(
      Context3DTriangleFace.toNative(triangleFace),
      Context3DCompareMode.toNative(compareMode),
      bothPass,
      stencilFail,
      depthFail,
    );
  }
  setStencilReferenceValue(referenceValue: uint, readMask: uint = 255, writeMask: uint = 255): void {
    this.__wctx3D.setStencilReferenceValue(uint(referenceValue), uint(readMask), uint(writeMask));
  }

  // methods that set the inputs of the next draw call, and draw

  setProgram(program: Program3D): void {
    this.__wctx3D.setProgram(nativeOf(strict(program, Program3D)));
  }
  /** `numRegisters`: the number of registers to write, each with four numbers. -1: as many as `data` can fill. */
  setProgramConstantsFromVector(
    programType: string,
    firstRegister: int,
    data: Vector$Number,
    numRegisters: int = -1,
  ): void {
    const type = Context3DProgramType.toNative(programType);
    const values = strict(data, Vector$Number) as Vector$Number;
    const count = int(numRegisters) < 0 ? values.length >> 2 : int(numRegisters);
    this.__wctx3D.setProgramConstantsFromVector(type, int(firstRegister), values, count);
  }
  setProgramConstantsFromMatrix(
    programType: string,
    firstRegister: int,
    matrix: Matrix3D,
    transposedMatrix = false,
  ): void {
    this.__wctx3D.setProgramConstantsFromMatrix(
      Context3DProgramType.toNative(programType),
      int(firstRegister),
      strict(matrix, Matrix3D)!,
      Boolean(transposedMatrix),
    );
  }
  setProgramConstantsFromByteArray(
    programType: string,
    firstRegister: int,
    numRegisters: int,
    data: ByteArray,
    byteArrayOffset: uint,
  ): void {
    this.__wctx3D.setProgramConstantsFromByteArray(
      Context3DProgramType.toNative(programType),
      int(firstRegister),
      int(numRegisters),
      strict(data, ByteArray)!,
      uint(byteArrayOffset),
    );
  }
  /** `bufferOffset`: where the data for this attribute begins within a vertex, in units of 4 bytes. */
  setVertexBufferAt(
    index: int,
    buffer: VertexBuffer3D | null,
    bufferOffset: int = 0,
    format: string = Context3DVertexBufferFormat.FLOAT_4,
  ): void {
    const native = strict(buffer, VertexBuffer3D)?.__native ?? null;
    this.__wctx3D.setVertexBufferAt(
      int(index),
      native,
      int(bufferOffset),
      Context3DVertexBufferFormat.toNative(format),
    );
  }
  setTextureAt(sampler: int, texture: TextureBase | null): void {
    this.__wctx3D.setTextureAt(int(sampler), strict(texture, TextureBase)?.__native ?? null);
  }
  setSamplerStateAt(sampler: int, wrap: string, filter: string, mipfilter: string): void {
    this.__wctx3D.setSamplerStateAt(
      int(sampler),
      Context3DWrapMode.toNative(wrap),
      Context3DTextureFilter.toNative(filter),
      Context3DMipFilter.toNative(mipfilter),
    );
  }
  /** `numTriangles`: -1 draws all triangles from `firstIndex` on. */
  drawTriangles(indexBuffer: IndexBuffer3D, firstIndex: int = 0, numTriangles: int = -1): void {
    const start = int(firstIndex) * Uint16Array.BYTES_PER_ELEMENT;
    this.__wctx3D.drawTriangles(nativeOf(strict(indexBuffer, IndexBuffer3D)), start, int(numTriangles));
  }

  // methods that create buffers, programs and textures

  createVertexBuffer(
    numVertices: int,
    data32PerVertex: int,
    bufferUsage: string = Context3DBufferUsage.STATIC_DRAW,
  ): VertexBuffer3D {
    const usage = Context3DBufferUsage.toNative(bufferUsage);
    return new VertexBuffer3D(this.__wctx3D.createVertexBuffer(int(numVertices), int(data32PerVertex), usage));
  }
  createIndexBuffer(numIndices: int, bufferUsage: string = Context3DBufferUsage.STATIC_DRAW): IndexBuffer3D {
    const usage = Context3DBufferUsage.toNative(bufferUsage);
    return new IndexBuffer3D(this.__wctx3D.createIndexBuffer(int(numIndices), usage));
  }
  createProgram(): Program3D {
    return new Program3D(this.__wctx3D.createProgram());
  }

  // All textures are 8-bit RGBA, whatever format is requested. The last parameters have no effect.
  createTexture(
    width: int,
    height: int,
    _format: string,
    _optimizeForRenderToTexture: boolean,
    _streamingLevels: int = 0,
  ): Texture {
    return new Texture(this.__wctx3D.createTexture(int(width), int(height)));
  }
  createCubeTexture(
    size: int,
    _format: string,
    _optimizeForRenderToTexture: boolean,
    _streamingLevels: int = 0,
  ): CubeTexture {
    return new CubeTexture(this.__wctx3D.createCubeTexture(int(size)));
  }
  createRectangleTexture(
    width: int,
    height: int,
    _format: string,
    _optimizeForRenderToTexture: boolean,
  ): RectangleTexture {
    return new RectangleTexture(this.__wctx3D.createRectangleTexture(int(width), int(height)));
  }
  createVideoTexture(): VideoTexture {
    return new VideoTexture(this.__wctx3D.createVideoTexture());
  }
  static {
    define(this, 'flash.display3D::Context3D');
  }
}
