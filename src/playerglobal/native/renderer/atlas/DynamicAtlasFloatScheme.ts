import { define, type int } from '../../../../kernel/asc';
import { current } from '../../now';
import { isIdle } from '../../utils/isIdle';
import { ObjectPool } from '../../utils/ObjectPool';
import { DynamicAtlasEntry } from './DynamicAtlasEntry';
import { DynamicAtlasNode } from './DynamicAtlasNode';

/** If a picture has outgrown its place, the new place is this many pixels wider and higher than necessary. */
const SPARE = 8;
/** Free rectangles that are narrower than this, in pixels, are ignored. */
const MIN_FREE_SIDE = 8;
const nodes = new ObjectPool(() => new DynamicAtlasNode());
const entries = new ObjectPool(
  () => new DynamicAtlasEntry(),
  (entry) => entry.clear(),
);
// Used only by `occupy`: the remaining pieces of free rectangles, and free rectangles that may contain these pieces.
const pieces: DynamicAtlasNode[] = [];
const neighbours: DynamicAtlasNode[] = [];
const areaOf = ({ width, height }: DynamicAtlasNode): number => width * height;

/**
 * Finds places of any size in an atlas. They never move. `free` contains every free rectangle that can't be extended in
 * any direction. These rectangles overlap, and any picture that fits between the places fits into one of them. If there
 * is no room for a picture, places that haven't been used for a while are freed.
 */
export class DynamicAtlasFloatScheme {
  private readonly places = new Set<DynamicAtlasEntry>();
  private readonly free: DynamicAtlasNode[] = [];
  _cleanupFrame: int = Number.NEGATIVE_INFINITY;
  _height: number;
  /** The atlas is a square at first. `_maxFragmentWH`: the largest width and height of a place, in pixels. */
  constructor(
    readonly _width: number,
    readonly _maxFragmentWH: number,
  ) {
    this._height = _width;
    this.findFree();
  }

  /** Adds `rows` pixels at the bottom. */
  grow(rows: int): void {
    this._height += rows;
    this.findFree();
  }
  /**
   * Returns a place for a picture of this size, or null if there is no room. `owner`: any value that identifies the
   * picture. `previous`: the picture's old place, which is reused if it still belongs to this owner and is large
   * enough.
   */
  selectPos(
    width: number,
    height: number,
    owner: unknown,
    previous: DynamicAtlasEntry | null,
  ): DynamicAtlasEntry | null {
    if (Math.max(width, height) > this._maxFragmentWH) return null;
    if (previous && this.places.has(previous) && previous.verify(owner)) {
      const { _width, _height } = previous;
      if (_width >= width && _height >= height) return previous.assign(owner);
      this.release(previous);
      return this.selectPos(this._withSpare(width, _width), this._withSpare(height, _height), owner, null);
    }
    const entry = this._insert(width, height) ?? (this._cleanup() ? this._insert(width, height) : null);
    return entry?.assign(owner) ?? null;
  }
  /**
   * Returns the width or height of the new place for a picture that has outgrown its old one. It is larger than needed,
   * because the picture may grow again.
   */
  _withSpare(side: number, old: number): number {
    return Math.min(Math.max(side, old) + SPARE, this._maxFragmentWH);
  }
  /** Frees a place, unless it belongs to another owner by now. */
  freePos(owner: unknown, entry: DynamicAtlasEntry | null): void {
    if (entry?.verify(owner) && this.places.has(entry)) this.release(entry);
  }
  private release(place: DynamicAtlasEntry): void {
    this.places.delete(place);
    this.free.push(nodes.get().init(place._posX, place._posY, place._width, place._height));
    entries.release(place);
  }

  /** Creates a place in the smallest free rectangle that fits, so that large ones stay free. */
  _insert(width: number, height: number): DynamicAtlasEntry | null {
    let room: DynamicAtlasNode | null = null;
    for (const node of this.free)
      if (node.width >= width && node.height >= height && (!room || areaOf(node) < areaOf(room))) room = node;
    if (!room) return null;
    const place = entries.get().init(room.posX, room.posY, width, height);
    this.places.add(place);
    this.occupy(place);
    return place;
  }
  /** Removes the area of a place from all free rectangles. What is left on each side of it becomes a free rectangle. */
  private occupy({ _posX: left, _posY: top, _width, _height }: DynamicAtlasEntry): void {
    const { free } = this;
    const right = left + _width;
    const bottom = top + _height;
    let kept = 0;
    for (const room of free) {
      const { posX: x, posY: y } = room;
      const endX = x + room.width;
      const endY = y + room.height;
      if (left >= endX || right <= x || top >= endY || bottom <= y) {
        free[kept++] = room;
        if (left === endX || right === x || top === endY || bottom === y) neighbours.push(room);
        continue;
      }
      addPiece(x, y, left, endY);
      addPiece(right, y, endX, endY);
      addPiece(x, y, endX, top);
      addPiece(x, bottom, endX, endY);
      nodes.release(room);
    }
    free.length = kept;
    pieces.sort((a, b) => areaOf(b) - areaOf(a));
    for (const piece of pieces) {
      if (neighbours.some((room) => room.holds(piece))) {
        nodes.release(piece);
        continue;
      }
      free.push(piece);
      neighbours.push(piece);
    }
    pieces.length = neighbours.length = 0;
  }

  /**
   * Frees places that haven't been used for a while. Does nothing and returns false if the last cleanup was too recent.
   */
  _cleanup(): boolean {
    if (!isIdle(this._cleanupFrame)) return false;
    this._cleanupFrame = current.frame;
    for (const place of this.places) if (!place._undel && isIdle(place._frame)) this.release(place);
    this.findFree();
    return true;
  }
  /** Computes all free rectangles from the places in use. */
  private findFree(): void {
    for (const room of this.free) nodes.release(room);
    this.free.length = 0;
    this.free.push(nodes.get().init(0, 0, this._width, this._height));
    for (const place of this.places) this.occupy(place);
  }
  static {
    define(this, 'flash.__native.atlas.float_scheme::DynamicAtlasFloatScheme', { plain: true });
  }
}

function addPiece(left: number, top: number, right: number, bottom: number): void {
  const width = right - left;
  const height = bottom - top;
  if (Math.min(width, height) >= MIN_FREE_SIDE) pieces.push(nodes.get().init(left, top, width, height));
}
