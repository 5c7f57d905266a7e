// The class model: `define` registers a real ES class under its qualified name.
import type { ClassRecord } from './records';

type Fn = (...args: never[]) => unknown;
export type AnyClass = { readonly prototype: object; readonly name: string };
type Sub<K> = K extends string ? K : never;
/** Names of the methods that can be called without arguments. */
type Script<T> = Sub<{ [K in keyof T]: T[K] extends () => void ? K : never }[keyof T]>;

export interface Interface<T> {
  readonly __interfaceName: string;
  /** The interfaces that this one extends. */
  readonly __bases: readonly Interface<never>[];
  /** Never set: it ties the marker to what it stands for. */
  readonly on?: (o: T) => void;
}

export interface Options<C extends AnyClass> {
  /** Values of `declare`d fields, kept on the prototype. */
  defaults?: { [K in keyof C['prototype']]?: C['prototype'][K] };
  /** Static values made at the first touch of the class, base classes first. */
  statics?: { [K in keyof C]?: () => C[K] };
  /** Methods that run when a timeline reaches a frame (counted from 0). */
  frames?: Record<number, Script<C['prototype']>>;
  implements?: readonly Interface<C['prototype']>[];
  /** Methods stay plain: reading one as a value doesn't bind it. For classes that are called thousands of times a frame. */
  plain?: boolean;
  /** The methods of a plain class that are read as values all the same. */
  closures?: readonly Sub<keyof C['prototype']>[];
  /** Its instances take new members. Read by the generator of class records. */
  dynamic?: boolean;
  /** Nobody extends it. Read by the generator of class records. */
  final?: boolean;
  /** Public members that reflection doesn't tell of. Read by the generator of class records. */
  unlisted?: readonly Sub<keyof C['prototype']>[];
  /** For makers of class families, whose classes the generator doesn't see. */
  record?: () => ClassRecord;
}

export interface BoundFunction extends Fn {
  BoundThis?: object | null;
  BoundTargetFunction?: Fn;
}

interface Meta {
  readonly name: string;
  readonly frames: Readonly<Record<number, string>> | undefined;
  readonly record: (() => ClassRecord) | undefined;
  /** Makes the statics; gone once it ran. */
  makeStatics: (() => void) | null;
}
const metas = new WeakMap<object, Meta>();
const byName = new Map<string, AnyClass>();

/** A function that keeps its object; a function that is already bound keeps the one it has. */
export function bind<T>(receiver: object | null, value: T): T {
  if (typeof value !== 'function' || (value as BoundFunction).BoundThis !== undefined) return value;
  const body = value as unknown as Fn;
  const f = body.bind(receiver) as BoundFunction; // it tells how many arguments it takes, too
  f.BoundThis = receiver;
  f.BoundTargetFunction = body;
  return f as unknown as T;
}

/** Whether two functions are the same method of the same object; other values compare loosely. */
export function equality__F(a: unknown, b: unknown): boolean {
  // biome-ignore lint/suspicious/noDoubleEquals: the language's own equality is loose
  if (typeof a !== 'function' || typeof b !== 'function') return a == b;
  const x = a as BoundFunction;
  const y = b as BoundFunction;
  return (x.BoundTargetFunction ?? x) === (y.BoundTargetFunction ?? y) && x.BoundThis === y.BoundThis;
}

const hidden = (value: unknown): PropertyDescriptor => ({
  value,
  writable: true,
  configurable: true,
  enumerable: false,
});

const ownOfClass = new Set(['constructor', 'length', 'name', 'prototype', 'toString', 'caller', 'arguments']);

/** `own`: what `on` itself answers. */
function bindMethod(on: object, key: string, body: Fn, own: Fn): void {
  Object.defineProperty(on, key, {
    configurable: true,
    get(this: object) {
      return this === on ? own : bind(this, body);
    },
    // a method may be replaced on one object: `clip.onFrame = …`
    set(this: object, value: unknown) {
      Object.defineProperty(this, key, hidden(value));
    },
  });
}

