/*
 * Reads, writes and copies the line properties that its subclasses share. Reading and writing must
 * go through the same 16 bits in the same order, with the miter limit after them only for mitered
 * joints. Copying takes over the fields directly, without a detour through bytes.
 */
import type { uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { LineCapsStyle, LineJointStyle } from './consts/enumerations';

/**
 * The properties of a line style other than width and colour. Films store them only for `SWFLineStyle2` and
 * `SWFMorphLineStyle2`.
 */
export abstract class Stroke {
  startCapsStyle: uint = LineCapsStyle.ROUND;
  endCapsStyle: uint = LineCapsStyle.ROUND;
  jointStyle: uint = LineJointStyle.ROUND;
  hasFillFlag: boolean = false;
  noHScaleFlag: boolean = false;
  noVScaleFlag: boolean = false;
  pixelHintingFlag: boolean = false;
  noClose: boolean = false;
  miterLimitFactor: number = 3;

  __parseStroke(data: SWFData): void {
    // Drops bits left over from an earlier read, so that the flags start at a whole byte. The
    // fields then fill exactly two bytes: 2+2+1+1+1+1 and 5+1+2 bits.
    data.bitsPending = 0;
    this.startCapsStyle = data.readUB(2);
    this.jointStyle = data.readUB(2);
    this.hasFillFlag = data.readUB(1) === 1;
    this.noHScaleFlag = data.readUB(1) === 1;
    this.noVScaleFlag = data.readUB(1) === 1;
    this.pixelHintingFlag = data.readUB(1) === 1;
    data.readUB(5);
    this.noClose = data.readUB(1) === 1;
    this.endCapsStyle = data.readUB(2);
    // Other joints have no such number in the film, so the field keeps its earlier value, which is
    // 3 in a new object.
    if (this.jointStyle === LineJointStyle.MITER) this.miterLimitFactor = data.readFIXED8();
  }
  __publishStroke(data: SWFData): void {
    const flag = (value: boolean) => data.writeUB(1, value ? 1 : 0);
    data.bitsPending = 0;
    data.writeUB(2, this.startCapsStyle);
    data.writeUB(2, this.jointStyle);
    flag(this.hasFillFlag);
    flag(this.noHScaleFlag);
    flag(this.noVScaleFlag);
    flag(this.pixelHintingFlag);
    // The five unused bits are written as 0, whatever was read.
    data.writeUB(5, 0);
    flag(this.noClose);
    data.writeUB(2, this.endCapsStyle);
    if (this.jointStyle === LineJointStyle.MITER) data.writeFIXED8(this.miterLimitFactor);
  }
  __copyStroke(from: Stroke): void {
    this.startCapsStyle = from.startCapsStyle;
    this.endCapsStyle = from.endCapsStyle;
    this.jointStyle = from.jointStyle;
    this.hasFillFlag = from.hasFillFlag;
    this.noHScaleFlag = from.noHScaleFlag;
    this.noVScaleFlag = from.noVScaleFlag;
    this.pixelHintingFlag = from.pixelHintingFlag;
    this.noClose = from.noClose;
    this.miterLimitFactor = from.miterLimitFactor;
  }
}
