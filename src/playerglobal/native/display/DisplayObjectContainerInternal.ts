import { define, type int } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import type { DisplayObject } from '../../display/DisplayObject';
import type { Stage } from '../../display/Stage';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { Context2D } from '../renderer/Context2D';
import { MovedPictures } from '../renderer/MovedPictures';
import { areTooFew, isMakingContentCache } from './contentCache';
import { concatenate, Due } from './DisplayChanges';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import type { DisplayObjectStats } from './DisplayObjectStats';
import { Dirty, DisableDraw, Drawable, MOVES, Scope } from './flags';
import { InteractiveObjectInternal } from './InteractiveObjectInternal';
import { drawMask } from './maskDrawing';
import { distanceTo, ENDLESS, reachInParent } from './reach';

const IDENTITY = new Matrix();
const place = new Matrix();
const color = new ColorTransform();
/** What the context has when it draws the container whose children are walked, */
const containerColor = new ColorTransform();
/** if this is that container. */
let containerOfColor: DisplayObjectContainerInternal | null = null;
/** Shifts are whole steps of this part of a pixel: so positions don't lose digits, however often they are shifted. */
const SHIFT_STEP = 1 / 1024;
/** Who reaches farther is expected to do so again. */
const SPARE = 2;
/** In the last walk over the stage. */
const canvas = { width: 0, height: 0, isNew: false };
const inSteps = (v: number): number => Math.round(v / SHIFT_STEP) * SHIFT_STEP;

export class DisplayObjectContainerInternal extends InteractiveObjectInternal {
  /** Index 0 is the bottom. Written by the next two members alone. */
  readonly _children: readonly DisplayObjectInternal[] = [];
  /** Beside each child: Due. */
  private readonly dues: int[] = [];
  /** Some child is due, or may be. */
  private hasDues = false;
  _mouseChildren = true;
  /** Scope flags, mask flag and layer flag of the last predraw: under others, all children are due. */
  private predrawnAs: int = -1;
  /** Its children don't know yet that it moved. */
  private hasMoved = false;
  /** Where the quads of its children stand. */
  private placedAt: Matrix | null = null;

  __insertChild(child: DisplayObjectInternal, index: int): void {
    (this._children as DisplayObjectInternal[]).splice(index, 0, child);
    this.dues.splice(index, 0, Due.PREDRAW | Due.DRAW | Due.SHIFTED);
    this.hasDues = true;
    this.forgetReach(); // measured later: the child may be under construction
    child.__index = index;
  }
  __takeChild(index: int): void {
    (this._children as DisplayObjectInternal[]).splice(index, 1);
    this.dues.splice(index, 1);
    if (index < this.dues.length) this.addDue(index, Due.DRAW); // what rests is drawn again as one piece, and here it was cut
  }
  override __markChild(child: DisplayObjectInternal, due: int): void {
    if (this._children[child.__index] !== child) child.__index = this.find(child);
    if (child.__index >= 0) this.addDue(child.__index, due);
  }
  /** From where it stood last downwards: most often others left from below it. */
  private find(child: DisplayObjectInternal): int {
    const at = this._children.lastIndexOf(child, child.__index);
    return at < 0 ? this._children.indexOf(child) : at;
  }
  private markAll(due: int): void {
    for (let i = 0; i < this.dues.length; i++) this.addDue(i, due);
  }
  private addDue(index: int, due: int): void {
    this.dues[index] = (this.dues[index] as int) | due;
    this.hasDues = true;
  }
  override __isContainer(): boolean {
    return true;
  }
  get _childrenLength(): int {
    return this._children.length;
  }

