import { define, type int } from '../../../../kernel/asc';
import { current } from '../../now';
import type { DynamicAtlasNode } from './DynamicAtlasNode';

/** Places that rest in a picture tell so often that they are in use. */
export const USE_EVERY = 8;

/** A place in an atlas, held only while `_userData` is still the owner's token: test it before each draw. */
export class DynamicAtlasEntry {
  /** Counts the places that were taken back, in all atlases. While it stands still, whoever had a place has it. */
  static __lost: int = 0;
  _aIndex: int = 0; // which atlas of its list
  _aID: int = 0;
  _groupID: int = -1;
  _id: int = -1; // within its group
  _node: DynamicAtlasNode | null = null;
  /** It never expires. */
  _undel = false;
  _used = false;
  _posX: number = 0; // atlas pixels
  _posY: number = 0;
  _frame: int = -1; // of its last use
  _userData: unknown = null;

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
    if (this._userData !== null) DynamicAtlasEntry.__lost++;
    this._used = this._undel = false;
    this._userData = null;
  }
  verify(owner: unknown): boolean {
    return this._userData === owner;
  }
  /** While it is drawn from, at least every `USE_EVERY` frames, else it expires. */
  refresh(owner: unknown): void {
    if (this._userData === owner) this._frame = current.frame;
  }
  static {
    define(this, 'flash.__native.atlas::DynamicAtlasEntry', { plain: true });
  }
}
