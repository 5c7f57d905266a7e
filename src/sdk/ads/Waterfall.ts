interface Weighed {
  /** The network's weight as configured. Not a percentage, because rounding could make equal weights differ. */
  readonly prob: number;
}
const MAX_PASSES = 3;
const MAX_CALLS = 100;

/**
 * Lists the networks to try after the first one has shown nothing: the others by falling weight, then all networks
 * twice more, including the first.
 */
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
  /** Returns the next network to try. Returns undefined after three passes through the list, or after 100 networks. */
  next(): T | undefined {
    if (this.list[this.index] === this.first) this.index++;
    if (this.index >= this.list.length) {
      this.index = 0;
      this.first = null;
      this.passes++;
    }
    return this.passes < MAX_PASSES && this.calls++ < MAX_CALLS ? this.list[this.index++] : undefined;
  }
}