  /** Listeners may change the list: that begins anew, until every child stands where its parent does. */
  override __setStageChildren(stage: Stage | null, stageInternal: boolean, silent: boolean): void {
    for (let i = 0; i < this._children.length; i++) {
      const child = this._children[i] as DisplayObjectInternal;
      if (child._stage === stage && child.__stageInternal === stageInternal && (silent || child.__isTold())) continue;
      child.__broadcastSetStage(stage, stageInternal, silent);
      if (this._stage !== stage) return;
      if (this._children[i] !== child) i = -1;
    }
  }
  override __setWorldTransformInvalid(): void {
    for (const child of this._children) if (child._worldTransformInvalid !== 1) child.__setWorldTransformInvalid();
    this.hasMoved = true;
    super.__setWorldTransformInvalid();
  }
  override __noteMove(list: MovedPictures, clip: Matrix | null): boolean {
    const child = this._children[0];
    const isPlain = !this.__dirtyBelow && !this.__staticContent && !this._graphics && this.__drawnBranch !== null;
    if (clip || !isPlain || !child || this._children.length > 1) return false;
    if (child._dirty || child.__disableDraw || child._cacheNeed || child.__distance) return false;
    if (!child.__noteMove(list, this.transform._matrix)) return false;
    child.__isShown = true; // or may be
    if (this.placedAt) this.placedAt.a = Number.NaN;
    return true;
  }
  override __wasShifted(due: int): void {
    super.__wasShifted(due);
    this.markAll(due & (Due.SHIFTED | Due.SEEN));
    this.hasMoved = true;
    if (this.placedAt) this.placedAt.a = Number.NaN;
  }

