/*
 * Fills a new font from the embedded font whose tag is linked to its class.
 */
import { as, define } from '../../../kernel/asc';
import { Font as PublicFont } from '../../text/Font';
import { TagDefineFont } from '../format/swf/tags/TagDefineFont';
import { includeAll } from './includeAll';
import { findTag } from './linkage';

/** The base class of classes that films link to their fonts. */
export class Font extends PublicFont {
  constructor() {
    super();
    // `new.target` is the class being constructed, so a subclass finds its own tag, not that of
    // this base.
    const tag = as(findTag(new.target), TagDefineFont);
    if (tag) this.__copyFrom(PublicFont.__findEmbeddedFontByTag(tag.characterId, tag.root.hash));
  }
  static {
    define(this, 'flash.__native.format.swf.instance::Font');
    includeAll(this, PublicFont);
  }
}
