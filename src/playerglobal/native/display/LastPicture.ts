// Remembers which quads (textured rectangles in the vertex store) a container's children had in the last frame, so
// that the next frame draws only what changed. Each frame takes three steps:
//
//   1. Each change of a child calls `note`, which marks the child UPDATE.
//   2. The predraw calls `plan`, which updates the marked children. Their quads are moved in the vertex store if that is
//      enough. Otherwise the child is marked DRAW.
//   3. The draw calls `draw`, which draws the children marked DRAW and reuses the quads of all others.
//
// So after `plan`, the quads of all children are up to date, except those of children marked DRAW. It is always correct
// to mark too many children, but slower. Two shortcuts move the quads of children that aren't marked. Each makes its case
// about four times faster (`npm run bench -- display`):
//   `shiftUnchanged`   after the container moved: shifts the quads of all unchanged children at once
//   `noteMove`         after a bitmap moved: `MovedPictures` moves the quads of all such bitmaps in one loop
//
// Reused quads look the same as newly drawn ones, with three exceptions that save time: bitmap caches whose object
// stopped on another fraction of a pixel (`BitmapCache`), rasters that are reused turned or slightly scaled
// (`Raster.suits`), and letters of texts that are being scaled or turned (`GlyphView`). Random scenes
// in `walks.web.test.ts` check this. After a change here, try more of them: `SCENES=30 npm test -- walks`.

import type { int } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import { readsTarget } from '../renderer/BlendMode';
import type { DrawnBranch } from '../renderer/DrawnBranches';
import { MovedPictures } from '../renderer/MovedPictures';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { Dirty, moment } from './changes';
import type { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal, Writable } from './DisplayObjectInternal';

/** The state of one child, as bits. Loops over thousands of unchanged children read only these, not the objects. */
export enum Mark {
  NONE = 0,
  UPDATE = 1, // the child may have changed: the next predraw updates it
  DRAW = 2, // its quads are out of date: the next draw must draw the child again
  SHOWN = 4, // it is on the canvas, or has quads that may get there when they are moved
  ALONE = 8, // it needs an update when the container moves: its quads can't be shifted, or it may come into view
  SHIFTED = 16, // its quads were moved without an update, so the child and its descendants don't know their place yet
}

/** A child of the container. */
type Child = Writable<'__index' | '__drawnBranch' | '__moveListId'>;

/** In pixels. Quads are shifted by multiples of this, so that repeated shifts add no rounding errors. */
const SHIFT_STEP = 1 / 1024;
const roundToStep = (v: number): number => Math.round(v / SHIFT_STEP) * SHIFT_STEP;

export class LastPicture {
  /** The `Mark` bits of each child, by its index. */
  private readonly marks: Mark[] = [];
  /** The marks of all children together. */
  private all = Mark.NONE;
  /** True if the children were drawn with smoothing, as they are while the container or an ancestor is in motion. */
  private isSmooth = false;
  /** The world matrix that the container had when the quads of its unchanged children were written or last shifted. */
  private readonly quadMatrix = new Matrix();
  /** The children of which the next predraw only moves the quads. Null until there is one. */
  private moved: MovedPictures | null = null;
  /** `children`: the children of the container. */
  constructor(
    private readonly container: DisplayObjectContainerInternal,
    private readonly children: readonly DisplayObjectInternal[],
  ) {}

  // step 1: a child changes