/** Those that `on` has itself, or those of a base, where nothing nearer has their name. */
function bindMethods(on: object, only: readonly string[] | null, from = on): void {
  const isClass = typeof on === 'function';
  for (const key of Object.getOwnPropertyNames(from)) {
    if (ownOfClass.has(key) || key.startsWith('__') || (from !== on && holderOf(on, key) !== from)) continue;
    const { value, enumerable } = Object.getOwnPropertyDescriptor(from, key) as PropertyDescriptor;
    if (typeof value !== 'function' || metas.has(value) || (only && !only.includes(key))) continue;
    if (isClass && enumerable) continue; // a static field: it may hold a class, which has members itself
    bindMethod(on, key, value, isClass ? bind(on, value) : value);
  }
}
function holderOf(o: object, key: string): object {
  return Object.getOwnPropertyDescriptor(o, key) ? o : holderOf(Object.getPrototypeOf(o), key);
}

/** The prototypes of bases that nobody registered, as abstract ones: what they have counts as the class's own. Those of the host stay apart. */
function* unregisteredBases(proto: object): Generator<object> {
  for (let p = Object.getPrototypeOf(proto); p && !metas.has(p.constructor); p = Object.getPrototypeOf(p)) {
    if (Reflect.get(globalThis, p.constructor.name) === p.constructor) return;
    yield p;
  }
}

/** A class that overrides one half of a property keeps the other half of its base. */
function completeAccessors(on: object): void {
  for (const key of Object.getOwnPropertyNames(on)) {
    const own = Object.getOwnPropertyDescriptor(on, key) as PropertyDescriptor;
    if (!own.get === !own.set) continue;
    for (let p = Object.getPrototypeOf(on); p; p = Object.getPrototypeOf(p)) {
      const base = Object.getOwnPropertyDescriptor(p, key);
      if (!base) continue;
      Object.defineProperty(on, key, { ...own, get: own.get ?? base.get, set: own.set ?? base.set });
      break;
    }
  }
}

function isReachable(this: object, name: PropertyKey): boolean {
  return name in this;
}

export function define<C extends AnyClass>(c: C, name: string, options: Options<C> = {}): void {
  if (byName.has(name)) throw new Error(`Two classes are registered as ${name}`);
  const proto = c.prototype;
  const meta: Meta = { name, frames: options.frames, record: options.record, makeStatics: null };
  metas.set(c, meta);
  byName.set(name, c);
  Object.defineProperty(c, '__className', hidden(name));
  if (!Object.getOwnPropertyDescriptor(c, 'toString'))
    Object.defineProperty(
      c,
      'toString',
      hidden(() => `[class ${shortName(name)}]`),
    );
  completeAccessors(proto);
  const only = options.plain ? (options.closures ?? []) : null;
  bindMethods(proto, only);
  for (const base of unregisteredBases(proto)) bindMethods(proto, only, base);
  if (!only) bindMethods(c, null);
  if (proto.hasOwnProperty === Object.prototype.hasOwnProperty)
    Object.defineProperty(proto, 'hasOwnProperty', hidden(isReachable));
  for (const [key, value] of Object.entries(options.defaults ?? {})) Object.defineProperty(proto, key, hidden(value));
  for (const i of options.implements ?? []) mark(proto, i);
  if (options.statics) lazyStatics(c, meta, Object.entries(options.statics) as [string, () => unknown][]);
  install(c, name);
}

const shortName = (name: string): string => name.slice(name.lastIndexOf(':') + 1);

function mark(proto: object, i: Interface<never>): void {
  Object.defineProperty(proto, i.__interfaceName, { configurable: true, get: () => true });
  for (const base of i.__bases) mark(proto, base);
}

