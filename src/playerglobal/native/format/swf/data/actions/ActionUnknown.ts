import { define, type uint } from '../../../../../../kernel/asc';
import type { SWFData } from '../../SWFData';
import { hex } from '../../text';
import { Action } from './Action';

/** An instruction with an unknown code or an unreadable body. Keeps the original bytes of the body. */
export class ActionUnknown extends Action {
  override parse(data: SWFData): void {
    if (this.length) this.__surplus = data.readView(this.length);
  }
  override toString(_indent: uint = 0): string {
    return `[????] Code: ${hex(this.code)}, Length: ${this.length}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data.actions::ActionUnknown', { plain: true });
  }
}
