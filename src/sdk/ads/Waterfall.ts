interface Weighed {
  /** Not the share in per cent: those of equals may differ in their last digits. */
  readonly prob: number;
}
const PASSES = 3;
const CALLS = 100;

/** Who comes next when a network shows nothing: the others by falling weight, then everybody twice more. */
export class Waterfall<T extends Weighed> {
  /** How many were asked after the first one. */
  calls = 0;
  private readonly list: T[];
  private next = 0;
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
  /** Nothing: enough was tried. */
  take(): T | undefined {
    if (this.list[this.next] === this.first) this.next++;
    if (this.next >= this.list.length) {
      this.next = 0;
      this.first = null;
      this.passes++;
    }
    return this.passes < PASSES && this.calls++ < CALLS ? this.list[this.next++] : undefined;
  }
}
