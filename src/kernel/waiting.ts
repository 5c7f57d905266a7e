// Objects that exist before their constructor runs: a timeline makes and places them, pools run the constructor again.
// The root constructor of such a family ends with `return awaited(this, new.target)`, and the derived constructors go on with
// what it returned. So its classes initialise no field that is set from outside: those are `declare`d, with defaults on the prototype.
import { className } from './classes';
import { classMembers } from './records';

let waiting: object | null = null;

/** For the root constructor: the object that waits for this class, else the new one. */
export function awaited<T extends object>(fresh: T, target: { prototype: T }): T {
  const o = waiting;
  if (!o || Object.getPrototypeOf(o) !== target.prototype) return fresh;
  waiting = null;
  return o as T;
}

/** An object of class `c` whose constructors have not run; `root` is the first class of its chain. */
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
 * Brings the fields of a pooled object back to how they were before its constructors ran. Declared fields get their defaults:
 * deleting them would leave the object with slow properties. Undeclared names go; the engine's own stay.
 */
export function resetFields(o: object, isOfEngine = (name: string): boolean => name.startsWith('_')): void {
  const fields = o as Record<string, unknown>;
  const defaults = Object.getPrototypeOf(o);
  const declared = classMembers(className(o) ?? '');
  for (const key of Object.keys(fields)) {
    if (isOfEngine(key)) continue;
    if (key in defaults) fields[key] = defaults[key];
    else if (declared.has(key)) fields[key] = undefined;
    else delete fields[key];
  }
}
export function renew(o: object): void {
  resetFields(o);
  construct(o);
}
