// Files that are created on demand. When promises are dropped into a directory, each file is written with the data of
// its promise.
import { as, define, is, strict } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { IEventDispatcher } from '../events/IEventDispatcher';
import { TimerEvent } from '../events/inputEvents';
import { ErrorEvent, type HTTPStatusEvent, IOErrorEvent } from '../events/statusEvents';
import { File } from '../filesystem/File';
import { FileMode, FileStream } from '../filesystem/FileStream';
import { constants } from '../native/utils/surface';
import { ByteArray } from '../utils/ByteArray';
import type { IDataInput } from '../utils/IDataInput';
import { Timer } from '../utils/Timer';
import { type Clipboard, ClipboardFormats } from './Clipboard';
import { IFilePromise } from './IFilePromise';

export const InvokeEventReason = constants('flash.desktop::InvokeEventReason', {
  LOGIN: 'login',
  NOTIFICATION: 'notification',
  OPEN_URL: 'openUrl',
  STANDARD: 'standard',
});

/**
 * The event by which a wrapper tells the manager that its place among the active promises is free.
 */
const DONE = 'asyncFilePromiseDone';
/** The maximum number of asynchronous file promises that are written at the same time. */
const MAX_ACTIVE = 2;
/** The pause before the first file is written and between two synchronous file promises, in milliseconds. */
const INTERVAL = 100;

/**
 * Sorts promises into two queues and opens them from timers, so `addPromises` returns before a
 * file is written. Synchronous promises are written one per timer tick. Asynchronous ones overlap
 * up to MAX_ACTIVE, and each one that ends starts the next.
 */
export class FilePromiseManager extends EventDispatcher {
  /** Milliseconds without new data after which a file promise fails. */
  static readonly DATA_EVENT_TIMEOUT = 1800000;
  static readonly FILE_PROMISE_ERR_OPEN = 1;
  static readonly FILE_PROMISE_ERR_CLOSE = 2;
  static readonly FILE_PROMISE_ERR_TIMEOUT = 3;
  readonly _syncPromises: MacFilePromiseWrapper[] = [];
  readonly _asyncPromises: MacFilePromiseWrapper[] = [];
  /**
   * Holds wrappers whose `open` succeeded and whose DONE event hasn't arrived yet. Its size is
   * what limits the number of parallel writes.
   */
  readonly _activePromises = new Set<MacFilePromiseWrapper>();
  readonly _syncPromisesTimer = new Timer(INTERVAL);
  readonly _asyncPromisesTimer = new Timer(INTERVAL);
  constructor() {
    super();
    this._syncPromisesTimer.addEventListener(TimerEvent.TIMER, this.processSyncPromises);
    this._asyncPromisesTimer.addEventListener(TimerEvent.TIMER, this.processAsyncPromises);
  }
  /** Starts to write the clipboard's file promises into a directory. Returns false if the clipboard has none. */
  addPromises(clipboard: Clipboard | null, dropDirectory: string): boolean {
    const list = clipboard?.getData(ClipboardFormats.FILE_PROMISE_LIST_FORMAT);
    if (!Array.isArray(list)) return false;
    const directory = new File(as(dropDirectory, String));
    // Entries of another type are skipped. The result is still true then, even for an empty list,
    // because it only tells whether the format held an array.
    for (const promise of list)
      if (is(promise, IFilePromise))
        (promise.isAsync ? this._asyncPromises : this._syncPromises).push(
          new MacFilePromiseWrapper(promise, directory),
        );
    if (this._syncPromises.length) this._syncPromisesTimer.start();
    // With two promises already active no timer is needed, since `onAsyncPromiseDone` takes the
    // next wrapper from the queue.
    if (this._asyncPromises.length && this._activePromises.size < MAX_ACTIVE) this._asyncPromisesTimer.start();
    return true;
  }
  /** Writes the next file. If there are more, a timer calls this method again. */
  processSyncPromises(_event: Event | null = null): void {
    // The timer would repeat by itself. Stopping it first and starting it again after the write
    // makes the pause count from the end of one file to the start of the next, however long the
    // write takes.
    this._syncPromisesTimer.stop();
    this._syncPromises.shift()?.open();
    if (this._syncPromises.length) this._syncPromisesTimer.start();
  }
  processAsyncPromises(_event: Event | null = null): void {
    this._asyncPromisesTimer.stop();
    while (this._asyncPromises.length && this._activePromises.size < MAX_ACTIVE) {
      const wrapper = this._asyncPromises.shift()!;
      // A failed wrapper takes no place and sends no DONE, so the loop goes on at once. With four
      // promises of which the first fails, the second and third become active and the fourth
      // waits.
      if (!wrapper.open()) continue;
      this._activePromises.add(wrapper);
      wrapper.addEventListener(DONE, this.onAsyncPromiseDone);
    }
  }
  onAsyncPromiseDone(event: Event): void {
    // The wrapper has to leave the set first. Otherwise the size would still be 2 and
    // `processAsyncPromises` would start nothing.
    this._activePromises.delete(event.target as MacFilePromiseWrapper);
    this.processAsyncPromises();
  }
  /**
   * The code becomes the event's `errorID`. Each code other than the timeout gets the same text.
   */
  static newFilePromiseErrorEvent(code: number): ErrorEvent {
    const text =
      code === FilePromiseManager.FILE_PROMISE_ERR_TIMEOUT ? 'The promise went silent' : 'The promise gives no data';
    return new IOErrorEvent(IOErrorEvent.IO_ERROR, false, false, text, code);
  }
  static {
    define(this, 'flash.desktop::FilePromiseManager');
  }
}

