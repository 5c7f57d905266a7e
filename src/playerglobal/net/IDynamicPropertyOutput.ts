/*
 * Declares an interface for receiving properties, with a runtime value of the same name.
 */
import { defineInterface } from '../../kernel/asc';

export interface IDynamicPropertyOutput {
  writeDynamicProperty(name: string, value: unknown): void;
}
export const IDynamicPropertyOutput = defineInterface<IDynamicPropertyOutput>('flash.net::IDynamicPropertyOutput');
