import {
  ASError,
  ASTypeError,
  classMembers,
  className,
  define,
  defineFunctions,
  INTERFACE_MARK,
  type int,
} from '../../kernel/asc';
import { Namespace } from '../xml/Namespace';
import { QName } from '../xml/QName';

export const flash_proxy = new Namespace('http://www.adobe.com/2006/actionscript/flash/proxy');

/** Returns true if a property is declared by the class, so that it's accessed directly. */
const isDeclared = (target: object, key: PropertyKey): boolean =>
  typeof key === 'symbol' || key in target || classMembers(className(target) ?? '').has(String(key));

const traps: ProxyHandler<ASProxy> = {
  get: (target, key, self) =>
    isDeclared(target, key) ? Reflect.get(target, key, self) : target.__self.getProperty(ASProxy.__convertName(key)),
  set(target, key, value, self) {
    if (isDeclared(target, key)) return Reflect.set(target, key, value, self);
    target.__self.setProperty(ASProxy.__convertName(key), value);
    return true;
  },
  /**
   * To find out whether an object implements an interface, `is` looks for a property whose name begins with
   * `INTERFACE_MARK`. Only classes declare such properties, so `hasProperty` isn't called for them.
   */
  has: (target, key) =>
    isDeclared(target, key) || (!String(key).startsWith(INTERFACE_MARK) && target.__self.hasProperty(String(key))),
  deleteProperty: (target, key) => !isDeclared(target, key) && target.__self.deleteProperty(String(key)),
};

const notImplemented = (method: string, id: int): never => {
  throw new ASError(`The Proxy class does not implement ${method}. It must be overridden by a subclass.`, id);
};

/**
 * The base class for objects that handle access to undeclared properties themselves. `getProperty` and `setProperty`
 * receive the name as a `QName`, `hasProperty` and `deleteProperty` as a string.
 */
export class ASProxy {
  /** The JavaScript proxy that the constructor returns. All code uses it instead of the object itself. */
  readonly __self = new Proxy(this, traps);
  constructor() {
    // biome-ignore lint/correctness/noConstructorReturn: callers get the proxy instead of the object
    return this.__self;
  }
  getProperty(_name: unknown): unknown {
    return notImplemented('getProperty', 2088);
  }
  setProperty(_name: unknown, _value: unknown): void {
    notImplemented('setProperty', 2089);
  }
  callProperty(_name: unknown, ..._args: unknown[]): unknown {
    return notImplemented('callProperty', 2090);
  }
  hasProperty(_name: unknown): boolean {
    return notImplemented('hasProperty', 2091);
  }
  deleteProperty(_name: unknown): boolean {
    return notImplemented('deleteProperty', 2092);
  }
  getDescendants(_name: unknown): unknown {
    return notImplemented('getDescendants', 2093);
  }
  /** Returns the next index of a `for…in` loop, or 0 at the end. */
  nextNameIndex(_index: int): int {
    return notImplemented('nextNameIndex', 2105);
  }
  nextName(_index: int): string {
    return notImplemented('nextName', 2106);
  }
  nextValue(_index: int): unknown {
    return notImplemented('nextValue', 2107);
  }
  isAttribute(_name: unknown): boolean {
    return false;
  }

  __iterator(values: boolean): unknown[] {
    const list: unknown[] = [];
    for (let i = this.nextNameIndex(0); i > 0; i = this.nextNameIndex(i))
      list.push(values ? this.nextValue(i) : this.nextName(i));
    return list;
  }
  __descendants(name: unknown): unknown {
    return this.getDescendants(ASProxy.__convertName(name));
  }
  __filter(_predicate: unknown): never {
    throw new ASTypeError(`Filter operator not supported on type ${className(this)}.`, 1123);
  }
  static __convertName(name: unknown): QName {
    const text = String(name);
    const isAttribute = text.startsWith('@');
    const converted = new QName(isAttribute ? text.slice(1) : text);
    converted._isAttribute = isAttribute;
    return converted;
  }
  static {
    define(this, 'flash.utils::Proxy');
  }
}

defineFunctions('flash.utils', { flash_proxy });
