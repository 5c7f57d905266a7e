import { define, type int } from '../../../../../../kernel/asc';
import type { SWFFillStyle } from '../SWFFillStyle';
import type { SWFLineStyle } from '../SWFLineStyle';
import { SWFShapeRecord } from '../SWFShapeRecord';
import type { SWFShapeRecordCurvedEdge } from '../SWFShapeRecordCurvedEdge';
import type { SWFShapeRecordStraightEdge } from '../SWFShapeRecordStraightEdge';
import { StyleState, type SWFShapeRecordStyleChange } from '../SWFShapeRecordStyleChange';
import { CurvedEdge } from './CurvedEdge';
import { ShapeSubPath } from './ShapeSubPath';
import { StraightEdge } from './StraightEdge';

type StyleMap = Map<int, ShapeSubPath[]>;

/** Combines a point in twips into one number that can be a map key. */
const pointKey = (x: int, y: int): number => x * 4294967296 + y;

/**
 * Converts shape records to paths that can be drawn. In the records, each edge has a line style and two fill styles,
 * one for each side. A drawing needs a closed outline for each fill, with all edges in one direction, and connected
 * strokes for each line style.
 */
export class ShapePath {
  /**
   * The edges of the current group of records. A group ends where a record sets the line style and both fill styles to
   * 0. Each group is drawn above the previous one.
   */
  path: StraightEdge[] = [];
  /**
   * The index in `path` of the first edge of the current sub-path. A sub-path is a run of connected edges with the same
   * styles.
   */
  subPathBegin: int = 0;
  fillPaths: StraightEdge[][] | null = null;
  linePaths: StraightEdge[][] | null = null;

  /**
   * Converts the records of a shape. For each group of records (see `path`), appends a list of edges to `fillPaths` and
   * one to `linePaths`. Appends the styles that records define to `fillStyles` and `lineStyles`.
   */
  createEdgePaths(
    records: readonly SWFShapeRecord[],
    fillStyles: SWFFillStyle[],
    fillPaths: StraightEdge[][],
    lineStyles: SWFLineStyle[],
    linePaths: StraightEdge[][],
  ): void {
    this.clean();
    this.fillPaths = fillPaths;
    this.linePaths = linePaths;
    let fillMap: StyleMap = new Map();
    let lineMap: StyleMap = new Map();
    let x = 0;
    let y = 0;
    let fillOffset = 0;
    let lineOffset = 0;
    let fillStyle0 = 0;
    let fillStyle1 = 0;
    let lineStyle = 0;
    for (const record of records) {
      if (record.type === SWFShapeRecord.TYPE_STRAIGHTEDGE) {
        const { deltaX, deltaY } = record as SWFShapeRecordStraightEdge;
        const toX = x + deltaX;
        const toY = y + deltaY;
        this.path.push(StraightEdge.__pool.get().__setTo(x, y, toX, toY, lineStyle, fillStyle0));
        x = toX;
        y = toY;
      } else if (record.type === SWFShapeRecord.TYPE_CURVEDEDGE) {
        const { controlDeltaX, controlDeltaY, anchorDeltaX, anchorDeltaY } = record as SWFShapeRecordCurvedEdge;
        const controlX = x + controlDeltaX;
        const controlY = y + controlDeltaY;
        const toX = controlX + anchorDeltaX;
        const toY = controlY + anchorDeltaY;
        this.path.push(CurvedEdge.__pool.get().__setTo(x, y, controlX, controlY, toX, toY, lineStyle, fillStyle0));
        x = toX;
        y = toY;
      } else if (record.type === SWFShapeRecord.TYPE_STYLECHANGE) {
        const change = record as SWFShapeRecordStyleChange;
        const states = change.__getStates();
        if (states & (StyleState.MOVE | StyleState.STYLES))
          this.processSubPath(lineStyle, fillStyle0, fillStyle1, fillMap, lineMap);
        if (states & StyleState.NEW_STYLES) {
          fillOffset = fillStyles.length;
          lineOffset = lineStyles.length;
          this.appendArrayWithPrims(fillStyles, change.fillStyles);
          this.appendArrayWithPrims(lineStyles, change.lineStyles);
        }
        if (
          (states & StyleState.STYLES) === StyleState.STYLES &&
          !(change.fillStyle0 | change.fillStyle1 | change.lineStyle)
        ) {
          this.createEdgeMap(fillMap, lineMap);
          fillMap = new Map(); // creating a map is faster than clearing the old one
          lineMap = new Map();
          fillStyle0 = fillStyle1 = lineStyle = 0;
        } else {
          if (states & StyleState.LINE) lineStyle = change.lineStyle && change.lineStyle + lineOffset;
          if (states & StyleState.FILL_0) fillStyle0 = change.fillStyle0 && change.fillStyle0 + fillOffset;
          if (states & StyleState.FILL_1) fillStyle1 = change.fillStyle1 && change.fillStyle1 + fillOffset;
        }
        if (states & StyleState.MOVE) {
          x = change.moveDeltaX;
          y = change.moveDeltaY;
        }
      } else break;
    }
    this.processSubPath(lineStyle, fillStyle0, fillStyle1, fillMap, lineMap);
    this.createEdgeMap(fillMap, lineMap);
    this.fillPaths = this.linePaths = null;
  }

