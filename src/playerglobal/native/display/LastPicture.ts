// What a container remembers of the last picture, and how the next one follows from it.
//
//   a setter  → note   marks the child: ASK
//   predraw   → plan   asks the marked children. Who only moved is moved in the picture; who must be drawn is marked: DRAW
//   draw      → draw   carries that out: it draws these, and repeats what lies between two of them in one piece, from the vertex store
//
// `askAll` marks every child, which is always right. All else here are shortcuts, by which fewer are asked:
//   `shiftResting`  the container moved: the quads of what rests in it are shifted together
//   `noteMove`      bitmaps that do nothing but move are gathered, and moved at once
//   `mayWait`       a child that can't be on the canvas isn't asked, nor what changes in it, until it comes near
// They serve the next frame of the stage alone. A new one belongs into `plan`, and must leave the marks as if it had asked.
//
// What rests looks like the same drawn anew, but for what is kept on purpose: a bitmap cache whose object came to rest on another fraction of
// a pixel (`isCacheStale`), and rasters that serve again turned, or at a scale near their own (`CacheDisplayObject.isCacheValid`). While a
// text grows or turns, its letters come from upright pictures (`GlyphView`).

import type { int } from '../../../kernel/asc';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import type { Context2D } from '../renderer/Context2D';
import { type DrawnBranch, Where } from '../renderer/DrawnBranches';
import { MovedPictures } from '../renderer/MovedPictures';
import type { DisplayChanges } from './DisplayChanges';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Dirty, DisableDraw, Drawable, Matrices, MOVES, Scope } from './flags';
import { noteCanvas, Reach } from './reach';

/** What is known of a child without touching it: walks over thousands that rest read nothing else. */
const Mark = {
  ASK: 1, // something happened to it, or may have: the next plan asks it
  DRAW: 2, // the last picture doesn't show it as it is now
  QUADS: 4, // it has quads in the last picture, on the canvas or beside it
  ALONE: 8, // when the container moves, it must be looked at: its quads can't be shifted, or it has none yet and may come in
  SHIFTED: 16, // its quads were shifted, and it doesn't know
  SEEN: 32, // then some of them were on the canvas
} as const;
const NEWS = Mark.SHIFTED | Mark.SEEN;
/** What the children are asked for; the scope flags stand above these bits. 0: the next frame of the stage, the only one with shortcuts. */
const Purpose = { ELSEWHERE: 1, MASK: 2, SCOPE: 4 } as const;

const color = new ColorTransform();
/** In which colors `containerOfColor` is drawn: worked out once for all its children that fade. */
const containerColor = new ColorTransform();
let containerOfColor: LastPicture | null = null;
/** Shifts are whole steps of this part of a pixel: so positions don't lose digits, however often they are shifted. */
const SHIFT_STEP = 1 / 1024;
const inSteps = (v: number): number => Math.round(v / SHIFT_STEP) * SHIFT_STEP;
let rounds = 0;

export class LastPicture extends Reach {
  /** Beside each child: Mark. */
  private readonly marks: int[] = [];
  /** False: no child is marked ASK or DRAW. */
  private isAnyDue = false;
  /** What the children were asked for last: Purpose. -1: they never were. */
  private purpose: int = -1;
  /** The children were drawn smoothly, as they are while something above them moves. */
  isSmooth = false;
  /** The container was a layer, in which more blend modes show. */
  private isLayer = false;
  /** The last plan left some child to draw. */
  isDrawDue = false;
  /** The container moved, and its children don't know yet. */
  hasMoved = false;
  /** The quads of the children stand under this world matrix, */
  private placedAt: Matrix | null = null;
  /** if that is known. */
  private isPlaced = false;
  /** Those that did nothing but move since the last plan. Null: nobody here has moved yet. */
  private moved: MovedPictures | null = null;
  /** A child with the same `__round` is among them. Each plan that moves them begins a new one; no two containers share a number. */
  private round: int = ++rounds;

  // what happened since

