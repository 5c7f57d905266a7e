import { define, type int } from '../../../../kernel/asc';
import { getIdleFrames } from '../../utils/isIdle';
import type { DynamicAtlasEntry } from './DynamicAtlasEntry';
import { DynamicAtlasEntryGroup } from './DynamicAtlasEntryGroup';

/**
 * Divides an atlas into n × n blocks, each with cells of equal size. A picture gets a cell of the smallest size that
 * fits. If all of these are in use, it gets none, even if larger cells are free.
 */
export class DynamicAtlasFixedScheme {
  /** The blocks, row by row. Those with the smallest cells come last. */
  private readonly groups: readonly DynamicAtlasEntryGroup[];
  /** `side`: in pixels. `cells`: for each block, the number of cells along its side. */
  constructor(side: int, blocks: int, cells: readonly int[]) {
    const block = side / blocks;
    this.groups = cells.map((count, i) => {
      const column = i % blocks;
      const row = (i - column) / blocks;
      return new DynamicAtlasEntryGroup(column * block, row * block, block, count);
    });
  }

  /**
   * Returns a cell for a picture whose width and height are at most `side`, or null. When a block is full, cells that
   * haven't been used for `keepFrames` frames are freed. `owner`: see `DynamicAtlasFloatScheme`.
   */
  selectPos(side: number, owner: unknown, keepFrames = getIdleFrames()): DynamicAtlasEntry | null {
    let chosen = 0;
    for (let i = this.groups.length - 1; i >= 0; i--) {
      const group = this.groups[i]!;
      if (group._entryWH < side) continue;
      if (chosen && group._entryWH > chosen) return null;
      chosen = group._entryWH;
      const entry = group.select(owner, keepFrames);
      if (entry) return entry;
    }
    return null;
  }
  static {
    define(this, 'flash.__native.atlas.fixed_scheme::DynamicAtlasFixedScheme', { plain: true });
  }
}
