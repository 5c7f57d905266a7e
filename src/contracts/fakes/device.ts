// A device without a GPU: it counts what would be drawn and keeps the constants.
import type { BitmapData } from '../bitmap';
import type * as D from '../device';
import type { Rectangle } from '../geometry';

export class NullTexture implements D.WTexture {
  __transparent = true;
  __parent: BitmapData | null = null;
  /**
   * Goes up by one for each upload, whichever of the three ways it comes; the data itself is
   * dropped.
   */
  uploads = 0;
  constructor(
    readonly __width: number,
    readonly __height: number,
  ) {}
  init(): void {}
  uploadFromElement(): void {
    this.uploads++;
  }
  fragmentUploadFromTypedArray(): void {
    this.uploads++;
  }
  fragmentUploadFromCPPMemory(): void {
    this.uploads++;
  }
  dispose(): void {}
}
/**
 * Serves as vertex and index buffer alike. It keeps the number of elements, not bytes, because
 * drawTriangles works out its count from that.
 */
class NullBuffer implements D.WVertexBuffer3D, D.WIndexBuffer3D {
  length = 0;
  uploadFromTypedArray(data: ArrayLike<number>): void {
    this.length = data.length;
  }
  fragmentUploadFromTypedArray(): void {}
  dispose(): void {}
}
class NullProgram implements D.WProgram3D {
  uploadFromGLSL(): void {}
  dispose(): void {}
}

export class NullDevice implements D.WContext3D {
  readonly maxTextureWidth = 4096;
  readonly maxTextureHeight = 4096;
  backBufferWidth = 0;
  backBufferHeight = 0;
  triangles = 0;
  draws = 0;
  /**
   * Null stands for the back buffer.
   */
  target: D.WTexture | null = null;
  scissor: Rectangle | null = null;
  blend: (number | null)[] = [];
  program: D.WProgram3D | null = null;
  readonly constants = new Map<string, number[]>(); // "vc4" …
  private readonly idle: D.WTexture[] = [];
  constructor(readonly version: 1 | 2 = 2) {}
  configureBackBuffer(width: number, height: number): void {
    this.backBufferWidth = width;
    this.backBufferHeight = height;
  }
  setRenderToBackBuffer(): void {
    // A change of target drops the scissor, here and in setRenderToTexture, so a scissor has to be
    // set after the target.
    this.target = this.scissor = null;
  }
  setRenderToTexture(texture: D.WTexture): void {
    this.target = texture;
    this.scissor = null;
  }
  setScissorRectangle(rectangle: Rectangle | null): void {
    this.scissor = rectangle;
  }
  clear(): void {}
  setCulling(): void {}
  setBlendFactorsSeparate(...factors: (number | null)[]): void {
    this.blend = factors;
  }
  setProgram(program: D.WProgram3D): void {
    this.program = program;
  }
  setVertexBufferAt(): void {}
  setSamplerStateAt(): void {}
  setTextureAt(): void {}
  setProgramConstantsFromVector(type: number, register: number, data: ArrayLike<number>): void {
    // Type 1 gives the prefix "vc", any other type "fc", so a fragment constant at register 6 is
    // "fc6". Data that spans several registers stays whole under the first. Array.from copies it,
    // so the caller may reuse its array.
    this.constants.set(`${type === 1 ? 'vc' : 'fc'}${register}`, Array.from(data));
  }
  setProgramConstantsFromFloat32Array(type: number, register: number, data: Float32Array): void {
    this.setProgramConstantsFromVector(type, register, data);
  }
  setProgramConstantsFromMatrix(type: number, register: number, matrix: { readonly rawData: ArrayLike<number> }): void {
    this.setProgramConstantsFromVector(type, register, matrix.rawData);
  }
  drawTriangles(buffer: D.WIndexBuffer3D, firstIndex = 0, numTriangles = -1): void {
    // A draw without a program changes neither counter.
    if (!this.program) return;
    this.draws++;
    // A negative count means all triangles up to the end of the buffer. firstIndex is in bytes,
    // two for each index: with 12 indices and an offset of 12, (12 - 6) / 3 = 2 triangles. The
    // cast needs a buffer made by this device, since others may have no length.
    this.triangles += numTriangles < 0 ? ((buffer as NullBuffer).length - firstIndex / 2) / 3 : numTriangles;
  }
  drawToBitmapData(): void {}
  drawToBitmapDataPostProcessing(): void {}
  present(): void {}
  finish(): void {}
  setFrameNumber(): void {}
  setFrameRate(): void {}
  createTexture(width: number, height: number): D.WTexture {
    return new NullTexture(width, height);
  }
  popTextureFromCache(width: number, height: number): D.WTexture | null {
    // Only an exact size matches; a larger idle texture is not used. Among equals the one waiting
    // longest goes first.
    const i = this.idle.findIndex((t) => t.__width === width && t.__height === height);
    // The texture leaves the list as it is handed out, so one push serves one taker. Null tells
    // the caller to create a texture.
    return i < 0 ? null : (this.idle.splice(i, 1)[0] ?? null);
  }
  pushTextureToCache(texture: D.WTexture): boolean {
    // push returns the new length, which is at least 1, so the answer is always true and the list
    // has no limit.
    return this.idle.push(texture) > 0;
  }
  createVertexBuffer(): D.WVertexBuffer3D {
    return new NullBuffer();
  }
  createIndexBuffer(_numIndices: number): D.WIndexBuffer3D {
    return new NullBuffer();
  }
  createProgram(): D.WProgram3D {
    return new NullProgram();
  }
}
