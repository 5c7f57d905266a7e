// Creates objects before their constructors run. Timelines need this because they place a symbol first and construct it
// afterwards, and pools use it to run the constructors of an object again.
//
// The constructor of the root class ends with `return awaited(this, new.target)`. That replaces the new object by the
// existing one, on which the derived constructors then continue. Field initialisers would overwrite what was set
// before, so these classes only `declare` their fields and have the defaults on the prototype.
import { className } from './classes';
import { classMembers } from './records';

let waiting: object | null = null;

/**
 * Called at the end of the root class's constructor. While `construct` runs the constructors of an existing object,
 * returns that object. Otherwise returns `fresh`, the new one.
 */
export function awaited<T extends object>(fresh: T, target: { prototype: T }): T {
  const o = waiting;
  if (!o || Object.getPrototypeOf(o) !== target.prototype) return fresh;
  waiting = null;
  return o as T;
}

/** Creates an object of class `c` without running its constructors, except that of the `root` class. */
export const blank = <T extends object>(c: new () => T, root: new () => object): T =>
  Reflect.construct(root, [], c) as T;

/** Runs the constructors of `o` on it, for the first time or again. */
export function construct(o: object): void {
  waiting = o;
  try {
    new (o.constructor as new () => object)();
  } finally {
    waiting = null;
  }
}

/**
 * Resets the fields of a pooled object to the state before its constructors ran. Declared fields are set to their
 * defaults, since deleting them would make the object slow. Undeclared fields are deleted. Fields for which `isKept`
 * returns true stay unchanged.
 */
export function resetFields(o: object, isKept: (name: string) => boolean): void {
  const fields = o as Record<string, unknown>;
  const defaults = Object.getPrototypeOf(o);
  const declared = classMembers(className(o) ?? '');
  for (const key of Object.keys(fields)) {
    if (isKept(key)) continue;
    if (key in defaults) fields[key] = defaults[key];
    else if (declared.has(key)) fields[key] = undefined;
    else delete fields[key];
  }
}
