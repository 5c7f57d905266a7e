import { defineInterface } from '../../kernel/asc';
import type { IDataInput } from '../utils/IDataInput';

/** Implemented by programs to load the signed data that a signature refers to. */
export interface IURIDereferencer {
  dereference(uri: string): IDataInput | null;
}
export const IURIDereferencer = defineInterface<IURIDereferencer>('flash.security::IURIDereferencer');