  override __predraw(ctx: Context2D, flags: int, asMask: boolean): boolean {
    if (this.showsContentCache(ctx, asMask)) {
      this.__isDrawDue = false;
      if (!(this.__drawable & (Drawable.VISITED | Drawable.CONTENT))) this.__updateDrawable(Drawable.CONTENT);
      return this._cacheNeed ? this.__predraw__c(ctx, flags, asMask) : this.__predraw__(ctx, flags, asMask);
    }
    const f = this.__processScopeFlags(flags);
    this.predrawChildren(ctx, f, asMask);
    if (this._blendModeLayer) this.__setLayerNeed(this._children.some((child) => this.__needsLayer(child)));
    if (this._graphics) this.__prepareGraphics(this._graphics, f, asMask);
    const isCached = this._cacheNeed && !this._contentCacheCreating;
    return isCached ? this.__predraw__c(ctx, f, asMask) : this.__predraw__(ctx, f, asMask);
  }
  private predrawChildren(ctx: Context2D, flags: int, asMask: boolean): void {
    containerOfColor = null;
    const { _children, dues } = this;
    const isRoot = !this.__renderParentInternal; // its drawable bits are counted anew
    const predrawnAs = (flags << 2) | (asMask ? 2 : 0) | (this._blendModeLayer ? 1 : 0);
    const smoothing = predrawnAs ? this.__drewSmoothly : this.showsSmoothly();
    const isRestyled = smoothing !== this.__drewSmoothly;
    if (isRoot && !predrawnAs) noteCanvas(ctx.contextScope);
    const { hasMoved } = this;
    const mayShift = !isRestyled && !predrawnAs && !this.predrawnAs;
    const areAllDue =
      isRestyled || predrawnAs !== this.predrawnAs || (hasMoved && !(mayShift && this.shiftResting(ctx)));
    if (areAllDue && this.placedAt) this.notePlace(ctx, this.placedAt);
    this.hasMoved = false;
    this.predrawnAs = predrawnAs;
    this.__drewSmoothly = smoothing;
    this.__isDrawDue = false;
    if (this.__movedPictures?.count) this.movePictures(ctx, this.__movedPictures);
    if (!this.hasDues && !areAllDue && !isRoot) return;
    this.hasDues = false; // unless some are left, or marked on the way
    let isMoving = false;
    for (let i = _children.length - 1; i >= 0; i--) {
      const due = dues[i] as int;
      const isDue = areAllDue || (due & Due.PREDRAW) !== 0;
      if (due & Due.DRAW) this.__isDrawDue = true;
      if (!isDue && !isRoot) continue;
      const child = _children[i] as DisplayObjectInternal;
      if (isDue) {
        dues[i] = due & ~(Due.PREDRAW | Due.SHIFTED | Due.SEEN);
        if (due & Due.SHIFTED) child.__wasShifted(due);
        if ((child.__reach >= 0 || child.__distance) && !predrawnAs && this.passesOver(child, i, ctx)) continue;
        child.__distance = 0;
        if (hasMoved && !child.__disableDraw) child._dirty |= Dirty.CARRIED;
        const isDone = this.predrawDue(child, ctx, flags, asMask, isRestyled);
        if (!predrawnAs && child instanceof DisplayObjectContainerInternal) noteReach(child, ctx.contextScope);
        if (child.__matrixAnim && !child.__disableDraw) {
          this.addDue(i, Due.PREDRAW); // until it rests
          isMoving = true;
        }
        if (isDone) continue;
        this.addDue(i, Due.DRAW);
        this.__isDrawDue = true;
      } else this.__takeDrawable(child);
    }
    if (this.__isDrawDue) this.hasDues = true;
    if (isMoving && !this.__dirtyBelow) this.__markBranch();
  }
  private movePictures(ctx: Context2D, moved: MovedPictures): void {
    if (this.predrawnAs || !ctx.canMovePictures()) {
      moved.clear(); // all are drawn elsewhere, and due when they come back
      return;
    }
    const where = moved.apply(this.__getWorldTransform(), ctx.contextScope);
    if (where) this._dirty |= Dirty.BELOW;
    if (where > 1) this.__drawable |= Drawable.CONTENT;
  }
  private notePlace(ctx: Context2D, place: Matrix): void {
    place.__copyFrom(this.__getWorldTransform());
    if (!ctx.canMovePictures()) place.a = Number.NaN;
  }
  /** It moved without turning or growing: what rests in it moves along as it is drawn, without being asked. False: all are due. */
  private shiftResting(ctx: Context2D): boolean {
    const { _children, dues } = this;
    this.placedAt ??= new Matrix(Number.NaN);
    const world = this.__getWorldTransform();
    if (!world.__equals(this.placedAt, false) || !ctx.canMovePictures()) return false;
    const dx = inSteps(world.tx - this.placedAt.tx);
    const dy = inSteps(world.ty - this.placedAt.ty);
    this.placedAt.__translate(dx, dy);
    const way = Math.ceil(Math.max(Math.abs(dx), Math.abs(dy)));
    let last = -1;
    for (let i = dues.length - 1; i >= 0; i--) {
      const due = dues[i] as int;
      if (due & (Due.PREDRAW | Due.DRAW | Due.ALONE)) {
        const child = _children[i] as DisplayObjectInternal;
        const wasAway = !(due & Due.PREDRAW) && (!(due & Due.SHOWN) || child.__distance > 0);
        if (wasAway && this.staysAway(child, ctx, way)) continue;
        this.addDue(i, Due.PREDRAW);
        if (last >= 0) this.shift(i + 1, last, ctx, dx, dy);
        last = -1;
      } else if (last < 0 && due & Due.SHOWN) last = i;
    }
    if (last >= 0) this.shift(0, last, ctx, dx, dy);
    return true;
  }
  /** What was off the canvas and rests needs no look for as long as it hasn't come so much nearer. */
  private staysAway(child: DisplayObjectInternal, ctx: Context2D, way: int): boolean {
    child.__distance = canvas.isNew ? 0 : Math.max(child.__distance - way, 0);
    return child.__distance > 0 || this.isAway(child, ctx);
  }
  private isAway(child: DisplayObjectInternal, { contextScope }: Context2D): boolean {
    child.__distance = distanceTo(contextScope, this.placeOf(child), child.__measureReach());
    return child.__distance > 0;
  }
  /** True: none of it can be on the canvas. It waits there with all that is due in it. */
  private passesOver(child: DisplayObjectInternal, index: int, ctx: Context2D): boolean {
    if (!ctx.canMovePictures() || !ctx.contextScopeEnabled) return false; // the stage's picture keeps its quads
    if (child.__isShown || child.__mask || !this.__shows(child)) return false;
    const due = this.dues[index] as int;
    const hasQuads = due & Due.SHOWN && !child.__distance; // they go before somebody shifts them into view
    if (!this.isAway(child, ctx)) return false;
    this.dues[index] = due | Due.ALONE;
    if (!hasQuads) return true;
    this.addDue(index, Due.DRAW);
    this.__isDrawDue = true;
    return true;
  }
  override __measureReach(): int {
    if (this._cacheNeed || this._graphics?._commandsLength) return ENDLESS;
    if (this.__reach < 0) {
      let reach = 0;
      for (const child of this._children) reach = Math.max(reach, reachInParent(child));
      this.__reach = reach;
    }
    return this.__reach;
  }
  override __reachOut(child: DisplayObjectInternal): void {
    const reach = reachInParent(child);
    if (reach <= this.__reach) return;
    this.forgetReach();
    this.__reach = Math.min(SPARE * reach, ENDLESS);
  }
  /** The walks may have passed over it, or over what holds it: they come by again. */
  private forgetReach(): void {
    let o: DisplayObjectInternal = this;
    while (o.__reach >= 0) {
      o.__reach = -1;
      const above = o.__renderParentInternal;
      if (!above) return;
      above.__markChild(o, Due.PREDRAW);
      o = above;
    }
    if (o !== this && !o.__dirtyBelow) o.__markBranch();
  }
  private shift(from: int, last: int, ctx: Context2D, dx: number, dy: number): void {
    const { _children, dues } = this;
    let first = from;
    while (!((dues[first] as int) & Due.SHOWN)) first++;
    const start = (_children[first] as DisplayObjectInternal).__drawnBranch;
    const end = (_children[last] as DisplayObjectInternal).__drawnBranch;
    const where = ctx.shiftBranches(start, end, dx, dy);
    if (where > 0) this.__drawable |= Drawable.CONTENT;
    const due = where < 0 ? Due.PREDRAW : where ? Due.SHIFTED | Due.SEEN : Due.SHIFTED;
    for (let i = first; i <= last; i++) if ((dues[i] as int) & Due.SHOWN) this.addDue(i, due);
  }
  /** True: the last picture shows the child as it is now, or rightly doesn't. Else it must be drawn. */
  private predrawDue(
    child: DisplayObjectInternal,
    ctx: Context2D,
    flags: int,
    asMask: boolean,
    isRestyled: boolean,
  ): boolean {
    let isNew = isRestyled;
    if (child._dirty & Dirty.MATRIX && !child.__static) this.__movedPictures ??= new MovedPictures();
    if (!this.__shows(child)) this.passChild(child, ctx);
    else {
      if (!(flags & Scope.CACHE_RENDERING) && this.countAnimation(child, this.predrawnAs !== 0)) isNew = true;
      if (this.moveChild(child, ctx) || this.__predrawChild(child, ctx, flags, asMask)) return true;
      if (child.__isDrawDue) isNew = true;
    }
    return !isNew && !(child._dirty & ~Dirty.CACHE) && child.__isShown === this.__isDrawn(child);
  }
  /** The whole way of a child that only moved or faded, if it can do so in the last picture. */
  private moveChild(child: DisplayObjectInternal, ctx: Context2D): boolean {
    if (this.predrawnAs || child._dirty & ~(MOVES | Dirty.COLOR | Dirty.CACHE) || !child.__drawnBranch) return false;
    if (child._cacheNeed || child.__isContainer()) return false;
    const newColor = child._dirty & Dirty.COLOR ? this.getColorOf(child) : null;
    const where = child.__moveInPicture(
      ctx,
      this.placeOf(child),
      newColor,
      this.__drewSmoothly || child.__matrixAnim > 1,
    );
    if (where < 0) return false;
    if (child._dirty & ~(Dirty.CARRIED | Dirty.CACHE) && (where || child.__isShown)) this._dirty |= Dirty.BELOW;
    if (where) this.__drawable |= Drawable.CONTENT;
    child.__isShown = where > 0;
    child.__drawable = where ? Drawable.VISITED | Drawable.CONTENT | Drawable.GRAPHICS : Drawable.VISITED;
    child._worldTransformInvalid = 2;
    child._dirty = 0;
    child.__dirtyBelow = false;
    return true;
  }
  /** On the canvas; good until the next call. */
  private placeOf({ __transform }: DisplayObjectInternal): Matrix {
    return concatenate(__transform?._matrix ?? IDENTITY, this.__getWorldTransform(), place);
  }
  private getColorOf({ __transform }: DisplayObjectInternal): ColorTransform {
    if (containerOfColor !== this) this.__getPictureColor(containerColor);
    containerOfColor = this;
    color.__copyFrom(containerColor);
    if (__transform) color.__concat(__transform._colorTransform);
    return color;
  }
  /** How its children are drawn in this frame. Those above it know that for themselves already. */
  private showsSmoothly(): boolean {
    return this.__matrixAnim > 1 || (this.__renderParentInternal?.__drewSmoothly ?? false);
  }
  override __staysInPicture(ctx: Context2D): boolean {
    if (this.__isDrawDue || !this.__drawnBranch || this._dirty & ~(MOVES | Dirty.BELOW | Dirty.CACHE)) return false;
    if (this._cacheNeed) return false;
    const isEmpty = !this._graphics?._commandsLength && !this._contentCache && !this._contentCacheSuitable;
    return isEmpty || this.__moveInPicture(ctx, this.__getWorldTransform(), null, this.showsSmoothly()) >= 0;
  }
  override __moveInPicture(ctx: Context2D, world: Matrix, color: ColorTransform | null, smoothing: boolean): int {
    const content = this._contentCache ?? this._contentCacheSuitable;
    if (!content) return super.__moveInPicture(ctx, world, color, smoothing);
    return ctx.movePictures(this.__drawnBranch, content._parts, world, color, smoothing);
  }
  override __keepsPlace(ctx: Context2D): boolean {
    const content = this._contentCache ?? this._contentCacheSuitable;
    if (this._cacheNeed) return false;
    if (content) return content.__isInAtlas() && this.__isNear(ctx);
    if (!this._children.length || (this._graphics?._commandsLength && !this.keepsGraphics(ctx))) return false;
    for (const child of this._children) if (!child.__keepsPlace(ctx)) return false;
    return true;
  }
  private showsContentCache(ctx: Context2D, asMask: boolean): boolean {
    if (isMakingContentCache()) return false;
    const isFilmContent = this.__staticContent && this.__swfUID > -1 && this.__swfTagUID > -1;
    const isStill = isFilmContent && this._totalFrames === 1 && !areTooFew(this._children.length);
    if (isStill && !asMask && this.__updateContentCache(ctx)) return true;
    if (this._contentCache || this._contentCacheSuitable) this.__disposeContentCache(false);
    return false;
  }

