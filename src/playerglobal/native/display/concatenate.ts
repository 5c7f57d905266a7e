import { Matrix, type ReadonlyMatrix } from '../../geom/Matrix';

const IDENTITY = new Matrix();

/** Writes to `out` the matrix that applies `local` first, then `parent`. */
export function concatenate(
  local: ReadonlyMatrix | undefined,
  parent: ReadonlyMatrix | null | undefined,
  out: Matrix,
): Matrix {
  out.__copyFrom(local ?? IDENTITY);
  return parent ? out.__concat(parent) : out;
}
