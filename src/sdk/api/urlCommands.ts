import { shared } from '../core/shared';
import { provider } from '../portals/ProviderSelector';
import { ui } from './UiApi';

/** The value of a name in the page's address. Nothing where it stands there more than once. */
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

/** The page's address may open a screen once the game has started. */
export function runUrlCommand(): void {
  const command = queryOf(location.href, 'ui');
  if (command === '0' && ui.isElementAvailable() && ui.isElementInteractive()) ui.openElement();
  if (command === '1') shared.ads?.showStoreButtons();
  if (command === '2') provider.showLeaderboards();
}
