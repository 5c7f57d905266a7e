import { define } from '../../../kernel/asc';
import { Rectangle } from '../../geom/Rectangle';
import type { FontInstance } from '../../native/text/FontInstance';

/**
 * Positions and sizes of underlines, subscripts and the like for a font at a certain size. Positions are measured down
 * from the baseline. Values for subscripts and superscripts are fractions of the font size, all others are in pixels.
 */
export class FontMetrics {
  constructor(
    public emBox: Rectangle,
    public strikethroughOffset: number,
    public strikethroughThickness: number,
    public underlineOffset: number,
    public underlineThickness: number,
    public subscriptOffset: number,
    public subscriptScale: number,
    public superscriptOffset: number,
    public superscriptScale: number,
    public lineGap = 0,
  ) {}
  __clone(): FontMetrics {
    const copy: FontMetrics = Object.assign(Object.create(FontMetrics.prototype), this);
    copy.emBox = this.emBox.clone();
    return copy;
  }
  /**
   * Returns the metrics of a font at a certain size, in pixels. Only the values for subscripts and superscripts are
   * fractions of the size.
   */
  static __of(font: FontInstance, size: number): FontMetrics {
    const { _cppFont: table, _underlinePosYMin, _underlinePosYMax } = font;
    const scale = font.getScale(size);
    const em = 1 / font._unitsPerEm;
    const ascent = font.textTypoAscent(size);
    const height = ascent + font.textTypoDescent(size);
    return new FontMetrics(
      new Rectangle(0, -ascent, height, height),
      -table.yStrikeoutPosition * scale,
      table.yStrikeoutSize * scale,
      _underlinePosYMin * scale,
      (_underlinePosYMax - _underlinePosYMin) * scale,
      table.ySubscriptYOffset * em,
      table.ySubscriptYSize * em,
      -table.ySuperscriptYOffset * em,
      table.ySuperscriptYSize * em,
      table.typoLineGap * scale,
    );
  }
  static {
    define(this, 'flash.text.engine::FontMetrics', { final: true });
  }
}
