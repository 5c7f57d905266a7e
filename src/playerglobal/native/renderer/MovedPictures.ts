import type { int } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import type { DrawnBranch } from './DrawnBranches';
import type { QuadStore } from './QuadBatch';

let rounds = 0;
const place = new Matrix();

/** Pictures in one container that did nothing but move since the last frame: their quads follow without a look at the objects. */
export class MovedPictures {
  /** Another number after each frame, unique among all: who moved in this round is noted already. */
  round = ++rounds;
  count: int = 0;
  private store: QuadStore | null = null;
  private readonly quads: int[] = [];
  private readonly stamps: int[] = [];
  private readonly matrices: Matrix[] = [];
  /** Those of clips that hold the pictures. */
  private readonly clips: (Matrix | null)[] = [];

  /** False: the last frame left no quad that can be moved, or one of another batch. */
  add({ movesIn: store, start, stamp }: DrawnBranch, matrix: Matrix, clip: Matrix | null): boolean {
    const { count } = this;
    const quad = start + 1;
    if (!store || (count && store !== this.store) || quad > store.drawn || store.stamps[quad] !== stamp) return false;
    this.store = store;
    this.quads[count] = quad;
    this.stamps[count] = stamp;
    this.matrices[count] = matrix;
    this.clips[count] = clip;
    this.count = count + 1;
    return true;
  }
  clear(): void {
    this.count = 0;
    this.round = ++rounds;
  }
  /** Puts them where the matrix of their container leads. 2: one is on the canvas, 1: one was, 0: they are outside as before. */
  apply(world: Matrix, canvas: Rectangle): int {
    const { store, quads, stamps, matrices, clips, count } = this;
    let where: int = 0;
    for (let i = 0; store && i < count; i++) {
      const quad = quads[i] as int;
      if (store.stamps[quad] !== stamps[i]) continue; // others stand there now
      if (!where && store.isOn(canvas, quad)) where = 1;
      const clip = clips[i];
      const matrix = matrices[i] as Matrix;
      if (store.movePicture(quad, clip ? place.__copyFrom(matrix).__concat(clip) : matrix, world, canvas)) where = 2;
    }
    this.clear();
    return where;
  }
}
