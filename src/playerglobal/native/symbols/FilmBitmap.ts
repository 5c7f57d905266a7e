/*
 * Turns the picture of a tag into the content of a bitmap. The constructor runs `constructFromTag`
 * without arguments, once the base class has stored the given data, and the static block registers
 * the class as the default for both kinds of picture tags.
 */
import { define } from '../../../kernel/asc';
import { Bitmap } from '../../display/Bitmap';
import { BitmapData } from '../../display/BitmapData';
import { IDefinitionBitsTag } from '../format/swf/tags/ITag';
import { TagDefineBits } from '../format/swf/tags/TagDefineBits';
import { TagDefineBitsLossless } from '../format/swf/tags/TagDefineBitsLossless';
import { bindTag } from './bindTag';
import { includeAll } from './includeAll';
import { showByDefault } from './linkage';
import { pictureOf } from './pictures';

/** Shows a picture of a film. Each instance has its own copy of the pixels, which game code can change. */
export class FilmBitmap extends Bitmap {
  declare __tag: IDefinitionBitsTag | null;
  constructor(bitmapData: BitmapData | null = null, pixelSnapping = 'auto', smoothing = false) {
    super(bitmapData, pixelSnapping, smoothing);
    this.constructFromTag();
  }
  override constructFromTag(...tags: unknown[]): void {
    const tag = bindTag(this, tags, IDefinitionBitsTag);
    // Replaces the data given to the constructor, which stays only if there is no tag.
    if (tag) this.bitmapData = BitmapData.__showing(pictureOf(tag));
  }
  static {
    define(this, 'flash.__native.format.swf.instance::Bitmap');
    includeAll(this);
    showByDefault(this, TagDefineBits, TagDefineBitsLossless);
  }
}
