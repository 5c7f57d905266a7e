// The text operations that nodes and lists offer on their text form.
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

/** What a list answers that doesn't hold exactly one item. */
const answerOfOtherLists: Record<Names | NumberNames, string | number | null> = {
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

/** Gives them to the two classes. A list of one item asks the item. */
export function addTextOperations(node: object, list: object): void {
  for (const [name, answer] of Object.entries(answerOfOtherLists)) {
    const isOfNumbers = name === 'toExponential' || name === 'toFixed' || name === 'toPrecision';
    hide(node, name, function (this: unknown, ...args) {
      const text = String(this);
      return isOfNumbers ? toNumber(call(toNumber(text), name, args)) : call(text, name, args);
    });
    hide(list, name, function (this: { __items: object[] }, ...args) {
      const [item, ...others] = this.__items;
      return item && !others.length ? call(item, name, args) : answer;
    });
  }
}
type Method<T> = (this: T, ...args: unknown[]) => unknown;
const hide = <T>(on: object, name: string, value: Method<T>): void => {
  Object.defineProperty(on, name, { value, writable: true, configurable: true });
};
const call = (on: unknown, name: string, args: unknown[]): unknown =>
  (on as Record<string, Method<unknown>>)[name]?.apply(on, args);
