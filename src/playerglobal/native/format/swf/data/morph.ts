// Interpolates between the two drawings of a morph shape, edge by edge.
import type { int } from '../../../../../kernel/asc';
import { SWFShapeRecord } from './SWFShapeRecord';
import { SWFShapeRecordCurvedEdge } from './SWFShapeRecordCurvedEdge';
import { SWFShapeRecordStraightEdge } from './SWFShapeRecordStraightEdge';
import { StyleState, SWFShapeRecordStyleChange } from './SWFShapeRecordStyleChange';

type Edge = SWFShapeRecordStraightEdge | SWFShapeRecordCurvedEdge;
interface Pen {
  x: int;
  y: int;
}

/** Interpolates between two lengths in twips. The result is truncated to a whole number. */
const interpolate = (start: number, end: number, ratio: number): int => (start + (end - start) * ratio) | 0;

function straightToCurve(edge: SWFShapeRecordStraightEdge): SWFShapeRecordCurvedEdge {
  const curve = new SWFShapeRecordCurvedEdge();
  curve.controlDeltaX = Math.trunc(edge.deltaX / 2);
  curve.controlDeltaY = Math.trunc(edge.deltaY / 2);
  curve.anchorDeltaX = edge.deltaX - curve.controlDeltaX;
  curve.anchorDeltaY = edge.deltaY - curve.controlDeltaY;
  return curve;
}
const asCurve = (edge: Edge): SWFShapeRecordCurvedEdge =>
  edge instanceof SWFShapeRecordCurvedEdge ? edge : straightToCurve(edge);

function advance(pen: Pen, x: int, y: int): void {
  pen.x += x;
  pen.y += y;
}
/**
 * Moves `pen` to the interpolated point between the other two pens, and returns the distance moved. Truncating the
 * points instead of the distances keeps closed outlines closed.
 */
function movePenBetween(pen: Pen, start: Pen, end: Pen, ratio: number): Pen {
  const distance = { x: interpolate(start.x, end.x, ratio) - pen.x, y: interpolate(start.y, end.y, ratio) - pen.y };
  advance(pen, distance.x, distance.y);
  return distance;
}
/**
 * Returns the edge that lies between `start` and `end`. Moves `startPen` to the end of `start`, `endPen` to the end of
 * `end`, and `pen` to the end of the returned edge.
 */
function interpolateEdge(start: Edge, end: Edge, pen: Pen, startPen: Pen, endPen: Pen, ratio: number): Edge {
  if (start instanceof SWFShapeRecordStraightEdge && end instanceof SWFShapeRecordStraightEdge) {
    advance(startPen, start.deltaX, start.deltaY);
    advance(endPen, end.deltaX, end.deltaY);
    const { x, y } = movePenBetween(pen, startPen, endPen, ratio);
    return Object.assign(new SWFShapeRecordStraightEdge(), { generalLineFlag: true, deltaX: x, deltaY: y });
  }
  const from = asCurve(start);
  const to = asCurve(end);
  const edge = new SWFShapeRecordCurvedEdge();
  advance(startPen, from.controlDeltaX, from.controlDeltaY);
  advance(endPen, to.controlDeltaX, to.controlDeltaY);
  ({ x: edge.controlDeltaX, y: edge.controlDeltaY } = movePenBetween(pen, startPen, endPen, ratio));
  advance(startPen, from.anchorDeltaX, from.anchorDeltaY);
  advance(endPen, to.anchorDeltaX, to.anchorDeltaY);
  ({ x: edge.anchorDeltaX, y: edge.anchorDeltaY } = movePenBetween(pen, startPen, endPen, ratio));
  return edge;
}

/** Moves the pen if the style change contains a move. Returns true if it does. */
function move(pen: Pen, change: SWFShapeRecordStyleChange | null): boolean {
  if (!change || !(change.__getStates() & StyleState.MOVE)) return false;
  pen.x = change.moveDeltaX;
  pen.y = change.moveDeltaY;
  return true;
}
const asChange = (record: SWFShapeRecord): SWFShapeRecordStyleChange | null =>
  record instanceof SWFShapeRecordStyleChange ? record : null;

/**
 * Returns the interpolated records of two drawings. The first edge of one drawing is paired with the first edge of the
 * other, and so on. Style changes aren't counted, because they can be missing in one of the drawings.
 */
export function interpolateRecords(
  starts: readonly SWFShapeRecord[],
  ends: readonly SWFShapeRecord[],
  ratio: number,
): SWFShapeRecord[] {
  const records: SWFShapeRecord[] = [];
  const startPen: Pen = { x: 0, y: 0 };
  const endPen: Pen = { x: 0, y: 0 };
  const pen: Pen = { x: 0, y: 0 };
  for (let i = 0, j = 0; ; ) {
    const start = starts[i];
    const end = ends[j];
    if (!start || !end) return records;
    const startChange = asChange(start);
    const endChange = asChange(end);
    if (startChange || endChange) {
      const change = startChange?.clone() ?? new SWFShapeRecordStyleChange();
      const startMoved = move(startPen, startChange);
      move(endPen, endChange);
      const distance = movePenBetween(pen, startPen, endPen, ratio);
      if (startMoved || distance.x || distance.y) {
        change.states |= StyleState.MOVE;
        change.moveDeltaX = pen.x;
        change.moveDeltaY = pen.y;
      }
      records.push(change);
      if (startChange) i++;
      if (endChange) j++;
      continue;
    }
    for (const record of [start, end])
      if (record.type === SWFShapeRecord.TYPE_END) {
        records.push(record);
        return records;
      }
    records.push(interpolateEdge(start as Edge, end as Edge, pen, startPen, endPen, ratio));
    i++;
    j++;
  }
}
