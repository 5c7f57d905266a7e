import { define } from '../../../kernel/asc';
import type { Sprite } from '../../display/Sprite';
import { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { findBranches } from './tree';

export class SpriteInternal extends DisplayObjectContainerInternal {
  /** Hit tests use this sprite in place of the drawing and the ordinary children. */
  _hitArea: Sprite | null = null;
  /** The sprite that this one is the hit area of. */
  _hitAreaParent: Sprite | null = null;
  /** True while the hit area is tested. It may contain this sprite, which then doesn't test it again. */
  private isTestingArea = false;

  override __renew(): void {
    super.__renew();
    this.__setHitArea(null);
    this._hitAreaParent?.__internal.__setHitArea(null);
  }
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
  override __isHitItself(x: number, y: number, shape: boolean, forMouse: boolean): boolean {
    const area = this._hitArea?.__internal;
    return area ? this.isAreaHit(area, x, y, shape, forMouse) : super.__isHitItself(x, y, shape, forMouse);
  }
  /** Skips an area that is visible, accepts the mouse and lies above the sprite: the normal search finds it. */
  private isAreaHit(area: SpriteInternal, x: number, y: number, shape: boolean, forMouse: boolean): boolean {
    if (this.isTestingArea) return false;
    if (area._mouseEnabled && area.__visible && !isBelow(area, this)) return false;
    this.isTestingArea = true;
    const isHit = area.__isHit(x, y, shape, forMouse);
    this.isTestingArea = false;
    return isHit;
  }
  /** If the sprite has a hit area, its ordinary children aren't hit. */
  override __findTarget(x: number, y: number): DisplayObjectInternal | null {
    const target = super.__findTarget(x, y);
    const isFiltered = this._hitArea && (this._mouseEnabled || this._mouseChildren);
    if (!isFiltered || this.findStrict(target)) return target;
    return this.__isHitItself(x, y, true, !this._mouseEnabled) ? this : null;
  }
  static {
    define(this, 'flash.__native.display::SpriteInternal', { plain: true });
  }
}

/** Returns true if `a` is drawn below `b`. */
function isBelow(a: DisplayObjectInternal, b: DisplayObjectInternal): boolean {
  const found = findBranches(a, b);
  if (!found) return false;
  const { _children } = found.parent;
  return _children.indexOf(found.a) < _children.indexOf(found.b);
}