  insert(child: DisplayObjectInternal, index: int): void {
    this.marks.splice(index, 0, 0);
    this.mark(index, Mark.ASK | Mark.DRAW | Mark.SHIFTED);
    this.forgetReach(); // measured later: the child may be under construction
    child.__index = index;
    child.__isShown = false; // not here: where it was before, it may have had other colors
  }
  remove(index: int): void {
    this.marks.splice(index, 1);
    if (index < this.marks.length) this.mark(index, Mark.DRAW); // what rests is repeated in one piece, and here it was cut
  }
  /** The next plan asks the child. `bits` (Dirty) changed about it; 0: something below it did, or what masks it. */
  note(child: DisplayChanges, bits: int): void {
    if (this.reach >= 0 && bits & (Dirty.MATRIX | Dirty.CONTENT)) this.reachOut(child);
    if (this.container._children[child.__index] !== child) child.__index = this.find(child);
    if (child.__index >= 0) this.mark(child.__index, Mark.ASK);
  }
  /** A child moved. True: that is all that happened to it since the last plan, and its quads will follow without a question. */
  noteMove(child: DisplayObjectInternal): boolean {
    if (this.reach >= 0) this.reachOut(child);
    const { moved } = this;
    return moved !== null && !child._dirty && (child.__round === this.round || this.gather(child, moved));
  }
  private gather(child: DisplayObjectInternal, moved: MovedPictures): boolean {
    const { container } = this;
    if (child.__static || container.__staticContent || !isPlain(child)) return false;
    const picture = child.__findPicture();
    if (!picture || !moved.add(picture, picture === child ? null : child)) return false;
    if (!container.__dirtyBelow) container.__markBranch();
    child.__round = this.round;
    child.__isShown = picture.__isShown = true; // or may be
    child.__lastPicture?.losePlace();
    return true;
  }
  /** The child's quads were shifted while it wasn't asked. `news`: its mark, which says whether into view. */
  private tellShift(child: DisplayObjectInternal, news: int): void {
    if (news & Mark.SEEN && child.__drawnBranch) child.__isShown = true;
    const inside = child.__lastPicture;
    if (!inside) return;
    for (let i = 0; i < inside.marks.length; i++) inside.mark(i, news & NEWS);
    inside.losePlace();
  }
  /** Others moved the quads of the children along with the container. */
  private losePlace(): void {
    this.hasMoved = true;
    this.isPlaced = false;
  }
  private mark(index: int, bits: int): void {
    this.marks[index] = (this.marks[index] as int) | bits;
    this.isAnyDue = true;
  }
  /** From where it stood last downwards: most often others left from below it. */
  private find(child: DisplayChanges): int {
    const children: readonly DisplayChanges[] = this.container._children;
    const at = children.lastIndexOf(child, child.__index);
    return at < 0 ? children.indexOf(child) : at;
  }

  // the plan

