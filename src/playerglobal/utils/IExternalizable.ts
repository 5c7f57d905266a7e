import { defineInterface } from '../../kernel/asc';
import type { IDataInput } from './IDataInput';
import type { IDataOutput } from './IDataOutput';

/** Implemented by classes that define themselves how `writeObject` stores their objects, and how `readObject` restores them. */
export interface IExternalizable {
  readExternal(input: IDataInput): void;
  writeExternal(output: IDataOutput): void;
}
export const IExternalizable = defineInterface<IExternalizable>('flash.utils::IExternalizable');
