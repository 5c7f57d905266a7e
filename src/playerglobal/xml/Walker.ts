import { as, define, In } from '../../kernel/asc';

/**
 * Implements the parameter `reviver` of `JSON.parse`: calls it for each value, beginning with the innermost ones, and
 * replaces the value by the result. If this is undefined, the value is deleted.
 */
export class Walker {
  constructor(public reviver: (this: unknown, name: string | null, value: unknown) => unknown) {}
  walk(holder: object, name: unknown): unknown {
    const key = as(name, String);
    const value = (holder as Record<string, unknown>)[String(key)];
    if (Array.isArray(value)) {
      const { length } = value;
      for (let i = 0; i < length; i++) this.__revive(value, i);
    } else if (typeof value === 'object' && value !== null)
      for (const member of In(value)) {
        if (!Object.getOwnPropertyDescriptor(value, member as string)) break;
        this.__revive(value, member);
      }
    return this.reviver.call(holder, key, value);
  }
  __revive(holder: object, name: unknown): void {
    const value = this.walk(holder, name);
    if (value === undefined) delete (holder as Record<string, unknown>)[name as string];
    else Object.defineProperty(holder, name as string, { value, writable: true, enumerable: true, configurable: true });
  }
  static {
    define(this, 'Walker', { final: true });
  }
}
