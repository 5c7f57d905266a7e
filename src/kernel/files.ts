// Loads the app's large files, which are separate from its script so that the page can fetch both in parallel. Test
// builds contain the files' bytes.

/** The script that contains this module. File addresses are relative to it. */
const script = typeof document === 'undefined' ? null : (document.currentScript as HTMLScriptElement | null);

/**
 * Results by address, kept on `globalThis` because two scripts share them: `start/early.ts` begins to load before the
 * app does.
 */
const page = globalThis as {
  loadedFiles?: Map<string, Promise<unknown>>;
  /** When data last arrived, in milliseconds since the page was opened. Read by `app/index.html`. */
  lastProgress?: number;
};
page.loadedFiles ??= new Map();
const results = page.loadedFiles;

/** The `name` of the error for a file that can't be loaded. */
export const MISSING_FILE = 'MissingFile';
export const missingFile = (address: string, reason: unknown): Error =>
  Object.assign(new Error(`${address} could not be loaded: ${reason}`), { name: MISSING_FILE });

/** Milliseconds before the second attempt: a phone may be switching networks. */
const RETRY_DELAY = 1000;
/** Calls `attempt`, and once more after a pause if it fails. */
export const withRetry = <T>(attempt: (isRetry: boolean) => Promise<T>): Promise<T> =>
  attempt(false).catch(async () => {
    await new Promise((done) => setTimeout(done, RETRY_DELAY));
    return attempt(true);
  });

const addressOf = (file: string): string => new URL(file, script?.src ?? location.href).href;
/**
 * Loads an imported file and returns what `make` creates from its bytes. `file` is what the bundler's import yields: the
 * bytes, or an address relative to the script. If `make` fails, the file counts as missing: a public network may have
 * sent its login page instead.
 */
export function requestFile<T>(file: Uint8Array | string, make: (bytes: Uint8Array) => Promise<T>): Promise<T> {
  if (typeof file !== 'string') return make(file);
  const address = addressOf(file);
  return withRetry((isRetry) => requestBytes(address, isRetry).then(make)).catch((reason) => {
    throw missingFile(address, reason);
  });
}
/** Like `requestFile`, but requests each file only once and keeps the result, even if that is an error. */
export function loadFile<T>(file: Uint8Array | string, make: (bytes: Uint8Array) => Promise<T>): Promise<T> {
  if (typeof file !== 'string') return make(file);
  const address = addressOf(file);
  let result = results.get(address) as Promise<T> | undefined;
  if (!result) {
    result = requestFile(address, make);
    result.catch(() => {}); // callers that wait for the result handle the error
    results.set(address, result);
  }
  return result;
}
/** The first attempt to load a file is aborted if no data arrives for this many milliseconds. */
const STALL_TIMEOUT = 15_000;
/** The same for the second attempt. It waits longer, because it is the last one. */
const LAST_STALL_TIMEOUT = 60_000;
function requestBytes(address: string, isRetry: boolean): Promise<Uint8Array> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest(); // not `fetch`: it rejects a phone app's local files, whose status may be 0
    let timer: ReturnType<typeof setTimeout> | undefined;
    const wait = (): void => {
      clearTimeout(timer);
      timer = setTimeout(() => request.abort(), isRetry ? LAST_STALL_TIMEOUT : STALL_TIMEOUT);
    };
    // the query makes the second attempt bypass the browser's cache, which may hold a wrong answer
    request.open('GET', isRetry ? `${address}?again` : address);
    request.responseType = 'arraybuffer';
    request.onprogress = () => {
      page.lastProgress = performance.now();
      wait();
    };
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