  insert(child: Child, index: int): void {
    this.marks.splice(index, 0, Mark.NONE);
    this.mark(index, Mark.UPDATE | Mark.DRAW);
    child.__index = index;
    child.__drawnBranch = null;
  }
  remove(index: int): void {
    this.marks.splice(index, 1);
    // the removed child's quads leave a gap, so its two neighbours can't reuse their quads in one call
    if (index < this.marks.length) this.mark(index, Mark.DRAW);
  }
  /** Called when a child or a descendant of it has changed. */
  note(child: Child): void {
    const index = this.indexOf(child);
    if (index >= 0) this.mark(index, Mark.UPDATE);
  }
  /** Called when all children may have changed. */
  noteAll(bits = Mark.UPDATE): void {
    for (let i = 0; i < this.marks.length; i++) this.mark(i, bits);
  }
  /**
   * Called when a child moves. Returns true if the next predraw only has to move its quads, false if the caller must mark
   * the child as changed.
   */
  noteMove(child: Child): boolean {
    if (child._dirty || (child.__moveListId !== this.moved?.id && !this.collect(child))) return false;
    if (this.container.__changedAt !== moment) this.container.__noteChangeInside();
    return true;
  }
  /**
   * Adds a moved child to `moved` if it is a bitmap, or a clip that shows nothing but a bitmap. Returns false if that
   * isn't possible.
   */
  private collect(child: Child): boolean {
    const picture = child.__findSingleBitmap();
    const quads = picture?.__drawnBranch;
    if (!quads?.movedInStore) return false;
    this.moved ??= new MovedPictures();
    const innerMatrix = picture === child ? null : (picture?.__transform?._matrix ?? null);
    if (!this.moved.add(quads, child.transform._matrix, innerMatrix)) return false;
    child.__moveListId = this.moved.id;
    if (picture !== child) this.mark(this.indexOf(child), Mark.SHIFTED);
    return true;
  }
  private mark(index: int, bits: Mark): void {
    this.marks[index] = this.marks[index]! | bits;
    this.all |= bits;
  }
  /** Returns true if no child has changed since the last frame. */
  get isUnchanged(): boolean {
    return !(this.all & (Mark.UPDATE | Mark.DRAW));
  }
  /** Returns true if the child was on the canvas in the last frame, or may have been. */
  isShown(child: Child): boolean {
    return ((this.marks[this.indexOf(child)] ?? Mark.NONE) & Mark.SHOWN) !== 0;
  }
  /**
   * Returns the index of a child, or -1. Searches downwards from its last known index first, because removed siblings
   * shift it down.
   */
  private indexOf(child: Child): int {
    const { children } = this;
    if (children[child.__index] === child) return child.__index;
    const at = children.lastIndexOf(child, child.__index);
    child.__index = at < 0 ? children.indexOf(child) : at;
    return child.__index;
  }

  // step 2: the predraw finds out which children must be drawn

  /**
   * Updates the children that are marked UPDATE, beginning with the topmost one. Marks those DRAW that must be drawn
   * again. Returns the marks of all children together. `isSmooth`: whether the container is in motion.
   */
  plan(ctx: WebGLContext2D, isSmooth: boolean): Mark {
    const { container, marks, moved } = this;
    if (isSmooth !== this.isSmooth) this.noteAll();
    this.isSmooth = isSmooth;
    this.shiftUnchanged(ctx);
    if (moved?.count) {
      moved.apply(container.__getWorldTransform());
      ctx.branches.haveChanged = true;
    }
    if (this.all & Mark.UPDATE) {
      this.all = Mark.NONE;
      for (let i = marks.length - 1; i >= 0; i--) {
        if (marks[i]! & Mark.UPDATE) this.update(i, ctx);
        this.all |= marks[i] ?? Mark.NONE;
      }
    }
    return this.all;
  }
  /** Updates a child. Its quads are moved if that is enough. Otherwise, marks the child DRAW. */
  private update(index: int, ctx: WebGLContext2D): void {
    const { container, children, marks } = this;
    const child = children[index] as Child;
    const old = marks[index]!;
    marks[index] = old & ~(Mark.UPDATE | Mark.SHIFTED); // cleared before, to notice changes during the update
    if (old & Mark.SHIFTED) child.__lastPicture?.noteAll(Mark.UPDATE | Mark.SHIFTED);
    const state = container.__shows(child) ? child.__predraw(ctx, this.isSmooth) : Mark.NONE;
    if (children[index] !== child) return; // a script of a button's state has changed the list of children
    const place = state & (Mark.SHOWN | Mark.ALONE);
    const isShown = (state & Mark.SHOWN) !== 0;
    const wasShown = (old & Mark.SHOWN) !== 0;
    // outside of the canvas, the child is only drawn if the last draw has left something else there
    const mustDraw = isShown ? (state & Mark.DRAW) !== 0 : place !== (old & (Mark.SHOWN | Mark.ALONE));
    if ((isShown || wasShown) && (mustDraw || child._dirty)) ctx.branches.haveChanged = true;
    if (!mustDraw) child._dirty = Dirty.NONE;
    else if (!wasShown) child.__loseQuads(); // the colours of ancestors may have changed meanwhile
    const kept = (marks[index] as Mark) & (isShown ? ~Mark.SHOWN : ~(Mark.SHOWN | Mark.ALONE));
    marks[index] = kept | place | (mustDraw ? Mark.DRAW : Mark.NONE);
  }
  /**
   * Returns true if the next draw uses a blend mode that reads the pixels below, so that the frame needs a back buffer.
   * Only children marked DRAW are checked, because such a child has no quads that could be reused.
   */
  readsCanvas(): boolean {
    if (!(this.all & Mark.DRAW)) return false;
    for (let i = 0; i < this.marks.length; i++) {
      const mark = this.marks[i]!;
      if (!(mark & Mark.DRAW) || !(mark & Mark.SHOWN)) continue;
      const child = this.children[i]!;
      if (readsTarget(child._blendMode) || (!child._cache && child.__lastPicture?.readsCanvas())) return true;
    }
    return false;
  }
  /**
   * Called in each predraw. If the container has moved, shifts the quads of all unchanged children, and marks the others
   * UPDATE. If it was scaled or turned, marks all children.
   */
  private shiftUnchanged(ctx: WebGLContext2D): void {
    const { marks, quadMatrix: old } = this;
    const world = this.container.__getWorldTransform();
    if (!world.__equals(old, false)) {
      this.noteAll();
      old.__copyFrom(world);
      return;
    }
    const dx = roundToStep(world.tx - old.tx);
    const dy = roundToStep(world.ty - old.ty);
    if (!dx && !dy) return;
    old.__translate(dx, dy);
    let runStart = 0; // index of the first child for the next call of `shift`
    for (let i = 0; i < marks.length; i++) {
      if (!(marks[i]! & (Mark.UPDATE | Mark.DRAW | Mark.ALONE))) continue;
      this.mark(i, Mark.UPDATE);
      this.shift(runStart, i - 1, ctx, dx, dy);
      runStart = i + 1;
    }
    this.shift(runStart, marks.length - 1, ctx, dx, dy);
  }
  /** Shifts the quads of adjacent children. Marks the children UPDATE if the vertex store no longer has these quads. */
  private shift(from: int, to: int, ctx: WebGLContext2D, dx: number, dy: number): void {
    const { marks } = this;
    let first = from;
    let last = to;
    while (first <= last && !(marks[first]! & Mark.SHOWN)) first++;
    while (first < last && !(marks[last]! & Mark.SHOWN)) last--;
    if (first > last) return;
    const bits = ctx.branches.shift(this.quadsOf(first), this.quadsOf(last), dx, dy) ? Mark.SHIFTED : Mark.UPDATE;
    for (let i = first; i <= last; i++) if (marks[i]! & Mark.SHOWN) this.mark(i, bits);
  }
  private quadsOf(index: int): DrawnBranch | null {
    return this.children[index]!.__drawnBranch;
  }

