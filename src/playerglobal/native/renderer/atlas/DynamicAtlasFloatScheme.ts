import { define, type int } from '../../../../kernel/asc';
import { current } from '../../now';
import { ObjectPool } from '../../utils/ObjectPool';
import { BitmapKind, bitmaps } from '../bitmaps';
import { DynamicAtlas } from './DynamicAtlas';
import { DynamicAtlasEntry } from './DynamicAtlasEntry';
import { DynamicAtlasNode } from './DynamicAtlasNode';

/** Places live so long without being used. */
const KEEP_SECONDS = 2;
const USUAL_FRAME_RATE = 24;
const SPARE = 8;
const nodes = new ObjectPool(
  () => new DynamicAtlasNode(),
  (node) => node.clear(),
);
const entries = new ObjectPool(
  () => new DynamicAtlasEntry(),
  (entry) => entry.clear(),
);

/**
 * Cuts places of any size out of the square, by a tree of halves. A place never moves.
 * Places that nobody uses are taken back when a request finds no room.
 */
export class DynamicAtlasFloatScheme extends DynamicAtlas {
  _rootNode: DynamicAtlasNode;
  readonly _nodeStack: DynamicAtlasNode[] = [];
  /** Sizes that found no room since the last clean-up that freed any, as width and height in turn. */
  readonly _rejectionList: number[] = [];
  _maxFreeSquare: number;
  _cleanupFrame: int = Number.NEGATIVE_INFINITY;
  constructor(index: int, side: number, largestEntry: number) {
    super(index, side, largestEntry);
    this._maxFreeSquare = largestEntry;
    this._rootNode = nodes.get().init(null, 0, 0, side, side);
  }

  /** Adds rows below. All places stay where they are; the pictures are the caller's to bring along. */
  grow(rows: int): void {
    const old = this._rootNode;
    const { width, height } = old;
    const root = nodes.get().init(null, 0, 0, width, height + rows);
    root.childLeft = old;
    root.childRight = nodes.get().init(root, 0, height, width, rows);
    old.parent = root;
    this._rootNode = root;
    this._maxFreeSquare = Math.min(width, rows);
    this._rejectionList.length = 0;
    this._wh = root.height;
    this._sysBitmapData = bitmaps.create(BitmapKind.DISPLAY, width, root.height);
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
    const entry = this.request(width, height) ?? (this._cleanup() ? this.request(width, height) : null);
    if (entry) this.assignPos(owner, entry);
    return entry;
  }
  /** What outgrew its place goes on changing: it gets one that will do for longer. */
  _withSpare(side: number, old: number): number {
    return Math.min(Math.max(side, old) + SPARE, this._maxFragmentWH);
  }
  override assignPos(owner: unknown, entry: DynamicAtlasEntry): void {
    entry._userData = owner;
    entry._frame = current.frame;
    entry._used = true;
  }
  override freePos(owner: unknown, entry: DynamicAtlasEntry | null): void {
    if (entry?.verify(owner) && entry._node?.data === entry) release(entry._node);
  }

  private request(width: number, height: number): DynamicAtlasEntry | null {
    if (this.isHopeless(width, height)) return null;
    const entry = this._insert(width, height);
    if (!entry) this._rejectionList.push(width, height);
    return entry;
  }
  private isHopeless(width: number, height: number): boolean {
    if (Math.min(width, height) > this._maxFreeSquare) return true;
    const list = this._rejectionList;
    for (let i = 0; i < list.length; i += 2)
      if ((list[i] as number) <= width && (list[i + 1] as number) <= height) return true;
    return false;
  }
  /** Cuts the place off the free leaf in which it leaves least: so large ones stay whole. */
  _insert(width: number, height: number): DynamicAtlasEntry | null {
    let node = this.findLeaf(width, height);
    if (!node) return null;
    while (node.width > width || node.height > height) node = cut(node, width, height);
    node.data = entries.get().init(this._index, this._id, -1, -1, node, node.posX, node.posY);
    return node.data;
  }
  private findLeaf(width: number, height: number): DynamicAtlasNode | null {
    const stack = this._nodeStack;
    let best: DynamicAtlasNode | null = null;
    let least = Number.POSITIVE_INFINITY;
    stack.length = 0;
    stack.push(this._rootNode);
    for (let node = stack.pop(); node; node = stack.pop()) {
      if (node.data || node.width < width || node.height < height) continue;
      if (node.childLeft && node.childRight) {
        stack.push(node.childRight, node.childLeft);
        continue;
      }
      const spare = node.width * node.height;
      if (spare >= least) continue;
      best = node;
      least = spare;
    }
    return best;
  }

  /** Takes back what nobody used for a while, and joins what is free. False: it did so in this frame already. */
  _cleanup(): boolean {
    const { frame, stage } = current;
    if (this._cleanupFrame === frame) return false;
    const keepFrames = KEEP_SECONDS * (stage?._frameRate ?? USUAL_FRAME_RATE);
    this._cleanupFrame = frame;
    this._maxFreeSquare = 0;
    this._rejectionList.length = 0;
    this.tidy(this._rootNode, frame - keepFrames);
    return true;
  }
  /** Frees expired leaves, joins free neighbours, and measures the largest free square that results. */
  private tidy(node: DynamicAtlasNode, oldest: int): void {
    const { childLeft, childRight, data } = node;
    if (childLeft && childRight) {
      this.tidy(childLeft, oldest);
      this.tidy(childRight, oldest);
      if (childLeft.isFree() && childRight.isFree()) {
        nodes.release(childLeft);
        nodes.release(childRight);
        node.childLeft = node.childRight = null;
      }
    } else if (data && !data._undel && data._frame <= oldest) release(node);
    if (node.isFree()) this._maxFreeSquare = Math.max(this._maxFreeSquare, Math.min(node.width, node.height));
  }
  static {
    define(this, 'flash.__native.atlas.float_scheme::DynamicAtlasFloatScheme', { plain: true });
  }
}

/** Into a part of that width or height, whichever leaves more, and the rest. */
function cut(node: DynamicAtlasNode, width: number, height: number): DynamicAtlasNode {
  const { posX: x, posY: y } = node;
  const spareWidth = node.width - width;
  const spareHeight = node.height - height;
  if (spareWidth > spareHeight) {
    node.childLeft = nodes.get().init(node, x, y, width, node.height);
    node.childRight = nodes.get().init(node, x + width, y, spareWidth, node.height);
  } else {
    node.childLeft = nodes.get().init(node, x, y, node.width, height);
    node.childRight = nodes.get().init(node, x, y + height, node.width, spareHeight);
  }
  return node.childLeft;
}
function release(node: DynamicAtlasNode): void {
  entries.release(node.data);
  node.data = null;
}
