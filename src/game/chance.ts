import type { int, uint } from '../kernel/asc';

/** Draws numbers by chance. The same seed gives the same numbers. */
export class Chance {
  private readonly state = new Uint32Array(4);
  constructor(seed: uint) {
    this.seed(seed);
  }
  seed(seed: uint): void {
    this.state.set([0x9e3779b9, 0x243f6a88, seed, 1]);
    for (let i = 0; i < 12; i++) this.draw(); // seeds that lie side by side have little in common after that
  }
  /** From 0 up to, but without, 1. */
  random(): number {
    return this.draw() / 0x100000000;
  }
  /** A whole number from 0 up to, but without, `end`. */
  below(end: int): int {
    return Math.floor(this.random() * end);
  }
  /** The generator "sfc32". */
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
 * The game's one source of chance. What must come out the same when it is played again, as a battle, draws from a `Chance` of
 * its own, seeded from here: so nothing that is merely seen moves on its numbers.
 */
export const chance = new Chance(Date.now());
