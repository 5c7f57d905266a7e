/*
 * Stands between a file promise and a set of native functions. Calls to open, close or report go
 * straight to the promise, and `open` also keeps the data source it returns. For an asynchronous
 * promise, listeners on that source hand its events on to the native functions as plain values,
 * some with the event itself. `close` uses the kept source to remove these listeners, so it
 * belongs after `open`.
 */
import { define, is, strict } from '../../kernel/asc';
import type { Event } from '../events/Event';
import { IEventDispatcher } from '../events/IEventDispatcher';
import type { ErrorEvent, HTTPStatusEvent, ProgressEvent } from '../events/statusEvents';
import { addUnbacked } from '../native/utils/surface';
import type { IDataInput } from '../utils/IDataInput';
import { IFilePromise } from './IFilePromise';

/**
 * The single list of native names: the interface below takes its member types from it, and the
 * static block installs the members on the prototype.
 */
const NATIVE = [
  'nativeInitMethodClosures',
  'nativeOnDataSourceEvent',
  'nativeOnDataSourceProgress',
  'nativeOnDataSourceIOError',
  'nativeOnDataSourceSecurityError',
  'nativeOnHTTPStatus',
] as const;
export interface FilePromiseWrapper extends Readonly<Record<(typeof NATIVE)[number], (...values: unknown[]) => void>> {}
/**
 * Passes a file promise to the operating system, which then writes the file itself. No supported platform can do that,
 * so the constructor throws.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the interface declares members that are added to the prototype
export class FilePromiseWrapper {
  readonly _filePromise: IFilePromise;
  _dataSource: IDataInput | null = null;
  constructor(promise: IFilePromise) {
    this._filePromise = strict(promise, IFilePromise)!;
    // Hands over the methods themselves, not their results. That is why `relativePath` and
    // `isAsync` are methods here, though the promise has them as properties: each call reads the
    // current value.
    this.nativeInitMethodClosures(this.open, this.close, this.reportError, this.relativePath, this.isAsync);
  }
  get filePromise(): IFilePromise {
    return this._filePromise;
  }
  open(): IDataInput | null {
    this._dataSource = this._filePromise.open();
    // The source is only known once the promise is open, so listening can't begin earlier.
    if (this._filePromise.isAsync) this.__listen('addEventListener');
    return this._dataSource;
  }
  close(): void {
    // Listeners go first, so events that the source sends while the promise closes are no longer
    // passed on.
    if (this._filePromise.isAsync) this.__listen('removeEventListener');
    this._filePromise.close();
  }
  reportError(event: ErrorEvent): void {
    this._filePromise.reportError(event);
  }
  relativePath(): string {
    return this._filePromise.relativePath;
  }
  isAsync(): boolean {
    return this._filePromise.isAsync;
  }
  /**
   * Adding and removing share this code, with the method's name as the parameter, so both cover
   * the same types and handlers. A source that is null or can't send events is skipped.
   */
  __listen(change: 'addEventListener' | 'removeEventListener'): void {
    if (!is(this._dataSource, IEventDispatcher)) return;
    const source = this._dataSource as unknown as IEventDispatcher;
    for (const type of ['open', 'close', 'complete']) source[change](type, this.onDataSourceEvent);
    for (const type of ['progress', 'socketData']) source[change](type, this.onDataSourceProgress);
    source[change]('ioError', this.onDataSourceIOError);
    source[change]('securityError', this.onDataSourceSecurityError);
    for (const type of ['httpStatus', 'httpResponseStatus']) source[change](type, this.onHTTPStatus);
  }
  onDataSourceEvent(event: Event): void {
    this.nativeOnDataSourceEvent(event.type);
  }
  onDataSourceProgress(event: ProgressEvent): void {
    this.nativeOnDataSourceProgress(event.bytesLoaded, event.bytesTotal);
  }
  onDataSourceIOError(event: ErrorEvent): void {
    this.nativeOnDataSourceIOError(event.text, event.errorID, event);
  }
  onDataSourceSecurityError(event: ErrorEvent): void {
    this.nativeOnDataSourceSecurityError(event.text, event.errorID, event);
  }
  onHTTPStatus(event: HTTPStatusEvent): void {
    this.nativeOnHTTPStatus(event.status, event);
  }
  static {
    addUnbacked(FilePromiseWrapper.prototype, { failing: NATIVE });
    define(this, 'flash.desktop::FilePromiseWrapper');
  }
}
