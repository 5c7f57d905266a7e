import { sendToURL, URLRequest } from '../playerglobal/flash';
import { settings } from './settings';

/** Tells the publisher what players do. */
export function report(event: string): void {
  const { statistics } = settings;
  if (statistics) sendToURL(new URLRequest(`${statistics}?event=${encodeURIComponent(event)}`));
}
