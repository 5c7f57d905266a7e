// The scores of all players, as the portal has reported them.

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

let entries: readonly LeaderboardEntry[] = [];
/** Returns copies of the first `count` entries, or of all if `count` isn't positive. */
export const getLeaderboard = (count = -1): LeaderboardEntry[] =>
  (count > 0 ? entries.slice(0, count) : entries).map((entry) => entry.clone());
export function setLeaderboard(reported: readonly LeaderboardEntry[]): void {
  entries = reported;
}
