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
 * Each key has a list of the storages that use it. Whenever the list has grown by this many entries, those of
 * garbage-collected storages are removed.
 */
const SWEEP_EVERY = 64;

/** Returns true if the value is a weak reference. Always false in old web views, which don't support these. */
export const isWeakRef = (value: unknown): value is WeakRef<object> => SUPPORTED && value instanceof WeakRef;

/**
 * Manages weak references for collections with weak keys, which are called storages here. There are two kinds of
 * tokens. The token of a key holds the only weak reference to that key, which all storages share. The token of a
 * storage has methods that create, find and delete the references to the keys of that storage.
 */
export class WeakToken {
  static readonly SUPPORTED = SUPPORTED;
  /** For the token of a storage: a reference to that storage. */
  readonly __weakStorageRef: WeakRef<WeakStorage> | null;
  /** For the token of a key: a reference to that key. */
  weakKey: WeakRef<object> | null = null;
  /** For the token of a key: the storages that use that key. */
  weakStorages: WeakRef<WeakStorage>[] | null = null;
  /**
   * For the token of a storage: the bound methods among its keys, by the object they belong to. Nothing else refers to
   * such methods, so this keeps them alive as long as the object and the storage.
   */
  __methods: WeakMap<object, Set<object>> | null = null;
  constructor(storage: WeakStorage | null = null) {
    this.__weakStorageRef = SUPPORTED && storage ? new WeakRef(storage) : null;
  }
  /** Returns the weak reference to a key, and adds the storage to the list of those that use the key. */
  createWeakKey(key: object): WeakRef<object> {
    let token = tokens.get(key);
    if (!token) {
      token = new WeakToken();
      token.weakKey = new WeakRef(key);
      token.weakStorages = [];
      tokens.set(key, token);
      collected?.register(key, token, token);
    }
    const storage = this.__weakStorageRef;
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
    return token.weakKey as WeakRef<object>;
  }
  getWeakKey(key: object): WeakRef<object> | null {
    return tokens.get(key)?.weakKey ?? null;
  }
  /**
   * Removes the storage from the list of those that use a key, and returns the weak reference to the key. When no
   * storage uses the key any more, its token is freed.
   */
  deleteWeakKey(key: object): WeakRef<object> | null {
    const token = tokens.get(key);
    if (!token) return null;
    const { weakKey } = token;
    const storages = token.weakStorages ?? [];
    const at = storages.indexOf(this.__weakStorageRef as WeakRef<WeakStorage>);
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
  static __printedAtTime = 0;
  static finalized(_token: WeakToken): void {
    WeakTokenStats.__count++;
  }
  static print(): void {
    const now = clock.date();
    if (now - WeakTokenStats.__printedAtTime < REPORT_INTERVAL) return;
    const count = WeakTokenStats.__count;
    if (count > 0) logError('WeakToken', 'white', 'grey', `${count} reference${count === 1 ? '' : 's'} finalized`);
    WeakTokenStats.__count = 0;
    WeakTokenStats.__printedAtTime = now;
  }
  static {
    define(this, 'flash.__native.utils::WeakTokenStats', { plain: true });
  }
}
