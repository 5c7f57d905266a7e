export interface LeaderboardPlayer {
  readonly id: string;
  readonly name: string;
  /** An address. */
  readonly photo: string;
}
export class LeaderboardEntry {
  constructor(
    /** From 1 on. */
    public rank: number,
    public score: number,
    readonly player: LeaderboardPlayer,
  ) {}
  clone(): LeaderboardEntry {
    return new LeaderboardEntry(this.rank, this.score, this.player);
  }
}

/** What the portal told of its players' scores, by board. */
export class LeaderboardStore {
  private readonly boards = new Map<string, LeaderboardEntry[]>();

  /** Copies, in their order. */
  getEntries(board: string, count = -1): LeaderboardEntry[] {
    const entries = this.boards.get(board) ?? [];
    return (count > 0 ? entries.slice(0, count) : entries).map((entry) => entry.clone());
  }
  setTop(entries: LeaderboardEntry[]): void {
    this.boards.set('top', entries);
  }
}