  /** The predraw of the children, from the top down. `flags`: Scope. */
  plan(ctx: Context2D, flags: int, asMask: boolean): void {
    const { container } = this;
    const isRoot = !container.__renderParentInternal; // its drawable bits are counted anew, so it looks at all
    const purpose = this.purposeOf(ctx, flags, asMask);
    if (isRoot && !purpose) noteCanvas(ctx);
    const isSmooth = purpose ? this.isSmooth : this.showsSmoothly();
    const isLayer = container._blendModeLayer;
    const isOther = purpose !== this.purpose || isSmooth !== this.isSmooth || isLayer !== this.isLayer;
    const { hasMoved } = this;
    if (isOther || (hasMoved && !this.shiftResting(ctx))) this.askAll();
    this.purpose = purpose;
    this.isSmooth = isSmooth;
    this.isLayer = isLayer;
    this.hasMoved = false;
    this.isDrawDue = false;
    if (this.moved?.count) this.moveGathered(ctx, this.moved);
    if (this.isAnyDue || isRoot) this.askMarked(ctx, flags, asMask, isOther, hasMoved);
  }
  private purposeOf(ctx: Context2D, flags: int, asMask: boolean): int {
    const isForFrame = ctx.canMovePictures() && ctx.contextScopeEnabled; // else for a bitmap, or to mask something
    return (isForFrame ? 0 : Purpose.ELSEWHERE) | (asMask ? Purpose.MASK : 0) | (flags * Purpose.SCOPE);
  }
  private askMarked(ctx: Context2D, flags: int, asMask: boolean, isOther: boolean, hasMoved: boolean): void {
    const { container, marks, purpose } = this;
    const isRoot = !container.__renderParentInternal;
    let isMoving = false;
    containerOfColor = null;
    this.isAnyDue = false; // unless something is left to draw, or marked on the way
    for (let i = marks.length - 1; i >= 0; i--) {
      const mark = marks[i] as int;
      if (mark & Mark.DRAW) this.isDrawDue = true;
      if (!(mark & Mark.ASK)) {
        if (isRoot) this.takeDrawable(container._children[i] as DisplayObjectInternal);
        continue;
      }
      const child = container._children[i] as DisplayObjectInternal;
      marks[i] = mark & ~(Mark.ASK | NEWS);
      if (mark & NEWS) this.tellShift(child, mark);
      if (!purpose && this.mayWait(child, i, ctx)) continue;
      child.__distance = 0;
      const isRight = this.ask(child, ctx, flags, asMask, isOther || (hasMoved && !child.__disableDraw));
      if (container._children[i] !== child) {
        i = Math.min(i, marks.length); // a button's clips began anew, and a script of theirs took it away
        this.isDrawDue = true;
        continue;
      }
      if (!purpose) child.__lastPicture?.updateReach(ctx);
      if (child.__matrixAnim && !child.__disableDraw) {
        this.mark(i, Mark.ASK); // until it rests
        isMoving = true;
      }
      if (isRight) continue;
      this.mark(i, Mark.DRAW);
      this.isDrawDue = true;
    }
    if (this.isDrawDue) this.isAnyDue = true;
    if (isMoving && !container.__dirtyBelow) container.__markBranch();
  }
  private askAll(): void {
    for (let i = 0; i < this.marks.length; i++) this.mark(i, Mark.ASK);
    this.placedAt?.__copyFrom(this.container.__getWorldTransform()); // where all of them will stand
    this.isPlaced = this.placedAt !== null;
  }
  showsSmoothly(): boolean {
    const { __matrixAnim, __renderParentInternal } = this.container;
    return __matrixAnim > 1 || (__renderParentInternal?.__lastPicture?.isSmooth ?? false); // who is above has planned already
  }
  private moveGathered(ctx: Context2D, moved: MovedPictures): void {
    const { container } = this;
    this.round = ++rounds;
    if (this.purpose) {
      moved.count = 0; // all are drawn elsewhere, and asked when they come back
      return;
    }
    const where = moved.apply(container.__getWorldTransform(), ctx.contextScope);
    if (where !== Where.BESIDE) container._dirty |= Dirty.BELOW;
    if (where === Where.SEEN) container.__drawable |= Drawable.CONTENT;
  }

