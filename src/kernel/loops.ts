// What the loops of the language see of a value: `for in` takes `In`, `for each` takes `of`.
import { className } from './classes';
import { classMembers } from './records';

interface Iterable {
  __iterator(values: boolean): unknown[];
}
const isIterable = (value: object): value is Iterable => typeof (value as Partial<Iterable>).__iterator === 'function';

function listedKeys(value: object): string[] {
  if (typeof value === 'function') return Object.keys(value); // the statics of a base are no class's own
  const keys = enumerate(value);
  const kind = value.constructor;
  const name = kind === Object || kind === Array ? undefined : className(value);
  if (name === undefined) return keys;
  const declared = classMembers(name);
  const prototype = Object.getPrototypeOf(value);
  const inherited = enumerate(prototype);
  // what the prototype hides is a member, too: some fields have no record, but a start value there
  return keys.filter((key) => declared.get(key) === undefined && (!(key in prototype) || inherited.includes(key)));
}
function enumerate(value: object): string[] {
  const keys: string[] = [];
  for (const key in value) keys.push(key);
  return keys;
}

/** Arrays and vectors hide none of their own members, as the declared fields of other classes that extend them are hidden. */
function listsAll(array: unknown[]): boolean {
  const name = className(array);
  const isOwn = name === 'Array' || name?.startsWith('__AS3__.vec::');
  return !!isOwn && !enumerate(Object.getPrototypeOf(array)).length;
}

/** The keys. Of an array the list stays live: it follows what a loop's body pushes and removes. */
export function In(value: unknown): unknown[] {
  if (value === undefined || value === null || typeof value === 'string') return [];
  const object = value as object;
  if (isIterable(object)) return object.__iterator(false);
  const keys = listedKeys(object);
  if (Array.isArray(object)) follow(object, keys);
  return keys;
}

/** The values. */
export function of(value: unknown): unknown[] {
  if (value === undefined || value === null) return [];
  if (Array.isArray(value) && listsAll(value)) return Object.values(value); // the same, but fast
  const object = value as Record<string, unknown>;
  return isIterable(object) ? object.__iterator(true) : listedKeys(Object(object)).map((key) => object[key]);
}

/** The key list of the latest loop over each array. */
const liveKeys = new WeakMap<unknown[], unknown[]>();
function follow(array: unknown[], keys: unknown[]): void {
  const isFirst = !liveKeys.has(array);
  liveKeys.set(array, keys);
  if (!isFirst) return;
  for (const name of ['push', 'unshift', 'shift', 'pop', 'splice', 'insertAt', 'removeAt'] as const) {
    const change = (array as unknown as Record<string, unknown>)[name];
    if (typeof change !== 'function') continue; // vectors alone have the last two
    Object.defineProperty(array, name, {
      configurable: true,
      writable: true,
      value(this: unknown[], ...args: unknown[]) {
        const list = liveKeys.get(this) as unknown[];
        const unlisted = this.length - list.length;
        const result = change.apply(this, args); // it may be made of others of these
        while (list.length < this.length - unlisted) list.push(String(list.length + unlisted));
        while (list.length > this.length - unlisted) list.pop();
        return result;
      },
    });
  }
}
