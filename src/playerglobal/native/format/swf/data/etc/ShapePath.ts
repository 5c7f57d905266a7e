import { define, type int } from '../../../../../../kernel/asc';
import type { SWFFillStyle } from '../SWFFillStyle';
import type { SWFLineStyle } from '../SWFLineStyle';
import type { SWFShapeRecord } from '../SWFShapeRecord';
import { SWFShapeRecordCurvedEdge } from '../SWFShapeRecordCurvedEdge';
import { SWFShapeRecordStraightEdge } from '../SWFShapeRecordStraightEdge';
import { StyleState, SWFShapeRecordStyleChange } from '../SWFShapeRecordStyleChange';
import { CurvedEdge } from './CurvedEdge';
import { ShapeSubPath } from './ShapeSubPath';
import { StraightEdge } from './StraightEdge';

type StyleMap = Map<int, ShapeSubPath[]>;

/** Combines a point in twips into one number that can be a map key. */
const pointKey = (x: int, y: int): number => x * 4294967296 + y;

/**
 * Converts shape records to paths that can be drawn. In the records, each edge has a line style and two fill styles,
 * one for each side. A drawing needs a closed outline for each fill, with all edges in one direction, and connected
 * strokes for each line style. `release` must be called when the paths have been drawn.
 */
export class ShapePath {
  /** For each group of records: the edges of its fills. */
  readonly fillPaths: StraightEdge[][] = [];
  /** For each group of records: the edges of its lines. */
  readonly linePaths: StraightEdge[][] = [];
  /** The styles of the shape, followed by those that its records define. */
  readonly fillStyles: SWFFillStyle[];
  readonly lineStyles: SWFLineStyle[];
  /**
   * The edges of the current group of records. A group ends where a record sets the line style and both fill styles to
   * 0. Each group is drawn above the previous one.
   */
  private path: StraightEdge[] = [];
  /**
   * The index in `path` of the first edge of the current sub-path. A sub-path is a run of connected edges with the same
   * styles.
   */
  private subPathBegin: int = 0;
  /** The sub-paths of the current group, by the index of their style. */
  private fills: StyleMap = new Map();
  private lines: StyleMap = new Map();

  // the current position in twips, and the indexes of the current styles
  private x: int = 0;
  private y: int = 0;
  private fillStyle0: int = 0;
  private fillStyle1: int = 0;
  private lineStyle: int = 0;
  // added to the style indexes of records, which count within the latest styles
  private fillOffset: int = 0;
  private lineOffset: int = 0;

  constructor(
    records: readonly SWFShapeRecord[],
    fillStyles: readonly SWFFillStyle[],
    lineStyles: readonly SWFLineStyle[],
  ) {
    this.fillStyles = [...fillStyles];
    this.lineStyles = [...lineStyles];
    for (const record of records) {
      if (record instanceof SWFShapeRecordStraightEdge) this.addLine(record);
      else if (record instanceof SWFShapeRecordCurvedEdge) this.addCurve(record);
      else if (record instanceof SWFShapeRecordStyleChange) this.changeStyles(record);
      else break;
    }
    this.endSubPath();
    this.endGroup();
  }
  /** Returns the edges to their pool. */
  release(): void {
    for (const paths of [this.fillPaths, this.linePaths])
      for (const path of paths) for (const edge of path) edge.__release();
  }

  private addLine({ deltaX, deltaY }: SWFShapeRecordStraightEdge): void {
    const { x, y } = this;
    this.x += deltaX;
    this.y += deltaY;
    this.path.push(StraightEdge.__pool.get().__setTo(x, y, this.x, this.y, this.lineStyle, this.fillStyle0));
  }
  private addCurve(record: SWFShapeRecordCurvedEdge): void {
    const { x, y, lineStyle, fillStyle0 } = this;
    const controlX = x + record.controlDeltaX;
    const controlY = y + record.controlDeltaY;
    this.x = controlX + record.anchorDeltaX;
    this.y = controlY + record.anchorDeltaY;
    const edge = CurvedEdge.__pool.get();
    this.path.push(edge.__setTo(x, y, controlX, controlY, this.x, this.y, lineStyle, fillStyle0));
  }
  private changeStyles(change: SWFShapeRecordStyleChange): void {
    const { fillStyle0, fillStyle1, lineStyle } = change;
    const states = change.__getStates();
    if (states & (StyleState.MOVE | StyleState.STYLES)) this.endSubPath();
    if (states & StyleState.NEW_STYLES) {
      this.fillOffset = this.fillStyles.length;
      this.lineOffset = this.lineStyles.length;
      this.fillStyles.push(...change.fillStyles);
      this.lineStyles.push(...change.lineStyles);
    }
    if (states & StyleState.FILL_0) this.fillStyle0 = fillStyle0 && fillStyle0 + this.fillOffset;
    if (states & StyleState.FILL_1) this.fillStyle1 = fillStyle1 && fillStyle1 + this.fillOffset;
    if (states & StyleState.LINE) this.lineStyle = lineStyle && lineStyle + this.lineOffset;
    const setsAll = (states & StyleState.STYLES) === StyleState.STYLES;
    if (setsAll && !(fillStyle0 | fillStyle1 | lineStyle)) this.endGroup();
    if (states & StyleState.MOVE) {
      this.x = change.moveDeltaX;
      this.y = change.moveDeltaY;
    }
  }

