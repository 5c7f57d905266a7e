// Large files lie beside the app's script: the page fetches them while it reads that. Tests carry them in their own scripts.

/** The script that runs now, when this module is read. */
const script = typeof document === 'undefined' ? null : (document.currentScript as HTMLScriptElement | null);

/** Of the whole page, by address: a script before the app's has begun. */
const page = globalThis as { madeOfFiles?: Map<string, Promise<unknown>> };
page.madeOfFiles ??= new Map();
const begun = page.madeOfFiles;

/** What `make` makes of an imported file. The bundler gives its bytes, or its place beside the script. */
export function made<T>(file: Uint8Array | string, make: (bytes: Uint8Array) => Promise<T>): Promise<T> {
  if (typeof file !== 'string') return make(file);
  const address = new URL(file, script?.src ?? location.href).href;
  let result = begun.get(address) as Promise<T> | undefined;
  if (!result) {
    result = load(address).then(make);
    result.catch(() => {}); // who waits for it tells the player
    begun.set(address, result);
  }
  return result;
}
function load(address: string): Promise<Uint8Array> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest(); // a phone app's own files may have no status, which `fetch` takes for a failure
    const fail = (): void => reject(new Error(`${address} could not be loaded`));
    request.open('GET', address);
    request.responseType = 'arraybuffer';
    request.onload = () => {
      const { response, status } = request;
      if (response?.byteLength && (status === 200 || status === 0)) resolve(new Uint8Array(response));
      else fail();
    };
    request.onerror = fail;
    request.send();
  });
}
