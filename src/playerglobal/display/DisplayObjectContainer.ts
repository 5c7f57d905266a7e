import { ArgumentError, as, define, int, strict, toNumber } from '../../kernel/asc';
import { Point } from '../geom/Point';
import { Dirty } from '../native/display/changes';
import { DisplayObjectContainerInternal } from '../native/display/DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from '../native/display/DisplayObjectInternal';
import { maskByLayer } from '../native/display/masks';
import { leaveStage, setParent, setStage } from '../native/display/tree';
import { ErrorManager } from '../native/errors/ErrorManager';
import { TextSnapshot } from '../text/TextSnapshot';
import { DisplayObject, parentOf, requireGiven } from './DisplayObject';
import { InteractiveObject } from './InteractiveObject';

const toInt = (value: unknown): int => toNumber(value) | 0;
const requireChild = (child: DisplayObject | null): DisplayObject =>
  requireGiven(strict(child, DisplayObject), 'child');

/** Returns true if `object` is `other` itself or an ancestor of it. It can't become a child of `other` then. */
function isSelfOrAncestor(object: DisplayObject, other: DisplayObject): boolean {
  let o: DisplayObject | null = other;
  while (o && o !== object) o = parentOf(o);
  return o !== null;
}
const descendantError = (): Error =>
  new ArgumentError('An object cannot be added as a child to one of its own descendants.', 2150);

/**
 * Who adds a child to a container:
 * - `game`: game code. If a timeline masks the object below the child, the child gets the same mask.
 * - `timeline`: the timeline of the container, to which the child belongs.
 * - `makeSymbol`: `makeSymbol.ts`, before the child's constructor runs. The events are dispatched later.
 */
export type AddedBy = 'game' | 'timeline' | 'makeSymbol';

/**
 * A display object with children. The first child is drawn first, below all others. Methods that add or move a child
 * clamp its new index to the valid range. Other methods do nothing if there is no child at the index, except
 * `removeChildren`, which throws an error.
 */
export class DisplayObjectContainer extends InteractiveObject {
  declare readonly __internal: DisplayObjectContainerInternal;
  declare _textSnapshot: object | null;
  override __createInternal(): DisplayObjectContainerInternal {
    return new DisplayObjectContainerInternal(this);
  }

  addChild(child: DisplayObject): DisplayObject {
    return this.__addChildAt(requireChild(child), this.numChildren, 'game');
  }
  addChildAt(child: DisplayObject, index: int): DisplayObject {
    return this.__addChildAt(requireChild(child), toInt(index), 'game');
  }
  removeChild(child: DisplayObject): DisplayObject {
    const given = requireChild(child);
    this.__removeChildAt(this.__indexOf(given));
    return given;
  }
  removeChildAt(index: int): DisplayObject | null {
    return this.__removeChildAt(toInt(index));
  }
  removeChildren(beginIndex: int = 0, endIndex: int = int.MAX_VALUE): void {
    const begin = toInt(beginIndex);
    const last = this.numChildren - 1;
    if (last < 0 || begin > last) return;
    const end = toInt(endIndex) === int.MAX_VALUE ? last : toInt(endIndex);
    if (end < begin || begin < 0 || end > last + 1)
      ErrorManager.rangeError('The supplied index is out of bounds.', 2006);
    for (let i = begin; i <= end; i++) this.__removeChildAt(begin);
  }
  getChildIndex(child: DisplayObject): int {
    return this.__indexOf(requireChild(child));
  }
  setChildIndex(child: DisplayObject, index: int): void {
    const given = requireChild(child);
    if (given.__internal.__parentInternal === this.__internal) this.__addChildAt(given, toInt(index), 'game');
  }
  getChildAt(index: int): DisplayObject | null {
    return this.__internal._children[toInt(index)]?.__external ?? null;
  }
  getChildByName(name: string): DisplayObject | null {
    const wanted = as(name, String);
    return this.__internal._children.find((child) => child.__external.__name === wanted)?.__external ?? null;
  }
  get numChildren(): int {
    return this.__internal._children.length;
  }
  contains(child: DisplayObject): boolean {
    return this.__contains(requireChild(child));
  }
  swapChildren(child1: DisplayObject, child2: DisplayObject): void {
    const first = requireGiven(strict(child1, DisplayObject), 'child1');
    const second = requireGiven(strict(child2, DisplayObject), 'child2');
    this.__swapChildrenAt(this.__indexOf(first), this.__indexOf(second));
  }
  swapChildrenAt(index1: int, index2: int): void {
    this.__swapChildrenAt(toInt(index1), toInt(index2));
  }
  /** Returns all objects that draw something at this point of the stage, from bottom to top. */
  getObjectsUnderPoint(point: Point): DisplayObject[] {
    const { x, y } = requireGiven(strict(point, Point), 'point');
    const canvas = this.__toCanvas(x, y);
    const found: DisplayObject[] = [];
    if (this.__internal.__isHittable()) this.__internal.__collectDrawn(canvas.x, canvas.y, found, this);
    return found.reverse();
  }
  areInaccessibleObjectsUnderPoint(point: Point): boolean {
    strict(point, Point);
    return false;
  }
  get mouseChildren(): boolean {
    return this.__internal._mouseChildren;
  }
  set mouseChildren(value: boolean) {
    this.__internal._mouseChildren = Boolean(value);
  }
  get tabChildren(): boolean {
    return false;
  }
  set tabChildren(_value: boolean) {}
  get textSnapshot(): object {
    this._textSnapshot ??= new TextSnapshot();
    return this._textSnapshot;
  }
  stopAllMovieClips(): void {
    this.__internal.__stopAllMovieClips(false, -1);
  }
  override toString(): string {
    return '[object DisplayObjectContainer]';
  }

