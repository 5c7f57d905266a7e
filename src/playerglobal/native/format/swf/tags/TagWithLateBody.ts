import { define, type uint } from '../../../../../kernel/asc';
import { SWFData } from '../SWFData';
import { Tag } from './Tag';

/** A drawing's tag: only its head is read with the film, its body at the first need. */
export abstract class TagWithLateBody extends Tag {
  _swfData: SWFData | null = null; // the film's; null when the tag was not read from one
  _swfDataPosition: uint = 0; // where the body begins
  private swfDataEnd: uint = 0;

  /** The rest of a tag of `length` bytes, whose content began at `start`, is its body. */
  __keepBody(data: SWFData, start: uint, length: uint): void {
    this._swfData = data;
    this._swfDataPosition = data.position;
    this.swfDataEnd = Math.max(start + length, data.position);
    data.position = this.swfDataEnd;
  }
  /** The body, with a position of its own and an end that no damaged record gets over. */
  __openBody(): SWFData | null {
    return this._swfData && new SWFData(this._swfData, this._swfDataPosition, this.swfDataEnd);
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagWithLateBody', { plain: true });
  }
}
