// Creates event classes from tables of their fields.
import { define, type ParameterRecord } from '../../kernel/asc';
import {
  type Arguments,
  ClassTable,
  type Constants,
  type Members,
  type ParameterList,
  reset,
  type Table,
} from '../native/utils/ClassTable';
import { ObjectPool } from '../native/utils/ObjectPool';
import type { Fields, Values } from '../native/utils/values';
import type { Event } from './Event';

export interface EventClass<E extends Event, A extends readonly unknown[]> {
  new (type: string, bubbles?: boolean, cancelable?: boolean, ...values: A): E;
  readonly prototype: E;
}
/** The TypeScript type of a created class. If `type` has a default value, the constructor needs no arguments. */
type Made<E extends Event, A extends readonly unknown[], C, T> = EventClass<E, A> &
  C & { readonly __pool: ObjectPool<E> } & (T extends string ? new () => E : unknown);

interface Entry<E, P extends ParameterList, O extends Values, C extends Constants, T> extends Table<P, O, C> {
  /** True if `clone` copies `others`, too. */
  copiesOthers?: boolean;
  /** True if `clone` returns an event of the base class. */
  isClonedAsBase?: boolean;
  /** The names of the fields of `Event` that `toString` prints first. Undefined: `toString` is that of the base class. */
  head?: readonly string[];
  /** The names of the fields that `toString` prints after `head`, if these aren't the parameters of the constructor. */
  prints?: readonly Extract<keyof (E & Members<P, O>), string>[];
  // default values of the constructor's parameters `type`, `bubbles` and `cancelable`
  type?: T;
  bubbles?: boolean;
  cancelable?: boolean;
  /** True if reflection must describe all parameters of the constructor as required. */
  needsAll?: boolean;
}

/** The fields that `toString` prints first for most events. */
export const HEAD = ['type', 'bubbles', 'cancelable'] as const;
export const HEAD_AND_PHASE = [...HEAD, 'eventPhase'] as const;

export function eventClass<
  E extends Event,
  A extends readonly unknown[],
  const P extends ParameterList = [],
  O extends Values = Record<never, never>,
  const C extends Constants = Record<never, never>,
  T extends string | undefined = undefined,
>(
  name: string,
  base: EventClass<E, A>,
  entry: Entry<E, P, O, C, T>,
): Made<E & Members<P, O>, [...A, ...Arguments<P>], C, T> {
  const { bubbles: doesBubble = false, cancelable: isCancelable = false } = entry;
  const shortName = name.slice(name.indexOf('::') + 2);
  const table = new ClassTable(base, entry);
  const { inherited = [], taken } = table;
  const printed = [...(entry.head ?? []), ...(entry.prints ?? taken.map((v) => v.name))];

  const c = class extends (base as unknown as EventClass<Event, unknown[]>) {
    constructor(type = entry.type as string, bubbles = doesBubble, cancelable = isCancelable, ...given: unknown[]) {
      super(type, bubbles, cancelable, ...given.slice(0, inherited.length));
      table.initialise(this, given);
    }
    override clone(): Event {
      if (entry.isClonedAsBase) return super.clone();
      const self = this as unknown as Fields;
      const copy = new c(this.type, this.bubbles, this.cancelable, ...taken.map((v) => self[v.field]));
      if (entry.copiesOthers) for (const v of table.others) (copy as unknown as Fields)[v.field] = self[v.field];
      return copy;
    }
    override toString(): string {
      return entry.head ? this.formatToString(shortName, ...printed) : super.toString();
    }
    override __init(type: string, bubbles = doesBubble, cancelable = isCancelable): this {
      super.__init(type, bubbles, cancelable);
      reset(this, table.parameters);
      return this;
    }
    override __clean(): void {
      super.__clean();
      reset(this, table.others);
    }
  };
  Object.defineProperty(c, 'name', { value: shortName });
  const __pool = new ObjectPool(
    () => new c(''),
    (e) => e.__clean(),
  );
  Object.assign(c, { __pool });
  table.addTo(c);
  const parameter = (t: string, isOptional: boolean): ParameterRecord => (isOptional ? { t, o: 1 } : { t });
  const optional = ['Boolean', 'Boolean', ...taken.map((v) => v.type)];
  const members = {
    c: [parameter('String', entry.type !== undefined), ...optional.map((t) => parameter(t, !entry.needsAll))],
    m: [
      ...(entry.isClonedAsBase ? [] : [{ n: 'clone', b: name, r: 'flash.events::Event' }]),
      ...(entry.head ? [{ n: 'toString', b: name, r: 'String' }] : []),
    ],
  };
  define(c, name, { record: () => table.record(name, members) });
  return c as never;
}
