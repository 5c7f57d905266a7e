import type { int } from '../../../kernel/asc';
import type { Context2D } from '../renderer/Context2D';
import { Where } from '../renderer/DrawnBranches';
import { MovedPictures } from '../renderer/MovedPictures';
import type { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Dirty, Drawable } from './flags';

let ids = 0;

/**
 * Lists the children of a container that only moved since the last frame, and then moves their quads in one loop. Such
 * a child is a bitmap, or a clip that shows nothing but a bitmap.
 */
export class MovedChildren extends MovedPictures {
  /** Unique among all lists. The list gets a new one when it is emptied, so that no child counts as listed any more. */
  private id: int = ++ids;
  constructor(private readonly container: DisplayObjectContainerInternal) {
    super();
  }

  has(child: DisplayObjectInternal): boolean {
    return child.__moveListId === this.id;
  }
  /** Adds a child that has moved. Returns false if that isn't possible, so that the child needs an ordinary update. */
  tryAdd(child: DisplayObjectInternal): boolean {
    const { container } = this;
    if (container.__staticContent || !isDrawnDirectly(child)) return false;
    const picture = child.__findSingleBitmap();
    if (!picture || !this.add(picture, picture === child ? null : child)) return false;
    if (!container.__dirtyBelow) container.__invalidate();
    child.__moveListId = this.id;
    child.__isShown = picture.__isShown = true; // the move may bring the child onto the canvas
    child.__lastPicture?.noteQuadsMoved();
    return true;
  }
  /** Empties the list without moving any quads. */
  clear(): void {
    this.count = 0;
    this.id = ++ids;
  }
  /** Moves the quads of the listed children, and empties the list. */
  moveQuads(ctx: Context2D): void {
    const { container } = this;
    this.id = ++ids;
    const where = this.apply(container.__getWorldTransform(), ctx.contextScope);
    if (where !== Where.BESIDE) container.__noteChange(Dirty.BELOW);
    if (where === Where.SEEN) container.__noteDrawable(Drawable.CONTENT);
  }
}

/** Returns true if the object has no bitmap cache, and isn't skipped as off-screen. */
export const isDrawnDirectly = (o: DisplayObjectInternal): boolean => !o._cacheNeed && !o.__distance;
