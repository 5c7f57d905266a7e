// Reads the game data that earlier versions of the phone app have saved. Those data belong to another web origin, so
// only a hidden page of that origin can read them.

interface Bridge {
  readonly file?: { readonly applicationDirectory: string };
  readonly InAppBrowser?: { open(address: string, target: string, options: string): HiddenWindow | null };
}
interface HiddenWindow {
  addEventListener(event: 'loadstop' | 'loaderror', listener: () => void): void;
  executeScript(script: { readonly code: string }, done: (results?: unknown[]) => void): void;
  close(): void;
}
/** How long the hidden page may take to return the data, in ms. */
const LIMIT = 20_000;
/** How long the hidden page gets to load the saved data before they are read from it, in ms. */
const READING = 2000;

/** Returns the game data that the earlier version saved, or "" if there are none. */
export function fetchEarlierData(appId: string): Promise<string> {
  const { InAppBrowser, file } = (globalThis as { cordova?: Bridge }).cordova ?? {};
  const page = file && InAppBrowser?.open(`${file.applicationDirectory}www/index2.html`, '_blank', 'hidden=yes');
  if (!page) return Promise.resolve('');
  return new Promise((resolve) => {
    const end = (data: unknown): void => {
      clearTimeout(timer);
      page.close();
      resolve(typeof data === 'string' ? data : '');
    };
    const timer = setTimeout(end, LIMIT, '');
    page.addEventListener('loaderror', () => end(''));
    page.addEventListener('loadstop', () =>
      page.executeScript({ code: `Velmora.initializeAsync(${JSON.stringify(appId)}) && 0` }, () =>
        setTimeout(
          () => page.executeScript({ code: 'Velmora.user.getData()' }, (results) => end(results?.[0])),
          READING,
        ),
      ),
    );
  });
}
