import { define } from '../../kernel/asc';

const DEGREES_IN_RADIAN = 180 / Math.PI;
const ANGLES = Array.from({ length: 361 }, (_, degree) => degree / DEGREES_IN_RADIAN);

/** Sine and cosine from tables for whole degrees. Fractions of a degree are dropped. */
export class Trig {
  /** Degrees in a radian. */
  static readonly RADCONVERT = DEGREES_IN_RADIAN;
  // indexed by degree, from 0 to 360
  static readonly sin = ANGLES.map(Math.sin);
  static readonly cos = ANGLES.map(Math.cos);

  static getSin(degrees: number): number {
    return Trig.sin[indexOf(degrees)]!;
  }
  static getCos(degrees: number): number {
    return Trig.cos[indexOf(degrees)]!;
  }
  static {
    define(this, 'com.brindlewick.general::Trig');
  }
}
function indexOf(degrees: number): number {
  const rest = degrees % 360;
  return Math.trunc(rest < 0 ? rest + 360 : rest) || 0;
}
