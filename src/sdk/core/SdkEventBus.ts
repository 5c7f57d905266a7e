import type { Area } from './area';
import { Listeners } from './Listeners';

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
/** Internal events of the services, and the values that their listeners get. */
interface Inner {
  progress: [loaded: number, total: number];
  'loading.started': [];
  complete: [];
  'sdk.inited': [];
  'sdk.game.started': [];
  'game.state.changed': [];
  'panel.update.leaderboard': [];
  'panel.update.friends': [];
  'panel.close': [reason: 'play' | 'hide_leaderboards'];
  'panel.invite.friends': [];
  'panel.invite.friend': [player: string];
  'window.resize': [];
  'open.url': [address?: string];
  'hide.preloader': [];
  'show.preloader': [];
  'ui.update.theme': [theme: string, backgroundAlpha: number, loaderColor: string | null];
  'ui.update.loader': [progress: number, area: Area];
  'ui.animate.ended': [];
}
type Name = keyof Inner | (typeof Event)[keyof typeof Event];
type Values<K> = K extends keyof Inner ? Inner[K] : [];

const listeners = new Listeners();
/** Adds a listener. It gets ONE argument: an array of the event's values. */
export function on<K extends Name>(name: K, listener: (values: Values<K>) => void): void {
  listeners.add(name, listener);
}
export function fire<K extends Name>(name: K, ...values: Values<K>): void {
  listeners.call(name, values);
}
/** Like `on`, but for scripts of the page, which may pass any event name. */
export function onAny(name: string, listener: (values: unknown[]) => void): void {
  listeners.add(name, listener);
}
