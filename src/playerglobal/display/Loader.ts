import {
  ArgumentError,
  ASError,
  as,
  define,
  e2e,
  type int,
  logError,
  logFailure,
  scheduler,
  strict,
  type uint,
} from '../../kernel/asc';
import { Event } from '../events/Event';
import { IOErrorEvent, ProgressEvent, SecurityErrorEvent } from '../events/statusEvents';
import type { UncaughtErrorEvents } from '../events/UncaughtErrorEvents';
import { readPictureSize } from '../native/bitmap/bitmapSources';
import { setReferenceCountByClass, setReferenceCountByInstance } from '../native/display/filmUse';
import { getMimeType } from '../native/format/getMimeType';
import { leavingFilms, swf } from '../native/format/swf/registry';
import { SWF } from '../native/format/swf/SWF';
import { current } from '../native/now';
import { getDisplayObjectConstructor } from '../native/symbols/linkage';
import { prepareFilm } from '../native/symbols/prepareFilm';
import { createRoot, createSymbol, getOwnSymbolNames, proxyDefinition } from '../native/symbols/symbolFactory';
import { URLLoader } from '../net/URLLoader';
import { URLLoaderDataFormat } from '../net/URLLoaderDataFormat';
import { URLRequest } from '../net/URLRequest';
import { ApplicationDomain } from '../system/ApplicationDomain';
import { Capabilities } from '../system/Capabilities';
import { catalog } from '../system/catalogs';
import { LoaderContext } from '../system/LoaderContext';
import { ByteArray } from '../utils/ByteArray';
import { Bitmap } from './Bitmap';
import { BitmapData } from './BitmapData';
import { type DisplayObject, requireGiven } from './DisplayObject';
import { DisplayObjectContainer } from './DisplayObjectContainer';
import { LoaderInfo } from './LoaderInfo';

const FILM = 'application/x-shockwave-flash';
const JPEG = 'image/jpeg';
const GIF = 'image/gif';
/** The picture formats that the codec module decodes. The browser decodes all others. */
const CODEC_TYPES = ['image/png', JPEG, 'image/vnd.ms-photo', GIF];
/** The types that `getMimeType` can return for SVG files. */
const SVG_TYPES = ['image/svg', 'image/svg-xml', 'text/xml'];

/** Loads a film or a picture and adds it as a child. `contentLoaderInfo` dispatches events about the progress. */
export class Loader extends DisplayObjectContainer {
  /** The number of URLs that were generated so far, for content that is loaded from memory and has none. */
  static sDynamicDataUID: int = 0;

  declare _contentLoaderInfo: LoaderInfo;
  /** The download of the content. Null if the content is loaded from memory. */
  declare _loader: URLLoader | null;
  declare _swf: SWF | null;
  /** The picture that the browser is decoding. Null: none. */
  declare _image: HTMLImageElement | null;
  /** The id of the timer that dispatches "init" and "complete" for a picture from memory. 0: none. */
  declare __completionTimer: uint;
  /** The bitmap into which the picture is loaded. Null: a new one. */
  declare _predefinedData: BitmapData | null;
  constructor() {
    super();
    this._contentLoaderInfo = new LoaderInfo();
    this._contentLoaderInfo._loader = this;
  }

