import { define, type int } from '../../../../kernel/asc';
import type { BitmapData } from '../../../display/BitmapData';
import { BitmapKind, bitmaps } from '../bitmaps';
import type { DynamicAtlasEntry } from './DynamicAtlasEntry';

/** One square bitmap that holds many small pictures, so that they are drawn together. Base of all packing schemes. */
export class DynamicAtlas {
  static _lastID: int = 0;
  readonly _id: int = DynamicAtlas._lastID++;
  declare _sysBitmapData: BitmapData;
  constructor(
    readonly _index: int, // in its owner's list
    public _wh: number, // side in pixels
    readonly _maxFragmentWH: number, // largest side of an entry
  ) {
    this.initBitmapData();
  }
  /** Called once, by the constructor. */
  initBitmapData(): void {
    this._sysBitmapData = bitmaps.create(BitmapKind.DISPLAY, this._wh, this._wh);
  }
  /** A place for a picture of that size; the owner's previous one when it is still his and large enough. */
  selectPos(
    _width: number,
    _height: number,
    _owner: unknown,
    _previous: DynamicAtlasEntry | null,
  ): DynamicAtlasEntry | null {
    return null;
  }
  assignPos(_owner: unknown, _entry: DynamicAtlasEntry): void {}
  /** Not the owner's: nothing happens. */
  freePos(_owner: unknown, _entry: DynamicAtlasEntry | null): void {}
  dispose(): void {
    this._sysBitmapData.dispose();
  }
  static {
    define(this, 'flash.__native.atlas::DynamicAtlas', { plain: true });
  }
}
