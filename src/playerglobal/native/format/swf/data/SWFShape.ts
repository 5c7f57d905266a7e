/*
 * Converts between the packed bits of a shape and a list of records, and turns those records into
 * drawing commands. `parse` reads the bit widths of the style indexes, then records until the end
 * marker; `publish` works the widths out from the largest indexes and writes the records back. The
 * reading loops carry the widths along, because a style change can replace them. For drawing,
 * `ShapePath` turns the records into edges with start and end points, and `exportShape` sends
 * these to the exporter in groups, the fills of a group before its lines.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { BitmapStyle, GradientStyle, IShapeExporter } from '../exporters/IShapeExporter';
import type { SWFData } from '../SWFData';
import { listing } from '../text';
import { ColorUtils } from '../utils/ColorUtils';
import { GradientInterpolationMode, GradientSpreadMode, LineCapsStyle, LineJointStyle } from './consts/enumerations';
import { CurvedEdge } from './etc/CurvedEdge';
import { ShapePath } from './etc/ShapePath';
import type { StraightEdge } from './etc/StraightEdge';
import { FillType, isGradient, type SWFFillStyle } from './SWFFillStyle';
import type { SWFLineStyle } from './SWFLineStyle';
import { SWFShapeRecord } from './SWFShapeRecord';
import { SWFShapeRecordCurvedEdge } from './SWFShapeRecordCurvedEdge';
import { SWFShapeRecordEnd } from './SWFShapeRecordEnd';
import { SWFShapeRecordStraightEdge } from './SWFShapeRecordStraightEdge';
import { SWFShapeRecordStyleChange } from './SWFShapeRecordStyleChange';

/** The records of a drawing. `exportShape` passes them to an exporter as drawing commands. */
export class SWFShape {
  /**
   * `readShapeRecords` adds this same object to the list of each shape it reads, so it must not be
   * changed.
   */
  static readonly sHelperRecordEnd = new SWFShapeRecordEnd();
  records: SWFShapeRecord[] = [];
  fillStyles: SWFFillStyle[] = [];
  lineStyles: SWFLineStyle[] = [];
  constructor(
    data: SWFData | null = null,
    level: uint = 1,
    /** How many units of the records make up one exported pixel. */
    public _unitDivisor: number = 20,
  ) {
    // In a subclass this calls the overriding `parse` before the subclass's own field initialisers
    // run. A field declared there with an initial value would overwrite what `parse` has read.
    if (data) this.parse(data, level);
  }

  parse(data: SWFData, level: uint = 1): void {
    // A shape starts on a byte boundary, so bits left over from the previous byte are dropped.
    data.bitsPending = 0;
    const numFillBits = data.readUB(4);
    const numLineBits = data.readUB(4);
    this.readShapeRecords(data, numFillBits, numLineBits, level);
  }
  readShapeRecords(data: SWFData, numFillBits: uint, numLineBits: uint, level: uint = 1): void {
    const { records } = this;
    for (;;) {
      if (data.readUB(1)) {
        const straight = data.readUB(1);
        // The file stores the width of the deltas less 2: a stored 3 means 5 bits, and the
        // largest, 15, means 17.
        const numBits = data.readUB(4) + 2;
        records.push(
          straight
            ? new SWFShapeRecordStraightEdge(data, numBits, level)
            : new SWFShapeRecordCurvedEdge(data, numBits, level),
        );
        continue;
      }
      // A type bit of 0 followed by five zero flags is the end marker, so a style change needs at
      // least one flag.
      const states = data.readUB(5);
      if (!states) break;
      const change = new SWFShapeRecordStyleChange(data, states, numFillBits, numLineBits, level);
      // A change with new styles also brings new index widths; otherwise it hands back the ones it
      // was given. With outdated widths, the next change would be read from the wrong bits.
      ({ numFillBits, numLineBits } = change);
      records.push(change);
    }
    records.push(SWFShape.sHelperRecordEnd);
  }

  /** Moves the position past a shape whose records aren't needed, such as a glyph. */
  static skip(data: SWFData): void {
    data.bitsPending = 0;
    let numFillBits = data.readUB(4);
    let numLineBits = data.readUB(4);
    for (;;) {
      if (data.readUB(1)) {
        const straight = data.readUB(1);
        const numBits = data.readUB(4) + 2;
        // A curve has four deltas. A straight edge has two if its first bit is 1; otherwise it has
        // one, after a further bit for its direction that must be consumed too.
        let deltas = 4;
        if (straight) {
          deltas = data.readUB(1) ? 2 : 1;
          if (deltas === 1) data.readUB(1);
        }
        for (let i = 0; i < deltas; i++) data.readUB(numBits);
      } else {
        const states = data.readUB(5);
        if (!states) return;
        // Even when skipping, a change is parsed in full: it can contain style lists, whose end is
        // found only by reading them, and new index widths.
        ({ numFillBits, numLineBits } = new SWFShapeRecordStyleChange(data, states, numFillBits, numLineBits));
      }
    }
  }

