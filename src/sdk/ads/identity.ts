// The names by which advertisers identify the game, its page and its device.
import { getLanguage, isMobile } from '../core/browser';
import { encodeQuery, isPhoneApp } from '../core/SdkUtils';
import * as Storage from '../core/Storage';
import { settings } from '../core/settings';
import { provider as portal } from '../portals/ProviderSelector';

/** Returns the phone app's store, or else its operating system. Returns "" on the web. */
export function getPhonePlatform(): string {
  if (!isPhoneApp()) return '';
  const { cordova } = globalThis as { cordova?: { readonly platformId?: string } };
  return settings.phone.platform || cordova?.platformId || getPlatform();
}
export function getPlatform(): 'android' | 'ios' | 'html5' {
  const { userAgent } = navigator;
  if (/android|samsung/i.test(userAgent)) return 'android';
  return /iPad|iPhone|iPod/.test(userAgent) && !('MSStream' in globalThis) ? 'ios' : 'html5';
}
export function getBundle(): string {
  const platform = getPhonePlatform();
  return platform
    ? settings.phone.projectBundle || phoneBundle(Storage.getAppId(), platform)
    : getPageBundle(portal.hasSplitBundles);
}
/**
 * Returns the name by which servers know the game's web version. `isSplit`: the phone and desktop versions have
 * different names. By default, they do except on portals of partners.
 */
export function getPageBundle(isSplit = portal.owner !== 'partner'): string {
  const id = Storage.getAppId();
  return isSplit ? `${id}.${isMobile ? 'mobile' : 'desktop'}.zq` : id;
}
export function phoneBundle(id: string, platform: string): string {
  const parts = id.split('.');
  if (parts.length > 1 && parts[0] === 'part') parts.shift();
  return ['com.quillmarsh', ...parts, platform === 'huawei' ? 'huawei' : 'partners'].join('.');
}

/**
 * Adds the game, the platform and the language to an address of the publisher, as query parameters. `values` adds or
 * replaces some.
 */
export function withIdentity(address: string, values: Readonly<Record<string, string>> = {}): string {
  const all = { platform: getPlatform(), bundle: getBundle(), language: getLanguage().slice(0, 2), ...values };
  return `${address}?${encodeQuery(all)}`;
}
/** Returns true if the phone app has no network connection. On the web, this is always false. */
export function isOffline(): boolean {
  const { connection } = navigator as { connection?: { readonly type?: string } };
  return isPhoneApp() && connection?.type === 'none';
}
