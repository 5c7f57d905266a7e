// Large files lie beside the app's script: the page fetches them while it reads that. Tests carry them in their own scripts.

/** The script that runs now, when this module is read. */
const script = typeof document === 'undefined' ? null : (document.currentScript as HTMLScriptElement | null);

/** What the bundler made of an imported file: its bytes, or its place beside the script. */
export function contentOf(file: Uint8Array | string): Promise<Uint8Array> {
  if (typeof file !== 'string') return Promise.resolve(file);
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest(); // a phone app's own files may have no status, which `fetch` takes for a failure
    const fail = (): void => reject(new Error(`${file} could not be loaded`));
    request.open('GET', new URL(file, script?.src ?? location.href).href);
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
