// Finds classes, functions and values by name in the package tables.
import { packages } from './classes';

/**
 * Looks up a dotted path in `root`. By default it searches the package tables, or the page's globals if there is no
 * such package. If nothing is found, `value` is null.
 */
export function scope(path: string, root?: object): { exists: boolean; value: unknown } {
  const names = path.split('.');
  const last = names.pop()!;
  let table: unknown = root ?? ((names[0] ?? last) in packages ? packages : globalThis);
  for (const name of names) table = (table as Record<string, unknown> | null | undefined)?.[name];
  if (!path || table === null || table === undefined || !(last in Object(table))) return { exists: false, value: null };
  try {
    return { exists: true, value: (table as Record<string, unknown>)[last] };
  } catch {
    return { exists: true, value: null }; // some properties of the browser's objects throw an error when they are read
  }
}

/** Returns the class, function or value named "a.b::C" or "a.b.C", or null. Top-level names have no package. */
export function definition(name: string, root?: object): unknown {
  const path = name.replace('::', '.');
  const topLevel = root || path.includes('.') ? null : scope(path, packages.global);
  return topLevel?.exists ? topLevel.value : scope(path, root).value;
}

/** Merges the package table `fromKey` into `toKey`, and makes both keys refer to the merged table. */
export function mapping(object: Record<string, unknown>, fromKey: string, toKey: string): void {
  const [from, to] = [object[fromKey], object[toKey]];
  if (typeof from === 'object' && from !== null) Object.assign(to as object, from);
  Object.defineProperty(object, fromKey, { value: to, enumerable: true, configurable: true });
}
