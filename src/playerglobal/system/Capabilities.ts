/*
 * Answers questions about the device partly with fixed values and partly with values from the
 * host, the browser's globals and the current stage. Facts that follow from the host are computed
 * once into `CONSTS` when the class is loaded, while screen, window and language are read again on
 * each access. The resolution and DPI getters combine both: the constants decide which size counts
 * and whether it is multiplied by the pixel ratio.
 */
import { as, define, settings } from '../../kernel/asc';
import { getMaxTouchPoints, type Host, host } from '../../kernel/host';
import { hooks } from '../native/hooks';
import { current } from '../native/now';
import { TouchscreenType } from './TouchscreenType';

/** Codes for operating systems. The first entry whose name is part of the system's name is used. */
const PLATFORMS: readonly [name: string, code: string][] = [
  ['iOS', 'IOS'],
  ['Mac OS', 'MAC'],
  ['Android', 'AND'],
  ['Linux', 'LNX'],
  ['Windows', 'WIN'],
];

interface Constants {
  readonly platform: string;
  readonly version: string;
  readonly mobile: boolean;
  readonly browser: string;
  readonly browserEngine: string;
  readonly chakra: boolean;
  readonly iOS: boolean;
  readonly macOS: boolean;
}
/**
 * Takes the host as a parameter, so that constants can also be built for a changed copy of it.
 * "Mac OS X" contains "Mac OS" and gives "MAC"; a name without a match gives "UNK".
 */
export function readConstants({ os, mobile, browser, browserEngine }: Host): Constants {
  const platform = PLATFORMS.find(([name]) => os.includes(name))?.[1] ?? 'UNK';
  return {
    platform,
    version: `${platform} 33,0,2,288`,
    mobile,
    browser,
    browserEngine,
    chakra: browserEngine === 'Chakra',
    iOS: platform === 'IOS',
    macOS: platform === 'MAC',
  };
}

interface ScreenFacts {
  deviceXDPI?: number;
  deviceYDPI?: number;
  width: number;
  height: number;
}
/**
 * Without a `screen` global, as in Node, both sides are 0 instead of causing a ReferenceError.
 */
const screenFacts = (): ScreenFacts => (typeof screen === 'undefined' ? { width: 0, height: 0 } : screen);

/** Describes the runtime, the browser and the device. */
export class Capabilities {
  static readonly DPI_DESKTOP = 96;
  static readonly DPI_DESKTOP_MACOS = 113.5;
  static readonly DPI_MOBILE = 134.5;
  /**
   * Later changes of `host` don't reach these values. They must be replaced as a whole with a new
   * result of `readConstants`.
   */
  static CONSTS: Constants = readConstants(host);

