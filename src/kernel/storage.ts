// The storage of saves. Where the page has none that works: the same synchronous calls, answered from memory, written behind to
// IndexedDB. Where it has one: a journal beside it, for the writes that an app loses when it is killed.
import { logFailure } from './log';

const DATABASE = '__localStoragePolyfill';
const JOURNAL = '__localStorageJournal';
/** In the page's storage: the number of its last write. */
const WRITES = '__writes';
const WRITES_DIGITS = 12;
/** Some web views never open a database. */
const LONGEST_RECOVERY = 2000;
const STORE = 'pairs';
const TEST_KEY = '__storage_test__';

export interface KeyValueStorage {
  getItem(key: string): string | null | undefined;
  setItem(key: string, value: string): void;
  removeItem(key: string): void;
}

function open(name: string): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open(name, 1);
    request.onupgradeneeded = () => request.result.createObjectStore(STORE, { keyPath: 'n' });
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
/** Ends when the database has done all of the work, or none. */
async function transact<T>(name: string, mode: IDBTransactionMode, work: (store: IDBObjectStore) => T): Promise<T> {
  const database = await open(name);
  try {
    const transaction = database.transaction(STORE, mode);
    const result = work(transaction.objectStore(STORE));
    await new Promise<void>((resolve, reject) => {
      transaction.oncomplete = () => resolve();
      transaction.onabort = () => reject(transaction.error);
    });
    return result;
  } finally {
    database.close();
  }
}
const textOf = (key: unknown): string => {
  if (key === null || key === undefined) throw new Error('indexedDB Storage Error: at least one argument required');
  return String(key);
};

/** Keeps a text that its key is about to lose, under the first free key beside it. */
export function setAside(storage: KeyValueStorage, key: string, text: string): string {
  for (let i = 1; ; i++) {
    const free = `${key}.kept${i}`;
    if ((storage.getItem(free) ?? text) !== text) continue;
    storage.setItem(free, text);
    return free;
  }
}

export class IDBStorage implements KeyValueStorage {
  readonly #pairs = new Map<string, string>();
  /** Keys whose records are behind. */
  readonly #changed = new Set<string>();
  #isLoaded = false;
  #written: Promise<boolean> = Promise.resolve(true);
  /** Whether the database did what it was last asked. While it doesn't, everything ends with the page. */
  isKept = true;

