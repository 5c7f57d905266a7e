import { define, type int } from '../../../../kernel/asc';
import { current } from '../../now';
import type { DynamicAtlasNode } from './DynamicAtlasNode';

/** As long as a picture is in use, `refresh` must be called for its entry at least once in this many frames. */
export const REFRESH_INTERVAL = 8;

/**
 * The place of a picture in an atlas. The atlas gives unused places to other owners, so an owner must call `verify`
 * before it draws.
 */
export class DynamicAtlasEntry {
  /** The number of places freed so far, in all atlases. As long as it doesn't change, every place keeps its owner. */
  static __evictions: int = 0;
  _aIndex: int = 0; // the `_index` of the atlas
  _aID: int = 0; // the `_id` of the atlas, which is unique, unlike the index
  _groupID: int = -1; // the index of the `DynamicAtlasEntryGroup` in the atlas; -1: none
  _id: int = -1; // the index of this entry in its group
  _node: DynamicAtlasNode | null = null;
  /** True if the place never expires. */
  _undel = false;
  _used = false;
  _posX: number = 0; // in pixels of the atlas
  _posY: number = 0;
  _frame: int = -1; // the frame in which it was last used
  _userData: unknown = null; // the owner; null: the place is free

  init(
    aIndex: int,
    aID: int,
    groupID: int,
    id: int,
    node: DynamicAtlasNode | null,
    x: number,
    y: number,
  ): DynamicAtlasEntry {
    this._aIndex = aIndex;
    this._aID = aID;
    this._groupID = groupID;
    this._id = id;
    this._node = node;
    this._posX = x;
    this._posY = y;
    this._frame = -1;
    this.clear();
    return this;
  }
  clear(): void {
    if (this._userData !== null) DynamicAtlasEntry.__evictions++;
    this._used = this._undel = false;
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
