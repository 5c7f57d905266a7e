import { define, type uint } from '../../../../../../kernel/asc';
import { ByteArray } from '../../../../../utils/ByteArray';
import type { SWFData } from '../../SWFData';
import { hex } from '../../text';

/** Codes from here on are followed by a length and a body. */
const FIRST_WITH_BODY = 0x80;

/** One instruction of a film's old scripts. Nothing runs them: they are kept as they came, to be written again. */
export class ActionUnknown {
  body: ByteArray | null = null;
  constructor(readonly code: uint = 0) {}

  get length(): uint {
    return this.body?.length ?? 0;
  }
  parse(data: SWFData): void {
    if (this.code >= FIRST_WITH_BODY) this.body = data.readWindow(data.readUI16());
  }
  publish(data: SWFData): void {
    data.writeUI8(this.code);
    if (this.code < FIRST_WITH_BODY) return;
    data.writeNumber(2, this.length);
    if (this.body) data.writeBytes(this.body);
  }
  clone(): ActionUnknown {
    const copy = new ActionUnknown(this.code);
    if (this.body) copy.body = new ByteArray().__fromByteArray(this.body, true);
    return copy;
  }
  toString(): string {
    return `[????] Code: ${hex(this.code)}, Length: ${this.length}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data.actions::ActionUnknown', { plain: true });
  }
}

/** A list of instructions up to its end code, but at least up to `end`: the bodies of functions may hold zeros. */
export function readActions(data: SWFData, end: uint = 0): ActionUnknown[] {
  const actions: ActionUnknown[] = [];
  for (let code = data.readUI8(); code || data.position < end; code = data.readUI8()) {
    const action = new ActionUnknown(code);
    action.parse(data);
    actions.push(action);
  }
  return actions;
}
export function writeActions(data: SWFData, actions: readonly ActionUnknown[]): void {
  for (const action of actions) action.publish(data);
  data.writeUI8(0);
}
