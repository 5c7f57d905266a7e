// Finding definitions by name: along the package tables, and in the catalogs of application domains.
import { className, packages } from './classes';

interface Found {
  exists: boolean;
  value: unknown;
}
const found: Found = { exists: false, value: null };

/** Steps along a dotted path. Both answers stand in one shared record: read them before the next call. */
export function scope(path: string, root?: object): Found {
  found.exists = false;
  found.value = null;
  if (!path) return found;
  const names = path.split('.');
  const last = names.pop() as string;
  let table: unknown = root ?? ((names[0] ?? last) in packages ? packages : globalThis);
  for (const name of names) table = (table as Record<string, unknown> | null | undefined)?.[name];
  if (table === null || table === undefined) return found;
  const exists = last in Object(table);
  let value: unknown = null;
  try {
    if (exists) value = (table as Record<string, unknown>)[last];
  } catch {
    // a host member that refuses to be read has no value
  }
  found.exists = exists; // only now: the first read of a class makes its statics, and those may look up names, too
  found.value = value;
  return found;
}

/** A class, routine or value by "a.b::C", "a.b.C" or, at the top level, its bare name; null where there is none. */
export function definition(name: string, root?: object): unknown {
  const path = name.replace('::', '.');
  if (!root && !path.includes('.') && scope(path, packages.global).exists) return found.value;
  return scope(path, root).exists ? found.value : null;
}

/** Merges one package table into another, and lets both names stand for the result. */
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

/** The names under each root: "global", or the key of a film whose code is built in. Filled by the page start and by whoever has that code. */
export const catalogInfo = new Map<string, readonly string[]>();
/** Filled by the registry of films: whether the film with this key is still in use. */
export const builtInFilms: { isRegistered: (key: string) => boolean } = { isRegistered: () => false };

/** Code of a film is registered under the film's key: "__" and 32 hexadecimal digits. */
export const FILM_KEY_LENGTH = 34;
const isOfGoneFilm = (value: unknown): boolean => {
  const name = typeof value === 'function' ? className(value) : undefined;
  const at = name?.search(/\.|::/);
  return name !== undefined && at === FILM_KEY_LENGTH && !builtInFilms.isRegistered(name.slice(0, at));
};

/** The named views of definitions behind application domains. */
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
    const root = scope(rootName).value as object | null; // built-in films have no tables of their own
    for (const name of names) {
      const old = entry.values.get(name);
      if (old && !isOfGoneFilm(old())) continue;
      if (!old) entry.names.push(name);
      entry.values.set(name, () => (root && definition(name, root)) ?? definition(name));
    }
  },
  get(catalogName: string, name: string): unknown {
    const qualified = name.includes('::') ? name : name.replace(/\.(?=[^.]*$)/, '::');
    return catalogs.get(catalogName)?.values.get(qualified)?.();
  },
  /** The live list. */
  names: (catalogName: string): readonly string[] | undefined => catalogs.get(catalogName)?.names,
};
