import { define } from '../../../kernel/asc';
import { ElementFormat } from '../../text/engine/ElementFormat';
import { FontLookup, FontPosture, FontWeight } from '../../text/engine/enumerations';
import { FontDescription } from '../../text/engine/FontDescription';
import { StaticText } from '../../text/StaticText';
import { Dirty } from '../display/changes';
import { type SWFTextRecord, TextStyle } from '../format/swf/data/SWFTextRecord';
import type { SWF } from '../format/swf/SWF';
import { TagDefineFont2 } from '../format/swf/tags/TagDefineFont2';
import { TagDefineText } from '../format/swf/tags/TagDefineText';
import { bindTag } from './bindTag';
import { showByDefault } from './linkage';
import { StaticTextInternal } from './StaticTextInternal';

/**
 * A text of a film that never changes. Fonts of the oldest format have no character codes, so text in such a font is
 * neither drawn nor contained in `text`.
 */
export class FilmStaticText extends StaticText {
  declare readonly __internal: StaticTextInternal;
  declare __tag: TagDefineText | null;
  constructor() {
    super();
    this.constructFromTag();
  }
  override __createInternal(): StaticTextInternal {
    return new StaticTextInternal(this);
  }
  override constructFromTag(...tags: unknown[]): void {
    const tag = bindTag(this, tags, TagDefineText);
    if (!tag) return;
    const o = this.__internal;
    o.__bounds = tag.textBounds;
    o.__matrix = tag.textMatrix;
    o.__glyphs = [];
    o.__letters.__identity();
    let pen = 0;
    for (const record of tag.records) {
      if (record.styles & TextStyle.X_OFFSET) pen = record.xOffset;
      pen = this.__add(record, tag.root, pen);
    }
    o.__text = String.fromCharCode(...o.__glyphs.map(({ charCode }) => charCode));
    this.__setDirty(Dirty.CONTENT);
  }
  /** Adds the glyphs of a text record to the text. Returns the x position at which the next record begins. */
  __add({ fontId, textHeight, textColor, level, yOffset, glyphEntries }: SWFTextRecord, film: SWF, x: number): number {
    const font = film.getDefinitionTag(fontId);
    if (!(font instanceof TagDefineFont2)) return x;
    const { NORMAL } = FontWeight;
    const description = new FontDescription(font.fontName, NORMAL, FontPosture.NORMAL, FontLookup.EMBEDDED_CFF);
    description.__setCharacterId(font.characterId, film.hash ?? '');
    const alpha = level > 1 ? (textColor >>> 24) / 255 : 1;
    const format = new ElementFormat(description, textHeight, textColor & 0xffffff, alpha);
    let pen = x;
    for (const { index, advance } of glyphEntries) {
      this.__internal.__glyphs.push({ format, charCode: font.codeTable[index] ?? 0, x: pen, y: yOffset });
      pen += advance;
    }
    const instance = format.__getInstance();
    const ascent = instance?.textTypoAscent(textHeight) ?? 0;
    const height = ascent + (instance?.textTypoDescent(textHeight) ?? 0);
    const overhang = textHeight / 4; // for letters that extend to the left, such as "j"
    this.__internal.__letters.__expand(x - overhang, yOffset - ascent, pen + textHeight + overhang - x, height);
    return pen;
  }
  static {
    define(this, 'flash.__native.format.swf.instance::StaticText');
    showByDefault(this, TagDefineText);
  }
}
