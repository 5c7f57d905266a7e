import { define } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { Sprite } from '../../display/Sprite';
import { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Search } from './flags';
import { isCutOff } from './masks';

export class SpriteInternal extends DisplayObjectContainerInternal {
  /** The sprite that hit tests use in place of this one. */
  _hitArea: Sprite | null = null;
  /** The sprite that this one is the hit area of. */
  _hitAreaParent: Sprite | null = null;
  /** True while the hit area is tested. It may contain this sprite, which then doesn't test it again. */
  private isTestingArea = false;

  __setHitArea(area: Sprite | null): void {
    if (area === this._hitArea) return;
    if (this._hitArea) this._hitArea.__internal._hitAreaParent = null;
    this._hitArea = area;
    if (!area) return;
    area.__internal._hitAreaParent?.__internal.__setHitArea(null);
    area.__internal._hitAreaParent = this.__external as Sprite;
  }
  override __isInteractiveStrict(): boolean {
    return this._hitArea !== null || this._hitAreaParent !== null;
  }
  override __hitTest(
    x: number,
    y: number,
    shape: boolean,
    list: DisplayObject[] | null,
    search: Search,
    owner: DisplayObjectInternal,
  ): boolean {
    const records = search !== Search.DRAWN && !this._mouseEnabled && !this._mouseChildren ? null : list;
    if (owner.__isHittable() && !isCutOff(this, x, y)) {
      if (this.__hitTestChildren(x, y, shape, records, search, owner)) return true;
      if (!this._hitArea && this.__hitTestGraphics(x, y, shape)) {
        if (search === Search.DRAWN || this._mouseEnabled) records?.push(owner.__external);
        return true;
      }
    }
    return this.__hitTestHitArea(x, y, shape, records, search, owner);
  }
  /**
   * Tests the children. If the sprite has a hit area, the only ones that count are text fields, buttons, and sprites
   * that have or are a hit area.
   */
  __hitTestChildren(
    x: number,
    y: number,
    shape: boolean,
    list: DisplayObject[] | null,
    search: Search,
    owner: DisplayObjectInternal,
  ): boolean {
    const start = list?.length ?? 0;
    if (!super.__hitTest(x, y, shape, list, search, owner)) return false;
    if (search === Search.DRAWN || !list || !this._hitArea) return true;
    let ordinary = 0;
    for (let i = list.length - 1; i >= start; i--) {
      const object = (list[i] as DisplayObject).__internal;
      if (object === this || !object.__isInteractiveStrict()) ordinary++;
      else {
        if (object instanceof SpriteInternal) ordinary = 0;
        break;
      }
    }
    list.length -= ordinary;
    return list.length > start;
  }
  /**
   * Tests the hit area in place of the sprite. Skips an area that is visible, accepts the mouse and lies above the
   * sprite: the normal search finds it.
   */
  __hitTestHitArea(
    x: number,
    y: number,
    shape: boolean,
    list: DisplayObject[] | null,
    search: Search,
    owner: DisplayObjectInternal,
  ): boolean {
    const area = this._hitArea?.__internal;
    if (!area || this.isTestingArea) return false;
    if (area._mouseEnabled && area.__visible && !SpriteInternal.__isObjectUnderTarget(area.__external, this.__external))
      return false;
    this.isTestingArea = true;
    const inside = list && search === Search.MOUSE ? Search.WHOLE : search;
    const isHit = area.__hitTest(x, y, shape, null, inside, owner);
    this.isTestingArea = false;
    if (isHit) list?.push(owner.__external);
    return isHit;
  }

  /** Returns the nearest common ancestor, or null if one object contains the other. */
  static __findCommonParent(a: DisplayObject, b: DisplayObject): DisplayObject | null {
    return findBranches(a.__internal, b.__internal)?.parent.__external ?? null;
  }
  /** Returns true if the hit area is drawn below the sprite. */
  static __isObjectUnderTarget(area: DisplayObject, sprite: DisplayObject): boolean {
    const found = findBranches(area.__internal, sprite.__internal);
    if (!found) return false;
    const { _children } = found.parent;
    return _children.indexOf(found.a) < _children.indexOf(found.b);
  }
  static {
    define(this, 'flash.__native.display::SpriteInternal', { plain: true });
  }
}

/** Returns the nearest common ancestor, and its children that contain `a` and `b`. Null if one contains the other. */
function findBranches(a: DisplayObjectInternal, b: DisplayObjectInternal) {
  for (let onB = b; onB.__parentInternal; onB = onB.__parentInternal)
    for (let onA = a; onA.__parentInternal; onA = onA.__parentInternal)
      if (onA.__parentInternal === onB.__parentInternal)
        return onA === onB ? null : { parent: onA.__parentInternal, a: onA, b: onB };
  return null;
}