  /**
   * The widths are taken from the whole shape before any record is written, so they fit each index
   * in it. If the largest fill index is 5, fill indexes take 3 bits.
   */
  publish(data: SWFData, level: uint = 1): void {
    data.bitsPending = 0;
    const numFillBits = data.writeBitCount(4, [this.getMaxFillStyleIndex()], false);
    const numLineBits = data.writeBitCount(4, [this.getMaxLineStyleIndex()], false);
    this.writeShapeRecords(data, numFillBits, numLineBits, level);
  }
  /** Writes the records, followed by an end record if `records` doesn't contain one. */
  writeShapeRecords(data: SWFData, numFillBits: uint, numLineBits: uint, level: uint = 1): void {
    for (const record of this.records) {
      if (record.type === SWFShapeRecord.TYPE_END) break;
      // This modifies the shape's own records. The widths that a record had from parsing are lost.
      if (record instanceof SWFShapeRecordStyleChange) Object.assign(record, { numFillBits, numLineBits });
      record.publish(data, level);
    }
    SWFShape.sHelperRecordEnd.publish(data);
  }
  /**
   * Both fills share one width, so the larger index counts. `states` isn't checked, because a
   * change writes an index other than 0 even if its flag isn't set.
   */
  getMaxFillStyleIndex(): uint {
    return this.maxOfChanges((change) => Math.max(change.fillStyle0, change.fillStyle1));
  }
  getMaxLineStyleIndex(): uint {
    return this.maxOfChanges((change) => change.lineStyle);
  }
  /**
   * Returns 0 if no change selects a style.
   */
  private maxOfChanges(index: (change: SWFShapeRecordStyleChange) => uint): uint {
    let max = 0;
    for (const record of this.records)
      if (record instanceof SWFShapeRecordStyleChange) max = Math.max(max, index(record));
    return max;
  }

  /**
   * Lists at the same position in `fillPaths` and `linePaths` belong together. The style indexes
   * of the edges count into the lists of `paths`, not into those of this shape. `paths` is
   * released last, since its edges are in use until then.
   */
  exportShape(exporter: IShapeExporter): void {
    const paths = new ShapePath(this.records, this.fillStyles, this.lineStyles);
    exporter.beginShape();
    paths.fillPaths.forEach((fillPath, i) => {
      this.exportFillPath(fillPath, paths.fillStyles, exporter);
      this.exportLinePath(paths.linePaths[i] ?? [], paths.lineStyles, exporter);
    });
    exporter.endShape();
    paths.release();
  }

  /**
   * Adjacent edges with the same style index form one fill; a different index ends it and begins
   * the next. An empty list sends nothing to the exporter.
   */
  private exportFillPath(
    edges: readonly StraightEdge[],
    styles: readonly SWFFillStyle[],
    exporter: IShapeExporter,
  ): void {
    if (!edges.length) return;
    exporter.beginFills();
    let last: StraightEdge | null = null;
    for (const edge of edges) {
      if (edge.fillStyleIdx !== last?.fillStyleIdx) {
        if (last) exporter.endFill();
        // Without a last edge, `exportEdge` moves to the start of the new fill even if the
        // previous fill ended at that point.
        last = null;
        this.beginFill(styles[edge.fillStyleIdx - 1], exporter);
      }
      this.exportEdge(edge, last, exporter);
      last = edge;
    }
    exporter.endFill();
    exporter.endFills();
  }
  /**
   * Index 0 or one past the end of the list finds no style and gives opaque black. A solid colour
   * has its alpha in the top byte: 0x8000ff00 is split into 0x00ff00 and the alpha from 0x80. A
   * type that is neither solid nor a gradient is treated as a bitmap.
   */
  private beginFill(style: SWFFillStyle | undefined, exporter: IShapeExporter): void {
    if (!style) exporter.beginFill(0, 1);
    else if (style.type === FillType.SOLID) exporter.beginFill(style.rgb & 0xffffff, ColorUtils.alpha(style.rgb));
    else if (isGradient(style.type)) exporter.beginGradientFill(...gradientOf(style));
    else exporter.beginBitmapFill(...bitmapOf(style));
  }

