/*
 * Reads and writes the id of a character and the depth from which it is removed, two bytes each.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { IDisplayListTag } from './ITag';
import { Tag } from './Tag';

/** Removes the object at a depth. */
export class TagRemoveObject extends Tag {
  static readonly TYPE: uint = 5;
  /**
   * Only declared, with its default of 0 on the prototype, so tags that never set it, such as a
   * parsed `TagRemoveObject2`, have no field of their own for it.
   */
  declare characterId: uint;
  depth: uint = 0;

  parse(data: SWFData): void {
    this.characterId = data.readUI16();
    this.depth = data.readUI16();
  }
  __publishBody(data: SWFData): void {
    data.writeNumber(2, this.characterId);
    data.writeNumber(2, this.depth);
  }
  override __text(): string {
    return `CharacterID: ${this.characterId}, Depth: ${this.depth}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagRemoveObject', {
      plain: true,
      implements: [IDisplayListTag],
      defaults: { characterId: 0 },
    });
    SWFTagFactory.register(this, 'RemoveObject', 1);
  }
}
