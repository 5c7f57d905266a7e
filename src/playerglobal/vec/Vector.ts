// Vectors: arrays that convert all values to the same type. There is a class for each type of element, and one for
// elements of any type.
import {
  ASError,
  ASRangeError,
  as,
  bind,
  className,
  define,
  type Interface,
  type int,
  isRegistered,
  recordOfClass,
  registered,
  sort,
  strict,
  toNumber,
  type uint,
} from '../../kernel/asc';

type Visitor<T, R> = (element: T, index: int, vector: T[]) => R;

/** The maximum length with which a vector of default values can be created. Browsers can't allocate longer ones. */
const LONGEST_FILLED = 2 ** 26;

export class Vector$any<T = unknown> extends Array<T> {
  declare __fixed: boolean;
  /** The default value of elements, such as 0. Undefined: elements can be missing. */
  declare readonly __blank: T | undefined;
  constructor(length: uint = 0, fixed = false) {
    super();
    const count = toNumber(length) >>> 0;
    if (this.__blank === undefined) this.length = count;
    else {
      if (count > LONGEST_FILLED) throw new ASRangeError(`A vector of ${count} elements doesn't fit into memory`);
      for (let i = 0; i < count; i++) this[i] = this.__blank;
    }
    if (fixed) this.fixed = true;
  }
  static create<T>(this: VectorClass<T>, ...values: unknown[]): Vector$any<T> {
    const vector = new this();
    vector.push(...values);
    return vector;
  }
  /** Turns the given array itself into a vector and converts its elements. Only vectors of another type are copied. */
  static override from<T>(this: VectorClass<T>, ...args: [array: unknown]): Vector$any<T> {
    if (!args.length) throw new ASError('Argument count mismatch on class coercion.  Expected 1, got 0.', 1112);
    const [array] = args;
    if (!Array.isArray(array)) throw mismatch(array, this);
    if (array.constructor === this) return array as Vector$any<T>;
    const vector: Vector$any<T> = Object.setPrototypeOf(
      array instanceof Vector$any ? [...array] : array,
      this.prototype,
    );
    for (let i = 0; i < vector.length; i++) vector[i] = vector.__convert(vector[i]);
    return vector;
  }

  get fixed(): boolean {
    return this.__fixed;
  }
  set fixed(value: boolean) {
    // not enumerable, so that `for…in` loops don't list it
    Object.defineProperty(this, '__fixed', { value: Boolean(value), writable: true, configurable: true });
  }

  /** Converts a value to the element type before it is stored. */
  __convert(value: unknown): T {
    return value as T;
  }
  __get(index: int): T {
    const value = this[toNumber(index) | 0];
    return value === undefined || (value === null && this.__blank !== undefined) ? (this.__blank as T) : value;
  }
  __set(index: int, value: unknown): T {
    const at = toNumber(index) | 0;
    if (at < 0 || at > this.length) throw new ASRangeError(`The index ${at} is out of range ${this.length}.`, 1125);
    if (at === this.length) this.__beforeResize();
    const stored = this.__convert(value);
    this[at] = stored;
    return stored;
  }
  __has(index: int): boolean {
    const at = toNumber(index) | 0;
    return at >= 0 && at < this.length;
  }
  __delete(_index: int): boolean {
    return true;
  }
  __preinc(index: int): T {
    return this.__set(index, toNumber(this.__get(index)) + 1);
  }
  __predec(index: int): T {
    return this.__set(index, toNumber(this.__get(index)) - 1);
  }
  __postinc(index: int): number {
    const old = toNumber(this.__get(index));
    this.__set(index, old + 1);
    return old;
  }
  __postdec(index: int): number {
    const old = toNumber(this.__get(index));
    this.__set(index, old - 1);
    return old;
  }