  // step 3: the draw

  /** Draws all children, from the bottom up: those marked DRAW anew, the others by reusing their quads. */
  draw(ctx: WebGLContext2D, smoothing: boolean): void {
    const { marks } = this;
    this.all &= ~Mark.DRAW; // set again for children whose quads can't be reused
    let runStart = 0; // index of the first child for the next call of `reuseQuads`
    for (let i = 0; i < marks.length; i++) {
      const mark = marks[i]!;
      if (mark & Mark.DRAW) {
        this.reuseQuads(runStart, i - 1, ctx, smoothing);
        this.drawChild(i, ctx, smoothing);
        runStart = i + 1;
      } else if (mark & Mark.ALONE) ctx.branches.standAlone();
    }
    this.reuseQuads(runStart, marks.length - 1, ctx, smoothing);
  }
  /**
   * Reuses the quads of adjacent children. Draws the children again if the vertex store no longer has these quads in
   * place.
   */
  private reuseQuads(first: int, last: int, ctx: WebGLContext2D, smoothing: boolean): void {
    if (first > last || ctx.branches.repeat(this.quadsOf(first), this.quadsOf(last))) return;
    for (let i = first; i <= last; i++) this.drawChild(i, ctx, smoothing);
  }
  /**
   * Draws a child if it is on the canvas. Otherwise removes it from the picture: quads of size 0 overwrite those that it
   * had in the last frame.
   */
  private drawChild(index: int, ctx: WebGLContext2D, smoothing: boolean): void {
    const { branches } = ctx;
    const child = this.children[index] as Child;
    const old = this.marks[index]!;
    branches.start((child._dirty & (Dirty.COLOR | Dirty.QUADS)) !== 0);
    if (old & Mark.SHOWN) {
      ctx.save();
      child.__updateContextColor(ctx);
      child.__draw(ctx, smoothing);
      ctx.restore();
    } else if (old & Mark.ALONE) branches.standAlone(); // a move of the container may bring it into view
    child._dirty = Dirty.NONE;
    const quads = branches.end(child.__drawnBranch);
    child.__drawnBranch = quads;
    this.marks[index] = old & (Mark.UPDATE | Mark.SHIFTED);
    if (!quads)
      this.mark(index, (old & Mark.SHOWN) | Mark.DRAW | Mark.ALONE); // it has no quads that can be reused
    else this.mark(index, (quads.isEmpty ? 0 : old & Mark.SHOWN) | (quads.standsAlone ? Mark.ALONE : 0));
  }
}
