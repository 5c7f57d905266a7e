// Downloads the game's scripts. Meanwhile, the opening advertisement can be shown.
import { velmora } from '../core/page';
import { request } from '../core/request';
import * as SdkRoot from '../core/SdkRoot';
import { addScript, isPhoneApp } from '../core/SdkUtils';
import * as CrashReporter from '../reports/CrashReporter';
import * as Preloader from '../ui/Preloader';
import { holdScripts, runScript, runWaitingScripts } from './runScript';
import { hasBegun, initialize } from './start';

/** Milliseconds until a download is tried again after the server has answered with an error. */
const RETRY = 1000;

/** The initialisation that a download has started. The game's own `initializeAsync` call returns the same promise. */
let start: Promise<void> | null = null;
let isStarting = false;
export const initializeAsync = (appId: string): Promise<void> => start ?? initialize(appId);

/**
 * Downloads and runs scripts. `sizes` are their lengths in bytes, for the progress display. With an application id, the
 * services are initialised at the same time, unless they already are.
 */
export async function downloadAsync(addresses: unknown, sizes: unknown, appId: unknown): Promise<void> {
  const list = checkedList(addresses);
  if (list.length && typeof appId === 'string' && appId && !hasBegun) {
    holdScripts();
    isStarting = true;
    start = initialize(appId).finally(() => {
      runWaitingScripts();
      isStarting = false;
      SdkRoot.setParent(velmora.newRoot);
    });
    start.catch(() => {}); // prevents an unhandled rejection; the game gets this error from `initializeAsync`
  }
  await download(list, sizes);
}
/**
 * Moves the screens of the game services, such as the loading screen, into `element`. While `downloadAsync` initialises
 * the services, returns false and moves the screens afterwards.
 */
export function setRoot(element: HTMLElement | string): boolean {
  if (isStarting) velmora.newRoot = element;
  else SdkRoot.setParent(element);
  return !isStarting;
}

/** Returns true for https addresses and for the page's own origin. */
function isSafe(address: string): boolean {
  try {
    const { protocol, origin } = new URL(address, location.href);
    return protocol === 'https:' || origin === location.origin;
  } catch {
    return false;
  }
}
function checkedList(addresses: unknown): string[] {
  const list = typeof addresses === 'string' ? [addresses] : addresses;
  if (!Array.isArray(list) || !list.every((address) => typeof address === 'string' && address !== ''))
    throw new TypeError('Addresses of scripts are missing');
  const unsafe = list.find((address) => !isSafe(address));
  if (unsafe !== undefined) throw new Error(`Scripts come over https or from the page's own host: ${unsafe}`);
  return list;
}

async function download(addresses: readonly string[], sizes: unknown): Promise<void> {
  if (!addresses.length) return;
  const bytes = Array.isArray(sizes) ? sizes : [sizes];
  CrashReporter.setScriptList(addresses.join());
  const asElement = isPhoneApp();
  await Promise.all(addresses.map((address, i) => (asElement ? addScript(address) : fetchScript(address, bytes[i]))));
  if (!asElement) Preloader.showRing(false);
}
/**
 * Loads a script, and tries again for as long as the server answers with an error. Fails only if there is no answer.
 * Runs the script at once, or after the opening advertisement if there is one.
 */
async function fetchScript(address: string, size: unknown): Promise<void> {
  Preloader.showRing(true);
  const onProgress = (loaded: number, total: number): void => {
    const all = total || Number(size) || 0;
    if (all > 0) Preloader.showProgress(loaded, all);
    else Preloader.showRing(false);
  };
  try {
    const text = await request({ url: address, contentType: 'text/javascript', onProgress });
    Preloader.showProgress(100, 100);
    runScript(text);
  } catch (status) {
    if (!status) throw new Error(`${address} can't be loaded`);
    await new Promise((done) => setTimeout(done, RETRY));
    await fetchScript(address, size);
  }
}
