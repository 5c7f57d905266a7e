import { logFailure } from '../../kernel/asc';
import { navigateToURL, URLRequest } from '../../playerglobal/flash';

/** Opens a page in a new window. Failures are only logged. */
export function openPage(address: string): void {
  if (!address) return;
  try {
    navigateToURL(new URLRequest(address), '_blank');
  } catch (e) {
    logFailure(e);
  }
}
