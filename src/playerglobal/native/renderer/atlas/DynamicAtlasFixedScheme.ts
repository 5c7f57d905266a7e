import { define, type int } from '../../../../kernel/asc';
import { current } from '../../now';
import { DynamicAtlas } from './DynamicAtlas';
import type { DynamicAtlasEntry } from './DynamicAtlasEntry';
import { DynamicAtlasEntryGroup } from './DynamicAtlasEntryGroup';

/** A square of n × n blocks, each cut into equal cells: a picture takes one of the smallest cells that it fits, never a larger one. */
export class DynamicAtlasFixedScheme extends DynamicAtlas {
  /** Row by row; the smallest cells come last. */
  readonly _entryGroups: readonly DynamicAtlasEntryGroup[];
  /** `cells`: how many each block has along its side. */
  constructor(index: int, side: int, blocks: int, cells: readonly int[]) {
    const block = side / blocks;
    super(index, side, block / Math.min(...cells));
    this._entryGroups = cells.map((count, i) => {
      const column = i % blocks;
      const row = (i - column) / blocks;
      return new DynamicAtlasEntryGroup(index, this._id, i, column * block, row * block, block, count);
    });
  }

  /** A full block takes back what nobody used for so many frames. */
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
