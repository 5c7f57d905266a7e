/*
 * Gives scripts synchronous and event-based access to a file through an in-memory `ByteArray`.
 * `open` and `openAsync` share `__open`, which closes the previous file, reads the new one through
 * `files.backEnd` and sets the three fields that the other members depend on. The read and write
 * methods aren't written out: the static block generates them from two lists of names and forwards
 * the calls to `__content`. Changes reach the back end in `close`, so a stream that is never
 * closed loses what was written to it.
 */
import { ASError, as, define, strict, toNumber, type uint } from '../../kernel/asc';
import { IOError } from '../errors/errors';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { IOErrorEvent } from '../events/statusEvents';
import { constants } from '../native/utils/surface';
import { ByteArray } from '../utils/ByteArray';
import { setTimeout } from '../utils/functions';
import { IDataInput } from '../utils/IDataInput';
import { IDataOutput } from '../utils/IDataOutput';
import { files } from './backEnd';
import { File } from './File';

export const FileMode = constants('flash.filesystem::FileMode', {
  READ: 'read',
  WRITE: 'write',
  UPDATE: 'update',
  APPEND: 'append',
});

/** The reading methods, with the values that they return while no file is open. */
const READS = {
  readBoolean: false,
  readByte: 0,
  readShort: 0,
  readInt: 0,
  readUnsignedByte: 0,
  readUnsignedShort: 0,
  readUnsignedInt: 0,
  readFloat: 0,
  readDouble: 0,
  readMultiByte: null,
  readUTFBytes: null,
  readUTF: null,
  readObject: null,
  readBytes: undefined,
};
/**
 * Kept apart from `READS` because these methods need no neutral result, but must check the target
 * and the append position first.
 */
const WRITES = [
  'writeBoolean',
  'writeByte',
  'writeShort',
  'writeInt',
  'writeUnsignedInt',
  'writeFloat',
  'writeDouble',
  'writeUTF',
  'writeUTFBytes',
  'writeMultiByte',
  'writeObject',
  'writeBytes',
] as const;

export interface FileStream extends IDataInput, IDataOutput {}
/** Reads and writes a file. Its whole content is kept in memory until the file is closed. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the static block adds the methods of the interface
export class FileStream extends EventDispatcher {
  /**
   * Non-null exactly while a file is open; the other members test this field instead of a separate
   * flag.
   */
  __content: ByteArray | null = null;
  /** The path of the file that `close` writes. Null if the file was opened only for reading. */
  __target: string | null = null;
  /**
   * `close` doesn't reset this. That has no effect, because the write methods return before
   * reading it when there is no content.
   */
  __isAppending = false;

  open(file: File, fileMode: string): void {
    if (!this.__open(strict(file, File), as(fileMode, String))) ASError.throwError(IOError, File.kFileDoesNotExist);
  }
  openAsync(file: File, fileMode: string): void {
    const isOpen = this.__open(strict(file, File), as(fileMode, String));
    const event = isOpen ? new Event(Event.COMPLETE) : new IOErrorEvent(IOErrorEvent.IO_ERROR);
    // The file is already open at this point. Only the event is delayed, so that listeners added
    // right after the call still receive it.
    setTimeout(() => this.dispatchEvent(event), 0);
  }
  __open(file: File | null, mode: string | null): boolean {
    // Must come first: it saves the changes of the previous file, which may be the same one that
    // is read below. If opening then fails, the stream stays closed.
    this.close();
    const path = file ? files.backEnd.recordOf(file).path : '';
    const bytes = mode === FileMode.WRITE ? new Uint8Array() : files.backEnd.read(path);
    const mayWrite = mode !== FileMode.READ;
    // A missing file is an error for `READ`, while `UPDATE` and `APPEND` create it empty.
    if (!bytes && (!mayWrite || !files.backEnd.write(path, new Uint8Array()))) return false;
    // `WRITE` empties an existing file at once, not when the stream is closed. This also reveals
    // here whether the path can be written.
    if (bytes && mode === FileMode.WRITE && !files.backEnd.write(path, bytes)) return false;
    // `slice` copies the bytes, so that writing to the stream can't change an array that the back
    // end still holds.
    this.__content = new ByteArray().__fromArrayBuffer((bytes ?? new Uint8Array()).slice());
    this.__target = mayWrite ? path : null;
    this.__isAppending = mode === FileMode.APPEND;
    return true;
  }
  close(): void {
    // Does nothing on a second call, as both fields are null by then.
    if (this.__content && this.__target !== null) files.backEnd.write(this.__target, this.__content.__bytes);
    this.__content = null;
    this.__target = null;
  }
  truncate(): void {
    if (this.__content) this.__content.length = this.__content.position;
  }
  get position(): number {
    return this.__content?.position ?? 0;
  }
  set position(value: number) {
    if (this.__content) this.__content.position = toNumber(value);
  }
  get readAhead(): number {
    // The whole content is in memory after opening, so there is no amount to read ahead and the
    // setter ignores its value.
    return 0;
  }
  set readAhead(_value: number) {}
  get bytesAvailable(): uint {
    return this.__content?.bytesAvailable ?? 0;
  }
  get endian(): string {
    return this.__content?.endian ?? null!;
  }
  set endian(value: string) {
    if (this.__content) this.__content.endian = value;
  }
  get objectEncoding(): uint {
    return this.__content?.objectEncoding ?? 0;
  }
  set objectEncoding(value: uint) {
    if (this.__content) this.__content.objectEncoding = value;
  }
  static {
    type Method = (...values: unknown[]) => unknown;
    // Properties defined this way aren't enumerable, like ordinary class methods, and subclasses
    // or scripts can still replace them.
    const add = (name: string, value: (this: FileStream, ...values: unknown[]) => unknown): void =>
      void Object.defineProperty(FileStream.prototype, name, { value, configurable: true, writable: true });
    const call = (content: ByteArray, name: string, values: unknown[]): unknown =>
      (Reflect.get(content, name) as Method).apply(content, values);
    for (const [name, neutral] of Object.entries(READS))
      add(name, function (...values) {
        return this.__content ? call(this.__content, name, values) : neutral;
      });
    for (const name of WRITES)
      add(name, function (...values) {
        // Writes to a closed stream, or to one opened with `READ`, are ignored without an error.
        if (!this.__content || this.__target === null) return;
        // Done before each write, so setting `position` to 0 while appending affects reads but
        // never overwrites old content.
        if (this.__isAppending) this.__content.position = this.__content.length;
        call(this.__content, name, values);
      });
    define(this, 'flash.filesystem::FileStream', { implements: [IDataInput, IDataOutput] });
  }
}
