import type { int } from '../../../kernel/asc';
import type { QuadBatch, QuadStore } from './QuadBatch';

/** What became of quads of the last frame that were moved where they stand. */
export const Where = {
  GONE: -1, // they aren't there any more, or are others: their objects must be drawn
  BESIDE: 0, // outside of the canvas, as before
  LEFT: 1, // they have left it; only `MovedPictures` tells that apart
  SEEN: 2, // on the canvas
} as const;
export type Where = (typeof Where)[keyof typeof Where];

/** The quads of a branch of the display tree in the vertex store, as long as the last picture shows them. */
export class DrawnBranch {
  batch: int = -1; // within its frame
  start: int = 0;
  end: int = 0;
  /** Of its first quad: while that is there, so are the others. */
  stamp: int = 0;
  /** So many of its quads, the first ones, show its own object and can be moved with it. */
  own: int = 0;
  /** It holds nothing but room. */
  isEmpty = true;
  /** Its own quads were moved there since they were drawn: `MovedPictures` can do that again. */
  movesIn: QuadStore | null = null;
  /** It holds something that can't be shifted with the others. */
  standsAlone = false;
}
/** A branch that shrinks or isn't shown keeps its room, up to so many quads: so what lies above it stays where it is. */
const MOST_ROOM = 64;

/**
 * Knows which branches can be drawn again from the quads of the last frame: those that waited in one batch together, and stand where
 * they stood.
 */
export class DrawnBranches {
  /** Counts what doesn't wait in a batch. */
  singles: int = 0;
  /** Quads of the innermost open branch that can be moved. */
  own: int = 0;
  /** Counts what can't be shifted with its neighbours. */
  alone: int = 0;
  /** Above 0: nothing may be repeated here. */
  private anew: int = 0;
  /** Of each open branch: whether it counts in `anew`; batch, quads, singles, own quads of the branch around it and `alone` before it. */
  private readonly open: int[] = [];
  constructor(private readonly quads: QuadBatch) {}

  startFrame(): void {
    this.anew = this.own = this.open.length = 0;
    this.quads.startFrame();
  }
  endFrame(): void {
    this.quads.endFrame();
  }
  isInPlace(first: DrawnBranch, last: DrawnBranch): boolean {
    const { batch, count } = this.quads;
    return !this.anew && batch >= 0 && first.batch === batch && last.batch === batch && first.start === count;
  }
  start(anew: boolean): void {
    this.open.push(anew ? 1 : 0, this.quads.batch, this.quads.count, this.singles, this.own, this.alone);
    this.own = 0;
    if (anew) this.anew++;
  }
  /** Null: it can't be repeated, as nothing can that isn't part of the frame. `old`: what it was in the last frame. */
  end(old: DrawnBranch | null, isFrame: boolean): DrawnBranch | null {
    const { open, quads, own } = this;
    const alone = open.pop();
    this.own = open.pop() as int;
    const singles = open.pop();
    const start = open.pop() as int;
    const batch = open.pop();
    this.anew -= open.pop() as int;
    if (!isFrame || quads.batch < 0 || batch !== quads.batch || singles !== this.singles) return null;
    const used = quads.count - start;
    const unused = old ? old.end - old.start - used : 0;
    if (quads.count && unused <= MOST_ROOM) quads.leaveRoom(unused);
    const branch = old ?? new DrawnBranch();
    branch.isEmpty = used === 0;
    branch.batch = batch;
    branch.start = start;
    branch.end = quads.count;
    branch.stamp = quads.store.stamps[start + 1] as int;
    branch.own = own;
    branch.movesIn = null;
    branch.standsAlone = alone !== this.alone;
    return branch;
  }
}
