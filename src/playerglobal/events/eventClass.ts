// Creates event classes from lists of their fields.

import { type ClassRecord, className, define, type MemberRecord, type ParameterRecord } from '../../kernel/asc';
import { ObjectPool } from '../native/utils/ObjectPool';
import { type Arguments, addAccessor, type Fields, fieldOf, type Members, type Values } from '../native/utils/values';
import type { Event } from './Event';

export interface EventClass<E extends Event, A extends readonly unknown[]> {
  new (type: string, bubbles?: boolean, cancelable?: boolean, ...values: A): E;
  readonly prototype: E;
}
/** The TypeScript type of a created class. If `type` has a default value, the constructor needs no arguments. */
type Made<E extends Event, A extends readonly unknown[], C, T> = EventClass<E, A> &
  C & { readonly __pool: ObjectPool<E> } & (T extends string ? new () => E : unknown);

interface Entry<V extends Values, O extends Values, C, T> {
  /** Static constants of the class, mostly event types. */
  constants?: C;
  /** Describes the fields that the constructor takes as parameters, after those of the base class. */
  values?: V;
  /** Describes the fields that aren't parameters of the constructor. */
  others?: O;
  /** The names of those fields in `others` that `clone` copies. */
  copies?: readonly O[number]['name'][];
  /** True if `clone` returns an event of the base class. */
  isClonedAsBase?: boolean;
  /** The order in which reflection lists the fields, if it isn't that of the parameters. */
  order?: readonly string[];
  /** The names of the fields that `toString` prints. Undefined: those of the base class. */
  prints?: readonly string[];
  // default values of the constructor's parameters `type`, `bubbles` and `cancelable`
  type?: T;
  bubbles?: boolean;
  cancelable?: boolean;
  /** True if reflection must describe all parameters of the constructor as required. */
  needsAll?: boolean;
  final?: boolean;
}

/** The fields that `toString` prints first for most events. */
export const HEAD = ['type', 'bubbles', 'cancelable'] as const;
export const HEAD_AND_PHASE = [...HEAD, 'eventPhase'] as const;

/** For each created class, the additional parameters of its constructor, after `type`, `bubbles` and `cancelable`. */
const argumentsOf = new WeakMap<object, Values>();

export function eventClass<
  E extends Event,
  A extends readonly unknown[],
  const V extends Values = [],
  const O extends Values = [],
  const C extends Readonly<Record<string, string | number>> = Record<never, never>,
  T extends string | undefined = undefined,
>(
  name: string,
  base: EventClass<E, A>,
  entry: Entry<V, O, C, T>,
): Made<E & Members<V[number] | O[number]>, [...A, ...Arguments<V>], C, T> {
  const {
    values = [],
    others = [],
    copies = [],
    prints,
    bubbles: doesBubble = false,
    cancelable: isCancelable = false,
  } = entry;
  const shortName = name.slice(name.indexOf('::') + 2);
  const inherited = argumentsOf.get(base) ?? [];
  const taken = [...inherited, ...values];

  const c = class extends (base as unknown as EventClass<Event, unknown[]>) {
    constructor(type = entry.type as string, bubbles = doesBubble, cancelable = isCancelable, ...given: unknown[]) {
      super(type, bubbles, cancelable, ...given.slice(0, inherited.length));
      const self = this as unknown as Fields;
      values.forEach((v, i) => {
        const argument = given[inherited.length + i];
        self[fieldOf(v)] = argument === undefined ? v.initial() : v.convert(argument);
      });
      for (const v of others) self[fieldOf(v)] = v.initial();
    }
    override clone(): Event {
      if (entry.isClonedAsBase) return super.clone();
      const self = this as unknown as Fields;
      const copy = new c(this.type, this.bubbles, this.cancelable, ...taken.map((v) => self[fieldOf(v)]));
      for (const key of copies) (copy as unknown as Fields)[key] = self[key];
      return copy;
    }
    override toString(): string {
      return prints ? this.formatToString(shortName, ...prints) : super.toString();
    }
    override __init(type: string, bubbles = doesBubble, cancelable = isCancelable): this {
      super.__init(type, bubbles, cancelable);
      for (const v of values) (this as unknown as Fields)[fieldOf(v)] = v.initial();
      return this;
    }
    override __clean(): void {
      super.__clean();
      for (const v of others) (this as unknown as Fields)[fieldOf(v)] = v.initial();
    }
  };
  argumentsOf.set(c, taken);
  Object.defineProperty(c, 'name', { value: shortName });
  const __pool = new ObjectPool(
    () => new c(''),
    (e) => e.__clean(),
  );
  Object.assign(c, { __pool }, entry.constants);
  for (const v of [...values, ...others]) if (v.access !== 'variable') addAccessor(c.prototype, v);
  define(c, name, { final: entry.final ?? false, record: () => recordOf(name, base, entry, taken) });
  return c as never;
}

function recordOf(
  name: string,
  base: object,
  entry: Entry<Values, Values, object, unknown>,
  taken: Values,
): ClassRecord {
  const all = [...(entry.values ?? []), ...(entry.others ?? [])];
  const { order } = entry;
  if (order) all.sort((a, b) => order.indexOf(a.name) - order.indexOf(b.name));
  const own = all.filter((v) => !v.name.startsWith('_'));
  const fields = all.filter((v) => fieldOf(v).startsWith('_'));
  const member = (n: string, t: string, isReadOnly: boolean): MemberRecord => {
    return { n, b: name, a: isReadOnly ? 'readonly' : 'readwrite', t };
  };
  const members = (list: Values) => list.map((v) => member(v.name, v.type, v.access === 'readonly'));
  const constants = Object.entries(entry.constants ?? {});
  const parameter = (t: string, isOptional: boolean): ParameterRecord => (isOptional ? { t, o: 1 } : { t });
  const others = ['Boolean', 'Boolean', ...taken.map((v) => v.type)];
  return {
    t: 'class',
    n: name,
    ...(entry.final ? { if: 1 } : {}),
    bs: [className(base) as string, 'Object'],
    fa: {
      tr: {
        c: [parameter('String', entry.type !== undefined), ...others.map((t) => parameter(t, !entry.needsAll))],
        v: members(own.filter((v) => v.access === 'variable')),
        a: members(own.filter((v) => v.access !== 'variable')),
        m: [
          ...(entry.isClonedAsBase ? [] : [{ n: 'clone', b: name, r: 'flash.events::Event' }]),
          ...(entry.prints ? [{ n: 'toString', b: name, r: 'String' }] : []),
        ],
      },
      pr: { v: fields.map((v) => member(fieldOf(v), v.type, false)) },
    },
    tr: { v: constants.map(([n, v]) => member(n, typeof v === 'string' ? 'String' : 'int', true)) },
  };
}