  get content(): DisplayObject | null {
    return this._contentLoaderInfo._content;
  }
  get contentLoaderInfo(): LoaderInfo {
    return this._contentLoaderInfo;
  }
  get uncaughtErrorEvents(): UncaughtErrorEvents {
    return this._contentLoaderInfo.uncaughtErrorEvents;
  }
  load(request: URLRequest, context: LoaderContext | null = null): void {
    const given = requireGiven(strict(request, URLRequest), 'request');
    const strictContext = strict(context, LoaderContext);
    this.__unload();
    const loader = new URLLoader();
    loader.dataFormat = URLLoaderDataFormat.BINARY;
    loader.addEventListener(ProgressEvent.PROGRESS, () =>
      this._contentLoaderInfo.__setProgress(loader.bytesLoaded, loader.bytesTotal),
    );
    loader.addEventListener(Event.COMPLETE, () => {
      const bytes = loader.data as ByteArray;
      this._contentLoaderInfo._bytes = bytes;
      this.__loadBytes(bytes, true);
    });
    for (const type of [IOErrorEvent.IO_ERROR, SecurityErrorEvent.SECURITY_ERROR])
      loader.addEventListener(type, (event) => this._contentLoaderInfo.dispatchEventAsync(event));
    this._loader = loader;
    loader.load(given);
    this.__setupLoaderInfo(given._url!, strictContext);
  }
  loadBytes(bytes: ByteArray, context: LoaderContext | null = null): void {
    const given = requireGiven(strict(bytes, ByteArray), 'bytes');
    const strictContext = strict(context, LoaderContext);
    if (!given.length)
      throw new ArgumentError('The ByteArray parameter in Loader.loadBytes() must have length greater than 0.', 2100);
    this.__unload();
    const url = `${this._contentLoaderInfo.loaderURL}/[[DYNAMIC]]/${++Loader.sDynamicDataUID}`;
    this.__setupLoaderInfo(url, strictContext).__loadBytes(given, false);
  }
  /**
   * Cancels the download, or the decoding of the picture by the browser. A film that was already downloaded is
   * displayed nevertheless.
   */
  close(): void {
    this._loader?.close();
    this.__forgetImage();
  }
  unload(): void {
    this.__unload();
    this._contentLoaderInfo.dispatchEvent(new Event(Event.UNLOAD));
  }
  /** Unloads the content and stops its clips and sounds. The film is removed from memory once nothing uses it. */
  unloadAndStop(_gc = true): void {
    this.__unload(true);
    this._contentLoaderInfo.dispatchEvent(new Event(Event.UNLOAD));
  }
  /** Creates an object that shows the symbol which the film exports by this name. Returns null if there is none. */
  createSymbol(name: string): object | null {
    const wanted = as(name, String);
    if (!this._swf) throw new ASError('No swf file is uploaded.');
    return wanted === null ? null : createSymbol(this._swf, wanted);
  }
  getOwnSymbolNames(): string[] {
    return this._swf ? getOwnSymbolNames(this._swf) : [];
  }
  override toString(): string {
    return '[object Loader]';
  }
  /** Increments a use count that keeps the film of `x` in memory even if none of its objects is on the stage. */
  static incrementReferenceCount(x: object): void {
    countUse(x, 1);
  }
  static decrementReferenceCount(x: object): void {
    countUse(x, -1);
  }
  static resetReferenceCount(x: object): void {
    countUse(x, 0);
  }

  __setupLoaderInfo(url: string, context: LoaderContext | null): this {
    const info = this._contentLoaderInfo;
    info._url ??= URLRequest.__absoluteURL(url);
    if (context?.applicationDomain) info._applicationDomain = context.applicationDomain.__clone().__strict();
    return this;
  }
  /**
   * Loads a film or a picture from memory. `sync`: if true, pictures of the `CODEC_TYPES` are complete when this
   * returns, and "complete" was dispatched. Other content may be completed later.
   */
  __loadBytes(bytes: ByteArray, sync: boolean): void {
    const info = this._contentLoaderInfo;
    const sniffed = getMimeType(bytes);
    const type = SVG_TYPES.includes(sniffed) ? 'image/svg+xml' : sniffed;
    info._contentType = type;
    if (type === FILM) this.__loadFilm(bytes, sync ? info._url : null);
    else if (CODEC_TYPES.includes(type) && !(type === GIF && Capabilities.CONSTS.chakra))
      this.__createBitmapFromEncoded(bytes, sync);
    else this.__decompressImageByBrowser(bytes);
  }
  __fail(reason: string): void {
    this._contentLoaderInfo.dispatchEventAsync(new IOErrorEvent(IOErrorEvent.IO_ERROR, false, false, reason));
  }

  // loading films

  __loadFilm(bytes: ByteArray, url: string | null): void {
    let film: SWF;
    try {
      film = SWF.createInstance(bytes, url);
    } catch (e) {
      logFailure(e);
      this.__fail(e2e(e).message);
      return;
    }
    this._swf = film;
    prepareFilm(
      film,
      () => this.__fromSWF(film),
      (reason) => this.__fail(reason),
    );
  }
  /**
   * Displays a film. Called after everything that it needs was loaded, such as its pictures and the films it imports.
   */
  __fromSWF(film: SWF): this {
    const info = this._contentLoaderInfo;
    this._swf = film;
    info._contentType = FILM;
    info._swfVersion = film.version;
    info._frameRate = film.frameRate;
    info._frameSize = film.frameSize;
    this.__setupDomain(film);
    info.__contentConstruct();
    if (this._swf !== film) return this; // a listener has unloaded the film
    const type = getDisplayObjectConstructor(film, 0);
    const root = type && createRoot(type, film, this, this.numChildren, info);
    current.stage?.__frames.__doHousekeeping();
    if (info._content !== root) return this; // the film has unloaded itself in its constructor or first frame
    info.__setProgress(0, film.sourceLength);
    if (this._swf === film) info.__contentComplete(); // else a listener has unloaded the film
    return this;
  }
  __setupDomain(film: SWF): void {
    const info = this._contentLoaderInfo;
    info._applicationDomain ??= new ApplicationDomain().__strict();
    const { uid } = film;
    info._applicationDomain.__swfInstanceUID = uid;
    info._applicationDomain.__ofFilm = (definition) => proxyDefinition(uid, definition);
    catalog.map(info._applicationDomain.__catalogName, film.getHash() ?? '', swf.isRegistered);
  }

