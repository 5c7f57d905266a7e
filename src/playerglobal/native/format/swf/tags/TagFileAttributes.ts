/*
 * Stores the film-wide switches as bits of one 32-bit number, with a table that links bits to
 * fields for both reading and writing.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { flagsOf, setFlags } from '../data/records';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { Tag } from './Tag';

/**
 * The keys must match the names of the boolean fields below. A bit that is missing here has no
 * field to keep it.
 */
const FLAGS = {
  useDirectBlit: 0x40,
  useGPU: 0x20,
  hasMetadata: 0x10,
  actionscript3: 0x08,
  useNetwork: 0x01,
};

export class TagFileAttributes extends Tag {
  static readonly TYPE: uint = 69;
  useDirectBlit = false;
  useGPU = false;
  hasMetadata = false;
  actionscript3 = true;
  useNetwork = false;

  parse(data: SWFData): void {
    setFlags(this, FLAGS, data.readUI8());
    // The listed flags all fit in the lowest byte, which comes first; these three complete the 32
    // bits that `__publishBody` writes.
    data.skipBytes(3);
  }
  __publishBody(data: SWFData): void {
    data.writeUI32(flagsOf(this, FLAGS));
  }
  override __text(): string {
    const { actionscript3, hasMetadata, useDirectBlit, useGPU, useNetwork } = this;
    return (
      `AS3: ${actionscript3}, HasMetadata: ${hasMetadata}, UseDirectBlit: ${useDirectBlit}, ` +
      `UseGPU: ${useGPU}, UseNetwork: ${useNetwork}`
    );
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagFileAttributes', { plain: true });
    SWFTagFactory.register(this, 'FileAttributes', 8);
  }
}
