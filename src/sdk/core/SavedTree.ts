import { IndexedDbStore } from './IndexedDbStore';
import { KeyTree } from './KeyTree';

const PAUSE = 3000;

/** A tree that outlives the page: one record, written at once and then at most every three seconds. */
export class SavedTree extends KeyTree {
  /** The record's key. Without one, nothing is written. */
  player: string | null = null;
  private store: IndexedDbStore | null = null;
  private timer: ReturnType<typeof setTimeout> | null = null;
  private isPending = false;
  /** What was set on this page: a record that comes late doesn't bring it back. */
  private readonly changes = new Map<string, unknown>();

  /** Called before each save, and with what was saved. */
  constructor(
    private readonly beforeSave = (): void => {},
    private readonly afterSave = (_json: string): void => {},
  ) {
    super();
  }
  /** Ends with the first answer of the database. `onRead` hears when the record is there, however late. */
  open(name: string, onRead: () => void): Promise<void> {
    addEventListener('blur', () => this.save());
    // a phone kills a hidden page without further notice
    document.addEventListener('visibilitychange', () => this.saveNow());
    for (const event of ['pagehide', 'beforeunload']) addEventListener(event, () => this.saveNow());
    this.store = new IndexedDbStore(name);
    return this.store.open(onRead);
  }
  get isOpen(): boolean {
    return this.store?.isOpen ?? false;
  }
  /** The record, where there is one. */
  getRecord(): string | undefined {
    return this.store?.getItem(this.player ?? '');
  }
  /** Takes a tree that was saved earlier. What was set on this page stays. */
  adopt(record: string): void {
    if (this.read(record)) for (const [key, value] of this.changes) this.set(key, value);
  }

  setValue(key: string, value: unknown, isSaved = true): void {
    if (typeof key !== 'string') return;
    if (typeof value !== 'string') JSON.stringify(value); // throws now, or nothing could be saved any more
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
