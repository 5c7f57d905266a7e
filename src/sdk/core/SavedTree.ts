import { Database } from '../../kernel/Database';
import { KeyTree } from './KeyTree';

/** The minimum time between two saves, in ms. */
const PAUSE = 3000;
/** The number of attempts to read the database. */
const TRIES = 5;
/** Milliseconds before the second attempt. Each later pause is longer by the same time. */
const RETRY_PAUSE = 1000;

/** A `KeyTree` that is saved as one database record when it changes, but at most every three seconds. */
export class SavedTree extends KeyTree {
  /** The key of the database record, such as the player's id. Nothing is saved while it is null. */
  player: string | null = null;
  /** Called before each save. */
  beforeSave = (): void => {};
  /** Called after each save with the saved JSON. `Storage` then saves it to the portal, too. */
  afterSave = (_json: string): void => {};
  private database: Database<{ readonly key: string; readonly value: string }> | null = null;
  /**
   * The stored records as JSON, by their key. Null until they have been read: until then nothing is written, because
   * that would replace them.
   */
  private records: Map<string, string> | null = null;
  private timer: ReturnType<typeof setTimeout> | null = null;
  private isPending = false;
  /** Values that were set on this page. They override a record that is read later. */
  private readonly changes = new Map<string, unknown>();

  /**
   * Resolves after the first attempt to read the database. Calls `onRead` once the records have been read, possibly much
   * later. Without a database, the data are kept in memory only.
   */
  open(name: string, onRead: () => void): Promise<void> {
    addEventListener('blur', () => this.save());
    // phones may kill a hidden page without any further event
    document.addEventListener('visibilitychange', () => this.saveNow());
    for (const event of ['pagehide', 'beforeunload']) addEventListener(event, () => this.saveNow());
    this.database = new Database(name, 'users', 'key');
    return this.readRecords(onRead);
  }
  private async readRecords(onRead: () => void, tries = 1): Promise<void> {
    try {
      const rows = (await this.database?.read()) ?? [];
      this.records = new Map(rows.map(({ key, value }) => [key, value]));
    } catch {
      // tries again a few times: most failures are temporary, but private windows may have no database at all
      if (tries < TRIES) setTimeout(() => this.readRecords(onRead, tries + 1), RETRY_PAUSE * tries);
      return;
    }
    onRead();
  }
  /** Returns the saved record as JSON, if there is one. */
  getRecord(): string | undefined {
    return this.records?.get(this.player ?? '');
  }
  /** Loads a saved record. Values that were set on this page override it. */
  adopt(record: string): void {
    if (this.read(record)) for (const [key, value] of this.changes) this.set(key, value);
  }

  setValue(key: string, value: unknown, isSaved = true): void {
    if (typeof key !== 'string') return;
    // throws an error at once if the value can't be converted to JSON; otherwise every later save would fail
    if (typeof value !== 'string') JSON.stringify(value);
    this.set(key, value);
    this.changes.set(key, value);
    if (isSaved) this.save();
  }
  save(): void {
    if (this.player === null) return;
    this.isPending = this.timer !== null;
    if (this.isPending) return;
    this.timer = setTimeout(() => {
      this.timer = null;
      if (this.isPending) this.save();
    }, PAUSE);
    this.saveNow();
  }
  saveNow(): void {
    if (this.player === null) return;
    this.beforeSave();
    const json = this.toJson();
    this.write(this.player, json);
    this.afterSave(json);
  }
  /** Writes a record if it has changed. After a failed write, the next save writes it again. */
  private write(key: string, value: string): void {
    const { records } = this;
    if (!records || records.get(key) === value) return;
    records.set(key, value);
    this.database?.write({ key, value }).catch(() => {
      if (records.get(key) === value) records.delete(key);
    });
  }
}
