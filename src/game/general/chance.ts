import { clock, type int, type uint } from '../../kernel/asc';

/** A random number generator. The same seed always gives the same numbers. */
export class Chance {
  private readonly state = new Uint32Array(4);
  constructor(seed: uint) {
    this.seed(seed);
  }
  seed(seed: uint): void {
    this.state.set([0x9e3779b9, 0x243f6a88, seed, 1]);
    for (let i = 0; i < 12; i++) this.draw(); // otherwise the first numbers of similar seeds would be similar
  }
  /** Returns a number from 0 up to, but not including, 1. */
  random(): number {
    return this.draw() / 0x100000000;
  }
  /** Returns an integer from 0 up to, but not including, `end`. */
  below(end: int): int {
    return Math.floor(this.random() * end);
  }
  /** Returns the next 32 random bits. Uses the algorithm "sfc32". */
  private draw(): uint {
    const s = this.state as unknown as [uint, uint, uint, uint];
    const [a, b, c] = s;
    const drawn = (a + b + s[3]++) >>> 0;
    s[0] = b ^ (b >>> 9);
    s[1] = c + (c << 3);
    s[2] = ((c << 21) | (c >>> 11)) + drawn;
    return drawn;
  }
}

/**
 * Random numbers for everything that needn't be repeatable, such as effects. Battles use `battleChance` instead: with
 * the same seed, a battle always runs the same way.
 */
export const chance = new Chance(clock.date());
