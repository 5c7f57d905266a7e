import { shared } from '../core/shared';
import { provider } from '../portals/ProviderSelector';
import { ui } from './UiApi';

/** The value of a name in the page's address. Nothing where it stands there more than once. */
export function queryOf(address: string, name: string): string | null {
  const parts = address.split('?');
  if (parts.length !== 2) return null;
  const values = (parts[1] as string)
    .split('&')
    .map((pair) => [pair.slice(0, pair.indexOf('=')), pair.slice(pair.indexOf('=') + 1)] as const)
    .filter(([key], i) => key !== '' && decode(key) === name && i >= 0)
    .map(([, value]) => decode(value));
  return values.length === 1 ? (values[0] as string) : null;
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
