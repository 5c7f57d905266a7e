import { ASError, define, type uint } from '../../../../../kernel/asc';
import { StringUtils } from '../../../utils/StringUtils';
import { type Field, FLOAT, STRING, UI8, UI16, UI32 } from '../layout';
import type { SWFData } from '../SWFData';
import { ActionValueType } from './consts/enumerations';

const scratch = new DataView(new ArrayBuffer(8));
/** A 64-bit floating-point number. Its upper 32 bits come first; the bytes of each half are little-endian. */
const DOUBLE: Field<number> = {
  ...FLOAT,
  read(data) {
    scratch.setUint32(0, data.readUI32());
    scratch.setUint32(4, data.readUI32());
    return scratch.getFloat64(0);
  },
  write(data, value) {
    scratch.setFloat64(0, value);
    data.writeUI32(scratch.getUint32(0));
    data.writeUI32(scratch.getUint32(4));
  },
};
const BOOLEAN: Field<boolean> = {
  initial: () => false,
  read: (data) => data.readUI8() !== 0,
  write: (data, value) => data.writeUI8(value ? 1 : 0),
  copy: (value) => value,
};

const quoted = (text: string | null | undefined): string => `"${StringUtils.simpleEscape(text ?? '')}"`;
const withPoint = (value: number): string => (String(value).includes('.') ? `${value}` : `${value}.0`);
const constant = ({ constant: index }: SWFActionValue, pool: readonly string[]): string =>
  index < pool.length ? quoted(pool[index]) : `constant ${index}`;

interface Kind {
  /** The property of `SWFActionValue` that holds the value. Missing for types without a value, such as null. */
  readonly key?: 'string' | 'number' | 'register' | 'boolean' | 'integer' | 'constant';
  /** How a film stores the value. */
  readonly field?: Field<unknown>;
  readonly toBytecode: (value: SWFActionValue, pool: readonly string[]) => string;
}
/** How each type of value is stored and printed. The indexes are the numbers of `ActionValueType`. */
const KINDS: readonly Kind[] = [
  { key: 'string', field: STRING, toBytecode: (v) => quoted(v.string) },
  { key: 'number', field: FLOAT, toBytecode: (v) => withPoint(v.number) },
  { toBytecode: () => 'null' },
  { toBytecode: () => 'undefined' },
  { key: 'register', field: UI8, toBytecode: (v) => `$${v.register}` },
  { key: 'boolean', field: BOOLEAN, toBytecode: (v) => String(v.boolean) },
  { key: 'number', field: DOUBLE, toBytecode: (v) => withPoint(v.number) },
  { key: 'integer', field: UI32, toBytecode: (v) => String(v.integer) },
  { key: 'constant', field: UI8, toBytecode: constant },
  { key: 'constant', field: UI16, toBytecode: constant },
];

/** A value that an old (AVM1) script pushes onto its stack. Only the property for its `type` is used. */
export class SWFActionValue {
  type: uint = 0;
  string: string | null = null;
  number = Number.NaN;
  register: uint = 0;
  boolean = false;
  integer: uint = 0;
  /** An index into the script's constant pool, a list of strings. */
  constant: uint = 0;
  constructor(data: SWFData | null = null) {
    if (data) this.parse(data);
  }
  parse(data: SWFData): void {
    this.type = data.readUI8();
    const { key, field } = this.kind();
    if (key && field) Object.assign(this, { [key]: field.read(data, data.length) });
  }
  publish(data: SWFData): void {
    const { key, field } = this.kind();
    data.writeUI8(this.type);
    if (key && field) field.write(data, this[key]);
  }
  clone(): SWFActionValue {
    const { key } = this.kind();
    return Object.assign(new SWFActionValue(), { type: this.type }, key && { [key]: this[key] });
  }
  toString(): string {
    const name = ActionValueType.toString(this.type);
    const key = KINDS[this.type]?.key;
    if (!key) return name;
    return `${key === 'string' ? StringUtils.simpleEscape(this.string ?? '') : this[key]} (${name})`;
  }
  toBytecodeString(pool: readonly string[]): string {
    return KINDS[this.type]?.toBytecode(this, pool) ?? 'UNKNOWN';
  }
  private kind(): Kind {
    const kind = KINDS[this.type];
    if (!kind) throw new ASError(`Unknown ActionValueType: ${this.type}`);
    return kind;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFActionValue', { plain: true });
  }
}
