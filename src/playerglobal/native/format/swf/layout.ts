// Records that are defined by a list of fields. Reading, writing and copying follow from this list. `tagOf` does the
// same for tags.
import { define, type uint } from '../../../../kernel/asc';
import { ByteArray } from '../../../utils/ByteArray';
import type { SWFData } from './SWFData';

export interface Field<T> {
  /** Returns the value for a new record. */
  initial(): T;
  /** Reads the value. `end` is the position at which the content of the tag ends. */
  read(data: SWFData, end: uint): T;
  write(data: SWFData, value: T): void;
  copy(value: T): T;
}
function field<T>(initial: T, read: (data: SWFData) => T, write: (data: SWFData, value: T) => void): Field<T> {
  return { initial: () => initial, read, write, copy: (value) => value };
}
export const UI8 = field(
  0,
  (data) => data.readUI8(),
  (data, value) => data.writeNumber(1, value),
);
export const UI16 = field(
  0,
  (data) => data.readUI16(),
  (data, value) => data.writeNumber(2, value),
);
export const UI32 = field(
  0,
  (data) => data.readUI32(),
  (data, value) => data.writeUI32(value),
);
/** A signed 16.16 fixed-point number. */
export const FIXED = field(
  0,
  (data) => data.readFIXED(),
  (data, value) => data.writeFIXED(value),
);
/** A signed 8.8 fixed-point number. */
export const FIXED8 = field(
  0,
  (data) => data.readFIXED8(),
  (data, value) => data.writeFIXED8(value),
);
export const FLOAT = field(
  0,
  (data) => data.readFLOAT(),
  (data, value) => data.writeFLOAT(value),
);
export const RGBA = field(
  0,
  (data) => data.readRGBA(),
  (data, value) => data.writeRGBA(value),
);
export const ENCODED_U32 = field(
  0,
  (data) => data.readEncodedU32(),
  (data, value) => data.writeEncodedU32(value),
);
export const STRING = field<string | null>(
  null,
  (data) => data.readString(),
  (data, value) => data.writeString(value),
);
/** All remaining bytes of the tag, as a view of the film's bytes. */
export const BYTES: Field<ByteArray> = {
  initial: () => new ByteArray().__fixed(true),
  read: (data, end) => data.readView(Math.max(end - data.position, 0)),
  write: (data, value) => data.writeBytes(value),
  copy: (value) => new ByteArray().__fromArrayBuffer(value.__bytes, true),
};

export interface SWFRecord {
  publish(data: SWFData): void;
  clone(): this;
}
export const record = <T extends SWFRecord>(type: new (data?: SWFData) => T): Field<T> => ({
  initial: () => new type(),
  read: (data) => new type(data),
  write: (data, value) => value.publish(data),
  copy: (value) => value.clone(),
});
export const list = <T extends SWFRecord>(count: Field<uint>, type: new (data?: SWFData) => T): Field<T[]> => ({
  initial: () => [],
  read: (data, end) => data.readList(count.read(data, end), () => new type(data)),
  write(data, value) {
    count.write(data, value.length);
    for (const item of value) item.publish(data);
  },
  copy: (value) => value.map((item) => item.clone()),
});
/** A field with reserved bytes before it. They are skipped when reading. */
export const afterReserved = <T>(reserved: readonly uint[], next: Field<T>): Field<T> => ({
  ...next,
  read(data, end) {
    data.skipBytes(reserved.length);
    return next.read(data, end);
  },
  write(data, value) {
    for (const byte of reserved) data.writeUI8(byte);
    next.write(data, value);
  },
});

/** The fields of a record by their names, in the order in which the film stores them. */
export type Row = Readonly<Record<string, Field<unknown>>>;
// Without an `as` clause or computed names, so that editors find the definition of each field in its row.
export type Fields<R extends Row> = { -readonly [K in keyof R]: R[K] extends Field<infer T> ? T : never };

/** Returns functions that initialise, read, write and copy the fields of an object. */
export function operations(row: Row) {
  type Bag = Record<string, unknown>;
  const fields = Object.entries(row);
  return {
    initialise(target: object): void {
      for (const [name, field] of fields) (target as Bag)[name] = field.initial();
    },
    read(target: object, data: SWFData, end: uint): void {
      for (const [name, field] of fields) (target as Bag)[name] = field.read(data, end);
    },
    write(source: object, data: SWFData): void {
      for (const [name, field] of fields) field.write(data, (source as Bag)[name]);
    },
    copy<T extends object>(source: object, target: T): T {
      for (const [name, field] of fields) (target as Bag)[name] = field.copy((source as Bag)[name]);
      return target;
    },
  };
}

type MadeRecord<R extends Row> = Fields<R> & {
  parse(data: SWFData): void;
  publish(data: SWFData): void;
  clone(): MadeRecord<R>;
};
type RecordClass<R extends Row> = new (data?: SWFData | null) => MadeRecord<R>;
export function recordOf<R extends Row>(name: string, row: R, text: (record: Fields<R>) => string): RecordClass<R> {
  const { initialise, read, write, copy } = operations(row);
  const c = class {
    constructor(data: SWFData | null = null) {
      initialise(this);
      if (data) this.parse(data);
    }
    parse(data: SWFData): void {
      read(this, data, data.length);
    }
    publish(data: SWFData): void {
      write(this, data);
    }
    clone(): object {
      return copy(this, new c());
    }
    toString(): string {
      return text(this as unknown as Fields<R>);
    }
  };
  define(c, name, { plain: true });
  return c as unknown as RecordClass<R>;
}
