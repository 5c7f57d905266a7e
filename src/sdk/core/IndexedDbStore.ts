import { Database } from '../../kernel/Database';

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
  private readonly database: Database<Row>;

  constructor(name: string) {
    this.database = new Database(name, 'users', 'key');
  }

  /**
   * Opens the database. Resolves after the first attempt, but calls `onRead` only when the rows have been read,
   * possibly after retries. Don't call `setItem` before that: it would replace stored rows.
   */
  async open(onRead: () => void): Promise<void> {
    try {
      for (const { key, value } of await this.database.read()) this.rows.set(key, value);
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
    this.database.write({ key, value }).catch(() => {
      if (this.rows.get(key) === value) this.rows.delete(key);
    });
  }
}
