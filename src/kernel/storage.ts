// Stores saved games so that the next start finds the last write, even if the app was killed milliseconds after it, or
// if one of the two stores was lost. If two tabs write the same entry within milliseconds, one of the writes is lost.
//
// Each entry is written to `localStorage` and to a database (IndexedDB). `localStorage` is synchronous and shared by
// all tabs, but reaches the disk only seconds later. The database reaches it within milliseconds. Both record the time
// of the last write: at start, rows that are newer than `localStorage` are copied back into it.
//
// If the database is slow, the app starts without its entries. What the app writes until they arrive is based on missing
// or older entries, so the stored ones replace it, at the next start if the app is closed before. The replaced value is
// kept under the entry's key plus `EARLY`, and the page dispatches `RESTORED`, so that the app can merge both.
//
// Where `localStorage` doesn't work, `IDBStorage` replaces it. It holds the entries in memory, so tabs don't see each
// other's writes.
import { Database } from './Database';
import { logFailure } from './log';
import { clock } from './time';

/**
 * An event of the page: the database has restored entries. If the app has started without them, then they have replaced
 * what it had written.
 */
export const RESTORED = 'storagerestored';
/** Added to an entry's key: there is the value that the app had written before the stored one replaced it. */
export const EARLY = '.early';
/** The `localStorage` key of the time of the last write. */
const LAST_WRITE = '__written';
/** The `localStorage` key of the list of keys that were written before the database answered. */
const EARLY_KEYS = '__early';
const TEST_KEY = '__storage_test__';
/** The longest time that the start waits for the database, in milliseconds. Some web views never open one. */
const READY_TIMEOUT = 2000;

export interface KeyValueStorage {
  getItem(key: string): string | null | undefined;
  setItem(key: string, value: string): void;
  removeItem(key: string): void;
}

/** The last write to a key, as IndexedDB stores it. */
interface Row {
  /** The key. */
  readonly n: string;
  /** The value. Absent if the entry was removed. */
  readonly v?: string | undefined;
  /** The time of the write, in milliseconds since 1970. */
  readonly t?: number;
}

const database = new Database<Row>('__localStoragePolyfill', 'pairs', 'n');

const textOf = (key: unknown): string => {
  if (key === null || key === undefined) throw new Error('indexedDB Storage Error: at least one argument required');
  return String(key);
};

/** Replaces `localStorage`. Reads are answered from memory, and writes also go to the database. */
export class IDBStorage implements KeyValueStorage {
  readonly #pairs = new Map<string, string>();
  /** Rows that the database doesn't have yet, by key. */
  readonly #unwritten = new Map<string, Row>();
  #isLoaded = false;
  /** The time of the latest known write. */
  #time = 0;
  #written: Promise<boolean>;
  /** Whether the last database operation succeeded. If not, new entries are lost when the page is closed. */
  isKept = false;

