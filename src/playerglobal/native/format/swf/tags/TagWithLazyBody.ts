import { define, type uint } from '../../../../../kernel/asc';
import { SWFData } from '../SWFData';
import { Tag } from './Tag';

/**
 * The base class of tags that define drawings. Their content begins with the id and the bounds, which are read at once.
 * The rest is called the body, and is read on first use.
 */
export abstract class TagWithLazyBody extends Tag {
  private _swfData: SWFData | null = null; // the film's bytes, or null if the tag wasn't read from a film
  private _swfDataPosition: uint = 0; // start of the body
  private swfDataEnd: uint = 0;

  /**
   * Remembers that the body begins at the position of `data`, and moves past it. `start` is the position of the tag's
   * whole content, `length` its length in bytes. The body ends where the content ends.
   */
  __skipBody(data: SWFData, start: uint, length: uint): void {
    this._swfData = data;
    this._swfDataPosition = data.position;
    this.swfDataEnd = Math.max(start + length, data.position);
    data.position = this.swfDataEnd;
  }
  /** Returns the body as separate data, so that damaged records can't read past its end. */
  __openBody(): SWFData | null {
    return this._swfData && new SWFData(this._swfData, this._swfDataPosition, this.swfDataEnd);
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagWithLazyBody', { plain: true });
  }
}
