/*
 * Reads, writes and draws a static shape. `parse` reads the id and bounds and leaves the records
 * unread; `__getShapes` decodes them when drawing or printing asks for them. Later generations
 * inherit this path and change it through the two head hooks and through `level`, which is passed
 * on when records are read or written.
 */
import { ASError, define, type uint } from '../../../../../kernel/asc';
import type { Rectangle } from '../../../../geom/Rectangle';
import { SWFRectangle } from '../data/SWFRectangle';
import { SWFShapeWithStyle } from '../data/SWFShapeWithStyle';
import type { IShapeExporter } from '../exporters/IShapeExporter';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { IDefinitionTag, type ShapeTag } from './ITag';
import { TagWithLazyBody } from './TagWithLazyBody';

/**
 * A drawing. Each later generation of this tag adds something: `TagDefineShape2` more than 255 styles,
 * `TagDefineShape3` alpha, and `TagDefineShape4` caps, joints and fills of lines.
 */
export class TagDefineShape extends TagWithLazyBody implements ShapeTag, IDefinitionTag {
  static readonly TYPE: uint = 2;
  characterId: uint = 0;
  shapeBounds: SWFRectangle = SWFRectangle.__empty();
  shapes: SWFShapeWithStyle | null = null;

  parse(data: SWFData, length: uint, _version: uint): void {
    const start = data.position;
    this.characterId = data.readUI16();
    this.shapeBounds.parse(data);
    this.__parseHead(data);
    this.__skipBody(data, start, length);
  }
  /**
   * Hook for fields between the bounds and the records. It has to read exactly what
   * `__publishHead` writes.
   */
  __parseHead(_data: SWFData): void {}

  __publishBody(data: SWFData, _version: uint): void {
    // As long as `shapes` is null, the stored bytes are copied without decoding. Once there is a
    // decoded shape, that one is published, so changes to it reach the output.
    const body = this.shapes ? null : this.__openBody();
    data.writeNumber(2, this.characterId);
    this.shapeBounds.publish(data);
    this.__publishHead(data);
    if (body) data.writeBytes(body);
    else this.__getShapes().publish(data, this.level);
  }
  __publishHead(_data: SWFData): void {}

  /**
   * Decodes on the first call and keeps the result, so later calls return the same object. Throws
   * if there is neither a shape nor a body to read.
   */
  __getShapes(): SWFShapeWithStyle {
    const body = this.shapes ? null : this.__openBody();
    if (body) this.shapes = new SWFShapeWithStyle(body, this.level);
    if (!this.shapes) throw new ASError(`Shape ${this.characterId} has no records`);
    return this.shapes;
  }
  exportShape(exporter: IShapeExporter, _ratio: number = 0): void {
    this.__getShapes().exportShape(exporter);
  }
  /**
   * The ratio has no effect, as the shape doesn't morph. The result goes into the caller's
   * rectangle.
   */
  exportBounds(rect: Rectangle, _ratio: number = 0): Rectangle {
    return rect.__copyFrom(this.shapeBounds);
  }
  clone(): never {
    throw new ASError('Not implemented yet.');
  }
  override __text(indent: uint): string {
    return `ID: ${this.characterId}, Bounds: ${this.shapeBounds}${this.__getShapes().toString(indent + 2)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineShape', { plain: true, implements: [IDefinitionTag] });
    SWFTagFactory.register(this, 'DefineShape', 1);
  }
}
