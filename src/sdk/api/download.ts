// Games that bring their scripts themselves. The opening advertisement shows while they load.
import { HttpLoader } from '../core/HttpLoader';
import { target } from '../core/page';
import { fire } from '../core/SdkEventBus';
import { discard, isPhoneApp } from '../core/SdkUtils';
import { shared } from '../core/shared';
import * as CrashReporter from '../reports/CrashReporter';
import * as SdkRoot from '../ui/SdkRoot';
import { runScript, runWaitingScripts } from './runScript';
import { initialize } from './start';

const RETRY = 1000;

/** The start that a download has begun. The game's own call shares it. */
let start: Promise<void> | null = null;
let isStarting = false;
export const initializeAsync = (appId: string): Promise<void> => start ?? initialize(appId);

/** With an application's id, the services start while its scripts load. Later downloads leave a start that has begun alone. */
export async function downloadAsync(addresses: unknown, sizes: unknown, appId: unknown): Promise<void> {
  const list = checkedList(addresses);
  if (list.length && typeof appId === 'string' && appId && !shared.ads) {
    target.isPrerollShowed = true;
    isStarting = true;
    start = initialize(appId).finally(() => {
      runWaitingScripts();
      isStarting = false;
      SdkRoot.setParent(target.newRoot);
    });
    start.catch(() => {}); // the game's own call hears of it
  }
  await download(list, sizes);
}
/** While that start goes on, the layer of the services stays where it is. */
export function setRoot(element: HTMLElement | string): boolean {
  if (isStarting) target.newRoot = element;
  else SdkRoot.setParent(element);
  return !isStarting;
}

/** Only from the page's own host, or over a safe connection. */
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
  if (!asElement) fire('complete');
}
function addScript(address: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script');
    const end = (settle: () => void) => (): void => {
      discard(script);
      settle();
    };
    script.onload = end(resolve);
    script.onerror = end(() => reject(new Error(`${address} can't be loaded`)));
    script.src = address;
    document.body.append(script);
  });
}
/** Tries again until the server has it. Its text waits for the end of the opening advertisement. */
function fetchScript(address: string, size: unknown): Promise<void> {
  return new Promise((resolve, reject) => {
    const load = (): void => {
      const loader = new HttpLoader();
      loader.on('progress', (loaded = 0, total = 0) => {
        const all = total > 0 ? total : Number(size) || 0;
        if (all > 0) fire('progress', loaded, all);
        else fire('complete'); // nobody knows how much is left
      });
      loader.on('complete', () => {
        const text = loader.data as string;
        loader.dispose();
        fire('progress', 100, 100);
        if (target.isPrerollShowed) target.evalArray.push(text);
        else runScript(text);
        resolve();
      });
      loader.on('error', () => {
        loader.dispose();
        setTimeout(load, RETRY);
      });
      loader.on('error.security', () => {
        loader.dispose();
        reject(new Error(`${address} can't be loaded`));
      });
      loader.load({ url: address, contentType: 'text/javascript' });
      fire('loading.started');
    };
    load();
  });
}
