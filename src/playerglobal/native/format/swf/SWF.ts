import { ASError, define, type int, type uint } from '../../../../kernel/asc';
import type { ByteArray } from '../../../utils/ByteArray';
import { Characters } from './Characters';
import { SWFRectangle } from './data/SWFRectangle';
import { leavingFilms, swf } from './registry';
import { SWFData } from './SWFData';
import { SWFTimelineContainer } from './SWFTimelineContainer';
import './tags/all';
import { Timeline } from './Timeline';
import { AVM1_BYTECODE, hex, newLine, TIMELINE_STRUCTURE } from './text';

/** The methods by which films are compressed, by the first byte of the file. null: not compressed. */
const METHODS = new Map<uint, string | null>([
  [0x46, null],
  [0x43, 'zlib'],
  [0x5a, 'lzma'],
]);

/** A film: its header, its tags and the characters that they define. */
export class SWF extends SWFTimelineContainer {
  static readonly COMPRESSION_METHOD_ZLIB = 'zlib';
  static readonly COMPRESSION_METHOD_LZMA = 'lzma';
  static readonly TOSTRING_FLAG_TIMELINE_STRUCTURE = TIMELINE_STRUCTURE;
  static readonly TOSTRING_FLAG_AVM1_BYTECODE = AVM1_BYTECODE;
  static readonly FILE_LENGTH_POS = 4;
  static readonly COMPRESSION_START_POS = 8;
  static readonly STATUS_IDLE = 0;
  static readonly STATUS_PARSE = 1;
  static readonly STATUS_PREPARE = 2;
  static readonly STATUS_PREPARE_COMPLETE = 4;
  static readonly STATUS_PREPARE_ERROR = 8;
  static readonly STATUS_UNREGISTERED = 16;

  /** The whole film, uncompressed. Tags hold views of this data. */
  bytes: SWFData = new SWFData();
  hash: string | null = null;
  sourceLength: uint = 0;
  signature: string | null = null;
  version: int = 40;
  fileLength: uint = 0;
  fileLengthCompressed: uint = 0;
  frameSize: SWFRectangle = new SWFRectangle();
  frameRate = 60;
  frameCount: uint = 1;
  compressed = true;
  compressionMethod: string = SWF.COMPRESSION_METHOD_ZLIB;
  __status: int = SWF.STATUS_IDLE;
  __uid: int = -1;
  characters = new Characters();
  /** Without `bytes`, creates an empty film of one frame. */
  constructor(
    bytes: ByteArray | null = null,
    public bytesURL: string | null = null,
  ) {
    super();
    if (bytes) this.loadBytes(bytes);
  }

  /**
   * Returns a film for the file. Reuses the film of an identical file that was unloaded, as long as that film isn't
   * unregistered yet (see `leavingFilms`).
   */
  static createInstance(bytes: ByteArray, url: string | null): SWF {
    const hash = swf.hash(bytes, url);
    for (const waiting of leavingFilms)
      if (waiting.getHash() === hash && waiting.hasSameContent(bytes)) {
        leavingFilms.delete(waiting);
        return waiting;
      }
    return new SWF(bytes, url);
  }

