import { defineInterface } from '../../kernel/asc';
import type { IDataInput } from './IDataInput';
import type { IDataOutput } from './IDataOutput';

/** Implemented by classes with their own format for `ByteArray.writeObject` and `ByteArray.readObject`. */
export interface IExternalizable {
  readExternal(input: IDataInput): void;
  writeExternal(output: IDataOutput): void;
}
export const IExternalizable = defineInterface<IExternalizable>('flash.utils::IExternalizable');