  override __draw(ctx: Context2D, smoothing: boolean): void {
    const isSmooth = this.__isSmooth(smoothing);
    if (this._cache && !this._cacheCreating) this.__drawCache(ctx, isSmooth);
    else if ((this._contentCache || this._contentCacheSuitable) && !this._contentCacheCreating)
      this.__drawContentCache(ctx, isSmooth);
    else {
      this.__drawGraphics(ctx, isSmooth);
      this.drawChildren(ctx, isSmooth);
    }
  }
  private drawChildren(ctx: Context2D, smoothing: boolean): void {
    const { _children, dues } = this;
    if (smoothing !== this.__drewSmoothly) this.markAll(Due.DRAW);
    this.__drewSmoothly = smoothing;
    let resting = 0;
    for (let i = 0; i < _children.length; i++) {
      const due = dues[i] as int;
      if (!(due & Due.DRAW)) {
        if (due & Due.ALONE) ctx.standAlone();
        continue;
      }
      this.drawResting(resting, i - 1, ctx, smoothing);
      this.drawChildAt(i, ctx, smoothing);
      resting = i + 1;
    }
    this.drawResting(resting, _children.length - 1, ctx, smoothing);
  }
  private drawChildAt(index: int, ctx: Context2D, smoothing: boolean): void {
    const child = this._children[index] as DisplayObjectInternal;
    const isDrawn = this.__drawChild(child, ctx, smoothing);
    const branch = child.__drawnBranch;
    let due: int = branch && branch.end > branch.start ? Due.SHOWN : 0;
    if (isDrawn && !branch) due = Due.DRAW; // what can't be repeated is due each time
    if (this.__shows(child) && (!isDrawn || !branch || branch.standsAlone)) due |= Due.ALONE;
    if (due & Due.ALONE) ctx.standAlone();
    this.dues[index] = ((this.dues[index] as int) & (Due.PREDRAW | Due.SHIFTED | Due.SEEN)) | due;
    if (due & Due.DRAW) this.hasDues = true;
  }
  /** Children side by side, as they were drawn last. */
  private drawResting(from: int, to: int, ctx: Context2D, smoothing: boolean): void {
    const { _children, dues } = this;
    let first = from;
    let last = to;
    while (first <= last && !((dues[first] as int) & Due.SHOWN)) first++;
    while (first < last && !((dues[last] as int) & Due.SHOWN)) last--;
    if (first > last) return;
    const start = (_children[first] as DisplayObjectInternal).__drawnBranch;
    const end = (_children[last] as DisplayObjectInternal).__drawnBranch;
    if (ctx.repeatBranches(start, end)) return;
    for (let i = first; i <= last; i++) this.drawChildAt(i, ctx, smoothing);
  }
  override __drawAsMask(target: BitmapData, x: number, y: number): void {
    super.__drawAsMask(target, x, y);
    for (const child of this._children) {
      if (!this.__shows(child)) continue;
      if (child.__drawable !== Drawable.VISITED) drawMask(child, target, x, y, false);
      child.__setDirty0();
    }
  }
  override __setDirty0(): void {
    super.__setDirty0();
    for (let i = 0; i < this.dues.length; i++) {
      if (!((this.dues[i] as int) & Due.DRAW)) continue;
      const child = this._children[i] as DisplayObjectInternal;
      if (child._dirty & ~Dirty.CACHE && this.__shows(child)) child.__passOver();
    }
  }
  override __stats(stats: DisplayObjectStats): void {
    super.__stats(stats);
    for (const child of this._children) if (this.__shows(child)) stats.__children++;
  }