/** Calls `work` and ignores any error that it throws. */
function attempt(work: () => void): void {
  try {
    work();
  } catch {}
}

/**
 * Writes one promise to one file. A synchronous promise is finished within `open`. An asynchronous
 * one stays open while events of its data source drive the writing, until `close` keeps the file
 * or `abort` closes and deletes it. Both ways send DONE if `open` had succeeded.
 */
export class MacFilePromiseWrapper extends EventDispatcher {
  readonly _promise: IFilePromise;
  readonly _baseDirectory: File;
  _file: File | null = null;
  _stream: FileStream | null = null;
  _data: IDataInput | null = null;
  _isOpen = false;
  readonly _timeout = new Timer(FilePromiseManager.DATA_EVENT_TIMEOUT);
  readonly _buffer = new ByteArray();
  constructor(promise: IFilePromise, dropDirectory: File) {
    super();
    this._promise = strict(promise, IFilePromise)!;
    this._baseDirectory = strict(dropDirectory, File)!;
    this._timeout.addEventListener(TimerEvent.TIMER, this.onTimeout);
  }
  /**
   * Opens the file for writing. If the promise is synchronous, also writes all of its data. Returns false and deletes
   * the file if that fails.
   */
  open(): boolean {
    try {
      // The name is chosen here and not when the promise is queued. Files of earlier promises
      // exist by now, so two promises with the same path get different names.
      this._file = MacFilePromiseWrapper.resolvePath(this._baseDirectory, this._promise.relativePath);
      this._stream = new FileStream();
      this._stream.open(this._file, FileMode.WRITE);
      this._data = this._promise.open();
      // This throws an event, not an Error. The catch block below recognizes it and reports it
      // unchanged.
      if (!this._data) throw FilePromiseManager.newFilePromiseErrorEvent(FilePromiseManager.FILE_PROMISE_ERR_OPEN);
      if (this._promise.isAsync) {
        this.registerEventHandlers(this._data);
        this._timeout.start();
      } else {
        this.writeAvailableDataToOutputStream();
        this.close();
      }
    } catch (e) {
      // Other errors are turned into an event whose type is the error's name. A TypeError with the
      // message "x" and no ID is reported with the type "TypeError", the text "x" and the ID 0.
      const { name, message, errorID = 0 } = e as Error & { errorID?: number };
      this.reportError(e instanceof ErrorEvent ? e : new IOErrorEvent(name, false, false, message, errorID));
      this.abort();
      return false;
    }
    // Set last, so that `abort` in the catch block sends no DONE. The manager learns of that
    // failure from the return value instead.
    this._isOpen = true;
    return true;
  }
  close(): void {
    // An error thrown in here doesn't keep the steps below from running, so an asynchronous
    // promise still gives up its place in the manager.
    attempt(() => {
      this._promise.close();
      this._stream?.close();
    });
    // A synchronous promise has started no timer, registered no handlers and taken no place, so
    // nothing is left to release.
    if (!this._promise.isAsync) return;
    this._timeout.stop();
    this.unregisterEventHandlers(this._data);
    if (this._isOpen) this.dispatchEvent(new Event(DONE));
    this._isOpen = false;
  }
  abort(): void {
    // Closing comes first because some systems refuse to delete a file that is still open.
    this.close();
    attempt(() => {
      if (this._file?.exists) this._file.deleteFile();
    });
  }
  reportError(event: ErrorEvent): void {
    attempt(() => this._promise.reportError(event));
  }
  writeAvailableDataToOutputStream(): void {
    const { _data, _buffer } = this;
    while (_data?.bytesAvailable) {
      // Emptying the buffer drops the previous chunk. After a chunk of 10 bytes, one of 4 would
      // otherwise leave 6 old bytes behind it, and `writeBytes` would write all 10.
      _buffer.length = 0;
      _data.readBytes(_buffer, 0, _data.bytesAvailable);
      this._stream?.writeBytes(_buffer);
    }
  }

