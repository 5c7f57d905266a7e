// The values that fonts and their rendering settings take.
import { define } from '../../kernel/asc';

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

export class FontType {
  static readonly EMBEDDED = 'embedded';
  static readonly EMBEDDED_CFF = 'embeddedCFF';
  static readonly DEVICE = 'device';
  static {
    define(this, 'flash.text::FontType', { final: true });
  }
}
