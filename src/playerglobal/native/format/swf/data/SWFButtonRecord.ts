/*
 * Converts one entry of a button's character list between its stored bytes and an object. `parse`
 * and `publish` follow the same field order, and `level` decides where the entry ends: after the
 * matrix at level 1, while from level 2 a colour transform follows, then filters and a blend mode
 * if their flag bits are set. The flags are the first byte, so `publish` settles them before it
 * writes anything.
 */
import { ASError, define, type uint } from '../../../../../kernel/asc';
import type { Matrix } from '../../../../geom/Matrix';
import { BlendMode } from '../../../renderer/BlendMode';
import { SWFFilterFactory } from '../factories/SWFFilterFactory';
import type { SWFData } from '../SWFData';
import { listing, newLine } from '../text';
import type { Filter } from './filters/Filter';
import { copyFields } from './records';
import { SWFColorTransformWithAlpha } from './SWFColorTransformWithAlpha';
import { publishMatrix, SWFMatrix } from './SWFMatrix';

export const ButtonFlag = { UP: 0x01, OVER: 0x02, DOWN: 0x04, HIT: 0x08, FILTER_LIST: 0x10, BLEND_MODE: 0x20 } as const;
/**
 * The index is the bit number in the flags, so flags of 0x05 print as `up,down`.
 */
const STATES = ['up', 'over', 'down', 'hit'];

/** A character that a button shows in one or more of its states. */
export class SWFButtonRecord {
  flags: uint = 0;
  characterId: uint = 0;
  placeDepth: uint = 0;
  placeMatrix: Matrix = new SWFMatrix();
  // The next three fields are only stored in a `TagDefineButton2`.
  colorTransform: SWFColorTransformWithAlpha | null = null;
  filterList: Filter[] | null = null;
  blendMode: uint = 0;
  constructor(data: SWFData | null = null, level: uint = 1) {
    if (data) this.parse(data, level);
  }
  parse(data: SWFData, level: uint = 1): void {
    this.flags = data.readUI8();
    this.characterId = data.readUI16();
    this.placeDepth = data.readUI16();
    this.placeMatrix = new SWFMatrix(data);
    if (level < 2) return;
    this.colorTransform = new SWFColorTransformWithAlpha(data);
    if (this.flags & ButtonFlag.FILTER_LIST) this.filterList = SWFFilterFactory.readList(data);
    if (this.flags & ButtonFlag.BLEND_MODE) this.blendMode = data.readUI8();
  }
  publish(data: SWFData, level: uint = 1): void {
    const { filterList, blendMode } = this;
    // Works on a local copy, so that publishing at level 1 doesn't strip the bits from the record
    // itself.
    let { flags } = this;
    if (filterList) flags |= ButtonFlag.FILTER_LIST;
    if (blendMode) flags |= ButtonFlag.BLEND_MODE;
    if (level < 2) flags &= ~(ButtonFlag.FILTER_LIST | ButtonFlag.BLEND_MODE); // both bits are reserved at level 1
    // Checked after the masking: at level 1, flags of 0x10 alone become 0 and are refused before a
    // byte is written.
    if (!flags) throw new ASError('A button record without a state would end their list.');
    data.writeUI8(flags);
    data.writeNumber(2, this.characterId);
    data.writeNumber(2, this.placeDepth);
    publishMatrix(data, this.placeMatrix);
    if (level < 2) return;
    // No flag bit announces the transform, so a reader at level 2 always expects one. If it is
    // null, a default one takes its place.
    (this.colorTransform ?? new SWFColorTransformWithAlpha()).publish(data);
    // The bit may be set while the list is null; an empty list is then written, because `parse`
    // goes by the bit.
    if (flags & ButtonFlag.FILTER_LIST) SWFFilterFactory.writeList(data, filterList ?? []);
    if (flags & ButtonFlag.BLEND_MODE) data.writeNumber(1, blendMode);
  }
  clone(): SWFButtonRecord {
    return copyFields(this, new SWFButtonRecord());
  }
  toString(indent: uint = 0): string {
    const states = STATES.filter((_, i) => this.flags & (1 << i));
    let text = `Depth: ${this.placeDepth}, CharacterID: ${this.characterId}, States: ${states}`;
    if (this.flags & ButtonFlag.BLEND_MODE)
      text += `${newLine(indent + 2)}BlendMode: ${BlendMode.toString(this.blendMode)}`;
    text += `${newLine(indent + 2)}Matrix: ${this.placeMatrix}`;
    if (this.colorTransform) text += `${newLine(indent + 2)}ColorTransform: ${this.colorTransform}`;
    return text + listing('Filters', this.filterList, indent + 2);
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFButtonRecord', { plain: true });
  }
}