  override push(...values: unknown[]): uint {
    this.__beforeResize();
    for (const value of values) this[this.length] = this.__convert(value);
    return this.length;
  }
  override pop(): T | undefined {
    this.__beforeResize();
    return super.pop();
  }
  override shift(): T | undefined {
    return this.removeAt(0);
  }
  override unshift(...values: unknown[]): uint {
    this.__beforeResize();
    this.__replace(0, 0, values);
    return this.length;
  }
  insertAt(index: int, value: unknown): void {
    this.__beforeResize();
    this.__replace(this.__clamp(toNumber(index) | 0, this.length), 0, [value]);
  }
  removeAt(index: int): T | undefined {
    this.__beforeResize();
    const at = this.__clamp(toNumber(index) | 0, this.length);
    if (at === this.length) return undefined;
    const removed = this[at];
    this.__replace(at, 1, []);
    return removed;
  }
  override splice(...args: [start?: number, deleteCount?: uint, ...values: unknown[]]): Vector$any<T> {
    this.__beforeResize();
    if (!args.length) return this.__adopt([]);
    const [start, deleteCount, ...values] = args;
    const at = this.__clamp(Math.trunc(toNumber(start)), this.length);
    const rest = this.length - at;
    const count = deleteCount === undefined ? rest : Math.min(toNumber(deleteCount) >>> 0, rest);
    const removed = new Array<T>(count);
    for (let i = 0; i < count; i++) copyElement(this, at + i, removed, i);
    this.__replace(at, count, values);
    return this.__adopt(removed);
  }

  override slice(startIndex: int = 0, endIndex: int = 16777215): Vector$any<T> {
    const start = this.__clamp(toNumber(startIndex) | 0, this.length);
    const end = this.__clamp(toNumber(endIndex) | 0, this.length);
    const elements = new Array<T>(Math.max(end - start, 0));
    for (let i = start; i < end; i++) elements[i - start] = this[i] as T;
    return this.__adopt(elements);
  }
  override concat(...vectors: unknown[]): Vector$any<T> {
    const type = this.constructor as VectorClass<T>;
    for (const vector of vectors) if (!(vector instanceof type)) throw mismatch(vector, type);
    return this.__adopt([...([] as T[]).concat(this, ...(vectors as T[][]))]);
  }
  override filter(callback: Visitor<T, unknown>, thisObject?: unknown): Vector$any<T> {
    const count = this.length;
    const elements: T[] = [];
    for (let i = 0; i < count; i++) {
      const element = this[i] as T;
      if (callback.call(thisObject, element, i, this)) elements.push(element);
    }
    return this.__adopt(elements);
  }
  override map<R>(callback: Visitor<T, R>, thisObject?: unknown): Vector$any<R> {
    const count = this.length;
    const elements = new Array<T>(count);
    for (let i = 0; i < count; i++) elements[i] = this.__convert(callback.call(thisObject, this[i] as T, i, this));
    return this.__adopt(elements) as unknown as Vector$any<R>;
  }

  /** Sorts by a comparison function or by flags; without either, elements are compared as text. */
  override sort(compare?: (a: T, b: T) => number): this;
  override sort(flags: uint): this | number[];
  override sort(behavior: ((a: T, b: T) => number) | uint = 0): this | number[] {
    return sort(this, behavior) as this | number[];
  }

  /** Converts a position to an index from 0 to `length`. Negative positions count from the end. */
  __clamp(position: number, length: uint): int {
    if (position < 0) return Math.max(length + position, 0);
    return Math.min(position || 0, length);
  }
  /** Turns a new array into a vector of this type. This is twice as fast as adding the elements to an empty vector. */
  __adopt(elements: T[]): Vector$any<T> {
    return Object.setPrototypeOf(elements, Object.getPrototypeOf(this));
  }
  /** Throws an error if the length is fixed. */
  __beforeResize(): void {
    if (this.__fixed) throw new ASError('Cannot change the length of a fixed Vector.', 1126);
  }
  /**
   * Replaces `count` elements from the index `at` on by `values`. JavaScript's own `splice` would be fifty times
   * slower, because vectors are a subclass of `Array`.
   */
  __replace(at: int, count: int, values: readonly unknown[]): void {
    const converted = values.map(this.__convert, this);
    const length = this.length;
    const shift = converted.length - count;
    // first fills the new indexes at the end one after another, because arrays with gaps are slower
    for (let i = 0; i < shift; i++) this[length + i] = converted[i] as T;
    if (shift > 0) for (let i = length - 1; i >= at + count; i--) copyElement(this, i, this, i + shift);
    if (shift < 0) {
      for (let i = at + count; i < length; i++) copyElement(this, i, this, i + shift);
      this.length = length + shift;
    }
    for (let i = 0; i < converted.length; i++) this[at + i] = converted[i] as T;
  }
  static {
    define(this, '__AS3__.vec::Vector$any', { plain: true, dynamic: true, defaults: { __fixed: false } });
  }
}

