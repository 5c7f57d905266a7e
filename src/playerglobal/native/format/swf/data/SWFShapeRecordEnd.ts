/*
 * Marks the end of a shape's records and holds no data of its own.
 */
import { define } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { SWFShapeRecord } from './SWFShapeRecord';

export class SWFShapeRecordEnd extends SWFShapeRecord {
  override publish(data: SWFData): void {
    // One zero bit for "not an edge" and five for a style change without flags, which `SWFShape`
    // reads as the end.
    data.writeUB(6, 0);
  }
  override clone(): SWFShapeRecordEnd {
    return new SWFShapeRecordEnd();
  }
  override toString(): string {
    return '[SWFShapeRecordEnd]';
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFShapeRecordEnd', {
      plain: true,
      defaults: { type: SWFShapeRecord.TYPE_END },
    });
  }
}
