import { as, define, type int, type uint } from '../../../kernel/asc';
import { BitmapData } from '../../display/BitmapData';
import { IDefinitionBitsTag } from '../format/swf/tags/ITag';
import { includeAll } from './includeAll';
import { findTag } from './linkage';
import { pictureOf } from './pictures';

/**
 * The base class of classes that films link to their pictures. A new object contains the picture. If no film links one
 * to the class, it is a plain bitmap of the given size and colour.
 */
export class FilmBitmapData extends BitmapData {
  constructor(width: int, height: int, transparent = true, fillColor: uint = 0xffffffff) {
    const tag = as(findTag(new.target), IDefinitionBitsTag);
    const picture = tag && pictureOf(tag);
    if (picture) {
      super(picture._width, picture._height, picture._transparent, 0);
      this.__share(picture);
    } else super(width, height, transparent, fillColor);
  }
  static {
    define(this, 'flash.__native.format.swf.instance::BitmapData', { plain: true });
    includeAll(this);
  }
}