  private exportLinePath(
    edges: readonly StraightEdge[],
    styles: readonly SWFLineStyle[],
    exporter: IShapeExporter,
  ): void {
    const first = edges[0];
    if (!first) return;
    exporter.beginLines();
    let closed = true;
    let last: StraightEdge | null = null;
    for (const edge of edges) {
      if (edge.lineStyleIdx !== last?.lineStyleIdx) {
        last = null;
        const style = styles[edge.lineStyleIdx - 1];
        // An index without a style leaves `closed` as it was, so the last style found decides.
        if (style) closed = !style.noClose;
        this.beginLine(style, exporter);
      }
      this.exportEdge(edge, last, exporter);
      last = edge;
    }
    // The outline is closed only if the last edge ends exactly where the first one starts.
    exporter.endLines(closed && last?.toX === first.fromX && last.toY === first.fromY);
  }
  private beginLine(style: SWFLineStyle | undefined, exporter: IShapeExporter): void {
    if (!style) {
      // In Flash, a line width of NaN means that no line is drawn.
      exporter.lineStyle(Number.NaN);
      return;
    }
    const { fillType, noHScaleFlag, noVScaleFlag } = style;
    // A solid fill of the line takes precedence over the line's own colour.
    const color = fillType?.type === FillType.SOLID ? fillType.rgb : style.color;
    // A width of 40 with a divisor of 20 gives 2 pixels. The scale mode names the direction whose
    // scaling leaves the width alone: `noHScaleFlag` by itself gives 'horizontal', both flags give
    // 'none'.
    exporter.lineStyle(
      style.width / this._unitDivisor,
      color & 0xffffff,
      ColorUtils.alpha(color),
      style.pixelHintingFlag,
      noHScaleFlag ? (noVScaleFlag ? 'none' : 'horizontal') : noVScaleFlag ? 'vertical' : 'normal',
      LineCapsStyle.toString(style.startCapsStyle),
      LineCapsStyle.toString(style.endCapsStyle),
      LineJointStyle.toString(style.jointStyle),
      style.miterLimitFactor,
    );
    if (!fillType || fillType.type === FillType.SOLID) return;
    // This has to follow `lineStyle`, which sets up the line that the gradient or bitmap is
    // applied to.
    if (isGradient(fillType.type)) exporter.lineGradientStyle(...gradientOf(fillType));
    else exporter.lineBitmapStyle(...bitmapOf(fillType));
  }

  /** Exports an edge. Moves to its start first, unless the last edge ended there. */
  private exportEdge(edge: StraightEdge, last: StraightEdge | null, exporter: IShapeExporter): void {
    const d = this._unitDivisor;
    // If `last` is null, `last?.toX` is undefined and differs from any number, so the move is
    // made.
    if (last?.toX !== edge.fromX || last.toY !== edge.fromY) exporter.moveTo(edge.fromX / d, edge.fromY / d);
    if (edge instanceof CurvedEdge) exporter.curveTo(edge.controlX / d, edge.controlY / d, edge.toX / d, edge.toY / d);
    else exporter.lineTo(edge.toX / d, edge.toY / d);
  }

  toString(indent: uint = 0): string {
    return listing('ShapeRecords', this.records, indent);
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFShape', { plain: true });
  }
}

/**
 * Repeating and smoothing are decided separately: ROUGH_REPEATING_BITMAP repeats without
 * smoothing, CLIPPED_BITMAP is smoothed without repeating, and REPEATING_BITMAP does both.
 */
function bitmapOf({ type, bitmapId, bitmapMatrix }: SWFFillStyle): BitmapStyle {
  const repeat = type === FillType.REPEATING_BITMAP || type === FillType.ROUGH_REPEATING_BITMAP;
  const smooth = type === FillType.REPEATING_BITMAP || type === FillType.CLIPPED_BITMAP;
  return [bitmapId, bitmapMatrix, repeat, smooth];
}
/** Returns the arguments for a gradient fill or line. The arrays are new, because the drawing keeps them. */
function gradientOf({ type, gradient, gradientMatrix }: SWFFillStyle): GradientStyle {
  // A style without a gradient gives empty lists instead of failing.
  const stops = gradient?.records ?? [];
  return [
    type === FillType.LINEAR_GRADIENT ? 'linear' : 'radial',
    stops.map((stop) => stop.color),
    stops.map((stop) => ColorUtils.alpha(stop.color)),
    stops.map((stop) => stop.ratio),
    gradientMatrix,
    GradientSpreadMode.toString(gradient?.spreadMode),
    GradientInterpolationMode.toString(gradient?.interpolationMode),
    gradient?.focalPoint ?? 0,
  ];
}
