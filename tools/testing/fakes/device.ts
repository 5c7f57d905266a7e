// A GPU device that draws nothing, for tests in Node. It counts draw calls and triangles, and stores the shader
// constants.
import type { Rectangle } from '../../../src/playerglobal/geom/Rectangle';
import type { WContext3D } from '../../../src/playerglobal/native/renderer3D/WContext3D';
import { WTextureCache } from '../../../src/playerglobal/native/renderer3D/WTextureCache';

/**
 * Takes the calls of a renderer without a GPU and keeps just enough to check them. The device
 * hands out textures that count their uploads, buffers that remember a length, and programs
 * without content. It holds the state that was set last, and a draw call combines the current
 * program with the length of the index buffer to update the counters. Nothing here resets the
 * counters, so tests that compare frames must do so or take differences.
 */
export class NullTexture {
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
class NullBuffer {
  length = 0;
  uploadFromTypedArray(data: ArrayLike<number>): void {
    // Only the number of elements is kept, because drawTriangles derives the number of triangles
    // from it.
    this.length = data.length;
  }
  fragmentUploadFromTypedArray(): void {}
  dispose(): void {}
}
class NullProgram {
  uploadFromGLSL(): void {}
  dispose(): void {}
}

export class NullDevice {
  readonly maxTextureWidth = 4096;
  readonly maxTextureHeight = 4096;
  backBufferWidth = 0;
  backBufferHeight = 0;
  triangles = 0;
  draws = 0;
  /**
   * Null means the back buffer.
   */
  target: NullTexture | null = null;
  scissor: Rectangle | null = null;
  blend: (number | null)[] = [];
  program: NullProgram | null = null;
  /** The shader constants by the first register, such as "vc4" or "fc0". */
  readonly constants = new Map<string, number[]>();
  readonly __textureCache = new WTextureCache();
  constructor(readonly version: 1 | 2 = 2) {}
  /** This object, typed as the real device. */
  get asDevice(): WContext3D {
    // The cast hides members that this class lacks: calling one fails at run time, not in the type
    // check.
    return this as unknown as WContext3D;
  }
  configureBackBuffer(width: number, height: number): void {
    this.backBufferWidth = width;
    this.backBufferHeight = height;
  }
  setRenderToBackBuffer(): void {
    // A change of target drops the scissor rectangle, so callers must set the rectangle after the
    // target.
    this.target = this.scissor = null;
  }
  setRenderToTexture(texture: NullTexture): void {
    this.target = texture;
    this.scissor = null;
  }
  setScissorRectangle(rectangle: Rectangle | null): void {
    // The rectangle is kept by reference, so later changes to it are visible here.
    this.scissor = rectangle;
  }
  clear(): void {}
  setCulling(): void {}
  setBlendFactorsSeparate(...factors: (number | null)[]): void {
    this.blend = factors;
  }
  setProgram(program: NullProgram): void {
    this.program = program;
  }
  setVertexBufferAt(): void {}
  setSamplerStateAt(): void {}
  setTextureAt(): void {}
  setProgramConstantsFromVector(type: number, register: number, data: ArrayLike<number>): void {
    // The values are copied, so callers may reuse their array. Eight numbers set from register 4
    // stay together under "vc4", with no entry for "vc5".
    this.constants.set(`${type === 1 ? 'vc' : 'fc'}${register}`, Array.from(data));
  }
  setProgramConstantsFromMatrix(type: number, register: number, matrix: { readonly rawData: ArrayLike<number> }): void {
    this.setProgramConstantsFromVector(type, register, matrix.rawData);
  }
  drawTriangles(buffer: NullBuffer, firstIndex = 0, numTriangles = -1): void {
    // A draw without a program leaves both counters as they are.
    if (!this.program) return;
    this.draws++;
    // A negative count means the rest of the buffer: 12 indices from index 0 give 12 / 3 = 4
    // triangles.
    this.triangles += numTriangles < 0 ? (buffer.length - firstIndex / 2) / 3 : numTriangles;
  }
  drawToBitmapData(): void {}
  readOwnTexture(): void {}
  finish(): void {}
  createTexture(width: number, height: number): NullTexture {
    return new NullTexture(width, height);
  }
  createVertexBuffer(): NullBuffer {
    return new NullBuffer();
  }
  createIndexBuffer(_numIndices: number): NullBuffer {
    return new NullBuffer();
  }
  createProgram(): NullProgram {
    return new NullProgram();
  }
}
