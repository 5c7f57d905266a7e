import { define, type uint } from '../../../kernel/asc';
import { IllegalOperationError } from '../../errors/errors';
import type { Arguments } from '../../native/utils/ClassTable';
import { type Fields, text } from '../../native/utils/values';
import { Font } from '../Font';
import { FontLookup, FontPosture, FontWeight } from './enumerations';
import { addSettings, readSettings, writeSettings } from './settings';

const SETTINGS = [
  { fontName: text('_serif') },
  { fontWeight: text(FontWeight.NORMAL) },
  { fontPosture: text(FontPosture.NORMAL) },
  { fontLookup: text(FontLookup.DEVICE) },
  { renderingMode: text('cff') },
  { cffHinting: text('horizontalStem') },
] as const;

/** Describes a font by its name and style. It can't be changed once an `ElementFormat` uses it. */
export class FontDescription {
  readonly __settings: Fields = {};
  declare fontName: string | null;
  declare fontWeight: string | null;
  declare fontPosture: string | null;
  declare fontLookup: string | null;
  // stored, but without effect
  declare renderingMode: string | null;
  declare cffHinting: string | null;
  private _locked = false;
  /** Selects a font from a film by its character id there. `_hash` is the hash of the film. */
  _characterId: uint | null = null;
  _hash: string | null = null;
  constructor(...settings: Arguments<typeof SETTINGS>) {
    writeSettings(this, SETTINGS, settings);
  }
  get locked(): boolean {
    return this._locked;
  }
  /** Throws an error if a locked description is unlocked. */
  set locked(value: boolean) {
    if (Boolean(value) === this._locked) return;
    this.__checkLocked();
    this._locked = true;
  }
  clone(): FontDescription {
    return new FontDescription(...(readSettings(this, SETTINGS) as Arguments<typeof SETTINGS>));
  }
  static isFontCompatible(_fontName: string, _fontWeight: string, _fontPosture: string): boolean {
    return false;
  }
  static isDeviceFontCompatible(_fontName: string, _fontWeight: string, _fontPosture: string): boolean {
    return false;
  }

  __checkLocked(): void {
    if (this._locked)
      throw new IllegalOperationError('The FontDescription object is locked and cannot be modified.', 2185);
  }
  __setCharacterId(characterId: uint, hash: string): void {
    this._characterId = characterId;
    this._hash = hash;
  }
  /**
   * Returns the font that matches this description. Fonts from films are only searched if `fontLookup` is
   * "embeddedCFF".
   */
  __findFont(): Font | null {
    const { fontName, fontWeight, fontPosture, fontLookup } = this;
    if (fontLookup === FontLookup.EMBEDDED_CFF) {
      const embedded = Font.__findEmbeddedFont(fontName, this._characterId, this._hash);
      if (embedded) return embedded;
    }
    const isPlain = fontWeight === FontWeight.NORMAL && fontPosture === FontPosture.NORMAL;
    const bold = fontWeight === FontWeight.BOLD ? ' Bold' : '';
    const italic = fontPosture === FontPosture.ITALIC ? ' Italic' : '';
    return Font.__findSystemFont(fontName, isPlain ? ' Regular' : bold + italic);
  }
  static {
    define(this, 'flash.text.engine::FontDescription', { final: true });
    addSettings(this.prototype, SETTINGS);
  }
}
