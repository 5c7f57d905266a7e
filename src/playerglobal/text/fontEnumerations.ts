// Constants for fonts, and for settings of text rendering that have no effect.

import { define } from '../../kernel/asc';
import { constants, surfaceClass } from '../native/utils/surface';
import { number, variable } from '../native/utils/values';

export class FontStyle {
  static readonly REGULAR = 'regular';
  static readonly BOLD = 'bold';
  static readonly ITALIC = 'italic';
  static readonly BOLD_ITALIC = 'boldItalic';
  static __getFontStyle(bold: boolean, italic: boolean): string {
    // The weight is decided first, then the posture: (true, false) gives 'bold', and (false, true)
    // gives 'italic'.
    if (bold) return italic ? FontStyle.BOLD_ITALIC : FontStyle.BOLD;
    return italic ? FontStyle.ITALIC : FontStyle.REGULAR;
  }
  static {
    define(this, 'flash.text::FontStyle', { final: true });
  }
}

/**
 * Has three values where `FontLookup` has two: 'embedded' has no counterpart there.
 */
export const FontType = constants('flash.text::FontType', {
  EMBEDDED: 'embedded',
  EMBEDDED_CFF: 'embeddedCFF',
  DEVICE: 'device',
});

export const AntiAliasType = constants('flash.text::AntiAliasType', {
  NORMAL: 'normal',
  ADVANCED: 'advanced',
});

export const GridFitType = constants('flash.text::GridFitType', {
  NONE: 'none',
  PIXEL: 'pixel',
  SUBPIXEL: 'subpixel',
});

/**
 * The numbers default to NaN, which isn't equal to itself, so a test for an unset value needs
 * `Number.isNaN`.
 */
export const CSMSettings = surfaceClass('flash.text::CSMSettings', {
  parameters: [
    { fontSize: variable(number(Number.NaN)) },
    { insideCutoff: variable(number(Number.NaN)) },
    { outsideCutoff: variable(number(Number.NaN)) },
  ],
});