function lazyStatics(c: AnyClass, meta: Meta, entries: [string, () => unknown][]): void {
  meta.makeStatics = () => {
    for (const [key, make] of entries) Object.defineProperty(c, key, hidden(make()));
  };
  for (const [key] of entries)
    Object.defineProperty(c, key, {
      configurable: true,
      get() {
        if (!meta.makeStatics) return undefined; // read while it is being made
        touch(c);
        return (c as unknown as Record<string, unknown>)[key];
      },
      set(value: unknown) {
        touch(c);
        Object.defineProperty(c, key, hidden(value));
      },
    });
}

/** Makes the statics of a class and its bases, the most basic first; each once. */
function touch(c: object): void {
  const base = Object.getPrototypeOf(c);
  if (metas.has(base)) touch(base);
  const meta = metas.get(c);
  const make = meta?.makeStatics;
  if (!meta || !make) return;
  meta.makeStatics = null;
  make();
}

/** So the members begin whose presence says that an object is of an interface. */
export const INTERFACE_MARK = 'implements_';
/** What `is` tests for: `export const ITarget = defineInterface<ITarget>('game::ITarget')`. It is found by its name, as classes are. */
export function defineInterface<T>(name: string, ...bases: Interface<never>[]): Interface<T> {
  const i = Object.assign(() => {}, {
    __interfaceName: INTERFACE_MARK + name.replace(/::|\./g, '_'),
    __bases: bases,
    toString: () => `[class ${shortName(name)}]`,
  });
  defineForeign(i as unknown as AnyClass, name);
  return i;
}

/** The package tables that lookup by dotted path reads: `flash.display.Sprite`. Top-level classes stand in `global`. */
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

function install(c: AnyClass, name: string): void {
  const at = name.indexOf('::');
  const table = tableOf(at < 0 ? 'global' : name.slice(0, at));
  const short = name.slice(at < 0 ? 0 : at + 2);
  Object.defineProperty(table, short, {
    configurable: true,
    enumerable: true,
    get() {
      Object.defineProperty(table, short, { value: c, enumerable: true, writable: true, configurable: true });
      touch(c);
      return c;
    },
  });
}

/** Gives a class that the host owns its name and its place in the tables, without changing it. */
export function defineForeign(c: AnyClass, name: string): void {
  metas.set(c, { name, frames: undefined, record: undefined, makeStatics: null });
  byName.set(name, c);
  install(c, name);
}

/** Routines and values of a package: `defineFunctions('flash.utils', { getTimer })`; without a package they are top-level. */
export function defineFunctions(packageName: string, table: Record<string, unknown>): void {
  Object.assign(tableOf(packageName || 'global'), table);
}

export const registered = (name: string): AnyClass | Interface<never> | null => byName.get(name) ?? null;
export const registeredNames = (): IterableIterator<string> => byName.keys();

/** The qualified name of a class, or of an object's class; `undefined` where nobody registered one. */
export function className(o: object): string | undefined {
  let c: unknown = typeof o === 'function' && metas.has(o) ? o : o.constructor;
  while (typeof c === 'function' && !metas.has(c)) c = Object.getPrototypeOf(c);
  return typeof c === 'function' ? metas.get(c)?.name : undefined;
}
/** Whether a class is another one, or extends it. */
export function iscl(c: AnyClass | null | undefined, other: AnyClass): boolean {
  for (let k: object | null = c ?? null; k; k = Object.getPrototypeOf(k)) if (k === other) return true;
  return false;
}
export const isRegistered = (c: object): boolean => metas.has(c);
export const recordOfMaker = (name: string): ClassRecord | null => {
  const c = byName.get(name);
  return (c && metas.get(c)?.record?.()) ?? null;
};

/** Frame scripts of a class and its bases, the most derived first. */
export function* frameScripts(c: object): Generator<[frame: number, method: string]> {
  for (let k: object | null = c; k && metas.has(k); k = Object.getPrototypeOf(k))
    for (const [frame, method] of Object.entries(metas.get(k)?.frames ?? {})) yield [Number(frame), method];
}
