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
import { Dirty, DisableDraw, Edited, INVISIBLE_ALPHA } from './flags';

/** What an object looks like besides its content: visibility, alpha, blend mode, filters, masks; and whether it needs a bitmap cache for that. */
export abstract class DisplayLook extends DisplayPlacement {
  __visible = true;
  /** The film's tag that the visibility comes from. */
  __visibleTagIndex: int = -1;
  /** DisableDraw */
  __disableDraw: int = DisableDraw.DRAWN;

  /** BlendMode */
  _blendMode: int = BlendMode.NORMAL_1;
  _blendModeWithShader = false;
  _blendModeLayer = false;
  /** 1: this layer has a child that shows only inside a layer. */
  _blendModeLayerNeed = false;
  /** 1: it shows only inside a layer. */
  _blendModeRequiresLayer = false;
  __blendShader: Shader | null = null;

  __filters: BitmapFilter[] | null = null;
  /** Those that draw. */
  __filtersPure: BitmapFilter[] | null = null;
  __filterHashes: (string | null)[] | null = null;
  _scale9Grid: Rectangle | null = null;
  _cacheAsBitmap = false;
  /** It is drawn through a bitmap cache. */
  _cacheNeed = false;

  /** Set by game code, or by a timeline: then it is a masking layer. */
  __mask: DisplayObject | null = null;
  /** What game code masks with this object. */
  __maskedObject: DisplayObject | null = null;
  /** 1: a timeline masks other depths with it. */
  __maskingLayer = false;
  /** 1: game code took the layer for something else, until the timeline uses the object again. */
  __maskingLayerDisabled = false;
  /** What the layer masks, in the order in which it joined. */
  __maskedObjectList: DisplayObject[] | null = null;

  abstract _cacheCreating: boolean;
  abstract _contentCacheCreating: boolean;

