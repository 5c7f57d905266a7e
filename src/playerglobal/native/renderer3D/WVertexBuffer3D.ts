import { define, type int, type uint } from '../../../kernel/asc';
import type { ByteArray } from '../../utils/ByteArray';
import { WContext3DBufferUsage } from './enumerations';
import { viewOf } from './viewOf';
import type { WContext3D } from './WContext3D';
import type { GL } from './WContext3DStateCache';

/**
 * A buffer of vertices, which consist of 32-bit floats. Each upload replaces the whole content, even if it has another
 * size. Only `fragmentUploadFromTypedArray` replaces a part.
 */
export class WVertexBuffer3D {
  /** Bytes from one vertex to the next. */
  readonly __stride: int;
  readonly __id: WebGLBuffer;
  readonly __gl: GL;
  readonly __usage: GLenum;
  constructor(
    private readonly context: WContext3D,
    readonly __numVertices: int,
    readonly __vertexSize: int,
    usage: WContext3DBufferUsage = WContext3DBufferUsage.STATIC_DRAW,
  ) {
    const gl = context.__gl;
    this.__gl = gl;
    this.__stride = Float32Array.BYTES_PER_ELEMENT * __vertexSize;
    this.__id = gl.createBuffer() as WebGLBuffer;
    this.__usage = usage === WContext3DBufferUsage.DYNAMIC_DRAW ? gl.DYNAMIC_DRAW : gl.STATIC_DRAW;
  }
  uploadFromTypedArray(data: Float32Array | Uint8Array | null): void {
    if (!data) return;
    this.context.__stateCache.bindArrayBuffer(this.__id);
    this.__gl.bufferData(this.__gl.ARRAY_BUFFER, data, this.__usage);
  }
  /** Replaces the content by `numVertices` vertices of `values`, from the vertex `startVertex` on. */
  uploadFromVector(values: ArrayLike<number> | null, startVertex: int, numVertices: int): void {
    if (!values) return;
    const data = new Float32Array(numVertices * this.__vertexSize);
    const start = startVertex * this.__vertexSize;
    for (let i = 0; i < data.length; i++) data[i] = values[start + i]!;
    this.uploadFromTypedArray(data);
  }
  /** Like `uploadFromVector`, but for bytes. They are read as little-endian, whatever `bytes.endian` says. */
  uploadFromByteArray(bytes: ByteArray | null, byteOffset: uint, startVertex: int, numVertices: int): void {
    if (!bytes) return;
    const start = byteOffset + startVertex * this.__stride;
    this.uploadFromTypedArray(viewOf(bytes, start, numVertices * this.__stride, Float32Array.BYTES_PER_ELEMENT));
  }
  /**
   * Replaces a part of the uploaded data. `byteOffset`: the position of this part in the buffer. `sourceOffset` and
   * `length` select the elements of `data` that are used.
   */
  fragmentUploadFromTypedArray(byteOffset: uint, data: Float32Array | null, sourceOffset: uint, length: uint): void {
    if (!data) return;
    this.context.__stateCache.bindArrayBuffer(this.__id);
    this.__gl.bufferSubData(this.__gl.ARRAY_BUFFER, byteOffset, data.subarray(sourceOffset, sourceOffset + length));
  }
  dispose(): void {
    this.context.__stateCache.forgetVertexBuffer(this);
    this.__gl.deleteBuffer(this.__id);
  }
  static {
    define(this, 'flash.__native.renderer3D.buffers::WVertexBuffer3D', { plain: true });
  }
}
