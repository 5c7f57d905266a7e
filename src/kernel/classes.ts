// The class model. `define` registers an ES class under its qualified name and gives it ActionScript's behaviour: its
// methods keep their object, its static fields are initialised on first use, and it can be found by its name.
import type { ClassRecord } from './records';

type Fn = (...args: never[]) => unknown;
export type AnyClass = { readonly prototype: object; readonly name: string };
type Sub<K> = K extends string ? K : never;
/** The names of those methods of `T` that can be called without arguments. */
type Script<T> = Sub<{ [K in keyof T]: T[K] extends () => void ? K : never }[keyof T]>;

export interface Interface<T> {
  readonly __interfaceName: string;
  /** The interfaces that this one extends. */
  readonly __bases: readonly Interface<never>[];
  /** Never set. It only makes TypeScript infer `T`. */
  readonly on?: (o: T) => void;
}

export interface Options<C extends AnyClass> {
  /** Initial values of `declare`d fields, stored on the prototype. */
  defaults?: { [K in keyof C['prototype']]?: C['prototype'][K] };
  /** Static fields that are initialised when the class is first used, after those of its base classes. */
  statics?: { [K in keyof C]?: () => C[K] };
  /** Names of the methods that run when the timeline reaches a frame. Frames count from 1. */
  frames?: Record<number, Script<C['prototype']>>;
  implements?: readonly Interface<C['prototype']>[];
  /**
   * Reading a method as a value doesn't bind it to its object. For classes whose methods run thousands of times per
   * frame.
   */
  plain?: boolean;
  /** Methods of a `plain` class that are bound nevertheless, such as event listeners. */
  closures?: readonly Sub<keyof C['prototype']>[];
  /** Instances accept new members at run time. Only the generator of class records reads this. */
  dynamic?: boolean;
  /** The class can't be extended. Only the generator of class records reads this. */
  final?: boolean;
  /** Public members that reflection must not list. Only the generator of class records reads this. */
  unlisted?: readonly Sub<keyof C['prototype']>[];
  /**
   * Returns the list of the class's members that reflection needs. Only for classes that a function creates: for all
   * others, the build reads the members from the source.
   */
  record?: () => ClassRecord;
}

export interface BoundFunction extends Fn {
  BoundThis?: object | null;
  BoundTargetFunction?: Fn;
}

interface Meta {
  readonly name: string;
  readonly frames?: Readonly<Record<number, string>> | undefined;
  readonly record?: (() => ClassRecord) | undefined;
  /** The static fields that are initialised on first use, with their initialisers. Null once these have been called. */
  statics: readonly [key: string, make: () => unknown][] | null;
}
/** All registered classes. */
const metas = new WeakMap<object, Meta>();
const byName = new Map<string, AnyClass>();

export function define<C extends AnyClass>(c: C, name: string, options: Options<C> = {}): void {
  if (byName.has(name)) throw new Error(`Two classes are registered as ${name}`);
  const statics = Object.entries(options.statics ?? {}) as [string, () => unknown][];
  register(c, { name, frames: options.frames, record: options.record, statics });
  const { prototype } = c;
  const { plain = false, closures = [], defaults = {}, implements: interfaces = [] } = options;
  hide(c, '__className', name);
  if (!Object.getOwnPropertyDescriptor(c, 'toString')) hide(c, 'toString', () => `[class ${shortName(name)}]`);
  completeAccessors(prototype);
  for (const p of [prototype, ...unregisteredBases(prototype)]) bindMethods(p, plain ? closures : null);
  if (!plain) bindMethods(c, null);
  if (prototype.hasOwnProperty === Object.prototype.hasOwnProperty) hide(prototype, 'hasOwnProperty', isReachable);
  for (const [key, value] of Object.entries(defaults)) hide(prototype, key, value);
  for (const i of interfaces) markImplemented(prototype, i);
  for (const [key] of statics) initialiseOnUse(c, key);
}
function register(c: AnyClass, meta: Meta): void {
  metas.set(c, meta);
  byName.set(meta.name, c);
  addToPackage(c, meta.name);
}
/** Registers a class without changing it, such as those of JavaScript itself. */
export const defineForeign = (c: AnyClass, name: string): void => register(c, { name, statics: [] });

