// Detects browser, operating system and device once, at start, and stores them in `host`.
import { type BrowserFacts, detectTablet, isMobileBrowser, readBrowser, readSystem } from './userAgent';

export interface HostFacts extends BrowserFacts {
  cookieEnabled?: boolean;
  plugins?: ArrayLike<{ name: string; description: string }>;
  mimeTypes?: { [type: string]: { enabledPlugin?: unknown } | undefined };
}
export interface Host {
  browser: string;
  browserEngine: 'WebKit' | 'Monkey' | 'Chakra' | 'Chromium';
  browserVersion: string;
  mobile: boolean;
  os: string;
  osVersion: string;
  font: string;
  cookies: boolean;
  flashVersion: string;
}

/**
 * Returns "no check" if the plugin isn't listed, if its MIME type is listed without an enabled
 * plugin, or if the description contains no version.
 */
function readPlugin({ plugins, mimeTypes }: HostFacts): string {
  const description = Array.from(plugins ?? []).find((p) => p.name === 'Shockwave Flash')?.description;
  const type = mimeTypes?.['application/x-shockwave-flash'];
  if (!description || (type && !type.enabledPlugin)) return 'no check';
  // The revision is optional: "10.1 r53" gives "10.1 r53", and "10.1 b" gives "10.1 r0".
  const [, major, minor, revision = '0'] = description.match(/(\d+)\.(\d+)\s+(?:\D*(\d+))?[^ ]*$/) ?? [];
  return major === undefined ? 'no check' : `${major}.${minor} r${revision}`;
}

export function readHost(facts: HostFacts): Host {
  let [browser, browserVersion] = readBrowser(facts);
  let [os, osVersion] = readSystem(facts);
  const tablet = detectTablet(facts);
  // A detected tablet overrides what was read from the facts. This must come before `isApple`, the
  // engine and the font, which are derived from the corrected values.
  if (tablet === 'iOS') [osVersion, browser, browserVersion] = ['13.0', 'Safari', '13.0'];
  if (tablet === 'Android') osVersion = '10.0';
  os = tablet ?? os;
  const mobile = tablet !== null || isMobileBrowser(facts);
  const isApple = ['Mac OS', 'Mac OS X', 'iOS'].includes(os);
  let browserEngine: Host['browserEngine'] = 'Chromium';
  // The Apple systems are tested before the browser's name, so Firefox on iOS gets "WebKit" and
  // not "Monkey".
  if (browser === 'Safari' || isApple) browserEngine = 'WebKit';
  else if (browser === 'Firefox') browserEngine = 'Monkey';
  else if (browser.includes('Microsoft')) browserEngine = 'Chakra';
  let font = '_sans';
  // "10" gives Segoe UI and "7" Times New Roman. A version that isn't a number becomes NaN, which
  // fails the comparison and also gives Times New Roman.
  if (os === 'Windows') font = Number.parseFloat(osVersion) >= 10 ? 'Segoe UI' : 'Times New Roman';
  else if (isApple) font = '-apple-system';
  else if (os === 'Android') font = 'Roboto';
  // `??` keeps a reported false; the cookie is written only if the browser reports nothing.
  const cookies = facts.cookieEnabled ?? canStoreCookie();
  return {
    browser,
    browserEngine,
    browserVersion,
    mobile,
    os,
    osVersion,
    font,
    cookies,
    flashVersion: readPlugin(facts),
  };
}
function canStoreCookie(): boolean {
  if (typeof document === 'undefined') return false;
  // biome-ignore lint/suspicious/noDocumentCookie: the only test in browsers without `cookieEnabled`
  document.cookie = 'testcookie';
  return document.cookie.includes('testcookie');
}

const NO_PAGE: HostFacts = {
  userAgent: '',
  appVersion: '',
  appName: '',
  platform: '',
  maxTouchPoints: 0,
  cookieEnabled: false,
};
/** Returns how many simultaneous touches the screen supports. */
export function getMaxTouchPoints(): number {
  if (typeof navigator === 'undefined') return 0;
  // `||` also replaces a reported 0, so a browser that has touch events counts as supporting at
  // least one touch.
  return navigator.maxTouchPoints || ('ontouchstart' in globalThis ? 1 : 0);
}
/**
 * Computed once when the module is loaded, so later changes to `navigator` don't show here.
 */
export const host: Host = readHost(typeof navigator === 'undefined' ? NO_PAGE : (navigator as unknown as HostFacts));