  /**
   * Registering and unregistering both read this table, so each handler that is added is also
   * removed under the same types.
   */
  get __handlers(): readonly [types: readonly string[], handler: (event: never) => void][] {
    return [
      [['open', 'close', 'complete'], this.onDataSourceEvent],
      [['progress', 'socketData'], this.onDataSourceProgress],
      [['ioError', 'securityError'], this.onErrorEvent],
      [['httpStatus', 'httpResponseStatus'], this.onHttpStatus],
    ];
  }
  registerEventHandlers(source: IDataInput | null): void {
    const from = strict(source, IEventDispatcher) as IEventDispatcher | null;
    for (const [types, handler] of this.__handlers) for (const type of types) from?.addEventListener(type, handler);
  }
  unregisterEventHandlers(source: IDataInput | null): void {
    // `close` also runs after a failed `open`, when the source may be null or unable to send
    // events. Then there is nothing to remove.
    if (!is(source, IEventDispatcher)) return;
    const from = source as unknown as IEventDispatcher;
    for (const [types, handler] of this.__handlers) for (const type of types) from.removeEventListener(type, handler);
  }
  onDataSourceEvent(event: Event): void {
    // The "open" event only announces the source, while "close" and "complete" both finish the
    // file.
    if (event.type !== Event.OPEN) this.close();
  }
  onDataSourceProgress(_event: Event): void {
    // Stops the timer so that it doesn't run during the write. It starts again with the full time
    // only if the write succeeds, because `abort` has already ended the promise otherwise.
    this._timeout.reset();
    try {
      this.writeAvailableDataToOutputStream();
    } catch {
      this.abort();
      return;
    }
    this._timeout.start();
  }
  onErrorEvent(event: ErrorEvent): void {
    this.reportError(event);
    this.abort();
  }
  onHttpStatus(event: HTTPStatusEvent): void {
    // For example, 404 and 503 delete the file, while 200 and 302 let the writing go on.
    if (event.status >= 400 && event.status < 600) this.abort();
  }
  onTimeout(_event: Event): void {
    this.reportError(FilePromiseManager.newFilePromiseErrorEvent(FilePromiseManager.FILE_PROMISE_ERR_TIMEOUT));
    this.abort();
  }

  /**
   * Returns a file that doesn't exist yet, with a number in its name if necessary. The path can't lead out of the
   * directory.
   */
  static resolvePath(directory: File, relativePath: string): File {
    // Accepts both kinds of slashes and drops empty, "." and ".." parts: "../a//b.txt" becomes
    // "a/b.txt". If nothing remains, the file is named "file".
    const parts = relativePath.split(/[\\/]/).filter((part) => part && part !== '.' && part !== '..');
    const path = parts.join('/') || 'file';
    // The extension starts at the last dot of the last part: "a/b.tar.gz" gives "a/b.tar" and
    // ".gz", while "v1.2/readme" has none. Both groups may be empty, so the pattern matches any
    // path.
    const [, stem, extension = ''] = /^(.*?)(\.[^./]*)?$/s.exec(path) as unknown as [string, string, string?];
    let file = directory.resolvePath(path);
    // Numbers start at 2: if "report.pdf" exists, "report(2).pdf" is tried, then "report(3).pdf".
    for (let n = 2; file.exists; n++) file = directory.resolvePath(`${stem}(${n})${extension}`);
    return file;
  }
  static {
    define(this, 'flash.desktop::MacFilePromiseWrapper');
  }
}
