// The drawing between two drawings, edge by edge.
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

/** Whole twips, cut towards 0. */
const between = (start: number, end: number, ratio: number): int => (start + (end - start) * ratio) | 0;

/** The same line as a curve. */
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

function edgeBetween(start: Edge, end: Edge, ratio: number): Edge {
  if (start instanceof SWFShapeRecordStraightEdge && end instanceof SWFShapeRecordStraightEdge) {
    const edge = new SWFShapeRecordStraightEdge();
    edge.generalLineFlag = true;
    edge.deltaX = between(start.deltaX, end.deltaX, ratio);
    edge.deltaY = between(start.deltaY, end.deltaY, ratio);
    return edge;
  }
  const from = asCurve(start);
  const to = asCurve(end);
  const edge = new SWFShapeRecordCurvedEdge();
  edge.controlDeltaX = between(from.controlDeltaX, to.controlDeltaX, ratio);
  edge.controlDeltaY = between(from.controlDeltaY, to.controlDeltaY, ratio);
  edge.anchorDeltaX = between(from.anchorDeltaX, to.anchorDeltaX, ratio);
  edge.anchorDeltaY = between(from.anchorDeltaY, to.anchorDeltaY, ratio);
  return edge;
}

function draw(pen: Pen, edge: Edge): void {
  const straight = edge instanceof SWFShapeRecordStraightEdge;
  pen.x += straight ? edge.deltaX : edge.controlDeltaX + edge.anchorDeltaX;
  pen.y += straight ? edge.deltaY : edge.controlDeltaY + edge.anchorDeltaY;
}
/** Whether the change moved the pen. */
function move(pen: Pen, change: SWFShapeRecordStyleChange | null): boolean {
  if (!change || !(change.__getStates() & StyleState.MOVE)) return false;
  pen.x = change.moveDeltaX;
  pen.y = change.moveDeltaY;
  return true;
}
const asChange = (record: SWFShapeRecord): SWFShapeRecordStyleChange | null =>
  record instanceof SWFShapeRecordStyleChange ? record : null;

/** Walks both lists in pairs. Where only one of them changes its styles or moves, the other waits. */
export function recordsBetween(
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
      const endMoved = move(endPen, endChange);
      const x = between(startPen.x, endPen.x, ratio);
      const y = between(startPen.y, endPen.y, ratio);
      if (startMoved || (endMoved && (x !== pen.x || y !== pen.y))) {
        change.states |= StyleState.MOVE;
        change.moveDeltaX = pen.x = x;
        change.moveDeltaY = pen.y = y;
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
    const edge = edgeBetween(start as Edge, end as Edge, ratio);
    draw(startPen, start as Edge);
    draw(endPen, end as Edge);
    draw(pen, edge);
    records.push(edge);
    i++;
    j++;
  }
}
