/*
 * Reads and writes a frame's name, followed by an optional byte that marks it as a named anchor.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { Tag } from './Tag';

/** Labels the frame that the next `TagShowFrame` completes. */
export class TagFrameLabel extends Tag {
  static readonly TYPE: uint = 43;
  frameName: string | null = null;
  namedAnchorFlag = false;

  parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.frameName = data.readString();
    // Without this byte the flag stays false. A 4-byte tag named `go` uses three bytes for the
    // name and its closing zero, which leaves one for the flag.
    if (data.position < end) this.namedAnchorFlag = data.readUI8() === 1;
  }
  __publishBody(data: SWFData): void {
    data.writeString(this.frameName);
    // Written only when true, because `parse` takes a missing byte as false.
    if (this.namedAnchorFlag) data.writeUI8(1);
  }
  override __text(): string {
    return `Name: ${this.frameName}${this.namedAnchorFlag ? ', NamedAnchor = true' : ''}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagFrameLabel', { plain: true });
    SWFTagFactory.register(this, 'FrameLabel', 3);
  }
}
