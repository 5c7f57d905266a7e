// What the classes have in common that `surfaceClass` and `eventClass` create from tables.
import { type ClassRecord, className, type MemberRecord, type TraitsRecord } from '../../../kernel/asc';
import { addAccessors, type Fields, type Property, propertiesOf, type Value, type Values } from './values';

export type Constants = Readonly<Record<string, string | number | boolean>>;
/**
 * The properties that a constructor takes as parameters. Each has an object of its own: TypeScript knows the order of a
 * list, but not that of the keys of an object.
 */
export type ParameterList = readonly Values[];

export interface Table<P extends ParameterList, O extends Values, C extends Constants> {
  /** Static constants of the class. */
  constants?: C;
  /** The properties that the constructor takes as parameters, after those of the base class. */
  parameters?: P;
  /** The properties that aren't parameters of the constructor. */
  others?: O;
  /** The order in which reflection lists the properties, if it isn't that of the table. */
  order?: readonly Extract<keyof Members<P, O>, string>[];
  final?: boolean;
}

// Editors find the definition of a member in its row of the table, because these types don't compute any names.
type TypeOf<V> = V extends Value<infer T> ? T : never;
type ReadOnlyKeys<V> = { [K in keyof V]: V[K] extends { access: 'readonly' } ? K : never }[keyof V];
type MembersOf<V, R extends keyof V = ReadOnlyKeys<V>, W extends keyof V = Exclude<keyof V, R>> = {
  -readonly [K in W]: TypeOf<V[K]>;
} & { readonly [K in R]: TypeOf<V[K]> };
type Merged<P> = P extends readonly [infer First, ...infer Others] ? First & Merged<Others> : unknown;
export type Members<P extends ParameterList, O extends Values> = MembersOf<Merged<P>> & MembersOf<O>;
export type Arguments<P extends ParameterList> = { -readonly [I in keyof P]?: TypeOf<P[I][keyof P[I]]> };

/** Sets properties to their initial values. */
export function reset(target: object, properties: readonly Property[]): void {
  for (const { field, initial } of properties) (target as Fields)[field] = initial();
}

const TYPES = { string: 'String', number: 'int', boolean: 'Boolean' } as const;
/** Returns the record of a member with a constant value. */
export const constantRecord = (owner: string, name: string, value: unknown): MemberRecord => {
  return { n: name, b: owner, a: 'readonly', t: TYPES[typeof value as keyof typeof TYPES] ?? '*' };
};

/** For each created class, the parameters of its constructor. */
const parametersOf = new WeakMap<object, readonly Property[]>();

/** Adds the properties of a table to a class. */
export class ClassTable {
  /** The parameters of the base class's constructor. Undefined if that class wasn't created from a table. */
  readonly inherited: readonly Property[] | undefined;
  /** The parameters that the class adds. */
  readonly parameters: readonly Property[];
  readonly others: readonly Property[];
  /** All parameters of the constructor, those of the base class first. */
  readonly taken: readonly Property[];
  constructor(
    private readonly base: object,
    private readonly table: Table<ParameterList, Values, Constants>,
  ) {
    this.inherited = parametersOf.get(base);
    this.parameters = (table.parameters ?? []).flatMap(propertiesOf);
    this.others = propertiesOf(table.others ?? {});
    this.taken = [...(this.inherited ?? []), ...this.parameters];
  }
  addTo(c: { readonly prototype: object }): void {
    const { parameters = [], others, constants } = this.table;
    parametersOf.set(c, this.taken);
    Object.assign(c, constants);
    addAccessors(c.prototype as Fields, Object.assign({}, ...parameters, others));
  }
  /** Sets the properties of a new object. `given`: the arguments of its constructor. */
  initialise(target: object, given: readonly unknown[]): void {
    const first = this.taken.length - this.parameters.length;
    this.parameters.forEach(({ field, initial, convert }, i) => {
      const argument = given[first + i];
      (target as Fields)[field] = argument === undefined ? initial() : convert(argument);
    });
    reset(target, this.others);
  }
  /** Returns the record of the class. `own` and `statics` list its further members. */
  record(name: string, own: TraitsRecord, statics: TraitsRecord = {}): ClassRecord {
    const { constants = {}, order, final } = this.table;
    const all = [...this.parameters, ...this.others];
    if (order) all.sort((a, b) => order.indexOf(a.name) - order.indexOf(b.name));
    const listed = all.filter((v) => !v.name.startsWith('_'));
    const recordOf = ({ name: n, type: t, access }: Property): MemberRecord => {
      return { n, b: name, a: access === 'readonly' ? 'readonly' : 'readwrite', t };
    };
    const fields = all.filter((v) => v.field.startsWith('_'));
    return {
      t: 'class',
      n: name,
      ...(final && { if: 1 }),
      bs: this.base === Object ? ['Object'] : [className(this.base)!, 'Object'],
      fa: {
        tr: {
          ...own,
          v: listed.filter((v) => v.access === 'variable').map(recordOf),
          a: [...listed.filter((v) => v.access !== 'variable').map(recordOf), ...(own.a ?? [])],
        },
        pr: { v: fields.map(({ field, type }) => ({ n: field, b: name, a: 'readwrite', t: type })) },
      },
      tr: { ...statics, v: Object.entries(constants).map(([n, value]) => constantRecord(name, n, value)) },
    };
  }
}
