// Objects used as maps with keys from texts, pages or the network, where "constructor" and "__proto__" must be ordinary
// keys.
export type Table<T> = Record<string, T>;

/** The methods of `Object.prototype` that callers may use on a table. */
const METHODS = [
  'hasOwnProperty',
  'isPrototypeOf',
  'propertyIsEnumerable',
  'toLocaleString',
  'toString',
  'valueOf',
] as const;
const methods = Object.create(null);
for (const name of METHODS) Object.defineProperty(methods, name, { value: Object.prototype[name], writable: true });

/** Returns a new table, with a copy of the entries of `from`. */
export const makeTable = <T>(from: Table<T> | null = null): Table<T> => Object.assign(Object.create(methods), from);
