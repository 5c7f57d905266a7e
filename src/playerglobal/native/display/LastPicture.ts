// Remembers which quads (textured rectangles in the vertex store) a container's children had in the last frame, so
// that the next frame draws only what changed. Each frame takes three steps:
//
//   1. Each change of a child calls `note`, which marks the child UPDATE.
//   2. The predraw calls `plan`, which updates the marked children. Their quads are moved in the vertex store if that is
//      enough. Otherwise the child is marked DRAW.
//   3. The draw calls `draw`, which draws the children marked DRAW and reuses the quads of all others.
//
// So after `plan`, the quads of all children are up to date, except those of children marked DRAW. It is always correct
// to mark too many children, but slower. Two shortcuts move the quads of children that aren't marked:
//   `shiftUnchanged`   after the container moved: shifts the quads of all unchanged children at once
//   `noteMove`         after game code moved a bitmap: `MovedPictures` moves the quads of all such bitmaps in one loop
// Children that get onto the canvas via the bitmap of a cache or mask have no quads. For them, `plan` only finds out
// whether they changed.
//
// Reused quads look the same as newly drawn ones, with three exceptions that save time: bitmap caches whose object
// stopped on another fraction of a pixel (`BitmapCache`), rasters that are reused turned or slightly scaled
// (`Raster.suits`), and letters of texts that are being scaled or turned (`GlyphView`). Random scenes
// in `walks.web.test.ts` check this. After a change here, try more of them: `SCENES=30 npm test -- walks`.

import type { int } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import { readsTarget } from '../renderer/blending';
import { type DrawnBranch, Where } from '../renderer/DrawnBranches';
import { MovedPictures } from '../renderer/MovedPictures';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import type { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal, Writable } from './DisplayObjectInternal';
import { Dirty, Drawable, Via } from './flags';
import { predrawMask } from './maskDrawing';

/** The state of one child, as bits. Loops over thousands of unchanged children read only these, not the objects. */
enum Mark {
  NONE = 0,
  UPDATE = 1, // the child may have changed: the next predraw updates it
  DRAW = 2, // its quads are out of date: the next draw must draw the child again
  QUADS = 4, // it has visible quads in the vertex store, on or outside the canvas
  ALONE = 8, // it needs an update when the container moves: its quads can't be shifted, or it may come into view
  SHIFTED = 16, // its quads were moved with those of an ancestor, which the child and its descendants don't know yet
}

/** A child of the container. */
type Child = Writable<'__index' | '__drawnBranch' | '__isShown' | '__moveListId' | '__matrixAnim'>;

/** In pixels. Quads are shifted by multiples of this, so that repeated shifts add no rounding errors. */
const SHIFT_STEP = 1 / 1024;
const roundToStep = (v: number): number => Math.round(v / SHIFT_STEP) * SHIFT_STEP;

export class LastPicture {
  /** The `Mark` bits of each child, by its index. */
  private readonly marks: Mark[] = [];
  /** The bitmaps via which the children got onto the canvas at the last predraw. -1: they have no quads in any case. */
  private via: Via | -1 = -1;
  /** True if the children were drawn with smoothing, as they are while the container or an ancestor moves. */
  isSmooth = false;
  /** The highest `__matrixAnim` among the descendants. */
  motion: int = 0;
  /** True if a child is marked UPDATE. */
  private needsUpdate = false;
  /** True if a child is marked DRAW. Otherwise all quads can be reused. */
  needsDraw = false;
  /** True if the container moved since the last predraw. */
  hasMoved = false;
  /**
   * The world matrix that the container had when the quads of its unchanged children were written or last shifted. Null
   * until the container first moves, because only moves need it.
   */
  private quadMatrix: Matrix | null = null;
  /** The children of which the next predraw only moves the quads. Null until there is one. */
  private moved: MovedPictures | null = null;
  constructor(private readonly container: DisplayObjectContainerInternal) {}

  // step 1: a child changes