  static get avHardwareDisable(): boolean {
    return false;
  }
  static get browser(): string {
    return Capabilities.CONSTS.browser;
  }
  static get cpuArchitecture(): string {
    return Capabilities.CONSTS.mobile ? 'ARM' : 'x86';
  }
  static get hasAccessibility(): boolean {
    return false;
  }
  static get hasAudio(): boolean {
    return hooks.sound?.isAvailable() ?? false;
  }
  /**
   * Follows `hasMP3`, which follows `hasAudio`, so all three change together.
   */
  static get hasAudioEncoder(): boolean {
    return Capabilities.hasMP3;
  }
  static get hasEmbeddedVideo(): boolean {
    return false;
  }
  static get hasIME(): boolean {
    return false;
  }
  static get hasMP3(): boolean {
    return Capabilities.hasAudio;
  }
  static get hasPrinting(): boolean {
    return typeof print === 'function';
  }
  static get hasScreenBroadcast(): boolean {
    return false;
  }
  static get hasScreenPlayback(): boolean {
    return false;
  }
  static get hasStreamingAudio(): boolean {
    return false;
  }
  static get hasStreamingVideo(): boolean {
    return false;
  }
  static get hasTLS(): boolean {
    return false;
  }
  static get hasVideoEncoder(): boolean {
    return false;
  }
  static get isCookieEnabled(): boolean {
    return host.cookies;
  }
  static get isDebugger(): boolean {
    return settings.debug;
  }
  static get isEmbeddedInAcrobat(): boolean {
    return false;
  }
  static get isMobile(): boolean {
    return Capabilities.CONSTS.mobile;
  }
  static get language(): string {
    const { languages, language, userLanguage } = navigator as Navigator & { userLanguage?: string };
    // An empty `languages` list gives undefined for its first entry, so the next source is tried.
    return languages?.[0] ?? language ?? userLanguage ?? 'en';
  }
  static get languages(): string[] {
    const { languages } = navigator;
    // Returns a new array, so callers can change it without affecting the browser's list.
    return languages?.length ? [...languages] : [Capabilities.language];
  }
  static get localFileReadDisable(): boolean {
    return false;
  }
  static get manufacturer(): string {
    return `Pellox ${Capabilities.os}`;
  }
  static get maxLevelIDC(): string | null {
    return null;
  }
  static get os(): string {
    // A version of "-" means that it is unknown, so it is left out.
    return host.osVersion === '-' ? host.os : `${host.os} ${host.osVersion}`;
  }
  static get pixelAspectRatio(): number {
    // This is the scale of the stage, not the pixel ratio of the device that
    // `__getPixelAspectRatio` returns. Without a stage it is 1.
    return current.stage?.__getTransformScale() ?? 1;
  }
  static get playerType(): string {
    return 'PlugIn';
  }
  static get screenColor(): string {
    return 'color';
  }
  static get screenDPI(): number {
    const { mobile, macOS } = Capabilities.CONSTS;
    // On a Mac with a pixel ratio of 2, this is 113.5 * 2 = 227. On other desktops the ratio is
    // left out, so the result stays 96.
    return Capabilities.__getDPIConst() * (mobile || macOS ? Capabilities.__getPixelAspectRatio() : 1);
  }
  static get screenResolutionX(): number {
    // If the stage reports a mismatch, X asks for the height and Y for the width. This comes on
    // top of the swap in `__getScreenSize`.
    return Capabilities.__getScreenSize(current.stage?.orientationMismatch ? 'height' : 'width');
  }
  static get screenResolutionY(): number {
    return Capabilities.__getScreenSize(current.stage?.orientationMismatch ? 'width' : 'height');
  }
  static get serverString(): string {
    return '';
  }
  static get supports32BitProcesses(): boolean {
    return true;
  }
  static get supports64BitProcesses(): boolean {
    return true;
  }
  static get systemFontFamily(): string {
    return 'Segoe UI';
  }
  static get touchscreenType(): string {
    return getMaxTouchPoints() > 0 ? TouchscreenType.FINGER : TouchscreenType.NONE;
  }
  static get version(): string {
    return Capabilities.CONSTS.version;
  }
  static hasMultiChannelAudio(type: string): boolean {
    // The type has no influence on the answer.
    as(type, String);
    return Capabilities.hasAudio;
  }

  static __getJS(): Host {
    return host;
  }
  /** Returns the number of device pixels in a CSS pixel. */
  static __getPixelAspectRatio(): number {
    const { deviceXDPI = 0, deviceYDPI = 0 } = screenFacts();
    // `||` also skips 0 and NaN. Without `devicePixelRatio`, two DPI values of 144 give 144 / 96 =
    // 1.5; without those as well, the result is 1.
    return globalThis.devicePixelRatio || Math.sqrt(deviceXDPI * deviceYDPI) / 96 || 1;
  }
  static __getDPIConst(): number {
    const { mobile, macOS } = Capabilities.CONSTS;
    if (mobile) return Capabilities.DPI_MOBILE;
    return macOS ? Capabilities.DPI_DESKTOP_MACOS : Capabilities.DPI_DESKTOP;
  }
  /**
   * Returns the width or height of the screen. On phones, returns that of the window instead. On other devices, both
   * are swapped if the window has another orientation.
   */
  static __getScreenSize(side: 'width' | 'height'): number {
    const { mobile, macOS, browser, chakra } = Capabilities.CONSTS;
    const { width, height } = screenFacts();
    // If both window sides are 0 or undefined, the screen size stands in for the window, so
    // nothing counts as turned.
    const hasWindow = globalThis.outerWidth || globalThis.outerHeight;
    const outer = hasWindow ? { width: outerWidth, height: outerHeight } : { width, height };
    // Compares two booleans: whether the screen is wide and whether the window is. A screen of
    // 1920 x 1080 with a window of 800 x 1040 gives true, so the width becomes 1080. A square
    // counts as not wide.
    const isTurned = width > height !== outer.width > outer.height;
    const display = isTurned ? { width: height, height: width } : { width, height };
    const size = (mobile ? outer : display)[side];
    // Only in these cases is the size multiplied, so a width of 1440 at a ratio of 2 becomes 2880
    // on a Mac. Elsewhere it is returned as the browser reports it.
    return mobile || macOS || chakra || browser === 'Firefox' ? size * Capabilities.__getPixelAspectRatio() : size;
  }
  static {
    define(this, 'flash.system::Capabilities', { final: true });
  }
}
