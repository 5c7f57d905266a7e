/**
 * Writes VP6 frames for tests. Every block of 8 x 8 pixels of a plane has one value, so a decoder must return exactly
 * these values. Such a frame only needs DC coefficients. All decisions of the first partition are 0, and the arithmetic
 * coder writes a run of zero decisions as zero bytes, whatever their probabilities.
 */

/**
 * The planes of a picture. Each has one value per block, which all pixels of the block share. `y` is luma or alpha and
 * has width/8 x height/8 blocks, `u` and `v` are chroma and have width/16 x height/16.
 */
export interface Planes {
  y: number[];
  u: number[];
  v: number[];
}

/** The boolean coder of VP6 and VP8. */
class Coder {
  readonly bytes: number[] = [];
  private low = 0;
  private range = 255;
  private count = -24;
  bit(value: number, probability = 128): void {
    const split = 1 + (((this.range - 1) * probability) >> 8);
    if (value) {
      this.low += split;
      this.range -= split;
    } else this.range = split;
    while (this.range < 128) {
      this.range *= 2;
      if (this.low >= 2 ** 31) this.carry();
      this.low = (this.low * 2) % 2 ** 32;
      if (++this.count === 0) {
        this.bytes.push(Math.floor(this.low / 2 ** 24));
        this.low %= 2 ** 24;
        this.count = -8;
      }
    }
  }
  bits(values: string): void {
    for (const value of values) this.bit(Number(value));
  }
  end(): number[] {
    this.bits('0'.repeat(32));
    return this.bytes;
  }
  private carry(): void {
    let i = this.bytes.length - 1;
    while (this.bytes[i] === 255) this.bytes[i--] = 0;
    this.bytes[i]!++;
  }
}

type Row = [number, number, number, number];
/** Probabilities of the first four decisions on a DC coefficient, by the number of adjacent blocks that have one. */
const DC: Row[] = [
  [194, 210, 187, 163],
  [118, 156, 151, 143],
  [55, 81, 120, 119],
];
/**
 * Classes of coefficients above 4: the smallest value of a class, the decisions that select it, and the probabilities
 * of the remaining bits.
 */
const CLASSES: [from: number, path: string, extra: number[]][] = [
  [67, '111', [254, 254, 243, 230, 196, 177, 153, 140, 133, 130, 129]],
  [35, '110', [180, 157, 141, 134, 130]],
  [19, '101', [176, 155, 140, 135]],
  [11, '100', [173, 148, 140]],
  [7, '01', [165, 145]],
  [5, '00', [159]],
];

function writeCoefficient(c: Coder, value: number, neighbours: number): void {
  const p = DC[neighbours]!;
  const size = Math.abs(value);
  c.bit(Number(size > 0), p[0]);
  if (size) {
    c.bit(Number(size > 1), p[1]);
    if (size > 1) {
      c.bit(Number(size > 4), p[2]);
      if (size <= 4) {
        c.bit(Number(size > 2), p[3]);
        if (size > 2) c.bit(size - 3);
      } else {
        const [from, path, extra] = CLASSES.find(([from]) => from <= size)!;
        c.bits(path);
        extra.forEach((probability, i) => {
          c.bit(((size - from) >> (extra.length - 1 - i)) & 1, probability);
        });
      }
    }
    c.bit(Number(value < 0));
  }
  c.bits('00'); // no more coefficients in this block
}

const QUANTIZER = 57; // with this value, a coefficient that is higher by 1 makes the block brighter by 1

/** Returns a key frame with the planes `now` or, if `before` is given, a frame that changes `before` into `now`. */
export function vp6Frame(width: number, height: number, now: Planes, before?: Planes): Uint8Array {
  const columns = width / 16;
  const rows = height / 16;
  const c = new Coder();
  const plane = (key: keyof Planes, stride: number) => {
    const wanted = now[key].map((value, i) => value - (before ? before[key][i]! : 128));
    const coded: number[] = [];
    return (x: number, y: number): void => {
      const i = y * stride + x;
      const near = [x ? i - 1 : -1, y ? i - stride : -1].filter((n) => n >= 0);
      const first = before || key === 'y' ? 0 : 128;
      const sum = near.reduce((s, n) => s + wanted[n]!, 0);
      const value = wanted[i]! - (near.length ? Math.trunc(sum / near.length) : first);
      coded[i] = value;
      writeCoefficient(c, value, near.filter((n) => coded[n]).length);
    };
  };
  const [y, u, v] = [plane('y', columns * 2), plane('u', columns), plane('v', columns)];
  for (let row = 0; row < rows; row++)
    for (let column = 0; column < columns; column++) {
      for (const part of [0, 1, 2, 3]) y(2 * column + (part & 1), 2 * row + (part >> 1));
      u(column, row);
      v(column, row);
    }
  const decisions = new Array<number>(64 + rows * columns * 4).fill(0);
  const head = before ? [0x80 | (QUANTIZER << 1), 0, 0] : [QUANTIZER << 1, 6 << 3, 0, 0, rows, columns, rows, columns];
  const offset = head.length + decisions.length;
  head.splice(before ? 1 : 2, 2, offset >> 8, offset & 255);
  return Uint8Array.from([...head, ...decisions, ...c.end()]);
}

/** Returns a frame with alpha: the offset of the alpha frame, the colour frame, the alpha frame. */
export function withAlpha(colour: Uint8Array, alpha: Uint8Array): Uint8Array {
  const size = colour.length;
  return Uint8Array.from([size >> 16, (size >> 8) & 255, size & 255, ...colour, ...alpha]);
}
