import { ASError, ASRangeError, define, type int, trace, type uint } from '../../../../kernel/asc';
import { EOFError } from '../../../errors/errors';
import { BitArray } from '../../../utils/BitArray';
import { ByteArray, type Bytes } from '../../../utils/ByteArray';
import { CompressionAlgorithm } from '../../../utils/CompressionAlgorithm';
import { Endian } from '../../../utils/Endian';
import { HalfPrecisionWriter } from '../../../utils/HalfPrecisionWriter';
import { SubByteArray } from '../../../utils/SubByteArray';
import { SWFRecordHeader } from './data/SWFRecordHeader';
import { hex } from './text';

/** Films are rarely more than this many times as large as their compressed form. */
const USUAL_RATIO = 8;

/**
 * The bytes of a film, read and written at the position. Whole numbers are little-endian and start at a byte boundary.
 * Bit fields (UB, SB, FB) follow each other without gaps until `resetBitsPending`. Reading past the end throws an
 * EOFError.
 */
export class SWFData extends BitArray {
  static readonly FLOAT16_EXPONENT_BASE = 15;
  private static readonly sharedHeader = new SWFRecordHeader();

  constructor(source: SWFData | null = null, start: uint = 0, end: uint = 0) {
    super(source, start, end);
    this.endian = Endian.LITTLE_ENDIAN;
  }

  readSI8(): int {
    this.bitsPending = 0;
    return this.readByte();
  }
  writeSI8(value: int): void {
    this.bitsPending = 0;
    this.writeByte(value);
  }
  readSI16(): int {
    this.bitsPending = 0;
    return this.readShort();
  }
  writeSI16(value: int): void {
    this.bitsPending = 0;
    this.writeShort(value);
  }
  readSI32(): int {
    this.bitsPending = 0;
    return this.readInt();
  }
  writeSI32(value: int): void {
    this.bitsPending = 0;
    this.writeInt(value);
  }
  readUI8(): uint {
    this.bitsPending = 0;
    return this.readUnsignedByte();
  }
  writeUI8(value: uint): void {
    this.bitsPending = 0;
    this.writeByte(value);
  }
  readUI16(): uint {
    this.bitsPending = 0;
    return this.readUnsignedShort();
  }
  writeUI16(value: uint): void {
    this.bitsPending = 0;
    this.writeShort(value);
  }
  readUI24(): uint {
    return this.readUI16() | (this.readUI8() << 16);
  }
  writeUI24(value: uint): void {
    this.writeUI16(value);
    this.writeUI8(value >>> 16);
  }
  readUI32(): uint {
    this.bitsPending = 0;
    return this.readUnsignedInt();
  }
  writeUI32(value: uint): void {
    this.bitsPending = 0;
    this.writeUnsignedInt(value);
  }
  /** Reads a number of variable length: seven bits per byte, the lowest first. */
  readEncodedU32(): uint {
    let value = 0;
    for (let shift = 0; shift < 35; shift += 7) {
      const byte = this.readUI8();
      value |= (byte & 0x7f) << shift;
      if (byte < 0x80) break;
    }
    return value >>> 0;
  }
  writeEncodedU32(value: uint): void {
    let left = value >>> 0;
    for (; left > 0x7f; left >>>= 7) this.writeUI8(left | 0x80);
    this.writeUI8(left);
  }

  /** Reads a signed 16.16 fixed-point number. */
  readFIXED(): number {
    return this.readSI32() / 65536;
  }
  writeFIXED(value: number): void {
    this.writeSI32(value * 65536);
  }
  /** Reads a signed 8.8 fixed-point number. */
  readFIXED8(): number {
    return this.readSI16() / 256;
  }
  writeFIXED8(value: number): void {
    this.writeSI16(value * 256);
  }
  readFLOAT16(): number {
    const word = this.readUI16();
    const sign = word & 0x8000 ? -1 : 1;
    const exponent = (word >> 10) & 0x1f;
    const fraction = (word & 0x3ff) / 1024;
    if (!exponent) return fraction && sign * 2 ** (1 - SWFData.FLOAT16_EXPONENT_BASE) * fraction;
    if (exponent === 31) return fraction ? Number.NaN : sign * Number.POSITIVE_INFINITY;
    return sign * 2 ** (exponent - SWFData.FLOAT16_EXPONENT_BASE) * (1 + fraction);
  }
  writeFLOAT16(value: number): void {
    HalfPrecisionWriter.write(value, this);
  }
  readFLOAT(): number {
    this.bitsPending = 0;
    return this.readFloat();
  }
  writeFLOAT(value: number): void {
    this.bitsPending = 0;
    this.writeFloat(value);
  }
  readDOUBLE(): number {
    this.bitsPending = 0;
    return this.readDouble();
  }
  writeDOUBLE(value: number): void {
    this.bitsPending = 0;
    this.writeDouble(value);
  }

