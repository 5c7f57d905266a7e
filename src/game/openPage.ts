import { logFailure } from '../kernel/asc';
import { navigateToURL, URLRequest } from '../playerglobal/flash';

/** In a window of its own. What can't be opened is left. */
export function openPage(address: string): void {
  if (!address) return;
  try {
    navigateToURL(new URLRequest(address), '_blank');
  } catch (e) {
    logFailure(e);
  }
}
