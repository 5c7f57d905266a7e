import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import type { IAction } from './actions/Action';
import { ActionList, addActions } from './actions/ActionList';
import { activeFlags, copyFields, flagsOf, setFlags } from './records';

/** The bit of each condition in the flags. The remaining bits, 1 to 7, hold `condKeyPress`. */
const CONDITIONS = {
  condIdleToOverDown: 0x8000,
  condOutDownToIdle: 0x4000,
  condOutDownToOverDown: 0x2000,
  condOverDownToOutDown: 0x1000,
  condOverDownToOverUp: 0x0800,
  condOverUpToOverDown: 0x0400,
  condOverUpToIdle: 0x0200,
  condIdleToOverUp: 0x0100,
  condOverDownToIdle: 0x0001,
};

/** An old (AVM1) script for some changes of a button's state, such as from "over" to "down". It is never run. */
export class SWFButtonCondAction {
  condIdleToOverDown = false;
  condOutDownToIdle = false;
  condOutDownToOverDown = false;
  condOverDownToOutDown = false;
  condOverDownToOverUp = false;
  condOverUpToOverDown = false;
  condOverUpToIdle = false;
  condIdleToOverUp = false;
  condOverDownToIdle = false;
  /** The key code that triggers the script. 0: none. */
  condKeyPress: uint = 0;
  readonly __code = new ActionList();
  declare actions: IAction[];
  declare labelCount: uint;
  constructor(data: SWFData | null = null, end: uint = data?.length ?? 0) {
    if (data) this.parse(data, end);
  }
  /** Reads the record. `end` is the position at which it ends, as declared in the film. */
  parse(data: SWFData, end: uint): void {
    const flags = (data.readUI8() << 8) | data.readUI8();
    setFlags(this, CONDITIONS, flags);
    this.condKeyPress = (flags >> 1) & 0x7f;
    this.__code.parseToEndCode(data, end);
  }
  publish(data: SWFData): void {
    const flags = flagsOf(this, CONDITIONS) | ((this.condKeyPress & 0x7f) << 1);
    data.writeUI8(flags >> 8);
    data.writeUI8(flags);
    this.__code.publish(data);
  }
  clone(): SWFButtonCondAction {
    return copyFields(this, new SWFButtonCondAction());
  }
  toString(indent: uint = 0, flags: uint = 0): string {
    const conditions = activeFlags(this, CONDITIONS).map((name) => name.slice('cond'.length));
    const key = this.condKeyPress ? `, KeyPress: ${this.condKeyPress}` : '';
    return `CondActionRecord (${conditions.join(', ')})${key}${this.__code.__text(flags, indent + 2, indent + 4, indent + 4)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFButtonCondAction', { plain: true });
    addActions(this);
  }
}
