// Remembers which quads (textured rectangles in the vertex store) a container's children had in the last frame, so
// that the next frame draws only what changed. Each frame takes three steps:
//
//   1. Setters call `note`, which marks the changed child UPDATE.
//   2. The predraw calls `plan`, which updates the marked children. If a child only moved, its quads are moved in the
//      vertex store. If it must be drawn again, it is marked DRAW.
//   3. The draw calls `draw`, which draws the children marked DRAW and reuses the quads of all others.
//
// `markAll` marks every child UPDATE, which is always correct. These optimisations update fewer children:
//   `shiftUnchanged`   shifts the quads of all unchanged children at once after their container moved
//   `MovedChildren`    collects bitmaps that only moved, and moves their quads in one loop
//   `skipIfOffscreen`  skips a child outside the canvas, with all changes in it, until it comes near
// They apply to frames of the stage only, not to drawing into bitmaps or masks. A new optimisation belongs in `plan`,
// and must leave the same marks as an update of each child.
//
// Reused quads look the same as newly drawn ones, with three exceptions that save time: bitmap caches whose object
// stopped on another fraction of a pixel (`BitmapCache`), rasters that are reused turned or slightly scaled
// (`Raster.suits`), and letters of texts that are being scaled or turned (`GlyphView`). Random scenes
// in `walks.web.test.ts` check this. After a change here, try more of them: `SCENES=30 npm test -- walks`.

import type { int } from '../../../kernel/asc';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { BlendMode } from '../renderer/BlendMode';
import { readsTarget } from '../renderer/blending';
import type { Context2D } from '../renderer/Context2D';
import { type DrawnBranch, Where } from '../renderer/DrawnBranches';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Dirty, Drawable, Matrices, MOVES, Pass, RESHAPES } from './flags';
import { MovedChildren } from './MovedChildren';
import { predrawMaskOf } from './maskDrawing';
import { noteCanvasSize, Reach } from './reach';

/** The state of one child, as bits. Loops over thousands of unchanged children read only these, not the objects. */
enum Mark {
  NONE = 0,
  UPDATE = 1, // the child may have changed: the next predraw updates it
  DRAW = 2, // its quads are out of date: the next draw must draw the child again
  QUADS = 4, // it has quads in the vertex store, on or outside the canvas
  /**
   * The child needs an update when the container moves: its quads can't be shifted, or it has none and may come into
   * view.
   */
  ALONE = 8,
  SHIFTED = 16, // its quads were shifted with the container, but `noteShift` hasn't updated the child yet
  SEEN = 32, // some of the shifted quads are on the canvas
}
const SHIFT_BITS = Mark.SHIFTED | Mark.SEEN;

const color = new ColorTransform();
/** The color transform of `containerColorOwner`, computed once for all of its children whose color changed. */
const containerColor = new ColorTransform();
let containerColorOwner: LastPicture | null = null;
/** In pixels. Quads are shifted by multiples of this, so that repeated shifts add no rounding errors. */
const SHIFT_STEP = 1 / 1024;
const roundToStep = (v: number): number => Math.round(v / SHIFT_STEP) * SHIFT_STEP;

export class LastPicture extends Reach {
  /** The `Mark` bits of each child, by its index. */
  private readonly marks: Mark[] = [];
  /** False if no child is marked UPDATE or DRAW. */
  private isAnyMarked = false;
  /** What the children were last predrawn for. -1: no predraw yet. */
  private pass: Pass | -1 = -1;
  /** True if the children were drawn with smoothing, as they are while the container or an ancestor moves. */
  isSmooth = false;
  /** The highest `__matrixAnim` among the descendants. */
  motion: int = 0;
  /** True if the container had the blend mode "layer" in the last predraw. Some blend modes of children need that. */
  private isLayer = false;
  /** True if the last predraw found a child that must be drawn again. Otherwise all quads can be reused. */
  needsDraw = false;
  /** True if the container moved since the last predraw. */
  hasMoved = false;
  /**
   * The world matrix that the container had when the children's quads were last written or shifted. Null until the
   * container first moves, because only moves need it.
   */
  private quadMatrix: Matrix | null = null;
  /** False if an ancestor has moved the children's quads since `quadMatrix` was set. */
  private isQuadMatrixValid = false;
  /** The children of which the next predraw only moves the quads. Null until game code first moves a child. */
  private moved: MovedChildren | null = null;