  insert(child: Child, index: int): void {
    this.marks.splice(index, 0, Mark.NONE);
    this.mark(index, Mark.UPDATE | Mark.DRAW | Mark.SHIFTED);
    child.__index = index;
    child.__isShown = false; // the quads that it had in another container may have other colours
  }
  remove(index: int): void {
    this.marks.splice(index, 1);
    // the removed child's quads leave a gap, so its two neighbours can't reuse their quads in one call
    if (index < this.marks.length) this.mark(index, Mark.DRAW);
  }
  /** Called when a child, a descendant of it or its mask changed. */
  note(child: Child): void {
    const index = this.indexOf(child);
    if (index >= 0) this.mark(index, Mark.UPDATE);
  }
  /** Called when all children may have changed. */
  noteAll(bits = Mark.UPDATE): void {
    for (let i = 0; i < this.marks.length; i++) this.mark(i, bits);
  }
  /**
   * Called when game code moves a child. Returns true if the next predraw only has to move its quads, false if the
   * caller must mark the child as changed.
   */
  noteMove(child: Child): boolean {
    return !child._dirty && (child.__moveListId === this.moved?.id || this.collect(child));
  }
  /**
   * Adds a moved child to `moved` if it is a bitmap, or a clip that shows nothing but a bitmap. Returns false if that
   * isn't possible.
   */
  private collect(child: Child): boolean {
    const { container } = this;
    if (container.__staticContent || child._cacheNeed) return false;
    const picture = child.__findSingleBitmap();
    const quads = picture?.__drawnBranch;
    if (!quads?.movedInStore) return false;
    this.moved ??= new MovedPictures();
    const innerMatrix = picture === child ? null : (picture?.__transform?._matrix ?? null);
    if (!this.moved.add(quads, child.transform._matrix, innerMatrix)) return false;
    child.__moveListId = this.moved.id;
    child.__isShown = true; // the move may bring it onto the canvas
    if (!container.__dirtyBelow) container.__invalidate();
    return true;
  }
  /** Called when the container is drawn from a new content cache, so that its descendants lose their quads. */
  forgetQuads(): void {
    this.via = -1;
    this.needsDraw = false;
    for (const child of this.container._children) child.__lastPicture?.forgetQuads();
  }
  private mark(index: int, bits: Mark): void {
    this.marks[index] = (this.marks[index] as Mark) | bits;
    if (bits & Mark.UPDATE) this.needsUpdate = true;
    if (bits & Mark.DRAW) this.needsDraw = true;
  }
  /**
   * Returns the index of a child, or -1. Searches downwards from its last known index first, because removed siblings
   * shift it down.
   */
  private indexOf(child: Child): int {
    const { _children } = this.container;
    if (_children[child.__index] === child) return child.__index;
    const at = _children.lastIndexOf(child, child.__index);
    child.__index = at < 0 ? _children.indexOf(child) : at;
    return child.__index;
  }

  // step 2: the predraw finds out which children must be drawn

