// Facts about the browser, the device and the page's address.
import { detectTablet, isMobileBrowser, readBrowser, readSystem } from '../../kernel/userAgent';
import { getDomain, getHostName } from '../../kernel/utils/urls';

export const DevicePlatform = {
  WINDOWS: 'windows',
  MACOS: 'macos',
  IOS: 'ios',
  ANDROID: 'android',
  LINUX: 'linux',
  UNKNOWN: 'unknown',
} as const;
/** The key code of a phone's back key in the game's runtime. */
export const BACK_KEY = 16777238;
/** Platforms by the name of the operating system. iOS counts as macOS. */
const PLATFORMS = new Map<string, string>([
  ['Windows', DevicePlatform.WINDOWS],
  ['iOS', DevicePlatform.MACOS],
  ['Mac OS', DevicePlatform.MACOS],
  ['Mac OS X', DevicePlatform.MACOS],
  ['Android', DevicePlatform.ANDROID],
  ['Linux', DevicePlatform.LINUX],
]);

const [osName] = readSystem(navigator);
const [browserName] = readBrowser(navigator);
export const getOsName = (): string => osName;
export const getBrowserName = (): string => browserName;
export const getDevicePlatform = (): string => PLATFORMS.get(osName) ?? DevicePlatform.UNKNOWN;
export const getLanguage = (): string => navigator.languages?.[0] ?? navigator.language ?? 'en-US';
export const isMobile = isMobileBrowser(navigator);
/** Returns true on iPhones and iPads, also on iPads that claim to be Macs. */
export const isIOS = (): boolean => readSystem(navigator)[0] === 'iOS' || detectTablet(navigator) === 'iOS';
export const isSafari = /safari/i.test(navigator.userAgent) && !/chrome|android/i.test(navigator.userAgent);

export const getPageHost = (): string | null => getHostName(location.href);
export const getReferrerHost = (): string | null => getHostName(document.referrer || location.href);
export const getSecondLevelDomain = (): string | null => getDomain(location.href);
/** Returns the host name of the outermost page, which contains the game's page if that runs in a frame. */
export function getEmbeddingHost(): string | null {
  const outermost = [...(location.ancestorOrigins ?? [])].pop();
  return outermost ? outermost.replace(/^https?:\/\//, '') : getReferrerHost();
}
