// Implements the access to XML content by name, as in `x.item`.
import { bind, type int, toNumber } from '../../kernel/asc';
import type { E4XList } from './E4XList';
import type { E4XNode } from './E4XNode';
import { edits } from './edits';
import type { XMLList } from './XML';

type Source = E4XNode | E4XList;

/**
 * The lists that were read from a node or list, by name. They are valid while the source's number of edits equals `at`.
 */
export class ReadCache {
  readonly lists = new Map<string, XMLList>();
  constructor(readonly at: int) {}
}
/** Used for all nodes and lists from which nothing was read yet. */
export const EMPTY_CACHE = new ReadCache(-1);

/**
 * Returns the content with this name. Returns the same list each time, until the source is changed. For descendants
 * ("..name"), until any document is changed.
 */
export function readContent(from: Source, key: string): XMLList {
  const isDeep = key.startsWith('..');
  const at = isDeep ? edits.count : from.__edits;
  if (isDeep && from.__deepReads.at !== at) from.__deepReads = new ReadCache(at);
  if (!isDeep && from.__reads.at !== at) from.__reads = new ReadCache(at);
  const { lists } = isDeep ? from.__deepReads : from.__reads;
  let list = lists.get(key);
  if (list) return list;
  if (key.startsWith('@')) list = from.attribute(key);
  else if (isDeep) list = from.descendants(key.slice(2));
  else list = key === '*' ? from.children() : from.elements(key);
  lists.set(key, list);
  return list;
}

/**
 * `x.text` and `x.name` can be calls of a method or child elements with this name. This is only known when the result
 * is used.
 */
export type Deferred = 'text' | 'name';
export const isDeferred = (key: PropertyKey): key is Deferred => key === 'text' || key === 'name';
/**
 * Returns true if a name means a member of the class instead of XML content. `then` is always a member, because
 * promises would otherwise try to call it.
 */
export const isMember = (of: Source, key: PropertyKey): key is keyof Source =>
  typeof key === 'symbol' || key === 'then' || (key in of && !isDeferred(key));

export function readMember(of: Source, key: PropertyKey): unknown {
  if (key === Symbol.toPrimitive)
    return (hint: string) => (hint === 'number' ? toNumber(of.toString()) : of.toString());
  const value = Reflect.get(of, key);
  return typeof value === 'function' && key !== 'constructor' ? bind(of, value) : value;
}

export const nodeTraps: ProxyHandler<E4XNode> = {
  get: (node, key) => node.__proxy__get(key),
  set(node, key, value) {
    node.__proxy__set(key, value);
    return true;
  },
  has: (node, key) => node.__proxy__has(key),
  deleteProperty(node, key) {
    node.__proxy__deleteProperty(key);
    return true; // returning false would throw an error, but deleting a missing name is allowed
  },
};

/** The target of all proxies for lists. It must be a function, because `x.name()` is a call of the proxy. */
export const callable = (): void => {};
export class ListTraps implements ProxyHandler<typeof callable> {
  constructor(readonly list: E4XList) {}
  get(_target: unknown, key: PropertyKey): unknown {
    return this.list.__proxy__get(key);
  }
  set(_target: unknown, key: PropertyKey, value: unknown): boolean {
    this.list.__proxy__set(key, value);
    return true;
  }
  has(_target: unknown, key: PropertyKey): boolean {
    return this.list.__proxy__has(key);
  }
  deleteProperty(_target: unknown, key: PropertyKey): boolean {
    this.list.__proxy__deleteProperty(key);
    return true;
  }
  apply(_target: unknown, _self: unknown, args: unknown[]): unknown {
    return this.list.__proxy__method__apply(args);
  }
}
