import { ArgumentError, ASRangeError, as, define, int, strict, toNumber, uint } from '../../kernel/asc';
import { EOFError, IOError } from '../errors/errors';
import { ASM } from '../native/codec/ASM';
import { ASMMemOwner } from '../native/codec/ASMMemOwner';
import { ModuleCPP, type Packed } from '../native/codec/ModuleCPP';
import { hooks } from '../native/hooks';
import { decodeText, encodeText } from '../native/utils/codePages';
import { ObjectPool } from '../native/utils/ObjectPool';
import { CompressionAlgorithm } from './CompressionAlgorithm';
import { Endian } from './Endian';
import { IDataInput } from './IDataInput';
import { IDataOutput } from './IDataOutput';

export type Bytes = Uint8Array<ArrayBuffer>;

const NO_BYTES = new Uint8Array(0);
const NO_VIEW = new DataView(NO_BYTES.buffer);

/** The memory and byte order of a buffer. A `SubByteArray` shares this object with its parent. */
class Storage {
  /** Replaced by a larger array when the buffer grows. */
  bytes: Bytes = NO_BYTES;
  capacity = 0;
  littleEndian = false;
  /** True if there may be other references to `bytes`, so that the memory must not be reused. */
  isShared = true;
}

const endOfFile = () => new EOFError('End of file was encountered.');

interface Packing {
  pack: (address: uint, size: uint) => Packed;
  unpack: (address: uint, size: uint, expectedSize: uint) => Packed;
  /** How many free bytes the codec module needs before and behind the compressed data, in order to unpack it. */
  room?: [before: uint, behind: uint];
}
const packing: Partial<Record<string, Packing>> = {
  [CompressionAlgorithm.ZLIB]: { pack: ModuleCPP.compressZLIB, unpack: ModuleCPP.decompressZLIB },
  [CompressionAlgorithm.DEFLATE]: {
    pack: ModuleCPP.compressDeflate,
    unpack: ModuleCPP.decompressInflate,
    room: [2, 4],
  },
  [CompressionAlgorithm.LZMA]: { pack: ModuleCPP.compressLZMA, unpack: ModuleCPP.decompressLZMA },
};

const hasByteOrderMark = (bytes: Bytes, at: int): boolean =>
  bytes[at] === 0xef && bytes[at + 1] === 0xbb && bytes[at + 2] === 0xbf;

/**
 * A buffer of bytes that grows automatically. Data is read and written at `position`. Reading beyond the end throws an
 * `EOFError`. The engine can access the bytes directly by `__bytes`.
 */
export class ByteArray implements IDataInput, IDataOutput {
  static readonly DEFAULT_ARRAY_BUFFER_LENGTH = 4096;
  static defaultObjectEncoding: uint = 3; // AMF3
  declare static readonly __pool: ObjectPool<ByteArray>;

  _length: int = 0;
  _position: int = 0;
  _endian: string = Endian.BIG_ENDIAN;
  _objectEncoding: uint = ByteArray.defaultObjectEncoding;
  _fixed = false;
  /** The index of the first byte in `__storage`. Always 0, except for a `SubByteArray`. */
  __start: int = 0;
  __storage = new Storage();
  /** Reads and writes numbers. Its index 0 is the first byte of this buffer. */
  __view = NO_VIEW;

  get length(): uint {
    return this._length;
  }
  set length(value: uint) {
    this.__setLength(int(value));
    if (this._position > this._length) this._position = this._length;
  }
  get position(): uint {
    return this._position;
  }
  set position(value: uint) {
    this._position = int(value);
  }
  get bytesAvailable(): uint {
    return this._length - this._position;
  }
  get endian(): string {
    return this._endian;
  }
  set endian(value: string) {
    this._endian = as(value, String)!;
    this.__storage.littleEndian = this._endian === Endian.LITTLE_ENDIAN;
  }
  get _isLittleEndian(): boolean {
    return this.__storage.littleEndian;
  }
  get objectEncoding(): uint {
    return this._objectEncoding;
  }
  set objectEncoding(value: uint) {
    this._objectEncoding = uint(value);
  }
  get shareable(): boolean {
    return false;
  }
  set shareable(_value: boolean) {}
  /** Returns a copy of the bytes. */
  get buffer(): ArrayBuffer {
    return this.__bytes.slice().buffer;
  }
  /** The bytes of the buffer, not a copy. No longer valid after the buffer has grown. */
  get __bytes(): Bytes {
    this.__storage.isShared = true;
    return this.__storage.bytes.subarray(this.__start, this.__start + this._length);
  }
  /**
   * Returns the bytes from `start` to `end` (exclusive) without a copy. The caller must not store the result: unlike
   * with `__bytes`, the buffer may overwrite this memory after `clear`.
   */
  __peek(start: int, end: int): Bytes {
    return this.__storage.bytes.subarray(this.__start + start, this.__start + Math.min(end, this._length));
  }

