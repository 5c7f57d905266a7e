// Makers for what is mostly surface: classes of constants, records of values, and members that this host has nothing to put behind.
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
/** What a method does with each argument: `text('').convert`, `Boolean`, `(v) => strict(v, Point)`. */
type Conversions = readonly ((value: unknown) => unknown)[];

/** Members that nothing stands behind, in the three forms in which they answer. Each can be given a body later, also on one object. */
export interface Unbacked {
  /** Properties that always read the same, and drop what is written. */
  fixed?: Readonly<Record<string, unknown>>;
  /** Methods that convert their arguments, do nothing, and return nothing, or what the pair names. */
  idle?: Readonly<Record<string, Conversions | readonly [Conversions, answer: unknown]>>;
  /** Properties that read as no value, and drop what is written. */
  absent?: readonly string[];
  /** Methods that fail as soon as they are read. */
  failing?: readonly string[];
}
interface Surface<B extends Maker, V extends Values, C extends Constants, O extends Values> extends Unbacked {
  base?: B;
  constants?: C;
  /** What the constructor takes after what the base takes, kept behind properties. */
  values?: V;
  /** What it doesn't take, kept likewise. */
  others?: O;
  /** What it takes behind all those, and keeps nothing of. */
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

/** A class that holds constants alone: `export const Endian = constants('flash.utils::Endian', { BIG_ENDIAN: 'bigEndian' })`. */
export const constants = <const C extends Constants>(name: string, values: C): Readonly<C> =>
  surfaceClass(name, { constants: values, final: true });

/** A class without a body of its own. One with some logic is written as any other and calls `addUnbacked` for the rest. */
export function surfaceClass<
  B extends Maker = new () => object,
  const V extends Values = [],
  const C extends Constants = Record<never, never>,
  const O extends Values = [],
>(name: string, surface: Surface<B, V, C, O>): Made<B, V, C, O> {
  const { base = Object as unknown as B, values = [], others = [], dropped = [] } = surface;
  const known = takenBy.get(base);
  const inherited = known ?? [];
  const taken = [...inherited, ...values];
  /** A base written by hand gets them all, unless some are for this class. */
  const baseTakes = (given: unknown[]): unknown[] =>
    known || values.length || dropped.length ? given.slice(0, inherited.length) : given;
  const c = class extends (base as unknown as new (...values: unknown[]) => object) {
    constructor(...given: unknown[]) {
      super(...baseTakes(given));
      dropped.forEach((convert, i) => void convert(given[taken.length + i]));
      values.forEach((v, i) => {
        const argument = given[inherited.length + i];
        (this as Fields)[fieldOf(v)] = argument === undefined ? v.initial() : v.convert(argument);
      });
      for (const v of others) (this as Fields)[fieldOf(v)] = v.initial();
    }
  };
  takenBy.set(c, taken);
  Object.defineProperty(c, 'name', { value: name.slice(name.lastIndexOf(':') + 1) });
  Object.assign(c, surface.constants);
  for (const v of [...values, ...others]) if (v.access !== 'variable') addAccessor(c.prototype, v);
  addUnbacked(c.prototype, surface);
  addUnbacked(c, surface.statics ?? {});
  define(c, name, {
    implements: surface.implements as readonly Interface<object>[] | undefined,
    record: () => recordOf(name, base, surface, taken),
  });
  return c as never;
}
const takenBy = new WeakMap<object, readonly Value[]>();

/** Adds them to a class or, by its prototype, to its instances. */
export function addUnbacked(on: object, { fixed = {}, idle = {}, absent = [], failing = [] }: Unbacked): void {
  const property = (key: string, get: () => unknown): void =>
    void Object.defineProperty(on, key, { configurable: true, get, set: () => {} });
  for (const [key, value] of Object.entries(fixed)) property(key, () => value);
  for (const key of absent) property(key, () => undefined);
  for (const [key, method] of Object.entries(idle)) {
    const [conversions, answer] = hasAnswer(method) ? method : [method];
    const value = (...given: unknown[]): unknown => {
      conversions.forEach((convert, i) => {
        if (i < given.length) convert(given[i]);
      });
      return answer;
    };
    Object.defineProperty(on, key, { configurable: true, writable: true, value });
  }
  for (const key of failing)
    Object.defineProperty(on, key, {
      configurable: true,
      get: () => {
        throw new TypeError(`Nothing stands behind ${key}`);
      },
      set(this: object, value: unknown) {
        Object.defineProperty(this, key, { configurable: true, writable: true, value });
      },
    });
}
const hasAnswer = (
  method: Conversions | readonly [Conversions, answer: unknown],
): method is readonly [Conversions, unknown] => Array.isArray(method[0]);

const TYPES = { string: 'String', number: 'int', boolean: 'Boolean' } as const;
const typeOf = (value: unknown): string => TYPES[typeof value as keyof typeof TYPES] ?? '*';

function recordOf(
  name: string,
  base: Maker,
  surface: Surface<Maker, Values, Constants, Values>,
  taken: readonly Value[],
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
        c: taken.map((v) => ({ t: v.type })),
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
