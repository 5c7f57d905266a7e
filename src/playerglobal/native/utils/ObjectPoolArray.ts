import { define, type int, type uint } from '../../../kernel/asc';

/** Arrays of one length, handed out one by one and given back all at once. */
export class ObjectPoolArray {
  /** Below this many arrays a lazy `free` isn't worth its while. */
  static readonly LAZY_MIN_SIZE: int = 1024;
  __pool: unknown[][] = [];
  __size: int = 0;
  /** The last array in use. */
  __index: int = -1;
  constructor(public __length: uint) {}
  get(...values: unknown[]): unknown[] {
    return this.getA(values, 0);
  }
  /** The array takes its values from `source`, beginning at `offset`. */
  getA(source: readonly unknown[], offset: int): unknown[] {
    if (++this.__index === this.__size) this.__size = this.__pool.push(new Array(this.__length).fill(undefined));
    const array = this.__pool[this.__index] as unknown[];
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
