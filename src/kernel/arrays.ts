// Array sorting and searching by ActionScript's rules. These are functions, `sort(list, NUMERIC)`, because
// `Array.prototype` stays untouched.
import { bind, equality__F } from './classes';
import { as, toNumber } from './coercions';
import { ASError } from './errors';

export const CASEINSENSITIVE = 1;
export const DESCENDING = 2;
export const UNIQUESORT = 4;
export const RETURNINDEXEDARRAY = 8;
export const NUMERIC = 16;

type Compare<T> = (a: T, b: T) => number;
type Key = string | number | null;

/**
 * Returns a function that compares elements by one field, or directly if `field` is null. Null sorts first, NaN last.
 */
function createCompareFunction<T>(field: string | null, flags: number): Compare<T> {
  if (flags & UNIQUESORT) throw new ASError('UNIQUESORT is not implemented');
  const keyOf = (element: T): Key => {
    const value = field === null ? element : (element as Record<string, unknown> | null | undefined)?.[field];
    if (flags & NUMERIC) return toNumber(value);
    const text = as(value, String);
    return flags & CASEINSENSITIVE ? (text?.toLowerCase() ?? null) : text;
  };
  const sign = flags & DESCENDING ? -1 : 1;
  return (a, b) => sign * compareKeys(keyOf(a), keyOf(b));
}
function compareKeys(a: Key, b: Key): number {
  if (a === b) return 0;
  if (a === null || b === null) return a === null ? -1 : 1;
  if (a > b) return 1;
  if (a < b) return -1;
  return Number(Number.isNaN(a)) - Number(Number.isNaN(b));
}

function sorted<T>(list: T[], compare: Compare<T>, flags: number): T[] | number[] {
  // not `list.sort`: vectors override that and call this function
  if (!(flags & RETURNINDEXEDARRAY)) return Array.prototype.sort.call(list, compare);
  const copy = [...list];
  const firstIndex = new Map<T, number>();
  copy.forEach((element, i) => {
    if (!firstIndex.has(element)) firstIndex.set(element, i);
  });
  return copy.sort(compare).map((element) => firstIndex.get(element)!);
}

/**
 * Sorts in place and returns the list. With `RETURNINDEXEDARRAY` the list stays unchanged, and the result is the list
 * of indexes in sorted order. Elements for which `compare` returns 0 are sorted in descending order of their text or,
 * with `NUMERIC`, of their number.
 */
export function sort<T>(list: T[], compare?: Compare<T> | number | null, flags = 0): T[] | number[] {
  if (compare === undefined && !flags) return list.sort();
  if (typeof compare === 'number') return sort(list, null, compare);
  if (!compare) return sorted(list, createCompareFunction<T>(null, flags), flags);
  const tie = createCompareFunction<T>(null, flags | DESCENDING);
  const sign = flags & DESCENDING ? -1 : 1;
  return sorted(list, (a, b) => sign * compare(a, b) || tie(a, b), flags);
}

export function sortOn<T>(
  list: T[],
  names: string | readonly string[] | number,
  options: number | readonly number[] = 0,
): T[] | number[] {
  if (typeof names === 'number') return sort(list, null, names);
  const fields = typeof names === 'string' ? [names] : names;
  const given = typeof options === 'number' ? fields.map(() => options) : options;
  const flags = given.length === fields.length ? given : fields.map(() => 0);
  const compares = fields.map((name, i) => createCompareFunction<T>(name, flags[i]!));
  const compare = (a: T, b: T): number => {
    for (const c of compares) {
      const order = c(a, b);
      if (order) return order;
    }
    return 0;
  };
  return sorted(list, compare, flags[0] ?? 0);
}

/**
 * `indexOf` that also finds functions. Each read of a method makes a new closure, so functions are compared by their
 * body and their `this`. A plain function is also found in a vector of functions, which binds its elements to itself.
 */
export function __indexOf__F(list: readonly unknown[], value: unknown): number {
  if (typeof value !== 'function') return list.indexOf(value);
  const bound = bind(list, value);
  return list.findIndex((v) => equality__F(v, value) || equality__F(v, bound));
}
