// An iframe that tests can reload. It runs the same script as the test's page. The test calls functions that this
// script adds to the iframe's `globalThis`.
import { cdp } from './driver';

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
/** Keeps a table of a database busy, as another tab may do. Returns a function that ends this. */
export async function keepBusy(name: string, table: string): Promise<() => void> {
  const request = indexedDB.open(name);
  await new Promise((done) => {
    request.onsuccess = done;
  });
  const database = request.result;
  const store = database.transaction(table, 'readwrite').objectStore(table);
  let isBusy = true;
  const hold = (): void => {
    if (isBusy) store.get('').onsuccess = hold;
  };
  hold();
  return () => {
    isBusy = false;
    database.close();
  };
}
/** Calls `act`. Pages that are loaded meanwhile have no `localStorage`, as if the browser forbade it. */
export async function withoutLocalStorage(act: () => Promise<void>): Promise<void> {
  const source = `Object.defineProperty(window, 'localStorage', { get() { throw new DOMException('Access is denied', 'SecurityError') } })`;
  await cdp('Page.enable');
  const { identifier } = (await cdp('Page.addScriptToEvaluateOnNewDocument', { source })) as { identifier: string };
  try {
    await act();
  } finally {
    await cdp('Page.removeScriptToEvaluateOnNewDocument', { identifier });
  }
}