  /** Ends the current sub-path and adds it to the maps, once for each of its styles. */
  private endSubPath(): void {
    const { subPathBegin: begin, fillStyle0, fillStyle1, lineStyle } = this;
    const end = this.path.length - 1;
    if (end < begin) return;
    if (fillStyle0) this.pushSubPath(this.fills, begin, end, fillStyle0, false);
    if (fillStyle1) this.pushSubPath(this.fills, begin, end, fillStyle1, true);
    if (lineStyle) this.pushSubPath(this.lines, begin, end, lineStyle, false);
    this.subPathBegin = end + 1;
  }
  private pushSubPath(map: StyleMap, pathBegin: int, pathEnd: int, styleIdx: int, reverse: boolean): void {
    const first = this.path[pathBegin]!;
    const last = this.path[pathEnd]!;
    const from = pointKey(first.fromX, first.fromY);
    const to = pointKey(last.toX, last.toY);
    const subPath = ShapeSubPath.__pool
      .get()
      .__setTo(pathBegin, pathEnd, reverse ? to : from, reverse ? from : to, reverse);
    const subPaths = map.get(styleIdx);
    if (subPaths) subPaths.push(subPath);
    else map.set(styleIdx, [subPath]);
  }

  /** Ends a group of records: appends its edges to `fillPaths` and `linePaths`. */
  private endGroup(): void {
    this.fillPaths.push(this.joinSubPaths(this.fills));
    this.linePaths.push(this.joinSubPaths(this.lines));
    for (const edge of this.path) edge.__release();
    this.path = [];
    this.subPathBegin = 0;
    this.fills = new Map(); // creating a map is faster than clearing the old one
    this.lines = new Map();
  }

  /** Returns the edges of all styles by ascending style index. Sub-paths of one style are joined end to start. */
  private joinSubPaths(map: StyleMap): StraightEdge[] {
    const out: StraightEdge[] = [];
    const styles = map.size > 1 ? [...map.keys()].sort((a, b) => a - b) : map.keys();
    for (const styleIdx of styles) {
      const subPaths = map.get(styleIdx)!;
      this.appendSubPaths(out, this.sortSubPaths(subPaths), styleIdx);
      for (const subPath of subPaths) ShapeSubPath.__pool.release(subPath);
    }
    return out;
  }

  /**
   * Orders sub-paths so that each one starts where the previous one ended, if possible. If none does, the last unused
   * one follows. Sub-paths with the same start point are linked, which avoids quadratic time in large drawings.
   */
  private sortSubPaths(subPaths: ShapeSubPath[]): ShapeSubPath[] {
    if (subPaths.length < 2) return subPaths;
    const starts = new Map<number, ShapeSubPath>();
    for (let i = subPaths.length - 1; i >= 0; i--) {
      const subPath = subPaths[i]!;
      if (subPath.fromLong === subPath.toLong) continue;
      subPath.next = starts.get(subPath.fromLong) ?? null;
      starts.set(subPath.fromLong, subPath);
    }
    const sorted: ShapeSubPath[] = [];
    let last = subPaths.length - 1;
    let current = subPaths[0]!;
    for (;;) {
      current.sorted = true;
      sorted.push(current);
      if (sorted.length === subPaths.length) break;
      let next = starts.get(current.toLong) ?? null;
      while (next?.sorted) next = next.next;
      if (next) starts.set(current.toLong, next);
      else {
        while (subPaths[last]?.sorted) last--;
        next = subPaths[last]!;
      }
      current = next;
    }
    return sorted;
  }

  private appendSubPaths(out: StraightEdge[], subPaths: readonly ShapeSubPath[], styleIdx: int): void {
    const { path } = this;
    for (const { pathBegin, pathEnd, needRevert } of subPaths)
      if (needRevert) for (let i = pathEnd; i >= pathBegin; i--) out.push(path[i]!.reverseWithNewFillStyle(styleIdx));
      else for (let i = pathBegin; i <= pathEnd; i++) out.push(path[i]!.__clone());
  }

  static {
    define(this, 'flash.__native.format.swf.data.etc::ShapePath', { plain: true });
  }
}
