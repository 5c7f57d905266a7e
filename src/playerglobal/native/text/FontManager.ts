import { define, type int, type uint } from '../../../kernel/asc';
import type { Matrix } from '../../geom/Matrix';
import type { TextFormat } from '../../text/TextFormat';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import type { FontGlyph } from './FontGlyph';
import { FontInstance } from './FontInstance';
import { drawLetter, predrawLetter, setColor } from './glyphDrawing';
import { Pen } from './Pen';
import type { TextRange } from './TextRange';

/** The properties of the text engine's formats that are needed to measure and draw characters. */
export interface ElementFormat {
  __fontID(): int;
  readonly fontSize: number;
  readonly color: uint;
  readonly alpha: number;
}
/** A character in a line of the text engine, with lengths in pixels. */
export interface LineElement {
  readonly _charCode: uint;
  _width: number;
  _ascent: number;
  _descent: number;
  _kernAdvance: number;
}

export const isCombiningMark = (charCode: uint): boolean => charCode >= 0x300 && charCode <= 0x36f;

/** Holds the loaded fonts and measures text. Text in a font that isn't loaded has size 0. */
export class FontManager {
  /**
   * The loaded fonts. The index is the id of the font. An unloaded font is replaced by null, so that the other ids stay
   * valid.
   */
  private static readonly _fonts: (FontInstance | null)[] = [];

  static loadFont(webFontName: string, file: Uint8Array): FontInstance {
    const font = new FontInstance(webFontName, FontManager._fonts.length, file);
    FontManager._fonts.push(font);
    return font;
  }
  static unloadFont(fontID: int): void {
    FontManager.getFont(fontID)?.unload();
    if (fontID >= 0) FontManager._fonts[fontID] = null;
  }
  static getFont(fontID: int): FontInstance | null {
    return FontManager._fonts[fontID] ?? null;
  }
  /** Returns the id of a font, or -1 if it isn't loaded. */
  static getFontID(webFontName: string | null): int {
    return FontManager._fonts.findIndex((font) => font?._fontName === webFontName);
  }
  static setFontParams(fontID: int, ascent: int, descent: int): void {
    FontManager.getFont(fontID)?.setParams(ascent, descent);
  }

  // Methods for text fields

  /**
   * Returns the font size at which text fields draw letters, in whole pixels. The positions of single characters are
   * computed for this size, too, but lines are measured with the exact size.
   */
  static drawnSize({ _size }: TextFormat): int {
    return Math.trunc(_size!);
  }
  /** Returns the width of the characters from `start` up to `end`, measured with the exact font size. */
  static textWidth(format: TextFormat, text: string, start: int, end: int): number {
    return penFor(format, format._size!)?.pass(text, start, end).end ?? 0;
  }
  static textHeight(format: TextFormat): number {
    return FontManager.getFont(format.__fontID())?.textHeight(format._size!) ?? 0;
  }
  static textAscent(format: TextFormat): number {
    return FontManager.getFont(format.__fontID())?.textAscent(format._size!) ?? 0;
  }
  /**
   * Returns a pen at a character of a range, or null if the font isn't loaded. Positions count from the start of the
   * range. The pen is only valid until the next text is measured.
   */
  static penAt({ _format, _start }: TextRange, text: string, index: int): Pen | null {
    return penFor(_format, FontManager.drawnSize(_format))?.pass(text, _start, index + 1) ?? null;
  }
  /**
   * Returns the index of the character at `x`, a distance in pixels from the left edge of the character at `start`. In
   * the gap after a character, this is that character, also after the last one.
   */
  static charIndexAtPoint(format: TextFormat, text: string, x: number, start: int, end: int): int {
    const pen = penFor(format, FontManager.drawnSize(format));
    if (!pen) return start;
    for (let i = start; i < end; i++) {
      const glyph = pen.next(text.charCodeAt(i));
      const left = pen.x + glyph._leftSideBearing * pen.scale;
      if (x < left) return Math.max(i - 1, start);
      if (x <= left + pen.width) return i;
    }
    return Math.max(end - 1, start);
  }
  static isGlyphForCharCode(format: TextFormat, charCode: uint): boolean {
    return FontManager.getFont(format.__fontID())?.getGlyph(charCode)._found ?? false;
  }

  // Methods for the text engine, and for the static text of films

  /**
   * Measures the characters from `start` up to `end`. Widths are whole pixels. Kerning skips combining marks, which
   * belong to the letter before them.
   */
  static formatElements(format: ElementFormat, elements: readonly LineElement[], start: int, end: int): void {
    const font = FontManager.getFont(format.__fontID());
    if (!font) return;
    const size = Math.trunc(format.fontSize);
    const scale = font.getScale(size);
    const pixel = font.pixelSizeInPoints(size);
    let previous: { element: LineElement; glyph: FontGlyph } | null = null;
    for (let i = start; i < end; i++) {
      const element = elements[i]!;
      const glyph = font.getGlyph(element._charCode);
      if (!isCombiningMark(element._charCode)) {
        if (previous) previous.element._kernAdvance = font.getKernAdvance(previous.glyph, glyph) * scale;
        previous = { element, glyph };
      }
      element._width = Math.round(FontManager.alignSizeToIntPixels(glyph._advanceWidth, pixel)) * scale;
      element._ascent = font.textTypoAscent(size);
      element._descent = font.textTypoDescent(size);
    }
  }
  static elementFormatAscent(format: ElementFormat): number {
    return FontManager.getFont(format.__fontID())?.textTypoAscent(Math.trunc(format.fontSize)) ?? 0;
  }
  static elementFormatDescent(format: ElementFormat): number {
    return FontManager.getFont(format.__fontID())?.textTypoDescent(Math.trunc(format.fontSize)) ?? 0;
  }
  static glyphIndex(format: ElementFormat, charCode: uint): uint {
    return FontManager.getFont(format.__fontID())?.getGlyph(charCode)._glyphIndex ?? 0;
  }
  /** Called before a frame that draws the character with this matrix, so that its glyph is rasterised in time. */
  static predrawElement(format: ElementFormat, charCode: uint, matrix: Matrix): void {
    const font = FontManager.getFont(format.__fontID());
    if (font) predrawLetter(font, Math.trunc(format.fontSize), charCode, matrix);
  }
  /** Draws a character. Its origin is the point (x, y), transformed by the matrix. */
  static drawElement(
    ctx: WebGLContext2D,
    format: ElementFormat,
    charCode: uint,
    x: number,
    y: number,
    matrix: Matrix,
  ): void {
    const font = FontManager.getFont(format.__fontID());
    if (!font) return;
    ctx.save();
    setColor(ctx, format.color, format.alpha);
    drawLetter(ctx, font, Math.trunc(format.fontSize), charCode, x, y, matrix);
    ctx.restore();
  }
  /** Rounds a length to the nearest multiple of `step`. */
  static alignSizeToIntPixels(length: number, step: number): number {
    const rest = length % step;
    return rest < step / 2 ? length - rest : length + step - rest;
  }
  static {
    define(this, 'flash.__native.text::FontManager', { plain: true });
  }
}

const pen = new Pen();
/** Returns the pen at the start of a text, or null if the font isn't loaded. */
function penFor(format: TextFormat, size: number): Pen | null {
  const font = FontManager.getFont(format.__fontID());
  return font && pen.start(font, size, format.letterSpacing);
}
