import { define, type int } from '../../../kernel/asc';

const FIRST_CAPACITY = 16;

/** Reuses objects of one kind, last in, first out. The pool never shrinks. */
export class ObjectPool<T extends object> {
  __pool: (T | null)[] = [];
  __size: int = 0;
  constructor(
    public __create: () => T,
    public __clean: ((object: T) => void) | null = null,
  ) {}
  get(): T {
    if (!this.__size) return this.__create();
    const object = this.__pool[--this.__size]!;
    this.__pool[this.__size] = null;
    return object;
  }
  /** Returns an object to the pool. Do this only once, after its last use: duplicates aren't detected. */
  release(object: T | null): void {
    if (!object) return;
    this.__clean?.(object);
    if (this.__size === this.__pool.length) grow(this.__pool);
    this.__pool[this.__size++] = object;
  }
  /** Resets an object that its user keeps and uses again, instead of releasing it. */
  clean(object: T): T {
    this.__clean?.(object);
    return object;
  }
  static {
    define(this, 'flash.__native.utils::ObjectPool', { plain: true });
  }
}

/** The interface of the static `__pool` of a class. Subclasses may replace that pool with one for their own objects. */
export type Pool<T extends object> = Pick<ObjectPool<T>, 'get' | 'release'>;

/**
 * Doubles the capacity of an array. New elements are filled with null, because JavaScript engines access arrays with
 * holes more slowly.
 */
export function grow(slots: unknown[]): void {
  const capacity = Math.max(slots.length * 2, FIRST_CAPACITY);
  while (slots.length < capacity) slots.push(null);
}
