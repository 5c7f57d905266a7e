import { define, type int } from '../../../../kernel/asc';
import { current } from '../../now';
import { ObjectPool } from '../../utils/ObjectPool';
import { BitmapKind, bitmaps } from '../bitmaps';
import { DynamicAtlas } from './DynamicAtlas';
import { DynamicAtlasEntry } from './DynamicAtlasEntry';
import { DynamicAtlasNode } from './DynamicAtlasNode';

/** Places that haven't been used for this number of seconds can be freed. */
const KEEP_SECONDS = 2;
const USUAL_FRAME_RATE = 24;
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
 * An atlas with places of any size, which never move. `free` contains every free rectangle that can't be extended in
 * any direction. These rectangles overlap, and any picture that fits between the places fits into one of them. If there
 * is no room for a picture, places that haven't been used for a while are freed.
 */
export class DynamicAtlasFloatScheme extends DynamicAtlas {
  private readonly places = new Set<DynamicAtlasNode>();
  private readonly free: DynamicAtlasNode[] = [];
  _cleanupFrame: int = Number.NEGATIVE_INFINITY;
  constructor(
    index: int,
    private readonly width: number,
    largestEntry: number,
  ) {
    super(index, width, largestEntry);
    this.findFree();
  }

  /**
   * Adds `rows` pixels at the bottom. Creates a new, empty bitmap: the caller has to copy the pictures from the old
   * one.
   */
  grow(rows: int): void {
    this._wh += rows;
    this._sysBitmapData = bitmaps.create(BitmapKind.DISPLAY, this.width, this._wh);
    this.findFree();
  }

  override selectPos(
    width: number,
    height: number,
    owner: unknown,
    previous: DynamicAtlasEntry | null,
  ): DynamicAtlasEntry | null {
    if (Math.max(width, height) > this._maxFragmentWH) return null;
    if (previous && previous._aID === this._id && previous.verify(owner)) {
      const node = previous._node;
      if (node && node.width >= width && node.height >= height) {
        this.assignPos(owner, previous);
        return previous;
      }
      this.freePos(owner, previous);
      if (node)
        return this.selectPos(this._withSpare(width, node.width), this._withSpare(height, node.height), owner, null);
    }
    const entry = this._insert(width, height) ?? (this._cleanup() ? this._insert(width, height) : null);
    if (entry) this.assignPos(owner, entry);
    return entry;
  }
  /**
   * Returns the width or height of the new place for a picture that has outgrown its old one. It is larger than needed,
   * because the picture may grow again.
   */
  _withSpare(side: number, old: number): number {
    return Math.min(Math.max(side, old) + SPARE, this._maxFragmentWH);
  }
  override assignPos(owner: unknown, entry: DynamicAtlasEntry): void {
    entry._userData = owner;
    entry._frame = current.frame;
    entry._used = true;
  }
  override freePos(owner: unknown, entry: DynamicAtlasEntry | null): void {
    if (entry?.verify(owner) && entry._node?.data === entry) this.release(entry._node);
  }
  private release(place: DynamicAtlasNode): void {
    entries.release(place.data);
    place.data = null;
    this.places.delete(place);
    this.free.push(place);
  }

  /** Creates a place in the smallest free rectangle that fits, so that large ones stay free. */
  _insert(width: number, height: number): DynamicAtlasEntry | null {
    let room: DynamicAtlasNode | null = null;
    for (const node of this.free)
      if (node.width >= width && node.height >= height && (!room || areaOf(node) < areaOf(room))) room = node;
    if (!room) return null;
    const place = nodes.get().init(room.posX, room.posY, width, height);
    place.data = entries.get().init(this._index, this._id, -1, -1, place, place.posX, place.posY);
    this.places.add(place);
    this.occupy(place);
    return place.data;
  }
  /** Removes the area of a place from all free rectangles. What is left on each side of it becomes a free rectangle. */
  private occupy({ posX: left, posY: top, width, height }: DynamicAtlasNode): void {
    const { free } = this;
    const right = left + width;
    const bottom = top + height;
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
    const { frame, stage } = current;
    const keepFrames = KEEP_SECONDS * (stage?._frameRate ?? USUAL_FRAME_RATE);
    if (frame - this._cleanupFrame <= keepFrames) return false;
    this._cleanupFrame = frame;
    for (const place of this.places)
      if (place.data && !place.data._undel && place.data._frame <= frame - keepFrames) this.release(place);
    this.findFree();
    return true;
  }
  /** Computes all free rectangles from the places in use. */
  private findFree(): void {
    for (const room of this.free) nodes.release(room);
    this.free.length = 0;
    this.free.push(nodes.get().init(0, 0, this.width, this._wh));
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
