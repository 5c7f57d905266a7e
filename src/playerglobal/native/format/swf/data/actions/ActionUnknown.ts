import { define, type uint } from '../../../../../../kernel/asc';
import { ByteArray } from '../../../../../utils/ByteArray';
import type { SWFData } from '../../SWFData';
import { hex } from '../../text';

/** Codes from here on are followed by a length and a body. */
const FIRST_WITH_BODY = 0x80;
/** Definitions of functions. The last two bytes of their body are the size of the function's own code behind it. */
const FUNCTIONS: readonly uint[] = [0x8e, 0x9b];

/** One instruction of a film's old scripts. Nothing runs them: they are kept as they came, to be written again. */
export class ActionUnknown {
  body: ByteArray | null = null;
  functionCode: ByteArray | null = null;
  constructor(readonly code: uint = 0) {}

  get length(): uint {
    return this.body?.length ?? 0;
  }
  parse(data: SWFData): void {
    if (this.code < FIRST_WITH_BODY) return;
    this.body = data.readWindow(data.readUI16());
    if (!FUNCTIONS.includes(this.code)) return;
    data.position -= 2;
    this.functionCode = data.readWindow(data.readUI16());
  }
  publish(data: SWFData): void {
    data.writeUI8(this.code);
    if (this.code < FIRST_WITH_BODY) return;
    data.writeNumber(2, this.length);
    if (this.body) data.writeBytes(this.body);
    if (this.functionCode) data.writeBytes(this.functionCode);
  }
  clone(): ActionUnknown {
    const copyOf = (bytes: ByteArray | null) => bytes && new ByteArray().__fromByteArray(bytes, true);
    const copy = new ActionUnknown(this.code);
    copy.body = copyOf(this.body);
    copy.functionCode = copyOf(this.functionCode);
    return copy;
  }
  toString(): string {
    return `[????] Code: ${hex(this.code)}, Length: ${this.length}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data.actions::ActionUnknown', { plain: true });
  }
}

/** A list of instructions up to its end code, but at least up to `end`: blocks of instructions may hold zeros. */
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
