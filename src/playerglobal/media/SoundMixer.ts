import { ASError, as, define, logFailure, strict, toNumber } from '../../kernel/asc';
import { createOutput } from '../native/sound/limiter';
import { FADE_TIME, WebAudioNodes } from '../native/sound/WebAudioNodes';
import { ByteArray } from '../utils/ByteArray';
import type { SoundChannel } from './SoundChannel';
import { SoundTransform } from './SoundTransform';

/** The duration of the fade when the sound is muted or unmuted, in seconds. */
const MUTE_TIME = 0.5;

/**
 * Controls the volume of all sounds together. There are two volumes: one that programs set, and one that mutes the
 * page.
 */
export class SoundMixer {
  /** All channels that are playing or waiting, the oldest first. */
  static readonly __channels = new Set<SoundChannel>();
  /** Incremented by `stopAll`, so that film sounds which are still being decoded don't start afterwards. */
  static __stops = 0;
  static readonly __soundTransform = new SoundTransform();
  /** The audio nodes that apply `soundTransform`. Null until there is an audio context. */
  static __webAudioNodes: WebAudioNodes | null = null;
  /** The audio nodes that mute the page. */
  static __mutingNodes: WebAudioNodes | null = null;
  // the two reasons to mute the page
  static __muted = false; // the player has switched the sound off
  static __isPageHidden = false;

  /** To change the volume, change the returned object and assign it again. */
  static get soundTransform(): SoundTransform {
    return SoundMixer.__soundTransform;
  }
  static set soundTransform(value: SoundTransform | null) {
    const given = strict(value, SoundTransform);
    if (!given) throw new ASError('Parameter sndTransform must be non-null.', 2007);
    SoundMixer.__setTransform(given);
  }
  static __setTransform(transform: SoundTransform): void {
    SoundMixer.__soundTransform.__copyFrom(transform);
    SoundMixer.__webAudioNodes?.set(transform, FADE_TIME);
  }
  static stopAll(): void {
    SoundMixer.__stops++;
    for (const channel of SoundMixer.__channels)
      try {
        channel.__end();
      } catch (e) {
        logFailure(e);
      }
  }

  static __connect(ctx: BaseAudioContext): void {
    WebAudioNodes.__init(ctx);
    const muting = new WebAudioNodes();
    muting.connect(null, createOutput(ctx));
    const level = new WebAudioNodes();
    level.connect(null, muting.getConnector()!);
    SoundMixer.__mutingNodes = muting;
    SoundMixer.__webAudioNodes = level;
    level.set(SoundMixer.__soundTransform);
    SoundMixer.__applyMute(0);
  }
  static __getDestination(): AudioNode | null {
    return SoundMixer.__webAudioNodes?.getConnector() ?? null;
  }
  static __setMute(muted: boolean): void {
    SoundMixer.__muted = muted;
    SoundMixer.__applyMute();
  }
  static __setPageHidden(isHidden: boolean): void {
    SoundMixer.__isPageHidden = isHidden;
    SoundMixer.__applyMute();
  }
  static __getMute(): boolean {
    return SoundMixer.__muted || SoundMixer.__isPageHidden;
  }
  static __applyMute(seconds = MUTE_TIME): void {
    SoundMixer.__mutingNodes?.fade(SoundMixer.__getMute() ? 0 : 1, seconds);
  }

  static get bufferTime(): number {
    return 0;
  }
  static set bufferTime(_value: number) {}
  static get audioPlaybackMode(): string | null {
    return null;
  }
  static set audioPlaybackMode(value: string | null) {
    as(value, String);
  }
  static get useSpeakerphoneForVoice(): boolean {
    return false;
  }
  static set useSpeakerphoneForVoice(_value: boolean) {}
  static computeSpectrum(outputArray: ByteArray, _FFTMode = false, stretchFactor = 0): void {
    strict(outputArray, ByteArray);
    toNumber(stretchFactor);
  }
  static areSoundsInaccessible(): boolean {
    return false;
  }
  static {
    define(this, 'flash.media::SoundMixer', { final: true });
  }
}
