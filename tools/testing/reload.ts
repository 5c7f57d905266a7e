// An iframe that tests can reload. It runs the same script as the test's page. The test calls functions that this
// script adds to the iframe's `globalThis`.
const frame = document.createElement('iframe');

/** Clears the storage, as on a new device. */
export async function emptyStorage(): Promise<void> {
  frame.remove(); // otherwise, the page in it could still write to the storage
  localStorage.clear();
  await new Promise((done) => {
    indexedDB.deleteDatabase('__localStoragePolyfill').onsuccess = done;
  });
}
/** Loads the iframe again, with the same storage. Returns its `globalThis`. */
export async function reload(): Promise<typeof globalThis & Record<string, unknown>> {
  const loaded = new Promise((done) => frame.addEventListener('load', done, { once: true }));
  if (frame.isConnected) frame.contentWindow?.location.reload();
  else {
    frame.src = location.href;
    document.body.append(frame);
  }
  await loaded;
  return frame.contentWindow as unknown as typeof globalThis & Record<string, unknown>;
}