  /**
   * What became of a child. True: the last picture shows it as it is now, or rightly doesn't; else it must be drawn. `wasCarried`: its quads
   * no longer stand right, though nothing happened to the child itself.
   */
  private ask(child: DisplayObjectInternal, ctx: Context2D, flags: int, asMask: boolean, wasCarried: boolean): boolean {
    let isNew = wasCarried;
    if (child._dirty & Dirty.MATRIX && !child.__static) this.moved ??= new MovedPictures(); // it may go on moving
    if (!this.container.__shows(child)) {
      this.hide(child, ctx);
      if (child.__drawnBranch?.isEmpty === false) isNew = true; // its quads go, also those beside the canvas
    } else {
      if (!(flags & Scope.CACHE_RENDERING) && this.comesToRest(child)) {
        isNew = true;
        if (flags) this.container._dirty |= Dirty.CONTENT; // a cache around it shows it as it moved
      }
      if (this.changeInPicture(child, ctx) || this.predraw(child, ctx, flags, asMask)) return true;
      if (child.__lastPicture?.isDrawDue) isNew = true;
    }
    return !isNew && !(child._dirty & ~Dirty.CACHE) && child.__isShown === this.belongsIn(child);
  }
  /** It has a part in the next picture. */
  private belongsIn(child: DisplayObjectInternal): boolean {
    return child.__drawable > Drawable.VISITED && !child.__distance && this.container.__shows(child);
  }
  /** The container's drawable bits only grow: those of children that rest are there already. */
  private takeDrawable(child: DisplayObjectInternal): void {
    if (!this.belongsIn(child)) return;
    const { container } = this;
    container.__drawable |= Drawable.CONTENT;
    if (child.__drawable & Drawable.BACK_BUFFER || child._blendModeWithShader)
      container.__drawable |= Drawable.BACK_BUFFER;
  }
  private hide(child: DisplayObjectInternal, ctx: Context2D): void {
    const wasInMask = child.__disableDraw === DisableDraw.HIDDEN && !ctx.contextScopeEnabled;
    if (child.__disableDraw === DisableDraw.HIDDEN) child.__disableDraw = DisableDraw.SKIPPED;
    if (child.__isShown || wasInMask) this.container._dirty |= Dirty.CONTENT;
  }
  /** Counts how long the child moves: 2 from the second frame on, in which its matrix changes. What moves so is drawn smoothly. */
  private comesToRest(child: DisplayObjectInternal): boolean {
    const { container } = this;
    const before = child.__matrixAnim;
    const counts = child._dirty & Dirty.MATRIX && (this.purpose > Purpose.ELSEWHERE || child.__showsMotion());
    const now = counts ? Math.min(before + 1, 2) : Math.max(before - 1, 0);
    if (now !== before) child.__matrixAnim = now;
    if (child.__matrixAnimChildren) child.__matrixAnimChildren--;
    const most = Math.max(now, child.__matrixAnimChildren);
    if (most > container.__matrixAnimChildren) container.__matrixAnimChildren = most;
    return now < before && now === 1;
  }
  /** The short way of a child that only moved or faded: its quads are written anew where they stand. False: it must go the long way. */
  private changeInPicture(child: DisplayObjectInternal, ctx: Context2D): boolean {
    if (this.purpose || child._dirty & ~(MOVES | Dirty.COLOR | Dirty.CACHE) || !child.__drawnBranch) return false;
    if (child._cacheNeed || child.__lastPicture) return false;
    const newColor = child._dirty & Dirty.COLOR ? this.getColorOf(child) : null;
    const where = child.__moveInPicture(ctx, this.placeOf(child), newColor, this.isSmooth || child.__matrixAnim > 1);
    if (where === Where.GONE) return false;
    const isSeen = where === Where.SEEN;
    const { container } = this;
    if (child._dirty & ~Dirty.CACHE && (isSeen || child.__isShown)) container._dirty |= Dirty.BELOW;
    if (isSeen) container.__drawable |= Drawable.CONTENT;
    child.__isShown = isSeen;
    child.__drawable = isSeen ? Drawable.VISITED | Drawable.CONTENT | Drawable.GRAPHICS : 0; // 0: a glow may yet reach in
    child._worldTransformInvalid = Matrices.LATE;
    child._dirty = 0;
    child.__dirtyBelow = false;
    return true;
  }
  private getColorOf({ __transform }: DisplayObjectInternal): ColorTransform {
    if (containerOfColor !== this) this.container.__getPictureColor(containerColor);
    containerOfColor = this;
    color.__copyFrom(containerColor);
    if (__transform) color.__concat(__transform._colorTransform);
    return color;
  }
  /** The long way: the child's own predraw, after that of its mask. True: all that changed in it was moved in the picture. */
  private predraw(child: DisplayObjectInternal, ctx: Context2D, flags: int, asMask: boolean): boolean {
    const { container } = this;
    child.__predrawItsMask(ctx, flags);
    const hasChanged = child.__visit(ctx, flags, asMask);
    const stays = !flags && !asMask && child.__staysInPicture(ctx);
    if (hasChanged) container._dirty |= stays ? Dirty.BELOW : Dirty.CONTENT;
    if (stays) {
      child._dirty = 0;
      child.__isShown = this.belongsIn(child);
    }
    const isMaskMoving = child.__mask?.__internal.__dirtyBelow && child.__drawable > Drawable.VISITED;
    if (child.__matrixAnimChildren || isMaskMoving) child.__markBranch(); // until they rest
    this.takeDrawable(child);
    return stays;
  }

