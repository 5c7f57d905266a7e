import { clock, define, type int } from '../../../kernel/asc';

const HIGHEST = 32767;
const elapsed = (): int => (clock.date() - clock.startTime) | 0;

/** The sample generator of the C standard, with a seed. */
export class Random {
  declare static stamp: int;
  /** 0 seeds it with the time. */
  static seed(value: int = 0): void {
    Random.stamp = value | 0 || elapsed();
  }
  /** 0 to 32767. */
  static short(): int {
    // in doubles: whole numbers of 32 bits would give another sequence
    Random.stamp = (1103515245 * Random.stamp + 12345) | 0;
    return (Random.stamp >> 16) & HIGHEST;
  }
  /** 0 to 1, both included. */
  static random(): number {
    return Random.short() / HIGHEST;
  }
  /** Both bounds are included. */
  static range(min = 0, max = 1): int {
    return (min + (Random.short() % (1 + max - min))) | 0;
  }
  /** Below the limit. */
  static value(limit: int): int {
    return (Random.short() % limit) | 0;
  }
  static {
    define(this, 'flash.__native.utils::Random', { plain: true, statics: { stamp: elapsed } });
  }
}
