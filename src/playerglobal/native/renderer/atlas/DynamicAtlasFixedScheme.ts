import { define, type int } from '../../../../kernel/asc';
import { current } from '../../now';
import { DynamicAtlas } from './DynamicAtlas';
import type { DynamicAtlasEntry } from './DynamicAtlasEntry';
import { DynamicAtlasEntryGroup } from './DynamicAtlasEntryGroup';

/**
 * An atlas of n × n blocks, each divided into cells of equal size. A picture gets a cell of the smallest size that
 * fits. If all of these are in use, it gets none, even if larger cells are free.
 */
export class DynamicAtlasFixedScheme extends DynamicAtlas {
  /** The blocks, row by row. Those with the smallest cells come last. */
  readonly _entryGroups: readonly DynamicAtlasEntryGroup[];
  /** `cells`: for each block, the number of cells along its side. */
  constructor(index: int, side: int, blocks: int, cells: readonly int[]) {
    const block = side / blocks;
    super(index, side, block / Math.min(...cells));
    this._entryGroups = cells.map((count, i) => {
      const column = i % blocks;
      const row = (i - column) / blocks;
      return new DynamicAtlasEntryGroup(index, this._id, i, column * block, row * block, block, count);
    });
  }

  /** When a block is full, its cells are freed if they haven't been used for this many frames. */
  protected get keepFrames(): int {
    return 60;
  }
  override selectPos(
    width: number,
    height: number,
    owner: unknown,
    previous: DynamicAtlasEntry | null,
  ): DynamicAtlasEntry | null {
    const side = Math.max(width, height);
    if (previous && previous._aID === this._id && previous.verify(owner)) {
      if (this.groupOf(previous)._entryWH >= side) {
        this.assignPos(owner, previous);
        return previous;
      }
      this.freePos(owner, previous);
    }
    let chosen = 0;
    for (let i = this._entryGroups.length - 1; i >= 0; i--) {
      const group = this._entryGroups[i] as DynamicAtlasEntryGroup;
      if (group._entryWH < side) continue;
      if (chosen && group._entryWH > chosen) return null;
      chosen = group._entryWH;
      let entry = group.selectTargetAtlasEntry();
      if (!entry) {
        group.cleanup(current.frame, this.keepFrames);
        entry = group.selectTargetAtlasEntry();
      }
      if (!entry) continue;
      this.assignPos(owner, entry);
      return entry;
    }
    return null;
  }
  override assignPos(owner: unknown, entry: DynamicAtlasEntry): void {
    entry._userData = owner;
    entry._frame = current.frame;
  }
  override freePos(owner: unknown, entry: DynamicAtlasEntry | null): void {
    if (entry?.verify(owner)) this.groupOf(entry).freeAtlasEntry(entry);
  }
  private groupOf({ _groupID }: DynamicAtlasEntry): DynamicAtlasEntryGroup {
    return this._entryGroups[_groupID] as DynamicAtlasEntryGroup;
  }
  static {
    define(this, 'flash.__native.atlas.fixed_scheme::DynamicAtlasFixedScheme', { plain: true });
  }
}