  override __hitTest(
    x: number,
    y: number,
    shape: boolean,
    list: DisplayObject[] | null,
    mouse: boolean,
    owner: DisplayObjectInternal,
  ): boolean {
    if (!owner.__isHittable() || this.__isCutOff(x, y)) return false;
    if (!mouse) {
      for (let i = this._children.length - 1; i >= 0; i--) {
        const child = this._children[i] as DisplayObjectInternal;
        child.__hitTest(x, y, shape, list, false, child);
      }
      return false;
    }
    const records = this._mouseEnabled || this._mouseChildren ? list : null;
    return records && this._mouseChildren
      ? this.findTarget(x, y, shape, records, owner)
      : this.isAnyChildHit(x, y, shape, this._mouseEnabled ? records : null, owner);
  }
  /** The topmost interactive child that is hit ends the search; others only tell that something is there. */
  private findTarget(
    x: number,
    y: number,
    shape: boolean,
    list: DisplayObject[],
    owner: DisplayObjectInternal,
  ): boolean {
    const start = list.length;
    let isHit = false;
    for (let i = this._children.length - 1; i >= 0; i--) {
      const child = this._children[i] as DisplayObjectInternal;
      const isInteractive = child.__isInteractive();
      if (!isInteractive && (!this._mouseEnabled || isHit)) continue;
      if (!child.__hitTest(x, y, shape, list, true, child)) continue;
      isHit = true;
      if (isInteractive && list.length > start) break;
    }
    if (isHit && this._mouseEnabled) list.splice(start, 0, owner.__external);
    return isHit;
  }
  private isAnyChildHit(
    x: number,
    y: number,
    shape: boolean,
    list: DisplayObject[] | null,
    owner: DisplayObjectInternal,
  ): boolean {
    for (let i = this._children.length - 1; i >= 0; i--) {
      const child = this._children[i] as DisplayObjectInternal;
      if (!child.__hitTest(x, y, shape, null, true, child)) continue;
      list?.push(owner.__external);
      return true;
    }
    return false;
  }
  override __hitTestMask(x: number, y: number): boolean {
    for (let i = this._children.length - 1; i >= 0; i--) if (this._children[i]?.__hitTestMask(x, y)) return true;
    return super.__hitTestMask(x, y);
  }

