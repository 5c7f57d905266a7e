import type { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Drawable } from './flags';

/** Returns true if the object's vector drawing (`Drawable.GRAPHICS`) or content (`CONTENT`) lies on the canvas. */
export function isInView(o: DisplayObjectInternal, bit: Drawable, view: Rectangle): boolean {
  const matrix = o.__getRenderTransform();
  const { tx, ty } = matrix;
  if (bit === Drawable.CONTENT && tx > 0 && ty > 0 && tx < view.width && ty < view.height) return true;
  const bounds = Rectangle.__pool.get().__identity();
  if (bit === Drawable.GRAPHICS) o._graphics?.__getBounds(bounds, matrix);
  else o.__getBounds__visible(bounds, matrix);
  const isInside = bounds.__intersects(view) || filtersReachInto(view, o, bounds);
  Rectangle.__pool.release(bounds);
  return isInside;
}
/** Returns true if filters of the object or its ancestors (a glow, for example) extend content at `bounds` into `view`. */
function filtersReachInto(view: Rectangle, object: DisplayObjectInternal, bounds: Rectangle): boolean {
  if (bounds.isEmpty()) return false;
  let hasFilters = false;
  for (let o: DisplayObjectInternal | null = object; o; o = o.__renderParentInternal) {
    if (!o.__filters?.hasEffect) continue;
    o.__filters.extend(bounds, null);
    hasFilters = true;
  }
  return hasFilters && bounds.__intersects(view);
}
/** Returns true if the visible content of the object intersects `view` when it is drawn there with the matrix `world`. */
export function isInBitmap(o: DisplayObjectInternal, world: Matrix, view: Rectangle): boolean {
  const bounds = Rectangle.__pool.get().__identity();
  o.__getBounds__visible(bounds, world);
  const isInside = bounds.__intersects(view);
  Rectangle.__pool.release(bounds);
  return isInside;
}
