// The names of the classes and functions that application domains define.
import { className, definition, scope } from '../../kernel/asc';

interface Catalog {
  readonly values: Map<string, () => unknown>;
  readonly names: string[];
  readonly roots: string[];
}
const catalogs = new Map<string, Catalog>();

/** The names that each root defines. A root is "global", or the hash of a film that is part of the app. */
export const catalogInfo = new Map<string, readonly string[]>();

/**
 * Returns the hash of the film to which a class belongs, or null. The name of such a class begins with the hash: "__" and
 * 32 hexadecimal digits.
 */
export const getFilmHash = (name: string): string | null => /^(__[^.:]{32})(?:\.|::)/.exec(name)?.[1] ?? null;

/** Converts the class name "a.b.C" to the form "a.b::C", in which classes are registered. */
export const qualify = (name: string): string => (name.includes('::') ? name : name.replace(/\.(?=[^.]*$)/, '::'));

/** Functions for catalogs. A catalog lists the classes and functions that an application domain can see. */
export const catalog = {
  __count: 0,
  new: (): string => `catalog${++catalog.__count}`,
  /**
   * Adds the names of a root. A name that the catalog already has keeps its class, unless that belongs to a film for
   * which `isFilmInUse` returns false.
   */
  map(catalogName: string, rootName: string, isFilmInUse: (hash: string) => boolean = () => true): void {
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
      const value = old?.();
      const film = typeof value === 'function' ? getFilmHash(className(value) ?? '') : null;
      if (old && (!film || isFilmInUse(film))) continue;
      if (!old) entry.names.push(name);
      entry.values.set(name, () => (root && definition(name, root)) ?? definition(name));
    }
  },
  get: (catalogName: string, name: string): unknown => catalogs.get(catalogName)?.values.get(qualify(name))?.(),
  /** Returns the list itself, not a copy: later calls of `map` add to it. */
  names: (catalogName: string): readonly string[] | undefined => catalogs.get(catalogName)?.names,
};
