/*
 * Inherits its whole behaviour from the earlier shape tags and adds just a type code and a
 * registration with 3 as its last number.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { TagDefineShape2 } from './TagDefineShape2';

/** A drawing whose colours have alpha. */
export class TagDefineShape3 extends TagDefineShape2 {
  static override readonly TYPE: uint = 32;
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineShape3', { plain: true });
    SWFTagFactory.register(this, 'DefineShape3', 3, 3);
  }
}
