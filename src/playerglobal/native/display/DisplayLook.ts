import type { int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { Shader } from '../../display/Shader';
import type { BitmapFilter } from '../../filters/BitmapFilter';
import { Rectangle } from '../../geom/Rectangle';
import { ErrorManager } from '../errors/ErrorManager';
import { BlendMode } from '../format/swf/data/consts/BlendMode';
import { finite } from '../utils/finite';
import { DisplayPlacement } from './DisplayPlacement';
import { Dirty, DisableDraw, Edited, INVISIBLE_ALPHA } from './flags';

interface Filters {
  /** Clones of the filters that were set. Game code can get and change them. */
  readonly given: readonly BitmapFilter[];
  /** The hashes of `given` when they were set. */
  readonly hashes: readonly (string | null)[];
  /** Copies of the filters that have an effect, with radii and distances in pixels of the canvas or bitmap. */
  drawn: readonly BitmapFilter[];
}

const NO_FILTERS: Filters = { given: [], hashes: [], drawn: [] };

/** How an object's content is drawn: visibility, alpha, blend mode, filters, and whether they need a bitmap cache. */
export abstract class DisplayLook extends DisplayPlacement {
  __visible = true;
  /** The index of the timeline's tag that set `__visible`, or -1. */
  __visibleTagIndex: int = -1;
  /** Whether the object is drawn: one of `DisableDraw`. */
  __disableDraw: int = DisableDraw.DRAWN;

  /** One of `BlendMode`. */
  _blendMode: int = BlendMode.NORMAL_1;
  __blendShader: Shader | null = null;

  __filters: Filters | null = null;
  _scale9Grid: Rectangle | null = null;
  _cacheAsBitmap = false;
  /** True if the object is drawn through a bitmap cache. */
  _cacheNeed = false;

  // fields for masks, which the methods of `DisplayMasks` use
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
    this.__setDisableDraw();
    this.__edited |= Edited.VISIBLE;
    this.__setDirty(Dirty.COLOR);
  }
  set alpha(value: number) {
    const alpha = finite(value);
    const color = this.transform._colorTransform;
    const old = color.alphaMultiplier;
    if (alpha === old) return;
    color.alphaMultiplier = alpha;
    if (old > INVISIBLE_ALPHA !== alpha > INVISIBLE_ALPHA) this.__setDisableDraw();
    this.__edited |= Edited.COLOR;
    this.__setDirty(Dirty.COLOR);
  }
  /** Updates `__disableDraw` after a change of visibility, alpha or masking. */
  __setDisableDraw(): void {
    const alpha = this.__transform?._colorTransform.alphaMultiplier ?? 1;
    if (!this.__visible || alpha <= INVISIBLE_ALPHA) this.__disableDraw = DisableDraw.HIDDEN;
    else this.__disableDraw = this.__isMasking() ? DisableDraw.SKIPPED : DisableDraw.DRAWN;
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
    this.__setNeedCache();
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
}
