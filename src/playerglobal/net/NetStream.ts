import { define, type int, strict, type uint } from '../../kernel/asc';
import { type Named, strictNamed } from '../../kernel/named';
import type { BitmapData } from '../display/BitmapData';
import { EventDispatcher } from '../events/EventDispatcher';
import type { TagVideoFrame } from '../native/format/swf/tags/media';
import { VideoDecoder } from '../native/media/VideoDecoder';
import { addUnbacked } from '../native/utils/surface';
import { ByteArray } from '../utils/ByteArray';
import { NetConnection } from './NetConnection';
import type { NetStreamInfo, NetStreamMulticastInfo } from './netStatistics';

const microphones: Named<object> = { name: 'flash.media::Microphone' };
const cameras: Named<object> = { name: 'flash.media::Camera' };
const playOptions: Named<object> = { name: 'flash.net::NetStreamPlayOptions' };

/**
 * Decodes a video that is embedded in a film. The film's timeline selects the frame to show. Streams from a server
 * aren't supported.
 */
export class NetStream extends EventDispatcher {
  _characterID: uint = 0;
  _codecID: uint = 0;
  /** The compressed video frames by their number. Undefined if a frame shows the same picture as the one before. */
  _videoFramesTags: readonly (TagVideoFrame | undefined)[] = [];
  _nextFrame: int = -1;
  _currentFrame: int = -1;
  _videoDecoder: VideoDecoder | null = null;
  _disposed = false;

  // These properties are stored, but have no effect.
  audioReliable = false;
  audioSampleAccess = false;
  backBufferTime = 30;
  bufferTime = 1;
  bufferTimeMax = 0;
  checkPolicyFile = false;
  client: object | null = this;
  dataReliable = false;
  inBufferSeek = false;
  maxPauseBufferTime = 60;
  multicastAvailabilitySendToAll = false;
  multicastAvailabilityUpdatePeriod = Number.NaN;
  multicastFetchPeriod = Number.NaN;
  multicastPushNeighborLimit = Number.NaN;
  multicastRelayMarginDuration = Number.NaN;
  multicastWindowDuration = Number.NaN;
  useHardwareDecoder = true;
  useJitterBuffer = false;
  videoReliable = false;
  videoSampleAccess = false;
  videoStreamSettings: object | null = null;
  soundTransform: object | null = null;

  declare readonly backBufferLength: number;
  declare readonly bufferLength: number;
  declare readonly bytesLoaded: uint;
  declare readonly bytesTotal: uint;
  declare readonly currentFPS: number;
  declare readonly liveDelay: number;
  declare readonly time: number;
  declare readonly farID: string | null;
  declare readonly farNonce: string | null;
  declare readonly nearNonce: string | null;
  declare readonly multicastInfo: NetStreamMulticastInfo | null;
  declare readonly peerStreams: unknown[] | null;
  declare readonly info: NetStreamInfo | null;
  constructor(connection: NetConnection | null = null, _peerID = 'connectToFMS') {
    super();
    strict(connection, NetConnection);
  }

  __setCharacterID(id: uint): void {
    this._characterID = id;
  }
  __getCharacterID(): uint {
    return this._characterID;
  }
  __setCodecID(id: uint): void {
    this._codecID = id;
  }
  /** Selects the frame to show. Returns true if the picture must be decoded again. */
  __setFrameWithTag(frames: readonly TagVideoFrame[], frame: int): boolean {
    this._videoFramesTags = frames;
    this._nextFrame = frame;
    return frame !== this._currentFrame;
  }
  /** Returns the picture of the selected frame, which is decoded on demand. */
  __getPicture(): BitmapData | null {
    if (!this._disposed && this._nextFrame !== this._currentFrame) this.__seek(this._nextFrame);
    return this._videoDecoder?.getPicture() ?? null;
  }
  /**
   * Decodes all frames that are needed to show the frame `target`. Starts at the last key frame, or after the current
   * frame if that is later.
   */
  __seek(target: int): void {
    this._videoDecoder ??= VideoDecoder.create(this._codecID);
    const decoder = this._videoDecoder;
    if (!decoder) return;
    let first = target;
    while (first > 0 && first !== this._currentFrame + 1 && !decoder.isKeyFrame(this.__getData(first))) first--;
    for (let frame = first; frame <= target; frame++) {
      const data = this.__getData(frame);
      if (data) decoder.decode(data);
    }
    this._currentFrame = target;
  }
  __getData(frame: int): Uint8Array | null {
    return this._videoFramesTags[frame]?.videoData.__bytes ?? null;
  }
  dispose(): void {
    this._videoDecoder?.dispose();
    this._disposed = true;
  }
  get decodedFrames(): uint {
    return this._nextFrame + 1;
  }
  get objectEncoding(): uint {
    return NetConnection.defaultObjectEncoding;
  }

  // loading from a server isn't supported: these methods do nothing

  appendBytes(bytes: ByteArray): void {
    strict(bytes, ByteArray);
  }
  appendBytesAction(_netStreamAppendBytesAction: string): void {}
  attach(connection: NetConnection): void {
    strict(connection, NetConnection);
  }
  attachAudio(microphone: object): void {
    strictNamed(microphone, microphones);
  }
  attachCamera(theCamera: object, _snapshotMilliseconds: int = -1): void {
    strictNamed(theCamera, cameras);
  }
  close(): void {}
  onPeerConnect(subscriber: NetStream): boolean {
    strict(subscriber, NetStream);
    return false;
  }
  pause(): void {}
  play(..._rest: unknown[]): void {}
  play2(param: object): void {
    strictNamed(param, playOptions);
  }
  preloadEmbeddedData(param: object): void {
    strictNamed(param, playOptions);
  }
  publish(_name: string | null = null, _type: string | null = null): void {}
  receiveAudio(_flag: boolean): void {}
  receiveVideo(_flag: boolean): void {}
  receiveVideoFPS(_fps: number): void {}
  resume(): void {}
  seek(_offset: number): void {}
  send(_handlerName: string, ..._rest: unknown[]): void {}
  step(_frames: int): void {}
  togglePause(): void {}
  static {
    define(this, 'flash.net::NetStream');
    addUnbacked(this.prototype, {
      fixed: {
        backBufferLength: 0,
        bufferLength: 0,
        bytesLoaded: 0,
        bytesTotal: 0,
        currentFPS: 0,
        liveDelay: 0,
        time: 0,
        farID: null,
        farNonce: null,
        nearNonce: null,
        multicastInfo: null,
        peerStreams: null,
        info: null,
      },
    });
  }
}
