import { defineInterface } from '../../kernel/asc';
import type { IDataInput } from './IDataInput';
import type { IDataOutput } from './IDataOutput';

/** A class that reads and writes its own form in a stream of objects. */
export interface IExternalizable {
  readExternal(input: IDataInput): void;
  writeExternal(output: IDataOutput): void;
}
export const IExternalizable = defineInterface<IExternalizable>('flash.utils::IExternalizable');
