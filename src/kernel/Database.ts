const resultOf = <T>(request: IDBRequest<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

/** A database of the browser (IndexedDB) that consists of one table. */
export class Database<Row> {
  /** Stays open, because a page that is closed right after a write would have no time to open the database. */
  private connection: Promise<IDBDatabase> | null = null;

  /** `key` is the field by which rows are identified. */
  constructor(
    private readonly name: string,
    private readonly table: string,
    private readonly key: keyof Row & string,
  ) {}

  async read(): Promise<Row[]> {
    return resultOf((await this.begin('readonly')).getAll());
  }
  /** Writes all rows in one transaction. Resolves once they are on disk, and rejects if none of them is. */
  async write(...rows: Row[]): Promise<void> {
    const store = await this.begin('readwrite');
    const { transaction } = store;
    for (const row of rows) store.put(row);
    transaction.commit?.(); // at once: if the page is being closed, it would never be committed automatically
    await new Promise((resolve, reject) => {
      transaction.oncomplete = resolve;
      transaction.onabort = () => {
        if (transaction.error?.name !== 'QuotaExceededError') this.connection = null; // it may be broken
        reject(transaction.error);
      };
    });
  }

  private async begin(mode: IDBTransactionMode): Promise<IDBObjectStore> {
    try {
      this.connection ??= this.connect();
      return (await this.connection).transaction(this.table, mode, { durability: 'strict' }).objectStore(this.table);
    } catch (e) {
      this.connection = null; // the next call opens it again
      throw e;
    }
  }
  private async connect(): Promise<IDBDatabase> {
    const request = indexedDB.open(this.name, 1);
    request.onupgradeneeded = () => request.result.createObjectStore(this.table, { keyPath: this.key });
    const database = await resultOf(request);
    const close = (): void => {
      database.close();
      this.connection = null;
    };
    database.onclose = close; // phones close it while the page is suspended
    database.onversionchange = close;
    return database;
  }
}
