import { ASError, define, defineInterface, registered, type uint } from '../../../../../../kernel/asc';
import type { BitmapFilter } from '../../../../../filters/BitmapFilter';
import { type Field, RGBA } from '../../layout';
import type { SWFData } from '../../SWFData';
import { ColorUtils } from '../../utils/ColorUtils';
import { checkLimit, copyFields } from '../records';

/** A filter that a film applies to a placed object. */
export interface IFilter {
  readonly id: uint;
  /**
   * The filter of the class library. Created on first access, then shared by all objects that the film places with this
   * filter, so it must not be changed. null if the filter's class isn't loaded.
   */
  readonly filter: BitmapFilter | null;
  /** The class name of `filter`, such as "BlurFilter". */
  readonly filterName: string;
  /** Returns the arguments with which the constructor of `filter` is called. */
  getArguments(): readonly unknown[];
  parse(data: SWFData): void;
  publish(data: SWFData): void;
  clone(): IFilter;
  toString(indent?: uint): string;
}
export const IFilter = defineInterface<IFilter>('flash.__native.format.swf.data.filters::IFilter');

type FilterClass = new (...settings: readonly unknown[]) => BitmapFilter;
/**
 * A field with several values. `count` is their number or the name of the field that holds it. If `times` is set, it
 * names a second field, and the number of values is the product of both.
 */
type List = readonly [item: Field<number>, count: number | string, times?: string];
export interface FilterFormat {
  /** The name of the filter's class in the class library, such as "BlurFilter". */
  readonly filterName: string;
  /** Returns the arguments with which the constructor of the filter's class is called. */
  readonly getArguments: (record: never) => readonly unknown[];
  /** The types of the fields by name, in the order in which the film stores them. */
  readonly fields: Readonly<Record<string, Field<number> | List>>;
  /**
   * The fields that share the last byte of the record, each with its bit mask. `passes` is a number, the others are
   * booleans. If there are none, the record has no such byte.
   */
  readonly flags: Readonly<Record<string, uint>>;
}
type Fields = Record<string, number | number[] | boolean>;

const isList = (kind: Field<number> | List): kind is List => Array.isArray(kind);
const lowestBit = (bits: uint): uint => bits & -bits;
const countOf = (record: Fields, [, count, times]: List): number =>
  (typeof count === 'number' ? count : Number(record[count])) * (times ? Number(record[times]) : 1);

/** A filter as stored in a film. The subclasses differ only in their `__format`. */
export class Filter implements IFilter {
  declare readonly __format: FilterFormat | null;
  private made: BitmapFilter | null = null;
  constructor(readonly id: uint = 0) {
    if (!this.__format) return;
    const record = this.record();
    for (const [name, kind] of Object.entries(this.__format.fields)) record[name] = isList(kind) ? [] : 0;
    for (const name of Object.keys(this.__format.flags)) record[name] = name === 'passes' ? 0 : false;
  }
  get filter(): BitmapFilter | null {
    if (!this.made) {
      const type = registered(`flash.filters::${this.filterName}`) as FilterClass | null;
      this.made = type && new type(...this.getArguments()).__setFixedHash();
    }
    return this.made;
  }
  get filterName(): string {
    return this.getFormat().filterName;
  }
  getArguments(): readonly unknown[] {
    return this.getFormat().getArguments(this as never);
  }
  parse(data: SWFData): void {
    const { fields, flags } = this.getFormat();
    const record = this.record();
    for (const [name, kind] of Object.entries(fields))
      if (isList(kind)) {
        const list: number[] = [];
        for (let n = countOf(record, kind); n > 0; n--) list.push(kind[0].read(data, data.length));
        record[name] = list;
      } else record[name] = kind.read(data, data.length);
    const named = Object.entries(flags);
    const byte = named.length ? data.readUI8() : 0;
    for (const [name, bits] of named)
      record[name] = name === 'passes' ? (byte & bits) / lowestBit(bits) : (byte & bits) !== 0;
  }
  publish(data: SWFData): void {
    const { fields, flags } = this.getFormat();
    const record = this.record();
    for (const [name, kind] of Object.entries(fields))
      if (isList(kind) && typeof kind[1] === 'string' && !kind[2]) record[kind[1]] = (record[name] as number[]).length;
    for (const [name, kind] of Object.entries(fields))
      if (isList(kind)) {
        const list = record[name] as number[];
        if (list.length !== countOf(record, kind))
          throw new ASError(`${name} of a ${this.filterName} has ${list.length} entries, not ${countOf(record, kind)}`);
        for (const value of list) kind[0].write(data, value);
      } else kind.write(data, record[name] as number);
    const named = Object.entries(flags);
    let byte = 0;
    for (const [name, bits] of named) {
      checkLimit(Number(record[name]), bits / lowestBit(bits), name);
      byte |= Number(record[name]) * lowestBit(bits);
    }
    if (named.length) data.writeUI8(byte);
  }
  clone(): Filter {
    this.getFormat();
    const copy = new (this.constructor as typeof Filter)(this.id);
    return copyFields({ ...this, made: null }, copy);
  }
  toString(_indent: uint = 0): string {
    if (!this.__format) return '[Filter]';
    const { filterName, fields, flags } = this.__format;
    const record = this.record();
    const texts = Object.entries(fields).map(([name, kind]) => {
      const values = [record[name] as number | number[]].flat();
      return `${name}: ${(isList(kind) ? kind[0] : kind) === RGBA ? values.map(ColorUtils.rgbaToString) : values}`;
    });
    for (const name of Object.keys(flags)) texts.push(`${name}: ${record[name]}`);
    return `[${filterName}] ${texts.join(', ')}`;
  }
  private record(): Fields {
    return this as unknown as Fields;
  }
  private getFormat(): FilterFormat {
    if (!this.__format) throw new ASError('Need to override');
    return this.__format;
  }
  static {
    define(this, 'flash.__native.format.swf.data.filters::Filter', {
      plain: true,
      implements: [IFilter],
      defaults: { __format: null },
    });
  }
}
