import type { int } from '../../../kernel/asc';
import type { Shader } from '../../display/Shader';
import type { BitmapFilter } from '../../filters/BitmapFilter';
import { Rectangle } from '../../geom/Rectangle';
import { ErrorManager } from '../errors/ErrorManager';
import { BlendMode } from '../format/swf/data/consts/BlendMode';
import type { TagPlaceObject } from '../format/swf/tags/TagPlaceObject';
import { finite } from '../utils/finite';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { DisplayPlacement } from './DisplayPlacement';
import { Dirty, Edited } from './flags';
import { getMaskedObject, type Masking } from './masks';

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
  /** The film's tag that last set `__visible`. */
  __visibleTag: TagPlaceObject | null = null;

  /** One of `BlendMode`. */
  _blendMode: int = BlendMode.NORMAL_1;
  __blendShader: Shader | null = null;

  __filters: Filters | null = null;
  _scale9Grid: Rectangle | null = null;
  _cacheAsBitmap = false;
  /** True if the object is drawn through a bitmap cache. */
  _cacheNeed = false;

  /** The mask of this object. */
  readonly __mask: DisplayObjectInternal | null = null;
  /** What this object masks. Null: it is no mask. */
  readonly __masking: Masking | null = null;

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
    this.__edited |= Edited.LOOK;
    this.__setDirty(Dirty.COLOR);
  }
  /** Returns false for masks, and for objects that are hidden or almost transparent. */
  __isDrawn(): boolean {
    if (!this.__visible || this.__masking) return false;
    return !this.__transform || this.__transform._colorTransform.alphaMultiplier > INVISIBLE_ALPHA;
  }

  /** `name` is a constant of the public class `BlendMode`. */
  set blendMode(name: string | null) {
    const mode = BlendMode.AMF[name ?? ''];
    if (mode === undefined) ErrorManager.argumentError('Parameter blendMode must be one of the accepted values.', 2008);
    if (mode !== BlendMode.SHADER) this.__blendShader = null;
    if (mode === this._blendMode) return;
    this.__edited |= Edited.LOOK;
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
    this.__endStatic(Dirty.CONTENT);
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
    this.__invalidate(Dirty.WORLD | Dirty.CONTENT); // WORLD, because a glow may bring an off-screen object into view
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
    this.__mask?.__setNeedCache();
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
    const masked = getMaskedObject(this as unknown as DisplayObjectInternal);
    this._cacheNeed =
      !!this.__filters?.drawn.length ||
      this.__isLayerNeeded() ||
      this._blendMode > BlendMode.LAYER ||
      !!(masked?._cacheAsBitmap && this._cacheAsBitmap) ||
      this._scrollRect !== null ||
      this.__mask !== null;
  }
}
