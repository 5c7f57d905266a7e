// What several types of film records have in common: copying, colours, numbers of styles, and flags.
import { ASRangeError, type uint } from '../../../../../kernel/asc';
import { ByteArray } from '../../../../utils/ByteArray';
import type { SWFData } from '../SWFData';
import { ColorUtils } from '../utils/ColorUtils';

type Fields = Record<string, unknown>;

/** Copies all fields of `from` to `to`. Arrays, records and byte arrays in them are copied, too. */
export function copyFields<T extends object>(from: object, to: T): T {
  for (const [key, value] of Object.entries(from)) (to as Fields)[key] = copy(value);
  return to;
}
function copy(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(copy);
  if (value instanceof ByteArray) return new ByteArray().__fromByteArray(value, true);
  const record = value as { clone?: () => unknown } | null | undefined;
  return record?.clone ? record.clone() : value;
}

/**
 * Returns `record` itself if its class is `type`, or else a copy that is an instance of `type`. Used before writing,
 * because the tag that contains a record determines the format in which it is written.
 */
export const convertTo = <T extends object>(type: new () => T, record: object): T =>
  record.constructor === type ? (record as T) : Object.assign(new type(), record);

/** Reads a colour. `level` is the generation of the tag: from 3 on, as in "DefineShape3", its colours have alpha. */
export const readColor = (data: SWFData, level: uint): uint => (level < 3 ? data.readRGB() : data.readRGBA());
export const writeColor = (data: SWFData, color: uint, level: uint): void =>
  level < 3 ? data.writeRGB(color) : data.writeRGBA(color);
export const colorToString = (color: uint, level: uint): string =>
  level < 3 ? ColorUtils.rgbToString(color) : ColorUtils.rgbaToString(color);

/**
 * Reads the number of styles. `level` is the generation of the tag: from 2 on, as in "DefineShape2", a 255 means that
 * the number follows in two more bytes.
 */
export function readCount(data: SWFData, level: uint): uint {
  const count = data.readUI8();
  return count === 255 && level > 1 ? data.readUI16() : count;
}
export function writeCount(data: SWFData, count: uint, level: uint): void {
  const long = level > 1 && count >= 255;
  data.writeNumber(1, long ? 255 : count);
  if (long) data.writeNumber(2, count);
}

/** The boolean fields of a record that are stored together as flags, each with its bit. */
type FlagTable<K extends string> = Readonly<Record<K, uint>>;
type Flags<K extends string> = Record<NoInfer<K>, boolean>;
export function setFlags<K extends string>(record: Flags<K>, table: FlagTable<K>, byte: uint): void {
  for (const name in table) record[name] = (byte & table[name]) !== 0;
}
/** Returns the names of the flags that are set. */
export const activeFlags = <K extends string>(record: Readonly<Flags<K>>, table: FlagTable<K>): K[] =>
  (Object.keys(table) as K[]).filter((name) => record[name]);
export const flagsOf = <K extends string>(record: Readonly<Flags<K>>, table: FlagTable<K>): uint =>
  activeFlags(record, table).reduce((byte, name) => byte | table[name], 0);

export function checkLimit(count: number, limit: number, what: string): void {
  if (count > limit) throw new ASRangeError(`A film can't hold ${count} ${what} here, only ${limit}`);
}
