// Finds classes, functions and values by name: in the package tables, and in the catalogs of application domains.
import { className, packages } from './classes';
import { kernelHooks } from './hooks';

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

interface Catalog {
  readonly values: Map<string, () => unknown>;
  readonly names: string[];
  readonly roots: string[];
}
const catalogs = new Map<string, Catalog>();

/**
 * The names that each root defines. A root is "global", or the hash of a film whose code is part of the build. Filled at
 * start, and by the modules that hold such code.
 */
export const catalogInfo = new Map<string, readonly string[]>();

/**
 * The length of a film's hash, with which the package names of the film's classes begin: "__" and 32 hexadecimal digits.
 */
export const FILM_HASH_LENGTH = 34;
const isOfRemovedFilm = (value: unknown): boolean => {
  const name = typeof value === 'function' ? className(value) : undefined;
  const at = name?.search(/\.|::/);
  return name !== undefined && at === FILM_HASH_LENGTH && !kernelHooks.isFilmInUse(name.slice(0, at));
};

/** Functions for catalogs. A catalog lists the classes and functions that an application domain can see. */
export const catalog = {
  __count: 0,
  new: (): string => `catalog${++catalog.__count}`,
  map(catalogName: string, rootName: string): void {
    const names = catalogInfo.get(rootName);
    if (!catalogName || !names) return;
    let entry = catalogs.get(catalogName);
    if (!entry) {
      entry = { values: new Map(), names: [], roots: [] };
      catalogs.set(catalogName, entry);
    }
    if (entry.roots.includes(rootName)) return;
    entry.roots.push(rootName);
    const root = scope(rootName).value as object | null; // null for films, which have no package table of their own
    for (const name of names) {
      const old = entry.values.get(name);
      if (old && !isOfRemovedFilm(old())) continue;
      if (!old) entry.names.push(name);
      entry.values.set(name, () => (root && definition(name, root)) ?? definition(name));
    }
  },
  get(catalogName: string, name: string): unknown {
    const qualified = name.includes('::') ? name : name.replace(/\.(?=[^.]*$)/, '::');
    return catalogs.get(catalogName)?.values.get(qualified)?.();
  },
  /** Returns the list itself, not a copy: later calls of `map` add to it. */
  names: (catalogName: string): readonly string[] | undefined => catalogs.get(catalogName)?.names,
};
