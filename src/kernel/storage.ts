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
/** Appended to the key of a replaced entry. The resulting key holds the value that the app had written. */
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
  /**
   * Resolves to whether all writes so far will be there at the next start. Absent in `localStorage`, which keeps all
   * writes.
   */
  written?(): Promise<boolean>;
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

/** A plain storage with a copy of each write in the database, which reaches the disk sooner than `localStorage`. */
export class JournaledStorage implements KeyValueStorage {
  private isRestored = false;
  /**
   * The attempt to read the database that is running or has succeeded. Resolves to whether the database has all early
   * writes now.
   */
  private reading: Promise<boolean> | null = null;
  /** Keys whose values the database doesn't have yet, with the times of their last writes. Each write copies them all. */
  private readonly uncopied = new Map<string, number>();
  /** Resolves to whether all writes so far have reached the database. */
  latestCopy: Promise<boolean>;

  /**
   * Calls `onReady` once, after the database has restored the entries that `plain` lacks, or has failed. `plain` is
   * `localStorage` or its replacement.
   */
  constructor(
    private readonly plain: KeyValueStorage,
    onReady: () => void,
  ) {
    this.latestCopy = this.read();
    this.latestCopy.then(() => onReady());
  }
  getItem(key: string): string | null | undefined {
    return this.plain.getItem(key);
  }
  setItem(key: string, value: string): void {
    this.plain.setItem(key, value);
    this.latestCopy = this.copy(key);
  }
  removeItem(key: string): void {
    this.plain.removeItem(key);
    this.latestCopy = this.copy(key);
  }

  /** Returns true if the database may lack the value that `plain` has. */
  protected isUncopied(key: string): boolean {
    return !this.isRestored || this.uncopied.has(key);
  }
  private get time(): number {
    return Number(this.plain.getItem(LAST_WRITE)) || 0;
  }
  private set time(value: number) {
    this.plain.setItem(LAST_WRITE, String(value));
  }
  private get earlyKeys(): Set<string> {
    return new Set(this.plain.getItem(EARLY_KEYS)?.split('\n'));
  }
  /** Copies the values of the keys to the database. Resolves to whether it has all values now. */
  private async copy(...keys: string[]): Promise<boolean> {
    try {
      if (!this.isRestored) {
        // the database may have better values, so they aren't overwritten yet; `restore` finds out
        this.plain.setItem(EARLY_KEYS, [...new Set([...this.earlyKeys, ...keys])].join('\n'));
        return this.read();
      }
      const t = Math.max(clock.date(), this.time + 1); // increases even if the clock is set back
      for (const key of keys) this.uncopied.set(key, t);
      this.time = t;
      const copied = [...this.uncopied];
      await database.write(...copied.map(([n]) => ({ n, v: this.plain.getItem(n) ?? undefined, t })));
      for (const [n, time] of copied) if (this.uncopied.get(n) === time) this.uncopied.delete(n);
      return true;
    } catch (e) {
      logFailure(e);
      return false;
    }
  }
  private read(): Promise<boolean> {
    this.reading ??= database
      .read()
      .then((rows) => this.restore(rows))
      .catch((e) => {
        logFailure(e);
        this.reading = null; // the next write tries again
        return false;
      });
    return this.reading;
  }
  /** Copies rows that are newer than `plain` into it, then the early writes to other keys to the database. */
  private restore(rows: readonly Row[]): Promise<boolean> | boolean {
    const { earlyKeys, time } = this;
    const newer = rows.filter(({ t = 0 }) => t > time);
    for (const { n, v } of newer) {
      if (v !== undefined) {
        const early = earlyKeys.delete(n) ? this.plain.getItem(n) : null;
        if (typeof early === 'string') this.plain.setItem(n + EARLY, early);
        this.plain.setItem(n, v);
      } else if (!earlyKeys.has(n)) this.plain.removeItem(n);
    }
    if (newer.length) this.time = Math.max(...newer.map(({ t = 0 }) => t));
    this.isRestored = true;
    this.plain.removeItem(EARLY_KEYS);
    const isCopied = earlyKeys.size ? this.copy(...earlyKeys) : true;
    if (newer.length) dispatchEvent(new Event(RESTORED));
    return isCopied;
  }
}

const textOf = (key: unknown): string => {
  if (key === null || key === undefined) throw new Error('indexedDB Storage Error: at least one argument required');
  return String(key);
};

/** Entries in memory. Keys and values are converted to text, as in `localStorage`. */
class MemoryStorage implements KeyValueStorage {
  /**
   * The time of the last write starts at -1, so that all rows of the database count as newer. Those of the first
   * versions of the app have no time, which counts as 0.
   */
  readonly #entries = new Map([[LAST_WRITE, '-1']]);
  getItem(key: string): string | null | undefined {
    return key === null || key === undefined ? null : this.#entries.get(String(key));
  }
  setItem(key: string, value: string): void {
    this.#entries.set(textOf(key), String(value));
  }
  removeItem(key: string): void {
    this.#entries.delete(textOf(key));
  }
}

/** Replaces `localStorage`. Reads are answered from memory, and writes also go to the database. */
export class IDBStorage extends JournaledStorage {
  /** Calls `onReady` once, when all stored entries are in memory or the database has failed. */
  constructor(onReady: () => void) {
    super(new MemoryStorage(), onReady);
  }
  /** Returns whether `localStorage` is missing or doesn't store values. */
  static needToImplement(): boolean {
    try {
      return !canStore(localStorage);
    } catch {
      return true; // browsers that forbid storage throw on access
    }
  }
  override setItem(key: string, value: string): void {
    if (this.getItem(key) !== String(value) || this.isUncopied(key)) super.setItem(key, value);
  }
  written(): Promise<boolean> {
    return this.latestCopy;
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
