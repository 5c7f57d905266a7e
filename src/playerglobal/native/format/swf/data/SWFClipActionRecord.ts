/*
 * Stores a set of events together with the script that handles them. The events come first, then a
 * byte count, an optional key code and the actions, which `ActionList` reads and writes. `version`
 * only affects the width of the event flags.
 */
import { ASError, define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import type { IAction } from './actions/Action';
import { ActionList, addActions } from './actions/ActionList';
import { copyFields } from './records';
import { SWFClipEventFlags } from './SWFClipEventFlags';

/** An old (AVM1) script that handles some events of a clip. It is stored, but never run. */
export class SWFClipActionRecord {
  eventFlags = new SWFClipEventFlags();
  /** The code of the key whose press the script handles. Only stored if `eventFlags.keyPressEvent` is set. */
  keyCode: uint = 0;
  readonly __code = new ActionList();
  declare actions: IAction[];
  declare labelCount: uint;
  constructor(data: SWFData | null = null, version: uint = 0) {
    if (data) this.parse(data, version);
  }
  parse(data: SWFData, version: uint): void {
    this.eventFlags.parse(data, version);
    const size = data.readUI32();
    // The size counts from here, so the end must be taken before the key code is read, which is
    // part of it.
    const end = data.position + size;
    if (this.eventFlags.keyPressEvent) this.keyCode = data.readUI8();
    this.__code.parseToEndCode(data, end);
  }
  publish(data: SWFData, version: uint): void {
    if (!this.eventFlags.bits) throw new ASError('Clip actions without an event would end their list.');
    this.eventFlags.publish(data, version);
    const start = data.position;
    // Reserves four bytes for the size, which isn't known until the actions are written.
    data.writeUI32(0);
    if (this.eventFlags.keyPressEvent) data.writeNumber(1, this.keyCode);
    this.__code.publish(data);
    const end = data.position;
    data.position = start;
    // The 4 bytes of the size itself don't count: with `start` at 100 and `end` at 114, the size
    // is 10.
    data.writeUI32(end - start - 4);
    // Goes back to the end, so that the next record follows this one instead of overwriting its
    // script.
    data.position = end;
  }
  clone(): SWFClipActionRecord {
    return copyFields(this, new SWFClipActionRecord());
  }
  toString(indent: uint = 0, flags: uint = 0): string {
    const key = this.eventFlags.keyPressEvent ? `, KeyCode: ${this.keyCode}` : '';
    return `ClipActionRecord (${this.eventFlags})${key}${this.__code.__text(flags, indent + 2, indent + 4, indent + 4)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFClipActionRecord', { plain: true });
    addActions(this);
  }
}
