/*
 * Provides an output that discards its data. Writes have no effect, and assigned properties keep
 * their fixed values. Only the source of `writeBytes` is checked, so a wrong type still fails.
 */
import { define, type int, strict, type uint } from '../../kernel/asc';
import { ByteArray } from './ByteArray';
import { IDataOutput } from './IDataOutput';

/** Only exists for compatibility. Everything that is written is ignored. */
export class ObjectOutput implements IDataOutput {
  get endian(): string {
    return null as unknown as string;
  }
  /**
   * Accepts any assignment without storing it: `endian` stays null afterwards. Without a setter,
   * assigning would throw in strict mode.
   */
  set endian(_value: string) {}
  get objectEncoding(): uint {
    return 0;
  }
  set objectEncoding(_value: uint) {}
  writeBoolean(_value: boolean): void {}
  writeByte(_value: int): void {}
  writeBytes(bytes: ByteArray, _offset?: uint, _count?: uint): void {
    // The bytes are not read. This only throws if the argument has another type.
    strict(bytes, ByteArray);
  }
  writeDouble(_value: number): void {}
  writeFloat(_value: number): void {}
  writeInt(_value: int): void {}
  writeMultiByte(_text: string, _codePage: string): void {}
  writeObject(_value: unknown): void {}
  writeShort(_value: int): void {}
  writeUnsignedInt(_value: uint): void {}
  writeUTF(_text: string): void {}
  writeUTFBytes(_text: string): void {}
  static {
    define(this, 'flash.utils::ObjectOutput', { implements: [IDataOutput] });
  }
}
