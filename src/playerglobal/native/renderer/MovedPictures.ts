import type { int } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import { type DrawnBranch, Where } from './DrawnBranches';
import type { QuadStore } from './QuadStore';

const place = new Matrix();
const IDENTITY = new Matrix();

/** The members of a display object that `MovedPictures` uses. */
interface Placed {
  readonly __drawnBranch: DrawnBranch | null;
  readonly __transform: { readonly _matrix: Matrix } | null;
}

/** Collects pictures of one container that have only moved since the last frame, and moves their quads all at once. */
export class MovedPictures {
  count: int = 0;
  private store: QuadStore | null = null;
  private readonly quads: int[] = [];
  private readonly stamps: int[] = [];
  private readonly matrices: Matrix[] = [];
  /** For each picture: the matrix of the movie clip between it and the container, or null if there is none. */
  private readonly clips: (Matrix | null)[] = [];

  /**
   * Adds a picture. `clip`: the movie clip that shows only this picture, or null if there is none. Returns false if the
   * picture's quad can't be moved together with the others.
   */
  add({ __drawnBranch, __transform }: Placed, clip: Placed | null): boolean {
    if (!__drawnBranch) return false;
    const { count } = this;
    const { movedInStore: store, start, stamp } = __drawnBranch;
    const quad = start + 1;
    if (!store || (count && store !== this.store) || quad > store.drawnCount || store.stamps[quad] !== stamp)
      return false;
    this.store = store;
    this.quads[count] = quad;
    this.stamps[count] = stamp;
    this.matrices[count] = __transform?._matrix ?? IDENTITY;
    this.clips[count] = clip?.__transform?._matrix ?? null;
    this.count = count + 1;
    return true;
  }
  /**
   * Moves the quads of all pictures and empties the list. `world`: the world matrix of the container. Returns `SEEN` if
   * any picture is on the canvas now, else `LEFT` if any was there before, else `BESIDE`.
   */
  apply(world: Matrix, canvas: Rectangle): Where {
    const { store, quads, stamps, matrices, clips, count } = this;
    let where: Where = Where.BESIDE;
    for (let i = 0; store && i < count; i++) {
      const quad = quads[i] as int;
      if (store.stamps[quad] !== stamps[i]) continue; // the quad was replaced by another one
      if (where === Where.BESIDE && store.isOnCanvas(canvas, quad)) where = Where.LEFT;
      const clip = clips[i];
      const matrix = matrices[i] as Matrix;
      if (store.movePicture(quad, clip ? place.__copyFrom(matrix).__concat(clip) : matrix, world, canvas))
        where = Where.SEEN;
    }
    this.count = 0;
    return where;
  }
}