const shortName = (name: string): string => name.slice(name.lastIndexOf(':') + 1);
/** Sets a property that loops over the object's members skip. */
function hide(o: object, key: string, value: unknown): void {
  Object.defineProperty(o, key, { value, writable: true, configurable: true, enumerable: false });
}
function isReachable(this: object, name: PropertyKey): boolean {
  return name in this;
}
/** If a class overrides only the getter or only the setter of a property, copies the other one from the base class. */
function completeAccessors(on: object): void {
  for (const key of Object.getOwnPropertyNames(on)) {
    const own = Object.getOwnPropertyDescriptor(on, key)!;
    if (!own.get === !own.set) continue;
    for (let p = Object.getPrototypeOf(on); p; p = Object.getPrototypeOf(p)) {
      const base = Object.getOwnPropertyDescriptor(p, key);
      if (!base) continue;
      Object.defineProperty(on, key, { ...own, get: own.get ?? base.get, set: own.set ?? base.set });
      break;
    }
  }
}

// bound methods

/**
 * Returns a function bound to `receiver`. Functions that are already bound, and other values, are returned unchanged.
 */
export function bind<T>(receiver: object | null, value: T): T {
  if (typeof value !== 'function' || (value as BoundFunction).BoundThis !== undefined) return value;
  const body = value as unknown as Fn;
  const f = body.bind(receiver) as BoundFunction; // unlike a closure, this also keeps the function's `length`
  f.BoundThis = receiver;
  f.BoundTargetFunction = body;
  return f as unknown as T;
}

/** Returns whether two functions are the same method of the same object. Other values are compared with `==`. */
export function equality__F(a: unknown, b: unknown): boolean {
  // biome-ignore lint/suspicious/noDoubleEquals: the language's own equality is loose
  if (typeof a !== 'function' || typeof b !== 'function') return a == b;
  const x = a as BoundFunction;
  const y = b as BoundFunction;
  return (x.BoundTargetFunction ?? x) === (y.BoundTargetFunction ?? y) && x.BoundThis === y.BoundThis;
}

const unboundKeys = new Set(['constructor', 'length', 'name', 'prototype', 'toString', 'caller', 'arguments']);

/**
 * Makes the methods of a prototype or, for static methods, of a class bind themselves to the object from which they are
 * read. `only`: the names to bind; null: all.
 */
function bindMethods(on: object, only: readonly string[] | null): void {
  const isClass = typeof on === 'function';
  for (const key of Object.getOwnPropertyNames(on)) {
    if (unboundKeys.has(key) || key.startsWith('__') || (only && !only.includes(key))) continue;
    const { value, enumerable } = Object.getOwnPropertyDescriptor(on, key)!;
    const isField = isClass && enumerable; // a static field whose value is a function
    if (typeof value !== 'function' || metas.has(value) || isField) continue;
    const own = isClass ? bind(on, value) : value;
    Object.defineProperty(on, key, {
      configurable: true,
      get(this: object) {
        return this === on ? own : bind(this, value);
      },
      // programs may replace a method of a single object: `clip.onFrame = …`
      set(this: object, replacement: unknown) {
        hide(this, key, replacement);
      },
    });
  }
}
/**
 * Yields the prototypes of the base classes that aren't registered, such as abstract ones. Stops at JavaScript's own
 * classes.
 */
function* unregisteredBases(prototype: object): Generator<object> {
  for (let p = Object.getPrototypeOf(prototype); p && !metas.has(p.constructor); p = Object.getPrototypeOf(p)) {
    if (Reflect.get(globalThis, p.constructor.name) === p.constructor) return;
    yield p;
  }
}

// static fields

