import { ASError, define, int, scheduler, strict, type uint } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { lengthOf, startOf } from '../native/sound/soundPart';
import { FADE_TIME, WebAudioNodes } from '../native/sound/WebAudioNodes';
import { SoundMixer } from './SoundMixer';
import { SoundTransform } from './SoundTransform';

export type Shaping = (channel: SoundChannel, nodes: WebAudioNodes) => void;

/** Plays a sound once or repeatedly. If the sound isn't decoded yet, the channel waits. */
export class SoundChannel extends EventDispatcher {
  _buffer: AudioBuffer | null = null;
  /** The position in the sound at which each repetition starts, in seconds. */
  _offset = 0;
  /** The duration of one repetition in seconds. Negative: to the end of the sound. */
  _duration = -1;
  _loops: int = 1;
  /** The time at which the channel has started to play, in seconds on the clock of the audio context. */
  _startedAt = 0;
  _source: AudioBufferSourceNode | null = null;
  _webAudioNodes: WebAudioNodes | null = null;
  readonly _soundTransform = new SoundTransform();
  /** Called when the channel starts to play. Can schedule later changes of the volume. */
  _shape: Shaping | null = null;
  /** The id of a timer that ends the channel if no sound can be played. 0: none. */
  _timeout: uint = 0;
  constructor() {
    super();
    SoundMixer.__channels.add(this);
  }
  __init(offset: number, duration: number, loops: int, shape: Shaping | null = null): this {
    this._offset = Math.max(offset || 0, 0);
    this._duration = duration;
    this._loops = Math.max(loops, 1);
    this._shape = shape;
    return this;
  }
  /** Returns the duration of one repetition in seconds. */
  __getPassLength(): number {
    const rest = this._buffer ? Math.max(lengthOf(this._buffer) - this._offset, 0) : 0;
    return this._duration < 0 ? rest : Math.min(this._duration, rest);
  }
  /** Returns the duration of all repetitions together, in seconds. */
  __getLength(): number {
    return this.__getPassLength() * this._loops;
  }

  /** Returns for how many seconds the channel has been playing. */
  __getPlayed(): number {
    return (WebAudioNodes.__ctx?.currentTime ?? 0) - this._startedAt;
  }

  /**
   * Starts to play a decoded sound, unless the channel was stopped while it waited. All repetitions are played by one
   * audio node in a loop, so that there are no gaps.
   */
  __connect(buffer: AudioBuffer | null): void {
    if (!SoundMixer.__channels.has(this)) return;
    this._buffer = buffer;
    const ctx = WebAudioNodes.__ctx;
    const destination = SoundMixer.__getDestination();
    const length = this.__getLength();
    if (!ctx || !destination || !buffer || !length) {
      this.__scheduleEnd(0);
      return;
    }
    const source = ctx.createBufferSource();
    source.buffer = buffer;
    source.loop = this._loops > 1;
    const start = startOf(buffer) + this._offset;
    source.loopStart = start;
    source.loopEnd = start + this.__getPassLength();
    source.onended = () => this.__onEnded();
    const nodes = new WebAudioNodes();
    nodes.connect(source, destination);
    nodes.set(this._soundTransform);
    this._shape?.(this, nodes);
    source.start(0, start, length); // the volume must be set first, because the sound starts immediately
    // phones of 2019 ignore the duration if the sound is repeated
    if (source.loop) source.stop(ctx.currentTime + length + FADE_TIME);
    this._source = source;
    this._startedAt = ctx.currentTime;
    this._webAudioNodes = nodes;
    if (ctx.state !== 'running') this.__scheduleEnd(length);
  }
  /** Ends the channel after this time, even if the browser can't play sound. */
  __scheduleEnd(seconds: number): void {
    this._timeout = scheduler.setTimeout(
      () => {
        if (!this._source || !this.__getPlayed()) this.__onEnded();
      },
      Math.min(seconds * 1000, int.MAX_VALUE),
    );
  }
  __onEnded(): void {
    this.__release();
    this.__end();
    this.dispatchEvent(new Event(Event.SOUND_COMPLETE));
  }
  __end(): void {
    SoundMixer.__channels.delete(this);
    this.__stop();
    this._buffer = null;
  }
  /** Stops the sound. It fades out quickly, because an abrupt end would be heard as a click. */
  __stop(): void {
    scheduler.clearTimeout(this._timeout);
    const { _source: source, _webAudioNodes: nodes } = this;
    const now = WebAudioNodes.__ctx?.currentTime ?? 0;
    if (!source || !nodes || now === this._startedAt) {
      this.__release();
      return;
    }
    nodes.fade(0);
    source.onended = () => release(source, nodes);
    source.stop(now + FADE_TIME);
    this._source = this._webAudioNodes = null;
  }
  __release(): void {
    if (this._source && this._webAudioNodes) release(this._source, this._webAudioNodes);
    this._source = this._webAudioNodes = null;
  }
  /** Stops the sound. Doesn't dispatch "soundComplete", which is only for sounds that have played to their end. */
  stop(): void {
    this.__end();
  }

  /** The position in the sound, in milliseconds. 0 while the channel waits, and again from "soundComplete" on. */
  get position(): int {
    if (!this._source) return 0;
    const played = this.__getPlayed();
    const pass = this.__getPassLength();
    return (((played < this.__getLength() ? played % pass : pass) + this._offset) * 1000) | 0;
  }
  /** To change the volume, change the returned object and assign it again. */
  get soundTransform(): SoundTransform {
    return this._soundTransform;
  }
  set soundTransform(value: SoundTransform | null) {
    const given = strict(value, SoundTransform);
    if (!given) throw new ASError('Parameter sndTransform must be non-null.', 2007);
    this.__setTransform(given);
  }
  __setTransform(transform: SoundTransform): void {
    this._soundTransform.__copyFrom(transform);
    this._webAudioNodes?.set(transform, this.__getPlayed() ? FADE_TIME : 0);
  }
  get leftPeak(): number {
    return 0;
  }
  get rightPeak(): number {
    return 0;
  }
  static {
    define(this, 'flash.media::SoundChannel', { final: true });
  }
}

function release(source: AudioBufferSourceNode, nodes: WebAudioNodes): void {
  source.onended = null;
  source.disconnect();
  nodes.disconnect();
}