  override __getBounds(rect: Rectangle, matrix: Matrix | null): void {
    if (this.__staticContent) {
      this.__staticBounds ??= this.measureStatic(false);
      expand(rect, this.__staticBounds, matrix);
    } else this.__expandByContent(rect, matrix, false);
  }
  override __getBounds__visible(rect: Rectangle, matrix: Matrix | null): void {
    if (this.__staticContent) {
      this.__staticBoundsVisible ??= this.measureStatic(true);
      expand(rect, this.__staticBoundsVisible, matrix);
    } else this.__expandByContent(rect, matrix, true);
  }
  private measureStatic(visible: boolean): Rectangle {
    const rect = Rectangle.__pool.get().__identity();
    this.__expandByContent(rect, null, visible);
    return rect;
  }
  __expandByContent(rect: Rectangle, matrix: Matrix | null, visible: boolean): void {
    if (this._graphics?._commandsLength) this._graphics.__getBounds(rect, matrix);
    const place = Matrix.__pool.get();
    for (const child of this._children) {
      if (child.__isFlat()) continue;
      if (visible && (child.__disableDraw === DisableDraw.SKIPPED || !this.__takes(child))) continue;
      const local = child.__transform?._matrix;
      const under = local ? concatenate(local, matrix, place) : matrix;
      if (visible) child.__getBounds__visible(rect, under);
      else child.__getBounds(rect, under);
    }
    Matrix.__pool.release(place);
  }
  override __unionFilterBounds(rect: Rectangle, flags: int): Rectangle {
    super.__unionFilterBounds(rect, flags);
    if (flags & 2)
      for (const child of this._children)
        if (child.__disableDraw === DisableDraw.DRAWN && child.__drawable !== Drawable.VISITED)
          child.__unionFilterBounds(rect, flags | 1);
    return rect;
  }
  static {
    define(this, 'flash.__native.display::DisplayObjectContainerInternal', { plain: true });
  }
}

function noteCanvas({ width, height }: Rectangle): void {
  canvas.isNew = width !== canvas.width || height !== canvas.height;
  canvas.width = width;
  canvas.height = height;
}

/** The walks may pass over what has left the canvas from now on. For a single picture that isn't worth it. */
function noteReach(o: DisplayObjectContainerInternal, canvas: Rectangle): void {
  if (o.__drawable !== Drawable.VISITED) o.__reach = -1;
  else if (o.__reach < 0 && o._children.length > 1) {
    const { tx, ty } = o.__getWorldTransform();
    if (!canvas.__contains(tx, ty)) o.__measureReach();
  }
}

/** Takes in a box that lies under a matrix. */
function expand(rect: Rectangle, box: Rectangle, matrix: Matrix | null): void {
  if (!matrix) {
    rect.__expand(box.x, box.y, box.width, box.height);
    return;
  }
  const placed = box.__transform(Rectangle.__pool.get(), matrix);
  rect.__expand(placed.x, placed.y, placed.width, placed.height);
  Rectangle.__pool.release(placed);
}
