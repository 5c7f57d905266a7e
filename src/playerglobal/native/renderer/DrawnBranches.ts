import type { int } from '../../../kernel/asc';
import type { QuadBatch, QuadStore } from './QuadBatch';

/** Where an object's quads of the last frame are, after they were moved with it instead of being drawn again. */
export const Where = {
  GONE: -1, // the quads can't be reused, so their objects must be drawn again
  BESIDE: 0, // off-screen
  LEFT: 1, // was on the canvas before this move, and is off-screen now; only returned by `MovedPictures`
  SEEN: 2, // at least partly on the canvas
} as const;
export type Where = (typeof Where)[keyof typeof Where];

/** The quads that a branch of the display tree (an object with its descendants) drew in the last frame. */
export class DrawnBranch {
  batch: int = -1; // the index of the batch in the frame; -1: none
  /** The quads of the branch are those from `start` + 1 to `end` in the batch. */
  start: int = 0;
  end: int = 0;
  /**
   * The unique number of the first quad (see `QuadStore.stamps`). As long as the store contains this quad, it also
   * contains the others of the branch.
   */
  stamp: int = 0;
  /**
   * The number of quads that show the object itself and can be moved with it. They are the first quads of the branch.
   */
  movableQuads: int = 0;
  /** True if the branch drew nothing. It may still have quads of size 0, which keep room for later frames. */
  isEmpty = true;
  /**
   * The store in which the movable quads of the branch were last moved. Null: they weren't moved since they were drawn.
   */
  movedInStore: QuadStore | null = null;
  /**
   * True if shifting the quads isn't enough when an ancestor moves, for example because an object in the branch may
   * come into view.
   */
  standsAlone = false;
}
/**
 * If a branch draws fewer quads than in the last frame, quads of size 0 replace the missing ones, so that the following
 * branches keep their position in the batch. If more quads than this number are missing, none are replaced.
 */
const MAX_EMPTY_QUADS = 64;

/**
 * Keeps track of which branches can reuse their quads of the last frame. Those quads must be in a single batch, and at
 * the same position in it.
 */
export class DrawnBranches {
  /** The number of draws and clears so far that didn't go through a batch. */
  unbatchedDraws: int = 0;
  /** How many quads of the object that is being drawn, without its children, can be moved with it later. */
  movableQuads: int = 0;
  /**
   * Counts everything so far that needs more than a shift of its quads when an ancestor moves, such as objects that may
   * come into view. Branches that contain any of it get `standsAlone`.
   */
  unshiftable: int = 0;
  /** The number of open branches that must be drawn anew. No quads can be reused within them. */
  private redrawDepth: int = 0;
  /**
   * A stack with six numbers for each open branch: 1 if it must be drawn anew, else 0, and the values of `quads.batch`,
   * `quads.count`, `unbatchedDraws`, `movableQuads` and `unshiftable` when it was opened.
   */
  private readonly open: int[] = [];
  constructor(private readonly quads: QuadBatch) {}

  startFrame(): void {
    this.redrawDepth = this.movableQuads = this.open.length = 0;
    this.quads.startFrame();
  }
  endFrame(): void {
    this.quads.endFrame();
  }
  /**
   * Returns true if these branches can be repeated now: the next quad would have the same position in the same batch as
   * their first quad had in the last frame.
   */
  isInPlace(first: DrawnBranch, last: DrawnBranch): boolean {
    const { batch, count } = this.quads;
    return !this.redrawDepth && batch >= 0 && first.batch === batch && last.batch === batch && first.start === count;
  }
  start(mustRedraw: boolean): void {
    this.open.push(
      mustRedraw ? 1 : 0,
      this.quads.batch,
      this.quads.count,
      this.unbatchedDraws,
      this.movableQuads,
      this.unshiftable,
    );
    this.movableQuads = 0;
    if (mustRedraw) this.redrawDepth++;
  }
  /**
   * Closes the innermost branch and returns its quads. `old`: what this method returned for it in the last frame.
   * `isFrame`: false while drawing into other bitmaps. Returns null if the next frame can't reuse the quads.
   */
  end(old: DrawnBranch | null, isFrame: boolean): DrawnBranch | null {
    const { open, quads, movableQuads } = this;
    const unshiftable = open.pop();
    this.movableQuads = open.pop() as int;
    const unbatchedDraws = open.pop();
    const start = open.pop() as int;
    const batch = open.pop();
    this.redrawDepth -= open.pop() as int;
    if (!isFrame || quads.batch < 0 || batch !== quads.batch || unbatchedDraws !== this.unbatchedDraws) return null;
    const used = quads.count - start;
    const unused = old ? old.end - old.start - used : 0;
    if (quads.count && unused <= MAX_EMPTY_QUADS) quads.reserve(unused);
    const branch = old ?? new DrawnBranch();
    branch.isEmpty = used === 0;
    branch.batch = batch;
    branch.start = start;
    branch.end = quads.count;
    branch.stamp = quads.store.stamps[start + 1] as int;
    branch.movableQuads = movableQuads;
    branch.movedInStore = null;
    branch.standsAlone = unshiftable !== this.unshiftable;
    return branch;
  }
}
