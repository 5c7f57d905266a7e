/*
 * Reads and writes a colour transform as a packed bit field: two presence bits, a shared bit
 * width, then the multipliers and the offsets. The colour values themselves live in the inherited
 * `ColorTransform` properties. `__hasAlpha` decides whether a fourth channel takes part, which
 * lets a subclass reuse both methods unchanged.
 */
import { define } from '../../../../../kernel/asc';
import { ColorTransform } from '../../../../geom/ColorTransform';
import type { SWFData } from '../SWFData';
import { copyFields } from './records';

/** A colour transform without alpha. A film may omit the multipliers, the offsets or both. */
export class SWFColorTransform extends ColorTransform {
  hasAddTerms: boolean = false;
  hasMultTerms: boolean = false;
  /**
   * Set through `defaults` below rather than by an initialiser: the constructor already parses,
   * and a subclass's own field would get its value only afterwards.
   */
  declare readonly __hasAlpha: boolean;
  constructor(data: SWFData | null = null) {
    super();
    if (data) this.parse(data);
  }
  parse(data: SWFData): void {
    data.bitsPending = 0;
    // The bit for the offsets comes first, although the multipliers precede the offsets in the
    // data.
    const hasAddTerms = data.readUB(1) === 1;
    const hasMultTerms = data.readUB(1) === 1;
    const bits = data.readUB(4);
    if (hasMultTerms) {
      this.hasMultTerms = true;
      // Multipliers are stored in units of 1/256: 256 means 1 and 128 means 0.5. Offsets are whole
      // numbers and aren't scaled.
      this.redMultiplier = data.readSB(bits) / 256;
      this.greenMultiplier = data.readSB(bits) / 256;
      this.blueMultiplier = data.readSB(bits) / 256;
      if (this.__hasAlpha) this.alphaMultiplier = data.readSB(bits) / 256;
    }
    if (hasAddTerms) {
      this.hasAddTerms = true;
      this.redOffset = data.readSB(bits);
      this.greenOffset = data.readSB(bits);
      this.blueOffset = data.readSB(bits);
      if (this.__hasAlpha) this.alphaOffset = data.readSB(bits);
    }
  }
  publish(data: SWFData): void {
    const channels = this.__hasAlpha ? 4 : 3;
    const { redMultiplier, greenMultiplier, blueMultiplier, alphaMultiplier } = this;
    const { redOffset, greenOffset, blueOffset, alphaOffset } = this;
    const multipliers = [redMultiplier, greenMultiplier, blueMultiplier, alphaMultiplier].slice(0, channels);
    const offsets = [redOffset, greenOffset, blueOffset, alphaOffset].slice(0, channels);
    // A flag that was read stays in force even if its values are neutral, and a value changed
    // later is written even if its flag is false, such as a `redOffset` of 10.
    const hasAddTerms = this.hasAddTerms || offsets.some((offset) => offset !== 0);
    const hasMultTerms = this.hasMultTerms || multipliers.some((multiplier) => multiplier !== 1);
    const terms = [...(hasMultTerms ? multipliers.map((m) => m * 256) : []), ...(hasAddTerms ? offsets : [])];
    data.bitsPending = 0;
    data.writeUB(1, hasAddTerms ? 1 : 0);
    data.writeUB(1, hasMultTerms ? 1 : 0);
    // One width serves all terms, so the largest decides: a multiplier of 1 is written as 256,
    // which takes 10 bits with its sign.
    const bits = data.writeBitCount(4, terms);
    for (const term of terms) data.writeSB(bits, term);
  }
  /** Returns true if the film stores neither multipliers nor offsets. Their values aren't compared. */
  isIdentical(): boolean {
    return !this.hasMultTerms && !this.hasAddTerms;
  }
  clone(): SWFColorTransform {
    return copyFields(this, new SWFColorTransform());
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFColorTransform', { plain: true, defaults: { __hasAlpha: false } });
  }
}
