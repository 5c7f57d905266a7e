// Creates classes without logic of their own: constants, records of values, and API members that a browser can't
// support.
import {
  type ClassRecord,
  className,
  define,
  type Interface,
  type MemberRecord,
  type TraitsRecord,
} from '../../../kernel/asc';
import { type Arguments, addAccessor, type Fields, fieldOf, type Members, type Value, type Values } from './values';

type Constants = Readonly<Record<string, string | number | boolean>>;
type Maker = new (...values: never[]) => object;
/**
 * One converter for each argument of a method, for example `text('').convert`, `Boolean` or `(v) => strict(v, Point)`.
 */
type Conversions = readonly ((value: unknown) => unknown)[];

/**
 * API members that a browser can't support. All can be redefined: tests replace them by working ones to run the code
 * that uses them.
 */
export interface Unbacked {
  /** Properties with a constant value. Writes are ignored. */
  fixed?: Readonly<Record<string, unknown>>;
  /**
   * Methods without effect. They only convert their arguments to the declared types, which can throw an error. They
   * return undefined, or the second element of the pair.
   */
  idle?: Readonly<Record<string, Conversions | readonly [Conversions, result: unknown]>>;
  /** Properties whose value is always undefined. Writes are ignored. */
  absent?: readonly string[];
  /** Methods that can't be used. Reading the property already throws an error. */
  failing?: readonly string[];
}
interface Surface<B extends Maker, V extends Values, C extends Constants, O extends Values> extends Unbacked {
  base?: B;
  constants?: C;
  /** Properties that the constructor sets. Their parameters follow those of the base class. */
  values?: V;
  /** Properties that the constructor doesn't take as parameters. */
  others?: O;
  /** The last parameters of the constructor. They are converted but not stored. */
  dropped?: Conversions;
  statics?: Unbacked;
  implements?: readonly Interface<never>[];
  final?: boolean;
}
type Taken<B> = B extends new (...values: infer A) => object ? A : [];
type Made<B extends Maker, V extends Values, C, O extends Values> = {
  new (...values: [...Partial<Taken<B>>, ...Arguments<V>]): InstanceType<B> & Members<V[number] | O[number]>;
  readonly prototype: InstanceType<B> & Members<V[number] | O[number]>;
} & Readonly<C>;

/**
 * Creates a class that holds only constants, for example:
 * `export const Endian = constants('flash.utils::Endian', { BIG_ENDIAN: 'bigEndian' })`
 */
export const constants = <const C extends Constants>(name: string, values: C): Readonly<C> =>
  surfaceClass(name, { constants: values, final: true });

/**
 * Creates a class without logic of its own. Classes with some logic are written by hand and call `addUnbacked` for the
 * rest.
 */
export function surfaceClass<
  B extends Maker = new () => object,
  const V extends Values = [],
  const C extends Constants = Record<never, never>,
  const O extends Values = [],
>(name: string, surface: Surface<B, V, C, O>): Made<B, V, C, O> {
  const { base = Object as unknown as B, values = [], others = [], dropped = [] } = surface;
  const known = parametersOf.get(base);
  const inherited = known ?? [];
  const parameters = [...inherited, ...values];
  /**
   * Returns the arguments for the constructor of the base class, which come first. Their number is only known if
   * `surfaceClass` has created the base class. Any other base class gets no arguments if this class has parameters of
   * its own, else all.
   */
  const baseArguments = (given: unknown[]): unknown[] =>
    known || values.length || dropped.length ? given.slice(0, inherited.length) : given;
  const c = class extends (base as unknown as new (...values: unknown[]) => object) {
    constructor(...given: unknown[]) {
      super(...baseArguments(given));
      dropped.forEach((convert, i) => void convert(given[parameters.length + i]));
      values.forEach((v, i) => {
        const argument = given[inherited.length + i];
        (this as Fields)[fieldOf(v)] = argument === undefined ? v.initial() : v.convert(argument);
      });
      for (const v of others) (this as Fields)[fieldOf(v)] = v.initial();
    }
  };
  parametersOf.set(c, parameters);
  Object.defineProperty(c, 'name', { value: name.slice(name.lastIndexOf(':') + 1) });
  Object.assign(c, surface.constants);
  for (const v of [...values, ...others]) if (v.access !== 'variable') addAccessor(c.prototype, v);
  addUnbacked(c.prototype, surface);
  addUnbacked(c, surface.statics ?? {});
  define(c, name, {
    implements: surface.implements as readonly Interface<object>[] | undefined,
    record: () => recordOf(name, base, surface, parameters),
  });
  return c as never;
}
const parametersOf = new WeakMap<object, readonly Value[]>();

