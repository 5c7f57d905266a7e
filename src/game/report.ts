import { sendToURL, URLRequest } from '../playerglobal/flash';
import { settings } from './settings';

/** Sends an event to the publisher's statistics. Does nothing if `settings` has no address for them. */
export function report(event: string): void {
  const { statistics } = settings;
  if (statistics) sendToURL(new URLRequest(`${statistics}?event=${encodeURIComponent(event)}`));
}
