import { define, type int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { Stage } from '../../display/Stage';
import type { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { BlendMode } from '../renderer/BlendMode';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { Dirty } from './changes';
import { concatenate } from './concatenate';
import { areTooFew, ContentCache } from './contentCache';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { InteractiveObjectInternal } from './InteractiveObjectInternal';
import { LastPicture, Mark } from './LastPicture';
import { drawMask } from './maskDrawing';
import { isCutOff } from './masks';
import { type Purpose, paint } from './painting';
import { setStage } from './tree';

/** The results of `__getBounds` and `__getBounds__visible` without a matrix. Null until they are needed. */
interface StaticBounds {
  all: Rectangle | null;
  visible: Rectangle | null;
}

export class DisplayObjectContainerInternal extends InteractiveObjectInternal {
  /**
   * The children as they are, also while the clip is suspended. Only `__insertChild` and `__takeChild` change the list.
   * Read `_children` instead, except where a suspended clip must stay suspended.
   */
  protected readonly rawChildren: DisplayObjectInternal[] = [];
  _mouseChildren = true;
  declare readonly __lastPicture: LastPicture;
  /** The bounds of the content, known while `__staticContent` is true. */
  private staticBounds: StaticBounds | null = null;

  constructor(external: DisplayObject) {
    super(external);
    this.__lastPicture = new LastPicture(this, this.rawChildren);
  }

  /** The children. Index 0 is the bottom. A suspended clip resumes first, which can run scripts of the game. */
  get _children(): readonly DisplayObjectInternal[] {
    return this.rawChildren;
  }
  override __renew(): void {
    super.__renew();
    this._mouseChildren = true;
  }
  __insertChild(child: DisplayObjectInternal, index: int): void {
    this.rawChildren.splice(index, 0, child);
    this.__lastPicture.insert(child, index);
  }
  __takeChild(index: int): void {
    this.rawChildren.splice(index, 1);
    this.__lastPicture.remove(index);
  }
  override __getParts(): readonly DisplayObjectInternal[] {
    return this.rawChildren.slice();
  }
  get _childrenLength(): int {
    return this._children.length;
  }

  /** Listeners may change the list of children, so this repeats until no child needs to be notified. */
  override __setStageChildren(stage: Stage | null, stageInternal: boolean, silent: boolean): void {
    let wasAnyNotified = true;
    while (wasAnyNotified) {
      wasAnyNotified = false;
      for (let i = 0; i < this.rawChildren.length; i++) {
        const child = this.rawChildren[i]!;
        const isNotified = silent || !stage || child.__stageNotified;
        if (child._stage === stage && child.__stageInternal === stageInternal && isNotified) continue;
        setStage(child, stage, stageInternal, silent);
        if (this._stage !== stage) return;
        wasAnyNotified = !silent;
      }
    }
  }
  override __setWorldTransformInvalid(): void {
    for (const child of this.rawChildren) if (!child._worldTransformInvalid) child.__setWorldTransformInvalid();
    super.__setWorldTransformInvalid();
  }
  protected override noteChange(): void {
    super.noteChange();
    this.staticBounds = null;
  }
  override __setBlendMode(mode: int): void {
    super.__setBlendMode(mode);
    this.__lastPicture.noteAll(); // some blend modes of children only work in a layer
  }
  /** Some blend modes only work in a parent with the blend mode "layer". */
  __supportsBlendMode(child: DisplayObjectInternal): boolean {
    return this._blendMode === BlendMode.LAYER || !BlendMode.requiresLayer(child._blendMode);
  }
  override __isLayerNeeded(): boolean {
    if (this._blendMode !== BlendMode.LAYER) return false;
    return this._children.some((o) => BlendMode.requiresLayer(o._blendMode) && o.__isDrawn());
  }
  /**
   * Returns false if the child isn't drawn because it is hidden, is a mask, or has a blend mode that doesn't work in
   * this container. Whether the child is on the canvas makes no difference.
   */
  __shows(child: DisplayObjectInternal): boolean {
    return child.__isDrawn() && this.__supportsBlendMode(child);
  }

  protected override predrawContent(ctx: WebGLContext2D, smoothing: boolean): Mark {
    const old = this._contentCache;
    if (this.updateContentCache(ctx, this.__getWorldTransform())) return super.predrawContent(ctx, smoothing);
    if (old) this.__loseQuads();
    let state = this.__lastPicture.plan(ctx, smoothing);
    if (this.__drawsItself()) state |= super.predrawContent(ctx, smoothing);
    return this._dirty & ~Dirty.MATRIX ? state | Mark.DRAW : state;
  }
  /** Returns true if the container is now drawn from a content cache. */
  private updateContentCache(ctx: WebGLContext2D, world: Matrix, isAllowed = true): boolean {
    // only film symbols without animation that are exactly as their film defines them have a content cache
    const isStill = this.__staticContent && this.__swfUID > -1 && this.__swfTagUID > -1 && !this.isAnimated();
    const cache = isAllowed && isStill && !areTooFew(this._children.length) && ContentCache.update(this, ctx, world);
    if (!cache) this._contentCache?.leave(this);
    return Boolean(cache);
  }
  /** Returns true for clips with several frames. */
  protected isAnimated(): boolean {
    return false;
  }
  override __drawsItself(): boolean {
    return this._contentCache !== null || super.__drawsItself();
  }
  override __findSingleBitmap(): DisplayObjectInternal | null {
    const child = this.rawChildren[0]; // called when the object moves, which mustn't resume a suspended clip
    if (!child || this.rawChildren.length > 1 || child.__lastPicture || this._graphics) return null;
    return this.__lastPicture.isUnchanged ? child.__findSingleBitmap() : null;
  }
  protected override moveQuads(ctx: WebGLContext2D, world: Matrix, color: ColorTransform | null, smoothing: boolean) {
    if (!this._contentCache) return super.moveQuads(ctx, world, color, smoothing);
    return ctx.branches.move(this.__drawnBranch, this._contentCache._parts, world, color, smoothing);
  }
  protected override drawOwn(ctx: WebGLContext2D, world: Matrix, smoothing: boolean, purpose: Purpose): void {
    if (this._contentCache) this._contentCache.draw(this, ctx, world, smoothing);
    else super.drawOwn(ctx, world, smoothing, purpose);
  }

  override __paint(ctx: WebGLContext2D, world: Matrix, smoothing: boolean, purpose: Purpose): void {
    this.__resume(); // first, because that may change the clip's own drawing, too
    const isCached = this.updateContentCache(ctx, world, purpose.usesContentCaches);
    super.__paint(ctx, world, smoothing, purpose);
    if (isCached) return;
    const place = Matrix.__pool.get();
    for (const child of this._children) {
      if (!this.__shows(child)) continue;
      ctx.save();
      child.__updateContextColor(ctx);
      paint(child, ctx, concatenate(child.__transform?.__getMatrix(), world, place), smoothing, purpose);
      ctx.restore();
    }
    Matrix.__pool.release(place);
  }
  override __drawAsMask(target: BitmapStore, world: Matrix, purpose: Purpose): void {
    this.__resume(); // first, as in `__paint`
    super.__drawAsMask(target, world, purpose);
    const place = Matrix.__pool.get();
    for (const child of this._children) {
      if (!this.__shows(child)) continue;
      drawMask(child, target, concatenate(child.__transform?.__getMatrix(), world, place), purpose);
    }
    Matrix.__pool.release(place);
  }
  override __isHit(x: number, y: number, shape: boolean, forMouse: boolean): boolean {
    if (!isCutOff(this, x, y))
      for (let i = this._children.length - 1; i >= 0; i--) {
        const child = this._children[i]!;
        if (child.__isHittable() && child.__isHit(x, y, shape, forMouse)) return true;
      }
    return this.__isHitItself(x, y, shape, forMouse);
  }
  /**
   * The search ends at the topmost child with an object that accepts the mouse. Other children that are hit count as
   * parts of the container.
   */
  override __findTarget(x: number, y: number): DisplayObjectInternal | null {
    if (!this._mouseChildren) return this.__isHit(x, y, true, !this._mouseEnabled) ? this : null;
    let isHit = false;
    if (!isCutOff(this, x, y))
      for (let i = this._children.length - 1; i >= 0; i--) {
        const child = this._children[i]!;
        if (!child.__isHittable() || (!child.__isInteractive() && (isHit || !this._mouseEnabled))) continue;
        const target = child.__findTarget(x, y);
        if (target?.__acceptsMouse()) return target;
        isHit ||= target !== null;
      }
    return isHit || this.__isHitItself(x, y, true, !this._mouseEnabled) ? this : null;
  }
  override __collectDrawn(x: number, y: number, found: DisplayObject[], listedAs: DisplayObject): void {
    if (!isCutOff(this, x, y))
      for (let i = this._children.length - 1; i >= 0; i--) {
        const child = this._children[i]!;
        if (child.__isHittable()) child.__collectDrawn(x, y, found, child.__external);
      }
    super.__collectDrawn(x, y, found, listedAs);
  }
  /**
   * Returns the target or its nearest ancestor inside this container that is a text field, a button, or a sprite that
   * has or is a hit area. Only these are hit in a text line, and in a sprite with a hit area.
   */
  protected findStrict(target: DisplayObjectInternal | null): DisplayObjectInternal | null {
    for (let o = target; o && o !== this; o = o.__parentInternal)
      if (o.__isInteractiveStrict() && o.__acceptsMouse()) return o;
    return null;
  }
  override __hitTestMask(x: number, y: number): boolean {
    for (let i = this._children.length - 1; i >= 0; i--) if (this._children[i]?.__hitTestMask(x, y)) return true;
    return super.__hitTestMask(x, y);
  }

  override __getBounds(rect: Rectangle, matrix: Matrix | null): void {
    if (this.__staticContent) rect.__expandByBox(this.getStaticBounds('all'), matrix);
    else this.__expandByContent(rect, matrix, false);
  }
  override __getBounds__visible(rect: Rectangle, matrix: Matrix | null): void {
    if (this.__staticContent) rect.__expandByBox(this.getStaticBounds('visible'), matrix);
    else this.__expandByContent(rect, matrix, true);
  }
  private getStaticBounds(part: 'all' | 'visible'): Rectangle {
    this.staticBounds ??= { all: null, visible: null };
    const known = this.staticBounds[part];
    if (known) return known;
    const bounds = new Rectangle();
    this.__expandByContent(bounds, null, part === 'visible');
    this.staticBounds[part] = bounds;
    return bounds;
  }
  __expandByContent(rect: Rectangle, matrix: Matrix | null, visible: boolean): void {
    if (this._graphics?.__hasCommands) this._graphics.__getBounds(rect, matrix);
    const place = Matrix.__pool.get();
    for (const child of this._children) {
      if (visible && !this.__shows(child)) continue;
      const local = child.__transform?.__getMatrix();
      if (local?.__isSingular()) continue; // scaled to zero width or height
      const under = local ? concatenate(local, matrix, place) : matrix;
      if (!visible) child.__getBounds(rect, under);
      else if (child._scrollRect) expandByWindow(rect, child, child._scrollRect, under);
      else child.__getBounds__visible(rect, under);
    }
    Matrix.__pool.release(place);
  }
  override __addInnerMargins(rect: Rectangle, filterPixels: number | null): void {
    for (const child of this._children) if (child.__isDrawn()) child.__addMargins(rect, filterPixels);
  }
  static {
    define(this, 'flash.__native.display::DisplayObjectContainerInternal', { plain: true });
  }
}

/**
 * Extends `rect` by the part of an object that its scroll rectangle shows. That part is drawn at the origin of the
 * object.
 */
function expandByWindow(rect: Rectangle, o: DisplayObjectInternal, scroll: Rectangle, matrix: Matrix | null): void {
  const shown = Rectangle.__pool.get().__identity();
  o.__getBounds__visible(shown, null);
  rect.__expandByBox(shown.__intersectInPlace(scroll).__offset(-scroll.x, -scroll.y), matrix);
  Rectangle.__pool.release(shown);
}