/** Adds members that a browser can't support to a class or, if `on` is its prototype, to its instances. */
export function addUnbacked(on: object, { fixed = {}, idle = {}, absent = [], failing = [] }: Unbacked): void {
  const property = (key: string, get: () => unknown): void =>
    void Object.defineProperty(on, key, { configurable: true, get, set: () => {} });
  for (const [key, value] of Object.entries(fixed)) property(key, () => value);
  for (const key of absent) property(key, () => undefined);
  for (const [key, method] of Object.entries(idle)) {
    const [conversions, result] = hasResult(method) ? method : [method];
    const value = (...given: unknown[]): unknown => {
      conversions.forEach((convert, i) => {
        if (i < given.length) convert(given[i]);
      });
      return result;
    };
    Object.defineProperty(on, key, { configurable: true, writable: true, value });
  }
  for (const key of failing)
    Object.defineProperty(on, key, {
      configurable: true,
      get: () => {
        throw new TypeError(`${key} is not supported here`);
      },
      set(this: object, value: unknown) {
        Object.defineProperty(this, key, { configurable: true, writable: true, value });
      },
    });
}
const hasResult = (
  method: Conversions | readonly [Conversions, result: unknown],
): method is readonly [Conversions, unknown] => Array.isArray(method[0]);

const TYPES = { string: 'String', number: 'int', boolean: 'Boolean' } as const;
const typeOf = (value: unknown): string => TYPES[typeof value as keyof typeof TYPES] ?? '*';

function recordOf(
  name: string,
  base: Maker,
  surface: Surface<Maker, Values, Constants, Values>,
  parameters: readonly Value[],
): ClassRecord {
  const member = (n: string, t: string, a: 'readonly' | 'readwrite'): MemberRecord => ({ n, b: name, a, t });
  const traits = ({ fixed = {}, idle = {}, absent = [], failing = [] }: Unbacked): TraitsRecord => ({
    a: [
      ...Object.entries(fixed).map(([n, value]) => member(n, typeOf(value), 'readonly')),
      ...absent.map((n) => member(n, '*', 'readwrite')),
    ],
    m: [...Object.keys(idle), ...failing].map((n) => ({ n, b: name, r: '*' })),
  });
  const own = [...(surface.values ?? []), ...(surface.others ?? [])];
  const instance = traits(surface);
  const isReadOnly = (v: Value) => (v.access === 'readonly' ? 'readonly' : 'readwrite');
  return {
    t: 'class',
    n: name,
    ...(surface.final ? { if: 1 } : {}),
    bs: base === (Object as unknown as Maker) ? ['Object'] : [className(base) as string, 'Object'],
    fa: {
      tr: {
        ...instance,
        c: parameters.map((v) => ({ t: v.type })),
        v: own.filter((v) => v.access === 'variable').map((v) => member(v.name, v.type, 'readwrite')),
        a: [
          ...own.filter((v) => v.access !== 'variable').map((v) => member(v.name, v.type, isReadOnly(v))),
          ...(instance.a ?? []),
        ],
      },
      pr: { v: own.filter((v) => v.access !== 'variable').map((v) => member(fieldOf(v), v.type, 'readwrite')) },
    },
    tr: {
      ...traits(surface.statics ?? {}),
      v: Object.entries(surface.constants ?? {}).map(([n, value]) => member(n, typeOf(value), 'readonly')),
    },
  };
}
