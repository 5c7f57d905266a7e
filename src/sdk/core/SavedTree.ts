import { IndexedDbStore } from './IndexedDbStore';
import { KeyTree } from './KeyTree';

/** The minimum time between two saves, in ms. */
const PAUSE = 3000;

/** A `KeyTree` that is saved as one database record when it changes, but at most every three seconds. */
export class SavedTree extends KeyTree {
  /** The key of the database record, such as the player's id. Nothing is saved while it is null. */
  player: string | null = null;
  private store: IndexedDbStore | null = null;
  private timer: ReturnType<typeof setTimeout> | null = null;
  private isPending = false;
  /** Values that were set on this page. They override a record that is read later. */
  private readonly changes = new Map<string, unknown>();

  /** `beforeSave` is called before each save. `afterSave` is called after it, and gets the saved JSON. */
  constructor(
    private readonly beforeSave = (): void => {},
    private readonly afterSave = (_json: string): void => {},
  ) {
    super();
  }
  /**
   * Resolves after the first attempt to read the database. Calls `onRead` once the record has been read, possibly much
   * later.
   */
  open(name: string, onRead: () => void): Promise<void> {
    addEventListener('blur', () => this.save());
    // phones may kill a hidden page without any further event
    document.addEventListener('visibilitychange', () => this.saveNow());
    for (const event of ['pagehide', 'beforeunload']) addEventListener(event, () => this.saveNow());
    this.store = new IndexedDbStore(name);
    return this.store.open(onRead);
  }
  get isOpen(): boolean {
    return this.store?.isOpen ?? false;
  }
  /** Returns the saved record as JSON, if there is one. */
  getRecord(): string | undefined {
    return this.store?.getItem(this.player ?? '');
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
    if (this.isOpen) this.store?.setItem(this.player, json);
    this.afterSave(json);
  }
}
