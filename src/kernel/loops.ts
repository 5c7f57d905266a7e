// The lists that ActionScript's loops iterate over: `for in` uses `In`, and `for each` uses `of`.
import { className } from './classes';
import { classMembers } from './records';

interface Iterable {
  __iterator(values: boolean): unknown[];
}
const isIterable = (value: object): value is Iterable => typeof (value as Partial<Iterable>).__iterator === 'function';

/** Returns the keys that loops visit: all enumerable ones, except the fields that the object's class declares. */
function listedKeys(value: object): string[] {
  // not `for in`, which would add the static fields of the base classes
  if (typeof value === 'function') return Object.keys(value);
  const keys = enumerate(value);
  const kind = value.constructor;
  const name = kind === Object || kind === Array ? undefined : className(value);
  if (name === undefined) return keys;
  const declared = classMembers(name);
  const prototype = Object.getPrototypeOf(value);
  const added = enumerate(prototype);
  // Leaves out declared fields: those that `classMembers` lists, and those with a default, which is a non-enumerable
  // property of the prototype. Enumerable properties of the prototype stay, because programs have added them.
  return keys.filter((key) => declared.get(key) === undefined && (!(key in prototype) || added.includes(key)));
}
function enumerate(value: object): string[] {
  const keys: string[] = [];
  for (const key in value) keys.push(key);
  return keys;
}

/**
 * Returns whether loops visit all properties of the array. In a subclass of `Array` or `Vector` they skip the declared
 * fields.
 */
function listsAll(array: unknown[]): boolean {
  const name = className(array);
  const isOwn = name === 'Array' || name?.startsWith('__AS3__.vec::');
  return !!isOwn && !enumerate(Object.getPrototypeOf(array)).length;
}

/**
 * Returns the keys that `for in` visits. The list of an array's keys is updated when the body of the loop adds or
 * removes elements.
 */
export function In(value: unknown): unknown[] {
  if (value === undefined || value === null || typeof value === 'string') return [];
  const object = value as object;
  if (isIterable(object)) return object.__iterator(false);
  const keys = listedKeys(object);
  if (Array.isArray(object)) trackLength(object, keys);
  return keys;
}

/** Returns the values that `for each` visits. */
export function of(value: unknown): unknown[] {
  if (value === undefined || value === null) return [];
  if (Array.isArray(value) && listsAll(value)) return Object.values(value); // the same result, but faster
  const object = value as Record<string, unknown>;
  return isIterable(object) ? object.__iterator(true) : listedKeys(Object(object)).map((key) => object[key]);
}

/** For each array, the key list of the latest loop over it. */
const liveKeys = new WeakMap<unknown[], unknown[]>();
/** Replaces the methods that change the array's length by ones that also update `keys`. */
function trackLength(array: unknown[], keys: unknown[]): void {
  const isFirst = !liveKeys.has(array);
  liveKeys.set(array, keys);
  if (!isFirst) return;
  for (const name of ['push', 'unshift', 'shift', 'pop', 'splice', 'insertAt', 'removeAt'] as const) {
    const method = (array as unknown as Record<string, unknown>)[name];
    if (typeof method !== 'function') continue; // only vectors have the last two of these methods
    Object.defineProperty(array, name, {
      configurable: true,
      writable: true,
      value(this: unknown[], ...args: unknown[]) {
        const list = liveKeys.get(this)!;
        const unlisted = this.length - list.length;
        // `method` may call another replaced method, which then updates `list`, so that the loops below do nothing
        const result = method.apply(this, args);
        while (list.length < this.length - unlisted) list.push(String(list.length + unlisted));
        while (list.length > this.length - unlisted) list.pop();
        return result;
      },
    });
  }
}
