import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { newLine } from '../text';
import { copyFields } from './records';
import { SWFClipActionRecord } from './SWFClipActionRecord';
import { SWFClipEventFlags } from './SWFClipEventFlags';

/** The event handlers of a placed clip, in old (AVM1) code. They are stored, but never run. */
export class SWFClipActions {
  /** All events for which there is a record. */
  eventFlags = new SWFClipEventFlags();
  records: SWFClipActionRecord[] = [];
  constructor(data: SWFData | null = null, version: uint = 0) {
    if (data) this.parse(data, version);
  }
  parse(data: SWFData, version: uint): void {
    data.readUI16(); // reserved
    this.eventFlags.parse(data, version);
    for (;;) {
      const start = data.position;
      if (!new SWFClipEventFlags(data, version).bits) break; // a record without events ends the list
      data.position = start;
      this.records.push(new SWFClipActionRecord(data, version));
    }
  }
  publish(data: SWFData, version: uint): void {
    for (const record of this.records) this.eventFlags.bits |= record.eventFlags.bits;
    data.writeUI16(0);
    this.eventFlags.publish(data, version);
    for (const record of this.records) record.publish(data, version);
    new SWFClipEventFlags().publish(data, version);
  }
  clone(): SWFClipActions {
    return copyFields(this, new SWFClipActions());
  }
  toString(indent: uint = 0, flags: uint = 0): string {
    const lines = this.records.map((record) => newLine(indent + 2) + record.toString(indent + 2, flags));
    return `ClipActions (${this.eventFlags}):${lines.join('')}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFClipActions', { plain: true });
  }
}
