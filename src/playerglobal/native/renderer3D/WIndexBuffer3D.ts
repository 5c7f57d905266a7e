/*
 * Holds indices in a WebGL buffer that exists from construction until `dispose`. Vectors and byte
 * arrays are converted to typed arrays, and one method uploads them all. It binds through the
 * context's state cache, which must know each binding.
 */
import { define, type int, type uint } from '../../../kernel/asc';
import type { ByteArray } from '../../utils/ByteArray';
import { WContext3DBufferUsage } from './enumerations';
import { viewOf } from './viewOf';
import type { WContext3D } from './WContext3D';
import type { GL } from './WContext3DStateCache';

/** A buffer of 16-bit indices. Each upload replaces the whole content, even if it has another size. */
export class WIndexBuffer3D {
  readonly __id: WebGLBuffer;
  readonly __gl: GL;
  readonly __usage: GLenum;
  constructor(
    private readonly context: WContext3D,
    readonly __numIndices: int,
    usage: WContext3DBufferUsage = WContext3DBufferUsage.STATIC_DRAW,
  ) {
    const gl = context.__gl;
    this.__gl = gl;
    this.__id = gl.createBuffer() as WebGLBuffer;
    this.__usage = usage === WContext3DBufferUsage.DYNAMIC_DRAW ? gl.DYNAMIC_DRAW : gl.STATIC_DRAW;
  }
  uploadFromTypedArray(data: Uint16Array | Uint8Array | null): void {
    if (!data) return;
    this.context.__stateCache.bindElementBuffer(this.__id);
    this.__gl.bufferData(this.__gl.ELEMENT_ARRAY_BUFFER, data, this.__usage);
  }
  uploadFromVector(values: ArrayLike<number> | null, start: int, count: int): void {
    if (!values) return;
    const data = new Uint16Array(count);
    // Stored modulo 65536, so 65537 becomes 1. An element past the end of `values` becomes 0.
    for (let i = 0; i < count; i++) data[i] = values[start + i]!;
    this.uploadFromTypedArray(data);
  }
  uploadFromByteArray(bytes: ByteArray | null, byteOffset: uint, start: int, count: int): void {
    if (!bytes) return;
    const size = Uint16Array.BYTES_PER_ELEMENT;
    // `byteOffset` counts bytes, but `start` and `count` count indices: 4, 3 and 6 select 12 bytes
    // from byte 10.
    this.uploadFromTypedArray(viewOf(bytes, byteOffset + size * start, size * count, size));
  }
  dispose(): void {
    // WebGL unbinds a deleted buffer, so the cache must drop it too, or its copy would no longer
    // match the real binding.
    this.context.__stateCache.forgetBuffer(this.__id);
    this.__gl.deleteBuffer(this.__id);
  }
  static {
    define(this, 'flash.__native.renderer3D.buffers::WIndexBuffer3D', { plain: true });
  }
}
