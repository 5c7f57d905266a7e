// Creates classes without logic of their own: constants, records of values, and API members that a browser can't
// support.
import { define, type Interface, type TraitsRecord } from '../../../kernel/asc';
import {
  type Arguments,
  ClassTable,
  type Constants,
  constantRecord,
  type Members,
  type ParameterList,
  type Table,
} from './ClassTable';
import type { Values } from './values';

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
interface Surface<B extends Maker, P extends ParameterList, O extends Values, C extends Constants>
  extends Table<P, O, C>,
    Unbacked {
  base?: B;
  /** The last parameters of the constructor. They are converted but not stored. */
  dropped?: Conversions;
  statics?: Unbacked;
  implements?: readonly Interface<never>[];
}
type Taken<B> = B extends new (...values: infer A) => object ? A : [];
type Made<B extends Maker, P extends ParameterList, O extends Values, C, I = InstanceType<B> & Members<P, O>> = {
  new (...values: [...Partial<Taken<B>>, ...Arguments<P>]): I;
  readonly prototype: I;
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
  const P extends ParameterList = [],
  O extends Values = Record<never, never>,
  const C extends Constants = Record<never, never>,
>(name: string, surface: Surface<B, P, O, C>): Made<B, P, O, C> {
  const { base = Object as unknown as B, dropped = [] } = surface;
  const table = new ClassTable(base, surface);
  const { inherited, parameters, taken } = table;
  /**
   * Returns the arguments for the constructor of the base class, which come first. Their number is only known if that
   * class was created from a table, too. Any other base class gets no arguments if this class has parameters of its
   * own, else all.
   */
  const baseArguments = (given: unknown[]): unknown[] =>
    inherited || parameters.length || dropped.length ? given.slice(0, inherited?.length ?? 0) : given;
  const c = class extends (base as unknown as new (...values: unknown[]) => object) {
    constructor(...given: unknown[]) {
      super(...baseArguments(given));
      dropped.forEach((convert, i) => void convert(given[taken.length + i]));
      table.initialise(this, given);
    }
  };
  Object.defineProperty(c, 'name', { value: name.slice(name.lastIndexOf(':') + 1) });
  table.addTo(c);
  addUnbacked(c.prototype, surface);
  addUnbacked(c, surface.statics ?? {});
  define(c, name, {
    implements: surface.implements as readonly Interface<object>[] | undefined,
    record: () => {
      const own = { c: taken.map((v) => ({ t: v.type })), ...traitsOf(name, surface) };
      return table.record(name, own, traitsOf(name, surface.statics ?? {}));
    },
  });
  return c as never;
}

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

const traitsOf = (owner: string, { fixed = {}, idle = {}, absent = [], failing = [] }: Unbacked): TraitsRecord => ({
  a: [
    ...Object.entries(fixed).map(([name, value]) => constantRecord(owner, name, value)),
    ...absent.map((n) => ({ n, b: owner, a: 'readwrite' as const, t: '*' })),
  ],
  m: [...Object.keys(idle), ...failing].map((n) => ({ n, b: owner, r: '*' })),
});
