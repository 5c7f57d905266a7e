import { Rectangle } from '../../geom/Rectangle';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Drawable } from './flags';

/** Returns true if the object's vector drawing (`Drawable.GRAPHICS`) or content (`CONTENT`) lies on the canvas or bitmap. */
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
    if (!o.__filters?.drawn.length) continue;
    o.__filters.extend(bounds);
    hasFilters = true;
  }
  return hasFilters && bounds.__intersects(view);
}
