// Describes the properties of classes that are created from tables: their types, and how assigned values are converted.
import { as, toNumber } from '../../../kernel/asc';
import { type Named, strictNamed } from '../../../kernel/named';

/**
 * How a property can be used. "variable" is a plain field without conversion. The others are accessors, whose value is
 * stored in a field with a leading underscore.
 */
type Access = 'readwrite' | 'readonly' | 'variable';
export interface Value<T = unknown, A extends Access = Access> {
  /** The name of the declared type, which reflection returns: "int", "String" or the name of a class. */
  readonly type: string;
  readonly convert: (value: unknown) => T;
  readonly initial: () => T;
  readonly access: A;
}
/** Properties by their names. */
export type Values = Readonly<Record<string, Value>>;

/**
 * Returns a function that takes the initial value of a property, and returns its description (`Value`). `type`: the
 * name of the property's type. `convert`: converts assigned values to that type.
 */
export const value =
  <T>(type: string, convert: (value: unknown) => T) =>
  (initial: T): Value<T, 'readwrite'> => {
    return { type, convert, initial: () => initial, access: 'readwrite' };
  };
export const number = value('Number', toNumber);
export const integer = value('int', (v) => toNumber(v) | 0);
export const unsigned = value('uint', (v) => toNumber(v) >>> 0);
const boolean = value('Boolean', Boolean);
export const flag = (initial = false) => boolean(initial);
/** A text property. It can be null only if its initial value is null. */
export const text = <T extends string | null>(initial: T) =>
  value('String', (v) => as(v, String) as string | T)(initial);

export const object = <T>(type: Named<T>, initial: () => T | null = () => null) => {
  return { ...value(type.name, (v) => strictNamed(v, type))(null), initial };
};

export const readOnly = <T>(v: Value<T>): Value<T, 'readonly'> => ({ ...v, access: 'readonly' });
export const variable = <T>(v: Value<T>): Value<T, 'variable'> => ({ ...v, access: 'variable' });

export type Fields = Record<string, unknown>;
export interface Property extends Value {
  readonly name: string;
  /** The name of the field that holds the value. */
  readonly field: string;
}
export const propertiesOf = (values: Values): Property[] =>
  Object.entries(values).map(([name, v]) => ({ ...v, name, field: v.access === 'variable' ? name : `_${name}` }));

/** Defines the accessors of properties. */
export function addAccessors<T, K extends keyof T>(on: T, values: { readonly [P in K]: Value }): void {
  for (const { name, field, access, convert } of propertiesOf(values)) {
    if (access === 'variable') continue;
    Object.defineProperty(on, name, {
      configurable: true,
      get(this: Fields) {
        return this[field];
      },
      ...(access === 'readwrite' && {
        set(this: Fields, x: unknown) {
          this[field] = convert(x);
        },
      }),
    });
  }
}
