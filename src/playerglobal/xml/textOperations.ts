// Methods of strings and numbers that XML nodes and lists also have. They use the text of the node.
import { toNumber } from '../../kernel/asc';

type Names =
  | 'charAt'
  | 'charCodeAt'
  | 'codePointAt'
  | 'indexOf'
  | 'lastIndexOf'
  | 'localeCompare'
  | 'match'
  | 'search'
  | 'slice'
  | 'split'
  | 'substr'
  | 'substring'
  | 'toLocaleLowerCase'
  | 'toLocaleUpperCase'
  | 'toLowerCase'
  | 'toUpperCase'
  | 'trim';
type NumberNames = 'toExponential' | 'toFixed' | 'toPrecision';
export type TextOperations = Pick<string, Names> & Record<NumberNames, (digits?: number) => number>;

/** The result of each method for lists that don't contain exactly one node. */
const fallbacks: Record<Names | NumberNames, string | number | null> = {
  charAt: '',
  charCodeAt: -1,
  codePointAt: -1,
  indexOf: -1,
  lastIndexOf: -1,
  localeCompare: Number.NaN,
  match: null,
  search: -1,
  slice: null,
  split: null,
  substr: null,
  substring: null,
  toLocaleLowerCase: null,
  toLocaleUpperCase: null,
  toLowerCase: null,
  toUpperCase: null,
  trim: null,
  toExponential: Number.NaN,
  toFixed: Number.NaN,
  toPrecision: Number.NaN,
};

/**
 * Adds the methods of `TextOperations` to the prototypes of nodes and lists. A list with a single node calls the method
 * of that node.
 */
export function addTextOperations(node: object, list: object): void {
  for (const [name, fallback] of Object.entries(fallbacks)) {
    const isOfNumbers = name === 'toExponential' || name === 'toFixed' || name === 'toPrecision';
    addMethod(node, name, function (this: unknown, ...args) {
      const text = String(this);
      return isOfNumbers ? toNumber(call(toNumber(text), name, args)) : call(text, name, args);
    });
    addMethod(list, name, function (this: { __items: object[] }, ...args) {
      const [item, ...others] = this.__items;
      return item && !others.length ? call(item, name, args) : fallback;
    });
  }
}
type Method<T> = (this: T, ...args: unknown[]) => unknown;
const addMethod = <T>(on: object, name: string, value: Method<T>): void => {
  Object.defineProperty(on, name, { value, writable: true, configurable: true });
};
const call = (on: unknown, name: string, args: unknown[]): unknown =>
  (on as Record<string, Method<unknown>>)[name]?.apply(on, args);