  /** Adds a child, or moves it if it is a child already. */
  __addChildAt(child: DisplayObject, index: int, by: AddedBy): DisplayObject {
    if (child === this) throw new ArgumentError('An object cannot be added as a child of itself.', 2024);
    if (isSelfOrAncestor(child, this)) throw descendantError();
    const o = this.__internal;
    const c = child.__internal;
    if (c.__parentInternal === o) {
      if (this.__moveChild(c, Math.max(0, index)) && by === 'game') this.__attachToMaskingLayer(child);
      return child;
    }
    const silent = by === 'makeSymbol';
    if (c.__parent) {
      c.__parent.__removeChildAt(c.__parent.__indexOf(child), silent, true);
      // a listener of "removed" may have added the child to another parent, which it must leave, too
      c.__parent?.__removeChildAt(c.__parent.__indexOf(child), true, true);
      // a listener of "removed" may have moved this container into the child, so it can't be the child's parent
      if (isSelfOrAncestor(child, this)) {
        setStage(c, null, c.__stageInternal, silent); // the child isn't added again, so it has left the stage
        throw descendantError();
      }
    }
    // the index is clamped only now, because listeners of "removed" may have changed the number of children
    o.__insertChild(c, Math.max(0, Math.min(index, o._children.length)));
    c.__setDirty(Dirty.MATRIX);
    setParent(c, this, silent);
    o.__setDirty(Dirty.CONTENT);
    // a listener of "added" may have removed the child again: then there is nothing left to do
    if (c.__parentInternal === o) setStage(c, o._stage, o.__stageInternal, silent);
    if (by === 'game' && c.__parentInternal === o) this.__attachToMaskingLayer(child);
    return child;
  }
  /** Moves a child to another index. Returns false if it is there already. */
  __moveChild(child: DisplayObjectInternal, index: int): boolean {
    const o = this.__internal;
    const old = o._children.indexOf(child);
    const place = Math.min(index, o._children.length - 1);
    if (place === old) return false;
    o.__takeChild(old);
    o.__insertChild(child, place);
    o.__setDirty(Dirty.CONTENT);
    return true;
  }
  __removeChildAt(index: int, silent = false, keepStage = false): DisplayObject | null {
    const o = this.__internal;
    const child = o._children[index];
    if (!child) return null;
    o.__takeChild(index);
    setParent(child, null, silent);
    o.__setDirty(Dirty.CONTENT);
    if (!keepStage && !child.__parent) {
      child.__setDirty(Dirty.MATRIX);
      leaveStage(child, this, silent);
    }
    return child.__external;
  }
  __swapChildrenAt(index1: int, index2: int): void {
    const o = this.__internal;
    const lower = o._children[Math.min(index1, index2)];
    const upper = o._children[Math.max(index1, index2)];
    if (!lower || !upper || lower === upper) return;
    this.__moveChild(lower, Math.max(index1, index2));
    this.__moveChild(upper, Math.min(index1, index2));
  }
  __indexOf(child: DisplayObject): int {
    return this.__internal._children.indexOf(child.__internal);
  }
  /** Returns true if `child` is this object or one of its descendants. */
  __contains(child: DisplayObject): boolean {
    this.__internal.__resume();
    let o: DisplayObjectInternal | null = child.__internal;
    while (o && o !== this.__internal) o = o.__parentInternal;
    return o !== null;
  }
  /** Gives the child the same mask as the object directly below it, if a timeline masks that object. */
  __attachToMaskingLayer(child: DisplayObject): void {
    const c = child.__internal;
    if (c.__masking?.isLayer) return;
    const below = this.__internal._children[this.__indexOf(child) - 1];
    const layer = below && (below.__mask ?? below);
    maskByLayer(c, layer?.__masking?.isLayer ? layer : null);
  }
  static {
    define(this, 'flash.display::DisplayObjectContainer', { defaults: { _textSnapshot: null } });
  }
}
