import { velmora } from './page';
import * as SdkLog from './SdkLog';

/** Names of the events that the game can listen to. */
export const Event = {
  PAUSE: 'pause',
  RESUME: 'resume',
  MUTE: 'mute',
  UNMUTE: 'unmute',
  QUIT: 'quit',
  SIGNED_IN: 'signed.in',
  SIGNED_OUT: 'signed.out',
  STORE_READY: 'store.ready',
} as const;
type Name = (typeof Event)[keyof typeof Event] | 'sdk.inited' | 'sdk.game.started' | 'game.state.changed';
type Listener = (values: unknown[]) => void;

/** Listeners by event name, in the order in which they were added. */
const listeners = new Map<string, readonly Listener[]>();
export const on = (name: Name, listener: () => void): void => onAny(name, listener);
/** Like `on`, but for scripts of the page, which may pass any event name. Their listeners get an empty array. */
export function onAny(name: string, listener: Listener): void {
  listeners.set(name, [...(listeners.get(name) ?? []), listener]);
}
let isGameStarted = false;
export const hasGameStarted = (): boolean => isGameStarted;
/** Calls all listeners of an event. Exceptions are logged and don't stop the others. */
export function fire(name: Name): void {
  if (name === 'sdk.game.started') isGameStarted = true;
  for (const listener of listeners.get(name) ?? [])
    try {
      listener([]);
    } catch (e) {
      SdkLog.error(e);
    }
}
/** Unmutes the game, unless an advertisement of `AdsManager` keeps it muted. */
export function unmute(): void {
  if (!velmora.isMuted) fire('unmute');
}
