import { define, type int } from '../../kernel/asc';
import type { FontInstance } from '../native/text/FontInstance';
import { Capabilities } from '../system/Capabilities';
import { FontType } from './fontEnumerations';

/**
 * Splits the key of a font into type, style, hash of the film, character id and name. Fonts of the system have neither
 * hash nor id.
 */
const IDENTITY = /^(.*?)\|(.*?)::(?:(.*?)\|(.*?)\|)?(.*)$/;

/**
 * Describes a font: its name, its style, and the film that it belongs to, if any. The font's file is part of the app,
 * not of the film. `addFont` loads it.
 */
export class Font {
  /** The fonts that stand for those of the operating system, in the order of registration. */
  static readonly sDeviceFonts: Font[] = [];
  /** The fonts of films, in the order of registration. */
  static readonly sEmbeddedFonts: Font[] = [];

  _fontName: string | null = null;
  /** A value of `FontStyle`. */
  _fontStyle: string | null = null;
  /** A value of `FontType`. */
  _fontType: string | null = null;
  /** The hash of the film that the font belongs to. `_fontId` is its character id in this film. */
  _fontHash: string | null = null;
  _fontId: int | null = null;
  /** The loaded font file. */
  __instance: FontInstance | null = null;

  static enumerateFonts(enumerateDeviceFonts = false): Font[] {
    return enumerateDeviceFonts ? [...Font.sDeviceFonts, ...Font.sEmbeddedFonts] : [...Font.sEmbeddedFonts];
  }
  static registerFont(_font: unknown): void {}
  /** Removes all fonts of a film. */
  static clearMemory(swfHash: string): void {
    for (const font of Font.sEmbeddedFonts.filter(({ _fontHash }) => _fontHash === swfHash)) Font.__forget(font);
  }
  get fontName(): string | null {
    return this._fontName;
  }
  get fontStyle(): string | null {
    return this._fontStyle;
  }
  get fontType(): string | null {
    return this._fontType;
  }
  hasGlyphs(_str: string): boolean {
    return true;
  }

  /**
   * Registers a font by its key, such as "device|bold::name" or "embedded|regular::hash|id|name". Returns null if the
   * key is invalid or already registered.
   */
  static __registerTranspiled(key: string | null): Font | null {
    const [, type, style, hash = null, id, name] = IDENTITY.exec(key ?? '') ?? [];
    if (!type || !name) return null;
    const isEmbedded = type === FontType.EMBEDDED;
    const fontId = id === undefined ? null : Number(id) | 0;
    if (isEmbedded ? Font.__findEmbeddedFontByNameIDAndHash(name, fontId, hash) : Font.__findDeviceFont(name))
      return null;
    const font = new Font();
    font._fontName = name;
    font._fontType = type;
    font._fontStyle = style ?? null;
    font._fontHash = hash;
    font._fontId = fontId;
    (isEmbedded ? Font.sEmbeddedFonts : Font.sDeviceFonts).push(font);
    return font;
  }
  static __forget(font: Font): void {
    font.__instance?.unload();
    font.__instance = null;
    for (const list of [Font.sEmbeddedFonts, Font.sDeviceFonts])
      if (list.includes(font)) list.splice(list.indexOf(font), 1);
  }
  static __findEmbeddedFont(name: string | null, id: int | null = null, hash: string | null = null): Font | null {
    if (id === null || hash === null) return Font.__findEmbeddedFontByName(name);
    return Font.__findEmbeddedFontByNameIDAndHash(name, id, hash);
  }
  static __findEmbeddedFontByName(name: string | null): Font | null {
    return Font.sEmbeddedFonts.find((font) => font._fontName === name) ?? null;
  }
  static __findEmbeddedFontByNameIDAndHash(name: string | null, id: int | null, hash: string | null): Font | null {
    return Font.sEmbeddedFonts.find((f) => f._fontName === name && f._fontId === id && f._fontHash === hash) ?? null;
  }
  static __findEmbeddedFontByNameAndStyle(name: string, style: string): Font | null {
    return Font.sEmbeddedFonts.find((font) => font._fontName === name && font._fontStyle === style) ?? null;
  }
  static __findEmbeddedFontByTag(id: int, hash: string | null): Font | null {
    return Font.sEmbeddedFonts.find((font) => font._fontId === id && font._fontHash === hash) ?? null;
  }
  static __findDeviceFont(name: string): Font | null {
    return Font.sDeviceFonts.find((font) => font._fontName === name) ?? null;
  }

  /**
   * Returns the font of the system with this name and style, such as " Bold", or else with this name. If there is none,
   * returns the default font.
   */
  static __findSystemFont(name: string | null, style: string): Font | null {
    for (const family of [name, Capabilities.systemFontFamily]) {
      const font = family && (Font.__findDeviceFont(family + style) ?? Font.__findDeviceFont(family));
      if (font) return font;
    }
    return null;
  }

  /** Makes this object describe the same font as another one. */
  __copyFrom(font: Font | null): this {
    if (!font) return this;
    this._fontName = font._fontName;
    this._fontStyle = font._fontStyle;
    this._fontType = font._fontType;
    this._fontHash = font._fontHash;
    this._fontId = font._fontId;
    this.__instance = font.__instance;
    return this;
  }
  static {
    define(this, 'flash.text::Font');
  }
}