  /**
   * Updates the children that are marked UPDATE, beginning with the topmost one. Marks those DRAW that must be drawn
   * again. `via`: the flags of the container.
   */
  plan(ctx: WebGLContext2D, via: Via): void {
    const { container, hasMoved, moved } = this;
    const isSmooth = via ? this.isSmooth : container.__isInMotion();
    const hasModeChanged = via !== this.via || isSmooth !== this.isSmooth;
    if (hasModeChanged || (hasMoved && via)) this.noteAll(); // without quads, there is nothing to shift
    if (hasMoved) this.shiftUnchanged(ctx);
    this.via = via;
    this.isSmooth = isSmooth;
    this.hasMoved = false;
    // once the children are drawn directly again, all of them are updated, so the list isn't needed
    if (via) moved?.clear();
    else if (moved?.count) {
      const where = moved.apply(container.__getWorldTransform(), ctx.contextScope);
      if (where !== Where.BESIDE) container.__noteChange(Dirty.BELOW);
      if (where === Where.SEEN) container.__noteDrawable(Drawable.CONTENT);
    }
    if (!this.needsUpdate) return;
    this.needsUpdate = false; // set again for children that move, because the next predraw must update them, too
    for (let i = this.marks.length - 1; i >= 0; i--)
      if ((this.marks[i] as Mark) & Mark.UPDATE) this.update(i, ctx, hasModeChanged || hasMoved);
  }
  /**
   * Updates a child, and marks it DRAW if the draw must replace its quads. `areQuadsStale`: its quads are wrong, even if
   * the child itself hasn't changed.
   */
  private update(index: int, ctx: WebGLContext2D, areQuadsStale: boolean): void {
    const { container, marks } = this;
    const via = this.via as Via;
    const child = container._children[index] as Child;
    const mark = marks[index] as Mark;
    marks[index] = mark & ~(Mark.UPDATE | Mark.SHIFTED);
    if (mark & Mark.SHIFTED || child.__moveListId) {
      // its quads were moved without an update, maybe onto the canvas
      if (mark & Mark.QUADS) child.__isShown = true;
      child.__lastPicture?.noteAll(Mark.UPDATE | Mark.SHIFTED);
      child.__moveListId = 0;
    }
    if (via) child.__drawnBranch = null; // the child is drawn into the bitmap of a cache or mask
    let mustDraw = false;
    if (!container.__shows(child)) mustDraw = this.updateHidden(child, mark);
    else {
      const hasStopped = this.trackMotion(child);
      if (via) this.updateInBitmap(child, ctx, via, hasStopped);
      else mustDraw = this.updateDirect(child, mark, ctx, areQuadsStale || hasStopped);
      this.noteUpdated(child);
    }
    // a script that ran during the update may have changed the list of children
    if (mustDraw && container._children[index] === child) this.mark(index, Mark.DRAW);
  }
  /** Updates a child that isn't drawn. Returns true if the canvas may still show it, so that the draw must remove it. */
  private updateHidden(child: Child, mark: Mark): boolean {
    if (child.__isShown) this.container.__noteChange(Dirty.CONTENT);
    if (!this.via) return child.__isShown || (mark & Mark.QUADS) !== 0;
    child.__isShown = false;
    return false;
  }
  /** Updates a child that gets onto the canvas via a bitmap. If it changed, its container has changed, too. */
  private updateInBitmap(child: Child, ctx: WebGLContext2D, via: Via, hasStopped: boolean): void {
    predrawMask(child, ctx, via);
    const hasChanged = child.__visit(ctx, via);
    // when the child stops, an enclosing bitmap cache still shows it with smoothing
    if (hasChanged || (hasStopped && via & Via.CACHE)) this.container.__noteChange(Dirty.CONTENT);
    child.__isShown = true;
    child.__setDirty0();
  }
  /** Updates a child that is drawn directly onto the canvas. Moves its quads, or returns true if it must be drawn. */
  private updateDirect(child: Child, mark: Mark, ctx: WebGLContext2D, areQuadsStale: boolean): boolean {
    const { container } = this;
    const wasShown = child.__isShown;
    let hasChanged = child._dirty !== Dirty.NONE;
    let areQuadsMoved = child.__visitQuads(ctx);
    if (!areQuadsMoved) {
      predrawMask(child, ctx, Via.NONE);
      hasChanged = child.__visit(ctx, Via.NONE);
      areQuadsMoved = child.__reuseQuads(ctx);
    }
    const isOnCanvas = child.__drawable > Drawable.VISITED;
    if (areQuadsMoved) {
      if (hasChanged && (isOnCanvas || wasShown)) container.__noteChange(Dirty.BELOW);
      child.__setDirty0();
      child.__isShown = isOnCanvas;
      return false;
    }
    if (hasChanged) container.__noteChange(Dirty.CONTENT);
    // off the canvas, the child needs no draw if the last one left it without quads and marked it ALONE
    if (!isOnCanvas) return wasShown || (mark & (Mark.QUADS | Mark.ALONE)) !== Mark.ALONE;
    return areQuadsStale || !wasShown || child._dirty !== Dirty.NONE || (child.__lastPicture?.needsDraw ?? false);
  }
  /** Called after the update of a child that isn't hidden. */
  private noteUpdated(child: Child): void {
    const { container } = this;
    const isOnCanvas = child.__drawable > Drawable.VISITED;
    if (isOnCanvas) container.__noteDrawable(Drawable.CONTENT);
    if (child.__matrixAnim || child.__lastPicture?.motion || (isOnCanvas && child.__mask?.__dirtyBelow)) {
      // the next predraw must update the child again, to notice when it, its descendants or its mask stop moving
      this.note(child);
      if (!container.__dirtyBelow) container.__invalidate();
    }
  }
  /** Returns true if the child is to be drawn and lies on the canvas. */
  private isOnCanvas(child: Child): boolean {
    return child.__drawable > Drawable.VISITED && this.container.__shows(child);
  }
  /**
   * Returns true if the next draw uses a blend mode that reads the pixels below, so that the frame needs a back buffer.
   * Only children marked DRAW are checked, because such a child has no quads that could be reused.
   */
  readsCanvas(): boolean {
    if (!this.needsDraw) return false;
    for (let i = 0; i < this.marks.length; i++) {
      if (!((this.marks[i] as Mark) & Mark.DRAW)) continue;
      const child = this.container._children[i] as DisplayObjectInternal;
      if (!this.isOnCanvas(child)) continue;
      if (readsTarget(child._blendMode) || (!child._cacheNeed && child.__lastPicture?.readsCanvas())) return true;
    }
    return false;
  }
  /**
   * Updates the child's `__matrixAnim`: it is 2 from the second frame in a row in which the child moves, and the child
   * is then drawn with smoothing. Returns true in the frame in which this motion has ended, because the child must be
   * drawn without smoothing again.
   */
  private trackMotion(child: Child): boolean {
    const before = child.__matrixAnim;
    const isInCacheOrMask = this.via !== Via.NONE;
    const isMoving = child.__takeMove() && (isInCacheOrMask || child.__isSmoothedInMotion());
    const now = isMoving ? Math.min(before + 1, 2) : Math.max(before - 1, 0);
    if (now !== before) child.__matrixAnim = now;
    const inside = child.__lastPicture;
    if (inside?.motion) inside.motion--;
    this.motion = Math.max(this.motion, now, inside?.motion ?? 0);
    return now < before && now === 1;
  }
  /**
   * Called after the container moved. Shifts the quads of all unchanged children, and marks the others UPDATE. If the
   * container was scaled or turned, marks all children.
   */
  private shiftUnchanged(ctx: WebGLContext2D): void {
    const { marks, quadMatrix: old } = this;
    const world = this.container.__getWorldTransform();
    if (!old || !world.__equals(old, false)) {
      this.noteAll();
      this.quadMatrix = (old ?? new Matrix()).__copyFrom(world);
      return;
    }
    const dx = roundToStep(world.tx - old.tx);
    const dy = roundToStep(world.ty - old.ty);
    old.__translate(dx, dy);
    let runStart = 0; // index of the first child for the next call of `shift`
    for (let i = 0; i < marks.length; i++) {
      if (!((marks[i] as Mark) & (Mark.UPDATE | Mark.DRAW | Mark.ALONE))) continue;
      this.mark(i, Mark.UPDATE);
      this.shift(runStart, i - 1, ctx, dx, dy);
      runStart = i + 1;
    }
    this.shift(runStart, marks.length - 1, ctx, dx, dy);
  }
  /** Shifts the quads of adjacent children. Marks the children UPDATE if the vertex store no longer has these quads. */
  private shift(from: int, to: int, ctx: WebGLContext2D, dx: number, dy: number): void {
    const { marks, container } = this;
    let first = from;
    let last = to;
    while (first <= last && !((marks[first] as Mark) & Mark.QUADS)) first++;
    while (first < last && !((marks[last] as Mark) & Mark.QUADS)) last--;
    if (first > last) return;
    const where = ctx.branches.shift(this.quadsOf(first), this.quadsOf(last), dx, dy);
    if (where === Where.SEEN) container.__noteDrawable(Drawable.CONTENT);
    const bits = where === Where.GONE ? Mark.UPDATE : Mark.SHIFTED;
    for (let i = first; i <= last; i++) if ((marks[i] as Mark) & Mark.QUADS) this.mark(i, bits);
  }
  private quadsOf(index: int): DrawnBranch | null {
    return (this.container._children[index] as DisplayObjectInternal).__drawnBranch;
  }