  readBoolean(): boolean {
    return this.readUnsignedByte() !== 0;
  }
  readByte(): int {
    const at = this.__beforeRead(1);
    return at === undefined ? 0 : this.__view.getInt8(at);
  }
  readUnsignedByte(): uint {
    const at = this.__beforeRead(1);
    return at === undefined ? 0 : this.__view.getUint8(at);
  }
  readShort(): int {
    const at = this.__beforeRead(2);
    return at === undefined ? 0 : this.__view.getInt16(at, this._isLittleEndian);
  }
  readUnsignedShort(): uint {
    const at = this.__beforeRead(2);
    return at === undefined ? 0 : this.__view.getUint16(at, this._isLittleEndian);
  }
  readInt(): int {
    const at = this.__beforeRead(4);
    return at === undefined ? 0 : this.__view.getInt32(at, this._isLittleEndian);
  }
  readUnsignedInt(): uint {
    const at = this.__beforeRead(4);
    return at === undefined ? 0 : this.__view.getUint32(at, this._isLittleEndian);
  }
  readFloat(): number {
    const at = this.__beforeRead(4);
    return at === undefined ? 0 : this.__view.getFloat32(at, this._isLittleEndian);
  }
  readDouble(): number {
    const at = this.__beforeRead(8);
    return at === undefined ? 0 : this.__view.getFloat64(at, this._isLittleEndian);
  }
  /**
   * Must be called before `count` bytes are read. Moves `position` behind them and returns the old position. If there
   * are fewer bytes, calls `__pastEnd`, which usually throws an error, and returns undefined.
   */
  __beforeRead(count: int): int | undefined {
    const at = this._position;
    const end = at + count;
    if (at < 0 || end > this._length) {
      this.__pastEnd();
      return undefined;
    }
    this._position = end;
    return at;
  }
  /** Called if a program reads beyond the end. If a subclass doesn't throw an error here, 0 is read. */
  __pastEnd(): void {
    throw endOfFile();
  }

  writeBoolean(value: boolean): void {
    this.writeByte(value ? 1 : 0);
  }
  writeByte(value: int): void {
    const number = toNumber(value);
    const at = this.__beforeWrite(1);
    if (at !== undefined) this.__view.setInt8(at, number);
  }
  writeShort(value: int): void {
    const number = toNumber(value);
    const at = this.__beforeWrite(2);
    if (at !== undefined) this.__view.setInt16(at, number, this._isLittleEndian);
  }
  writeInt(value: int): void {
    const number = toNumber(value);
    const at = this.__beforeWrite(4);
    if (at !== undefined) this.__view.setInt32(at, number, this._isLittleEndian);
  }
  writeUnsignedInt(value: uint): void {
    this.writeInt(value); // signed and unsigned numbers have the same bytes
  }
  writeFloat(value: number): void {
    const number = toNumber(value);
    const at = this.__beforeWrite(4);
    if (at !== undefined) this.__view.setFloat32(at, number, this._isLittleEndian);
  }
  writeDouble(value: number): void {
    const number = toNumber(value);
    const at = this.__beforeWrite(8);
    if (at !== undefined) this.__view.setFloat64(at, number, this._isLittleEndian);
  }
  /**
   * Must be called before `count` bytes are written. Grows the buffer if necessary, moves `position` behind them and
   * returns the old position. If it returns undefined, as at the end of a `SubByteArray`, the caller must write
   * nothing.
   */
  __beforeWrite(count: int): int | undefined {
    const at = this._position;
    if (at < 0) return at; // the caller then writes at this negative position, which throws an error
    const end = at + count;
    if (end > this.__storage.capacity) this.__replaceBlock(end);
    this._position = end;
    if (end > this._length) this._length = end;
    return at;
  }

