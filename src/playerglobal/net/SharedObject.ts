import { ASError, as, define, type int, logError, logFailure, settings, type uint } from '../../kernel/asc';
import { getLocalStorage, type KeyValueStorage } from '../../kernel/storage';
import { Base64 } from '../../kernel/utils/base64';
import { EventDispatcher } from '../events/EventDispatcher';
import { NetStatusEvent } from '../events/statusEvents';
import { AMF } from '../native/format/amf/AMF';
import { AMF0Marker } from '../native/format/amf/markers';
import { ByteArray } from '../utils/ByteArray';
import { setTimeout } from '../utils/functions';
import { ObjectEncoding } from './ObjectEncoding';
import { SharedObjectFlushStatus } from './SharedObjectFlushStatus';

const BASE64 = /^[A-Za-z\d+/]*={0,2}$/;
/** The size of an encoded object without properties, in bytes. */
const EMPTY_SIZE = 4;

/**
 * Data that a program stores permanently, as one entry in the browser's local storage. `flush` saves it. If an existing
 * entry can't be read, it is copied to another key before it is overwritten.
 */
export class SharedObject extends EventDispatcher {
  static defaultObjectEncoding: uint = ObjectEncoding.DEFAULT;
  static preventBackup = false;
  static readonly sHelperByteArray = new ByteArray();
  data: object | null = {};
  client: object | null = null;
  objectEncoding: uint = 0;
  __keyName: string | null = null;
  /** True if there is stored data that can't be read. */
  __isDamaged = false;

  /** Loads the stored data. Each call returns a new object, whose changes aren't visible in others of the same name. */
  static getLocal(name: string, localPath: string | null = null, _secure = false): SharedObject {
    const path = as(localPath, String) || settings.projectName;
    return SharedObject.__load(`${path && `${path}-`}${as(name, String)}`);
  }
  /** Loads the entry of the storage that has this key. */
  static __load(key: string): SharedObject {
    const object = new SharedObject();
    object.__keyName = key;
    object.objectEncoding = SharedObject.defaultObjectEncoding;
    const text = needStorage().getItem(key);
    const entry = text ? read(text) : null;
    object.__isDamaged = Boolean(text && !entry);
    if (entry) {
      object.data = entry.data;
      object.objectEncoding = entry.encoding;
    }
    return object;
  }
  static getRemote(_name: string, _remotePath: unknown = null, _persistence: unknown = false, _secure = false): null {
    return null;
  }

  /**
   * Saves the data. Returns "flushed" if `getLocal` will now load it, or else "pending". A status event reports later
   * whether it will still be there at the next start.
   */
  flush(_minimumDiskSpace: int = 0): string {
    const isStored = this.__write();
    const written = isStored && getLocalStorage()?.written?.();
    if (written) written.then((isKept) => this.__report(isKept));
    else this.__report(isStored);
    return isStored ? SharedObjectFlushStatus.FLUSHED : SharedObjectFlushStatus.PENDING;
  }
  clear(): void {
    this.data = {};
    if (this.__keyName === null) return;
    try {
      const storage = needStorage();
      this.__backUpDamaged(storage, this.__keyName);
      storage.removeItem(this.__keyName);
    } catch (e) {
      logFailure(e);
    }
  }
  /** The size of the data in bytes. 0 if there is none. */
  get size(): uint {
    if (!this.data) return 0;
    const bytes = SharedObject.sHelperByteArray;
    bytes.position = 0;
    AMF.write(bytes.objectEncoding, bytes, this.data);
    return bytes.position > EMPTY_SIZE ? bytes.position : 0;
  }

  // Members for data that several programs share through a server. This isn't supported, so they do nothing.
  set fps(_value: number) {}
  connect(_connection: object, _parameters: string | null = null): void {}
  close(): void {}
  send(..._values: unknown[]): void {}
  setDirty(_propertyName: string): void {}
  setProperty(_propertyName: string, _value: unknown = null): void {}

  __write(): boolean {
    try {
      if (this.__keyName === null) throw new ASError('Only an object that getLocal gave has a place in the storage');
      const text = encode(this.data, this.objectEncoding);
      const storage = needStorage();
      this.__backUpDamaged(storage, this.__keyName);
      storage.setItem(this.__keyName, text);
      return true;
    } catch (e) {
      logFailure(e);
      return false;
    }
  }
  /**
   * Copies stored data that can't be read to another key. Must be called before the data is overwritten. If there is a
   * copy already, the longer one is kept.
   */
  __backUpDamaged(storage: KeyValueStorage, key: string): void {
    if (!this.__isDamaged) return;
    const text = storage.getItem(key) ?? '';
    const place = `${key}.damaged`;
    if (text.length > (storage.getItem(place) ?? '').length) storage.setItem(place, text);
    this.__isDamaged = false;
  }
  __report(isStored: boolean): void {
    const info = isStored
      ? { code: 'SharedObject.Flush.Success', level: 'status' }
      : { code: 'SharedObject.Flush.Failed', level: 'error' };
    const event = new NetStatusEvent(NetStatusEvent.NET_STATUS, false, false, info);
    setTimeout(() => this.dispatchEvent(event), 1);
  }
  static {
    define(this, 'flash.net::SharedObject');
  }
}

function needStorage(): KeyValueStorage {
  const storage = getLocalStorage();
  if (!storage) throw new ASError('This host has no storage');
  return storage;
}
function encode(data: object | null, encoding: uint): string {
  const bytes = new ByteArray();
  AMF.write(encoding, bytes, data);
  return Base64.encode(bytes.__bytes);
}
/** Decodes stored data. Returns null if it doesn't contain exactly one object. */
function read(text: string): { data: object; encoding: uint } | null {
  try {
    if (!BASE64.test(text)) throw new ASError('No Base64');
    const bytes = new ByteArray().__fromArrayBuffer(Base64.decode(text));
    const encoding = bytes.__get(0) === AMF0Marker.OBJECT ? ObjectEncoding.AMF0 : ObjectEncoding.AMF3;
    const data = AMF.read(encoding, bytes);
    if (bytes.bytesAvailable) throw new ASError('More than one value');
    return typeof data === 'object' && data ? { data, encoding } : null;
  } catch (e) {
    logError('Error encountered while decoding LocalStorage entry. Resetting data.');
    logFailure(e);
    return null;
  }
}
