// The storage of saves. Its promise: the next start finds what was written last, also if the app is killed some milliseconds after the write,
// or if one of the two stores is lost; of two tabs that write an entry within the same milliseconds, one holds.
//
// One store is the page's own: it answers at once and all tabs share it, but it reaches the disk only seconds after a write. The other is a
// database, which has the write in milliseconds. Both know the time of it: at the start, what the database has from later comes back.
// Where the page's own doesn't work, memory stands in for it, and tabs don't hear of each other.
import { logFailure } from './log';

const DATABASE = '__localStoragePolyfill';
const STORE = 'pairs';
/** In the page's storage: when something was last written there. */
const TIME = '__written';
const TEST_KEY = '__storage_test__';
/** Milliseconds that the start waits for the database: some web views never open one. */
const LONGEST_WAIT = 2000;

export interface KeyValueStorage {
  getItem(key: string): string | null | undefined;
  setItem(key: string, value: string): void;
  removeItem(key: string): void;
}

/** What the database has of an entry. */
interface Row {
  readonly n: string;
  /** Absent: the entry was removed. */
  readonly v?: string | undefined;
  /** The time of the write. */
  readonly t?: number;
}

/** It stays open: a page that is ended right after a write would never get as far as to open it. */
let connection: Promise<IDBDatabase> | null = null;

const answerOf = <T>(request: IDBRequest<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
async function connect(): Promise<IDBDatabase> {
  const request = indexedDB.open(DATABASE, 1);
  request.onupgradeneeded = () => request.result.createObjectStore(STORE, { keyPath: 'n' });
  const database = await answerOf(request);
  const close = (): void => {
    database.close();
    connection = null;
  };
  database.onclose = close; // phones close it behind a page that sleeps
  database.onversionchange = close;
  return database;
}
async function begin(mode: IDBTransactionMode): Promise<IDBTransaction> {
  try {
    connection ??= connect();
    return (await connection).transaction(STORE, mode, { durability: 'strict' });
  } catch (e) {
    connection = null; // the next call tries anew
    throw e;
  }
}
const readRows = async (): Promise<Row[]> => answerOf((await begin('readonly')).objectStore(STORE).getAll());
/** Ends when the disk has all of the rows, or none. */
async function writeRows(rows: readonly Row[]): Promise<void> {
  const transaction = await begin('readwrite');
  for (const row of rows) transaction.objectStore(STORE).put(row);
  transaction.commit?.(); // without it, a page that ends now would take its last words with it
  await new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error);
  });
}

const textOf = (key: unknown): string => {
  if (key === null || key === undefined) throw new Error('indexedDB Storage Error: at least one argument required');
  return String(key);
};

/** Stands in for the page's storage: the same calls, answered from memory, with the database behind it. */
export class IDBStorage implements KeyValueStorage {
  readonly #pairs = new Map<string, string>();
  /** What the database doesn't have yet. */
  readonly #unwritten = new Map<string, Row>();
  #isLoaded = false;
  /** Of the latest write that is known. */
  #time = 0;
  #written: Promise<boolean>;
  /** Whether the database did what it was last asked. While it doesn't, everything ends with the page. */
  isKept = false;

  /** `onReady` is called once, when every stored pair is in memory, or when there is nothing to read from. */
  constructor(onReady: () => void) {
    this.#written = this.#attempt(() => this.#load());
    this.#written.then(() => onReady());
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
    if (this.#pairs.get(n) === v && !this.#unwritten.has(n)) return;
    this.#pairs.set(n, v);
    this.#write(n, v);
  }
  removeItem(key: string): void {
    const n = textOf(key);
    this.#pairs.delete(n);
    this.#write(n);
  }
  /** Whether all that was set until now has reached the database. */
  written(): Promise<boolean> {
    return this.#written;
  }

  async #load(): Promise<void> {
    const rows = await readRows();
    for (const { n, v, t = 0 } of rows) {
      this.#time = Math.max(this.#time, t);
      if (v === undefined) continue;
      // the page began without it, and anew: what was there before is worth more
      if (this.#unwritten.has(n)) throw new Error(`The database has another "${n}"`);
      this.#pairs.set(n, v);
    }
    this.#isLoaded = true;
  }
  #write(n: string, v?: string): void {
    this.#time = Math.max(Date.now(), this.#time + 1); // clocks are set back
    this.#unwritten.set(n, { n, v, t: this.#time });
    this.#written = this.#attempt(() => this.#save());
  }
  async #save(): Promise<void> {
    if (!this.#isLoaded) await this.#load();
    const rows = [...this.#unwritten.values()];
    await writeRows(rows);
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

/** The page's storage, with the database beside it. */
export class JournaledStorage implements KeyValueStorage {
  /** `onReady` is called once, when what got lost is back. */
  constructor(
    private readonly page: Storage,
    onReady: () => void,
  ) {
    this.recover().catch(logFailure).then(onReady);
  }
  getItem(key: string): string | null {
    return this.page.getItem(key);
  }
  setItem(key: string, value: string): void {
    this.page.setItem(key, value);
    this.note(key, String(value));
  }
  removeItem(key: string): void {
    this.page.removeItem(key);
    this.note(key);
  }

  private get time(): number {
    return Number(this.page.getItem(TIME)) || 0;
  }
  private set time(value: number) {
    this.page.setItem(TIME, String(value));
  }
  /** Whoever saves needn't hear of a failure: the page's storage has the entry. */
  private async note(n: string, v?: string): Promise<void> {
    try {
      const t = Math.max(Date.now(), this.time + 1); // clocks are set back
      this.time = t;
      await writeRows([{ n, v, t }]);
    } catch (e) {
      logFailure(e);
    }
  }
  private async recover(): Promise<void> {
    const rows = await readRows();
    const { time } = this;
    for (const { n, v, t = 0 } of rows) {
      if (t <= time) continue;
      if (v === undefined) this.page.removeItem(n);
      else this.page.setItem(n, v);
    }
    this.time = Math.max(time, ...rows.map(({ t = 0 }) => t));
  }
}

const storage: { own: KeyValueStorage | null } = { own: null };

/** Puts in place what stands before the page's storage, or for it. Ends when it may be read. */
export function startLocalStorage(): Promise<void> {
  return new Promise((resolve) => {
    storage.own = IDBStorage.needToImplement() ? new IDBStorage(resolve) : new JournaledStorage(localStorage, resolve);
    setTimeout(resolve, LONGEST_WAIT);
  });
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
