import type { DisplayObject } from '../../display/DisplayObject';
import { DisplayLook } from './DisplayLook';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Dirty } from './flags';

/**
 * What masks an object, and what the object itself masks. There are two kinds of masks:
 * - Game code sets `mask`. Such a mask serves one object.
 * - A timeline makes a child a masking layer for other depths. It serves all objects at these depths.
 * Game code takes precedence: a timeline never replaces a mask that game code set. Once game code sets a masking layer
 * as a `mask`, or gives it a mask of its own, the timeline no longer masks other objects with it.
 *
 * The fields are those of `DisplayLook`: one more class with fields would make objects slower to create.
 */
export abstract class DisplayMasks extends DisplayLook {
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
    this.__setDisableDraw();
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
