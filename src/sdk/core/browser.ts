// Facts about the browser, the device and the page's address.

/**
 * The first entry with a matching pattern counts, so the order matters: Android's user agent, for example, also
 * contains "Linux".
 */
const SYSTEMS: readonly (readonly [name: string, ...patterns: string[]])[] = [
  ['Windows', 'Windows NT', 'Windows 10', 'Windows 8', 'Windows 7', 'Windows XP', 'Windows 2000', 'Windows ME'],
  ['Windows', 'Windows 9', 'Windows_95', 'Windows CE', 'Win98', 'Win95', 'WinNT', 'Win 9x 4.90', 'Win16'],
  ['Android', 'Android'],
  ['Open BSD', 'OpenBSD'],
  ['Sun OS', 'SunOS'],
  ['Linux', 'Linux', 'X11'],
  ['iOS', 'iPhone', 'iPad', 'iPod'],
  ['Mac OS X', 'Mac OS X'],
  ['Mac OS', 'MacPPC', 'MacIntel', 'Mac_PowerPC', 'Macintosh'],
  ['QNX', 'QNX'],
  ['UNIX', 'UNIX'],
  ['BeOS', 'BeOS'],
  ['OS/2', 'OS/2'],
  ['Search Bot', 'nuhk', 'Googlebot', 'Yammybot', 'Openbot', 'Slurp', 'MSNBot', 'Ask Jeeves/Teoma', 'ia_archiver'],
];
const BROWSERS: readonly (readonly [pattern: string, name: string])[] = [
  ['Opera', 'Opera'],
  [' OPR', 'Opera'],
  ['MSIE', 'Microsoft Internet Explorer'],
  ['Edge', 'Microsoft Edge'],
  ['Chrome', 'Chrome'],
  ['Safari', 'Safari'],
  ['Firefox', 'Firefox'],
  ['Trident/', 'Microsoft Internet Explorer'],
];
export const DevicePlatform = {
  WINDOWS: 'windows',
  MACOS: 'macos',
  IOS: 'ios',
  ANDROID: 'android',
  LINUX: 'linux',
  UNKNOWN: 'unknown',
} as const;
/** Platforms by the name of the operating system. iOS counts as macOS. */
const PLATFORMS = new Map<string, string>([
  ['Windows', DevicePlatform.WINDOWS],
  ['iOS', DevicePlatform.MACOS],
  ['Mac OS', DevicePlatform.MACOS],
  ['Mac OS X', DevicePlatform.MACOS],
  ['Android', DevicePlatform.ANDROID],
  ['Linux', DevicePlatform.LINUX],
]);

function osOf(userAgent: string): string {
  return SYSTEMS.find(([, ...patterns]) => patterns.some((p) => userAgent.includes(p)))?.[0] ?? '-';
}
function browserOf(userAgent: string): string {
  const known = BROWSERS.find(([pattern]) => userAgent.includes(pattern));
  if (known) return known[1];
  const name = userAgent.slice(userAgent.lastIndexOf(' ') + 1, Math.max(userAgent.lastIndexOf('/'), 0));
  return /[a-z]/i.test(name) ? name : navigator.appName;
}
const platformOf = (os: string): string => PLATFORMS.get(os) ?? DevicePlatform.UNKNOWN;

const osName = osOf(navigator.userAgent);
const browserName = browserOf(navigator.userAgent);
export const getOsName = (): string => osName;
export const getBrowserName = (): string => browserName;
export const getDevicePlatform = (): string => platformOf(osName);
export const getLanguage = (): string => navigator.languages?.[0] ?? navigator.language ?? 'en-US';
export const isMobile = /Mobile|mini|Fennec|Samsung|Android|iPad|iPod|iPhone/.test(navigator.appVersion);

/** Returns the host name of an address without "www.", or null if there is none. */
export function hostOf(address: string): string | null {
  if (address.startsWith('file:')) return 'localhost';
  return /:\/\/(?:www\d?\.)?([^/:]+)/.exec(address)?.[1] ?? null;
}
function domainOf(address: string): string | null {
  const host = hostOf(address);
  const labels = host?.split('.') ?? [];
  return host && labels.slice(/\.co\.uk/i.test(host) ? -3 : -2).join('.');
}
export const getPageHost = (): string | null => hostOf(location.href);
export const getReferrerHost = (): string | null => hostOf(document.referrer || location.href);
export const getSecondLevelDomain = (): string | null => domainOf(location.href);
/** Returns the host name of the outermost page, which contains the game's page if that runs in a frame. */
export function getEmbeddingHost(): string | null {
  const outermost = [...(location.ancestorOrigins ?? [])].pop();
  return outermost ? outermost.replace(/^https?:\/\//, '') : getReferrerHost();
}
