import { ArgumentError, as, classMembers, className, define, logFailure } from '../../kernel/asc';
import { Dictionary } from '../utils/Dictionary';
import {
  describeTypeJSON,
  HIDE_OBJECT,
  INCLUDE_ACCESSORS,
  INCLUDE_TRAITS,
  INCLUDE_VARIABLES,
} from '../utils/reflection';
import { XML } from '../xml/XML';

type Fn = (...args: unknown[]) => unknown;

const CDATA = /<!\[CDATA\[([\s\S]*?)\]\]>/;
const FUNCTION = /\bfunction\b[^({]*\(([^)]*)\)[^{]*\{([\s\S]*)\}/;
/**
 * Recognises code that is more than a single expression. Only an expression can be evaluated with `return` in front of
 * it.
 */
const STATEMENT = /[={]|return/;

/** Lets the program call JavaScript functions of the page, and the page call functions of the program. */
export class ExternalInterface {
  static __DOM_ELEMENT: HTMLObjectElement | null = null;
  static __objectID: string | null = null;
  static get available(): boolean {
    return true;
  }
  /** The id of the HTML element to which the program's callbacks are added as methods. */
  static get objectID(): string | null {
    return ExternalInterface.__objectID;
  }
  static set objectID(value: string | null) {
    ExternalInterface.__objectID = as(value, String);
  }

  /**
   * Calls a function of the page. `functionName` can also be JavaScript code: an expression, statements, or a function
   * that is called with the arguments. Returns null if the call throws.
   */
  static call(functionName: string | XML, ...args: unknown[]): unknown {
    ExternalInterface.__init();
    const values = args.map((value) => toPage(value));
    try {
      return toFunction(functionName, args.length)(...values);
    } catch (e) {
      logFailure(e);
      return null;
    }
  }
  static addCallback(functionName: string, closure: Fn): void {
    const callback: Fn = (...args) => toPage(closure(...args));
    Object.defineProperty(ExternalInterface.__init(), String(functionName), {
      value: callback,
      configurable: true,
      enumerable: true,
      writable: true,
    });
  }
  static __init(): HTMLObjectElement {
    if (ExternalInterface.__DOM_ELEMENT) return ExternalInterface.__DOM_ELEMENT;
    const element = document.createElement('object');
    element.id = String(ExternalInterface.objectID);
    ExternalInterface.__DOM_ELEMENT = element;
    return document.head.appendChild(element);
  }
  static {
    define(this, 'flash.external::ExternalInterface', { final: true });
  }
}

function toFunction(source: string | XML, count: number): Fn {
  const text = source instanceof XML ? String(source.text()[0] ?? source.toXMLString()) : String(source);
  const data = CDATA.exec(text)?.[1];
  const names = Array.from({ length: count }, (_, i) => `__arg${i}`).join();
  const [, parameters = names, script = data ?? text] = FUNCTION.exec(data ?? text) ?? [];
  const isValue = data === undefined && !STATEMENT.test(script);
  const call = isValue && !script.includes('(') ? `(${names})` : '';
  return new Function(parameters, isValue ? `return ${script.trim()}${call}` : script) as Fn;
}

/**
 * Converts a value to one that the page's JavaScript can use. `holders` are the objects that contain the value; they
 * are needed to detect cycles.
 */
function toPage(value: unknown, holders: readonly object[] = []): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (holders.includes(value)) throw new ArgumentError('A value that contains itself has no form for the page');
  const inside = [...holders, value];
  if (Array.isArray(value)) return Array.from(value, (item) => toPage(item, inside));
  const entries: [name: string, value: unknown][] =
    value instanceof Dictionary
      ? [...value.__entries.keys()].map((key) => [String(key), value.__get(key)])
      : readableNames(value).map((name) => [name, Reflect.get(value, name)]);
  return Object.fromEntries(entries.map(([name, item]) => [name, toPage(item, inside)]));
}
function readableNames(o: object): string[] {
  const flags = INCLUDE_TRAITS | INCLUDE_VARIABLES | INCLUDE_ACCESSORS | HIDE_OBJECT;
  const { variables, accessors } = describeTypeJSON(o, flags)?.traits ?? {};
  const declared = [
    ...(variables ?? []).filter(({ access }) => access === 'readwrite'),
    ...(accessors ?? []).filter(({ access }) => access !== 'writeonly'),
  ].map(({ name }) => name);
  const members = classMembers(className(o) ?? 'Object');
  return [...declared, ...Object.keys(o).filter((name) => !members.has(name))];
}
