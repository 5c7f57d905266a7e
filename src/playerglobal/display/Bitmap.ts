import { as, define, type int, strict } from '../../kernel/asc';
import { Rectangle } from '../geom/Rectangle';
import { BitmapInternal } from '../native/display/BitmapInternal';
import { Dirty } from '../native/display/flags';
import { BitmapData } from './BitmapData';
import { DisplayObject } from './DisplayObject';
import { PixelSnapping } from './enumerations';

export class Bitmap extends DisplayObject {
  declare readonly __internal: BitmapInternal;
  declare _bitmapData: BitmapData | null;
  declare _pixelSnapping: string | null;
  declare _smoothing: boolean;
  /**
   * The part of `bitmapData` that is shown, in pixels. Its top left corner is drawn at the object's origin. Null: the
   * whole bitmap is shown.
   */
  declare _region: Rectangle | null;
  constructor(bitmapData: BitmapData | null = null, pixelSnapping = 'auto', smoothing = false) {
    super();
    this._bitmapData = strict(bitmapData, BitmapData);
    this._pixelSnapping = as(pixelSnapping, String);
    this._smoothing = Boolean(smoothing);
    this.__setDirty(Dirty.CONTENT);
  }
  override __createInternal(): BitmapInternal {
    return new BitmapInternal(this);
  }

  get bitmapData(): BitmapData | null {
    return this._bitmapData;
  }
  set bitmapData(value: BitmapData | null) {
    const bitmapData = strict(value, BitmapData);
    if (bitmapData === this._bitmapData) return;
    this._bitmapData = bitmapData;
    this._region = null;
    this.__setDirty(Dirty.CONTENT);
  }
  get region(): Rectangle | null {
    return this._region;
  }
  set region(value: Rectangle | null) {
    const region = strict(value, Rectangle);
    const old = this._region;
    if (region ? old?.__equals(region) : !old) return;
    this._region = region && (old ?? new Rectangle()).__copyFrom(region);
    this.__setDirty(Dirty.CONTENT);
  }
  get smoothing(): boolean {
    return this._smoothing;
  }
  set smoothing(value: boolean) {
    this._smoothing = Boolean(value);
    this.__setDirty(Dirty.COLOR);
  }
  /** Stored, but has no effect. */
  get pixelSnapping(): string {
    return this._pixelSnapping || PixelSnapping.AUTO;
  }
  set pixelSnapping(value: string | null) {
    this._pixelSnapping = as(value, String);
  }

  override __stopAllMovieClips(unload: boolean, swfUID: int): void {
    if (swfUID > -1 && swfUID === this.__internal.__swfUID) {
      this._bitmapData?.dispose();
      this._bitmapData = null;
    }
    super.__stopAllMovieClips(unload, swfUID);
  }
  override toString(): string {
    return '[object Bitmap]';
  }
  static {
    define(this, 'flash.display::Bitmap', {
      defaults: { _bitmapData: null, _pixelSnapping: null, _smoothing: false, _region: null },
      unlisted: ['region'],
    });
  }
}
