const STORE = 'users';
/** The number of attempts to open the database. */
const TRIES = 5;
/** Milliseconds before the second attempt. Each later pause is longer by the same time. */
const PAUSE = 1000;
interface Row {
  readonly key: string;
  readonly value: string;
}

/** A key-value store for strings in IndexedDB. If the database can't be opened, the strings are kept in memory only. */
export class IndexedDbStore {
  isOpen = false;
  private tries = 0;
  private readonly rows = new Map<string, string>();
  private database: IDBDatabase | null = null;

  constructor(private readonly name: string) {}

  /**
   * Opens the database. Resolves after the first attempt, but calls `onRead` only when the rows have been read,
   * possibly after retries. Don't call `setItem` before that: it would replace stored rows.
   */
  async open(onRead: () => void): Promise<void> {
    try {
      const rows: Row[] = await ended((await this.connect()).transaction(STORE).objectStore(STORE).getAll());
      for (const { key, value } of rows) this.rows.set(key, value);
    } catch {
      // tries again a few times: most failures are temporary, but private windows may have no database at all
      this.tries++;
      if (this.tries < TRIES) setTimeout(() => this.open(onRead), PAUSE * this.tries);
      return;
    }
    this.isOpen = true;
    onRead();
  }
  getItem(key: string): string | undefined {
    return this.rows.get(key);
  }
  /**
   * Stores a value if it has changed. After a failed write, the next call writes again, even if the value is the same.
   */
  setItem(key: string, value: string): void {
    if (this.rows.get(key) === value) return;
    this.rows.set(key, value);
    this.write({ key, value }).catch((reason) => {
      // the connection may be broken, so the next write opens a new one
      if (reason?.name !== 'QuotaExceededError') this.database = null;
      if (this.rows.get(key) === value) this.rows.delete(key);
    });
  }

  private async write(row: Row): Promise<void> {
    // if the connection is open, writes without `await`: phones may kill a hidden page at any moment
    const transaction = this.begin() ?? (await this.connect()).transaction(STORE, 'readwrite');
    transaction.objectStore(STORE).put(row);
    transaction.commit?.(); // commits at once, as the page may end before the automatic commit
    await new Promise((resolve, reject) => {
      transaction.oncomplete = resolve;
      transaction.onabort = () => reject(transaction.error);
    });
  }
  private begin(): IDBTransaction | undefined {
    try {
      return this.database?.transaction(STORE, 'readwrite');
    } catch {
      return undefined; // the browser has closed the connection without a "close" event, so `write` opens a new one
    }
  }
  private async connect(): Promise<IDBDatabase> {
    const request = indexedDB.open(this.name, 1);
    request.onupgradeneeded = () => request.result.createObjectStore(STORE, { keyPath: 'key' });
    const database = await ended(request);
    const forget = (): void => {
      database.close();
      this.database = null;
    };
    database.onclose = forget; // phones close the database while the page is suspended
    database.onversionchange = forget;
    this.database = database;
    return database;
  }
}

const ended = <T>(request: IDBRequest<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
