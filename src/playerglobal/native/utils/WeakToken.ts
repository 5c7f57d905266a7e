import { type BoundFunction, clock, define, type int, logError } from '../../../kernel/asc';

/**
 * A collection with weak keys. `__finalizeToken` is called after a key was garbage-collected, to remove the entries
 * whose key is the token's `weakKey`.
 */
export interface WeakStorage {
  __finalizeToken(token: WeakToken): void;
}

const tokens = new WeakMap<object, WeakToken>();

/**
 * Returns the object to which a bound method belongs. Only functions are checked, because some objects return a value
 * for any property name.
 */
const ownerOf = (key: object): object | null | undefined =>
  typeof key === 'function' ? (key as BoundFunction).BoundThis : null;

const SUPPORTED = typeof WeakRef === 'function' && typeof FinalizationRegistry === 'function';
const collected = SUPPORTED
  ? new FinalizationRegistry<WeakToken>((token) => {
      WeakTokenStats.finalized(token);
      for (const storage of token.weakStorages ?? []) storage.deref()?.__finalizeToken(token);
      token.weakKey = null;
      token.weakStorages = null;
    })
  : null;

/**
 * Each key has a list of the collections that use it. Whenever the list has grown by this many entries, those of
 * garbage-collected collections are removed.
 */
const SWEEP_EVERY = 64;

/** Returns true if the value is a weak reference. Always false in old web views, which don't support these. */
export const isWeakRef = (value: unknown): value is WeakRef<object> => SUPPORTED && value instanceof WeakRef;

/**
 * Manages weak references for collections with weak keys (`WeakStorage`). There are two kinds of tokens. The token of a
 * key holds the only weak reference to that key, which all collections share. The token of a collection has methods
 * that create, find and delete the references to the keys of that collection.
 */
export class WeakToken {
  static readonly SUPPORTED = SUPPORTED;
  /** The collection with weak keys that owns this token. Null if the token belongs to a single key instead. */
  private readonly weakStorageRef: WeakRef<WeakStorage> | null;
  /** The key that this token belongs to. Null if the token belongs to a collection instead. */
  weakKey: WeakRef<object> | null = null;
  /** The collections that use `weakKey`. */
  weakStorages: WeakRef<WeakStorage>[] | null = null;
  /**
   * The bound methods among the keys of this token's collection, by the object they belong to. Nothing else refers to
   * such methods, so this map keeps them alive as long as the object and the collection.
   */
  __methods: WeakMap<object, Set<object>> | null = null;
  constructor(storage: WeakStorage | null = null) {
    this.weakStorageRef = SUPPORTED && storage ? new WeakRef(storage) : null;
  }
  /** Returns the weak reference to a key, and records that this token's collection uses the key. */
  createWeakKey(key: object): WeakRef<object> {
    let token = tokens.get(key);
    if (!token) {
      token = new WeakToken();
      token.weakKey = new WeakRef(key);
      token.weakStorages = [];
      tokens.set(key, token);
      collected?.register(key, token, token);
    }
    const storage = this.weakStorageRef;
    const storages = token.weakStorages ?? [];
    if (storage && !storages.includes(storage)) {
      token.weakStorages = storages.length % SWEEP_EVERY ? storages : storages.filter((known) => known.deref());
      token.weakStorages.push(storage);
    }
    const owner = ownerOf(key);
    if (owner) {
      this.__methods ??= new WeakMap();
      const methods = this.__methods.get(owner);
      if (methods) methods.add(key);
      else this.__methods.set(owner, new Set([key]));
    }
    return token.weakKey!;
  }
  getWeakKey(key: object): WeakRef<object> | null {
    return tokens.get(key)?.weakKey ?? null;
  }
  /**
   * Records that this token's collection no longer uses a key, and returns the weak reference to the key. When no
   * collection uses the key any more, the key's token is freed.
   */
  deleteWeakKey(key: object): WeakRef<object> | null {
    const token = tokens.get(key);
    if (!token) return null;
    const { weakKey } = token;
    const storages = token.weakStorages ?? [];
    const at = storages.indexOf(this.weakStorageRef!);
    if (at >= 0) storages.splice(at, 1);
    const owner = ownerOf(key);
    if (owner) this.__methods?.get(owner)?.delete(key);
    if (!storages.length) {
      collected?.unregister(token);
      tokens.delete(key);
      token.weakKey = null;
      token.weakStorages = null;
    }
    return weakKey;
  }
  static {
    define(this, 'flash.__native.utils::WeakToken', { plain: true });
  }
}

const REPORT_INTERVAL = 1000;

/** Counts garbage-collected keys and logs their number, at most once a second. */
export class WeakTokenStats {
  static __count: int = 0;
  private static printedAtTime = 0;
  static finalized(_token: WeakToken): void {
    WeakTokenStats.__count++;
  }
  static print(): void {
    const now = clock.date();
    if (now - WeakTokenStats.printedAtTime < REPORT_INTERVAL) return;
    const count = WeakTokenStats.__count;
    if (count > 0) logError('WeakToken', 'white', 'grey', `${count} reference${count === 1 ? '' : 's'} finalized`);
    WeakTokenStats.__count = 0;
    WeakTokenStats.printedAtTime = now;
  }
  static {
    define(this, 'flash.__native.utils::WeakTokenStats', { plain: true });
  }
}
