import { define } from '../../kernel/asc';
import { IDynamicPropertyOutput } from './IDynamicPropertyOutput';

/** For programs that make one: nothing is written. */
export class DynamicPropertyOutput implements IDynamicPropertyOutput {
  writeDynamicProperty(_name: string, _value: unknown): void {}
  static {
    define(this, 'flash.net::DynamicPropertyOutput', { implements: [IDynamicPropertyOutput] });
  }
}
