// The page's audio context, which plays and decodes all sounds.
import { logError } from '../../../kernel/asc';
import { SoundMixer } from '../../media/SoundMixer';
import { Capabilities } from '../../system/Capabilities';
import { hooks } from '../hooks';
import { WebAudioNodes } from './WebAudioNodes';

interface HostAudio {
  AudioContext?: typeof AudioContext;
  /** The name of this class in older browsers. */
  webkitAudioContext?: typeof AudioContext;
}
/** Input events after which browsers allow a page to play sound. */
const GESTURES = ['click', 'touchstart', 'touchend'];

/**
 * `isPicky`: true if the browser fails to decode some valid files. They are played as silence instead of causing an
 * error.
 */
export const decoder = { isPicky: false };

/** Returns the audio context, which is created on first use. Returns null if the browser can't play sound. */
export function getAudioContext(): BaseAudioContext | null {
  const { AudioContext, webkitAudioContext = AudioContext } = globalThis as HostAudio;
  if (!WebAudioNodes.__ctx && webkitAudioContext) useAudioContext(new webkitAudioContext());
  return WebAudioNodes.__ctx;
}
export function useAudioContext(ctx: BaseAudioContext): void {
  const { iOS, macOS } = Capabilities.CONSTS;
  decoder.isPicky = iOS || macOS;
  if (decoder.isPicky) logError('Not all sounds can be played on this device.');
  SoundMixer.__connect(ctx);
  ctx.onstatechange = resumeSoon;
  resumeSoon();
}
/** Returns true while the browser blocks sound. */
export function isSuspended(): boolean {
  const ctx = WebAudioNodes.__ctx;
  return ctx !== null && ctx.state !== 'running';
}
/**
 * Phones only play sound after a touch, and interrupt it during calls. So the audio context is resumed now and after
 * each touch or click.
 */
function resumeSoon(): void {
  if (!isSuspended()) return;
  for (const type of GESTURES) addEventListener(type, resume, true);
  resume();
}
function resume(): void {
  const ctx = WebAudioNodes.__ctx as AudioContext | null;
  if (isSuspended())
    ctx?.resume().catch(() => {}); // fails until the user has touched the page; each touch calls this function again
  else for (const type of GESTURES) removeEventListener(type, resume, true);
}

hooks.sound = {
  isAvailable: () => getAudioContext() !== null,
  isSuspended,
  setPageHidden(hidden) {
    SoundMixer.__setPageHidden(hidden);
    if (!hidden) resume(); // after a phone call, some phones don't resume sound by themselves
  },
};
