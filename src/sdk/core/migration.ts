// Earlier versions of the phone app kept their data under another address, which only a page of that address can read.

interface Bridge {
  readonly file?: { readonly applicationDirectory: string };
  readonly InAppBrowser?: { open(address: string, target: string, options: string): HiddenWindow | null };
}
interface HiddenWindow {
  addEventListener(event: 'loadstop' | 'loaderror', listener: () => void): void;
  executeScript(script: { readonly code: string }, done: (results?: unknown[]) => void): void;
  close(): void;
}
const LIMIT = 20_000;
/** The page reads its database meanwhile. */
const READING = 2000;

/** The game's text as the earlier version kept it, or nothing. */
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
