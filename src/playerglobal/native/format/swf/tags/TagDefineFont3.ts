import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { TagDefineFont2 } from './TagDefineFont2';

/** A font whose glyph shapes have 20 times the resolution of a `TagDefineFont2`. Its character codes have 16 bits. */
export class TagDefineFont3 extends TagDefineFont2 {
  static override readonly TYPE: uint = 75;
  override wideCodes: boolean = true;
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineFont3', { plain: true, defaults: { unitDivisor: 20 } });
    SWFTagFactory.register(this, 'DefineFont3', 8, 2);
  }
}