  // methods that are called when a child changes

  insert(child: DisplayObjectInternal, index: int): void {
    this.marks.splice(index, 0, Mark.NONE);
    this.mark(index, Mark.UPDATE | Mark.DRAW | Mark.SHIFTED);
    this.forgetReach(); // it is measured again later, because the child may still be under construction
    child.__index = index;
    child.__isShown = false; // forces new quads, because the old parent may have had another color transform
  }
  remove(index: int): void {
    this.marks.splice(index, 1);
    // the removed child's quads leave a gap, so its two neighbours can't reuse their quads in one call
    if (index < this.marks.length) this.mark(index, Mark.DRAW);
  }
  /**
   * Marks a changed child, so that the next predraw updates it. `bits`: the flags that were set; NONE if only a
   * descendant or a mask changed.
   */
  note(child: DisplayObjectInternal, bits: Dirty): void {
    if (this.reach >= 0 && bits & (Dirty.MATRIX | Dirty.CONTENT)) this.growReach(child);
    if (this.container._children[child.__index] !== child) child.__index = this.find(child);
    if (child.__index >= 0) this.mark(child.__index, Mark.UPDATE);
  }
  /**
   * Called when game code moves a child. Returns true if the next predraw only has to move its quads, false if the
   * caller must mark the child as changed.
   */
  noteMove(child: DisplayObjectInternal): boolean {
    if (this.reach >= 0) this.growReach(child);
    const { moved } = this;
    return moved !== null && !child._dirty && (moved.has(child) || moved.tryAdd(child));
  }
  /**
   * Called before the update of a child whose quads were shifted with the container. Sets its `__isShown`, and marks
   * its own children as shifted, too. `childMark`: the `Mark` bits of the child.
   */
  private noteShift(child: DisplayObjectInternal, childMark: Mark): void {
    if (childMark & Mark.SEEN && child.__drawnBranch) child.__isShown = true;
    const inside = child.__lastPicture;
    if (!inside) return;
    for (let i = 0; i < inside.marks.length; i++) inside.mark(i, childMark & SHIFT_BITS);
    inside.noteQuadsMoved();
  }
  /**
   * Called after an ancestor moved the quads of the children. `quadMatrix` no longer tells where they are, so the next
   * predraw updates all children.
   */
  noteQuadsMoved(): void {
    this.hasMoved = true;
    this.isQuadMatrixValid = false;
  }
  private mark(index: int, bits: Mark): void {
    this.marks[index] = (this.marks[index] as Mark) | bits;
    this.isAnyMarked = true;
  }
  /**
   * Returns the index of a child, or -1. Searches downwards from its last known index first, because removed siblings
   * shift it down.
   */
  private find(child: DisplayObjectInternal): int {
    const { _children } = this.container;
    const at = _children.lastIndexOf(child, child.__index);
    return at < 0 ? _children.indexOf(child) : at;
  }

  // the predraw: finds out which children must be drawn

