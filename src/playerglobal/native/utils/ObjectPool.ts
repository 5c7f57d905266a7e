import { define, type int } from '../../../kernel/asc';

const FIRST_CAPACITY = 16;

/** A free list of objects of one kind: last in, first out; it never shrinks. */
export class ObjectPool<T extends object> {
  __pool: (T | null)[] = [];
  __size: int = 0;
  constructor(
    public __create: () => T,
    public __clean: ((object: T) => void) | null = null,
  ) {}
  get(): T {
    if (!this.__size) return this.__create();
    const object = this.__pool[--this.__size] as T;
    this.__pool[this.__size] = null;
    return object;
  }
  /** Each object goes back once, after its last use: the list isn't searched. */
  release(object: T | null): void {
    if (!object) return;
    this.__clean?.(object);
    if (this.__size === this.__pool.length) grow(this.__pool);
    this.__pool[this.__size++] = object;
  }
  /** For an object that its taker uses several times before it goes back. */
  clean(object: T): T {
    this.__clean?.(object);
    return object;
  }
  static {
    define(this, 'flash.__native.utils::ObjectPool', { plain: true });
  }
}

/** A pool as a static member, which a subclass may replace by one of its own kind. */
export type Pool<T extends object> = Pick<ObjectPool<T>, 'get' | 'release'>;

/** Doubles a list of slots and fills the new ones, so that it stays a packed array. */
export function grow(slots: unknown[]): void {
  const capacity = Math.max(slots.length * 2, FIRST_CAPACITY);
  while (slots.length < capacity) slots.push(null);
}
