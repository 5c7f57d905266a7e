import { define, toNumber } from '../../../kernel/asc';
import { ObjectPool } from '../utils/ObjectPool';

/** How a gain comes to its new value: at that moment, or on the way there. */
export const Ramp = { NONE: 0, LINEAR: 1, EXPONENTIAL: 2 } as const;
type Ramp = (typeof Ramp)[keyof typeof Ramp];

/** Seconds in which a level can change without a click. */
export const FADE_TIME = 0.01;
/** An exponential ramp never reaches 0. */
const SILENCE = 0.0001;

const toLevel = (value: number, least: number): number => {
  const level = toNumber(value);
  return Number.isNaN(level) || level === Number.POSITIVE_INFINITY ? 0 : Math.min(Math.max(level, least), 1);
};

/**
 * The levels of a playing sound, or of all: its left and right sides pass a gain each, then both pass the master gain. The nodes come
 * from pools. Delays are seconds from now on the audio clock.
 */
export class WebAudioNodes {
  static __ctx: BaseAudioContext | null = null;
  static __poolGain: ObjectPool<GainNode>;
  static __poolMerger: ObjectPool<ChannelMergerNode>;
  static __poolSplitter: ObjectPool<ChannelSplitterNode>;
  static __poolSplitterMono: ObjectPool<ChannelSplitterNode>;

  _stereo = true;
  _splitter: ChannelSplitterNode | null = null;
  _gainLeft: GainNode | null = null;
  _gainRight: GainNode | null = null;
  _merger: ChannelMergerNode | null = null;
  _gainMaster: GainNode | null = null;

  /** All nodes are made in this context from now on. */
  static __init(ctx: BaseAudioContext): void {
    WebAudioNodes.__ctx = ctx;
    const disconnect = (node: AudioNode) => node.disconnect();
    WebAudioNodes.__poolGain = new ObjectPool(() => ctx.createGain(), disconnect);
    WebAudioNodes.__poolMerger = new ObjectPool(() => ctx.createChannelMerger(2), disconnect);
    WebAudioNodes.__poolSplitter = new ObjectPool(() => ctx.createChannelSplitter(2), disconnect);
    WebAudioNodes.__poolSplitterMono = new ObjectPool(() => ctx.createChannelSplitter(1), disconnect);
  }

  /** Without an input, that is what connects to `getConnector()`. A sound with one channel goes to both sides. */
  connect(input: AudioBufferSourceNode | null, output: AudioNode): void {
    this._stereo = (input?.buffer?.numberOfChannels ?? 2) > 1;
    const splitter = (this._stereo ? WebAudioNodes.__poolSplitter : WebAudioNodes.__poolSplitterMono).get();
    const left = WebAudioNodes.takeGain();
    const right = WebAudioNodes.takeGain();
    const merger = WebAudioNodes.__poolMerger.get();
    const master = WebAudioNodes.takeGain();
    input?.connect(splitter);
    splitter.connect(left, 0);
    splitter.connect(right, this._stereo ? 1 : 0);
    left.connect(merger, 0, 0);
    right.connect(merger, 0, 1);
    merger.connect(master);
    master.connect(output);
    this._splitter = splitter;
    this._gainLeft = left;
    this._gainRight = right;
    this._merger = merger;
    this._gainMaster = master;
  }
  /** At full level. It keeps its last one until now: who gave it back may still be heard for a moment. */
  private static takeGain(): GainNode {
    const node = WebAudioNodes.__poolGain.get();
    const time = WebAudioNodes.__ctx?.currentTime ?? 0;
    node.gain.cancelScheduledValues(time);
    node.gain.setValueAtTime(1, time);
    return node;
  }
  disconnect(): void {
    (this._stereo ? WebAudioNodes.__poolSplitter : WebAudioNodes.__poolSplitterMono).release(this._splitter);
    WebAudioNodes.__poolMerger.release(this._merger);
    for (const gain of [this._gainLeft, this._gainRight, this._gainMaster]) WebAudioNodes.__poolGain.release(gain);
    this._splitter = this._merger = this._gainLeft = this._gainRight = this._gainMaster = null;
  }
  getConnector(): AudioNode | null {
    return this._splitter;
  }

  volume(value: number, delay = 0, mode: Ramp = Ramp.NONE): void {
    if (this._gainMaster) WebAudioNodes.__setValue(this._gainMaster.gain, toLevel(value, 0), delay, mode);
  }
  leftPeak(value: number, delay = 0, mode: Ramp = Ramp.NONE): void {
    if (this._gainLeft) WebAudioNodes.__setValue(this._gainLeft.gain, toLevel(value, 0), delay, mode);
  }
  rightPeak(value: number, delay = 0, mode: Ramp = Ramp.NONE): void {
    if (this._gainRight) WebAudioNodes.__setValue(this._gainRight.gain, toLevel(value, 0), delay, mode);
  }
  /** -1: only the left side, 1: only the right. */
  pan(value: number, delay = 0, mode: Ramp = Ramp.NONE): void {
    const pan = toLevel(value, -1);
    this.leftPeak(pan > 0 ? 1 - pan : 1, delay, mode);
    this.rightPeak(pan < 0 ? 1 + pan : 1, delay, mode);
  }
  /** As a sound transform says, at once or within some seconds. */
  set({ volume, pan }: { readonly volume: number; readonly pan: number }, seconds = 0): void {
    const mode = seconds ? Ramp.LINEAR : Ramp.NONE;
    if (seconds)
      for (const gain of [this._gainMaster, this._gainLeft, this._gainRight]) if (gain) WebAudioNodes.hold(gain.gain);
    this.volume(volume, seconds, mode);
    this.pan(pan, seconds, mode);
  }
  /** From the level of this moment. */
  fade(value: number, seconds = FADE_TIME): void {
    if (this._gainMaster) WebAudioNodes.hold(this._gainMaster.gain);
    this.volume(value, seconds, Ramp.LINEAR);
  }
  /** A short way from one volume to another, so that nothing clicks: in from `delay` on, or out until then. */
  smoothVolume(from: number, to: number, delay = 0, fadeIn = true, ms = 30): void {
    const [start, end] = fadeIn ? [delay, delay + ms / 1000] : [delay - ms / 1000, delay];
    this.volume(from || SILENCE, start);
    this.volume(to || SILENCE, end, Ramp.EXPONENTIAL);
  }

  static __setValue(param: AudioParam, value: number, delay = 0, mode: Ramp = Ramp.NONE): void {
    if (!WebAudioNodes.__ctx) return;
    const time = Math.max(WebAudioNodes.__ctx.currentTime + delay, 0);
    if (mode === Ramp.EXPONENTIAL) param.exponentialRampToValueAtTime(value || SILENCE, time);
    else if (mode === Ramp.LINEAR) param.linearRampToValueAtTime(value, time);
    else param.setValueAtTime(value, time);
  }
  /** What was scheduled is off. The next ramp starts from the level of this moment. */
  private static hold(param: AudioParam): void {
    if (!WebAudioNodes.__ctx) return;
    const { currentTime } = WebAudioNodes.__ctx;
    const { value } = param;
    param.cancelScheduledValues(currentTime);
    param.setValueAtTime(value, currentTime);
  }
  static {
    define(this, 'flash.__native.media::WebAudioNodes', { plain: true });
  }
}
