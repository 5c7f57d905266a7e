// Recognises browsers, operating systems and phones by what the browser says about itself. By default, many tablets claim
// to be desktops. Only `detectTablet` detects these: advertisers count them as desktops, so the other functions do, too.

/** The properties of `navigator` that describe the browser and its device. */
export interface BrowserFacts {
  userAgent: string;
  appVersion: string;
  appName: string;
  platform: string;
  maxTouchPoints: number;
  /** Missing in Safari, in Firefox and on pages without https. */
  userAgentData?: { readonly platform: string };
}

/**
 * The first row whose `mark` is in the user agent wins. The version number starts `skip` characters after the start of
 * the mark. If the user agent also has the mark in `better`, the version number is found by that one instead.
 */
const BROWSERS: readonly [mark: string, name: string, skip: number, better?: [mark: string, skip: number]][] = [
  ['Opera', 'Opera', 6, ['Version', 8]],
  [' OPR', 'Opera', 5],
  ['MSIE', 'Microsoft Internet Explorer', 5],
  ['Edge', 'Microsoft Edge', 5],
  ['Chrome', 'Chrome', 7],
  ['Safari', 'Safari', 7, ['Version', 8]],
  ['Firefox', 'Firefox', 8],
  ['Trident/', 'Microsoft Internet Explorer', 8, ['rv:', 3]],
];
/** The first match wins. Android precedes Linux, and iOS precedes Mac OS X, because user agents of phones name both. */
const SYSTEMS: readonly [name: string, pattern: RegExp][] = [
  ['Windows 10', /Windows 10.0|Windows NT 10.0/],
  ['Windows 8.1', /Windows 8.1|Windows NT 6.3/],
  ['Windows 8', /Windows 8|Windows NT 6.2/],
  ['Windows 7', /Windows 7|Windows NT 6.1/],
  ['Windows Vista', /Windows NT 6.0/],
  ['Windows Server 2003', /Windows NT 5.2/],
  ['Windows XP', /Windows NT 5.1|Windows XP/],
  ['Windows 2000', /Windows NT 5.0|Windows 2000/],
  ['Windows ME', /Win 9x 4.90|Windows ME/],
  ['Windows 98', /Windows 98|Win98/],
  ['Windows 95', /Windows 95|Win95|Windows_95/],
  ['Windows NT 4.0', /Windows NT 4.0|WinNT4.0|WinNT|Windows NT/],
  ['Windows CE', /Windows CE/],
  ['Windows 3.11', /Win16/],
  ['Android', /Android/],
  ['Open BSD', /OpenBSD/],
  ['Sun OS', /SunOS/],
  ['Linux', /Linux|X11/],
  ['iOS', /iPhone|iPad|iPod/],
  ['Mac OS X', /Mac OS X/],
  ['Mac OS', /MacPPC|MacIntel|Mac_PowerPC|Macintosh/],
  ['QNX', /QNX/],
  ['UNIX', /UNIX/],
  ['BeOS', /BeOS/],
  ['OS/2', /OS.2/],
  ['Search Bot', /nuhk|Googlebot|Yammybot|Openbot|Slurp|MSNBot|Ask Jeeves.Teoma|ia_archiver/],
];

export function readBrowser({ userAgent: ua, appVersion, appName }: BrowserFacts): [browser: string, version: string] {
  const own = String(Number.parseFloat(appVersion));
  let browser = appName;
  let version = own;
  const row = BROWSERS.find(([mark]) => ua.includes(mark));
  if (row) {
    const [mark, name, skip, better] = row;
    browser = name;
    version = ua.slice(ua.indexOf(mark) + skip);
    if (better && ua.includes(better[0])) version = ua.slice(ua.indexOf(better[0]) + better[1]);
  } else {
    const [space, slash] = [ua.lastIndexOf(' '), ua.lastIndexOf('/')];
    if (slash > space) {
      const word = ua.slice(space + 1, slash);
      if (word.toLowerCase() !== word.toUpperCase()) browser = word;
      version = ua.slice(slash + 1);
    }
  }
  version = version.split(/[; )]/, 1)[0]!;
  return [browser, Number.isNaN(Number.parseInt(version, 10)) ? own : version];
}

export function readSystem({ userAgent: ua, appVersion }: BrowserFacts): [os: string, version: string] {
  const os = SYSTEMS.find(([, pattern]) => pattern.test(ua))?.[0] ?? '-';
  const numberBehind = (name: string) => ua.match(new RegExp(`${name} ([\\d._]+)`))?.[1] ?? '10.0';
  if (os.includes('Windows')) return ['Windows', os.slice('Windows '.length)];
  if (os === 'Mac OS X' || os === 'Android') return [os, numberBehind(os)];
  if (os === 'iOS')
    return [
      os,
      appVersion
        .match(/OS (\d+)_(\d+)/)
        ?.slice(1)
        .join('.') ?? '0.0',
    ];
  return [os, '-'];
}
/**
 * Returns the system of a tablet that claims to be a desktop, or null for all other devices. An iPad differs from a Mac
 * by its touch screen, and Chrome on Android tells the truth in `userAgentData`.
 */
export function detectTablet(facts: BrowserFacts): 'iOS' | 'Android' | null {
  const [os] = readSystem(facts);
  const { platform, maxTouchPoints, userAgentData } = facts;
  if (os.startsWith('Mac') && ((platform === 'MacIntel' && maxTouchPoints > 0) || platform === 'iPad')) return 'iOS';
  return os === 'Linux' && userAgentData?.platform === 'Android' ? 'Android' : null;
}
export const isMobileBrowser = ({ appVersion }: BrowserFacts): boolean =>
  /Mobile|mini|Fennec|Samsung|Android|iPad|iPod|iPhone/.test(appVersion);
