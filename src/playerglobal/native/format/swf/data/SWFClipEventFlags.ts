/*
 * Keeps a set of clip events as a single number, `bits`, and offers each event as a boolean
 * property as well. The properties have no storage of their own: the static block generates them
 * from the `EVENTS` table, so reading a film, setting a property and printing all work on the same
 * number.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { copyFields } from './records';

/** The events and their bits. Each row is a byte, the lowest byte first, and begins with its highest bit. */
const EVENTS = [
  ['keyUp', 'keyDown', 'mouseUp', 'mouseDown', 'mouseMove', 'unload', 'enterFrame', 'load'],
  ['dragOver', 'rollOut', 'rollOver', 'releaseOutside', 'release', 'press', 'initialize', 'data'],
  ['', '', '', '', '', 'construct', 'keyPress', 'dragOut'],
].flatMap((names, byte) => names.map((name, i) => ({ name, bit: 1 << (8 * byte + 7 - i) })).filter((e) => e.name));

/** The set of events that an old (AVM1) script of a clip handles. */
export class SWFClipEventFlags {
  /** One bit per event. Films before version 6 store only the lower 16 bits. */
  bits: uint = 0;
  /**
   * These are only declared, because a real field would be an own property of each object and hide
   * the accessor on the prototype.
   */
  declare keyUpEvent: boolean;
  declare keyDownEvent: boolean;
  declare mouseUpEvent: boolean;
  declare mouseDownEvent: boolean;
  declare mouseMoveEvent: boolean;
  declare unloadEvent: boolean;
  declare enterFrameEvent: boolean;
  declare loadEvent: boolean;
  declare dragOverEvent: boolean;
  declare rollOutEvent: boolean;
  declare rollOverEvent: boolean;
  declare releaseOutsideEvent: boolean;
  declare releaseEvent: boolean;
  declare pressEvent: boolean;
  declare initializeEvent: boolean;
  declare dataEvent: boolean;
  declare constructEvent: boolean;
  declare keyPressEvent: boolean;
  declare dragOutEvent: boolean;
  constructor(data: SWFData | null = null, version: uint = 0) {
    if (data) this.parse(data, version);
  }
  parse(data: SWFData, version: uint): void {
    // Must use the same width as `publish`, or all that follows is read from the wrong place.
    // `dragOut`, `keyPress` and `construct` are bits 16 to 18, so a two-byte read never sets them.
    this.bits = version < 6 ? data.readUI16() : data.readUI32();
  }
  publish(data: SWFData, version: uint): void {
    if (version < 6) data.writeNumber(2, this.bits);
    else data.writeUI32(this.bits);
  }
  clone(): SWFClipEventFlags {
    return copyFields(this, new SWFClipEventFlags());
  }
  toString(): string {
    // The names follow the table, from the highest bit of each byte down: bits of 0x03 give
    // `enterframe,load`.
    return EVENTS.filter(({ bit }) => this.bits & bit)
      .map(({ name }) => name.toLowerCase())
      .join(',');
  }
  static {
    for (const { name, bit } of EVENTS)
      Object.defineProperty(this.prototype, `${name}Event`, {
        get(this: SWFClipEventFlags) {
          return (this.bits & bit) !== 0;
        },
        set(this: SWFClipEventFlags, on: boolean) {
          // Changes this event's bit alone. For `keyUp` that is 0x80, so switching it off turns
          // 0x81 into 0x01.
          this.bits = on ? this.bits | bit : this.bits & ~bit;
        },
      });
    define(this, 'flash.__native.format.swf.data::SWFClipEventFlags', { plain: true });
  }
}
