/*
 * Turns on the language code in the inherited methods: a `langCodeLength` of 1 makes them read,
 * write and print it. It stands between the flag byte and the codes.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { TagDefineFontInfo } from './TagDefineFontInfo';

/** Like `TagDefineFontInfo`, but with a language code. */
export class TagDefineFontInfo2 extends TagDefineFontInfo {
  static override readonly TYPE: uint = 62;
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineFontInfo2', {
      plain: true,
      defaults: { langCodeLength: 1 },
    });
    SWFTagFactory.register(this, 'DefineFontInfo2', 6, 2);
  }
}