  writeUTF(text: string): void {
    const bytes = encodeText(`${as(text, String)}`, 'utf-8');
    if (bytes.length > 0xffff) throw new ASRangeError('The supplied index is out of bounds.', 2006);
    const at = this.__beforeWrite(2 + bytes.length);
    if (at === undefined) return;
    this.__view.setUint16(at, bytes.length, this._isLittleEndian);
    this.__storage.bytes.set(bytes, this.__start + at + 2);
  }
  writeUTFBytes(text: string): void {
    this.writeMultiByte(text, 'utf-8');
  }
  writeMultiByte(text: string, codePage: string): void {
    this.__writeRaw(encodeText(`${as(text, String)}`, `${as(codePage, String)}`));
  }
  /** Writes the given bytes, without their number in front. */
  __writeRaw(bytes: Uint8Array): void {
    const at = this.__beforeWrite(bytes.length);
    if (at !== undefined) this.__storage.bytes.set(bytes, this.__start + at);
  }
  readUTF(): string {
    return this.readUTFBytes(this.readUnsignedShort());
  }
  /** Reads a text of `count` bytes. If it starts with a byte-order mark, this is removed. */
  readUTFBytes(count: uint): string {
    const size = uint(count);
    const from = this._position;
    if (this.bytesAvailable < 3 || !hasByteOrderMark(this.__storage.bytes, this.__start + from))
      return this.readMultiByte(size, 'utf-8');
    if (from + size > this._length) throw endOfFile();
    this._position = from + 3;
    return size > 3 ? this.readMultiByte(size - 3, 'utf-8') : '';
  }
  readMultiByte(count: uint, codePage: string): string {
    const from = this._position;
    const end = from + uint(count);
    if (from < 0 || end > this._length) throw endOfFile();
    const bytes = this.__storage.bytes.subarray(this.__start + from, this.__start + end);
    const text = decodeText(bytes, `${as(codePage, String)}`);
    this._position = end;
    return text;
  }
  toString(): string {
    return this._length ? this.__toString(0, this._length) : '';
  }
  __toString(start: int, count: int): string {
    const position = this._position;
    this._position = start;
    try {
      return this.readUTFBytes(count);
    } finally {
      this._position = position;
    }
  }
  toJSON(_key?: unknown): string {
    return 'ByteArray';
  }

  /** Writes `count` bytes of another buffer, from its index `offset` on. `count`: 0 writes all bytes from there on. */
  writeBytes(bytes: ByteArray, offset: uint = 0, count: uint = 0): void {
    const source = strict(bytes, ByteArray);
    // needed because `strict` checks the class only in debug builds
    if (!(source instanceof ByteArray)) throw new TypeError('Bytes are copied from a ByteArray only');
    const from = uint(offset);
    const size = uint(count) || source._length - from;
    if (size < 0 || from + size > source._length) throw new ASRangeError('The supplied index is out of bounds.', 2006);
    const at = size ? this.__beforeWrite(size) : undefined;
    if (at === undefined) return;
    const start = source.__start + from;
    // `source.__storage.bytes` must not be read earlier: if a buffer is copied into itself, `__beforeWrite` replaces it
    this.__storage.bytes.set(source.__storage.bytes.subarray(start, start + size), this.__start + at);
  }
  /** Reads `count` bytes into another buffer, at its index `offset`. `count`: 0 reads all remaining bytes. */
  readBytes(bytes: ByteArray, offset: uint = 0, count: uint = 0): void {
    const target = strict(bytes, ByteArray)!;
    const size = uint(count) || this.bytesAvailable;
    if (!size) return;
    if (size < 0 || this._position + size > this._length) {
      this.__pastEnd();
      return;
    }
    const position = target._position;
    target._position = int(offset);
    target.writeBytes(this, this._position, size);
    target._position = position;
    this._position += size;
  }

  writeObject(value: unknown): void {
    hooks.writeObject(this._objectEncoding, this, value);
  }
  readObject(): unknown {
    return hooks.readObject(this._objectEncoding, this);
  }

