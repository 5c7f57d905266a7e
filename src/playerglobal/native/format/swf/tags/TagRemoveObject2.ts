/*
 * Removes whatever is at a depth, without naming the character. The inherited `characterId` is
 * neither read, written nor printed, so the content is just the two bytes of the depth.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { TagRemoveObject } from './TagRemoveObject';

export class TagRemoveObject2 extends TagRemoveObject {
  static override readonly TYPE: uint = 28;

  override parse(data: SWFData): void {
    this.depth = data.readUI16();
  }
  override __publishBody(data: SWFData): void {
    data.writeNumber(2, this.depth);
  }
  override __text(): string {
    return `Depth: ${this.depth}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagRemoveObject2', { plain: true });
    SWFTagFactory.register(this, 'RemoveObject2', 3, 2);
  }
}
