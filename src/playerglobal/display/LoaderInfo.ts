import { define, scheduler, settings, type uint } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { ProgressEvent } from '../events/statusEvents';
import { UncaughtErrorEvents } from '../events/UncaughtErrorEvents';
import { URLRequest } from '../net/URLRequest';
import type { ApplicationDomain } from '../system/ApplicationDomain';
import type { ByteArray } from '../utils/ByteArray';
import { Bitmap } from './Bitmap';
import type { DisplayObject } from './DisplayObject';
import type { Loader } from './Loader';

/**
 * Describes loaded content: its source, its type and the progress of loading. `Loader` sets the fields; for the
 * application, which no program loads, `Stage` does.
 */
export class LoaderInfo extends EventDispatcher {
  static readonly REGEXP_SLASH = /\\/g;
  /** Shared by all instances. Dispatches an event for every uncaught error. */
  static readonly _uncaughtErrorEvents = new UncaughtErrorEvents();

  _url: string | null = null;
  _content: DisplayObject | null = null;
  _contentType: string | null = null;
  /** Null for the application. */
  _loader: Loader | null = null;
  /** The size of a film's frame, or of the stage for the application. Null for pictures. */
  _frameSize: { readonly width: number; readonly height: number } | null = null;
  _bytes: ByteArray | null = null;
  _bytesLoaded: uint = 0;
  _bytesTotal: uint = 0;
  _swfVersion: uint = 40;
  _frameRate = 60;
  _actionScriptVersion: uint = 3;
  _parameters: object = {};
  _applicationDomain: ApplicationDomain | null = null;

  static getLoaderInfoByDefinition(_object: object): LoaderInfo | null {
    return null;
  }

  get loaderURL(): string {
    const base = (URLRequest.__base ?? location.href).replace(LoaderInfo.REGEXP_SLASH, '/');
    return `${base}${base.endsWith('/') ? '' : '/'}${settings.projectName || 'App'}.swf`;
  }
  get url(): string | null {
    return this._url;
  }
  get isURLInaccessible(): boolean {
    return true;
  }
  get bytesLoaded(): uint {
    return this._bytesLoaded;
  }
  get bytesTotal(): uint {
    return this._bytesTotal;
  }
  get swfVersion(): uint {
    return this._swfVersion;
  }
  get actionScriptVersion(): uint {
    return this._actionScriptVersion;
  }
  get frameRate(): number {
    return this._frameRate;
  }
  get parameters(): object {
    return this._parameters;
  }
  get width(): number {
    return this.__getSize('width');
  }
  get height(): number {
    return this.__getSize('height');
  }
  get contentType(): string | null {
    return this._contentType;
  }
  get sharedEvents(): EventDispatcher {
    return this;
  }
  get parentSandboxBridge(): object | null {
    return null;
  }
  set parentSandboxBridge(_value: object | null) {}
  get childSandboxBridge(): object | null {
    return null;
  }
  set childSandboxBridge(_value: object | null) {}
  get sameDomain(): boolean {
    return false;
  }
  get childAllowsParent(): boolean {
    return true;
  }
  get parentAllowsChild(): boolean {
    return true;
  }
  get loader(): Loader | null {
    return this._loader;
  }
  get content(): DisplayObject | null {
    return this._content;
  }
  get bytes(): ByteArray | null {
    return this._bytes;
  }
  get applicationDomain(): ApplicationDomain | null {
    return this._applicationDomain;
  }
  get uncaughtErrorEvents(): UncaughtErrorEvents {
    return LoaderInfo._uncaughtErrorEvents;
  }
  override toString(): string {
    return '[object LoaderInfo]';
  }

  /**
   * Returns the width or height of the content. For a loaded film, it is that of the film's frame, whatever the film
   * shows. For a bitmap, it is that of the picture, even if the bitmap is scaled. For other content, it is that of the
   * displayed object.
   */
  __getSize(side: 'width' | 'height'): number {
    const content = this._content;
    if (!content) return 0;
    const picture = content instanceof Bitmap ? content.bitmapData : null;
    return (this._frameSize ?? picture ?? content)[side];
  }
  /** Updates the progress, and dispatches "progress" if it has increased. It never decreases. */
  __setProgress(loaded: uint, total: uint): void {
    if (loaded <= this._bytesLoaded && total <= this._bytesTotal) return;
    this._bytesLoaded = Math.max(loaded, this._bytesLoaded);
    this._bytesTotal = Math.max(total, this._bytesTotal);
    this.dispatchEventAsync(
      new ProgressEvent(ProgressEvent.PROGRESS, false, false, this._bytesLoaded, this._bytesTotal),
    );
  }
  __contentConstruct(): void {
    this.dispatchEventAsync(new Event(Event.CONSTRUCT));
  }
  __contentComplete(): void {
    const content = this._content;
    this.__setProgress(this._bytesTotal, this._bytesTotal);
    const dispatch = scheduler.handler((type: string) => {
      if (this._content === content) this.dispatchEvent(new Event(type)); // else a listener has unloaded it
    });
    dispatch(Event.INIT);
    dispatch(Event.COMPLETE);
  }
  static {
    define(this, 'flash.display::LoaderInfo');
  }
}
