import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';

/** One record of a shape: an edge, a change of styles, or the end. */
export class SWFShapeRecord {
  static readonly TYPE_UNKNOWN = 0;
  static readonly TYPE_END = 1;
  static readonly TYPE_STYLECHANGE = 2;
  static readonly TYPE_STRAIGHTEDGE = 3;
  static readonly TYPE_CURVEDEDGE = 4;
  declare readonly type: uint;
  declare readonly isEdgeRecord: boolean;

  parse(_data: SWFData, _level: uint = 1): void {}
  /** Overridden by each type of record: writes the record, including the bits that identify its type. */
  publish(_data: SWFData, _level: uint = 1): void {}
  clone(): SWFShapeRecord | null {
    return null;
  }
  toString(_indent: uint = 0): string {
    return '[SWFShapeRecord]';
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFShapeRecord', {
      plain: true,
      defaults: { type: SWFShapeRecord.TYPE_UNKNOWN, isEdgeRecord: false },
    });
  }
}
