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
import { lengthOf } from '../native/sound/soundPart';
import { URLRequest } from '../net/URLRequest';
import { URLStream } from '../net/URLStream';
import { Capabilities } from '../system/Capabilities';
import { sound as socket } from '../system/sound';
import { ByteArray } from '../utils/ByteArray';
import { type Shaping, SoundChannel } from './SoundChannel';
import { SoundLoaderContext } from './SoundLoaderContext';
import { SoundMixer } from './SoundMixer';
import { SoundTransform } from './SoundTransform';

/** Input events after which browsers allow a page to play sound. */
const GESTURES = ['click', 'touchstart', 'touchend'];

/** Levels of support for MP3 data in the browser. */
const Decoder = {
  NONE: 0,
  /** The browser fails to decode some valid files. They are played as silence instead of causing an error. */
  PICKY: 1,
  /** The browser decodes all valid files, but only without the extra bytes that films store in front of them. */
  STRICT: 2,
  TOLERANT: 3,
} as const;
/** The number of bytes that films store before MP3 data. */
const FILM_BYTES = 2;
/** Returns true if an MP3 frame starts at index `at`. */
const beginsFrame = (data: Uint8Array, at: int): boolean => data[at] === 0xff && (data[at + 1] as number) >= 0xe0;

/** A sound. It is decoded once, and any number of channels can play it. */
export class Sound extends EventDispatcher {
  /** The only audio context of the page, created on first use. */
  static __ctx: BaseAudioContext | null = null;
  static __ctxDisabled = false;
  static __ctxDecoderLevel: int = Decoder.NONE;

