import { define, type int, type uint } from '../../../kernel/asc';
import { Event } from '../../events/Event';
import type { Sound } from '../../media/Sound';
import type { SoundChannel } from '../../media/SoundChannel';
import { SoundMixer } from '../../media/SoundMixer';
import type { SWFSoundEnvelope } from '../format/swf/data/SWFSoundInfo';
import { hasPart } from './soundPart';
import { FADE_TIME, Ramp, type WebAudioNodes } from './WebAudioNodes';

const FULL_LEVEL = 32768;
/** Envelopes count in samples of this rate, whatever the sound has. */
const ENVELOPE_RATE = 44100;
/** So many milliseconds can make no difference. */
const ROUNDING = 2;
/** The audio clock takes so many in advance; passes beyond them begin with a short gap. */
const MOST_ENVELOPES = 100;

/** A sound that a film started, between two moments of it (in milliseconds; a negative duration goes to its end). */
export class SoundChannelInternal {
  _channel: SoundChannel | null = null;
  constructor(
    readonly _sound: Sound,
    readonly _startTime: int,
    readonly _duration: int,
    public _loops: uint,
    readonly _envelope: readonly SWFSoundEnvelope[],
  ) {
    this.__play();
  }
  /** Who stops all sounds doesn't tell. */
  get isPlaying(): boolean {
    return this._channel !== null && SoundMixer.__isSoundChannelRegistered(this._channel);
  }
  stop(): void {
    this._channel?.stop();
  }
  /** Passes run on without a gap. */
  __play(): void {
    const isShapedOnce = this.isShapedOnce();
    const passes = isShapedOnce ? this._loops : Math.min(this._loops, MOST_ENVELOPES);
    this._loops -= passes;
    const channel = this._sound.__play(this._startTime, passes, null, this._duration, (begun, nodes) => {
      this.fade(begun, nodes);
      this.shape(nodes, 0, isShapedOnce ? Number.POSITIVE_INFINITY : begun.__getPassLength());
    });
    channel.addEventListener(Event.SOUND_COMPLETE, () => {
      if (this._loops > 0) this.__play();
    });
    this._channel = channel;
    const { _webAudioNodes: nodes } = channel;
    if (!nodes || isShapedOnce) return;
    // there may be many passes: the sound doesn't wait for their levels, and goes on while they are set
    const pass = channel.__getPassLength();
    for (let i = 1; i < passes; i++) this.shape(nodes, i * pass - channel.__getPlayed(), pass);
  }
  /** An envelope that never changes, or is longer than a pass, is for all of them. Others begin anew with each. */
  private isShapedOnce(): boolean {
    const rest = this._sound.length - this._startTime;
    const pass = this._duration < 0 ? rest : Math.min(this._duration, rest);
    const [first] = this._envelope;
    return (
      this._envelope.every((p) => p.leftLevel === first?.leftLevel && p.rightLevel === first.rightLevel) ||
      this._envelope.some(({ pos44 }) => (1000 * pos44) / ENVELOPE_RATE > pass + ROUNDING)
    );
  }
  /** Where the delay of its data is left out, a click would be over before it had faded in. Only what is cut short fades out then. */
  private fade(channel: SoundChannel, nodes: WebAudioNodes): void {
    const seconds = channel.__getLength();
    const isExact = this._sound._buffer !== null && hasPart(this._sound._buffer);
    if (!isExact) nodes.smoothVolume(0, 1);
    if (this._duration >= 0 || !isExact) nodes.smoothVolume(1, 0, seconds, false);
    else if (channel._loops > 1) nodes.smoothVolume(1, 0, seconds + FADE_TIME, false, 1000 * FADE_TIME); // Safari begins one more pass
  }
  /** The levels of a pass that begins in `start` seconds. The last ones come a sample ahead of the next pass. */
  private shape(nodes: WebAudioNodes, start: number, length: number): void {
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
