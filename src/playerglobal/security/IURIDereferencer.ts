import { defineInterface } from '../../kernel/asc';
import type { IDataInput } from '../utils/IDataInput';

/** Loads the data to which the references of a signature point. */
export interface IURIDereferencer {
  dereference(uri: string): IDataInput | null;
}
export const IURIDereferencer = defineInterface<IURIDereferencer>('flash.security::IURIDereferencer');
