// Objects whose names come from texts, pages or the network: "constructor" and "__proto__" are names like any other there.
export type Table<T> = Record<string, T>;

/** What code expects of every object. */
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

/** Its names keep the order in which they were set. */
export const makeTable = <T>(from: Table<T> | null = null): Table<T> => Object.assign(Object.create(methods), from);
