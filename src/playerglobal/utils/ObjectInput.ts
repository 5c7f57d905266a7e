/*
 * Provides an input that has no data behind it: reads return zero, false, null or undefined and
 * advance no position. Assigned properties are not stored either. The one argument that is checked
 * is the target of `readBytes`.
 */
import { define, type int, strict, type uint } from '../../kernel/asc';
import { ByteArray } from './ByteArray';
import { IDataInput } from './IDataInput';

/** Null, cast to a string because `IDataInput` doesn't allow null. */
const NO_TEXT = null as unknown as string;

/** Only exists for compatibility. All methods return default values. */
export class ObjectInput implements IDataInput {
  get bytesAvailable(): uint {
    return 0;
  }
  get endian(): string {
    return NO_TEXT;
  }
  /**
   * The empty setter is needed: with a getter alone, an assignment would throw a TypeError in
   * strict mode.
   */
  set endian(_value: string) {}
  get objectEncoding(): uint {
    return 0;
  }
  set objectEncoding(_value: uint) {}
  readBoolean(): boolean {
    return false;
  }
  readByte(): int {
    return 0;
  }
  readBytes(bytes: ByteArray, _offset?: uint, _count?: uint): void {
    // Rejects other types, but leaves the byte array as it is, so its length doesn't change.
    strict(bytes, ByteArray);
  }
  readDouble(): number {
    return 0;
  }
  readFloat(): number {
    return 0;
  }
  readInt(): int {
    return 0;
  }
  readMultiByte(_count: uint, _codePage: string): string {
    return NO_TEXT;
  }
  readObject(): unknown {
    return undefined;
  }
  readShort(): int {
    return 0;
  }
  readUnsignedByte(): uint {
    return 0;
  }
  readUnsignedInt(): uint {
    return 0;
  }
  readUnsignedShort(): uint {
    return 0;
  }
  readUTF(): string {
    return NO_TEXT;
  }
  readUTFBytes(_count: uint): string {
    return NO_TEXT;
  }
  static {
    // Registers the interface, so that `is(input, IDataInput)` is true.
    define(this, 'flash.utils::ObjectInput', { implements: [IDataInput] });
  }
}
