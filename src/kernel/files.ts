// Large files lie beside the app's script: the page fetches them while it reads that. Tests carry them in their own scripts.

/** The script that runs now, when this module is read. */
const script = typeof document === 'undefined' ? null : (document.currentScript as HTMLScriptElement | null);

/** Of the whole page, by address: a script before the app's has begun. */
const page = globalThis as { madeOfFiles?: Map<string, Promise<unknown>> };
page.madeOfFiles ??= new Map();
const begun = page.madeOfFiles;

/** The name of the error of a file that doesn't come. */
export const MISSING_FILE = 'MissingFile';
export const missingFile = (address: string, reason: unknown): Error =>
  Object.assign(new Error(`${address} could not be loaded: ${reason}`), { name: MISSING_FILE });

/** In ms, before a file is asked for again: phones change from one network to another. */
const PAUSE = 1000;
/** What fails is tried once more. */
export const twice = <T>(attempt: (isAgain: boolean) => Promise<T>): Promise<T> =>
  attempt(false).catch(async () => {
    await new Promise((done) => setTimeout(done, PAUSE));
    return attempt(true);
  });

/**
 * What `make` makes of an imported file. The bundler gives its bytes, or its place beside the script. A file of which nothing can be made
 * counts as missing: the page of a network that wants a login may have come in its place.
 */
export function made<T>(file: Uint8Array | string, make: (bytes: Uint8Array) => Promise<T>): Promise<T> {
  if (typeof file !== 'string') return make(file);
  const address = new URL(file, script?.src ?? location.href).href;
  let result = begun.get(address) as Promise<T> | undefined;
  if (!result) {
    // the second time past the page's cache, which may have kept what came
    result = twice((isAgain) => load(isAgain ? `${address}?again` : address).then(make)).catch((reason) => {
      throw missingFile(address, reason);
    });
    result.catch(() => {}); // who waits for it tells the player
    begun.set(address, result);
  }
  return result;
}
/** Once nothing has come for so long, in ms, nothing will. */
const STALLED = 15_000;
function load(address: string): Promise<Uint8Array> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest(); // a phone app's own files may have no status, which `fetch` takes for a failure
    let timer: ReturnType<typeof setTimeout> | undefined;
    const wait = (): void => {
      clearTimeout(timer);
      timer = setTimeout(() => request.abort(), STALLED);
    };
    request.open('GET', address);
    request.responseType = 'arraybuffer';
    request.onprogress = wait;
    request.onloadend = () => {
      clearTimeout(timer);
      const { response, status } = request;
      if (response?.byteLength && (status === 200 || status === 0)) resolve(new Uint8Array(response));
      else reject(`status ${status}`);
    };
    wait();
    request.send();
  });
}
