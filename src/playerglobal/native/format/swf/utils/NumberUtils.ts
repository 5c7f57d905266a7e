import { define } from '../../../../../kernel/asc';

/** Rounds to hundredths or ten-thousandths. Halves are rounded up, even for negative numbers. */
export class NumberUtils {
  static roundPixels20(value: number): number {
    return Math.round(100 * value) / 100;
  }
  static roundPixels400(value: number): number {
    return Math.round(10000 * value) / 10000;
  }
  static {
    define(this, 'flash.__native.format.swf.utils::NumberUtils', { plain: true });
  }
}
