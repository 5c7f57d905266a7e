import { ASError, define, type int, type uint } from '../../../kernel/asc';
import { ASM } from '../codec/ASM';
import { ASMMemOwner } from '../codec/ASMMemOwner';
import { CPPFont } from '../codec/CPPFont';
import { ModuleCPP } from '../codec/ModuleCPP';
import { FontGlyph } from './FontGlyph';

const SPACE = 32;
const NO_BREAK_SPACE = 160;

/** A loaded font file. Fields are in font units. Methods that take a `size`, the em size in pixels, return pixels. */
export class FontInstance {
  readonly _cppFont = new CPPFont();
  /** The address of the file in the codec module's heap. */
  private readonly _cppFontRef: uint;
  readonly _unitsPerEm: int;
  /** How far letters extend above and below the baseline. Values from a film replace those of the font file. */
  private _usWinAscent: int;
  private _usWinDescent: int;
  /** The middle, top and bottom of an underline, in font units below the baseline. */
  readonly _underlinePos: int;
  readonly _underlinePosYMin: int;
  readonly _underlinePosYMax: int;
  private readonly _glyphs = new Map<uint, FontGlyph>();

  constructor(file: Uint8Array) {
    this._cppFontRef = ASM.getBuffer(file.length, ASMMemOwner.OWNER_FONT);
    ModuleCPP.HEAPU8.set(file, this._cppFontRef);
    this._cppFont.load(this._cppFontRef);
    const font = this._cppFont;
    this._unitsPerEm = font.unitsPerEm;
    this._usWinAscent = font.usWinAscent;
    this._usWinDescent = font.usWinDescent;
    if (font.underlineThickness) {
      this._underlinePosYMin = -font.underlinePos - font.underlineThickness;
      this._underlinePosYMax = -font.underlinePos;
      this._underlinePos = -font.underlinePos - Math.trunc(font.underlineThickness / 2);
    } else {
      this._underlinePosYMin = font.underlinePosYMin;
      this._underlinePosYMax = font.underlinePosYMax;
      this._underlinePos = (font.underlinePosYMin + font.underlinePosYMax) / 2;
    }
    if (this._unitsPerEm) return;
    this.unload();
    throw new ASError('The font file is damaged');
  }
  unload(): void {
    this._cppFont.delete();
    ASM.freeBuffer(this._cppFontRef);
  }
  /** Replaces the ascent and descent of the font file with those that a film gives for the font. */
  setParams(ascent: int, descent: int): void {
    this._usWinAscent = ascent;
    this._usWinDescent = descent;
  }

  /** Returns the number of pixels per font unit. */
  getScale(size: number): number {
    return size / this._unitsPerEm;
  }
  textHeight(size: number): number {
    return ((this._usWinAscent + this._usWinDescent) * size) / this._unitsPerEm;
  }
  textAscent(size: number): number {
    return (this._usWinAscent * size) / this._unitsPerEm;
  }
  textTypoAscent(size: number): number {
    return (this._cppFont.typoAscent * size) / this._unitsPerEm;
  }
  textTypoDescent(size: number): number {
    return (-this._cppFont.typoDescent * size) / this._unitsPerEm;
  }

  getGlyph(charCode: uint): FontGlyph {
    return this._glyphs.get(charCode) ?? this.loadGlyph(charCode);
  }
  private loadGlyph(charCode: uint): FontGlyph {
    const { found, index, y1, y2, advanceWidth, leftSideBearing } = this._cppFont.getGlyph(charCode);
    const widest = this._cppFont.advanceWidthMax;
    const advance = widest > 0 ? Math.min(advanceWidth, widest) : advanceWidth;
    const glyph =
      !found && charCode === NO_BREAK_SPACE
        ? this.getGlyph(SPACE)
        : new FontGlyph(this, charCode, found, index, found && y1 !== y2, advance, leftSideBearing);
    this._glyphs.set(charCode, glyph);
    return glyph;
  }
  /** Returns the kerning between two neighbours in font units. It is negative if they move closer together. */
  getKernAdvance(left: FontGlyph, right: FontGlyph): int {
    let kerning = left._kerning.get(right._glyphIndex);
    if (kerning === undefined) {
      const isPair = left._found && right._found;
      kerning = isPair ? this._cppFont.kernAdvance(left._glyphIndex, right._glyphIndex) : 0;
      left._kerning.set(right._glyphIndex, kerning);
    }
    return kerning;
  }
  static {
    define(this, 'flash.__native.text::FontInstance', { plain: true });
  }
}
