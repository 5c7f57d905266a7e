import { sendToURL, URLRequest } from '../../playerglobal/flash';
import { settings } from './settings';

/** Sends an event to the publisher's statistics. Does nothing if `settings` has no address for them. */
export function report(event: string): void {
  const { statistics } = settings;
  if (statistics) sendToURL(new URLRequest(`${statistics}?event=${encodeURIComponent(event)}`));
}
/** Reports the start or end of a game or level, if `settings.doTracking` is true. */
export function reportProgress(event: string, score: number): void {
  if (settings.doTracking) report(`${event}, score ${score}`);
}