  // loading pictures

  /**
   * Shows a picture as a bitmap. Only its size is read now; the pixels are decoded when they are first needed. `sync`:
   * true dispatches "complete" at once, false dispatches it later.
   */
  __createBitmapFromEncoded(bytes: ByteArray, sync: boolean): void {
    let size: ReturnType<typeof readPictureSize>;
    try {
      size = readPictureSize(bytes);
    } catch {
      logError('Not enough c++ memory');
      this.__fail('Not enough c++ memory');
      return;
    }
    if (!size) {
      logError('Decode head error');
      this.__fail('Decode head error');
      return;
    }
    const info = this._contentLoaderInfo;
    // Game code has access to the bytes if it has passed them to `loadBytes` (`sync` is false), or if they are those of
    // `contentLoaderInfo`. It could change them before the picture is decoded, so a copy is kept.
    const isPublic = !sync || bytes === info._bytes;
    const kept = isPublic ? new ByteArray().__fromByteArray(bytes, true) : bytes;
    this.__show(this.__createBitmapData(size.width, size.height).__fromEncoded(kept, null));
    if (sync) info.__contentComplete();
    else this.__completionTimer = scheduler.setTimeout(() => info.__contentComplete(), 0);
  }
  __decompressImageByBrowser(bytes: ByteArray): void {
    const { _contentType: type } = this._contentLoaderInfo;
    const image = new Image();
    this._image = image;
    image.onload = () => {
      this.__forgetImage();
      this.__createBitmapFromElement(image);
    };
    image.onerror = () => {
      this.__forgetImage();
      this.__fail('');
    };
    image.src = URL.createObjectURL(new Blob([bytes.__bytes as Uint8Array<ArrayBuffer>], { type: type ?? '' }));
  }
  __createBitmapFromElement(image: HTMLImageElement): void {
    try {
      image.width ||= 1;
      image.height ||= 1;
      const bitmapData = this.__createBitmapData(image.width, image.height);
      this.__show(bitmapData.__fromElement(image));
    } catch (e) {
      logFailure(e);
      this.__fail('');
      return;
    }
    this._contentLoaderInfo.__contentComplete();
  }
  __createBitmapData(width: int, height: int): BitmapData {
    const isTransparent = this._contentLoaderInfo._contentType !== JPEG;
    return this._predefinedData ?? new BitmapData(width, height, isTransparent, 0);
  }
  __show(bitmapData: BitmapData): void {
    const info = this._contentLoaderInfo;
    const bitmap = new Bitmap(bitmapData);
    bitmap.__rootInfo = info;
    info._content = bitmap;
    this.addChild(bitmap);
  }
  /** Stops waiting for the picture that the browser is decoding, and releases its URL. */
  __forgetImage(): void {
    if (!this._image) return;
    this._image.onload = this._image.onerror = null;
    URL.revokeObjectURL(this._image.src);
    this._image = null;
  }

  __unload(stop = false): void {
    const info = this._contentLoaderInfo;
    const film = this._swf;
    this._loader?.removeEventListeners();
    this._loader?.close();
    this._loader = null;
    this.__forgetImage();
    scheduler.clearTimeout(this.__completionTimer);
    film?.removeEventListeners();
    if (stop && film) leavingFilms.add(film);
    if (stop) this.__internal.__stopAllMovieClips(true, film?.uid ?? -1);
    this._swf = null;
    info._url = null;
    info._frameSize = null;
    info._applicationDomain = null;
    info._bytes = null;
    info._content?.parent?.removeChild(info._content);
    info._content = null;
  }
  static {
    define(this, 'flash.display::Loader', {
      defaults: {
        _loader: null,
        _swf: null,
        _image: null,
        __completionTimer: 0,
        _predefinedData: null,
      },
    });
  }
}

/**
 * Changes the use count of a film. `x`: one of the film's objects or classes. `delta`: 1 or -1 is added to the count, 0
 * resets it.
 */
function countUse(x: object, delta: int): void {
  if (typeof x === 'function') setReferenceCountByClass(x, delta);
  else setReferenceCountByInstance(x, delta);
}
