/*
 * Declares an interface for objects that write properties to an output, with a runtime value of
 * the same name.
 */
import { defineInterface } from '../../kernel/asc';
import type { IDynamicPropertyOutput } from './IDynamicPropertyOutput';

export interface IDynamicPropertyWriter {
  writeDynamicProperties(object: object, output: IDynamicPropertyOutput): void;
}
export const IDynamicPropertyWriter = defineInterface<IDynamicPropertyWriter>('flash.net::IDynamicPropertyWriter');
