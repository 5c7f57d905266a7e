import { define, type int, type uint } from '../../../kernel/asc';

/** A pool of arrays of the same length. They are taken one by one and released all at once. */
export class ObjectPoolArray {
  /** A lazy `free` does nothing while the pool has fewer arrays than this, including free ones. */
  static readonly LAZY_MIN_SIZE: int = 1024;
  __pool: unknown[][] = [];
  __size: int = 0;
  /** The index of the last array that is in use, or -1. */
  __index: int = -1;
  constructor(public __length: uint) {}
  get(...values: unknown[]): unknown[] {
    return this.getA(values, 0);
  }
  /** Takes an array and fills it with values from `source`, starting at `offset`. */
  getA(source: readonly unknown[], offset: int): unknown[] {
    if (++this.__index === this.__size) this.__size = this.__pool.push(new Array(this.__length).fill(undefined));
    const array = this.__pool[this.__index]!;
    for (let i = 0; i < this.__length; i++) array[i] = source[offset + i];
    return array;
  }
  free(lazy = false): void {
    if (lazy && this.__size < ObjectPoolArray.LAZY_MIN_SIZE) return;
    for (; this.__index >= 0; this.__index--) this.__pool[this.__index]?.fill(undefined);
  }
  static {
    define(this, 'flash.__native.utils::ObjectPoolArray', { plain: true });
  }
}
