/*
 * Fills a bitmap with a copy of the picture that the `media` port returns for a tag. The
 * constructor runs `constructFromTag` without arguments, after the base class has stored the given
 * data. The tag is dropped when `__stopAllMovieClips` gets the id of the same film.
 */
import type { IDefinitionTag, SWF, TagDefineBits } from '../../../contracts/film';
import { media } from '../../../contracts/ports';
import { as, define, type int } from '../../../kernel/asc';
import { Bitmap as PublicBitmap } from '../../display/Bitmap';
import type { BitmapData } from '../../display/BitmapData';
import { IDefinitionBitsTag } from '../format/swf/tags/ITag';
import { bindDisplayTag } from './bindTag';

/** A picture of a film. Each has pixels of its own. */
export class Bitmap extends PublicBitmap {
  declare __tag: IDefinitionBitsTag | null;
  declare __constructed: boolean;
  constructor(bitmapData: BitmapData | null = null, pixelSnapping = 'auto', smoothing = false) {
    super(bitmapData, pixelSnapping, smoothing);
    this.constructFromTag();
  }
  override presetTag(tag: IDefinitionTag | SWF): void {
    this.__tag = as(tag, IDefinitionBitsTag);
  }
  override constructFromTag(...tags: unknown[]): void {
    const tag = bindDisplayTag(this, tags, IDefinitionBitsTag);
    // Without a tag, the data given to the constructor stays. With a tag for which there is no
    // picture, it becomes null.
    if (tag) this.bitmapData = (media.picture(tag as TagDefineBits)?.clone() as BitmapData | undefined) ?? null;
  }
  __renew(): void {
    this.__constructed = false;
  }
  override __stopAllMovieClips(unload: boolean, swfUID: int): void {
    // A negative id matches no film, so the tag is kept.
    if (swfUID > -1 && swfUID === this.__internal.__swfUID) this.__tag = null;
    super.__stopAllMovieClips(unload, swfUID);
  }
  static {
    define(this, 'flash.__native.format.swf.instance::Bitmap', { defaults: { __tag: null, __constructed: false } });
  }
}
