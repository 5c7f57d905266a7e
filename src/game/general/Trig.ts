import { define } from '../../kernel/asc';

/** Sine and cosine from tables for whole degrees. Fractions of a degree are dropped. */
export class Trig {
  /** Degrees in a radian. */
  static readonly RADCONVERT = 180 / Math.PI;
  // indexed by degree, from 0 to 360
  static sin: number[] | null = null;
  static cos: number[] | null = null;
  static hasSetup = false;

  static setup(): void {
    if (Trig.hasSetup) return;
    const degrees = Array.from({ length: 361 }, (_, degree) => degree / Trig.RADCONVERT);
    Trig.sin = degrees.map(Math.sin);
    Trig.cos = degrees.map(Math.cos);
    Trig.hasSetup = true;
  }
  static getSin(degrees: number): number {
    return (Trig.sin as number[])[indexOf(degrees)] as number;
  }
  static getCos(degrees: number): number {
    return (Trig.cos as number[])[indexOf(degrees)] as number;
  }
  static {
    define(this, 'com.brindlewick.general::Trig');
  }
}
function indexOf(degrees: number): number {
  const rest = degrees % 360;
  return Math.trunc(rest < 0 ? rest + 360 : rest) || 0;
}
