import { ASError, define } from '../../../../../kernel/asc';
import type { ByteArray } from '../../../../utils/ByteArray';
import type { SWFData } from '../SWFData';
import type { ITag } from './ITag';
import { Tag } from './Tag';

/** Replaces a tag that couldn't be read. Keeps the original content, so that it can be written again. */
export class TagBroken extends Tag {
  constructor(
    readonly _source: ITag,
    readonly bytes: ByteArray | null = null,
  ) {
    super();
    this.type = _source.type;
  }
  parse(): void {}
  __publishBody(data: SWFData): void {
    if (!this.bytes) throw new ASError('This tag is broken.');
    data.writeBytes(this.bytes);
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagBroken', {
      plain: true,
      defaults: { name: '????', version: 0, level: 1 },
    });
  }
}
