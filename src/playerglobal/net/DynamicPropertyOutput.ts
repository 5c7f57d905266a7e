import { define } from '../../kernel/asc';
import { IDynamicPropertyOutput } from './IDynamicPropertyOutput';

/** Discards everything. Exists only for programs that create one. */
export class DynamicPropertyOutput implements IDynamicPropertyOutput {
  writeDynamicProperty(_name: string, _value: unknown): void {}
  static {
    define(this, 'flash.net::DynamicPropertyOutput', { implements: [IDynamicPropertyOutput] });
  }
}
