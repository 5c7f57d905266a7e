import { define, toNumber } from '../../../kernel/asc';
import { ObjectPool } from '../utils/ObjectPool';

/**
 * How a volume changes to a new value. NONE: at once, at the given time. LINEAR and EXPONENTIAL: gradually until that
 * time.
 */
export const Ramp = { NONE: 0, LINEAR: 1, EXPONENTIAL: 2 } as const;
type Ramp = (typeof Ramp)[keyof typeof Ramp];

/** How long a volume change must take to avoid a click, in seconds. */
export const FADE_TIME = 0.01;
/** The target for exponential ramps to silence, because these can't reach 0. */
const SILENCE = 0.0001;

const toLevel = (value: number, least: number): number => {
  const level = toNumber(value);
  return Number.isNaN(level) || level === Number.POSITIVE_INFINITY ? 0 : Math.min(Math.max(level, least), 1);
};

/**
 * Controls the volume of one sound or of all sounds with a gain node for each side and a master gain node. The nodes
 * are pooled. Delays are in seconds from now.
 */
export class WebAudioNodes {
  static __ctx: BaseAudioContext | null = null;
  static __poolGain: ObjectPool<GainNode>;
  private static poolMerger: ObjectPool<ChannelMergerNode>;
  private static poolSplitter: ObjectPool<ChannelSplitterNode>;
  private static poolSplitterMono: ObjectPool<ChannelSplitterNode>;

  _stereo = true;
  private _splitter: ChannelSplitterNode | null = null;
  private _gainLeft: GainNode | null = null;
  private _gainRight: GainNode | null = null;
  private _merger: ChannelMergerNode | null = null;
  _gainMaster: GainNode | null = null;

  /** Sets the audio context in which all nodes are created. */
  static __init(ctx: BaseAudioContext): void {
    WebAudioNodes.__ctx = ctx;
    const disconnect = (node: AudioNode) => node.disconnect();
    WebAudioNodes.__poolGain = new ObjectPool(() => ctx.createGain(), disconnect);
    WebAudioNodes.poolMerger = new ObjectPool(() => ctx.createChannelMerger(2), disconnect);
    WebAudioNodes.poolSplitter = new ObjectPool(() => ctx.createChannelSplitter(2), disconnect);
    WebAudioNodes.poolSplitterMono = new ObjectPool(() => ctx.createChannelSplitter(1), disconnect);
  }

  /**
   * Connects the nodes between `input` and `output`. Without an input, connect sources to `getConnector()`. Mono sounds
   * go to both sides.
   */
  connect(input: AudioBufferSourceNode | null, output: AudioNode): void {
    this._stereo = (input?.buffer?.numberOfChannels ?? 2) > 1;
    const splitter = (this._stereo ? WebAudioNodes.poolSplitter : WebAudioNodes.poolSplitterMono).get();
    const left = WebAudioNodes.getGain();
    const right = WebAudioNodes.getGain();
    const merger = WebAudioNodes.poolMerger.get();
    const master = WebAudioNodes.getGain();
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
  /**
   * Returns a gain from the pool at full volume. The volume isn't reset earlier, because the previous sound may still
   * be audible for a moment after its nodes are released.
   */
  private static getGain(): GainNode {
    const node = WebAudioNodes.__poolGain.get();
    const time = WebAudioNodes.__ctx?.currentTime ?? 0;
    node.gain.cancelScheduledValues(time);
    node.gain.setValueAtTime(1, time);
    return node;
  }
  disconnect(): void {
    (this._stereo ? WebAudioNodes.poolSplitter : WebAudioNodes.poolSplitterMono).release(this._splitter);
    WebAudioNodes.poolMerger.release(this._merger);
    for (const gain of [this._gainLeft, this._gainRight, this._gainMaster]) WebAudioNodes.__poolGain.release(gain);
    this._splitter = this._merger = this._gainLeft = this._gainRight = this._gainMaster = null;
  }
  getConnector(): AudioNode | null {
    return this._splitter;
  }

  volume(value: number, delay = 0, mode: Ramp = Ramp.NONE): void {
    if (this._gainMaster) WebAudioNodes.setValue(this._gainMaster.gain, toLevel(value, 0), delay, mode);
  }
  leftPeak(value: number, delay = 0, mode: Ramp = Ramp.NONE): void {
    if (this._gainLeft) WebAudioNodes.setValue(this._gainLeft.gain, toLevel(value, 0), delay, mode);
  }
  rightPeak(value: number, delay = 0, mode: Ramp = Ramp.NONE): void {
    if (this._gainRight) WebAudioNodes.setValue(this._gainRight.gain, toLevel(value, 0), delay, mode);
  }
  /** Moves the sound to a side. -1: left only, 0: both sides, 1: right only. */
  pan(value: number, delay = 0, mode: Ramp = Ramp.NONE): void {
    const pan = toLevel(value, -1);
    this.leftPeak(pan > 0 ? 1 - pan : 1, delay, mode);
    this.rightPeak(pan < 0 ? 1 + pan : 1, delay, mode);
  }
  /** Applies a sound transform, at once or gradually within `seconds`. */
  set({ volume, pan }: { readonly volume: number; readonly pan: number }, seconds = 0): void {
    const mode = seconds ? Ramp.LINEAR : Ramp.NONE;
    if (seconds)
      for (const gain of [this._gainMaster, this._gainLeft, this._gainRight])
        if (gain) WebAudioNodes.holdValue(gain.gain);
    this.volume(volume, seconds, mode);
    this.pan(pan, seconds, mode);
  }
  /** Changes the volume gradually, starting from its current value. */
  fade(value: number, seconds = FADE_TIME): void {
    if (this._gainMaster) WebAudioNodes.holdValue(this._gainMaster.gain);
    this.volume(value, seconds, Ramp.LINEAR);
  }
  /**
   * Schedules a short volume change that avoids a click. It starts in `delay` seconds, or ends then if `fadeIn` is
   * false.
   */
  smoothVolume(from: number, to: number, delay = 0, fadeIn = true, ms = 30): void {
    const [start, end] = fadeIn ? [delay, delay + ms / 1000] : [delay - ms / 1000, delay];
    this.volume(from || SILENCE, start);
    this.volume(to || SILENCE, end, Ramp.EXPONENTIAL);
  }

  private static setValue(param: AudioParam, value: number, delay = 0, mode: Ramp = Ramp.NONE): void {
    if (!WebAudioNodes.__ctx) return;
    const time = Math.max(WebAudioNodes.__ctx.currentTime + delay, 0);
    if (mode === Ramp.EXPONENTIAL) param.exponentialRampToValueAtTime(value || SILENCE, time);
    else if (mode === Ramp.LINEAR) param.linearRampToValueAtTime(value, time);
    else param.setValueAtTime(value, time);
  }
  /** Cancels all scheduled changes and keeps the current value, so that the next ramp starts from there. */
  private static holdValue(param: AudioParam): void {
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
