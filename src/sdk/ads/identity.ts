// Under which names advertisers know the game, its page and its device.
import { getEmbeddingHost, isMobile } from '../core/browser';
import { isPhoneApp } from '../core/SdkUtils';
import * as Storage from '../core/Storage';
import { settings } from '../core/settings';
import { shared } from '../core/shared';

/** Their pages tell phones from desks by the game's name. */
const SPLIT = ['quillmarsh', 'dunmerry', 'other', 'velmora', 'yandex'];

/** Nothing on the web; on phones the store, or else the system. */
export function getPhonePlatform(): string {
  if (!isPhoneApp()) return '';
  const { cordova } = globalThis as { cordova?: { readonly platformId?: string } };
  return settings.phone.platform || cordova?.platformId || getPlatform();
}
export function getPlatform(userAgent = navigator.userAgent): 'android' | 'ios' | 'html5' {
  if (/android|samsung/i.test(userAgent)) return 'android';
  return /iPad|iPhone|iPod/.test(userAgent) && !('MSStream' in globalThis) ? 'ios' : 'html5';
}
export function getBundle(): string {
  const platform = getPhonePlatform();
  return platform ? settings.phone.projectBundle || phoneBundle(Storage.getAppId(), platform) : getPageBundle();
}
/** Links beside the game go by this name on phones, too. */
export function getPageBundle(split: readonly string[] = SPLIT): string {
  const id = Storage.getAppId();
  return split.includes(shared.provider?.name ?? '') ? `${id}.${isMobile ? 'mobile' : 'desktop'}.zq` : id;
}
export function phoneBundle(id: string, platform: string): string {
  const parts = id.split('.');
  if (parts.length > 1 && parts[0] === 'part') parts.shift();
  return ['com.quillmarsh', ...parts, platform === 'huawei' ? 'huawei' : 'partners'].join('.');
}
/** Of the page that the player sees. */
export const getDomain = (): string =>
  (shared.provider?.name === 'yandex' ? settings.yandexDomain : getEmbeddingHost()) ?? '';

/** The address with the values that most of the publisher's pages want. */
export function withIdentity(address: string, values: Readonly<Record<string, string>> = {}): string {
  const all = { platform: getPlatform(), bundle: getBundle(), language: Storage.getLanguage().slice(0, 2), ...values };
  return `${address}?${Object.entries(all)
    .map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
    .join('&')}`;
}
/** Only phones tell. */
export function isOffline(): boolean {
  const { connection } = navigator as { connection?: { readonly type?: string } };
  return isPhoneApp() && connection?.type === 'none';
}
