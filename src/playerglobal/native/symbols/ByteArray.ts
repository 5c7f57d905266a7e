import { as, define } from '../../../kernel/asc';
import { ByteArray as PublicByteArray } from '../../utils/ByteArray';
import { TagDefineBinaryData } from '../format/swf/tags/media';
import { includeAll } from './includeAll';
import { findTag } from './linkage';

/** The base class of classes that are linked to binary data of films. Each instance has its own copy. */
export class ByteArray extends PublicByteArray {
  constructor() {
    super();
    const tag = as(findTag(new.target), TagDefineBinaryData);
    if (tag) this.__fromByteArray(tag.binaryData, true);
  }
  static {
    define(this, 'flash.__native.format.swf.instance::ByteArray', { plain: true });
    includeAll(this, PublicByteArray);
  }
}