  loadBytes(source: ByteArray): void {
    this.__status = SWF.STATUS_IDLE;
    this.hash = swf.hash(source, this.bytesURL);
    if (this.bytesURL === null) {
      this.bytesURL = swf.url(this.hash);
      if (this.bytesURL !== null) this.hash = swf.hash(source, this.bytesURL);
    }
    this.sourceLength = source.length;
    this.parse(toSWFData(source));
  }
  parse(data: SWFData): void {
    if (this.__status & SWF.STATUS_PARSE) return;
    this.bytes = data;
    this.parseHeader();
    this.characters = new Characters();
    this.timeline = this.__readTimeline();
    this.timeline.read(data, data.length, this.version);
    this.characters.linkJpegTablesTag();
    this.__status |= SWF.STATUS_PARSE;
  }
  private parseHeader(): void {
    const { bytes } = this;
    bytes.position = 0;
    const first = bytes.readUI8();
    const method = METHODS.get(first);
    if (method === undefined) throw notAFilm('First', first, '0x43 or 0x5A or 0x46');
    const second = bytes.readUI8();
    if (second !== 0x57) throw notAFilm('Second', second, '0x57');
    const third = bytes.readUI8();
    if (third !== 0x53) throw notAFilm('Third', third, '0x53');
    this.signature = String.fromCharCode(first, second, third);
    this.compressed = method !== null;
    this.compressionMethod = method ?? SWF.COMPRESSION_METHOD_ZLIB;
    this.version = bytes.readUI8();
    this.fileLength = bytes.readUI32();
    this.fileLengthCompressed = bytes.length;
    if (method) bytes.swfUncompress(method, this.fileLength);
    this.frameSize = new SWFRectangle(bytes);
    this.frameRate = bytes.readFIXED8();
    this.frameCount = bytes.readUI16();
  }
  private hasSameContent(source: ByteArray): boolean {
    if (source.length !== this.sourceLength) return false;
    const other = new SWF();
    other.bytes = toSWFData(source);
    other.parseHeader();
    const [ours, theirs] = [this.bytes.__bytes, other.bytes.__bytes];
    return ours.length === theirs.length && ours.every((byte, i) => byte === theirs[i]);
  }

  get rootTimelineContainer(): SWF {
    return this;
  }
  __readTimeline(): Timeline {
    return new Timeline(this, this.characters);
  }
  __indexInRoot(): int {
    return -1;
  }

  /**
   * Registers the film, so that its symbols can be found. Returns false if it was unregistered before: such a film
   * can't be registered again.
   */
  register(): boolean {
    if (this.__status & SWF.STATUS_UNREGISTERED) return false;
    this.__uid = swf.register(this);
    return true;
  }
  unregister(): void {
    this.__status |= SWF.STATUS_UNREGISTERED;
    swf.unregister(this);
  }

  /** Appends the film to `target` as a file, compressed if `compressed` is set. */
  publish(target: ByteArray): void {
    const packed = this.compressionMethod === SWF.COMPRESSION_METHOD_LZMA ? 'ZWS' : 'CWS';
    const data = new SWFData();
    data.writeUTFBytes(this.compressed ? packed : 'FWS');
    data.writeNumber(1, this.version);
    data.writeUI32(0);
    this.frameSize.publish(data);
    data.writeFIXED8(this.frameRate);
    data.writeNumber(2, this.__countFrames(this.frameCount));
    this.publishTags(data, this.version);
    this.fileLength = data.length;
    if (this.compressed) {
      data.position = SWF.COMPRESSION_START_POS;
      data.swfCompress(this.compressionMethod);
    }
    this.fileLengthCompressed = data.length;
    data.position = SWF.FILE_LENGTH_POS;
    data.writeUI32(this.fileLength);
    target.writeBytes(data);
  }
  override toString(indent: uint = 0, flags: uint = 0): string {
    const method = { zlib: 'ZLIB', lzma: 'LZMA' }[this.compressionMethod] ?? 'Unknown';
    const lines = [
      `Version: ${this.version}`,
      `Compression: ${this.compressed ? method : 'None'}`,
      `FileLength: ${this.fileLength}`,
      `FileLengthCompressed: ${this.fileLengthCompressed}`,
      `FrameSize: ${this.frameSize}`,
      `FrameRate: ${this.frameRate}`,
      `FrameCount: ${this.frameCount}`,
    ];
    const header = `${newLine(indent + 2)}Header:${lines.map((line) => newLine(indent + 4) + line).join('')}`;
    return `${' '.repeat(indent)}[SWF]${header}${this.__listTags(indent, flags)}`;
  }
  static {
    define(this, 'flash.__native.format.swf::SWF', { plain: true });
  }
}

/**
 * Returns the bytes of a file. Uncompressed files are copied, because the film keeps using the bytes. Compressed ones
 * are copied anyway when they are decompressed.
 */
const toSWFData = (source: ByteArray): SWFData =>
  new SWFData().__fromByteArray(source, METHODS.get(source.__get(0) ?? 0) === null);
const notAFilm = (which: string, byte: uint, expected: string): ASError =>
  new ASError(`Not a SWF. ${which} signature byte is 0x${hex(byte)} (expected: ${expected})`);