  /** `onReady` is called once, when every stored pair is in memory, or when there is nothing to read from. */
  constructor(
    onReady: () => void,
    private readonly database = DATABASE,
  ) {
    this.#attempt(() => this.#load()).then(onReady);
  }
  /** Whether the page's own storage is missing or refuses to keep a value. */
  static needToImplement(): boolean {
    try {
      return !canKeep(localStorage);
    } catch {
      return true; // the answer to the question, not a failure
    }
  }
  getItem(key: string): string | null | undefined {
    return key === null || key === undefined ? null : this.#pairs.get(String(key));
  }
  setItem(key: string, value: string): void {
    const [n, v] = [textOf(key), String(value)];
    if (this.#pairs.get(n) === v && !this.#changed.has(n)) return;
    this.#pairs.set(n, v);
    this.#write(n);
  }
  removeItem(key: string): void {
    const n = textOf(key);
    this.#pairs.delete(n);
    this.#write(n);
  }
  /** All pairs. */
  entries(): Iterable<[key: string, value: string]> {
    return this.#pairs;
  }
  /** Whether all that was set until now has reached the database. */
  written(): Promise<boolean> {
    return this.#written;
  }

  async #load(): Promise<void> {
    const { result } = await transact(
      this.database,
      'readonly',
      (store) => store.getAll() as IDBRequest<{ n: string; v: string }[]>,
    );
    this.#isLoaded = true;
    for (const { n, v } of result)
      if (!this.#changed.has(n)) this.#pairs.set(n, v);
      // written by someone who could not know of it
      else if (this.#pairs.get(n) !== v) setAside(this, n, v);
  }
  /** One after the other, so that the database ends as memory does. */
  #write(key: string): void {
    this.#changed.add(key);
    this.#written = this.#written.then(() => this.#attempt(() => this.#save()));
  }
  async #save(): Promise<void> {
    if (!this.#isLoaded) await this.#load();
    const keys = [...this.#changed];
    this.#changed.clear();
    try {
      await transact(this.database, 'readwrite', (store) => {
        for (const n of keys) {
          const v = this.#pairs.get(n);
          if (v === undefined) store.delete(n);
          else store.put({ n, v });
        }
      });
    } catch (e) {
      for (const key of keys) this.#changed.add(key); // the next write takes them along
      throw e;
    }
  }
  async #attempt(work: () => Promise<void>): Promise<boolean> {
    try {
      await work();
      this.isKept = true;
    } catch (e) {
      logFailure(e);
      this.isKept = false;
    }
    return this.isKept;
  }
}

function canKeep(storage: Storage): boolean {
  try {
    storage.setItem(TEST_KEY, '1');
    const isKept = storage.getItem(TEST_KEY) === '1';
    storage.removeItem(TEST_KEY);
    return isKept;
  } catch {
    return storage.length > 0; // it is full: what it holds must stay within reach
  }
}

/**
 * The page's storage, which reaches the disk some seconds after a write: an app that is killed before would lose its last save.
 * So each write also goes to a database, which is quicker, under a number that the page's storage counts along.
 */
export class JournaledStorage implements KeyValueStorage {
  readonly journal: IDBStorage;
  /** The number of the last write that is known here. */
  private last = 0;
  /** `onReady` is called once, when all that got lost is back. */
  constructor(
    private readonly storage: Storage,
    onReady: () => void,
  ) {
    let isWaiting = true;
    const start = (recover: boolean): void => {
      if (!isWaiting) return;
      isWaiting = false;
      clearTimeout(timer);
      if (recover) this.recover();
      onReady();
    };
    const timer = setTimeout(start, LONGEST_RECOVERY, false);
    this.journal = new IDBStorage(() => start(true), JOURNAL);
  }
  getItem(key: string): string | null {
    return this.storage.getItem(key);
  }
  setItem(key: string, value: string): void {
    this.storage.setItem(key, value);
    this.note(key, String(value));
  }
  removeItem(key: string): void {
    this.storage.removeItem(key);
    this.note(key, null);
  }

  private countTo(number: number): void {
    this.last = number;
    this.storage.setItem(WRITES, String(number).padStart(WRITES_DIGITS, '0')); // always as long: it fits into a full storage
  }
  private note(key: string, value: string | null): void {
    try {
      const another = Number(this.storage.getItem(WRITES)); // another page may have written too
      this.countTo(Math.max(this.last, another) + 1);
      this.journal.setItem(key, JSON.stringify([this.last, value]));
    } catch (e) {
      logFailure(e); // the page's own storage has it
    }
  }
  private recover(): void {
    try {
      const known = Number(this.storage.getItem(WRITES));
      let last = Math.max(known, 1);
      for (const [key, text] of this.journal.entries()) {
        const [number, value] = JSON.parse(text) as [number, string | null];
        last = Math.max(last, number);
        if (!known || number <= known) continue; // without a number the storage is new, or was emptied by intent
        if (value === null) this.storage.removeItem(key);
        else this.storage.setItem(key, value);
      }
      this.countTo(last);
    } catch (e) {
      logFailure(e);
    }
  }
}

const storage: { own: KeyValueStorage | null } = { own: null };

/** Puts in place what stands before the page's storage, or for it; `onReady` follows once it may be read. */
export function startLocalStorage(onReady: () => void): void {
  storage.own = IDBStorage.needToImplement() ? new IDBStorage(onReady) : new JournaledStorage(localStorage, onReady);
}
/** The page's storage or its substitute; null where the host has neither. */
export function getLocalStorage(): KeyValueStorage | null {
  if (storage.own) return storage.own;
  try {
    return localStorage;
  } catch {
    return null; // a host that forbids storage throws at the mere mention
  }
}
