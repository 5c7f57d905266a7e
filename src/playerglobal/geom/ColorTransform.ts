/*
 * Holds a multiplier and an offset for each of the four channels, and combines, compares and
 * resets such transforms; it doesn't touch pixels itself. Public methods that take another
 * transform check its type with `strict` and pass it on to a method with the prefix `__`, which
 * does the work without a check. All changes happen in place, so whoever shares an instance sees
 * them. The fields can also be written directly, without conversion to a number.
 */
import { define, strict, toNumber, type uint } from '../../kernel/asc';
import { ObjectPool } from '../native/utils/ObjectPool';

/** Changes each colour channel to value · multiplier + offset. Channels have values from 0 to 255. */
export class ColorTransform {
  static readonly __pool = new ObjectPool(() => new ColorTransform());
  redMultiplier: number;
  greenMultiplier: number;
  blueMultiplier: number;
  alphaMultiplier: number;
  redOffset: number;
  greenOffset: number;
  blueOffset: number;
  alphaOffset: number;
  /**
   * Without arguments, the result is the identity, which leaves all colours unchanged.
   */
  constructor(
    redMultiplier = 1,
    greenMultiplier = 1,
    blueMultiplier = 1,
    alphaMultiplier = 1,
    redOffset = 0,
    greenOffset = 0,
    blueOffset = 0,
    alphaOffset = 0,
  ) {
    this.redMultiplier = toNumber(redMultiplier);
    this.greenMultiplier = toNumber(greenMultiplier);
    this.blueMultiplier = toNumber(blueMultiplier);
    this.alphaMultiplier = toNumber(alphaMultiplier);
    this.redOffset = toNumber(redOffset);
    this.greenOffset = toNumber(greenOffset);
    this.blueOffset = toNumber(blueOffset);
    this.alphaOffset = toNumber(alphaOffset);
  }

  /**
   * Reads only the offsets, so the result is the colour that a transform produces if its colour
   * multipliers are 0, as after setting `color`. Fractions are cut off. The offsets should be from
   * 0 to 255, since others would also change the bits of neighbouring channels.
   */
  get color(): uint {
    return ((this.redOffset << 16) | (this.greenOffset << 8) | this.blueOffset) >>> 0;
  }
  /** Replaces all colours by this one, in the form 0xRRGGBB. Alpha stays unchanged. */
  set color(value: uint) {
    // The masks below drop everything above 24 bits: 0xff102030 gives the offsets 0x10, 0x20 and
    // 0x30.
    const rgb = toNumber(value) >>> 0;
    // With multipliers of 0, the previous colour of a pixel no longer matters, and only the
    // offsets remain.
    this.redMultiplier = 0;
    this.greenMultiplier = 0;
    this.blueMultiplier = 0;
    this.redOffset = (rgb >>> 16) & 255;
    this.greenOffset = (rgb >>> 8) & 255;
    this.blueOffset = rgb & 255;
  }
  concat(second: ColorTransform): void {
    this.__concat(strict(second, ColorTransform)!);
  }
  toString(): string {
    const multipliers = `redMultiplier=${this.redMultiplier}, greenMultiplier=${this.greenMultiplier}, blueMultiplier=${this.blueMultiplier}, alphaMultiplier=${this.alphaMultiplier}`;
    const offsets = `redOffset=${this.redOffset}, greenOffset=${this.greenOffset}, blueOffset=${this.blueOffset}, alphaOffset=${this.alphaOffset}`;
    return `(${multipliers}, ${offsets})`;
  }
  copyFrom(c: ColorTransform): void {
    this.__copyFrom(strict(c, ColorTransform)!);
  }
  identity(): void {
    this.__identity();
  }

  /**
   * Ignores offsets. To be sure that nothing but alpha changes, callers must also check
   * `__getIsOffset`.
   */
  __getIsAlphaOnlyMultiplier(): boolean {
    return (
      this.redMultiplier === 1 && this.greenMultiplier === 1 && this.blueMultiplier === 1 && this.alphaMultiplier !== 1
    );
  }
  /**
   * Also true if only the alpha multiplier differs from 1, or if a multiplier is NaN.
   */
  __getIsMultiplier(): boolean {
    return (
      this.redMultiplier !== 1 || this.greenMultiplier !== 1 || this.blueMultiplier !== 1 || this.alphaMultiplier !== 1
    );
  }
  __getIsOffset(): boolean {
    return this.redOffset !== 0 || this.greenOffset !== 0 || this.blueOffset !== 0 || this.alphaOffset !== 0;
  }
  __copyFrom(c: ColorTransform): this {
    this.redMultiplier = c.redMultiplier;
    this.greenMultiplier = c.greenMultiplier;
    this.blueMultiplier = c.blueMultiplier;
    this.alphaMultiplier = c.alphaMultiplier;
    this.redOffset = c.redOffset;
    this.greenOffset = c.greenOffset;
    this.blueOffset = c.blueOffset;
    this.alphaOffset = c.alphaOffset;
    return this;
  }
  /**
   * Combines two transforms. Despite its name, `second` is applied before this transform. (`Matrix.__concat` applies
   * its argument after the matrix.)
   */
  __concat(second: ColorTransform): void {
    // Each offset must be updated before its multiplier, because it needs the old one. With
    // multiplier 3 and offset 5, a second transform of 2 and 10 gives the offset 5 + 3 · 10 = 35
    // and the multiplier 6; in the other order, the offset would be 65. Passing this transform
    // itself works too.
    this.alphaOffset += this.alphaMultiplier * second.alphaOffset;
    this.alphaMultiplier *= second.alphaMultiplier;
    this.redOffset += this.redMultiplier * second.redOffset;
    this.redMultiplier *= second.redMultiplier;
    this.greenOffset += this.greenMultiplier * second.greenOffset;
    this.greenMultiplier *= second.greenMultiplier;
    this.blueOffset += this.blueMultiplier * second.blueOffset;
    this.blueMultiplier *= second.blueMultiplier;
  }
  /**
   * Compares exactly, without a tolerance. A transform that contains NaN equals itself, but no
   * other transform, not even its copy.
   */
  __equals(c: ColorTransform): boolean {
    return (
      c === this ||
      (c.redMultiplier === this.redMultiplier &&
        c.greenMultiplier === this.greenMultiplier &&
        c.blueMultiplier === this.blueMultiplier &&
        c.alphaMultiplier === this.alphaMultiplier &&
        c.redOffset === this.redOffset &&
        c.greenOffset === this.greenOffset &&
        c.blueOffset === this.blueOffset &&
        c.alphaOffset === this.alphaOffset)
    );
  }
  __identity(): this {
    this.redMultiplier = 1;
    this.greenMultiplier = 1;
    this.blueMultiplier = 1;
    this.alphaMultiplier = 1;
    this.redOffset = 0;
    this.greenOffset = 0;
    this.blueOffset = 0;
    this.alphaOffset = 0;
    return this;
  }
  static {
    define(this, 'flash.geom::ColorTransform', { plain: true });
  }
}
