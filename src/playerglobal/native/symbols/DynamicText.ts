/*
 * Sets up a text field from the tag of a film. `constructFromTag` copies the size and the flags
 * straight into the field's content, then `takeFormat` fills the default format and picks the
 * font, and the initial text comes after that. The layout is invalidated last, when the content is
 * complete.
 */
import { define, iscl } from '../../../kernel/asc';
import { Font } from '../../text/Font';
import { TextField } from '../../text/TextField';
import { EditTextFlag, EditTextFlag2, TagDefineEditText } from '../format/swf/tags/TagDefineEditText';
import { TagDefineFont2 } from '../format/swf/tags/TagDefineFont2';
import { setHTML } from '../text/fieldHTML';
import type { TextContent } from '../text/TextContent';
import { bindTag } from './bindTag';
import { findLinked, showByDefault } from './linkage';

const TWIPS = 20;
const ALIGN = ['left', 'right', 'center', 'justify'];
/**
 * Cuts off the fraction towards zero: 50 twips become 2 pixels, and -50 become -2.
 */
const toPixels = (twips: number): number => Math.trunc(twips / TWIPS);

/** A text field of a film. When a timeline shows it again after it was removed, it starts with its initial text. */
export class DynamicText extends TextField {
  declare __tag: TagDefineEditText | null;
  constructor() {
    super();
    this.constructFromTag();
  }
  override constructFromTag(...tags: unknown[]): void {
    // Without a tag, the field stays as the constructor of `TextField` has left it.
    const tag = bindTag(this, tags, TagDefineEditText);
    if (!tag) return;
    const { bounds, flags1, flags2, initialText } = tag;
    const content = this.__internal.__content;
    content.width = bounds.width;
    content.height = bounds.height;
    content.wordWrap = (flags1 & EditTextFlag.WORD_WRAP) !== 0;
    content.multiline = (flags1 & EditTextFlag.MULTILINE) !== 0;
    content.displayAsPassword = (flags1 & EditTextFlag.PASSWORD) !== 0;
    content.type = flags1 & EditTextFlag.READ_ONLY ? 'dynamic' : 'input';
    content.maxChars = tag.maxLength;
    content.selectable = !(flags2 & EditTextFlag2.NO_SELECT);
    content.autoSize = flags2 & EditTextFlag2.AUTO_SIZE ? 'left' : 'none';
    content.border = content.background = (flags2 & EditTextFlag2.BORDER) !== 0;
    takeFormat(content, tag);
    // Text is read as HTML only if the tag says so; otherwise its markup would show up as plain
    // characters. A missing text counts as empty.
    if (initialText && flags2 & EditTextFlag2.HTML) setHTML(content, initialText);
    else content.setText(initialText ?? '');
    content.invalidateLayout();
  }
  override toString(): string {
    return '[object DynamicText]';
  }
  static {
    define(this, 'flash.__native.format.swf.instance::DynamicText');
    showByDefault(this, TagDefineEditText);
  }
}

/**
 * Changes the default format in place, so values that the tag doesn't have keep their defaults.
 */
function takeFormat(content: TextContent, tag: TagDefineEditText): void {
  const { flags1, flags2, fontHeight, textColor } = tag;
  const format = content.defaultTextFormat;
  if (flags1 & EditTextFlag.HAS_TEXT_COLOR) format._color = textColor;
  // The size is rounded, unlike the margins: 250 twips give 13, not 12.
  if (fontHeight) format._size = Math.round(fontHeight / TWIPS);
  if (flags2 & EditTextFlag2.HAS_LAYOUT) {
    format._align = ALIGN[tag.align] ?? 'left';
    format._leftMargin = toPixels(tag.leftMargin);
    format._rightMargin = toPixels(tag.rightMargin);
    format._indent = toPixels(tag.indent);
    format._leading = toPixels(tag.leading);
  }
  const font = tag.root.getDefinitionTag(tag.fontId);
  const name = font instanceof TagDefineFont2 ? font.fontName : null;
  // A font class takes precedence over the font id, even if no font can be made from it. The name
  // is then the fallback, and `embedFonts` stays false.
  const embedded = tag.fontClass ? fontOfClass(tag) : name && findFont(name, tag);
  format._font = embedded || name;
  content.embedFonts = Boolean(embedded);
  format.__setEmbedFonts(content.embedFonts).__validate().__forgetFont();
}
/**
 * Prefers the font with this id in the same film, then accepts an embedded font that is found by
 * its name alone.
 */
const findFont = (name: string, { fontId, root }: TagDefineEditText): Font | null =>
  Font.__findEmbeddedFont(name, fontId, root.hash) ?? Font.__findEmbeddedFont(name);

/** Returns an instance of the font class that the tag names. All text fields created from the tag share it. */
function fontOfClass(tag: TagDefineEditText): Font | null {
  // The instance is stored in the tag, so the class is looked up only until one exists. A class
  // that isn't a `Font` is ignored, and null is returned.
  const type = tag.fontClassIns ? null : findLinked(tag.root, tag.fontClass!);
  if (type && iscl(type, Font)) tag.fontClassIns = new (type as new () => Font)();
  return tag.fontClassIns as Font | null;
}