  /**
   * Updates the children that are marked UPDATE, beginning with the topmost one. Marks those DRAW that must be drawn
   * again.
   */
  plan(ctx: Context2D, pass: Pass): void {
    const { container } = this;
    if (!pass && !container.__renderParentInternal) noteCanvasSize(ctx);
    const isSmooth = pass ? this.isSmooth : this.showsSmoothly();
    const isLayer = container._blendMode === BlendMode.LAYER;
    const hasModeChanged = pass !== this.pass || isSmooth !== this.isSmooth || isLayer !== this.isLayer;
    const { hasMoved } = this;
    if (hasModeChanged || (hasMoved && !this.shiftUnchanged(ctx))) this.markAll();
    this.pass = pass;
    this.isSmooth = isSmooth;
    this.isLayer = isLayer;
    this.hasMoved = false;
    this.needsDraw = false;
    // after a predraw for a bitmap or mask, the next frame of the stage updates all children, so the list isn't needed
    if (pass) this.moved?.clear();
    else if (this.moved?.count) this.moved.moveQuads(ctx);
    if (this.isAnyMarked) this.updateMarked(ctx, pass, hasModeChanged, hasMoved);
  }
  private updateMarked(ctx: Context2D, pass: Pass, hasModeChanged: boolean, hasMoved: boolean): void {
    const { container, marks } = this;
    let isAnyMoving = false;
    containerColorOwner = null;
    this.isAnyMarked = false; // set again below if a child must be drawn now or updated in the next frame
    for (let i = marks.length - 1; i >= 0; i--) {
      const mark = marks[i] as Mark;
      if (mark & Mark.DRAW) this.needsDraw = true;
      if (!(mark & Mark.UPDATE)) continue;
      const child = container._children[i] as DisplayObjectInternal;
      marks[i] = mark & ~(Mark.UPDATE | SHIFT_BITS);
      if (mark & SHIFT_BITS) this.noteShift(child, mark);
      if (!pass && this.skipIfOffscreen(child, i, ctx)) continue;
      child.__distance = 0;
      const areQuadsStale = hasModeChanged || (hasMoved && child.__isDrawn());
      const isUpToDate = this.updateChild(child, ctx, pass, areQuadsStale);
      if (container._children[i] !== child) {
        i = Math.min(i, marks.length); // a script that ran during the update has changed the list of children
        this.needsDraw = true;
        continue;
      }
      if (!pass) child.__lastPicture?.updateReach(ctx);
      if (child.__matrixAnim && child.__isDrawn()) {
        this.mark(i, Mark.UPDATE); // moving children are updated in each frame, to notice when they stop
        isAnyMoving = true;
      }
      if (isUpToDate) continue;
      this.mark(i, Mark.DRAW);
      this.needsDraw = true;
    }
    if (this.needsDraw) this.isAnyMarked = true;
    if (isAnyMoving && !container.__dirtyBelow) container.__invalidate();
  }
  private markAll(): void {
    for (let i = 0; i < this.marks.length; i++) this.mark(i, Mark.UPDATE);
    // the updates of the children write all quads for the present world matrix
    this.quadMatrix?.__copyFrom(this.container.__getWorldTransform());
    this.isQuadMatrixValid = this.quadMatrix !== null;
  }
  /** Returns true if the container or an ancestor is moving, so that the children are drawn with smoothing. */
  showsSmoothly(): boolean {
    const { __matrixAnim, __renderParentInternal } = this.container;
    // parents are updated before their children, so the parent's `isSmooth` is already that of this frame
    return __matrixAnim > 1 || (__renderParentInternal?.__lastPicture?.isSmooth ?? false);
  }
  /**
   * Updates a child. Returns true if its quads are now up to date, false if it must be drawn. `areQuadsStale`: its
   * quads are wrong even if the child itself hasn't changed.
   */
  private updateChild(child: DisplayObjectInternal, ctx: Context2D, pass: Pass, areQuadsStale: boolean): boolean {
    let needsRedraw = areQuadsStale;
    // game code moves children of this container: from now on, `noteMove` tries to collect such moves
    if (child._dirty & Dirty.MATRIX && child.__edited) this.moved ??= new MovedChildren(this.container);
    if (!this.container.__shows(child)) {
      this.hide(child, pass);
      // the draw replaces the quads of a hidden child by empty ones
      if (child.__drawnBranch?.isEmpty === false) needsRedraw = true;
    } else {
      if (!(pass & Pass.CACHE) && this.trackMotion(child)) {
        needsRedraw = true;
        // an enclosing bitmap cache still shows the child with smoothing, so it must be drawn again, too
        if (pass & Pass.CACHED) this.container.__noteChange(Dirty.CONTENT);
      }
      if (this.updateQuads(child, ctx) || this.predraw(child, ctx, pass)) return true;
      if (child.__lastPicture?.needsDraw) needsRedraw = true;
    }
    return !needsRedraw && !child._dirty && child.__isShown === this.isOnCanvas(child);
  }
  /** Returns true if the child is to be drawn and lies on the canvas. */
  private isOnCanvas(child: DisplayObjectInternal): boolean {
    return child.__drawable > Drawable.VISITED && !child.__distance && this.container.__shows(child);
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
  /** Marks the container as changed if a child that it no longer shows was on the canvas. */
  private hide(child: DisplayObjectInternal, pass: Pass): void {
    // inside a mask, `__isShown` isn't set, so any child that was just hidden may have been visible
    const isNewlyHidden = (pass & Pass.MASK) !== 0 && (child._dirty & Dirty.COLOR) !== 0;
    if (child.__isShown || isNewlyHidden) this.container.__noteChange(Dirty.CONTENT);
    if (isNewlyHidden) clearUndrawn(child);
  }
  /**
   * Updates the child's `__matrixAnim`: it is 2 from the second frame in a row in which the child moves, and the child
   * is then drawn with smoothing. Returns true in the frame in which this motion has ended, because the child must be
   * drawn without smoothing again.
   */
  private trackMotion(child: DisplayObjectInternal): boolean {
    const before = child.__matrixAnim;
    const isInCacheOrMask = this.pass > Pass.BITMAP;
    const isMoving = child._dirty & Dirty.MATRIX && (isInCacheOrMask || child.__isSmoothedInMotion());
    const now = isMoving ? Math.min(before + 1, 2) : Math.max(before - 1, 0);
    if (now !== before) child.__matrixAnim = now;
    const inside = child.__lastPicture;
    if (inside?.motion) inside.motion--;
    this.motion = Math.max(this.motion, now, inside?.motion ?? 0);
    return now < before && now === 1;
  }
  /**
   * The fast path for a child of which only position or color changed: updates its quads in the vertex store. Returns
   * false if it needs `predraw`.
   */
  private updateQuads(child: DisplayObjectInternal, ctx: Context2D): boolean {
    if (this.pass || child._dirty & ~(MOVES | Dirty.COLOR) || !child.__drawnBranch) return false;
    if (child._cacheNeed || child.__lastPicture) return false;
    const newColor = child._dirty & Dirty.COLOR ? this.getColorOf(child) : null;
    const where = child.__moveQuads(ctx, this.worldMatrixOf(child), newColor, this.isSmooth || child.__matrixAnim > 1);
    if (where === Where.GONE) return false;
    const isSeen = where === Where.SEEN;
    const { container } = this;
    if (child._dirty && (isSeen || child.__isShown)) container.__noteChange(Dirty.BELOW);
    if (isSeen) container.__noteDrawable(Drawable.CONTENT);
    // the child needs neither predraw nor draw
    child._dirty = Dirty.NONE;
    child.__dirtyBelow = false;
    child.__isShown = isSeen;
    // NONE: not known, because the filter of an ancestor may still bring a part of the child onto the canvas
    child.__drawable = isSeen ? Drawable.VISITED | Drawable.CONTENT | Drawable.GRAPHICS : Drawable.NONE;
    child._worldTransformInvalid = Matrices.SELF;
    return true;
  }
  private getColorOf({ __transform }: DisplayObjectInternal): ColorTransform {
    if (containerColorOwner !== this) this.container.__getPictureColor(containerColor);
    containerColorOwner = this;
    color.__copyFrom(containerColor);
    if (__transform) color.__concat(__transform._colorTransform);
    return color;
  }
  /**
   * Runs the predraw of the child's mask, then that of the child. Returns true if it was enough to move quads, so that
   * the child needn't be drawn.
   */
  private predraw(child: DisplayObjectInternal, ctx: Context2D, pass: Pass): boolean {
    const { container } = this;
    predrawMaskOf(child, ctx, pass);
    const hasChanged = child.__visit(ctx, pass);
    const isUpToDate = !pass && child.__canReuseQuads(ctx);
    if (hasChanged) container.__noteChange(isUpToDate ? Dirty.BELOW : Dirty.CONTENT);
    if (isUpToDate) {
      child._dirty = Dirty.NONE;
      child.__isShown = this.isOnCanvas(child);
    }
    const isMaskMoving = child.__mask?.__dirtyBelow && child.__drawable > Drawable.VISITED;
    // the next predraw must visit the child again, to notice when its descendants or its mask stop moving
    if (child.__lastPicture?.motion || isMaskMoving) child.__invalidate();
    if (this.isOnCanvas(child)) container.__noteDrawable(Drawable.CONTENT);
    return isUpToDate;
  }

  /**
   * Called after the container moved. Shifts the quads of all unchanged children, and marks the others UPDATE. Returns
   * false without any shift if the container was scaled or turned, if the canvas has a new size, if `quadMatrix` isn't
   * valid, or while the children are drawn into a bitmap or as a mask.
   */
  private shiftUnchanged(ctx: Context2D): boolean {
    if (this.pass) return false;
    const { marks, container } = this;
    const world = container.__getWorldTransform();
    this.quadMatrix ??= new Matrix(); // `markAll` fills it
    if (this.hasCanvasChanged() || !this.isQuadMatrixValid || !world.__equals(this.quadMatrix, false)) return false;
    const dx = roundToStep(world.tx - this.quadMatrix.tx);
    const dy = roundToStep(world.ty - this.quadMatrix.ty);
    this.quadMatrix.__translate(dx, dy);
    const distance = Math.ceil(Math.max(Math.abs(dx), Math.abs(dy)));
    let last = -1; // index of the topmost of the adjacent children that the next call of `shift` moves; -1: none
    for (let i = marks.length - 1; i >= 0; i--) {
      const mark = marks[i] as Mark;
      if (mark & (Mark.UPDATE | Mark.DRAW | Mark.ALONE)) {
        const child = container._children[i] as DisplayObjectInternal;
        const wasOffscreen = !(mark & Mark.UPDATE) && (!(mark & Mark.QUADS) || child.__distance > 0);
        if (wasOffscreen && this.staysOffscreen(child, ctx, distance)) continue;
        this.mark(i, Mark.UPDATE);
        if (last >= 0) this.shift(i + 1, last, ctx, dx, dy);
        last = -1;
      } else if (last < 0 && mark & Mark.QUADS) last = i;
    }
    if (last >= 0) this.shift(0, last, ctx, dx, dy);
    return true;
  }
  /** Shifts the quads of the children `from` to `last`. The last one must have quads. */
  private shift(from: int, last: int, ctx: Context2D, dx: number, dy: number): void {
    const { marks, container } = this;
    let first = from;
    while (first < last && !((marks[first] as Mark) & Mark.QUADS)) first++;
    const where = ctx.branches.shift(this.quadsOf(first), this.quadsOf(last), dx, dy);
    if (where === Where.SEEN) container.__noteDrawable(Drawable.CONTENT);
    const shiftBits = where === Where.GONE ? Mark.UPDATE : where === Where.SEEN ? SHIFT_BITS : Mark.SHIFTED;
    for (let i = first; i <= last; i++) if ((marks[i] as Mark) & Mark.QUADS) this.mark(i, shiftBits);
  }
  private quadsOf(index: int): DrawnBranch | null {
    return (this.container._children[index] as DisplayObjectInternal).__drawnBranch;
  }

  /** Returns true if the child is outside the canvas and can be skipped: it gets no updates until it comes near. */
  private skipIfOffscreen(child: DisplayObjectInternal, index: int, ctx: Context2D): boolean {
    const wasSkipped = child.__distance > 0;
    // how far the child's content extends (`reach`) is only measured after a frame found the child off-screen
    if (!wasSkipped && (child.__lastPicture?.reach ?? -1) < 0) return false;
    if (child.__isShown || child.__mask || !this.container.__shows(child) || !this.isOffscreen(child, ctx))
      return false;
    const mark = this.marks[index] as Mark;
    if (mark & Mark.ALONE && (wasSkipped || !(mark & Mark.QUADS))) return true;
    // The draw replaces the outdated quads of the child by empty ones, so that no shift brings them into view. It also
    // marks the ancestors' quads as not shiftable, because the child must be checked whenever an ancestor moves.
    this.mark(index, Mark.ALONE | Mark.DRAW);
    this.needsDraw = true;
    return true;
  }

  // the draw

  /** Draws all children, from the bottom up: those marked DRAW anew, the others by reusing their quads. */
  draw(ctx: Context2D, smoothing: boolean): void {
    const { marks } = this;
    if (smoothing !== this.isSmooth) for (let i = 0; i < marks.length; i++) this.mark(i, Mark.DRAW);
    this.isSmooth = smoothing;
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
  private reuseQuads(from: int, to: int, ctx: Context2D, smoothing: boolean): void {
    const { marks } = this;
    let first = from;
    let last = to;
    while (first <= last && !((marks[first] as Mark) & Mark.QUADS)) first++;
    while (first < last && !((marks[last] as Mark) & Mark.QUADS)) last--;
    if (first > last || ctx.branches.repeat(this.quadsOf(first), this.quadsOf(last))) return;
    for (let i = first; i <= last; i++) this.drawChild(i, ctx, smoothing);
  }
  private drawChild(index: int, ctx: Context2D, smoothing: boolean): void {
    const child = this.container._children[index] as DisplayObjectInternal;
    const mayShow = this.container.__shows(child);
    const isDrawn = this.drawOrSkip(child, mayShow, ctx, smoothing);
    const branch = child.__drawnBranch;
    let mark: Mark = branch && branch.end > branch.start ? Mark.QUADS : Mark.NONE;
    if (isDrawn && !branch) mark = Mark.DRAW; // its quads can't be reused, so it is drawn in each frame
    if (mayShow && (!isDrawn || !branch || branch.standsAlone)) mark |= Mark.ALONE;
    if (mark & Mark.ALONE) ctx.branches.standAlone();
    if (mark & Mark.DRAW) this.isAnyMarked = true;
    this.marks[index] = ((this.marks[index] as Mark) & (Mark.UPDATE | SHIFT_BITS)) | mark;
  }
  /**
   * Draws the child if it is on the canvas, or so near that a move of the container may bring its quads into view.
   * Otherwise replaces its quads of the last frame by empty ones. `mayShow`: false if the child is hidden or a mask.
   * Returns false if the child isn't drawn and has no empty quads either.
   */
  private drawOrSkip(child: DisplayObjectInternal, mayShow: boolean, ctx: Context2D, smoothing: boolean): boolean {
    const wasShown = child.__isShown;
    child.__isShown = this.isOnCanvas(child);
    if (!child.__isShown && (child.__distance || !(mayShow && child.__drawsOffscreen(ctx)))) {
      if (!child.__distance) clearUndrawn(child);
      if (!child.__drawnBranch) return false;
      ctx.branches.start(true);
      // an ancestor's move may bring the child into view, so shifting old quads isn't enough then
      if (mayShow) ctx.branches.standAlone();
      child.__drawnBranch = ctx.branches.end(child.__drawnBranch);
      return child.__drawnBranch !== null;
    }
    ctx.branches.start(!wasShown || (child._dirty & Dirty.COLOR) !== 0);
    ctx.save();
    child.__updateContext(ctx);
    child.__draw(ctx, smoothing);
    child.__setDirty0();
    ctx.restore();
    child.__drawnBranch = ctx.branches.end(child.__drawnBranch);
    return true;
  }
  /**
   * Called when the container's `_dirty` flags are cleared. Clears those of children that weren't drawn, and marks
   * their caches as stale.
   */
  markUndrawn(): void {
    for (let i = 0; i < this.marks.length; i++) {
      if (!((this.marks[i] as Mark) & Mark.DRAW)) continue;
      const child = this.container._children[i] as DisplayObjectInternal;
      if (child._dirty && this.container.__shows(child)) clearUndrawn(child);
    }
  }
}

/**
 * Clears the `Dirty` flags of an object that isn't drawn. Marks its cache, and the caches of objects that it masks, as
 * stale first.
 */
function clearUndrawn(o: DisplayObjectInternal): void {
  if (o._cache && o._dirty & RESHAPES) o._cache.isStale = true;
  if (o._dirty && o.__masking) for (const { _cache } of o.__masking.objects) if (_cache) _cache.isStale = true;
  o.__setDirty0();
}
