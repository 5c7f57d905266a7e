/*
 * Reads, writes and draws a shape that blends between a start and an end state. `parse` reads the
 * id and the bounds and leaves the styles and edges unread until `getEdges` needs them. That
 * method fills both edge fields and both style lists together, so it has to run before the lists
 * are used. Publishing copies the unread bytes if nothing has been decoded, and otherwise builds
 * the body anew.
 */
import { ASError, define, type uint } from '../../../../../kernel/asc';
import type { Rectangle } from '../../../../geom/Rectangle';
import { interpolateRecords } from '../data/morph';
import { convertTo, readCount, writeCount } from '../data/records';
import { SWFMorphFillStyle } from '../data/SWFMorphFillStyle';
import { SWFMorphLineStyle } from '../data/SWFMorphLineStyle';
import { SWFRectangle } from '../data/SWFRectangle';
import { SWFShape } from '../data/SWFShape';
import type { IShapeExporter } from '../exporters/IShapeExporter';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { SWFData } from '../SWFData';
import { listing, newLine } from '../text';
import { IDefinitionTag, type ShapeTag } from './ITag';
import { TagWithLazyBody } from './TagWithLazyBody';

const LONG_COUNTS = 2; // as a `level` for `readCount`: allows more than 255 styles

/** A drawing that turns into another one. Both have corresponding edges in the same order. */
export class TagDefineMorphShape extends TagWithLazyBody implements ShapeTag, IDefinitionTag {
  static readonly TYPE: uint = 46;
  characterId: uint = 0;
  startBounds: SWFRectangle = SWFRectangle.__empty();
  endBounds: SWFRectangle = SWFRectangle.__empty();
  startEdges: SWFShape | null = null;
  endEdges: SWFShape | null = null;
  _morphFillStyles: SWFMorphFillStyle[] = [];
  _morphLineStyles: SWFMorphLineStyle[] = [];
  /**
   * The class that reads and writes line styles. A subclass replaces it through the defaults of
   * `define`, so `declare` must not create a field here.
   */
  declare readonly __lineStyleClass: typeof SWFMorphLineStyle;

  parse(data: SWFData, length: uint, _version: uint): void {
    const start = data.position;
    this.characterId = data.readUI16();
    this.startBounds.parse(data);
    this.endBounds.parse(data);
    this.__parseHead(data);
    // The styles and edges stay unread here; `getEdges` and `__publishBody` get them through
    // `__openBody`.
    this.__skipBody(data, start, length);
  }
  /**
   * Hook for fields between the bounds and the body. An override must read exactly what its
   * `__publishHead` writes, or the body would start at the wrong byte.
   */
  __parseHead(_data: SWFData): void {}
  /**
   * Decodes the body on the first call and returns the kept edges afterwards. Throws if there are
   * neither edges nor a body.
   */
  private getEdges(): readonly [start: SWFShape, end: SWFShape] {
    if (this.startEdges && this.endEdges) return [this.startEdges, this.endEdges];
    const data = this.__openBody();
    if (!data) throw new ASError(`Morph ${this.characterId} has no edges`);
    data.readUI32(); // offset of the end edges, which directly follow the start edges
    const fillStyles: SWFMorphFillStyle[] = [];
    const lineStyles: SWFMorphLineStyle[] = [];
    // The order of reading is fixed: fill styles, line styles, start edges, end edges. Each part
    // begins where the one before it ends.
    for (let n = readCount(data, LONG_COUNTS); n > 0; n--) fillStyles.push(new SWFMorphFillStyle(data, this.level));
    for (let n = readCount(data, LONG_COUNTS); n > 0; n--) lineStyles.push(this.readMorphLineStyle(data));
    const edges = [new SWFShape(data), new SWFShape(data)] as const;
    // The fields are assigned after everything has been read, so an error while decoding leaves
    // them as they were.
    [this.startEdges, this.endEdges] = edges;
    this._morphFillStyles = fillStyles;
    this._morphLineStyles = lineStyles;
    return edges;
  }
  private readMorphLineStyle(data: SWFData): SWFMorphLineStyle {
    return new this.__lineStyleClass(data, this.level);
  }