  /** Reads UTF-8 text up to a zero byte. */
  readString(): string {
    this.bitsPending = 0;
    const start = this.__start + this._position;
    const end = this.__storage.bytes.indexOf(0, start);
    const count = end - start + 1;
    if (end < 0 || this._position + count > this._length) this.__pastEnd();
    return this.readUTFBytes(count).slice(0, -1);
  }
  writeString(value: string | null): void {
    this.bitsPending = 0;
    if (value?.includes('\0')) throw new ASError('A zero byte would end this text early.');
    if (value) this.writeUTFBytes(value);
    this.writeByte(0);
  }
  readLANGCODE(): uint {
    return this.readUI8();
  }
  writeLANGCODE(value: uint): void {
    this.writeUI8(value);
  }

  // Colours are 0xAARRGGBB. The method names give the order of the bytes in the film.
  readRGB(): uint {
    return ((0xff << 24) | (this.readUI8() << 16) | (this.readUI8() << 8) | this.readUI8()) >>> 0;
  }
  writeRGB(value: uint): void {
    this.writeUI8(value >>> 16);
    this.writeUI8(value >>> 8);
    this.writeUI8(value);
  }
  readRGBA(): uint {
    return ((this.readUI8() << 16) | (this.readUI8() << 8) | this.readUI8() | (this.readUI8() << 24)) >>> 0;
  }
  writeRGBA(value: uint): void {
    this.writeRGB(value);
    this.writeUI8(value >>> 24);
  }
  readARGB(): uint {
    return ((this.readUI8() << 24) | (this.readUI8() << 16) | (this.readUI8() << 8) | this.readUI8()) >>> 0;
  }
  writeARGB(value: uint): void {
    this.writeUI8(value >>> 24);
    this.writeRGB(value);
  }

  readUB(count: uint): uint {
    return this.readBits(count);
  }
  writeUB(count: uint, value: uint): void {
    this.writeBits(count, value);
  }
  readSB(count: uint): int {
    const unused = 32 - count;
    return count && (this.readBits(count) << unused) >> unused;
  }
  writeSB(count: uint, value: int): void {
    this.writeBits(count, value);
  }
  /** Reads a signed 16.16 fixed-point number that has `count` bits. */
  readFB(count: uint): number {
    return this.readSB(count) / 65536;
  }
  writeFB(count: uint, value: number): void {
    this.writeBits(count, value * 65536);
  }

  /**
   * Returns how many bits the largest of `values` needs, but at least `least`. Also writes this number, reduced by
   * `least`, in a field of `width` bits.
   */
  writeBitCount(width: uint, values: readonly number[], signed = true, least: uint = 0): uint {
    const count = Math.max(this.calculateMaxBits(signed, values), least);
    if (count - least >= 1 << width || values.some((value) => Math.trunc(value) !== (value | 0)))
      throw new ASRangeError(`A film can't hold ${values.join(', ')} here`);
    this.writeUB(width, count - least);
    return count;
  }

  readList<T>(count: uint, read: () => T): T[] {
    const items: T[] = [];
    for (let i = 0; i < count; i++) items.push(read());
    return items;
  }
  /** Writes a number in one or two bytes. Throws if it doesn't fit. */
  writeNumber(bytes: 1 | 2, value: uint): void {
    if (!(value >= 0 && value < 1 << (8 * bytes))) throw new ASRangeError(`A film can't hold ${value} here`);
    if (bytes === 1) this.writeUI8(value);
    else this.writeUI16(value);
  }

  skipBytes(count: uint): void {
    this.position = this._position + count;
  }
  /** Returns a view of the next `count` bytes and moves past them. */
  readView(count: uint): ByteArray {
    const start = this._position;
    if (start + count > this._length) this.__pastEnd();
    this.skipBytes(count);
    return new SubByteArray(this, start, start + count);
  }
  override __pastEnd(): never {
    throw new EOFError('End of file was encountered.');
  }

