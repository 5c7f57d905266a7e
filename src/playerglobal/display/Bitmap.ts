/*
 * Shows a `BitmapData`, or a part of it, in the display tree. All state lives in the
 * `BitmapInternal` behind `__internal`; the accessors check a value, store it there and mark the
 * object with `__setDirty` so that it is drawn again. Setters that find an equal value for the
 * pixels or the region return before that mark.
 */
import { as, define, strict } from '../../kernel/asc';
import { Rectangle } from '../geom/Rectangle';
import { BitmapInternal } from '../native/display/BitmapInternal';
import { Dirty } from '../native/display/changes';
import { BitmapData } from './BitmapData';
import { DisplayObject } from './DisplayObject';
import { PixelSnapping } from './enumerations';

export class Bitmap extends DisplayObject {
  /**
   * Declared without a field, since a real class field could be reset to undefined after
   * `super()`.
   */
  declare readonly __internal: BitmapInternal;
  constructor(bitmapData: BitmapData | null = null, pixelSnapping = 'auto', smoothing = false) {
    super();
    // Writes the fields directly instead of using the setters, so one mark at the end is enough.
    const o = this.__internal;
    o._bitmapData = strict(bitmapData, BitmapData);
    o._region = null;
    o._pixelSnapping = as(pixelSnapping, String);
    o._smoothing = Boolean(smoothing);
    this.__setDirty(Dirty.CONTENT);
  }
  override __createInternal(): BitmapInternal {
    return new BitmapInternal(this);
  }

  get bitmapData(): BitmapData | null {
    return this.__internal._bitmapData;
  }
  set bitmapData(value: BitmapData | null) {
    const bitmapData = strict(value, BitmapData);
    if (bitmapData === this.__internal._bitmapData) return;
    this.__internal._bitmapData = bitmapData;
    // The old region referred to the old image, so it doesn't carry over. Set `region` after
    // `bitmapData`, not before.
    this.__internal._region = null;
    this.__setDirty(Dirty.CONTENT);
  }
  get region(): Rectangle | null {
    return this.__internal._region;
  }
  set region(value: Rectangle | null) {
    const region = strict(value, Rectangle);
    const old = this.__internal._region;
    // Stops if the new region has the same numbers as the old one, or if both are null.
    if (region ? old?.__equals(region) : !old) return;
    // Copies the numbers into an own rectangle, which is reused if there is one. Later changes to
    // the caller's rectangle have no effect until it is assigned again.
    this.__internal._region = region && (old ?? new Rectangle()).__copyFrom(region);
    this.__setDirty(Dirty.CONTENT);
  }
  get smoothing(): boolean {
    return this.__internal._smoothing;
  }
  set smoothing(value: boolean) {
    this.__internal._smoothing = Boolean(value);
    // Smoothing leaves size and pixels alone, so the mark is `COLOR` and not `CONTENT`.
    this.__setDirty(Dirty.COLOR);
  }
  /** Stored, but has no effect. */
  get pixelSnapping(): string {
    return this.__internal._pixelSnapping || PixelSnapping.AUTO;
  }
  set pixelSnapping(value: string | null) {
    // Null is accepted and stored; the getter then answers with `PixelSnapping.AUTO`.
    this.__internal._pixelSnapping = as(value, String);
  }

  override toString(): string {
    return '[object Bitmap]';
  }
  static {
    define(this, 'flash.display::Bitmap', { unlisted: ['region'] });
  }
}
