/*
 * Registers a second tag with the same layout as its base class but its own number and level.
 * Reading, writing and cloning are inherited without changes.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { TagDefineBitsLossless } from './TagDefineBitsLossless';

/** A losslessly compressed picture with alpha. Its colours are premultiplied. */
export class TagDefineBitsLossless2 extends TagDefineBitsLossless {
  static override readonly TYPE: uint = 36;
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineBitsLossless2', { plain: true });
    SWFTagFactory.register(this, 'DefineBitsLossless2', 3, 2);
  }
}
