import { define, type int } from '../../../../kernel/asc';
import { current } from '../../now';

/** As long as a picture is in use, `refresh` must be called for its entry at least once in this many frames. */
export const REFRESH_INTERVAL = 8;

/**
 * The place of a picture in an atlas. The atlas gives unused places to other owners, so an owner must call `verify`
 * before it draws.
 */
export class DynamicAtlasEntry {
  /** The number of places freed so far, in all atlases. As long as it doesn't change, every place keeps its owner. */
  static __evictions: int = 0;
  /** True if the place never expires. */
  _undel = false;
  _posX: number = 0; // in pixels of the atlas
  _posY: number = 0;
  _width: number = 0;
  _height: number = 0;
  _frame: int = -1; // the frame in which it was last used
  _userData: unknown = null; // the owner; null: the place is free

  /** Sets the area, in pixels of the atlas. */
  init(x: number, y: number, width: number, height: number): this {
    this._posX = x;
    this._posY = y;
    this._width = width;
    this._height = height;
    return this;
  }
  assign(owner: unknown): this {
    this._userData = owner;
    this._frame = current.frame;
    return this;
  }
  clear(): void {
    if (this._userData !== null) DynamicAtlasEntry.__evictions++;
    this._undel = false;
    this._userData = null;
  }
  /** Returns true if the place still belongs to `owner`. */
  verify(owner: unknown): boolean {
    return this._userData === owner;
  }
  /** Marks the place as used in this frame. Places that aren't used for a while expire. */
  refresh(owner: unknown): void {
    if (this._userData === owner) this._frame = current.frame;
  }
  static {
    define(this, 'flash.__native.atlas::DynamicAtlasEntry', { plain: true });
  }
}
