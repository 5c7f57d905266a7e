import { clock, define, type int } from '../../../kernel/asc';

const HIGHEST = 32767;
const elapsed = (): int => (clock.date() - clock.startTime) | 0;

/**
 * The simple pseudo-random number generator that the C standard gives as an example. The same seed always gives the
 * same numbers.
 */
export class Random {
  declare static stamp: int;
  /** Sets the seed. If it is 0, the current time is used. */
  static seed(value: int = 0): void {
    Random.stamp = value | 0 || elapsed();
  }
  /** Returns a random whole number from 0 to 32767. */
  static short(): int {
    // multiplied as doubles: 32-bit integers would give another sequence
    Random.stamp = (1103515245 * Random.stamp + 12345) | 0;
    return (Random.stamp >> 16) & HIGHEST;
  }
  /** Returns a random number from 0 to 1, both included. */
  static random(): number {
    return Random.short() / HIGHEST;
  }
  /** Returns a random whole number between the bounds, both included. */
  static range(min = 0, max = 1): int {
    return (min + (Random.short() % (1 + max - min))) | 0;
  }
  /** Returns a random whole number from 0 to `limit` - 1. */
  static value(limit: int): int {
    return (Random.short() % limit) | 0;
  }
  static {
    define(this, 'flash.__native.utils::Random', { plain: true, statics: { stamp: elapsed } });
  }
}
