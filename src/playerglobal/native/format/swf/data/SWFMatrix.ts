import { define, type int } from '../../../../../kernel/asc';
import { Matrix } from '../../../../geom/Matrix';
import type { SWFData } from '../SWFData';

/** A matrix read from a film. The translation is converted to pixels; the other values are as stored. */
export class SWFMatrix extends Matrix {
  constructor(data: SWFData | null = null) {
    super();
    if (data) this.parse(data);
  }
  parse(data: SWFData): void {
    data.bitsPending = 0;
    if (data.readUB(1)) {
      const bits = data.readUB(5);
      this.a = data.readFB(bits);
      this.d = data.readFB(bits);
    }
    if (data.readUB(1)) {
      const bits = data.readUB(5);
      this.b = data.readFB(bits);
      this.c = data.readFB(bits);
    }
    const bits = data.readUB(5);
    this.tx = data.readSB(bits) / 20;
    this.ty = data.readSB(bits) / 20;
  }
  publish(data: SWFData): void {
    publishMatrix(data, this);
  }
  /**
   * Divides scale and skew, but not the translation. Used for bitmap fills, whose stored matrices map pixels to twips.
   */
  divideByUnits(units: int): this {
    this.a /= units;
    this.b /= units;
    this.c /= units;
    this.d /= units;
    return this;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFMatrix', { plain: true });
  }
}

/**
 * Passed to `writeBitCount` along with the scale values, so that these are written with at least one bit even if both
 * are 0. Readers expect this. As a signed number, -1 needs exactly one bit.
 */
const ONE_BIT = -1;

/** Writes any matrix. Scale and skew are omitted if they have no effect. */
export function publishMatrix(data: SWFData, { a, b, c, d, tx, ty }: Matrix): void {
  const writePair = (x: number, y: number, alsoFits = 0) => {
    const bits = data.writeBitCount(5, [x, y, alsoFits]);
    data.writeSB(bits, x);
    data.writeSB(bits, y);
  };
  const hasScale = a !== 1 || d !== 1;
  const hasRotate = b !== 0 || c !== 0;
  data.bitsPending = 0;
  data.writeUB(1, hasScale ? 1 : 0);
  if (hasScale) writePair(a * 65536, d * 65536, ONE_BIT);
  data.writeUB(1, hasRotate ? 1 : 0);
  if (hasRotate) writePair(b * 65536, c * 65536);
  writePair(tx * 20, ty * 20);
}
