/*
 * Describes writing typed values as bytes, the counterpart of `IDataInput`. Each interface is
 * paired with a constant of the same name, which remains at run time when the TypeScript type is
 * gone.
 */
import { defineInterface, type int, type uint } from '../../kernel/asc';
import type { ByteArray } from './ByteArray';

export interface IDataOutput {
  endian: string;
  objectEncoding: uint;
  writeBoolean(value: boolean): void;
  writeByte(value: int): void;
  writeBytes(bytes: ByteArray, offset?: uint, count?: uint): void;
  writeDouble(value: number): void;
  writeFloat(value: number): void;
  writeInt(value: int): void;
  writeMultiByte(text: string, codePage: string): void;
  writeObject(value: unknown): void;
  writeShort(value: int): void;
  writeUnsignedInt(value: uint): void;
  writeUTF(text: string): void;
  writeUTFBytes(text: string): void;
}
/**
 * `ObjectOutput` passes this value to `define`, so that `is` recognises its instances.
 */
export const IDataOutput = defineInterface<IDataOutput>('flash.utils::IDataOutput');

export interface IDataOutput2 extends IDataOutput {}
export const IDataOutput2 = defineInterface<IDataOutput2>('flash.utils::IDataOutput2', IDataOutput);
