// The values that fonts and their rendering settings take.

import { define } from '../../kernel/asc';
import { constants } from '../native/utils/surface';

export class FontStyle {
  static readonly REGULAR = 'regular';
  static readonly BOLD = 'bold';
  static readonly ITALIC = 'italic';
  static readonly BOLD_ITALIC = 'boldItalic';
  static __getFontStyle(bold: boolean, italic: boolean): string {
    if (bold) return italic ? FontStyle.BOLD_ITALIC : FontStyle.BOLD;
    return italic ? FontStyle.ITALIC : FontStyle.REGULAR;
  }
  static {
    define(this, 'flash.text::FontStyle', { final: true });
  }
}

export const FontType = constants('flash.text::FontType', {
  EMBEDDED: 'embedded',
  EMBEDDED_CFF: 'embeddedCFF',
  DEVICE: 'device',
});
