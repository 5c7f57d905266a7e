/*
 * Reads and writes a straight edge, leaving out the delta that is 0 when the edge is horizontal or
 * vertical. `SWFShape` has already read the type bits and `numBits` when `parse` runs. For writing
 * and for text output, `kind` chooses the form from the flags and the deltas together, so records
 * built by hand needn't have matching flags.
 */
import { define, type int, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { copyFields } from './records';
import { SWFShapeRecord } from './SWFShapeRecord';

const STRAIGHT_EDGE = 0b11;

export class SWFShapeRecordStraightEdge extends SWFShapeRecord {
  generalLineFlag: boolean = false;
  vertLineFlag: boolean = false;
  deltaX: int = 0; // in twips
  deltaY: int = 0;
  constructor(
    data: SWFData | null = null,
    public numBits: uint = 0,
    level: uint = 1,
  ) {
    super();
    if (data) this.parse(data, level);
  }
  override parse(data: SWFData, _level: uint = 1): void {
    const { numBits } = this;
    this.generalLineFlag = data.readUB(1) === 1;
    // The direction bit exists only if the edge isn't general. The `&&` keeps it from being read
    // otherwise, which would shift all later bits.
    this.vertLineFlag = !this.generalLineFlag && data.readUB(1) === 1;
    this.deltaX = this.vertLineFlag ? 0 : data.readSB(numBits);
    this.deltaY = this.generalLineFlag || this.vertLineFlag ? data.readSB(numBits) : 0;
  }
  /**
   * Returns the type of edge to write: the one that the flags select or, if its deltas don't fit that type, another
   * one.
   */
  private kind(): 'General' | 'Vertical' | 'Horizontal' {
    const { deltaX, deltaY } = this;
    // An edge with deltas 5,5 is general even with no flag set, since the short forms would lose
    // one of them.
    if (this.generalLineFlag || (deltaX !== 0 && deltaY !== 0)) return 'General';
    // With `vertLineFlag` set but deltas 5,0, the edge is written as horizontal. If both deltas
    // are 0, the flag decides.
    return deltaX === 0 && (this.vertLineFlag || deltaY !== 0) ? 'Vertical' : 'Horizontal';
  }
  override publish(data: SWFData): void {
    const { deltaX, deltaY } = this;
    const kind = this.kind();
    data.writeUB(2, STRAIGHT_EDGE);
    // Both deltas can be measured for each kind, because the one left out is 0 and doesn't widen
    // the other.
    this.numBits = data.writeBitCount(4, [deltaX, deltaY], true, 2);
    data.writeUB(1, kind === 'General' ? 1 : 0);
    if (kind !== 'General') data.writeUB(1, kind === 'Vertical' ? 1 : 0);
    if (kind !== 'Vertical') data.writeSB(this.numBits, deltaX);
    if (kind !== 'Horizontal') data.writeSB(this.numBits, deltaY);
  }
  override clone(): SWFShapeRecordStraightEdge {
    return copyFields(this, new SWFShapeRecordStraightEdge());
  }
  override toString(): string {
    const { deltaX, deltaY } = this;
    const kind = this.kind();
    const deltas = kind === 'General' ? `${deltaX},${deltaY}` : kind === 'Vertical' ? deltaY : deltaX;
    return `[SWFShapeRecordStraightEdge] ${kind}: ${deltas}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFShapeRecordStraightEdge', {
      plain: true,
      defaults: { type: SWFShapeRecord.TYPE_STRAIGHTEDGE, isEdgeRecord: true },
    });
  }
}
