import { ArgumentError, as, define, logFailure } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { IOErrorEvent } from '../events/statusEvents';
import { ByteArray } from '../utils/ByteArray';
import { XML } from '../xml/XML';
import { chooseFiles } from './chooseFiles';
import type { FileFilter } from './FileFilter';
import type { URLRequest } from './URLRequest';

/** How long the URL of a download stays valid, in ms. Browsers may start the download late. */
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

/** A file that the player chooses or downloads. */
export class FileReference extends EventDispatcher {
  _file: File | null = null;
  /** The latest file chooser, referenced so that it isn't garbage-collected before the player chooses. */
  _input: HTMLInputElement | null = null;
  /** The reader of the latest `load`. */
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
    this._reader?.abort(); // an earlier load that takes longer must not replace this one's data
    const reader = new FileReader();
    this._reader = reader;
    reader.onload = () => {
      this._data = new ByteArray().__fromArrayBuffer(reader.result as ArrayBuffer);
      this.dispatchEvent(new Event(Event.COMPLETE));
    };
    reader.onerror = () => this.__fail(reader.error);
    try {
      reader.readAsArrayBuffer(this._file as File);
    } catch (e) {
      this.__fail(e);
      return;
    }
    this.dispatchEvent(new Event(Event.OPEN));
  }
  /** If the reference has a name already, `defaultFileName` is ignored. */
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

  // not supported: these do nothing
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