  __isDrawingCache(): boolean {
    return this._cacheCreating || this._contentCacheCreating;
  }
  __isMasking(): boolean {
    return this.__maskedObject !== null || this.__maskingLayer;
  }
  /** A mask that stands in no container has the scale of the stage that it shows on: phones have several pixels for one of the stage. */
  override __findGround(): DisplayObjectInternal | null {
    const masked = this.__maskedObject?.__internal;
    return masked ? (masked._stage?.__internal ?? masked.__findGround()) : null;
  }
  /** The stage under it is another one, or has another scale: its masks that stand in no container go by that. */
  __groundMasks(): void {
    let mask = this.__mask?.__internal;
    while (mask?.__maskedObject) {
      if (!mask.__renderParentInternal) mask.__setDirty(Dirty.WORLD);
      mask = mask.__mask?.__internal;
    }
  }
  override __markMasked(): void {
    if (!this.__isMasking()) return;
    const masked = this.__maskedObject?.__internal;
    if (masked && !masked.__dirtyBelow) masked.__markBranch();
    for (const { __internal } of this.__maskedObjectList ?? []) if (!__internal.__dirtyBelow) __internal.__markBranch();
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
  /** After visibility, alpha or its part as a mask changed. */
  __setDisableDraw(): void {
    const alpha = this.__transform?._colorTransform.alphaMultiplier ?? 1;
    if (!this.__visible || alpha <= INVISIBLE_ALPHA) this.__disableDraw = DisableDraw.HIDDEN;
    else this.__disableDraw = this.__isMasking() ? DisableDraw.SKIPPED : DisableDraw.DRAWN;
  }

  /** The public name. */
  set blendMode(name: string | null) {
    const mode = BlendMode.AMF[name ?? ''];
    if (mode === undefined) ErrorManager.argumentError('Parameter blendMode must be one of the accepted values.', 2008);
    if (mode !== BlendMode.SHADER) this.__blendShader = null;
    if (mode !== (this._blendMode || BlendMode.NORMAL_1)) this.__setBlendMode(mode);
  }
  __setBlendMode(mode: int): void {
    this._blendMode = mode;
    this._blendModeWithShader = BlendMode.readsTarget(mode);
    this._blendModeLayer = mode === BlendMode.LAYER;
    this._blendModeLayerNeed = false;
    this._blendModeRequiresLayer = mode === BlendMode.ALPHA || mode === BlendMode.ERASE;
    this.__edited |= Edited.BLEND_MODE;
    this.__setNeedCache();
    this.__setDirty(Dirty.CONTENT);
  }
  __setBlendShader(shader: Shader | null): void {
    this.blendMode = shader ? 'shader' : 'normal';
    this.__blendShader = shader;
    this.__setNeedCache();
    this.__setDirty(Dirty.CONTENT);
  }

  /** Keeps clones. Lists whose texts are equal change nothing. */
  __setFilters(list: readonly BitmapFilter[], count: int): void {
    const hashes = this.__filterHashes;
    const oldCount = hashes?.length ?? 0;
    if (!oldCount && !count) return;
    const isSame = (held: BitmapFilter, i: int) =>
      held.constructor === list[i]?.constructor && hashes?.[i] === list[i]?.__getHash();
    if (oldCount === count && this.__filters?.every(isSame)) return;
    const filters = list.slice(0, count);
    this.__filterHashes = filters.map((filter) => filter.__getHash());
    this.__filters = filters.map((filter) => filter.clone() ?? filter);
    this.__fitFilters(globalThis.devicePixelRatio || 1); // else glows would shrink on phones
  }
  /** To a target on which a point has so many pixels. */
  __fitFilters(pixels: number): void {
    this.__filtersPure = (this.__filters ?? [])
      .filter((filter) => !filter.__isIdentical())
      .map((filter) => filter.__forDrawing(pixels));
    this.__setNeedCache();
    this.__setDirty(Dirty.WORLD | Dirty.CONTENT); // a glow leads in what lies beside the canvas
  }
  /** Flags: 1 its own filters, 2 those of what it holds. Grows and returns `rect`. */
  __unionFilterBounds(rect: Rectangle, flags: int): Rectangle {
    const filters = this.__filtersPure;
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
  /** After filters, blend mode, mask, scroll rectangle or `cacheAsBitmap` changed, which counts for pairs of masks alone. */
  __setNeedCache(): void {
    const masked = this.__maskedObject?.__internal;
    this._cacheNeed =
      !!this.__filtersPure?.length ||
      this._blendModeLayerNeed ||
      this._blendMode > BlendMode.LAYER ||
      !!(masked?._cacheAsBitmap && this._cacheAsBitmap) ||
      this._scrollRect !== null ||
      this.__mask !== null;
  }

  /** By game code. A mask masks one object, never itself, and isn't masked: any call on it frees what it masked. So masks of masks come to an end. */
  __setMask(given: DisplayObject | null): void {
    const mask = given === this.__external ? null : given;
    if (this.__maskingLayer) this.__disableMaskingLayer();
    this.__maskedObject?.__internal.__setMask(null);
    const old = this.__mask?.__internal;
    if (mask === this.__mask) return;
    if (old?.__maskingLayer) old.__removeMaskedObjectInternal(this.__external);
    else old?.__setMaskedObject(null);
    this.__mask = mask;
    const next = mask?.__internal;
    if (next) {
      if (next.__maskingLayer) next.__disableMaskingLayer();
      next.__maskedObject?.__internal.__setMask(null);
      next.__setMaskedObject(this.__external);
    }
    this.__setNeedCache();
    this.__setDirty(Dirty.CONTENT);
  }
  __setMaskedObject(object: DisplayObject | null): void {
    this.__maskedObject = object;
    this.__groundMasks();
    this.__changeMasking();
  }
  /** Its container shows it no longer, or again: that is news there, too, since a container may itself mask something. */
  __changeMasking(): void {
    this.__setDisableDraw();
    this.__setNeedCache();
    this.__setDirty(this.__renderParentInternal ? Dirty.CONTENT : Dirty.CONTENT | Dirty.WORLD);
    if (this.__renderParentInternal) this.__renderParentInternal._dirty |= Dirty.CONTENT;
  }
  /** By a timeline. A mask set by game code stays. */
  __setMaskInternal(layer: DisplayObject | null): void {
    const old = this.__mask?.__internal;
    if (layer?.__internal.__maskingLayerDisabled || (old && !old.__maskingLayer) || layer === this.__mask) return;
    old?.__removeMaskedObjectInternal(this.__external);
    this.__mask = layer;
    layer?.__internal.__addMaskedObjectInternal(this.__external);
    this.__setNeedCache();
    this.__setDirty(Dirty.CONTENT);
  }
  __addMaskedObjectInternal(object: DisplayObject): void {
    this.__maskedObjectList ??= [];
    this.__maskedObjectList.push(object);
    this.__setDirty(Dirty.CONTENT);
  }
  __removeMaskedObjectInternal(object: DisplayObject): void {
    const at = this.__maskedObjectList?.indexOf(object) ?? -1;
    if (at < 0) return;
    this.__maskedObjectList?.splice(at, 1);
    this.__setDirty(Dirty.CONTENT);
  }
  __setEmptyMaskingLayer(): void {
    for (const object of this.__maskedObjectList?.slice().reverse() ?? []) object.__internal.__setMaskInternal(null);
    this.__maskingLayer = false;
    this.__changeMasking();
  }
  __disableMaskingLayer(): void {
    this.__setEmptyMaskingLayer();
    this.__maskingLayerDisabled = true;
  }
}
