/*
 * Describes reading typed values from a source of bytes. Each interface is paired with a constant
 * of the same name, because TypeScript's interfaces don't exist at run time.
 */
import { defineInterface, type int, type uint } from '../../kernel/asc';
import type { ByteArray } from './ByteArray';

export interface IDataInput {
  readonly bytesAvailable: uint;
  endian: string;
  objectEncoding: uint;
  readBoolean(): boolean;
  readByte(): int;
  readBytes(bytes: ByteArray, offset?: uint, count?: uint): void;
  readDouble(): number;
  readFloat(): number;
  readInt(): int;
  readMultiByte(count: uint, codePage: string): string;
  readObject(): unknown;
  readShort(): int;
  readUnsignedByte(): uint;
  readUnsignedInt(): uint;
  readUnsignedShort(): uint;
  readUTF(): string;
  readUTFBytes(count: uint): string;
}
/**
 * Classes list this value under `implements`, and `is` takes it to test an object.
 */
export const IDataInput = defineInterface<IDataInput>('flash.utils::IDataInput');

export interface IDataInput2 extends IDataInput {}
export const IDataInput2 = defineInterface<IDataInput2>('flash.utils::IDataInput2', IDataInput);
