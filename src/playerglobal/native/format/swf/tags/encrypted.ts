// Tags whose names are known, but not the format of their content.
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { TagUnknown } from './TagUnknown';

/**
 * Makes a class for one tag code. Its constructor takes no arguments and hands the code to
 * `TagUnknown`, which does the reading and writing.
 */
function namedTag(name: string, type: uint): typeof TagUnknown & { readonly TYPE: uint } {
  const c = class extends TagUnknown {
    static readonly TYPE = type;
    constructor() {
      super(type);
    }
  };
  define(c, name, { plain: true });
  // Registers the name without its qualifier and "Tag": "…etc::TagSWFEncryptActions" becomes
  // "SWFEncryptActions".
  SWFTagFactory.register(c, name.slice(name.indexOf('::Tag') + '::Tag'.length), 0);
  return c;
}
export const TagSWFEncryptActions = namedTag('flash.__native.format.swf.tags.etc::TagSWFEncryptActions', 253);
export const TagSWFEncryptSignature = namedTag('flash.__native.format.swf.tags.etc::TagSWFEncryptSignature', 255);
