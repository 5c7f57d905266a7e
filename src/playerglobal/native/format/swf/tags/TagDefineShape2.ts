/*
 * Inherits all reading, writing and drawing from `TagDefineShape`; just the type code and the
 * registration, with 2 as its last number, are its own.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { TagDefineShape } from './TagDefineShape';

/** A drawing that can have more than 255 styles. */
export class TagDefineShape2 extends TagDefineShape {
  static override readonly TYPE: uint = 22;
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineShape2', { plain: true });
    SWFTagFactory.register(this, 'DefineShape2', 2, 2);
  }
}