  // the container moved

  /**
   * Shifts the quads of all children that rest. False: it turned or grew, or the canvas did, or nobody knows where they stand; nothing was
   * shifted.
   */
  private shiftResting(ctx: Context2D): boolean {
    if (this.purpose) return false;
    const { marks, container } = this;
    const world = container.__getWorldTransform();
    this.placedAt ??= new Matrix(); // known from now on
    if (this.isCanvasNew() || !this.isPlaced || !world.__equals(this.placedAt, false)) return false;
    const dx = inSteps(world.tx - this.placedAt.tx);
    const dy = inSteps(world.ty - this.placedAt.ty);
    this.placedAt.__translate(dx, dy);
    const way = Math.ceil(Math.max(Math.abs(dx), Math.abs(dy)));
    let last = -1; // of the children side by side that are shifted in one piece
    for (let i = marks.length - 1; i >= 0; i--) {
      const mark = marks[i] as int;
      if (mark & (Mark.ASK | Mark.DRAW | Mark.ALONE)) {
        const child = container._children[i] as DisplayObjectInternal;
        const wasAway = !(mark & Mark.ASK) && (!(mark & Mark.QUADS) || child.__distance > 0);
        if (wasAway && this.staysAway(child, ctx, way)) continue;
        this.mark(i, Mark.ASK);
        if (last >= 0) this.shift(i + 1, last, ctx, dx, dy);
        last = -1;
      } else if (last < 0 && mark & Mark.QUADS) last = i;
    }
    if (last >= 0) this.shift(0, last, ctx, dx, dy);
    return true;
  }
  /** `last` has quads. */
  private shift(from: int, last: int, ctx: Context2D, dx: number, dy: number): void {
    const { marks, container } = this;
    let first = from;
    while (first < last && !((marks[first] as int) & Mark.QUADS)) first++;
    const where = ctx.shiftBranches(this.quadsOf(first), this.quadsOf(last), dx, dy);
    if (where === Where.SEEN) container.__drawable |= Drawable.CONTENT;
    const news = where === Where.GONE ? Mark.ASK : where === Where.SEEN ? NEWS : Mark.SHIFTED;
    for (let i = first; i <= last; i++) if ((marks[i] as int) & Mark.QUADS) this.mark(i, news);
  }
  private quadsOf(index: int): DrawnBranch | null {
    return (this.container._children[index] as DisplayObjectInternal).__drawnBranch;
  }

  // off the canvas

  /** True: the child can't be on the canvas, and isn't asked until that changes. */
  private mayWait(child: DisplayObjectInternal, index: int, ctx: Context2D): boolean {
    const waited = child.__distance > 0;
    if (!waited && (child.__lastPicture?.reach ?? -1) < 0) return false; // it was on the canvas, or is a single picture
    if (child.__isShown || child.__mask || !this.container.__shows(child) || !this.isAway(child, ctx)) return false;
    const mark = this.marks[index] as int;
    if (mark & Mark.ALONE && (waited || !(mark & Mark.QUADS))) return true;
    // those above learn in the draw that it may come in; and its quads go, before somebody shifts them into view
    this.mark(index, Mark.ALONE | Mark.DRAW);
    this.isDrawDue = true;
    return true;
  }

