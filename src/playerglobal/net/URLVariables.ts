import { ASTypeError, as, define, e2e } from '../../kernel/asc';

type Values = Record<string, unknown>;

const ADDRESS = /^[a-z][a-z\d+.-]*:\/\//i;

/** The pairs of an address's query, or of a text like one. */
function readPairs(source: string): URLSearchParams {
  try {
    if (ADDRESS.test(source)) return new URL(source).searchParams;
  } catch {
    // it only looks like an address
  }
  const [question, equals] = [source.indexOf('?'), source.indexOf('=')];
  return new URLSearchParams(equals < 0 || equals > question ? source.slice(question + 1) : source);
}
/** Names come from outside: each becomes an own member, whatever it is. */
function add(values: object, name: string, value: string): void {
  const old = Object.getOwnPropertyDescriptor(values, name)?.value;
  if (Array.isArray(old)) {
    old.push(value);
    return;
  }
  const all = old === undefined ? value : [old, value];
  Object.defineProperty(values, name, { value: all, enumerable: true, writable: true, configurable: true });
}

/** Its variables are its members. A name that occurs more than once has a list of values. */
export class URLVariables {
  constructor(source: string | null = null) {
    if (source !== null) this.decode(source);
  }
  /** Adds to what is there. */
  decode(source: string): void {
    const text = as(source, String);
    if (text === null) throw new ASTypeError('Cannot access a property or method of a null object reference.', 1009);
    for (const [name, value] of readPairs(text)) add(this, name, value);
  }
  toString(): string {
    return URLVariables.__encode(this);
  }
  static __encode(variables: object): string {
    try {
      return Object.entries(variables as Values)
        .flatMap(([name, value]) => (Array.isArray(value) ? value : [value]).map((item) => [name, String(item)]))
        .map((pair) => pair.map(encodeURIComponent).join('='))
        .join('&');
    } catch (e) {
      throw e2e(e); // half a character
    }
  }
  static {
    define(this, 'flash.net::URLVariables', { dynamic: true });
  }
}
