import { define } from '../../kernel/asc';
import { IDynamicPropertyOutput } from './IDynamicPropertyOutput';

/** Ignores everything that is written to it. Only exists for compatibility. */
export class DynamicPropertyOutput implements IDynamicPropertyOutput {
  writeDynamicProperty(_name: string, _value: unknown): void {}
  static {
    define(this, 'flash.net::DynamicPropertyOutput', { implements: [IDynamicPropertyOutput] });
  }
}
