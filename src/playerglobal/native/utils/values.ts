// Kinds of values that classes made by table keep: how each is converted, and how class records name it.
import { as, toNumber } from '../../../kernel/asc';
import { type Named, strictNamed } from '../../../kernel/named';

/** `variable`: a plain field, written as it comes. The others stand behind an accessor, in a field with an underscore. */
type Access = 'readwrite' | 'readonly' | 'variable';
export interface Value<N extends string = string, T = unknown, A extends Access = Access> {
  readonly name: N;
  /** As class records name it. */
  readonly type: string;
  readonly convert: (value: unknown) => T;
  readonly initial: () => T;
  readonly access: A;
}
export type Values = readonly Value[];

/** A kind of value: how class records name it, and how it is converted. */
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
/** Its initial value tells whether it may be null. */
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
/** What a constructor takes. */
export type Arguments<V extends Values> = { -readonly [I in keyof V]?: TypeOf<V[I]> };

export type Fields = Record<string, unknown>;
export const fieldOf = (v: Value): string => (v.access === 'variable' ? v.name : `_${v.name}`);

/** The property that a value stands behind. `changed` is called on an object whose value became another one. */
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
