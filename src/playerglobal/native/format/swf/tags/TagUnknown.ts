import { ASError, define, type uint } from '../../../../../kernel/asc';
import type { ByteArray } from '../../../../utils/ByteArray';
import type { SWFData } from '../SWFData';
import { Tag } from './Tag';

/** A tag of unknown type. Keeps its content, so that it can be written again. */
export class TagUnknown extends Tag {
  /** The content of the tag, without its header, as a view of the film's bytes. */
  bytes: ByteArray | null = null;
  constructor(type: uint = 0) {
    super();
    this.type = type;
  }
  parse(data: SWFData, length: uint): void {
    this.bytes = data.readView(length);
  }
  __publishBody(data: SWFData): void {
    if (!this.bytes) throw new ASError('No raw tag data available.');
    data.writeBytes(this.bytes);
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagUnknown', {
      plain: true,
      defaults: { name: '????', version: 0, level: 1 },
    });
  }
}
