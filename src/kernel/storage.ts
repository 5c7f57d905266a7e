// Local storage where the page has none that works: the same synchronous calls, answered from memory, written behind to IndexedDB.
import { logFailure } from './log';

const DATABASE = '__localStoragePolyfill';
const STORE = 'pairs';
const TEST_KEY = '__storage_test__';

export interface KeyValueStorage {
  getItem(key: string): string | null | undefined;
  setItem(key: string, value: string): void;
  removeItem(key: string): void;
}

function open(): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open(DATABASE, 1);
    request.onupgradeneeded = () => request.result.createObjectStore(STORE, { keyPath: 'n' });
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
const textOf = (key: unknown): string => {
  if (key === null || key === undefined) throw new Error('indexedDB Storage Error: at least one argument required');
  return String(key);
};

export class IDBStorage implements KeyValueStorage {
  readonly #pairs = new Map<string, string>();
  /** Writes wait for the one before, so that the store ends as memory does. */
  #written: Promise<unknown> = Promise.resolve();

  /** `onReady` is called once, when every stored pair is in memory, or when there is nothing to read from. */
  constructor(onReady: () => void) {
    this.#load().catch(logFailure).then(onReady);
  }
  /** Whether the page's own storage is missing or refuses to keep a value. */
  static needToImplement(): boolean {
    try {
      localStorage.setItem(TEST_KEY, '1');
      const kept = localStorage.getItem(TEST_KEY) === '1';
      localStorage.removeItem(TEST_KEY);
      return !kept;
    } catch {
      return true; // the answer to the question, not a failure
    }
  }
  async #load(): Promise<void> {
    const database = await open();
    const request = database.transaction(STORE).objectStore(STORE).getAll();
    await new Promise<void>((resolve, reject) => {
      request.onsuccess = () => resolve();
      request.onerror = () => reject(request.error);
    });
    // what was set while this loaded is newer
    for (const { n, v } of request.result as { n: string; v: string }[]) if (!this.#pairs.has(n)) this.#pairs.set(n, v);
    database.close();
  }
  getItem(key: string): string | null | undefined {
    return key === null || key === undefined ? null : this.#pairs.get(String(key));
  }
  setItem(key: string, value: string): void {
    const [n, v] = [textOf(key), String(value)];
    if (this.#pairs.get(n) === v) return;
    this.#pairs.set(n, v);
    this.#write((store) => store.put({ n, v }));
  }
  removeItem(key: string): void {
    const n = textOf(key);
    this.#pairs.delete(n);
    this.#write((store) => store.delete(n));
  }
  #write(change: (store: IDBObjectStore) => void): void {
    this.#written = this.#written
      .then(async () => {
        const database = await open();
        const transaction = database.transaction(STORE, 'readwrite');
        change(transaction.objectStore(STORE));
        await new Promise<void>((resolve, reject) => {
          transaction.oncomplete = () => resolve();
          transaction.onabort = () => reject(transaction.error);
        });
        database.close();
      })
      .catch(logFailure);
  }
}

const storage: { substitute: IDBStorage | null } = { substitute: null };

/** Puts the substitute in place where it is needed; `onReady` follows once it may be read. */
export function startLocalStorage(onReady: () => void): void {
  if (!IDBStorage.needToImplement()) onReady();
  else storage.substitute = new IDBStorage(onReady);
}
/** The page's storage or its substitute; null where the host has neither. */
export function getLocalStorage(): KeyValueStorage | null {
  if (storage.substitute) return storage.substitute;
  try {
    return localStorage;
  } catch {
    return null; // a host that forbids storage throws at the mere mention
  }
}
