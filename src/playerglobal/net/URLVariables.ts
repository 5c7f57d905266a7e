import { ASTypeError, as, define, e2e } from '../../kernel/asc';

type Values = Record<string, unknown>;

const ADDRESS = /^[a-z][a-z\d+.-]*:\/\//i;

/** Parses variables such as "a=1&b=2". The text can also be a whole URL. */
function readPairs(source: string): URLSearchParams {
  try {
    if (ADDRESS.test(source)) return new URL(source).searchParams;
  } catch {
    // the text isn't a URL, so all of it is parsed
  }
  const [question, equals] = [source.indexOf('?'), source.indexOf('=')];
  return new URLSearchParams(equals < 0 || equals > question ? source.slice(question + 1) : source);
}
/**
 * Adds a variable. Defines the property explicitly, because a name from a server could be a special one, such as
 * "__proto__".
 */
function add(values: object, name: string, value: string): void {
  const old = Object.getOwnPropertyDescriptor(values, name)?.value;
  if (Array.isArray(old)) {
    old.push(value);
    return;
  }
  const all = old === undefined ? value : [old, value];
  Object.defineProperty(values, name, { value: all, enumerable: true, writable: true, configurable: true });
}

/** URL variables, stored as properties. If a name occurs more than once, its value is an array. */
export class URLVariables {
  constructor(source: string | null = null) {
    if (source !== null) this.decode(source);
  }
  /** Parses a text and adds its variables to the existing ones. */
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
      throw e2e(e); // `encodeURIComponent` rejects incomplete Unicode characters
    }
  }
  static {
    define(this, 'flash.net::URLVariables', { dynamic: true });
  }
}
