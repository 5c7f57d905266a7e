import { define, type int } from '../../../../kernel/asc';
import { DynamicAtlasEntry } from './DynamicAtlasEntry';

/** A square block of an atlas, divided into cells of equal size. */
export class DynamicAtlasEntryGroup {
  readonly _entryWH: number;
  readonly _entries: readonly DynamicAtlasEntry[];
  /** The free cells. The last one is used next. */
  private readonly free: DynamicAtlasEntry[];
  constructor(x: number, y: number, side: number, cellsPerSide: int) {
    const size = side / cellsPerSide;
    this._entryWH = size;
    this._entries = Array.from({ length: cellsPerSide * cellsPerSide }, (_, i) => {
      const column = i % cellsPerSide;
      const row = (i - column) / cellsPerSide;
      return new DynamicAtlasEntry().init(x + column * size, y + row * size, size, size);
    });
    this.free = [...this._entries].reverse();
  }
  selectTargetAtlasEntry(): DynamicAtlasEntry | null {
    const entry = this.free.pop();
    if (!entry) return null;
    entry._used = true;
    return entry;
  }
  freeAtlasEntry(entry: DynamicAtlasEntry): void {
    if (!entry._used) return;
    entry.clear();
    this.free.push(entry);
  }
  /** Frees all cells that haven't been used for `keepFrames` frames. */
  cleanup(frame: int, keepFrames: number): void {
    for (const entry of this._entries)
      if (entry._used && !entry._undel && entry._frame + keepFrames <= frame) this.freeAtlasEntry(entry);
  }
  static {
    define(this, 'flash.__native.atlas::DynamicAtlasEntryGroup', { plain: true });
  }
}