  /** Ends the current sub-path and adds it to the maps, once for each of its styles. */
  processSubPath(lineStyle: int, fillStyle0: int, fillStyle1: int, fillMap: StyleMap, lineMap: StyleMap): void {
    const begin = this.subPathBegin;
    const end = this.path.length - 1;
    if (end < begin) return;
    if (fillStyle0) this.pushSubPath(fillMap, begin, end, fillStyle0, false);
    if (fillStyle1) this.pushSubPath(fillMap, begin, end, fillStyle1, true);
    if (lineStyle) this.pushSubPath(lineMap, begin, end, lineStyle, false);
    this.subPathBegin = end + 1;
  }

  pushSubPath(map: StyleMap, pathBegin: int, pathEnd: int, styleIdx: int, reverse: boolean): void {
    const first = this.path[pathBegin] as StraightEdge;
    const last = this.path[pathEnd] as StraightEdge;
    const from = pointKey(first.fromX, first.fromY);
    const to = pointKey(last.toX, last.toY);
    const subPath = ShapeSubPath.__pool
      .get()
      .__setTo(pathBegin, pathEnd, reverse ? to : from, reverse ? from : to, reverse);
    const subPaths = map.get(styleIdx);
    if (subPaths) subPaths.push(subPath);
    else map.set(styleIdx, [subPath]);
  }

  /**
   * Ends a group of records: appends a list of the edges in `fillMap` to `fillPaths`, and one of the edges in `lineMap`
   * to `linePaths`. Then empties `path`.
   */
  createEdgeMap(fillMap: StyleMap, lineMap: StyleMap): void {
    this.fillPaths?.push(this.pushEdgeMap(fillMap));
    this.linePaths?.push(this.pushEdgeMap(lineMap));
    this.clean();
  }

  /** Returns the edges of all styles by ascending style index. Sub-paths of one style are joined end to start. */
  pushEdgeMap(map: StyleMap): StraightEdge[] {
    const out: StraightEdge[] = [];
    const styles = map.size > 1 ? [...map.keys()].sort((a, b) => a - b) : map.keys();
    for (const styleIdx of styles) {
      const subPaths = map.get(styleIdx) as ShapeSubPath[];
      this.appendSubPaths(out, this.sortSubPaths(subPaths), styleIdx);
      for (const subPath of subPaths) ShapeSubPath.__pool.release(subPath);
    }
    return out;
  }

  /**
   * Orders sub-paths so that each one starts where the previous one ended, if possible. If none does, the last unused
   * one follows. Sub-paths with the same start point are linked, which avoids quadratic time in large drawings.
   */
  sortSubPaths(subPaths: ShapeSubPath[]): ShapeSubPath[] {
    if (subPaths.length < 2) return subPaths;
    const starts = new Map<number, ShapeSubPath>();
    for (let i = subPaths.length - 1; i >= 0; i--) {
      const subPath = subPaths[i] as ShapeSubPath;
      if (subPath.fromLong === subPath.toLong) continue;
      subPath.next = starts.get(subPath.fromLong) ?? null;
      starts.set(subPath.fromLong, subPath);
    }
    const sorted: ShapeSubPath[] = [];
    let last = subPaths.length - 1;
    let current = subPaths[0] as ShapeSubPath;
    for (;;) {
      current.sorted = true;
      sorted.push(current);
      if (sorted.length === subPaths.length) break;
      let next = starts.get(current.toLong) ?? null;
      while (next?.sorted) next = next.next;
      if (next) starts.set(current.toLong, next);
      else {
        while (subPaths[last]?.sorted) last--;
        next = subPaths[last] as ShapeSubPath;
      }
      current = next;
    }
    return sorted;
  }

  appendSubPaths(out: StraightEdge[], subPaths: readonly ShapeSubPath[], styleIdx: int): void {
    const { path } = this;
    for (const { pathBegin, pathEnd, needRevert } of subPaths)
      if (needRevert)
        for (let i = pathEnd; i >= pathBegin; i--)
          out.push((path[i] as StraightEdge).reverseWithNewFillStyle(styleIdx));
      else for (let i = pathBegin; i <= pathEnd; i++) out.push((path[i] as StraightEdge).__clone());
  }

  appendArrayWithPrims<T>(target: T[], source: readonly T[]): void {
    for (const element of source) target.push(element);
  }

  /** Empties `path` and returns its edges to their pool. */
  clean(): void {
    for (const edge of this.path) edge.__release();
    this.path = [];
    this.subPathBegin = 0;
  }
  static {
    define(this, 'flash.__native.format.swf.data.etc::ShapePath', { plain: true });
  }
}
