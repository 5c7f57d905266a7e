// Describes the properties of classes that are created from tables: their names, their types, and how assigned values
// are converted.
import { as, toNumber } from '../../../kernel/asc';
import { type Named, strictNamed } from '../../../kernel/named';

/**
 * How a property can be used. "variable" is a plain field without conversion. The others are accessors, whose value is
 * stored in a field with a leading underscore.
 */
type Access = 'readwrite' | 'readonly' | 'variable';
export interface Value<N extends string = string, T = unknown, A extends Access = Access> {
  readonly name: N;
  /** The name of the declared type, which reflection returns: "int", "String" or the name of a class. */
  readonly type: string;
  readonly convert: (value: unknown) => T;
  readonly initial: () => T;
  readonly access: A;
}
export type Values = readonly Value[];

/**
 * Returns a function that takes the name and initial value of a property, and returns its description (`Value`).
 * `type`: the name of the property's type. `convert`: converts assigned values to that type.
 */
export const value =
  <T>(type: string, convert: (value: unknown) => T) =>
  <N extends string>(name: N, initial: T): Value<N, T, 'readwrite'> => {
    return { name, type, convert, initial: () => initial, access: 'readwrite' };
  };
export const number = value('Number', toNumber);
export const integer = value('int', (v) => toNumber(v) | 0);
export const unsigned = value('uint', (v) => toNumber(v) >>> 0);
const boolean = value('Boolean', Boolean);
export const flag = <N extends string>(name: N, initial = false) => boolean(name, initial);
/** A text property. It can be null only if its initial value is null. */
export const text = <N extends string, T extends string | null>(name: N, initial: T) =>
  value('String', (v) => as(v, String) as string | T)(name, initial);

export const object = <N extends string, T>(name: N, type: Named<T>, initial: () => T | null = () => null) => {
  return { ...value(type.name, (v) => strictNamed(v, type))(name, null), initial };
};

export const readOnly = <N extends string, T>(v: Value<N, T>): Value<N, T, 'readonly'> => ({
  ...v,
  access: 'readonly',
});
export const variable = <N extends string, T>(v: Value<N, T>): Value<N, T, 'variable'> => ({
  ...v,
  access: 'variable',
});

export type TypeOf<V> = V extends Value<string, infer T> ? T : never;
export type Members<V extends Value> = {
  -readonly [X in Exclude<V, { access: 'readonly' }> as X['name']]: TypeOf<X>;
} & {
  readonly [X in Extract<V, { access: 'readonly' }> as X['name']]: TypeOf<X>;
} & {
  [X in Exclude<V, { access: 'variable' }> as `_${X['name']}`]: TypeOf<X>;
};
/** The constructor parameters for a list of properties. */
export type Arguments<V extends Values> = { -readonly [I in keyof V]?: TypeOf<V[I]> };

export type Fields = Record<string, unknown>;
export const fieldOf = (v: Value): string => (v.access === 'variable' ? v.name : `_${v.name}`);

/** Defines the accessor of a property. `changed` is called on the object after its value has changed. */
export function addAccessor<T extends object>(on: T, v: Value, changed?: (this: T) => void): void {
  const field = fieldOf(v);
  Object.defineProperty(on, v.name, {
    configurable: true,
    get(this: Fields) {
      return this[field];
    },
    ...(v.access === 'readwrite' && {
      set(this: T & Fields, x: unknown) {
        const before = this[field];
        (this as Fields)[field] = v.convert(x);
        if (changed && this[field] !== before) changed.call(this);
      },
    }),
  });
}
