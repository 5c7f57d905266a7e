// Functions that create the records of shapes, and a shape exporter that logs its calls.

import { SWFFillStyle } from '../../../src/playerglobal/native/format/swf/data/SWFFillStyle';
import { SWFLineStyle2 } from '../../../src/playerglobal/native/format/swf/data/SWFLineStyle2';
import { SWFShapeRecordCurvedEdge } from '../../../src/playerglobal/native/format/swf/data/SWFShapeRecordCurvedEdge';
import { SWFShapeRecordStraightEdge } from '../../../src/playerglobal/native/format/swf/data/SWFShapeRecordStraightEdge';
import { SWFShapeRecordStyleChange } from '../../../src/playerglobal/native/format/swf/data/SWFShapeRecordStyleChange';
import type { IShapeExporter } from '../../../src/playerglobal/native/format/swf/exporters/IShapeExporter';
import { make } from '../../film/values';

/**
 * Creates shape records from just the values that a test cares about, and provides an exporter
 * that turns the calls it gets into text. Tests can feed such records to code that walks a shape
 * and then compare the list of calls.
 */
export const fill = (values: Partial<SWFFillStyle>): SWFFillStyle => make(SWFFillStyle, values);
export const line = (values: Partial<SWFLineStyle2>): SWFLineStyle2 => make(SWFLineStyle2, values);
export const change = (values: Partial<SWFShapeRecordStyleChange>): SWFShapeRecordStyleChange =>
  make(SWFShapeRecordStyleChange, values);
export const straight = (deltaX: number, deltaY: number): SWFShapeRecordStraightEdge =>
  make(SWFShapeRecordStraightEdge, { deltaX, deltaY });
/**
 * The control point is relative to the current position and the anchor to the control point. From
 * (0, 0), curve(10, 0, 0, 10) bends at (10, 0) and ends at (10, 10).
 */
export const curve = (
  controlDeltaX: number,
  controlDeltaY: number,
  anchorDeltaX: number,
  anchorDeltaY: number,
): SWFShapeRecordCurvedEdge =>
  make(SWFShapeRecordCurvedEdge, { controlDeltaX, controlDeltaY, anchorDeltaX, anchorDeltaY });

/** Returns an exporter that adds each call to `calls` as text, such as "moveTo 1 2". */
export function recorder(): { exporter: IShapeExporter; calls: string[] } {
  const calls: string[] = [];
  // Reading any property yields a logging function, so no method of the interface has to be listed
  // here.
  const exporter = new Proxy({} as IShapeExporter, {
    // Arrays are put in brackets to keep them apart from single values: f(1, [2, 3]) becomes "f 1
    // [2,3]".
    get:
      (_, name) =>
      (...values: unknown[]) =>
        calls.push([String(name), ...values.map((v) => (Array.isArray(v) ? `[${v}]` : String(v)))].join(' ')),
  });
  return { exporter, calls };
}
