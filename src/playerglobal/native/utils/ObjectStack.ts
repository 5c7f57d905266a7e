/*
 * Keeps objects in an array whose capacity only grows. Slots from `__size` up are null, so the
 * stack doesn't keep popped objects alive.
 */
import { define, type int } from '../../../kernel/asc';
import { grow } from './ObjectPool';

export class ObjectStack<T extends object> {
  __stack: (T | null)[] = [];
  __size: int = 0;
  push(object: T | null): void {
    if (!object) return;
    if (this.__size === this.__stack.length) grow(this.__stack);
    this.__stack[this.__size++] = object;
  }
  pop(): T | null {
    if (!this.__size) return null;
    const object = this.__stack[--this.__size]!;
    this.__stack[this.__size] = null;
    return object;
  }
  size(): int {
    return this.__size;
  }
  clear(): void {
    // Ends at the null of an empty stack, because `push` stores no null.
    while (this.pop());
  }
  static {
    define(this, 'flash.__native.utils::ObjectStack', { plain: true });
  }
}
