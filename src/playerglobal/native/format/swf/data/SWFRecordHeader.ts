/*
 * Describes how many bytes a tag takes up, split into header and content.
 */
import { define, type uint } from '../../../../../kernel/asc';

/** The header of a tag. Lengths are in bytes. */
export class SWFRecordHeader {
  type: uint = 0;
  contentLength: uint = 0;
  headerLength: uint = 0;

  /**
   * Computed on each access, so it follows changes of either part: 6 and 100 give 106.
   */
  get tagLength(): uint {
    return this.headerLength + this.contentLength;
  }
  toString(): string {
    const { type, headerLength, contentLength } = this;
    return `[SWFRecordHeader] type: ${type}, headerLength: ${headerLength}, contentlength: ${contentLength}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFRecordHeader', { plain: true });
  }
}