  // the draw

  /** Carries out the plan, from the bottom up. */
  draw(ctx: Context2D, smoothing: boolean): void {
    const { marks } = this;
    if (smoothing !== this.isSmooth) for (let i = 0; i < marks.length; i++) this.mark(i, Mark.DRAW);
    this.isSmooth = smoothing;
    let resting = 0;
    for (let i = 0; i < marks.length; i++) {
      const mark = marks[i] as int;
      if (mark & Mark.DRAW) {
        this.repeat(resting, i - 1, ctx, smoothing);
        this.drawChild(i, ctx, smoothing);
        resting = i + 1;
      } else if (mark & Mark.ALONE) ctx.standAlone();
    }
    this.repeat(resting, marks.length - 1, ctx, smoothing);
  }
  /** Children side by side, as they were drawn last; one by one where the store can't do that. */
  private repeat(from: int, to: int, ctx: Context2D, smoothing: boolean): void {
    const { marks } = this;
    let first = from;
    let last = to;
    while (first <= last && !((marks[first] as int) & Mark.QUADS)) first++;
    while (first < last && !((marks[last] as int) & Mark.QUADS)) last--;
    if (first > last || ctx.repeatBranches(this.quadsOf(first), this.quadsOf(last))) return;
    for (let i = first; i <= last; i++) this.drawChild(i, ctx, smoothing);
  }
  private drawChild(index: int, ctx: Context2D, smoothing: boolean): void {
    const child = this.container._children[index] as DisplayObjectInternal;
    const mayShow = this.container.__shows(child);
    const isDrawn = this.drawIn(child, mayShow, ctx, smoothing);
    const branch = child.__drawnBranch;
    let mark: int = branch && branch.end > branch.start ? Mark.QUADS : 0;
    if (isDrawn && !branch) mark = Mark.DRAW; // what can't be repeated is drawn each time
    if (mayShow && (!isDrawn || !branch || branch.standsAlone)) mark |= Mark.ALONE;
    if (mark & Mark.ALONE) ctx.standAlone();
    if (mark & Mark.DRAW) this.isAnyDue = true;
    this.marks[index] = ((this.marks[index] as int) & (Mark.ASK | NEWS)) | mark;
  }
  /** False: the child has no part in the picture, nor room there. What lies near the canvas is drawn, too, so that it can be shifted in. */
  private drawIn(child: DisplayObjectInternal, mayShow: boolean, ctx: Context2D, smoothing: boolean): boolean {
    const wasShown = child.__isShown;
    child.__isShown = this.belongsIn(child);
    if (!child.__isShown && (child.__distance || !(mayShow && child.__keepsPlace(ctx)))) {
      if (!child.__distance) child.__passOver();
      if (!child.__drawnBranch) return false;
      ctx.startBranch(true);
      if (mayShow) ctx.standAlone(); // it may come in
      child.__drawnBranch = ctx.endBranch(child.__drawnBranch);
      return child.__drawnBranch !== null;
    }
    ctx.startBranch(!wasShown || (child._dirty & Dirty.COLOR) !== 0);
    ctx.save();
    child.__updateContext(ctx);
    child.__draw(ctx, smoothing);
    child.__setDirty0();
    ctx.restore();
    child.__drawnBranch = ctx.endBranch(child.__drawnBranch);
    return true;
  }
  /** The container wasn't drawn: what changed in those that are still to draw won't be told again. */
  passOver(): void {
    for (let i = 0; i < this.marks.length; i++) {
      if (!((this.marks[i] as int) & Mark.DRAW)) continue;
      const child = this.container._children[i] as DisplayObjectInternal;
      if (child._dirty & ~Dirty.CACHE && this.container.__shows(child)) child.__passOver();
    }
  }
}

/** It shows, directly, and the walks come by. */
export const isPlain = (o: DisplayObjectInternal): boolean => !o.__disableDraw && !o._cacheNeed && !o.__distance;