/** Defines a static field of `Options.statics`. Its first use initialises all of these fields. */
function initialiseOnUse(c: AnyClass, key: string): void {
  Object.defineProperty(c, key, {
    configurable: true,
    get() {
      if (!metas.get(c)?.statics) return undefined; // another field's initialiser reads this field before it has a value
      initialiseStatics(c);
      return Reflect.get(c, key);
    },
    set(value: unknown) {
      initialiseStatics(c);
      hide(c, key, value);
    },
  });
}
/** Initialises the static fields of a class, after those of its base classes. Does nothing the second time. */
function initialiseStatics(c: object): void {
  const meta = metas.get(c);
  if (!meta?.statics) return;
  initialiseStatics(Object.getPrototypeOf(c));
  const { statics } = meta;
  meta.statics = null;
  for (const [key, make] of statics) hide(c, key, make());
}

// interfaces

function markImplemented(prototype: object, i: Interface<never>): void {
  Object.defineProperty(prototype, i.__interfaceName, { configurable: true, get: () => true });
  for (const base of i.__bases) markImplemented(prototype, base);
}
/** The prefix of the marker members by which `is` recognises that an object implements an interface. */
export const INTERFACE_MARK = 'implements_';
/** Declares an interface that `is` can test: `export const ITarget = defineInterface<ITarget>('game::ITarget')`. */
export function defineInterface<T>(name: string, ...bases: Interface<never>[]): Interface<T> {
  const i = Object.assign(() => {}, {
    __interfaceName: INTERFACE_MARK + name.replace(/::|\./g, '_'),
    __bases: bases,
    toString: () => `[class ${shortName(name)}]`,
  });
  defineForeign(i as unknown as AnyClass, name);
  return i;
}

// packages

/** A tree of tables for lookup by dotted path: `flash.display.Sprite`. Top-level classes are in `global`. */
export interface PackageTable {
  [key: string]: PackageTable | AnyClass;
}
export const packages: PackageTable = Object.create(null);
const tableOf = (path: string): PackageTable => {
  let table = packages;
  for (const part of path.split('.')) {
    table[part] ??= Object.create(null) as PackageTable;
    table = table[part] as PackageTable;
  }
  return table;
};

function addToPackage(c: AnyClass, name: string): void {
  const at = name.indexOf('::');
  const table = tableOf(at < 0 ? 'global' : name.slice(0, at));
  const short = name.slice(at < 0 ? 0 : at + 2);
  Object.defineProperty(table, short, {
    configurable: true,
    enumerable: true,
    get() {
      Object.defineProperty(table, short, { value: c, enumerable: true, writable: true, configurable: true });
      initialiseStatics(c);
      return c;
    },
  });
}

/**
 * Registers functions and values of a package: `defineFunctions('flash.utils', { getTimer })`. An empty name means
 * top-level.
 */
export function defineFunctions(packageName: string, table: Record<string, unknown>): void {
  Object.assign(tableOf(packageName || 'global'), table);
}

// what is known of registered classes

export const registered = (name: string): AnyClass | Interface<never> | null => byName.get(name) ?? null;
export const registeredNames = (): IterableIterator<string> => byName.keys();

/**
 * Returns the qualified name of a class or of an object's class: that of the nearest registered base, or `undefined`.
 */
export function className(o: object): string | undefined {
  let c: unknown = typeof o === 'function' && metas.has(o) ? o : o.constructor;
  while (typeof c === 'function' && !metas.has(c)) c = Object.getPrototypeOf(c);
  return typeof c === 'function' ? metas.get(c)?.name : undefined;
}
/** Returns whether class `c` is `other` or extends it. */
export function iscl(c: AnyClass | null | undefined, other: AnyClass): boolean {
  for (let k: object | null = c ?? null; k; k = Object.getPrototypeOf(k)) if (k === other) return true;
  return false;
}
export const isRegistered = (c: object): boolean => metas.has(c);
export const recordOfMaker = (name: string): ClassRecord | null => {
  const c = byName.get(name);
  return (c && metas.get(c)?.record?.()) ?? null;
};

/** Yields the frame scripts of a class, then those of its base classes. */
export function* frameScripts(c: object): Generator<[frame: number, method: string]> {
  for (let k: object | null = c; k && metas.has(k); k = Object.getPrototypeOf(k))
    for (const [frame, method] of Object.entries(metas.get(k)?.frames ?? {})) yield [Number(frame), method];
}
