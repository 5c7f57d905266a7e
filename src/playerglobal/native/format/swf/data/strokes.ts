// The layout that the second kinds of line styles share, plain and morphing.
import type { uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { LineJointStyle } from './consts/enumerations';

/**
 * The fields that both functions need. `hasFillFlag` is only set by reading; `fillType` decides
 * what is written.
 */
interface Stroke {
  startCapsStyle: uint;
  endCapsStyle: uint;
  jointStyle: uint;
  hasFillFlag: boolean;
  noHScaleFlag: boolean;
  noVScaleFlag: boolean;
  pixelHintingFlag: boolean;
  noClose: boolean;
  miterLimitFactor: number;
  fillType: object | null;
}

/**
 * Reads two bytes of flags, starting at a whole byte. The end caps come last, apart from the start
 * caps. The caller has to read the fill that `hasFillFlag` announces.
 */
export function readStroke(data: SWFData, stroke: Stroke): void {
  data.bitsPending = 0;
  stroke.startCapsStyle = data.readUB(2);
  stroke.jointStyle = data.readUB(2);
  stroke.hasFillFlag = data.readUB(1) === 1;
  stroke.noHScaleFlag = data.readUB(1) === 1;
  stroke.noVScaleFlag = data.readUB(1) === 1;
  stroke.pixelHintingFlag = data.readUB(1) === 1;
  data.readUB(5);
  stroke.noClose = data.readUB(1) === 1;
  stroke.endCapsStyle = data.readUB(2);
  // The factor is stored for mitred joints only. For others, the field keeps its value.
  if (stroke.jointStyle === LineJointStyle.MITER) stroke.miterLimitFactor = data.readFIXED8();
}

export function writeStroke(data: SWFData, stroke: Stroke): void {
  const flag = (value: boolean) => data.writeUB(1, value ? 1 : 0);
  data.bitsPending = 0;
  data.writeUB(2, stroke.startCapsStyle);
  data.writeUB(2, stroke.jointStyle);
  // Derived from the fill itself, so the flag is right even if `hasFillFlag` is out of date.
  flag(stroke.fillType !== null);
  flag(stroke.noHScaleFlag);
  flag(stroke.noVScaleFlag);
  flag(stroke.pixelHintingFlag);
  data.writeUB(5, 0);
  flag(stroke.noClose);
  data.writeUB(2, stroke.endCapsStyle);
  if (stroke.jointStyle === LineJointStyle.MITER) data.writeFIXED8(stroke.miterLimitFactor);
}
