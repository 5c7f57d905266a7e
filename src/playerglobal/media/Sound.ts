import {
  ArgumentError,
  as,
  define,
  type int,
  logError,
  scheduler,
  strict,
  toNumber,
  type uint,
} from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { IOErrorEvent, ProgressEvent, SecurityErrorEvent } from '../events/statusEvents';
import { decoder, getAudioContext } from '../native/sound/audioContext';
import { lengthOf } from '../native/sound/soundPart';
import { URLRequest } from '../net/URLRequest';
import { URLStream } from '../net/URLStream';
import { ByteArray } from '../utils/ByteArray';
import { type Shaping, SoundChannel } from './SoundChannel';
import { SoundLoaderContext } from './SoundLoaderContext';
import { SoundTransform } from './SoundTransform';

/** The number of bytes that films store before MP3 data. */
const FILM_BYTES = 2;
/** Returns true if an MP3 frame starts at index `at`. */
const beginsFrame = (data: Uint8Array, at: int): boolean => data[at] === 0xff && data[at + 1]! >= 0xe0;

/** A sound. It is decoded once, and any number of channels can play it. */
export class Sound extends EventDispatcher {
  /** The decoded sound. Null: there is none, or it can't be decoded. It is played until the next load has succeeded. */
  _buffer: AudioBuffer | null = null;
  /** False if nothing was loaded yet, or if it can't be decoded. `play` then throws an error. */
  __isValid = false;
  /** Loads the sound's file. Null when the file is loaded or has failed. */
  __urlStream: URLStream | null = null;
  /** Represents the last decoding until it ends. The results of earlier ones are ignored. */
  __decoding: object | null = null;
  /** Callbacks of `__whenReady`. */
  __waiting: (() => void)[] = [];
  _request: URLRequest | null = null;
  _bytesLoaded: int = 0;
  _bytesTotal: int = 0;
  /** The request that was given to the constructor. If it has failed or was closed, `play` sends it again. */
  readonly _stream: URLRequest | null;
  constructor(stream: URLRequest | null = null, context: SoundLoaderContext | null = null) {
    super();
    this._stream = strict(stream, URLRequest);
    this.load(this._stream, context);
  }