  // step 3: the draw

  /** Draws all children, from the bottom up: those marked DRAW anew, the others by reusing their quads. */
  draw(ctx: WebGLContext2D, smoothing: boolean): void {
    const { marks } = this;
    this.needsDraw = false; // set again for children whose quads can't be reused
    let runStart = 0; // index of the first child for the next call of `reuseQuads`
    for (let i = 0; i < marks.length; i++) {
      const mark = marks[i] as Mark;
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
    const child = this.container._children[index] as Child;
    const isOnCanvas = this.isOnCanvas(child);
    branches.start(!child.__isShown || (child._dirty & Dirty.COLOR) !== 0);
    child.__isShown = isOnCanvas;
    if (isOnCanvas) {
      ctx.save();
      child.__updateContext(ctx);
      child.__draw(ctx, smoothing);
      child.__setDirty0();
      ctx.restore();
    } else if (this.container.__shows(child)) branches.standAlone(); // a move of the container may bring it into view
    const quads = branches.end(child.__drawnBranch);
    child.__drawnBranch = quads;
    this.marks[index] = (this.marks[index] as Mark) & (Mark.UPDATE | Mark.SHIFTED);
    if (!quads)
      this.mark(index, Mark.DRAW | Mark.ALONE); // it has no quads that can be reused
    else this.mark(index, (quads.isEmpty ? 0 : Mark.QUADS) | (quads.standsAlone ? Mark.ALONE : 0));
  }
}