  /** Compresses the whole buffer, and moves `position` to its end. */
  compress(algorithm: string = CompressionAlgorithm.ZLIB): void {
    this.__compress(`${as(algorithm, String)}`);
  }
  /**
   * Decompresses the whole buffer. After an error, the buffer is unchanged. `expectedSize`: the length of the result in
   * bytes, if it is known. This makes decompressing faster.
   */
  uncompress(algorithm: string = CompressionAlgorithm.ZLIB, expectedSize: uint = 0): void {
    this.__uncompress(`${as(algorithm, String)}`, uint(expectedSize));
  }
  deflate(): void {
    this.__compress(CompressionAlgorithm.DEFLATE);
  }
  inflate(): void {
    this.__uncompress(CompressionAlgorithm.DEFLATE);
  }
  __compress(algorithm: string): void {
    const way = packing[algorithm];
    if (!way) throw new ArgumentError('One of the parameters is invalid.', 2004);
    this._position = 0;
    const block = ASM.getBuffer(this._length, ASMMemOwner.OWNER_ARCH);
    if (!this.__exchange(block, 0, () => way.pack(block, this._length)))
      throw new IOError('There was an error compressing the data.');
    this._position = this._length;
  }
  __uncompress(algorithm: string, expectedSize: uint = 0): void {
    this._position = 0;
    if (!this._length) return;
    const way = packing[algorithm];
    const [before, behind] = way?.room ?? [0, 0];
    const size = before + this._length + behind;
    const block = way ? ModuleCPP.CPPBuffer.getBuffer(size, ASMMemOwner.OWNER_ARCH) : 0;
    if (!way || !block || !this.__exchange(block, before, () => way.unpack(block, size, expectedSize)))
      throw new IOError('There was an error decompressing the data.', 2058);
  }
  /**
   * Lets the codec module convert the bytes: copies them into its memory, calls `work`, and replaces them by the
   * result. `block`: the address of the memory to use, which is then freed. `offset`: where in this memory the bytes
   * begin. Returns false if `work` fails.
   */
  __exchange(block: uint, offset: uint, work: () => Packed): boolean {
    this.__readBytesToCPPMem(block + offset, this._length);
    const result = work();
    ASM.freeBuffer(block);
    if (result.errorCode) return false;
    this.__fromCPPMem(result.resultBuffer + result.resultBufferDataOffset, result.resultBufferDataSize);
    ASM.freeBuffer(result.resultBuffer);
    return true;
  }

  clear(): void {
    this.__setLength(0);
    this._position = 0;
  }
  atomicCompareAndSwapIntAt(_byteIndex: int, _expectedValue: int, _newValue: int): int {
    return 0;
  }
  atomicCompareAndSwapLength(_expectedLength: int, _newLength: int): int {
    return 0;
  }
  // these two methods exist only for compatibility and do nothing
  presetTag(): void {}
  constructFromTag(): void {}

  hasOwnProperty(index: PropertyKey): boolean {
    return this.__has(int(index));
  }
  __has(index: int): boolean {
    return index >= 0 && index < this._length;
  }
  __get(index: int): uint | undefined {
    const at = index | 0;
    return this.__has(at) ? this.__storage.bytes[this.__start + at] : undefined;
  }
  __set(index: int, value: int): int {
    const at = int(index);
    const stored = int(value);
    if (at < 0) throw new ASRangeError('The supplied index is out of bounds.', 2006);
    if (at >= this._length) this.length = at + 1;
    this.__storage.bytes[this.__start + at] = stored;
    return stored;
  }
  __delete(_index: int): boolean {
    return false;
  }
  __preinc(index: int): int {
    return this.__set(index, (this.__get(index) ?? 0) + 1);
  }
  __predec(index: int): int {
    return this.__set(index, (this.__get(index) ?? 0) - 1);
  }
  __postinc(index: int): int {
    return this.__preinc(index) - 1;
  }
  __postdec(index: int): int {
    return this.__predec(index) + 1;
  }
  // Aliases of the methods above, for code that doesn't know whether an object is a `ByteArray` or a `Dictionary`. In a
  // `Dictionary`, the methods with `__F` also find keys that are methods of objects.
  declare __has__F: ByteArray['__has'];
  declare __get__F: ByteArray['__get'];
  declare __set__F: ByteArray['__set'];
  declare __delete__F: ByteArray['__delete'];
  declare __preinc__F: ByteArray['__preinc'];
  declare __predec__F: ByteArray['__predec'];
  declare __postinc__F: ByteArray['__postinc'];
  declare __postdec__F: ByteArray['__postdec'];

