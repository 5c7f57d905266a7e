// Vertex buffers, index buffers and programs of a 3D context. Each class is the public interface of an internal one.

import { define, int, strict } from '../../kernel/asc';
import type { WIndexBuffer3D } from '../native/renderer3D/WIndexBuffer3D';
import type { WProgram3D } from '../native/renderer3D/WProgram3D';
import type { WVertexBuffer3D } from '../native/renderer3D/WVertexBuffer3D';
import { ByteArray } from '../utils/ByteArray';
import { Vector$Number, Vector$uint } from '../vec/Vector';

export class IndexBuffer3D {
  /**
   * The wrapper holds nothing but this reference, so the uploaded data and its lifetime belong
   * entirely to the internal buffer.
   */
  constructor(readonly __native: WIndexBuffer3D) {}
  uploadFromVector(data: Vector$uint, startOffset: int, count: int): void {
    // Arguments are evaluated from left to right: `data` goes through `strict` first, then the
    // numbers are converted, and the internal buffer is called last. An error in a conversion
    // therefore leaves the buffer untouched.
    this.__native.uploadFromVector(strict(data, Vector$uint), int(startOffset), int(count));
  }
  uploadFromByteArray(data: ByteArray, byteArrayOffset: int, startOffset: int, count: int): void {
    this.__native.uploadFromByteArray(strict(data, ByteArray), int(byteArrayOffset), int(startOffset), int(count));
  }
  dispose(): void {
    this.__native.dispose();
  }
  static {
    // Runs when the class is evaluated, so importing the module is enough to register the class
    // under its qualified name.
    define(this, 'flash.display3D::IndexBuffer3D');
  }
}

export class VertexBuffer3D {
  constructor(readonly __native: WVertexBuffer3D) {}
  uploadFromVector(data: Vector$Number, startVertex: int, numVertices: int): void {
    this.__native.uploadFromVector(strict(data, Vector$Number), int(startVertex), int(numVertices));
  }
  uploadFromByteArray(data: ByteArray, byteArrayOffset: int, startVertex: int, numVertices: int): void {
    // The offset into `data` comes first, followed by the range in the buffer, which is counted in
    // vertices here.
    this.__native.uploadFromByteArray(
      strict(data, ByteArray),
      int(byteArrayOffset),
      int(startVertex),
      int(numVertices),
    );
  }
  dispose(): void {
    this.__native.dispose();
  }
  static {
    define(this, 'flash.display3D::VertexBuffer3D');
  }
}

export class Program3D {
  constructor(readonly __native: WProgram3D) {}
  /** Both arguments can contain shader bytecode or GLSL source code. */
  upload(vertexProgram: ByteArray, fragmentProgram: ByteArray): void {
    // Both programs pass through `strict` before the upload, so a failure in the second can't
    // leave the first one uploaded alone. The `!` below has no effect at runtime and doesn't check
    // for null.
    const [vertex, fragment] = [strict(vertexProgram, ByteArray), strict(fragmentProgram, ByteArray)];
    this.__native.uploadFromAGAL(vertex!, fragment!);
  }
  dispose(): void {
    this.__native.dispose();
  }
  static {
    define(this, 'flash.display3D::Program3D');
  }
}