  load(stream: URLRequest | null, context: SoundLoaderContext | null = null): void {
    strict(context, SoundLoaderContext);
    const request = strict(stream, URLRequest);
    if (!request) return;
    const urlStream = new URLStream();
    // sends the request a moment later, so the listeners below receive all events
    urlStream.load(new URLRequest(request.url));
    this.__urlStream?.close();
    this.__decoding = null;
    this.__isValid = true;
    this._request = request;
    this.__urlStream = urlStream;
    urlStream.addEventListener(ProgressEvent.PROGRESS, (event) => this.__onProgress(event as ProgressEvent));
    urlStream.addEventListener(Event.COMPLETE, () => {
      this.__urlStream = null;
      this.__loadCompressedDataFromArrayBuffer(urlStream._data.__bytes);
    });
    for (const type of [IOErrorEvent.IO_ERROR, SecurityErrorEvent.SECURITY_ERROR])
      urlStream.addEventListener(type, (event) => {
        this.__urlStream = null;
        this.__fail(event);
      });
    this.dispatchEventAsync(new Event(Event.OPEN));
  }
  __onProgress(event: ProgressEvent): void {
    this._bytesLoaded = event.bytesLoaded | 0;
    this._bytesTotal = event.bytesTotal | 0;
    this.dispatchEvent(event);
  }
  close(): void {
    this.__urlStream?.close();
    this.__urlStream = null;
    if (this._request) this.__decoding = null;
    this._request = null;
    this._bytesLoaded = this._bytesTotal = 0;
  }
  loadCompressedDataFromByteArray(bytes: ByteArray, bytesLength: uint): void {
    const { __bytes } = strict(bytes, ByteArray)!;
    this.__loadCompressedDataFromArrayBuffer(__bytes.subarray(0, toNumber(bytesLength) >>> 0));
  }
  /** Uncompressed samples aren't supported. They are handled like a file that can't be decoded. */
  loadPCMFromByteArray(
    bytes: ByteArray,
    samples: uint,
    format = 'float',
    _stereo = true,
    sampleRate: number = 44100,
  ): void {
    strict(bytes, ByteArray);
    toNumber(samples);
    as(format, String);
    toNumber(sampleRate);
    this.__refuse();
  }
  /** Decodes a sound file. `prepare` can change the decoded sound before it is played. */
  __loadCompressedDataFromArrayBuffer(data: Uint8Array, prepare?: (buffer: AudioBuffer) => void): void {
    const ctx = getAudioContext();
    const end = this.__beginDecoding();
    if (!ctx) {
      end(() => this.__complete(null));
      return;
    }
    const promise: Promise<unknown> | undefined = ctx.decodeAudioData(
      Sound.__getMP3ArrayBuffer(data),
      (buffer) =>
        end(() => {
          prepare?.(buffer);
          this.__complete(buffer);
        }),
      () => end(() => this.__refuse()),
    );
    promise?.catch(() => {}); // the callback has already handled the error
  }
  /** Decodes a sound file that is still being loaded by the caller. */
  __loadFile(file: Promise<Uint8Array>): void {
    const end = this.__beginDecoding();
    file.then(
      (data) => end(() => this.__loadCompressedDataFromArrayBuffer(data)),
      () => end(() => this.__fail(new IOErrorEvent(IOErrorEvent.IO_ERROR))),
    );
  }
  /** Plays the same data as another sound, as soon as that is decoded. If this fails, the sound is silent. */
  __share(source: Sound): void {
    const end = this.__beginDecoding();
    source.__whenReady(() =>
      end(() => {
        this._buffer = source._buffer;
        this.__callWaiting();
      }),
    );
  }
  /**
   * Begins a decoding, which replaces any earlier one. Returns a function that ends it and passes on its result, unless
   * it was replaced or cancelled.
   */
  __beginDecoding(): (passResult: () => void) => void {
    const decoding = {};
    this.__decoding = decoding;
    this.__isValid = true;
    return (passResult) => {
      if (this.__decoding !== decoding) return;
      this.__decoding = null;
      passResult();
    };
  }
  /**
   * Returns a copy of the data, because `decodeAudioData` detaches its buffer. The copy lacks the bytes that films store
   * before MP3 data, because some browsers don't accept them.
   */
  static __getMP3ArrayBuffer(data: Uint8Array): ArrayBuffer {
    return data.slice(beginsFrame(data, FILM_BYTES) ? FILM_BYTES : 0).buffer as ArrayBuffer;
  }
  __complete(buffer: AudioBuffer | null): void {
    this.__fromAudioBuffer(buffer);
    this.dispatchEventAsync(new Event(Event.COMPLETE));
  }
  /** Called when the browser can't decode the data. */
  __refuse(): void {
    if (!getAudioContext() || decoder.isPicky) {
      logError('Sound cannot be decoded by current browser');
      this.__complete(null);
      return;
    }
    this.__isValid = this.__isLoading();
    scheduler.handler(() => this.__fail(new IOErrorEvent(IOErrorEvent.IO_ERROR)))();
  }
  /**
   * Dispatches an error event, then ends the channels that wait for the sound. If a listener has started to load
   * another sound, they wait for that one instead.
   */
  __fail(event: Event): void {
    this.dispatchEvent(event);
    this.__callWaiting();
  }
  /** Sets the decoded sound, which may be shared with another object, and starts the waiting channels. */
  __fromAudioBuffer(buffer: AudioBuffer | null): void {
    this._buffer = buffer;
    this.__isValid = buffer !== null || !getAudioContext();
    this.__callWaiting();
  }
  __isLoading(): boolean {
    return this.__urlStream !== null || this.__decoding !== null;
  }
  /** Calls `done` as soon as there is a decoded sound, or nothing is being loaded any more. */
  __whenReady(done: () => void): void {
    this.__waiting.push(done);
    this.__callWaiting();
  }
  __callWaiting(): void {
    if (this._buffer || !this.__isLoading()) for (const done of this.__waiting.splice(0)) done();
  }

  play(startTime = 0, loops: int = 0, sndTransform: SoundTransform | null = null): SoundChannel {
    return this.__play(toNumber(startTime), toNumber(loops) | 0, strict(sndTransform, SoundTransform));
  }
  /** Starts to play. All times are in milliseconds. If the duration is negative, the sound plays to its end. */
  __play(
    startTime: number,
    loops: int,
    transform: SoundTransform | null,
    duration = -1,
    shape: Shaping | null = null,
  ): SoundChannel {
    getAudioContext();
    if (!this.__isValid && !decoder.isPicky) throw new ArgumentError('Invalid sound.', 2068);
    const channel = new SoundChannel().__init(startTime / 1000, duration / 1000, loops, shape);
    if (transform) channel.__setTransform(transform);
    if (!this._buffer && !this.__isLoading() && this._stream?.url) this.load(this._stream);
    this.__whenReady(() => channel.__connect(this._buffer));
    return channel;
  }
  extract(target: ByteArray, length: number, startPosition = -1): number {
    strict(target, ByteArray);
    toNumber(length);
    toNumber(startPosition);
    return 0;
  }

  get url(): string | null {
    return this._request?.url ?? null;
  }
  get isURLInaccessible(): boolean {
    return false;
  }
  /** The duration in milliseconds. */
  get length(): int {
    return this._buffer ? (lengthOf(this._buffer) * 1000) | 0 : 0;
  }
  get isBuffering(): boolean {
    return false;
  }
  get bytesLoaded(): int {
    return this._bytesLoaded;
  }
  get bytesTotal(): int {
    return this._bytesTotal;
  }
  get id3(): null {
    return null;
  }
  static {
    define(this, 'flash.media::Sound');
  }
}
