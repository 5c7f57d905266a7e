import { define, type int, type uint } from '../../../kernel/asc';
import { Event } from '../../events/Event';
import type { Sound } from '../../media/Sound';
import type { SoundChannel } from '../../media/SoundChannel';
import { SoundMixer } from '../../media/SoundMixer';
import type { SWFSoundEnvelope } from '../format/swf/data/SWFSoundInfo';
import { hasPart } from './soundPart';
import { FADE_TIME, Ramp, type WebAudioNodes } from './WebAudioNodes';

const FULL_LEVEL = 32768;
/** Positions in envelopes count samples at this rate, in Hz, whatever the sample rate of the sound. */
const ENVELOPE_RATE = 44100;
/** How many milliseconds an envelope may be longer than the sound due to rounding. */
const ROUNDING = 2;
/** The most repetitions for which envelopes are scheduled in advance. Further repetitions start with a short gap. */
const MAX_ENVELOPES = 100;

/**
 * Plays a sound that a film has started. Times are in milliseconds; a negative duration means up to the end of the
 * sound.
 */
export class SoundChannelInternal {
  private _channel: SoundChannel | null = null;
  constructor(
    readonly _sound: Sound,
    readonly _startTime: int,
    readonly _duration: int,
    public _loops: uint,
    readonly _envelope: readonly SWFSoundEnvelope[],
  ) {
    this.__play();
  }
  /**
   * True while the sound is playing. Asks `SoundMixer`, because this object isn't notified when all sounds are stopped.
   */
  get isPlaying(): boolean {
    return this._channel !== null && SoundMixer.__channels.has(this._channel);
  }
  stop(): void {
    this._channel?.stop();
  }
  /** Starts the sound. Its repetitions follow each other without gaps. */
  __play(): void {
    const hasSingleEnvelope = this.hasSingleEnvelope();
    const passes = hasSingleEnvelope ? this._loops : Math.min(this._loops, MAX_ENVELOPES);
    this._loops -= passes;
    const channel = this._sound.__play(this._startTime, passes, null, this._duration, (begun, nodes) => {
      this.fade(begun, nodes);
      this.scheduleEnvelope(nodes, 0, hasSingleEnvelope ? Number.POSITIVE_INFINITY : begun.__getPassLength());
    });
    channel.addEventListener(Event.SOUND_COMPLETE, () => {
      if (this._loops > 0) this.__play();
    });
    this._channel = channel;
    const { _webAudioNodes: nodes } = channel;
    if (!nodes || hasSingleEnvelope) return;
    // The envelopes of later repetitions are scheduled after the sound has started, because many would delay its start.
    const pass = channel.__getPassLength();
    for (let i = 1; i < passes; i++) this.scheduleEnvelope(nodes, i * pass - channel.__getPlayed(), pass);
  }
  /**
   * Returns whether one envelope covers all repetitions, because its level is constant or it is longer than one
   * repetition. Other envelopes start again with each repetition.
   */
  private hasSingleEnvelope(): boolean {
    const rest = this._sound.length - this._startTime;
    const pass = this._duration < 0 ? rest : Math.min(this._duration, rest);
    const [first] = this._envelope;
    return (
      this._envelope.every((p) => p.leftLevel === first?.leftLevel && p.rightLevel === first.rightLevel) ||
      this._envelope.some(({ pos44 }) => (1000 * pos44) / ENVELOPE_RATE > pass + ROUNDING)
    );
  }
  /**
   * Fades the sound in and out to avoid clicks. MP3 sounds that are played without the silence at their start aren't
   * faded in, because the start of short effects would be lost. They are only faded out if they are cut short.
   */
  private fade(channel: SoundChannel, nodes: WebAudioNodes): void {
    const seconds = channel.__getLength();
    const isExact = this._sound._buffer !== null && hasPart(this._sound._buffer);
    if (!isExact) nodes.smoothVolume(0, 1);
    if (this._duration >= 0 || !isExact) nodes.smoothVolume(1, 0, seconds, false);
    // Safari starts one repetition too many. This silences it.
    else if (channel._loops > 1) nodes.smoothVolume(1, 0, seconds + FADE_TIME, false, 1000 * FADE_TIME);
  }
  /**
   * Schedules the envelope of a repetition that starts in `start` seconds. Points at its end are set one sample early,
   * so that they don't change the start of the next repetition.
   */
  private scheduleEnvelope(nodes: WebAudioNodes, start: number, length: number): void {
    nodes.pan(0, start);
    for (const { pos44, leftLevel, rightLevel } of this._envelope) {
      const at = start + Math.min(pos44 / ENVELOPE_RATE, length - 1 / ENVELOPE_RATE);
      const ramp = pos44 ? Ramp.LINEAR : Ramp.NONE;
      nodes.leftPeak(leftLevel / FULL_LEVEL, at, ramp);
      nodes.rightPeak(rightLevel / FULL_LEVEL, at, ramp);
    }
  }
  static {
    define(this, 'flash.__native.format.swf.media::SoundChannelInternal', { plain: true });
  }
}
