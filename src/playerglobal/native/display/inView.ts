import type { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { current } from '../now';
import type { DisplayObjectInternal } from './DisplayObjectInternal';

const bounds = new Rectangle();
const margins = new Rectangle();

/**
 * Returns true if an object is visible in the area `view`, at least partly, when it is drawn there with the matrix
 * `world`. Includes what filters draw around it, such as a glow.
 */
export function isInView(o: DisplayObjectInternal, world: Matrix, view: Rectangle): boolean {
  o.__getBounds__visible(bounds.__identity(), world);
  if (bounds.isEmpty()) return false;
  o.__addMargins(margins.__identity(), null);
  return bounds.__appendRect(margins).__intersects(view);
}
/** Returns true if an object is on the canvas of the stage, or if there is no canvas. */
export const isOnCanvas = (o: DisplayObjectInternal): boolean =>
  !current.ctx || isInView(o, o.__getRenderTransform(), current.ctx.contextScope);
