// Pages that a test can load anew. The bundle of the test runs in them, too; what it puts on `globalThis` is their side of the talk.
const frame = document.createElement('iframe');

/** As on a new device. */
export async function emptyStorage(): Promise<void> {
  frame.remove(); // it may still write
  localStorage.clear();
  await new Promise((done) => {
    indexedDB.deleteDatabase('__localStoragePolyfill').onsuccess = done;
  });
}
/** A new document with the same storage: the frame that all calls share. */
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
