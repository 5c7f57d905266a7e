import { ASError, define, type uint } from '../../../../../kernel/asc';
import type { ByteArray } from '../../../../utils/ByteArray';
import { SWFShape } from '../data/SWFShape';
import type { IShapeExporter } from '../exporters/IShapeExporter';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { SWFData } from '../SWFData';
import { listing } from '../text';
import { IDefinitionTag } from './ITag';
import { Tag } from './Tag';

/**
 * A font. Text is drawn with a font file that is registered under the same name, so the glyphs in a film aren't
 * decoded. `publish` writes `glyphShapeTable` only for fonts that weren't read from a film.
 */
export class TagDefineFont extends Tag implements IDefinitionTag {
  static readonly TYPE: uint = 10;
  characterId: uint = 0;
  glyphShapeTable: SWFShape[] = [];
  /** The undecoded glyph shapes and their offsets, or null if the tag wasn't read from a film. */
  __glyphData: ByteArray | null = null;
  declare readonly unitDivisor: uint;

  parse(data: SWFData, length: uint, _version: uint): void {
    this.characterId = data.readUI16();
    this.__glyphData = data.readView(Math.max(length - 2, 0));
  }
  __publishBody(data: SWFData, _version: uint): void {
    data.writeNumber(2, this.characterId);
    if (this.__glyphData) data.writeBytes(this.__glyphData);
    else this.__publishGlyphs(data, this.glyphShapeTable.length, false);
  }
  /**
   * Writes the offsets of all shapes, counted from the start of these offsets, then the shapes. Glyphs without a shape
   * are empty. If `withCodes` is true, also writes the offset of the character codes, and uses 32-bit offsets where 16
   * bits aren't enough.
   */
  __publishGlyphs(data: SWFData, glyphs: uint, withCodes: boolean): { wideOffsets: boolean } {
    const shapes = new SWFData();
    const offsets: uint[] = [];
    for (let i = 0; i < glyphs; i++) {
      offsets.push(shapes.length);
      (this.glyphShapeTable[i] ?? new SWFShape()).publish(shapes);
    }
    if (withCodes) offsets.push(shapes.length);
    const wideOffsets = withCodes && offsets.length * 2 + shapes.length > 65535;
    const tableLength = offsets.length * (wideOffsets ? 4 : 2);
    for (const offset of offsets)
      if (wideOffsets) data.writeUI32(tableLength + offset);
      else data.writeNumber(2, tableLength + offset);
    data.writeBytes(shapes);
    return { wideOffsets };
  }
  exportFont(exporter: IShapeExporter, glyphIndex: uint): void {
    this.glyphShapeTable[glyphIndex]?.exportShape(exporter);
  }
  clone(): never {
    throw new ASError('Not implemented yet.');
  }
  override __text(indent: uint): string {
    return `ID: ${this.characterId}, Glyphs: ${this.glyphShapeTable.length}${listing('GlyphShapes', this.glyphShapeTable, indent + 2)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineFont', {
      plain: true,
      implements: [IDefinitionTag],
      defaults: { unitDivisor: 1 },
    });
    SWFTagFactory.register(this, 'DefineFont', 1);
  }
}
