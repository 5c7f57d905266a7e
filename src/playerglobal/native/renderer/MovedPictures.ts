import type { int } from '../../../kernel/asc';
import { Matrix, type ReadonlyMatrix } from '../../geom/Matrix';
import type { DrawnBranch } from './DrawnBranches';
import type { QuadStore } from './QuadStore';

const place = new Matrix();
let ids = 0;

/** Collects pictures of one container that have only moved since the last frame, and moves their quads all at once. */
export class MovedPictures {
  /** Unique among all lists, and new whenever the list was emptied. Objects store it to tell whether they are listed. */
  id: int = ++ids;
  count: int = 0;
  private store: QuadStore | null = null;
  private readonly quads: int[] = [];
  private readonly stamps: int[] = [];
  /** For each picture: the matrix of the container's child that has moved. It is the picture, or a clip around it. */
  private readonly matrices: ReadonlyMatrix[] = [];
  /** For each picture: its matrix within the clip around it, or null if there is no such clip. */
  private readonly innerMatrices: (ReadonlyMatrix | null)[] = [];

  /** Adds a picture. Returns false if its quad can't be moved together with the others. */
  add(
    { movedInStore: store, start, stamp }: DrawnBranch,
    matrix: ReadonlyMatrix,
    innerMatrix: ReadonlyMatrix | null,
  ): boolean {
    const { count } = this;
    const quad = start + 1;
    if (!store || (count && store !== this.store) || quad > store.drawnCount || store.stamps[quad] !== stamp)
      return false;
    this.store = store;
    this.quads[count] = quad;
    this.stamps[count] = stamp;
    this.matrices[count] = matrix;
    this.innerMatrices[count] = innerMatrix;
    this.count = count + 1;
    return true;
  }
  /** Moves the quads of all pictures and empties the list. `world`: the world matrix of the container. */
  apply(world: Matrix): void {
    const { store, quads, stamps, matrices, innerMatrices, count } = this;
    for (let i = 0; store && i < count; i++) {
      const quad = quads[i]!;
      if (store.stamps[quad] !== stamps[i]) continue; // the quad was replaced by another one
      const inner = innerMatrices[i];
      const matrix = matrices[i]!;
      store.movePicture(quad, inner ? place.__copyFrom(inner).__concat(matrix) : matrix, world);
    }
    this.count = 0;
    this.id = ++ids;
  }
}
