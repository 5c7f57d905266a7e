import { defineInterface } from '../../kernel/asc';
import type { IDataInput } from '../utils/IDataInput';

/** Brings what the references of a signature name. */
export interface IURIDereferencer {
  dereference(uri: string): IDataInput | null;
}
export const IURIDereferencer = defineInterface<IURIDereferencer>('flash.security::IURIDereferencer');
