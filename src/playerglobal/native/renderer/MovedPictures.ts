import type { int } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import { type DrawnBranch, Where } from './DrawnBranches';
import type { QuadStore } from './QuadBatch';

const place = new Matrix();
const IDENTITY = new Matrix();

/** A display object, as far as it counts here. */
interface Placed {
  readonly __drawnBranch: DrawnBranch | null;
  readonly __transform: { readonly _matrix: Matrix } | null;
}

/** Pictures in one container that did nothing but move since the last frame: their quads follow without a look at the objects. */
export class MovedPictures {
  count: int = 0;
  private store: QuadStore | null = null;
  private readonly quads: int[] = [];
  private readonly stamps: int[] = [];
  private readonly matrices: Matrix[] = [];
  /** Those of clips that hold the pictures. */
  private readonly clips: (Matrix | null)[] = [];

  /** False: the last frame left no quad that can be moved, or one of another batch. */
  add({ __drawnBranch, __transform }: Placed, clip: Placed | null): boolean {
    if (!__drawnBranch) return false;
    const { count } = this;
    const { movesIn: store, start, stamp } = __drawnBranch;
    const quad = start + 1;
    if (!store || (count && store !== this.store) || quad > store.drawn || store.stamps[quad] !== stamp) return false;
    this.store = store;
    this.quads[count] = quad;
    this.stamps[count] = stamp;
    this.matrices[count] = __transform?._matrix ?? IDENTITY;
    this.clips[count] = clip?.__transform?._matrix ?? null;
    this.count = count + 1;
    return true;
  }
  /** Puts them where the matrix of their container leads, and forgets them. Where: the nearest that one of them comes to the canvas. */
  apply(world: Matrix, canvas: Rectangle): Where {
    const { store, quads, stamps, matrices, clips, count } = this;
    let where: Where = Where.BESIDE;
    for (let i = 0; store && i < count; i++) {
      const quad = quads[i] as int;
      if (store.stamps[quad] !== stamps[i]) continue; // others stand there now
      if (where === Where.BESIDE && store.isOn(canvas, quad)) where = Where.LEFT;
      const clip = clips[i];
      const matrix = matrices[i] as Matrix;
      if (store.movePicture(quad, clip ? place.__copyFrom(matrix).__concat(clip) : matrix, world, canvas))
        where = Where.SEEN;
    }
    this.count = 0;
    return where;
  }
}
