import { define, type int } from '../../../../kernel/asc';
import { current } from '../../now';
import { DynamicAtlasEntry } from './DynamicAtlasEntry';

/** A square block of an atlas, divided into cells of equal size. */
export class DynamicAtlasEntryGroup {
  readonly _entryWH: number;
  private readonly cells: readonly DynamicAtlasEntry[];
  /** The free cells. The last one is used next. */
  private readonly free: DynamicAtlasEntry[];
  constructor(x: number, y: number, side: number, cellsPerSide: int) {
    const size = side / cellsPerSide;
    this._entryWH = size;
    this.cells = Array.from({ length: cellsPerSide * cellsPerSide }, (_, i) => {
      const column = i % cellsPerSide;
      const row = (i - column) / cellsPerSide;
      return new DynamicAtlasEntry().init(x + column * size, y + row * size, size, size);
    });
    this.free = [...this.cells].reverse();
  }
  /**
   * Returns a free cell, or null. If all are in use, those that haven't been used for `keepFrames` frames are freed
   * first.
   */
  select(owner: unknown, keepFrames: number): DynamicAtlasEntry | null {
    if (!this.free.length) this.cleanup(keepFrames);
    return this.free.pop()?.assign(owner) ?? null;
  }
  private cleanup(keepFrames: number): void {
    for (const cell of this.cells) {
      if (cell._frame + keepFrames > current.frame) continue;
      cell.clear();
      this.free.push(cell);
    }
  }
  static {
    define(this, 'flash.__native.atlas::DynamicAtlasEntryGroup', { plain: true });
  }
}
