/*
 * Puts a two-byte sprite id in front of the action list that `TagDoAction` reads, writes and
 * prints.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { TagDoAction } from './TagDoAction';

/** An old (AVM1) script that initialises a sprite. It is stored, but never run. */
export class TagDoInitAction extends TagDoAction {
  static override readonly TYPE: uint = 59;
  spriteId: uint = 0;

  override parse(data: SWFData, length: uint): void {
    this.spriteId = data.readUI16();
    // The id has used up two bytes, and the parent adds the length to the current position. For 20
    // bytes from 100 this gives 102 + 18 = 120, the end of the tag.
    super.parse(data, length - 2);
  }
  override __publishBody(data: SWFData): void {
    data.writeNumber(2, this.spriteId);
    super.__publishBody(data);
  }
  override __text(indent: uint, flags: uint): string {
    return `SpriteID: ${this.spriteId}, ${super.__text(indent, flags)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDoInitAction', { plain: true });
    SWFTagFactory.register(this, 'DoInitAction', 6);
  }
}