  /** Reads the header of the next tag. If `shared` is true, the result is only valid until the next such call. */
  readTagHeader(shared = false): SWFRecordHeader {
    const start = this._position;
    const word = this.readUI16();
    const length = word & 0x3f;
    const header = shared ? SWFData.sharedHeader : new SWFRecordHeader();
    header.type = word >> 6;
    header.contentLength = length === 0x3f ? this.readUI32() : length;
    header.headerLength = this._position - start;
    return header;
  }
  writeTagHeader(type: uint, length: uint, forceLong = false): void {
    const long = forceLong || length >= 0x3f;
    this.writeUI16((type << 6) | (long ? 0x3f : length));
    if (long) this.writeUI32(length);
  }

  /** Decompresses all bytes after the position. */
  swfUncompress(method: string, fileLength: uint = 0): void {
    const start = this._position;
    const packed = this.__bytes.subarray(start);
    const body = isLzma(method) ? toLzmaStream(packed, fileLength - start) : new ByteArray().__fromArrayBuffer(packed);
    // The expected size is only a hint for allocating memory. It is limited, because a damaged file may state
    // gigabytes.
    body.uncompress(method, Math.min(fileLength, packed.length * USUAL_RATIO));
    this.replaceRest(start, body);
  }
  /** Compresses all bytes after the position. */
  swfCompress(method: string): void {
    const lzma = isLzma(method);
    const start = this._position;
    const body = new ByteArray().__fromArrayBuffer(this.__bytes.subarray(start));
    body.compress(method);
    this.replaceRest(start, lzma ? fromLzmaStream(body.__bytes) : body);
  }
  /** Replaces all bytes after `start`. Allocates a new buffer, because other byte arrays may use the old one. */
  private replaceRest(start: uint, body: ByteArray): void {
    const joined = new Uint8Array(start + body.length);
    joined.set(this.__bytes.subarray(0, start));
    joined.set(body.__bytes, start);
    this.__fromArrayBuffer(joined);
    this._position = start;
  }

  fromArray(bytes: ByteArray, withColons = false): string {
    return Array.from(bytes.__bytes, (byte) => hex(byte, 2)).join(withColons ? ':' : '');
  }
  /** Logs `count` bytes, starting `offset` bytes after the position. */
  static dump(bytes: ByteArray, count: uint, offset: int = 0): void {
    const { length, position } = bytes;
    const start = Math.max(Math.min(Math.max(position + offset, 0), length - count), 0);
    let text = `[Dump] total length: ${length}, original position: ${position}`;
    bytes.__bytes.subarray(start, start + count).forEach((byte, i) => {
      if (i % 16 === 0) text += `\r${hex(start + i, 8)}: `;
      text += `${hex(byte, 2)} `;
    });
    trace(text);
  }
  static {
    define(this, 'flash.__native.format.swf::SWFData', { plain: true });
  }
}

function isLzma(method: string): boolean {
  if (method !== CompressionAlgorithm.ZLIB && method !== CompressionAlgorithm.LZMA)
    throw new ASError(`Unknown compression method: ${method}`);
  return method === CompressionAlgorithm.LZMA;
}
/**
 * Converts LZMA data from the layout of a film to that of an LZMA stream.
 * Film: length of the data (4 bytes, ignored), properties (5 bytes), data.
 * Stream: properties (5 bytes), uncompressed length (8 bytes), data.
 */
function toLzmaStream(stored: Bytes, length: uint): ByteArray {
  const stream = new ByteArray();
  stream.endian = Endian.LITTLE_ENDIAN;
  stream.__writeRaw(stored.subarray(4, 9));
  stream.writeUnsignedInt(length);
  stream.writeUnsignedInt(0);
  stream.__writeRaw(stored.subarray(9));
  return stream;
}
function fromLzmaStream(stream: Bytes): ByteArray {
  const stored = new ByteArray();
  stored.endian = Endian.LITTLE_ENDIAN;
  stored.writeUnsignedInt(stream.length - 13);
  stored.__writeRaw(stream.subarray(0, 5));
  stored.__writeRaw(stream.subarray(13));
  return stored;
}
