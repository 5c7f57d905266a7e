// Which object masks which. There are two kinds of masks:
// - Game code sets `mask`. Such a mask serves one object.
// - A timeline makes a child a masking layer for other depths. It serves all objects at these depths.
// Game code takes precedence: a timeline never replaces a mask that game code set. Once game code sets a masking layer
// as a `mask`, or gives it a mask of its own, the timeline no longer masks other objects with it.

import type { Stage } from '../../display/Stage';
import { Dirty } from './changes';
import type { DisplayObjectInternal, Writable } from './DisplayObjectInternal';
import { Edited } from './Placement';

/** The role of an object that masks others. */
export interface Masking {
  /** True for the masking layer of a timeline, which may have no objects at present. False for a mask of game code. */
  readonly isLayer: boolean;
  /** The masked objects, in the order in which they were added. */
  readonly objects: DisplayObjectInternal[];
}
function link(o: Writable<'__mask'>, mask: DisplayObjectInternal | null): void {
  o.__mask = mask;
  o.__setDirty(Dirty.COLOR);
}
/** Makes an object a mask, or ends that. Masks aren't drawn, so the content of its parent changes, too. */
function setMasking(o: Writable<'__masking'>, masking: Masking | null): void {
  o.__masking = masking;
  invalidateMasks(o);
  o.__setDirty(o.__renderParentInternal ? Dirty.COLOR : Dirty.COLOR | Dirty.MATRIX); // see `findMaskedStage`
}
function leaveMask(o: DisplayObjectInternal): void {
  const mask = o.__mask;
  if (!mask?.__masking?.isLayer) {
    if (mask) setMasking(mask, null);
    return;
  }
  const { objects } = mask.__masking;
  objects.splice(objects.indexOf(o), 1);
}

/** Sets the mask of an object for game code. The object stops masking others, so chains of masks never form a cycle. */
export function setMask(o: DisplayObjectInternal, given: DisplayObjectInternal | null): void {
  const mask = given === o ? null : given;
  stopMasking(o);
  if (mask === o.__mask) return;
  leaveMask(o);
  if (mask) {
    stopMasking(mask);
    setMasking(mask, { isLayer: false, objects: [o] });
  }
  link(o, mask);
}
function stopMasking(o: DisplayObjectInternal): void {
  const masked = getMaskedObject(o);
  if (masked) setMask(masked, null);
  if (!o.__masking) return;
  setMaskingLayer(o, false);
  o.__placement?.noteEdit(Edited.MASKING);
}
/** Makes a child of a timeline a masking layer, unless game code uses it otherwise, or ends that. */
export function setMaskingLayer(o: DisplayObjectInternal, isLayer: boolean): void {
  const { __masking, __placement } = o;
  if (isLayer ? __masking || __placement?.isEdited(Edited.MASKING) : !__masking?.isLayer) return;
  for (const masked of __masking?.objects ?? []) link(masked, null);
  setMasking(o, isLayer ? { isLayer, objects: [] } : null);
}
/** Masks an object with a masking layer, or with none, unless game code has set its mask. */
export function maskByLayer(o: DisplayObjectInternal, layer: DisplayObjectInternal | null): void {
  const isSetByCode = o.__mask && !o.__mask.__masking?.isLayer;
  if (isSetByCode || layer === o.__mask || (layer && !layer.__masking?.isLayer)) return;
  leaveMask(o);
  layer?.__masking?.objects.push(o);
  link(o, layer);
}

/** Returns the object that game code masks with this one. */
export const getMaskedObject = ({ __masking }: DisplayObjectInternal): DisplayObjectInternal | null =>
  (__masking && !__masking.isLayer && __masking.objects[0]) || null;
/** A mask without a parent is placed on the stage that shows the masked object, and has the scale of that stage. */
export function findMaskedStage(o: DisplayObjectInternal): DisplayObjectInternal | null {
  const masked = getMaskedObject(o);
  return masked && (masked._stage?.__internal ?? findMaskedStage(masked));
}
/** Returns the object's stage or null. Inside a mask without a parent, returns the stage of the masked object. */
export function findStage(o: DisplayObjectInternal): Stage | null {
  if (o._stage) return o._stage;
  let top = o;
  while (top.__renderParentInternal) top = top.__renderParentInternal;
  return findMaskedStage(top)?._stage ?? null;
}
/** Returns true if the object is on the stage, or belongs to a mask of an object there. */
export function isAtStage(o: DisplayObjectInternal): boolean {
  if (o._stage || o.__masking?.objects.some((masked) => masked._stage)) return true;
  return o.__renderParentInternal !== null && isAtStage(o.__renderParentInternal);
}
/** Invalidates the matrices of masks without a parent. Called when the stage of the masked object or its scale changed. */
export function invalidateMasks(o: DisplayObjectInternal): void {
  for (let mask = o.__mask; mask && getMaskedObject(mask); mask = mask.__mask)
    if (!mask.__renderParentInternal) mask.__setDirty(Dirty.MATRIX);
}

/** Returns true if the point is outside the object's scroll rectangle or mask. Masks of the mask count, too. */
export function isCutOff(o: DisplayObjectInternal, x: number, y: number): boolean {
  if (isScrolledOut(o, x, y)) return true;
  for (let mask = o.__mask; mask; mask = mask.__mask)
    if (!mask.__hitTestMask(x, y) || isScrolledOut(mask, x, y)) return true;
  return false;
}
function isScrolledOut(o: DisplayObjectInternal, x: number, y: number): boolean {
  if (!o._scrollRect) return false;
  const matrix = o.__getRenderTransform();
  if (matrix.__isSingular()) return true;
  return !o._scrollRect.__contains(matrix.__transformInverseX(x, y), matrix.__transformInverseY(x, y));
}
