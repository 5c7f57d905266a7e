import { define, type uint } from '../../../../../kernel/asc';
import type { ITag } from '../tags/ITag';
import { TagUnknown } from '../tags/TagUnknown';

interface TagClass {
  new (): ITag;
  /** The code of its tags. */
  readonly TYPE: uint;
}

/** The kinds of tags by their codes. Each registers itself. */
export class SWFTagFactory {
  static readonly sTypeToClass = new Map<uint, TagClass>();

  /** `version` is that of the format, `level` the generation within a family. */
  static register(c: TagClass, name: string, version: uint, level: uint = 1): void {
    SWFTagFactory.sTypeToClass.set(c.TYPE, c);
    SWFTagFactory.describe(c, name, version, level);
  }
  /** For a kind that is only written: read, it stays unknown. */
  static describe(c: TagClass, name: string, version: uint, level: uint = 1): void {
    for (const [key, value] of Object.entries({ type: c.TYPE, name, version, level }))
      Object.defineProperty(c.prototype, key, { value, writable: true, configurable: true });
  }
  static create(type: uint): ITag {
    const c = SWFTagFactory.sTypeToClass.get(type);
    return c ? new c() : new TagUnknown(type);
  }
  static {
    define(this, 'flash.__native.format.swf.factories::SWFTagFactory', { plain: true });
  }
}
