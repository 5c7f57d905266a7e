export interface LeaderboardPlayer {
  readonly id: string;
  readonly name: string;
  /** The address of the player's picture. */
  readonly photo: string;
}
export class LeaderboardEntry {
  constructor(
    /** The player's place in the list, counted from 1. */
    public rank: number,
    public score: number,
    readonly player: LeaderboardPlayer,
  ) {}
  clone(): LeaderboardEntry {
    return new LeaderboardEntry(this.rank, this.score, this.player);
  }
}

/** The scores that the portal has reported, by board. */
export class LeaderboardStore {
  private readonly boards = new Map<string, LeaderboardEntry[]>();

  /** Returns copies of the first `count` entries, or of all if `count` isn't positive. */
  getEntries(board: string, count = -1): LeaderboardEntry[] {
    const entries = this.boards.get(board) ?? [];
    return (count > 0 ? entries.slice(0, count) : entries).map((entry) => entry.clone());
  }
  setTop(entries: LeaderboardEntry[]): void {
    this.boards.set('top', entries);
  }
}
