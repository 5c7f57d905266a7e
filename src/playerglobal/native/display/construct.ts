// Runs constructors on objects that exist already. Timelines create and place an object first and construct it
// afterwards, and pools run the constructors of an object again.
//
// The constructor of the root class ends with `return existingOr(this, new.target)`. That replaces the new object by the
// existing one, on which the derived constructors then continue. Field initialisers would overwrite what was set
// before, so these classes only `declare` their fields and have the defaults on the prototype.
import { classMembers, className } from '../../../kernel/asc';

/** The object on which constructors are about to run. Null for ordinary `new`. */
let existing: object | null = null;

/**
 * Called at the end of the root class's constructor. While `construct` runs the constructors of an existing object,
 * returns that object. Otherwise returns `fresh`, the new one.
 */
export function existingOr<T extends object>(fresh: T, target: { prototype: T }): T {
  const o = existing;
  if (!o || Object.getPrototypeOf(o) !== target.prototype) return fresh;
  existing = null;
  return o as T;
}

/** Creates an object of class `c` without running its constructors, except that of the `root` class. */
export const blank = <T extends object>(c: new () => T, root: new () => object): T =>
  Reflect.construct(root, [], c) as T;

/** Runs the constructors of `o` on it, for the first time or again. */
export function construct(o: object): void {
  existing = o;
  try {
    new (o.constructor as new () => object)();
  } finally {
    existing = null;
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