  __publishBody(data: SWFData, _version: uint): void {
    data.writeNumber(2, this.characterId);
    this.startBounds.publish(data);
    this.endBounds.publish(data);
    this.__publishHead(data);
    // Unless start edges are present, the stored bytes are copied unchanged, without decoding.
    // They still begin with the offset of the end edges, so it must not be written separately in
    // this case.
    const body = this.startEdges ? null : this.__openBody();
    if (body) {
      data.writeBytes(body);
      return;
    }
    const [startEdges, endEdges] = this.getEdges();
    // Everything before the end edges goes into a buffer first, because its length is written
    // ahead of it.
    const start = new SWFData();
    writeCount(start, this._morphFillStyles.length, LONG_COUNTS);
    for (const style of this._morphFillStyles) style.publish(start, this.level);
    writeCount(start, this._morphLineStyles.length, LONG_COUNTS);
    // A style in the list may be of another class than this tag's format needs, hence the
    // conversion.
    for (const style of this._morphLineStyles) convertTo(this.__lineStyleClass, style).publish(start, this.level);
    startEdges.publish(start);
    // The offset counts from the byte after this field. If styles and start edges take 120 bytes,
    // it is 120, and the end edges follow directly after them.
    data.writeUI32(start.length);
    data.writeBytes(start);
    endEdges.publish(data);
  }
  __publishHead(_data: SWFData): void {}

  exportShape(exporter: IShapeExporter, ratio: number = 0): void {
    // Has to come before the style lists are used, since decoding is what fills them.
    const [startEdges, endEdges] = this.getEdges();
    // The blended shape is a temporary object, so the decoded start and end states stay unchanged
    // for the next ratio.
    const shape = new SWFShape();
    shape.fillStyles = this._morphFillStyles.map((style) => style.getMorphedFillStyle(ratio));
    shape.lineStyles = this._morphLineStyles.map((style) => style.getMorphedLineStyle(ratio));
    shape.records = interpolateRecords(startEdges.records, endEdges.records, ratio);
    shape.exportShape(exporter);
  }
  /**
   * Blends each side linearly and stores the result in the caller's rectangle. Ratio 0 gives the
   * start bounds and 1 the end bounds; widths of 100 and 300 at a ratio of 0.25 give 100 + 200 *
   * 0.25 = 150.
   */
  exportBounds(rect: Rectangle, ratio: number = 0): Rectangle {
    const { startBounds: a, endBounds: b } = this;
    return rect.__setTo(
      a.x + (b.x - a.x) * ratio,
      a.y + (b.y - a.y) * ratio,
      a.width + (b.width - a.width) * ratio,
      a.height + (b.height - a.height) * ratio,
    );
  }

  clone(): never {
    throw new ASError('Not implemented yet.');
  }
  override __text(indent: uint): string {
    // Printing decodes the body too, which fills the style lists used below. It throws for a morph
    // without edges.
    const [startEdges, endEdges] = this.getEdges();
    return [
      `ID: ${this.characterId}${newLine(indent + 2)}Bounds:`,
      ...this.__bounds().map(([name, bounds]) => `${newLine(indent + 4)}${name}: ${bounds}`),
      listing('FillStyles', this._morphFillStyles, indent + 2, 0, 1),
      listing('LineStyles', this._morphLineStyles, indent + 2, 0, 1),
      startEdges.toString(indent + 2),
      endEdges.toString(indent + 2),
    ].join('');
  }
  /**
   * A separate method so that a subclass can add its own bounds to the printed list.
   */
  __bounds(): [name: string, bounds: SWFRectangle][] {
    return [
      ['StartBounds', this.startBounds],
      ['EndBounds', this.endBounds],
    ];
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineMorphShape', {
      plain: true,
      implements: [IDefinitionTag],
      defaults: { __lineStyleClass: SWFMorphLineStyle },
    });
    SWFTagFactory.register(this, 'DefineMorphShape', 3);
  }
}
