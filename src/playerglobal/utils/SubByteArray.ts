import { ASError, ASRangeError, define, int, type uint } from '../../kernel/asc';
import { ByteArray, type Bytes } from './ByteArray';

/**
 * A buffer that gives access to a part of another buffer, its parent: the bytes from `start` to `end` (exclusive). It
 * has its own position but the parent's byte order, and can't grow. Exactly at its end, reading returns 0, false or
 * null instead of throwing an error, and writing has no effect. If `parent` is null, it is an ordinary buffer.
 */
export class SubByteArray extends ByteArray {
  _array: ByteArray | null;
  /**
   * The memory that `__view` accesses. If the parent has grown since, its bytes are in new memory (see
   * `__followParent`).
   */
  __viewed: Bytes | null = null;
  constructor(parent: ByteArray | null = null, start: uint = 0, end: uint = 0) {
    super();
    this._array = parent;
    if (!parent) return;
    this.__storage = parent.__storage;
    this.__storage.isShared = true;
    this.__start = parent.__start + start;
    this._length = end - start;
    this._fixed = true;
  }
  /** The index of the first shared byte in the parent. */
  get _start(): uint {
    return this._array ? this.__start - this._array.__start : 0;
  }
  /** The index behind the last shared byte in the parent. */
  get _end(): uint {
    return this._array ? this._start + this._length : 0;
  }

  override get position(): uint {
    return this._position;
  }
  /**
   * If there is a parent, a negative position is stored as the highest integer, so that the next read or write throws
   * an error.
   */
  override set position(value: uint) {
    const at = int(value);
    this._position = at < 0 && this._array ? int.MAX_VALUE : at;
  }
  override get endian(): string {
    return this._endian;
  }
  override set endian(value: string) {
    if (this._array) this._endian = value;
    else super.endian = value;
  }
  override __pastEnd(): void {
    if (!this._array || this._position !== this._length) super.__pastEnd();
  }
  override __beforeRead(count: int): int | undefined {
    if (this._array) this.__followParent();
    return super.__beforeRead(count);
  }
  override __beforeWrite(count: int): int | undefined {
    if (!this._array) return super.__beforeWrite(count);
    this.__followParent();
    const at = this._position;
    if (at === this._length) return undefined;
    if (at + count > this._length) outOfBounds();
    this._position = at + count;
    return at;
  }
  /** Creates `__view` again if the parent has allocated new memory. */
  __followParent(): void {
    const { bytes } = this.__storage;
    if (bytes === this.__viewed) return;
    this.__viewed = bytes;
    this.__view = new DataView(bytes.buffer, bytes.byteOffset + this.__start, this._length);
  }
  override readMultiByte(count: uint, codePage: string): string {
    if (this._array && this._position === this._length) return null as unknown as string;
    return super.readMultiByte(count, codePage);
  }
  override __setLength(length: int): boolean {
    if (!this._array) return super.__setLength(length);
    if (length < 0 || length > this._length) outOfBounds();
    this._length = length;
    if (this._position > length) this._position = length;
    return false;
  }
  override __fixed(flag: boolean): this {
    return this._array ? this : super.__fixed(flag);
  }
  override clear(): void {
    if (this._array) {
      this.__bytes.fill(0);
      this._position = 0;
    } else super.clear();
  }

  override readObject(): unknown {
    this.__needOwnBytes();
    return super.readObject();
  }
  override writeObject(value: unknown): void {
    this.__needOwnBytes();
    super.writeObject(value);
  }
  override __fromArrayBuffer(block: ArrayBuffer | Uint8Array, copy?: boolean): this {
    this.__needOwnBytes();
    return super.__fromArrayBuffer(block, copy);
  }
  override __compress(algorithm: string): void {
    this.__needOwnBytes();
    super.__compress(algorithm);
  }
  override __uncompress(algorithm: string, expectedSize?: uint): void {
    this.__needOwnBytes();
    super.__uncompress(algorithm, expectedSize);
  }
  /** Throws an error if this buffer has a parent. */
  __needOwnBytes(): void {
    if (this._array) throw new ASError('Not supported');
  }

  static {
    define(this, 'flash.__native.utils::SubByteArray', { plain: true });
  }
}

function outOfBounds(): never {
  throw new ASRangeError();
}
