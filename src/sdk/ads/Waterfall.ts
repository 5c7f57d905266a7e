import type { NetworkChoice } from './placements';

const MAX_PASSES = 3;
const MAX_CALLS = 100;

/**
 * Lists the networks to try after the first one has shown nothing: the others by falling weight, then all networks
 * twice more, including the first.
 */
export class Waterfall {
  /** The number of networks tried after the first one. */
  calls = 0;
  private readonly list: readonly NetworkChoice[];
  private index = 0;
  private passes = 0;
  private first: NetworkChoice | null;

  constructor(choices: readonly NetworkChoice[], picked: NetworkChoice) {
    this.first = picked;
    const others = choices.filter((choice) => choice !== picked);
    this.list = [picked, ...others].sort((a, b) => b.prob - a.prob);
  }
  /**
   * Returns the next network to try. Returns undefined if there is only one, after three passes through the list, or
   * after 100 networks.
   */
  next(): NetworkChoice | undefined {
    if (this.list.length === 1) return undefined;
    if (this.list[this.index] === this.first) this.index++;
    if (this.index >= this.list.length) {
      this.index = 0;
      this.first = null;
      this.passes++;
    }
    return this.passes < MAX_PASSES && this.calls++ < MAX_CALLS ? this.list[this.index++] : undefined;
  }
}
