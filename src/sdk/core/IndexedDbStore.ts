const STORE = 'users';
const TRIES = 5;
const PAUSE = 1000;
interface Row {
  readonly key: string;
  readonly value: string;
}

/** Texts by key in the browser's database. Where that fails, they live as long as the page. */
export class IndexedDbStore {
  isOpen = false;
  private tries = 0;
  private readonly rows = new Map<string, string>();
  private database: IDBDatabase | null = null;

  constructor(private readonly name: string) {}

  /** Ends with the first try. `onRead` hears when the rows are there, however late: before, nothing may be written over them. */
  async open(onRead: () => void): Promise<void> {
    try {
      const rows: Row[] = await ended((await this.connect()).transaction(STORE).objectStore(STORE).getAll());
      for (const { key, value } of rows) this.rows.set(key, value);
    } catch {
      // some windows have no database, others have it later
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
  /** What can't be written is tried again with the next change. */
  setItem(key: string, value: string): void {
    if (this.rows.get(key) === value) return;
    this.rows.set(key, value);
    this.write({ key, value }).catch((reason) => {
      if (reason?.name !== 'QuotaExceededError') this.database = null; // the connection may be broken: the next change opens another
      if (this.rows.get(key) === value) this.rows.delete(key);
    });
  }

  private async write(row: Row): Promise<void> {
    // no wait where it is open: a phone may end a hidden page at any moment
    const transaction = this.begin() ?? (await this.connect()).transaction(STORE, 'readwrite');
    transaction.objectStore(STORE).put(row);
    transaction.commit?.(); // without it, a page that ends now would take its last words with it
    await new Promise((resolve, reject) => {
      transaction.oncomplete = resolve;
      transaction.onabort = () => reject(transaction.error);
    });
  }
  private begin(): IDBTransaction | undefined {
    try {
      return this.database?.transaction(STORE, 'readwrite');
    } catch {
      return undefined; // it was closed without a word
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
    database.onclose = forget; // phones close it behind a page that sleeps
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
