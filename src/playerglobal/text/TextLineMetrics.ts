/*
 * Holds six measures of a text line as plain numbers. Each argument passes through `toNumber`, and
 * the default of NaN lets a measure that was left out be told from a real 0.
 */
import { define, toNumber } from '../../kernel/asc';

/** Of a line of a text field, in pixels. */
export class TextLineMetrics {
  x: number;
  width: number;
  height: number;
  ascent: number;
  descent: number;
  leading: number;
  constructor(
    x = Number.NaN,
    width = Number.NaN,
    height = Number.NaN,
    ascent = Number.NaN,
    descent = Number.NaN,
    leading = Number.NaN,
  ) {
    this.x = toNumber(x);
    this.width = toNumber(width);
    this.height = toNumber(height);
    this.ascent = toNumber(ascent);
    this.descent = toNumber(descent);
    this.leading = toNumber(leading);
  }
  static {
    define(this, 'flash.text::TextLineMetrics');
  }
}
