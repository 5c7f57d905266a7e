interface Weighed {
  /** The network's weight as configured. Percentages would be rounded, so networks with equal weights could differ. */
  readonly prob: number;
}
const PASSES = 3;
const CALLS = 100;

/** The order in which networks are tried if the first one shows nothing: the others by falling weight, then all of them twice more. */
export class Waterfall<T extends Weighed> {
  /** The number of networks tried after the first one. */
  calls = 0;
  private readonly list: T[];
  private index = 0;
  private passes = 0;
  private first: T | null;

  constructor(entries: readonly T[], picked: T) {
    this.first = picked;
    this.list = [picked];
    for (const entry of entries) {
      if (entry === picked || entry.prob <= 0) continue;
      const lighter = this.list.findIndex(({ prob }) => prob < entry.prob);
      this.list.splice(lighter < 0 ? this.list.length : lighter, 0, entry);
    }
  }
  get hasOthers(): boolean {
    return this.list.length > 1;
  }
  /** Returns the next network, or undefined if enough have been tried. */
  next(): T | undefined {
    if (this.list[this.index] === this.first) this.index++;
    if (this.index >= this.list.length) {
      this.index = 0;
      this.first = null;
      this.passes++;
    }
    return this.passes < PASSES && this.calls++ < CALLS ? this.list[this.index++] : undefined;
  }
}
