import { ArgumentError, as, define, logFailure } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { IOErrorEvent } from '../events/statusEvents';
import { ByteArray } from '../utils/ByteArray';
import { XML } from '../xml/XML';
import { chooseFiles } from './chooseFiles';
import type { FileFilter } from './FileFilter';
import type { URLRequest } from './URLRequest';

/**
 * The time after which the URL of a download is released, in ms. The browser may need a while to start the download.
 */
const URL_LIFETIME = 60_000;

function toBlobPart(data: unknown): Uint8Array<ArrayBuffer> | string {
  if (data instanceof ByteArray) return data.__bytes.slice();
  if (data instanceof XML) return data.toXMLString();
  if (typeof data === 'string') return data;
  throw new ArgumentError('invalid data');
}
function download(part: Uint8Array<ArrayBuffer> | string, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(new Blob([part], { type: 'octet/stream' }));
  link.download = name;
  document.body.append(link);
  link.click();
  link.remove();
  setTimeout(() => URL.revokeObjectURL(link.href), URL_LIFETIME);
}

/** A file that the user has chosen, or that a program offers as a download. */
export class FileReference extends EventDispatcher {
  _file: File | null = null;
  /**
   * The HTML element of the last file dialog. Without this reference, it could be garbage-collected while the dialog is
   * open.
   */
  _input: HTMLInputElement | null = null;
  /** The object that reads the file for the last call of `load`. */
  _reader: FileReader | null = null;
  _name: string | null = null;
  _data: ByteArray | null = null;

  get name(): string | null {
    return this._name;
  }
  get size(): number {
    return this._file?.size ?? 0;
  }
  /** The extension with its dot, such as ".png". */
  get type(): string | null {
    return this._file && (/\.[^.]*$/.exec(this._file.name)?.[0] ?? '');
  }
  get data(): ByteArray | null {
    return this._data;
  }
  get extension(): string | null {
    return null;
  }
  get creator(): string | null {
    return null;
  }
  get creationDate(): Date | null {
    return null;
  }
  get modificationDate(): Date | null {
    return null;
  }

  browse(typeFilter: FileFilter[] | null = null): boolean {
    this._input = chooseFiles(typeFilter, false, ([file]) => {
      if (file) this.__setFile(file);
      this.dispatchEvent(new Event(file ? Event.SELECT : Event.CANCEL));
    });
    return true;
  }
  load(): void {
    this._reader?.abort(); // if an earlier call is still reading, its data must not replace that of this one
    const reader = new FileReader();
    this._reader = reader;
    reader.onload = () => {
      this._data = new ByteArray().__fromArrayBuffer(reader.result as ArrayBuffer);
      this.dispatchEvent(new Event(Event.COMPLETE));
    };
    reader.onerror = () => this.__fail(reader.error);
    try {
      reader.readAsArrayBuffer(this._file!);
    } catch (e) {
      this.__fail(e);
      return;
    }
    this.dispatchEvent(new Event(Event.OPEN));
  }
  /** Offers the data as a download. `defaultFileName` is only used if this object has no name yet. */
  save(data: unknown, defaultFileName: string | null = null): void {
    const part = toBlobPart(data);
    this._name = this._name || as(defaultFileName, String) || 'saved_file';
    this.dispatchEvent(new Event(Event.OPEN));
    try {
      download(part, this._name);
    } catch (e) {
      this.__fail(e);
      return;
    }
    this.dispatchEvent(new Event(Event.COMPLETE));
  }

  // Unsupported methods. They do nothing.
  cancel(): void {}
  requestPermission(): void {}
  download(_request: URLRequest, _defaultFileName: string | null = null): void {}
  upload(_request: URLRequest, _uploadDataFieldName = 'Filedata', _testUpload = false): void {}
  uploadUnencoded(_request: URLRequest): void {}

  __setFile(file: File): void {
    this._file = file;
    this._name = file.name;
  }
  __fail(reason: unknown): void {
    logFailure(reason);
    this.dispatchEvent(new IOErrorEvent(IOErrorEvent.IO_ERROR));
  }
  static {
    define(this, 'flash.net::FileReference');
  }
}
