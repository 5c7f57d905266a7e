import { type BoundFunction, bind, define, isRegistered, toNumber } from '../../kernel/asc';
import { ObjectPool } from '../native/utils/ObjectPool';
import { isWeakRef, WeakToken } from '../native/utils/WeakToken';

type Fn = (...args: never[]) => unknown;
const isObject = (key: unknown): key is object =>
  (typeof key === 'object' && key !== null) || typeof key === 'function';

/**
 * A map with keys of any type. Objects are compared by identity, numbers and strings by their text. Each read of an
 * object's method returns a new function, so a method would never be found again. Callers whose keys may be methods
 * therefore use the members that end in `__F`, which recognise the same method of the same object.
 */
export class Dictionary {
  declare static readonly __pool: ObjectPool<Dictionary>;
  readonly __weakKeys: boolean;
  readonly __weakStorageToken: WeakToken | null;
  readonly __entries = new Map<unknown, unknown>();
  /**
   * The keys that are methods, by their unbound function and then by their object. This avoids a slow search through
   * all keys. May contain keys that were removed.
   */
  __methods: WeakMap<object, WeakMap<object, Fn>> | null = null;
  constructor(weakKeys = false) {
    this.__weakKeys = Boolean(weakKeys) && WeakToken.SUPPORTED;
    this.__weakStorageToken = this.__weakKeys ? new WeakToken(this) : null;
  }
  hasOwnProperty(key: unknown = null): boolean {
    return this.__has(key);
  }
  toJSON(_key?: string): string {
    return 'Dictionary';
  }

  __has(key: unknown): boolean {
    return key === 'hasOwnProperty' || this.__entries.has(this.__entryKey(asKey(key)));
  }
  __get(key: unknown): unknown {
    return key === 'hasOwnProperty' ? this.hasOwnProperty : this.__entries.get(this.__entryKey(asKey(key)));
  }
  __set<T>(key: unknown, value: T): T {
    return this.__store(asKey(key), value);
  }
  __delete(key: unknown): boolean {
    return this.__remove(asKey(key));
  }
  __preinc(key: unknown): number {
    return this.__step(asKey(key), 1, 1);
  }
  __predec(key: unknown): number {
    return this.__step(asKey(key), -1, -1);
  }
  __postinc(key: unknown): number {
    return this.__step(asKey(key), 1, 0);
  }
  __postdec(key: unknown): number {
    return this.__step(asKey(key), -1, 0);
  }

  __has__F(key: unknown): boolean {
    return this.__entries.has(this.__entryKey(this.__mapNativeKey__F(key)));
  }
  __get__F(key: unknown): unknown {
    return this.__entries.get(this.__entryKey(this.__mapNativeKey__F(key)));
  }
  __set__F<T>(key: unknown, value: T): T {
    return this.__store(this.__mapNativeKey__F(key), value);
  }
  __delete__F(key: unknown): boolean {
    return this.__remove(this.__mapNativeKey__F(key));
  }
  __preinc__F(key: unknown): number {
    return this.__step(this.__mapNativeKey__F(key), 1, 1);
  }
  __predec__F(key: unknown): number {
    return this.__step(this.__mapNativeKey__F(key), -1, -1);
  }
  __postinc__F(key: unknown): number {
    return this.__step(this.__mapNativeKey__F(key), 1, 0);
  }
  __postdec__F(key: unknown): number {
    return this.__step(this.__mapNativeKey__F(key), -1, 0);
  }
  /**
   * Returns the function that is already stored as a key for the same method of the same object, or `key` if there is
   * none. Functions that are stored as values become methods of this dictionary. If such a method is used as a key, its
   * original, unbound function finds it, too.
   */
  __mapNativeKey__F(key: unknown): unknown {
    if (typeof key !== 'function' || !this.__methods || this.__entries.has(this.__entryKey(key))) return key;
    const { BoundThis, BoundTargetFunction } = key as BoundFunction;
    const stored = this.__methods.get(BoundTargetFunction ?? key)?.get(BoundThis ?? this);
    return stored && this.__entries.has(this.__entryKey(stored)) ? stored : key;
  }
  /** Adds a key to `__methods` if it is a method. */
  __addMethod(key: Fn): void {
    const { BoundThis, BoundTargetFunction } = key as BoundFunction;
    if (!BoundThis || !BoundTargetFunction) return;
    this.__methods ??= new WeakMap();
    const byObject = this.__methods.get(BoundTargetFunction) ?? new WeakMap<object, Fn>();
    this.__methods.set(BoundTargetFunction, byObject.set(BoundThis, key));
  }

  /** Returns all keys or all values, in the order in which they were added. */
  __iterator(values: boolean): unknown[] {
    if (values) return [...this.__entries.values()];
    const keys = [...this.__entries.keys()];
    return this.__weakKeys ? keys.map((k) => (isWeakRef(k) ? k.deref() : k)).filter((k) => k !== undefined) : keys;
  }
  __clear(): void {
    if (this.__weakStorageToken)
      for (const key of this.__entries.keys()) {
        const object = isWeakRef(key) ? key.deref() : undefined;
        if (object) this.__weakStorageToken.deleteWeakKey(object);
      }
    this.__entries.clear();
    this.__methods = null;
  }
  __finalizeToken(token: WeakToken): void {
    this.__entries.delete(token.weakKey);
  }

  /** Returns the key to use in `__entries`: a weak reference to `key` if the dictionary has weak keys. */
  __entryKey(key: unknown): unknown {
    return this.__weakStorageToken && isObject(key) ? (this.__weakStorageToken.getWeakKey(key) ?? key) : key;
  }
  __store<T>(key: unknown, value: T): T {
    const entry = this.__weakStorageToken && isObject(key) ? this.__weakStorageToken.createWeakKey(key) : key;
    const bound = typeof value === 'function' && !isRegistered(value) ? bind(this, value as unknown as Fn) : value;
    if (typeof key === 'function') this.__addMethod(key as Fn);
    this.__entries.set(entry, bound);
    return bound as T;
  }
  __remove(key: unknown): boolean {
    if (!this.__weakStorageToken || !isObject(key)) return this.__entries.delete(key);
    const entry = this.__weakStorageToken.getWeakKey(key);
    if (!entry || !this.__entries.delete(entry)) return false;
    this.__weakStorageToken.deleteWeakKey(key);
    return true;
  }
  /**
   * Implements `++` and `--`: adds `step` to a value. `result`: the same as `step` to return the new value, 0 to return
   * the old one.
   */
  __step(key: unknown, step: number, result: number): number {
    const old = toNumber(this.__entries.get(this.__entryKey(key)));
    this.__store(key, old + step);
    return old + result;
  }
  static {
    define(this, 'flash.utils::Dictionary', {
      plain: true,
      closures: ['hasOwnProperty', 'toJSON'],
      dynamic: true,
      statics: {
        __pool: () =>
          new ObjectPool(
            () => new Dictionary(),
            (d) => d.__clear(),
          ),
      },
    });
  }
}
const asKey = (key: unknown): unknown => (typeof key === 'number' ? String(key) : key);
