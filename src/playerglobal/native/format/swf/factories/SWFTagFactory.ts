import { define, type uint } from '../../../../../kernel/asc';
import type { ITag } from '../tags/ITag';
import { TagUnknown } from '../tags/TagUnknown';

interface TagClass {
  new (): ITag;
  /** The number of this type of tag in the file format, such as 26 for "PlaceObject2". */
  readonly TYPE: uint;
}

/** Creates tags by their type. Each tag class registers itself. */
export class SWFTagFactory {
  static readonly sTypeToClass = new Map<uint, TagClass>();

  /**
   * Registers the class that reads tags of its type. `version` is the version of the format that introduced the tag,
   * `level` the generation within a family, such as 3 for "DefineShape3".
   */
  static register(c: TagClass, name: string, version: uint, level: uint = 1): void {
    SWFTagFactory.sTypeToClass.set(c.TYPE, c);
    SWFTagFactory.describe(c, name, version, level);
  }
  /**
   * Sets the type and name of a tag class without registering it. Such tags can be written, but are read as
   * `TagUnknown`.
   */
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
