import { as, define } from '../../../kernel/asc';
import { ByteArray } from '../../utils/ByteArray';
import { TagDefineBinaryData } from '../format/swf/tags/media';
import { includeAll } from './includeAll';
import { findTag } from './linkage';

/** The base class of classes that films link to their binary data. Each object contains its own copy of the data. */
export class FilmByteArray extends ByteArray {
  constructor() {
    super();
    const tag = as(findTag(new.target), TagDefineBinaryData);
    if (tag) this.__fromByteArray(tag.binaryData, true);
  }
  static {
    define(this, 'flash.__native.format.swf.instance::ByteArray', { plain: true });
    includeAll(this);
  }
}