export type VectorClass<T> = typeof Vector$any<T>;

/** Copies an element to another index. If it isn't set, the target becomes unset, too. */
function copyElement(from: unknown[], at: int, to: unknown[], target: int): void {
  if (at in from) to[target] = from[at];
  else delete to[target];
}
const mismatch = (value: unknown, type: object): ASError =>
  new ASError(`Type Coercion failed: cannot convert ${value} to ${String(className(type)).replace('::', '.')}.`, 1034);

/**
 * Creates the vector class for a type of element. `blank`: the default value of elements; undefined if there is none.
 */
function vectorClass<T>(name: string, convert: (this: Vector$any<T>, value: unknown) => T, blank?: T): VectorClass<T> {
  const c = class extends Vector$any<T> {};
  Object.defineProperty(c, 'name', { value: name.slice(name.indexOf('::') + 2) });
  define(c, name, {
    plain: true,
    defaults: { __convert: convert, __blank: blank },
    record: () => recordOfClass(name, '__AS3__.vec::Vector$any', ['uint', 'Boolean']),
  });
  return c;
}

export type Vector$String = Vector$any<string | null>;
export const Vector$String = vectorClass('__AS3__.vec::Vector$String', (value) => as(value, String));
export type Vector$Number = Vector$any<number>;
export const Vector$Number = vectorClass('__AS3__.vec::Vector$Number', toNumber, 0);
export type Vector$int = Vector$any<int>;
export const Vector$int = vectorClass('__AS3__.vec::Vector$int', (value) => toNumber(value) | 0, 0);
export type Vector$uint = Vector$any<uint>;
export const Vector$uint = vectorClass('__AS3__.vec::Vector$uint', (value) => toNumber(value) >>> 0, 0);
export type Vector$Boolean = Vector$any<boolean>;
export const Vector$Boolean = vectorClass('__AS3__.vec::Vector$Boolean', Boolean, false);
export type Vector$Function = Vector$any<unknown>;
export const Vector$Function = vectorClass('__AS3__.vec::Vector$Function', function (value) {
  return typeof value === 'function' && !isRegistered(value) ? bind(this, value) : value;
});
export type Vector$Object = Vector$any<unknown>;
export const Vector$Object = vectorClass('__AS3__.vec::Vector$Object', (value) => strict(value, Object));
export type Vector$Vector$Number = Vector$any<Vector$Number | null>;
export const Vector$Vector$Number = vectorClass('__AS3__.vec::Vector$Vector$Number', (value) =>
  strict(value, Vector$Number),
);

const elementClasses = [
  'flash.text.engine::ContentElement',
  'flash.display::BitmapData',
  'flash.text.ime::CompositionAttributeRange',
  'flash.text.engine::TabStop',
  'flash.text.engine::TextLineMirrorRegion',
  'flash.system::Worker',
  'flash.sampler::ScriptMember',
  'flash.net::NetStream',
  'flash.net::NetworkInterface',
  'flash.net::InterfaceAddress',
  'flash.geom::Vector3D',
  'flash.filesystem::StorageVolume',
  'flash.display::IGraphicsData',
  'flash.display::NativeWindow',
  'flash.media::StageWebView',
  'flash.display::Stage3D',
  'flash.desktop::MacFilePromiseWrapper',
] as const;
type ElementClass = (typeof elementClasses)[number];
const ofClass = new Map<ElementClass, VectorClass<unknown>>();
for (const element of elementClasses)
  ofClass.set(
    element,
    vectorClass(`__AS3__.vec::Vector$${element.replace(/::|\./g, '_DOT_')}`, (value) => {
      const type = registered(element);
      return type ? strict(value, type as Interface<unknown>) : value;
    }),
  );
/**
 * Returns the vector class for objects of a class, which is given by its name. For example, this creates a vector of
 * `Stage3D` objects: `new (vectorOf<Stage3D>('flash.display::Stage3D'))()`.
 */
export const vectorOf = <T>(element: ElementClass): VectorClass<T | null> =>
  ofClass.get(element) as VectorClass<T | null>;
