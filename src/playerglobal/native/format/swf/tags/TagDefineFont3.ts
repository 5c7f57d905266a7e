import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { TagDefineFont2 } from './TagDefineFont2';

/** Its glyphs are drawn 20 times as fine, and its codes are always wide. */
export class TagDefineFont3 extends TagDefineFont2 {
  static override readonly TYPE: uint = 75;
  override wideCodes: boolean = true;
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineFont3', { plain: true, defaults: { unitDivisor: 20 } });
    SWFTagFactory.register(this, 'DefineFont3', 8, 2);
  }
}
