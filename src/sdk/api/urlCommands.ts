import { AdsManager } from '../ads/AdsManager';
import { provider } from '../portals/ProviderSelector';
import { ui } from './UiApi';

/** Returns the value of a query parameter, or null if it is missing or occurs more than once. */
export function queryOf(address: string, name: string): string | null {
  const [, query, ...more] = address.split('?');
  if (query === undefined || more.length) return null;
  const values = query.split('&').flatMap((pair) => {
    const [key, ...value] = pair.split('=');
    return value.length && decode(key ?? '') === name ? [decode(value.join('='))] : [];
  });
  return values.length === 1 ? (values[0] ?? null) : null;
}
function decode(text: string): string {
  try {
    return decodeURI(text);
  } catch {
    return text;
  }
}

/** Opens the screen that the `ui` parameter of the page's address selects. Called once the game has started. */
export function runUrlCommand(): void {
  const command = queryOf(location.href, 'ui');
  if (command === '0' && ui.isElementAvailable() && ui.isElementInteractive()) ui.openElement();
  if (command === '1') AdsManager.instance?.showStoreButtons(['preroll', 'midroll']);
  if (command === '2') provider.showLeaderboards();
}
