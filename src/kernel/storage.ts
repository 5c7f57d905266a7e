// The storage of saves. Its promise: the next start finds each entry as it was written last, also if the app is killed a moment after the
// write, or if one of the two stores is lost or damaged. What somebody else wrote in an entry's place is kept beside it.
//
// One store is the page's own: all tabs share it, but it reaches the disk only seconds after a write. The other is a database, the journal,
// which has it in milliseconds. Both know when each entry was written; at the start the later one holds, in doubt the journal's.
// Where the page's own doesn't work, memory stands in for it, and the database is read whole.
import { logFailure } from './log';

const DATABASE = '__localStoragePolyfill';
const JOURNAL = '__localStorageJournal';
/** In the page's storage: when each entry was written. */
const WRITES = '__writes';
const STORE = 'pairs';
const TEST_KEY = '__storage_test__';

export interface KeyValueStorage {
  getItem(key: string): string | null | undefined;
  setItem(key: string, value: string): void;
  removeItem(key: string): void;
}

/** Some web views never open a database. Only time counts in which the page could have heard the answer. */
function open(name: string): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open(name, 1);
    request.onupgradeneeded = () => request.result.createObjectStore(STORE, { keyPath: 'n' });
    let looks = 0;
    const timer = setInterval(() => ++looks >= 50 && end(() => reject(new Error('The database does not answer'))), 100);
    const end = (tell: () => void): void => {
      clearInterval(timer);
      tell();
    };
    request.onsuccess = () => end(() => resolve(request.result));
    request.onerror = () => end(() => reject(request.error));
  });
}
/** Ends when the disk has all of the work, or none. */
async function transact<T>(name: string, mode: IDBTransactionMode, work: (store: IDBObjectStore) => T): Promise<T> {
  const database = await open(name);
  try {
    const transaction = database.transaction(STORE, mode, { durability: 'strict' });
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

/** The page's storage, with the journal. */
export class JournaledStorage implements KeyValueStorage {
  readonly journal: IDBStorage;
  /** `onReady` is called once, when all that got lost is back. */
  constructor(
    private readonly page: Storage,
    onReady: () => void,
  ) {
    this.journal = new IDBStorage(() => {
      for (const [key, entry] of this.journal.entries()) this.recover(key, entry);
      onReady();
    }, JOURNAL);
  }
  getItem(key: string): string | null {
    return this.page.getItem(key);
  }
  setItem(key: string, value: string): void {
    this.write(key, String(value));
  }
  removeItem(key: string): void {
    this.write(key, null);
  }

  private times(): Record<string, number> {
    try {
      return { ...JSON.parse(this.page.getItem(WRITES) as string) };
    } catch {
      return {}; // it is damaged
    }
  }
  private write(key: string, value: string | null): void {
    const time = Math.max(Date.now(), (this.times()[key] ?? 0) + 1); // clocks are set back
    this.put(key, time, value);
    this.journal.setItem(key, JSON.stringify([time, value]));
  }
  /** The time goes first: in a full storage, what is there stays the latest. */
  private put(key: string, time: number, value: string | null): void {
    this.page.setItem(WRITES, JSON.stringify({ ...this.times(), [key]: time }));
    if (value === null) this.page.removeItem(key);
    else this.page.setItem(key, value);
  }
  private recover(key: string, entry: string): void {
    try {
      const [time, value] = JSON.parse(entry) as [number, string | null];
      const { [key]: timeHere = time } = this.times();
      const here = this.getItem(key);
      if (here === value || timeHere > time) return;
      if (here !== null && timeHere === time) setAside(this, key, here); // damaged, or by another hand
      this.put(key, time, value);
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