  /**
   * Replaces the content by that of another buffer. `copy`: false lets both share the memory until one of them grows.
   */
  __fromByteArray(source: ByteArray, copy = false): this {
    return this.__fromArrayBuffer(source.__bytes, copy);
  }
  /** Replaces the content by the given bytes. `copy`: false uses their memory directly. */
  __fromArrayBuffer(block: ArrayBuffer | Uint8Array, copy = false): this {
    const bytes = (block instanceof ArrayBuffer ? new Uint8Array(block) : block) as Bytes;
    this.__takeBlock(copy ? bytes.slice() : bytes);
    this._length = bytes.length;
    this._position = 0;
    return this;
  }
  /** Replaces the content by a copy of the given bytes. Only allocates new memory if they don't fit into the buffer. */
  __fromSubUint8Array(bytes: Uint8Array): this {
    this.__setLength(bytes.length);
    this._position = 0;
    this.__storage.bytes.set(bytes, this.__start);
    return this;
  }
  /** Replaces the content by bytes from the memory of the codec module. */
  __fromCPPMem(address: uint, size: uint): this {
    return this.__fromArrayBuffer(ModuleCPP.HEAPU8.subarray(address, address + size), true);
  }
  /**
   * Copies `count` bytes from `position` on to the memory of the codec module. `count`: 0 copies all remaining bytes.
   */
  __readBytesToCPPMem(address: uint, count: uint = 0): void {
    const from = this.__start + this._position;
    const size = count || this.bytesAvailable;
    if (this._position + size > this._length) throw endOfFile();
    ModuleCPP.HEAPU8.set(this.__storage.bytes.subarray(from, from + size), address);
  }
  static __slice(block: ArrayBuffer, begin: int, end: int): ArrayBuffer {
    return block.slice(begin, end);
  }

  /** `flag`: true keeps the buffer from allocating more memory than it needs. Useful if the final length is known. */
  __fixed(flag: boolean): this {
    this._fixed = flag;
    return this;
  }
  /** Changes the length. Returns true if new memory was allocated. Bytes beyond the new end aren't cleared. */
  __setLength(length: int): boolean {
    const fits = length > 0 ? length <= this.__storage.capacity : length === 0 && this.__wipe();
    if (!fits) this.__replaceBlock(length);
    this._length = length;
    return !fits;
  }
  /**
   * Fills the memory with zeros, so that the cleared buffer can reuse it. That is much faster than allocating new
   * memory. Returns false if the memory can't be reused, because it is shared or doesn't have the default size.
   */
  __wipe(): boolean {
    const { bytes, capacity, isShared } = this.__storage;
    const stays = capacity === ByteArray.DEFAULT_ARRAY_BUFFER_LENGTH && !isShared && !this._fixed;
    if (stays) bytes.fill(0);
    return stays;
  }
  /** Makes the buffer use this memory. */
  __takeBlock(bytes: Bytes): void {
    this.__storage.bytes = bytes;
    this.__storage.capacity = bytes.length;
    this.__storage.isShared = true;
    this.__view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
  }
  /** Allocates memory for at least `length` bytes, and copies the content to it. */
  __replaceBlock(length: int): void {
    const old = this.__storage.bytes;
    let capacity = length;
    if (!this._fixed && length > 0) {
      capacity = old.length || ByteArray.DEFAULT_ARRAY_BUFFER_LENGTH;
      while (capacity < length) capacity *= 2;
    }
    const bytes = new Uint8Array(capacity);
    if (length > 0) bytes.set(old);
    this.__takeBlock(bytes);
    this.__storage.isShared = false;
  }

  static {
    define(this, 'flash.utils::ByteArray', {
      plain: true,
      implements: [IDataInput, IDataOutput],
      statics: {
        __pool: () =>
          new ObjectPool(
            () => new ByteArray(),
            (bytes) => bytes.clear(),
          ),
      },
    });
    const proto = this.prototype as unknown as Record<string, unknown>;
    for (const name of ['has', 'get', 'set', 'delete', 'preinc', 'predec', 'postinc', 'postdec'])
      proto[`__${name}__F`] = proto[`__${name}`];
  }
}
