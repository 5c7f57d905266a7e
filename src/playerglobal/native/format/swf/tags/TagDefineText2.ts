/*
 * Gives tag type 33 a class of its own, registered as `DefineText2`; parsing and publishing are
 * inherited unchanged from `TagDefineText`.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { TagDefineText } from './TagDefineText';

/** A static text whose colours have alpha. */
export class TagDefineText2 extends TagDefineText {
  static override readonly TYPE: uint = 33;
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineText2', { plain: true });
    SWFTagFactory.register(this, 'DefineText2', 3, 2);
  }
}
