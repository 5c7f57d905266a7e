import { define, type int, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { listing } from '../text';
import { copyFields } from './records';
import type { SWFFillStyle } from './SWFFillStyle';
import type { SWFLineStyle } from './SWFLineStyle';
import { SWFShapeRecord } from './SWFShapeRecord';
import { readStyles, writeStyles } from './styles';

/** Flags of a style change. STYLES combines FILL_0, FILL_1 and LINE. */
export const StyleState = { MOVE: 1, FILL_0: 2, FILL_1: 4, LINE: 8, STYLES: 14, NEW_STYLES: 16 } as const;

/**
 * Changes the position or the styles for the edges after it. `fillStyle0`, `fillStyle1` and `lineStyle` are indexes
 * into the current style lists, counted from 1. 0: no style.
 */
export class SWFShapeRecordStyleChange extends SWFShapeRecord {
  moveDeltaX: int = 0; // in twips, relative to the shape's origin
  moveDeltaY: int = 0;
  fillStyle0: uint = 0;
  fillStyle1: uint = 0;
  lineStyle: uint = 0;
  fillStyles: SWFFillStyle[] = [];
  lineStyles: SWFLineStyle[] = [];
  constructor(
    data: SWFData | null = null,
    public states: uint = 0,
    public numFillBits: uint = 0,
    public numLineBits: uint = 0,
    level: uint = 1,
  ) {
    super();
    if (data) this.parse(data, level);
  }
  override parse(data: SWFData, level: uint = 1): void {
    const { states } = this;
    if (states & StyleState.MOVE) {
      const moveBits = data.readUB(5);
      this.moveDeltaX = data.readSB(moveBits);
      this.moveDeltaY = data.readSB(moveBits);
    }
    if (states & StyleState.FILL_0) this.fillStyle0 = data.readUB(this.numFillBits);
    if (states & StyleState.FILL_1) this.fillStyle1 = data.readUB(this.numFillBits);
    if (states & StyleState.LINE) this.lineStyle = data.readUB(this.numLineBits);
    if (states & StyleState.NEW_STYLES) {
      readStyles(data, this, level);
      data.bitsPending = 0;
      this.numFillBits = data.readUB(4);
      this.numLineBits = data.readUB(4);
    }
  }
  /**
   * Returns the flags to write: those in `states`, and those of all values other than 0. To write a value of 0, its
   * flag must be set in `states`.
   */
  __getStates(): uint {
    let { states } = this;
    if (this.moveDeltaX || this.moveDeltaY) states |= StyleState.MOVE;
    if (this.fillStyle0) states |= StyleState.FILL_0;
    if (this.fillStyle1) states |= StyleState.FILL_1;
    if (this.lineStyle) states |= StyleState.LINE;
    if (this.fillStyles.length || this.lineStyles.length) states |= StyleState.NEW_STYLES;
    return states;
  }
  /**
   * Writes the record. `SWFShape` has set `numFillBits` and `numLineBits`, the bit widths of style indexes, to the same
   * values in all records of the shape.
   */
  override publish(data: SWFData, level: uint = 1): void {
    const states = this.__getStates();
    if (!states) return; // an empty change would be read as the end of the shape
    data.writeUB(6, states);
    if (states & StyleState.MOVE) {
      const moveBits = data.writeBitCount(5, [this.moveDeltaX, this.moveDeltaY]);
      data.writeSB(moveBits, this.moveDeltaX);
      data.writeSB(moveBits, this.moveDeltaY);
    }
    if (states & StyleState.FILL_0) data.writeUB(this.numFillBits, this.fillStyle0);
    if (states & StyleState.FILL_1) data.writeUB(this.numFillBits, this.fillStyle1);
    if (states & StyleState.LINE) data.writeUB(this.numLineBits, this.lineStyle);
    if (states & StyleState.NEW_STYLES) {
      writeStyles(data, this, level);
      data.bitsPending = 0;
      data.writeUB(4, this.numFillBits);
      data.writeUB(4, this.numLineBits);
    }
  }
  override clone(): SWFShapeRecordStyleChange {
    return copyFields(this, new SWFShapeRecordStyleChange());
  }
  override toString(indent: uint = 0): string {
    const states = this.__getStates();
    const parts: string[] = [];
    if (states & StyleState.MOVE) parts.push(`MoveTo: ${this.moveDeltaX},${this.moveDeltaY}`);
    if (states & StyleState.FILL_0) parts.push(`FillStyle0: ${this.fillStyle0}`);
    if (states & StyleState.FILL_1) parts.push(`FillStyle1: ${this.fillStyle1}`);
    if (states & StyleState.LINE) parts.push(`LineStyle: ${this.lineStyle}`);
    const styles =
      listing('New FillStyles', this.fillStyles, indent + 2, 0, 1) +
      listing('New LineStyles', this.lineStyles, indent + 2, 0, 1);
    return `[SWFShapeRecordStyleChange] ${parts.join(', ')}${styles}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFShapeRecordStyleChange', {
      plain: true,
      defaults: { type: SWFShapeRecord.TYPE_STYLECHANGE },
    });
  }
}
