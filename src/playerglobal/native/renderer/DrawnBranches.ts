import type { int } from '../../../kernel/asc';
import type { ColorTransform } from '../../geom/ColorTransform';
import type { Matrix } from '../../geom/Matrix';
import type { DrawingState } from './DrawingState';
import type { PictureAtlas } from './PictureAtlas';
import type { QuadBatch } from './QuadBatch';
import type { PicturePart, PicturePlace, QuadStore } from './QuadStore';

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

/** A branch that is being drawn. */
class OpenBranch {
  /** True if no quads of the last frame may be reused in the branch. */
  isRedrawn = false;
  /** How many quads of the object itself, without its children, can be moved with it later. */
  movableQuads: int = 0;
  // the values of `batch.index`, `batch.count`, `batch.interruptions` and `unshiftable` when the branch was begun
  batch: int = -1;
  start: int = 0;
  interruptions: int = 0;
  unshiftable: int = 0;
}

/**
 * Reuses quads of the last frame, for whole branches of the display tree. The quads of a branch must be in a single
 * batch, and at the same position in it.
 */
export class DrawnBranches {
  /**
   * Counts everything so far that needs more than a shift of its quads when an ancestor moves, such as objects that may
   * come into view. Branches that contain any of it get `standsAlone`.
   */
  private unshiftable: int = 0;
  /** The branches that are being drawn, with their ancestors. Those after number `depth` are kept for reuse. */
  private readonly open: OpenBranch[] = [new OpenBranch()];
  private depth: int = 0;
  /** True if the canvas no longer shows what it should, so that the next frame must be drawn. */
  haveChanged = true;
  constructor(
    private readonly state: DrawingState,
    private readonly atlas: PictureAtlas,
    private readonly batch: QuadBatch,
  ) {}

  startFrame(): void {
    this.depth = 0;
  }

  // Before a frame: updating quads of the last frame whose objects have only moved or changed their colour
  /**
   * Moves the quads that an object itself (without children) drew in the last frame. `parts`: everything that the
   * object drew, in the same order. `color`: its new colour transform, or null if that is unchanged. Returns false if the
   * object must be drawn again instead.
   */
  move(
    branch: DrawnBranch | null,
    parts: readonly PicturePart[],
    world: Matrix,
    color: ColorTransform | null,
    smoothing: boolean,
  ): boolean {
    if (!branch || this.state.__target) return false;
    const store = this.batch.find(branch);
    const { start, movableQuads } = branch;
    let quad = start;
    for (let i = 0; i < parts.length; i++) {
      const part = parts[i]!;
      if (part.hasAlpha && store?.places[++quad] !== part) return false;
    }
    if (quad !== start + movableQuads) return false;
    branch.movedInStore = store;
    for (; store && quad > start; quad--) {
      store.move(quad, world, smoothing);
      if (color) store.repaint(quad, color);
    }
    return true;
  }
  /**
   * Shifts the quads that neighbouring branches, from `first` to `last`, drew in the last frame, by pixels of the
   * target. Returns false if the objects must be drawn again instead.
   */
  shift(first: DrawnBranch | null, last: DrawnBranch | null, dx: number, dy: number): boolean {
    if (!first || !last || this.state.__target) return false;
    const store = this.batch.find(first);
    if (!store || (first !== last && this.batch.find(last) !== store)) return false;
    store.shift(first.start + 1, last.end, dx, dy);
    return true;
  }

  // During a frame
  /**
   * Draws neighbouring branches, from `first` to `last`, by adding their quads of the last frame to the current batch.
   * Returns false if the quads are lost, or if the state of the batch doesn't suit them: then the caller has to draw the
   * objects.
   */
  repeat(first: DrawnBranch | null, last: DrawnBranch | null): boolean {
    const { state, batch, atlas } = this;
    if (!first || !last || !atlas.bitmap || !state.__isBatching || !state.__isFrame() || this.current.isRedrawn)
      return false;
    // the next quad must have the same position in the same batch as the first one of the branches had
    const { index, count } = batch;
    if (index < 0 || first.batch !== index || last.batch !== index || first.start !== count) return false;
    return batch.repeat(atlas.bitmap, state.__target, last.end);
  }
  /**
   * Begins a branch: an object with its descendants, which are drawn next. Call this before `save`. `mustRedraw`: true
   * if none of their quads of the last frame may be reused, because the object was hidden or had other colours.
   */
  start(mustRedraw: boolean): void {
    const { batch, open } = this;
    const isRedrawn = mustRedraw || this.current.isRedrawn || !this.state.__isFrame();
    if (++this.depth === open.length) open.push(new OpenBranch());
    const branch = this.current;
    branch.isRedrawn = isRedrawn;
    branch.movableQuads = 0;
    branch.batch = batch.index;
    branch.start = batch.count;
    branch.interruptions = batch.interruptions;
    branch.unshiftable = this.unshiftable;
  }
  private get current(): OpenBranch {
    return this.open[this.depth]!;
  }
  /** Called for each quad that is drawn. `place`: see `drawImage`. */
  noteQuad(place: PicturePlace | null): void {
    if (place) this.current.movableQuads++;
    if (!place?.canBeShifted) this.unshiftable++;
  }
  /**
   * Called while an object is drawn for which `shift` isn't enough when an ancestor moves. Sets `standsAlone` for it
   * and for all ancestors.
   */
  standAlone(): void {
    this.unshiftable++;
  }
  /**
   * Closes the innermost branch and returns its quads. Call this after `restore`. `old`: what this method returned for
   * the branch in the last frame. Returns null if the next frame can't reuse the quads.
   */
  end(old: DrawnBranch | null): DrawnBranch | null {
    const { batch, current } = this;
    const { start, movableQuads } = current;
    this.depth--;
    const isInterrupted = current.batch !== batch.index || current.interruptions !== batch.interruptions;
    if (isInterrupted || batch.index < 0 || !this.state.__isFrame()) {
      this.unshiftable++;
      return null;
    }
    const used = batch.count - start;
    const unused = old ? old.end - old.start - used : 0;
    if (batch.count && unused <= MAX_EMPTY_QUADS) batch.reserve(unused);
    const branch = old ?? new DrawnBranch();
    branch.isEmpty = used === 0;
    branch.batch = batch.index;
    branch.start = start;
    branch.end = batch.count;
    branch.stamp = batch.store.stamps[start + 1]!;
    branch.movableQuads = movableQuads;
    branch.movedInStore = null;
    branch.standsAlone = current.unshiftable !== this.unshiftable;
    return branch;
  }
}
