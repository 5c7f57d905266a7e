import { define, type int } from '../../../kernel/asc';

/** For each constant, the angle in degrees and the values a, b, c and d of the matrix. */
const TURNS = new Map<string | null, [degrees: int, ...matrix: [a: int, b: int, c: int, d: int]]>([
  ['rotate90', [90, 0, 1, -1, 0]],
  ['rotate180', [180, -1, 0, 0, -1]],
  ['rotate270', [270, 0, -1, 1, 0]],
]);

export class TextRotation {
  static readonly ROTATE_0 = 'rotate0';
  static readonly ROTATE_90 = 'rotate90';
  static readonly ROTATE_180 = 'rotate180';
  static readonly ROTATE_270 = 'rotate270';
  static readonly AUTO = 'auto';
  static __convertToNumber(value: string | null): int {
    return TURNS.get(value)?.[0] ?? 0;
  }
  static __getMatrix(value: string | null): [a: int, b: int, c: int, d: int] {
    const [, ...matrix] = TURNS.get(value) ?? [0, 1, 0, 0, 1];
    return matrix;
  }
  static {
    define(this, 'flash.text.engine::TextRotation', { final: true });
  }
}
