/*
 * Reads and writes a curved edge as four signed deltas that share one bit width. `SWFShape`
 * consumes the type bits and the width before it creates the record, so `parse` starts at the
 * deltas, while `publish` writes all of it.
 */
import { define, type int, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { copyFields } from './records';
import { SWFShapeRecord } from './SWFShapeRecord';

/**
 * The first bit marks an edge, the second, 0, a curve.
 */
const CURVED_EDGE = 0b10;

/**
 * A quadratic curve. The control point is relative to the start of the curve, the anchor (its end) to the control
 * point.
 */
export class SWFShapeRecordCurvedEdge extends SWFShapeRecord {
  controlDeltaX: int = 0; // in twips
  controlDeltaY: int = 0;
  /**
   * With a control delta of 10,0 and an anchor delta of 10,10, the curve ends at 20,10 from its
   * start.
   */
  anchorDeltaX: int = 0;
  anchorDeltaY: int = 0;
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
    this.controlDeltaX = data.readSB(numBits);
    this.controlDeltaY = data.readSB(numBits);
    this.anchorDeltaX = data.readSB(numBits);
    this.anchorDeltaY = data.readSB(numBits);
  }
  override publish(data: SWFData): void {
    const deltas = [this.controlDeltaX, this.controlDeltaY, this.anchorDeltaX, this.anchorDeltaY];
    data.writeUB(2, CURVED_EDGE);
    // The largest delta sets the width for all four, with a minimum of 2 because the reader adds 2
    // to the stored number. A 5 needs 4 bits with its sign.
    this.numBits = data.writeBitCount(4, deltas, true, 2);
    for (const delta of deltas) data.writeSB(this.numBits, delta);
  }
  override clone(): SWFShapeRecordCurvedEdge {
    return copyFields(this, new SWFShapeRecordCurvedEdge());
  }
  override toString(): string {
    const { controlDeltaX, controlDeltaY, anchorDeltaX, anchorDeltaY } = this;
    return `[SWFShapeRecordCurvedEdge] ControlDelta: ${controlDeltaX},${controlDeltaY}, AnchorDelta: ${anchorDeltaX},${anchorDeltaY}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFShapeRecordCurvedEdge', {
      plain: true,
      defaults: { type: SWFShapeRecord.TYPE_CURVEDEDGE, isEdgeRecord: true },
    });
  }
}
