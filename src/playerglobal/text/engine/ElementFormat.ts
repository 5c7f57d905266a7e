/*
 * Combines a font description with sixteen settings into a format. Assigning a description looks
 * up its font at once and locks the description, so that the stored font keeps matching its name
 * and style. Font metrics are then computed from that stored font and the current `fontSize`. The
 * settings come from one table, which drives the constructor, the prototype's properties and
 * `clone`.
 */
import { define, strict, type uint } from '../../../kernel/asc';
import { IllegalOperationError } from '../../errors/errors';
import type { FontInstance } from '../../native/text/FontInstance';
import type { Arguments } from '../../native/utils/ClassTable';
import { type Fields, number, text, unsigned } from '../../native/utils/values';
import type { Font } from '../Font';
import { FontDescription } from './FontDescription';
import { FontMetrics } from './FontMetrics';
import { addSettings, readSettings, writeSettings } from './settings';

/**
 * The order is that of the constructor arguments after `fontDescription`, and `clone` passes the
 * values back in the same order. For example, the arguments (description, 20, -1) give a
 * `fontSize` of 20 and a `color` of 0xffffffff.
 */
const SETTINGS = [
  { fontSize: number(12) },
  { color: unsigned(0) },
  { alpha: number(1) },
  { textRotation: text('auto') },
  { dominantBaseline: text('roman') },
  { alignmentBaseline: text('useDominantBaseline') },
  { baselineShift: number(0) },
  { kerning: text('on') },
  { trackingRight: number(0) },
  { trackingLeft: number(0) },
  { locale: text('en') },
  { breakOpportunity: text('auto') },
  { digitCase: text('default') },
  { digitWidth: text('default') },
  { ligatureLevel: text('common') },
  { typographicCase: text('default') },
] as const;

/** The format of a part of a text block. */
export class ElementFormat {
  readonly __settings: Fields = {};
  private _fontDescription!: FontDescription;
  /** The font that `fontDescription` describes. */
  private font: Font | null = null;
  private _locked = false;
  /**
   * `declare` creates no field on the instance. A real field would hide the property that
   * `addSettings` defines on the prototype.
   */
  declare fontSize: number;
  declare color: uint;
  declare alpha: number;
  // stored, but without effect
  declare textRotation: string | null;
  declare dominantBaseline: string | null;
  declare alignmentBaseline: string | null;
  declare baselineShift: number;
  declare kerning: string | null;
  declare trackingRight: number;
  declare trackingLeft: number;
  declare locale: string | null;
  declare breakOpportunity: string | null;
  declare digitCase: string | null;
  declare digitWidth: string | null;
  declare ligatureLevel: string | null;
  declare typographicCase: string | null;
  constructor(fontDescription: FontDescription | null = null, ...settings: Arguments<typeof SETTINGS>) {
    this.fontDescription = fontDescription;
    writeSettings(this, SETTINGS, settings);
  }
  get fontDescription(): FontDescription {
    return this._fontDescription;
  }
  set fontDescription(value: FontDescription | null) {
    // Null stands for a new description with default values, so the getter doesn't return null.
    const description = strict(value, FontDescription) ?? new FontDescription();
    // This comes before the first assignment, so a locked format keeps both its description and
    // its font when the error is thrown.
    this.__checkLocked();
    this._fontDescription = description;
    // The search runs only here. A later `__setCharacterId` on the description isn't stopped by
    // the lock, but has no effect on the font found.
    this.font = description.__findFont();
    description.locked = true;
  }
  get locked(): boolean {
    return this._locked;
  }
  /** Throws an error if the format is already locked. */
  set locked(value: boolean) {
    this.__checkLocked();
    this._locked = Boolean(value);
  }
  clone(): ElementFormat {
    const settings = readSettings(this, SETTINGS) as Arguments<typeof SETTINGS>;
    // The copy starts unlocked, with its own description. That description has no character id, so
    // the constructor's new search may find another font.
    return new ElementFormat(this._fontDescription.clone(), ...settings);
  }
  /** Returns measures of the font, or null if the font isn't loaded. */
  getFontMetrics(): FontMetrics | null {
    const font = this.__getInstance();
    return font && FontMetrics.__of(font, this.fontSize);
  }

  __checkLocked(): void {
    if (this._locked)
      throw new IllegalOperationError('The ElementFormat object is locked and cannot be modified.', 2184);
  }
  /** Returns the loaded font file, or null if there is none. */
  __getInstance(): FontInstance | null {
    return this.font?.__instance ?? null;
  }
  static {
    define(this, 'flash.text.engine::ElementFormat', { final: true });
    addSettings(this.prototype, SETTINGS);
  }
}