  /** Calls `onReady` once, when all stored entries are in memory or the database has failed. */
  constructor(onReady: () => void) {
    this.#written = this.#attempt(() => this.#load());
    this.#written.then(() => onReady());
  }
  /** Returns whether `localStorage` is missing or doesn't store values. */
  static needToImplement(): boolean {
    try {
      return !canStore(localStorage);
    } catch {
      return true; // browsers that forbid storage throw on access
    }
  }
  getItem(key: string): string | null | undefined {
    return key === null || key === undefined ? null : this.#pairs.get(String(key));
  }
  setItem(key: string, value: string): void {
    const [n, v] = [textOf(key), String(value)];
    if (this.#pairs.get(n) === v && !this.#unwritten.has(n)) return;
    this.#pairs.set(n, v);
    this.#write(n, v);
  }
  removeItem(key: string): void {
    const n = textOf(key);
    this.#pairs.delete(n);
    this.#write(n);
  }
  /** Resolves to whether all writes so far have reached the database. */
  written(): Promise<boolean> {
    return this.#written;
  }

  async #load(): Promise<void> {
    const rows = await database.read();
    if (this.#isLoaded) return; // by a call that started earlier
    for (const { n, v, t = 0 } of rows) {
      this.#time = Math.max(this.#time, t);
      if (v === undefined) continue;
      const early = this.#pairs.get(n);
      if (early !== undefined) this.#pairs.set(n + EARLY, early);
      this.#pairs.set(n, v);
      this.#unwritten.delete(n);
    }
    this.#isLoaded = true;
    if (rows.length) dispatchEvent(new Event(RESTORED));
  }
  #write(n: string, v?: string): void {
    this.#time = Math.max(clock.date(), this.#time + 1); // increases even if the clock is set back
    this.#unwritten.set(n, { n, v, t: this.#time });
    this.#written = this.#attempt(() => this.#save());
  }
  async #save(): Promise<void> {
    if (!this.#isLoaded) await this.#load();
    const rows = [...this.#unwritten.values()];
    await database.write(...rows);
    for (const row of rows) if (this.#unwritten.get(row.n) === row) this.#unwritten.delete(row.n);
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

function canStore(storage: Storage): boolean {
  try {
    storage.setItem(TEST_KEY, '1');
    const isKept = storage.getItem(TEST_KEY) === '1';
    storage.removeItem(TEST_KEY);
    return isKept;
  } catch {
    return storage.length > 0; // a full storage is still used, because its entries must stay readable
  }
}

/** `localStorage`, with a copy of each write in IndexedDB, which reaches the disk sooner. */
export class JournaledStorage implements KeyValueStorage {
  private isRestored = false;
  /** The attempt to read the database that is running or has succeeded. */
  private reading: Promise<void> | null = null;

  /** Calls `onReady` once, after IndexedDB has restored the entries that `localStorage` has lost, or has failed. */
  constructor(
    private readonly page: Storage,
    onReady: () => void,
  ) {
    this.read().then(onReady);
  }
  getItem(key: string): string | null {
    return this.page.getItem(key);
  }
  setItem(key: string, value: string): void {
    this.page.setItem(key, value);
    this.copyWrite(key, String(value));
  }
  removeItem(key: string): void {
    this.page.removeItem(key);
    this.copyWrite(key);
  }

  private get time(): number {
    return Number(this.page.getItem(LAST_WRITE)) || 0;
  }
  private set time(value: number) {
    this.page.setItem(LAST_WRITE, String(value));
  }
  private get earlyKeys(): Set<string> {
    return new Set(this.page.getItem(EARLY_KEYS)?.split('\n'));
  }
  /** Copies a write to the database. A failure is only logged, because `localStorage` has the entry. */
  private async copyWrite(n: string, v?: string): Promise<void> {
    try {
      if (!this.isRestored) {
        // the database may have a better value, so it isn't overwritten yet; `restore` finds out
        this.page.setItem(EARLY_KEYS, [...this.earlyKeys.add(n)].join('\n'));
        return this.read();
      }
      const t = Math.max(clock.date(), this.time + 1); // increases even if the clock is set back
      this.time = t;
      await database.write({ n, v, t });
    } catch (e) {
      logFailure(e);
    }
  }
  private read(): Promise<void> {
    this.reading ??= database
      .read()
      .then((rows) => this.restore(rows))
      .catch((e) => {
        logFailure(e);
        this.reading = null; // the next write tries again
      });
    return this.reading;
  }
  /** Copies rows that are newer than `localStorage` into it, then the early writes to other keys to the database. */
  private restore(rows: readonly Row[]): void {
    const { earlyKeys, time } = this;
    const newer = rows.filter(({ t = 0 }) => t > time);
    for (const { n, v } of newer) {
      if (v !== undefined) {
        const early = earlyKeys.delete(n) ? this.page.getItem(n) : null;
        if (early !== null) this.page.setItem(n + EARLY, early);
        this.page.setItem(n, v);
      } else if (!earlyKeys.has(n)) this.page.removeItem(n);
    }
    if (newer.length) this.time = Math.max(...newer.map(({ t = 0 }) => t));
    this.isRestored = true;
    this.page.removeItem(EARLY_KEYS);
    for (const n of earlyKeys) this.copyWrite(n, this.page.getItem(n) ?? undefined);
    if (newer.length) dispatchEvent(new Event(RESTORED));
  }
}

/** The storage that `startLocalStorage` has created. */
let started: KeyValueStorage | null = null;

/** Creates the storage that `getLocalStorage` returns. Resolves when it can be read, or after `READY_TIMEOUT`. */
export function startLocalStorage(): Promise<void> {
  return new Promise((resolve) => {
    started = IDBStorage.needToImplement() ? new IDBStorage(resolve) : new JournaledStorage(localStorage, resolve);
    setTimeout(resolve, READY_TIMEOUT);
  });
}
/** Returns the storage for saved games, or null if the browser forbids storage. */
export function getLocalStorage(): KeyValueStorage | null {
  if (started) return started;
  try {
    return localStorage;
  } catch {
    return null; // browsers that forbid storage throw on access
  }
}
