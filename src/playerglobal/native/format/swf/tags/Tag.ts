import { define, type uint } from '../../../../../kernel/asc';
import type { SWF } from '../SWF';
import { SWFData } from '../SWFData';
import { ITag } from './ITag';

/**
 * The base class of tags. Subclasses read and write the content. `SWFTagFactory.register` sets the type, name, version
 * and level.
 */
export abstract class Tag implements ITag {
  declare type: uint;
  declare readonly name: string;
  declare version: uint;
  declare readonly level: uint;
  declare root: SWF;
  /** True for tags that always use the long form of the header, even for short contents. */
  declare readonly __hasLongHeader: boolean;

  abstract parse(data: SWFData, length: uint, version: uint): void;
  /** Writes the content without the header. */
  abstract __publishBody(data: SWFData, version: uint): void;
  publish(data: SWFData, version: uint = this.version): void {
    const body = new SWFData();
    this.__publishBody(body, version);
    data.writeTagHeader(this.type, body.length, this.__hasLongHeader);
    data.writeBytes(body);
  }

  toString(indent: uint = 0, flags: uint = 0): string {
    return Tag.toStringCommon(this.type, this.name, indent) + this.__text(indent, flags);
  }
  /** Returns the part of `toString` that is specific to this tag. */
  __text(_indent: uint, _flags: uint): string {
    return '';
  }
  static toStringCommon(type: uint, name: string, indent: uint = 0): string {
    return `${' '.repeat(indent)}[${String(type).padStart(2, '0')}:${name}] `;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::Tag', {
      plain: true,
      implements: [ITag],
      defaults: { __hasLongHeader: false },
    });
  }
}