  _buffer: AudioBuffer | null = null;
  /** True when decoding has ended, with or without success. */
  _bufferReady = false;
  /** True if there is no sound data yet, or if it can't be decoded. */
  _invalid = true;
  /** Channels that start to play when the data is decoded. */
  _queue: SoundChannel[] = [];
  __isDecoding = false;
  /**
   * Incremented by each new load and by `close`. The results of decodings that were started before are then ignored.
   */
  __loads: int = 0;
  _xhr: URLStream | null = null;
  _request: URLRequest | null = null;
  _bytesLoaded: int = 0;
  _bytesTotal: int = 0;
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
    const loading = new URLStream();
    // sends the request a moment later, so the listeners below receive all events
    loading.load(new URLRequest(request.url));
    this._xhr?.close();
    this.__cancelDecoding();
    this._invalid = false;
    this._request = request;
    this._xhr = loading;
    loading.addEventListener(ProgressEvent.PROGRESS, (event) => this.__onProgress(event as ProgressEvent));
    loading.addEventListener(Event.COMPLETE, () => {
      this._xhr = null;
      this.__loadCompressedDataFromArrayBuffer(loading._data.__bytes);
    });
    for (const type of [IOErrorEvent.IO_ERROR, SecurityErrorEvent.SECURITY_ERROR])
      loading.addEventListener(type, (event) => {
        this._xhr = null;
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
    this._xhr?.close();
    this._xhr = null;
    if (this._request) this.__cancelDecoding();
    this._request = null;
    this._bytesLoaded = this._bytesTotal = 0;
  }
  /** Ignores the result of the current decoding. */
  __cancelDecoding(): void {
    this.__loads++;
    this.__isDecoding = false;
  }
  loadCompressedDataFromByteArray(bytes: ByteArray, bytesLength: uint): void {
    const { __bytes } = strict(bytes, ByteArray) as ByteArray;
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
    this._invalid = false;
    this.__decodeAudioDataError();
  }
  /** Decodes a sound file. `prepare` can change the decoded sound before it is played. */
  __loadCompressedDataFromArrayBuffer(data: Uint8Array, prepare?: (buffer: AudioBuffer) => void): void {
    const ctx = Sound.__getCtx();
    this._invalid = false;
    if (!ctx) {
      this.__decodeAudioDataSuccess(null);
      return;
    }
    this.__isDecoding = true;
    const loads = ++this.__loads;
    const end = (tell: () => void): void => {
      if (this.__loads !== loads) return;
      this.__isDecoding = false;
      tell();
    };
    const promise: Promise<unknown> | undefined = ctx.decodeAudioData(
      Sound.__getMP3ArrayBuffer(data),
      (buffer) =>
        end(() => {
          prepare?.(buffer);
          this.__decodeAudioDataSuccess(buffer);
        }),
      () => end(() => this.__decodeAudioDataError()),
    );
    promise?.catch(() => {}); // the callback has already handled the error
  }
  /**
   * Returns a copy of the data, because `decodeAudioData` detaches its buffer. If the decoder doesn't accept the bytes
   * that films store before MP3 data, the copy lacks them.
   */
  static __getMP3ArrayBuffer(data: Uint8Array): ArrayBuffer {
    const isCut = Sound.__ctxDecoderLevel !== Decoder.TOLERANT && beginsFrame(data, FILM_BYTES);
    return data.slice(isCut ? FILM_BYTES : 0).buffer as ArrayBuffer;
  }
  __decodeAudioDataSuccess(buffer: AudioBuffer | null): void {
    this.__fromAudioBuffer(buffer);
    this.dispatchEventAsync(new Event(Event.COMPLETE));
  }
  __decodeAudioDataError(): void {
    Sound.__getCtx();
    if (Sound.__ctxDecoderLevel <= Decoder.PICKY) {
      logError('Sound cannot be decoded by current browser');
      this.__decodeAudioDataSuccess(null);
      return;
    }
    this._invalid = !this.__isLoading();
    scheduler.handler(() => this.__fail(new IOErrorEvent(IOErrorEvent.IO_ERROR)))();
  }
  /**
   * Dispatches an error event, then ends the channels that wait for the sound. If a listener has started to load
   * another sound, they wait for that one instead.
   */
  __fail(event: Event): void {
    this.dispatchEvent(event);
    this.__endQueue();
  }
  /** Sets the decoded sound, which may be shared with another object, and starts the waiting channels. */
  __fromAudioBuffer(buffer: AudioBuffer | null): void {
    this._buffer = buffer;
    this._bufferReady = true;
    this._invalid = !buffer && Sound.__getCtx() !== null;
    this.__endQueue();
  }
  __isLoading(): boolean {
    return this._xhr !== null || this.__isDecoding;
  }
  /** Starts the waiting channels. If there is no sound, they end, unless another one is still being loaded. */
  __endQueue(): void {
    if (!this._buffer && this.__isLoading()) return;
    for (const channel of this._queue.splice(0)) channel.__setBuffer(this._buffer).__connect();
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
    Sound.__getCtx();
    if (this._invalid && Sound.__ctxDecoderLevel !== Decoder.PICKY) throw new ArgumentError('Invalid sound.', 2068);
    const channel = new SoundChannel().__init(startTime / 1000, duration / 1000, loops, shape);
    if (transform) channel.__setTransform(transform);
    if (!this._buffer && !this.__isLoading() && this._stream?.url) this.load(this._stream);
    if (!this._buffer && this.__isLoading()) this._queue.push(channel);
    else channel.__setBuffer(this._buffer).__connect();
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

  static __getCtx(): BaseAudioContext | null {
    if (Sound.__ctx || Sound.__ctxDisabled) return Sound.__ctx;
    const { AudioContext, webkitAudioContext = AudioContext } = globalThis as HostAudio;
    if (webkitAudioContext) Sound.__useCtx(new webkitAudioContext());
    else Sound.__ctxDisabled = true;
    return Sound.__ctx;
  }
  static __useCtx(ctx: BaseAudioContext): void {
    const { iOS, macOS, browser } = Capabilities.CONSTS;
    if (iOS || macOS) logError('Not all sounds can be played on this device.');
    Sound.__ctx = ctx;
    if (iOS || macOS) Sound.__ctxDecoderLevel = Decoder.PICKY;
    else Sound.__ctxDecoderLevel = browser === 'Chrome' || browser === 'Opera' ? Decoder.TOLERANT : Decoder.STRICT;
    SoundMixer.__connect(ctx);
    ctx.onstatechange = Sound.__fixCtx;
    Sound.__fixCtx();
  }
  static __isSuspended(): boolean {
    return Sound.__ctx !== null && Sound.__ctx.state !== 'running';
  }
  /**
   * Phones only play sound after a touch, and interrupt it during calls. So the audio context is resumed now and after
   * each touch or click.
   */
  static __fixCtx(): void {
    if (!Sound.__isSuspended()) return;
    for (const type of GESTURES) addEventListener(type, Sound.__resumeCtx, true);
    Sound.__resumeCtx();
  }
  static __resumeCtx(): void {
    const ctx = Sound.__ctx as AudioContext | null;
    if (Sound.__isSuspended())
      ctx?.resume().catch(() => {}); // fails until the user has touched the page; each touch calls this method again
    else for (const type of GESTURES) removeEventListener(type, Sound.__resumeCtx, true);
  }
  static {
    define(this, 'flash.media::Sound');
    socket.hasContext = () => Sound.__getCtx() !== null;
    socket.isSuspended = Sound.__isSuspended;
    socket.setMute = (muted) => {
      SoundMixer.__setMute(muted);
      if (!muted) Sound.__resumeCtx(); // after a phone call, some phones don't resume sound by themselves
    };
  }
}
interface HostAudio {
  AudioContext?: typeof AudioContext;
  /** The name of this class in older browsers. */
  webkitAudioContext?: typeof AudioContext;
}
