/*
 * Reads and writes the definition of a text field, in which most values are optional. Two flags
 * bytes near the start tell which values follow, so `parse` and `__publishBody` have to test the
 * same flags in the same order. Before writing, `setFlags` brings the flags up to date with the
 * fields. Values that are absent keep the defaults of their fields.
 */
import { define, type int, type uint } from '../../../../../kernel/asc';
import { copyFields } from '../data/records';
import { SWFRectangle } from '../data/SWFRectangle';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { IDefinitionTag } from './ITag';
import { Tag } from './Tag';

/** The first flags byte of a text field. */
export const EditTextFlag = {
  HAS_TEXT: 0x80,
  WORD_WRAP: 0x40,
  MULTILINE: 0x20,
  PASSWORD: 0x10,
  READ_ONLY: 0x08,
  HAS_TEXT_COLOR: 0x04,
  HAS_MAX_LENGTH: 0x02,
  HAS_FONT: 0x01,
} as const;
/** The second flags byte of a text field. */
export const EditTextFlag2 = {
  HAS_FONT_CLASS: 0x80,
  AUTO_SIZE: 0x40,
  HAS_LAYOUT: 0x20,
  NO_SELECT: 0x10,
  BORDER: 0x08,
  WAS_STATIC: 0x04,
  HTML: 0x02,
  USE_OUTLINES: 0x01,
} as const;

/** A text field. `publish` sets the HAS flags of all values that differ from their defaults. */
export class TagDefineEditText extends Tag implements IDefinitionTag {
  static readonly TYPE: uint = 37;
  characterId: uint = 0;
  bounds: SWFRectangle = SWFRectangle.__empty();
  flags1: uint = 0; // the first flags byte, see `EditTextFlag`
  flags2: uint = 0; // the second flags byte, see `EditTextFlag2`
  fontId: uint = 0;
  fontClass: string | null = null;
  fontHeight: uint = 0; // in twips, like the margins, indent and leading
  textColor: uint = 0;
  maxLength: uint = 0;
  align: uint = 0; // 0: left, 1: right, 2: centre, 3: justified
  leftMargin: uint = 0;
  rightMargin: uint = 0;
  indent: int = 0;
  leading: int = 0;
  variableName: string = '';
  /**
   * Null means that there is no text, while an empty string is a text and is stored as one.
   */
  initialText: string | null = null;
  /** The instance of `fontClass`, shared by all text fields created from this tag. */
  declare fontClassIns: object | null;

  parse(data: SWFData): void {
    this.characterId = data.readUI16();
    this.bounds.parse(data);
    const flags1 = data.readUI8();
    const flags2 = data.readUI8();
    // The bytes are kept whole, so that flags without a value, such as `WORD_WRAP`, are written
    // back unchanged.
    this.flags1 = flags1;
    this.flags2 = flags2;
    const hasFont = flags1 & EditTextFlag.HAS_FONT;
    const hasFontClass = flags2 & EditTextFlag2.HAS_FONT_CLASS;
    if (hasFont) this.fontId = data.readUI16();
    if (hasFontClass) this.fontClass = data.readString();
    // The height is stored once, after the font's id or class name, whichever is present.
    if (hasFont || hasFontClass) this.fontHeight = data.readUI16();
    if (flags1 & EditTextFlag.HAS_TEXT_COLOR) this.textColor = data.readRGBA();
    if (flags1 & EditTextFlag.HAS_MAX_LENGTH) this.maxLength = data.readUI16();
    // The five layout values share one flag, so they are either all present or all absent.
    if (flags2 & EditTextFlag2.HAS_LAYOUT) {
      this.align = data.readUI8();
      this.leftMargin = data.readUI16();
      this.rightMargin = data.readUI16();
      this.indent = data.readSI16();
      this.leading = data.readSI16();
    }
    // Has no flag. It is present even if it is empty.
    this.variableName = data.readString();
    if (flags1 & EditTextFlag.HAS_TEXT) this.initialText = data.readString();
  }

  /**
   * Only adds flags and never clears one. A colour of 0 that was read from a film therefore stays
   * in the tag, because its flag is still set. To remove an optional value, clear its flag as well
   * as the field.
   */
  private setFlags(): void {
    const { fontClass, align, leftMargin, rightMargin, indent, leading } = this;
    if (fontClass !== null) this.flags2 |= EditTextFlag2.HAS_FONT_CLASS;
    if (align || leftMargin || rightMargin || indent || leading) this.flags2 |= EditTextFlag2.HAS_LAYOUT;
    // The height can't be stored without a font or a class name. A height of 240 with neither sets
    // `HAS_FONT`, which writes the font id 0 and then 240.
    if (this.fontId || (this.fontHeight && fontClass === null)) this.flags1 |= EditTextFlag.HAS_FONT;
    // A colour of 0 is the default and doesn't set the flag by itself.
    if (this.textColor) this.flags1 |= EditTextFlag.HAS_TEXT_COLOR;
    if (this.maxLength) this.flags1 |= EditTextFlag.HAS_MAX_LENGTH;
    // Compares with null, so that an empty text is kept.
    if (this.initialText !== null) this.flags1 |= EditTextFlag.HAS_TEXT;
  }
  __publishBody(data: SWFData): void {
    // Has to run before the flags are read below, because they are written ahead of the values
    // that they announce.
    this.setFlags();
    const { flags1, flags2 } = this;
    const hasFont = flags1 & EditTextFlag.HAS_FONT;
    const hasFontClass = flags2 & EditTextFlag2.HAS_FONT_CLASS;
    data.writeNumber(2, this.characterId);
    this.bounds.publish(data);
    data.writeUI8(flags1);
    data.writeUI8(flags2);
    if (hasFont) data.writeNumber(2, this.fontId);
    if (hasFontClass) data.writeString(this.fontClass);
    if (hasFont || hasFontClass) data.writeNumber(2, this.fontHeight);
    if (flags1 & EditTextFlag.HAS_TEXT_COLOR) data.writeRGBA(this.textColor);
    if (flags1 & EditTextFlag.HAS_MAX_LENGTH) data.writeNumber(2, this.maxLength);
    // Writes all five values even if only one differs from 0, because the reader expects all of
    // them.
    if (flags2 & EditTextFlag2.HAS_LAYOUT) {
      data.writeNumber(1, this.align);
      data.writeNumber(2, this.leftMargin);
      data.writeNumber(2, this.rightMargin);
      // The indent and leading may be negative, unlike the margins.
      data.writeSI16(this.indent);
      data.writeSI16(this.leading);
    }
    data.writeString(this.variableName);
    if (flags1 & EditTextFlag.HAS_TEXT) data.writeString(this.initialText);
  }

  clone(): TagDefineEditText {
    // Copies the instance's own fields without `root`, so the clone isn't tied to the film of the
    // original.
    const { root: _root, ...fields } = this;
    return copyFields(fields, new TagDefineEditText());
  }
  override __text(): string {
    // An empty text is left out here, just like null.
    const text = this.initialText ? `Text: ${this.initialText}, ` : '';
    const variable = this.variableName ? `VariableName: ${this.variableName}, ` : '';
    return `ID: ${this.characterId}, ${text}${variable}Bounds: ${this.bounds}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineEditText', {
      plain: true,
      implements: [IDefinitionTag],
      defaults: { fontClassIns: null },
    });
    SWFTagFactory.register(this, 'DefineEditText', 4);
  }
}
