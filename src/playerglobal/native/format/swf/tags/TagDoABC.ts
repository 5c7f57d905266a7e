import { define, type uint } from '../../../../../kernel/asc';
import { ByteArray } from '../../../../utils/ByteArray';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { Tag } from './Tag';

/** Compiled scripts. Scripts of films never run, so this tag can only be written; it is read as `TagUnknown`. */
export class TagDoABC extends Tag {
  static readonly TYPE: uint = 82;
  /** True if the scripts run only when one of their classes is first used. */
  lazyInitializeFlag = false;
  abcName = '';
  bytes: ByteArray = new ByteArray();

  static create(bytes: ByteArray | null = null, name = '', isLazy = true): TagDoABC {
    const tag = new TagDoABC();
    tag.lazyInitializeFlag = isLazy;
    tag.abcName = name;
    if (bytes) tag.bytes.writeBytes(bytes);
    return tag;
  }
  parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.lazyInitializeFlag = (data.readUI32() & 1) !== 0;
    this.abcName = data.readString();
    this.bytes = data.readView(Math.max(end - data.position, 0));
  }
  __publishBody(data: SWFData): void {
    data.writeUI32(this.lazyInitializeFlag ? 1 : 0);
    data.writeString(this.abcName);
    data.writeBytes(this.bytes);
  }
  override __text(): string {
    const name = this.abcName ? `Name: ${this.abcName}, ` : '';
    return `Lazy: ${this.lazyInitializeFlag}, ${name}Length: ${this.bytes.length}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDoABC', { plain: true });
    SWFTagFactory.describe(this, 'DoABC', 9);
  }
}
