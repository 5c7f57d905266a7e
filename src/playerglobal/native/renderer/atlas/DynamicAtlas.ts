import { define, type int } from '../../../../kernel/asc';
import type { BitmapStore } from '../../bitmap/BitmapStore';
import { BitmapKind, bitmaps } from '../bitmaps';
import type { DynamicAtlasEntry } from './DynamicAtlasEntry';

/**
 * A bitmap that holds many small pictures, so that they can be drawn with one call. Base class of all packing schemes.
 */
export class DynamicAtlas {
  static _lastID: int = 0;
  readonly _id: int = DynamicAtlas._lastID++;
  declare _sysBitmapData: BitmapStore;
  constructor(
    readonly _index: int, // the index of this atlas, for code that manages several of them
    public _wh: number, // the width and height in pixels
    readonly _maxFragmentWH: number, // the largest width and height of an entry, in pixels
  ) {
    this.initBitmapData();
  }
  initBitmapData(): void {
    this._sysBitmapData = bitmaps.create(BitmapKind.DISPLAY, this._wh, this._wh);
  }
  /**
   * Returns a place for a picture of this size, or null if there is no room. `_owner`: any value that identifies the
   * picture. `_previous`: the picture's old place, which is reused if it still belongs to this owner and is large
   * enough.
   */
  selectPos(
    _width: number,
    _height: number,
    _owner: unknown,
    _previous: DynamicAtlasEntry | null,
  ): DynamicAtlasEntry | null {
    return null;
  }
  assignPos(_owner: unknown, _entry: DynamicAtlasEntry): void {}
  /** Subclasses free the place here, unless it belongs to another owner by now. */
  freePos(_owner: unknown, _entry: DynamicAtlasEntry | null): void {}
  dispose(): void {
    this._sysBitmapData.dispose();
  }
  static {
    define(this, 'flash.__native.atlas::DynamicAtlas', { plain: true });
  }
}
