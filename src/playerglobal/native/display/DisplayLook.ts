import type { int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { Shader } from '../../display/Shader';
import type { BitmapFilter } from '../../filters/BitmapFilter';
import { Rectangle } from '../../geom/Rectangle';
import { ErrorManager } from '../errors/ErrorManager';
import { BlendMode } from '../format/swf/data/consts/BlendMode';
import { finite } from '../utils/finite';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { DisplayPlacement } from './DisplayPlacement';
import { Dirty, Edited } from './flags';

interface Filters {
  /** Clones of the filters that were set. Game code can get and change them. */
  readonly given: readonly BitmapFilter[];
  /** The hashes of `given` when they were set. */
  readonly hashes: readonly (string | null)[];
  /** Copies of the filters that have an effect, with radii and distances in pixels of the canvas or bitmap. */
  drawn: readonly BitmapFilter[];
}

/** Objects with this alpha or less aren't drawn. */
const INVISIBLE_ALPHA = 0.01;
const NO_FILTERS: Filters = { given: [], hashes: [], drawn: [] };

/** How an object is drawn: visibility, alpha, blend mode, filters, masks, and whether these need a bitmap cache. */
export abstract class DisplayLook extends DisplayPlacement {
  __visible = true;
  /** The index of the timeline's tag that set `__visible`, or -1. */
  __visibleTagIndex: int = -1;

  /** One of `BlendMode`. */
  _blendMode: int = BlendMode.NORMAL_1;
  __blendShader: Shader | null = null;

  __filters: Filters | null = null;
  _scale9Grid: Rectangle | null = null;
  _cacheAsBitmap = false;
  /** True if the object is drawn through a bitmap cache. */
  _cacheNeed = false;

  __mask: DisplayObject | null = null;
  /** The objects that this one masks, in the order in which they were added. Null if there are none. */
  __maskedObjects: DisplayObject[] | null = null;
  /** True while a timeline masks the objects at other depths with this one. */
  __maskingLayer = false;
  /**
   * True after game code set this masking layer as the `mask` of an object, or gave it a mask of its own. The timeline
   * then no longer masks other objects with it.
   */
  __maskingLayerDisabled = false;

  /** Returns the object that game code masks with this one. */
  get __maskedObject(): DisplayObject | null {
    return (!this.__maskingLayer && this.__maskedObjects?.[0]) || null;
  }

  __setVisible(value: boolean): void {
    if (value === this.__visible) return;
    this.__visible = value;
    this.__edited |= Edited.VISIBLE;
    this.__setDirty(Dirty.COLOR);
  }
  set alpha(value: number) {
    const alpha = finite(value);
    const color = this.transform._colorTransform;
    if (alpha === color.alphaMultiplier) return;
    color.alphaMultiplier = alpha;
    this.__edited |= Edited.COLOR;
    this.__setDirty(Dirty.COLOR);
  }
  /** Returns false for masks, and for objects that are hidden or almost transparent. */
  __isDrawn(): boolean {
    if (!this.__visible || this.__isMasking()) return false;
    return !this.__transform || this.__transform._colorTransform.alphaMultiplier > INVISIBLE_ALPHA;
  }

  /** `name` is a constant of the public class `BlendMode`. */
  set blendMode(name: string | null) {
    const mode = BlendMode.AMF[name ?? ''];
    if (mode === undefined) ErrorManager.argumentError('Parameter blendMode must be one of the accepted values.', 2008);
    if (mode !== BlendMode.SHADER) this.__blendShader = null;
    if (mode === this._blendMode) return;
    this.__edited |= Edited.BLEND_MODE;
    this.__setBlendMode(mode);
  }
  __setBlendMode(mode: int): void {
    this._blendMode = mode;
    this.__setNeedCache();
    this.__setDirty(Dirty.CONTENT);
  }
  __setBlendShader(shader: Shader | null): void {
    this.blendMode = shader ? 'shader' : 'normal';
    this.__blendShader = shader;
    this.__setDirty(Dirty.CONTENT);
  }

  /** Keeps clones of the first `count` filters, unless they equal the present ones. */
  __setFilters(list: readonly BitmapFilter[], count: int): void {
    const { given, hashes } = this.__filters ?? NO_FILTERS;
    const isSame = (held: BitmapFilter, i: int) =>
      held.constructor === list[i]?.constructor && hashes[i] === list[i]?.__getHash();
    if (given.length === count && given.every(isSame)) return;
    const filters = list.slice(0, count);
    this.__filters = count
      ? {
          given: filters.map((filter) => filter.clone() ?? filter),
          hashes: filters.map((filter) => filter.__getHash()),
          drawn: [],
        }
      : null;
    this.__fitFilters(globalThis.devicePixelRatio || 1);
  }
  /**
   * Prepares the filters for a canvas or bitmap with `pixels` pixels per point. Without this, glows would be smaller on
   * phones.
   */
  __fitFilters(pixels: number): void {
    if (this.__filters)
      this.__filters.drawn = this.__filters.given
        .filter((filter) => !filter.__isIdentical())
        .map((filter) => filter.__forDrawing(pixels));
    this.__setNeedCache();
    this.__setDirty(Dirty.WORLD | Dirty.CONTENT); // WORLD, because a glow may bring an off-screen object into view
  }
  /**
   * Extends the margins in `rect` by the space that filters need around the object, and returns `rect`. `flags`: 1 for
   * the filters of the object, 2 for those of its children, 3 for both.
   */
  __unionFilterBounds(rect: Rectangle, flags: int): Rectangle {
    const filters = this.__filters?.drawn;
    if (!(flags & 1) || !filters?.length) return rect;
    const drawn = Rectangle.__pool.get().__identity();
    for (const filter of filters) filter.__boundsDraw(drawn);
    rect.__unionInPlace(drawn);
    Rectangle.__pool.release(drawn);
    return rect;
  }

  set cacheAsBitmap(value: boolean) {
    if (value === this._cacheAsBitmap) return;
    this._cacheAsBitmap = value;
    this.__mask?.__internal.__setNeedCache();
    this.__setNeedCache();
    this.__setDirty(Dirty.CONTENT);
  }
  set scrollRect(value: Rectangle | null) {
    const old = this._scrollRect;
    if (value ? old?.__equals(value) : !old) return;
    this._scrollRect = value && (old ?? new Rectangle()).__copyFrom(value);
    this.__setNeedCache();
    this.__setDirty(Dirty.WORLD | Dirty.CONTENT);
  }
  set scale9Grid(value: Rectangle | null) {
    const old = this._scale9Grid;
    if (!value && !old) return;
    this._scale9Grid = value && (old ?? new Rectangle()).__copyFrom(value);
    this.__edited |= Edited.SCALE_9_GRID;
    this.__setDirty(Dirty.CONTENT);
  }
  /** Returns true if the object has the blend mode "layer", and the blend mode of a child only works in a layer. */
  __isLayerNeeded(): boolean {
    return false;
  }
  /**
   * Updates `_cacheNeed` after a change of anything that it depends on. `cacheAsBitmap` counts in one case only: if a
   * mask and the object that it masks both have it, the mask works by its alpha, which is read from the mask's cache.
   */
  __setNeedCache(): void {
    const masked = this.__maskedObject?.__internal;
    this._cacheNeed =
      !!this.__filters?.drawn.length ||
      this.__isLayerNeeded() ||
      this._blendMode > BlendMode.LAYER ||
      !!(masked?._cacheAsBitmap && this._cacheAsBitmap) ||
      this._scrollRect !== null ||
      this.__mask !== null;
  }

  // Masks. There are two kinds:
  // - Game code sets `mask`. Such a mask serves one object.
  // - A timeline makes a child a masking layer for other depths. It serves all objects at these depths.
  // Game code takes precedence: a timeline never replaces a mask that game code set. Once game code sets a masking layer
  // as a `mask`, or gives it a mask of its own, the timeline no longer masks other objects with it.

  __isMasking(): boolean {
    return this.__maskedObjects !== null || this.__maskingLayer;
  }
  /** A mask without a parent is placed on the stage that shows the masked object, and has the scale of that stage. */
  override __findMaskedStage(): DisplayObjectInternal | null {
    const masked = this.__maskedObject?.__internal;
    return masked ? (masked._stage?.__internal ?? masked.__findMaskedStage()) : null;
  }
  /** Invalidates the matrices of masks without a parent. Called when this object's stage or its scale changed. */
  __invalidateMasks(): void {
    let mask = this.__mask?.__internal;
    while (mask?.__maskedObject) {
      if (!mask.__renderParentInternal) mask.__setDirty(Dirty.WORLD);
      mask = mask.__mask?.__internal;
    }
  }
  override __markMasked(): void {
    if (!this.__maskedObjects) return;
    for (const { __internal } of this.__maskedObjects) if (!__internal.__dirtyBelow) __internal.__markBranch();
  }
  /**
   * Called after the object became a mask or ceased to be one. Masks aren't drawn, so the content of its parent
   * changed, too.
   */
  __changeMasking(): void {
    this.__setNeedCache();
    const above = this.__renderParentInternal;
    this.__setDirty(above ? Dirty.CONTENT : Dirty.CONTENT | Dirty.WORLD);
    above?.__setDirty(Dirty.CONTENT);
  }

  // masks set by game code

  /** An object that gets a mask stops masking others, so chains of masks never form a cycle. */
  __setMask(given: DisplayObject | null): void {
    const mask = given === this.__external ? null : given;
    this.stopMasking();
    if (mask === this.__mask) return;
    const old = this.__mask?.__internal;
    if (old?.__maskingLayer) old.__removeMaskedObjectInternal(this.__external);
    else old?.__setMaskedObject(null);
    this.__mask = mask;
    mask?.__internal.stopMasking();
    mask?.__internal.__setMaskedObject(this.__external);
    this.__setNeedCache();
    this.__setDirty(Dirty.CONTENT);
  }
  private stopMasking(): void {
    if (this.__maskingLayer) this.__disableMaskingLayer();
    this.__maskedObject?.__internal.__setMask(null);
  }
  __setMaskedObject(object: DisplayObject | null): void {
    this.__maskedObjects = object && [object];
    this.__invalidateMasks();
    this.__changeMasking();
  }

  // masking layers of timelines

  __setMaskInternal(layer: DisplayObject | null): void {
    const old = this.__mask?.__internal;
    const isSetByCode = old && !old.__maskingLayer;
    if (isSetByCode || layer?.__internal.__maskingLayerDisabled || layer === this.__mask) return;
    old?.__removeMaskedObjectInternal(this.__external);
    this.__mask = layer;
    layer?.__internal.__addMaskedObjectInternal(this.__external);
    this.__setNeedCache();
    this.__setDirty(Dirty.CONTENT);
  }
  __addMaskedObjectInternal(object: DisplayObject): void {
    this.__maskedObjects ??= [];
    this.__maskedObjects.push(object);
    this.__setDirty(Dirty.CONTENT);
  }
  __removeMaskedObjectInternal(object: DisplayObject): void {
    if (!this.__maskedObjects?.includes(object)) return;
    const others = this.__maskedObjects.filter((o) => o !== object);
    this.__maskedObjects = others.length ? others : null;
    this.__setDirty(Dirty.CONTENT);
  }
  /** The object stops being a masking layer, and the objects that it masked have no mask any more. */
  __setEmptyMaskingLayer(): void {
    for (const object of this.__maskedObjects?.slice().reverse() ?? []) object.__internal.__setMaskInternal(null);
    this.__maskingLayer = false;
    this.__changeMasking();
  }
  __disableMaskingLayer(): void {
    this.__setEmptyMaskingLayer();
    this.__maskingLayerDisabled = true;
  }
}
