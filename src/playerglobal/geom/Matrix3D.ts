import { define, type int, strict, toNumber, type uint } from '../../kernel/asc';
import { type Vector$any, Vector$Number, vectorOf } from '../vec/Vector';
import { Orientation3D } from './Orientation3D';
import { Vector3D } from './Vector3D';

const Vector$Vector3D = vectorOf<Vector3D>('flash.geom::Vector3D');
const { EULER_ANGLES, AXIS_ANGLE, QUATERNION } = Orientation3D;
const DEGREE = Math.PI / 180;
/** If the absolute value of the determinant isn't larger than this, the matrix counts as having no inverse. */
const SINGULAR = 1e-11;

type Column = [number, number, number, number];
type Entries = [...Column, ...Column, ...Column, ...Column];
const LINES: readonly int[] = [0, 1, 2, 3];

/** Temporary storage for results while the old entries are still needed. */
const results = new Float64Array(16);

function fromColumns(...columns: [x: Column, y: Column, z: Column, translation: Column]): Matrix3D {
  const result = new Matrix3D();
  for (let i = 0; i < 16; i++) result.rawData[i] = columns[i >> 2]![i & 3]!;
  return result;
}
const diagonal = (x: number, y: number, z: number): Matrix3D =>
  fromColumns([x, 0, 0, 0], [0, y, 0, 0], [0, 0, z, 0], [0, 0, 0, 1]);
const entry = (m: Vector$Number, row: number, column: number): number => m[4 * column + row]!;
/** Converts the index of an entry to its index in the transposed matrix. */
const transposed = (index: int): int => 4 * (index & 3) + (index >> 2);
/** Returns true if this is a valid index of a row or column. */
const isLine = (index: int): boolean => index >= 0 && index < 4;
const toStyle = (style: unknown): string => (typeof style === 'string' ? style : EULER_ANGLES);
const components = (v: Vector3D): Column => [v.x, v.y, v.z, v.w];

/** Returns a rotation around an axis that passes through `pivotPoint`. The axis can have any length but 0. */
function rotation(degrees: number, axis: Vector3D, pivotPoint: Vector3D | null): Matrix3D {
  const angle = toNumber(degrees) * DEGREE;
  const c = Math.cos(angle);
  const s = Math.sin(angle);
  const t = 1 - c;
  const unit = strict(axis, Vector3D)!.clone();
  unit.normalize();
  const { x, y, z } = unit;
  const [xx, yy, zz] = [x * x, y * y, z * z];
  const p = strict(pivotPoint, Vector3D) ?? new Vector3D();
  return fromColumns(
    [xx + (yy + zz) * c, x * y * t + z * s, x * z * t - y * s, 0],
    [x * y * t - z * s, yy + (xx + zz) * c, y * z * t + x * s, 0],
    [x * z * t + y * s, y * z * t - x * s, zz + (xx + yy) * c, 0],
    [
      (p.x * (yy + zz) - x * (p.y * y + p.z * z)) * t + (p.y * z - p.z * y) * s,
      (p.y * (xx + zz) - y * (p.x * x + p.z * z)) * t + (p.z * x - p.x * z) * s,
      (p.z * (xx + yy) - z * (p.x * x + p.y * y)) * t + (p.x * y - p.y * x) * s,
      1,
    ],
  );
}

/** Returns the rotation of a matrix that doesn't scale, in the given `Orientation3D`. */
function rotationOf(m: Entries, style: string): Vector3D {
  if (style === EULER_ANGLES) return anglesOf(m);
  const turn = style === QUATERNION || style === AXIS_ANGLE ? quaternionOf(m) : new Vector3D();
  if (style !== AXIS_ANGLE) return turn;
  if (turn.w < 0) turn.negate();
  turn.w = 2 * Math.atan2(turn.normalize(), Math.abs(turn.w));
  return turn;
}
function anglesOf([m0, m1, m2, , m4, m5, m6, , m8, m9, m10]: Entries): Vector3D {
  const isUpright = Math.abs(m2) === 1; // gimbal lock: rotations around x and z have the same effect, so only x is used
  const x = isUpright ? Math.atan2(-m2 * m4, m5) : Math.atan2(m6, m10);
  const y = Math.atan2(-m2, Math.hypot(m0, m1));
  const [sin, cos] = [Math.sin(x), Math.cos(x)];
  return new Vector3D(x, y, Math.atan2(sin * m8 - cos * m4, cos * m5 - sin * m9));
}
/**
 * Converts a rotation matrix to a quaternion. Its largest component is computed first, because the others are divided
 * by it.
 */
function quaternionOf([m0, m1, m2, , m4, m5, m6, , m8, m9, m10]: Entries): Vector3D {
  const trace = m0 + m5 + m10;
  if (trace > 0) {
    const w = Math.sqrt(1 + trace) / 2;
    return new Vector3D((m6 - m9) / (4 * w), (m8 - m2) / (4 * w), (m1 - m4) / (4 * w), w);
  }
  if (m0 > m5 && m0 > m10) {
    const x = Math.sqrt(1 + m0 - m5 - m10) / 2;
    return new Vector3D(x, (m1 + m4) / (4 * x), (m8 + m2) / (4 * x), (m6 - m9) / (4 * x));
  }
  if (m5 > m10) {
    const y = Math.sqrt(1 + m5 - m0 - m10) / 2;
    return new Vector3D((m1 + m4) / (4 * y), y, (m6 + m9) / (4 * y), (m8 - m2) / (4 * y));
  }
  const z = Math.sqrt(1 + m10 - m0 - m5) / 2;
  return new Vector3D((m8 + m2) / (4 * z), (m6 + m9) / (4 * z), z, (m1 - m4) / (4 * z));
}

/** Returns the x, y and z axes after applying a rotation. */
function axesOf(turn: Vector3D, style: string): [x: Vector3D, y: Vector3D, z: Vector3D] {
  if (style === EULER_ANGLES) {
    const [cx, cy, cz] = [Math.cos(turn.x), Math.cos(turn.y), Math.cos(turn.z)];
    const [sx, sy, sz] = [Math.sin(turn.x), Math.sin(turn.y), Math.sin(turn.z)];
    return [
      new Vector3D(cy * cz, cy * sz, -sy),
      new Vector3D(sx * sy * cz - cx * sz, sx * sy * sz + cx * cz, sx * cy),
      new Vector3D(cx * sy * cz + sx * sz, cx * sy * sz - sx * cz, cx * cy),
    ];
  }
  const q = turn.clone();
  if (style === AXIS_ANGLE) {
    q.scaleBy(Math.sin(turn.w / 2));
    q.w = Math.cos(turn.w / 2);
  }
  const { x, y, z, w } = q;
  return [
    new Vector3D(1 - 2 * (y * y + z * z), 2 * (x * y + w * z), 2 * (x * z - w * y)),
    new Vector3D(2 * (x * y - w * z), 1 - 2 * (x * x + z * z), 2 * (y * z + w * x)),
    new Vector3D(2 * (x * z + w * y), 2 * (y * z - w * x), 1 - 2 * (x * x + y * y)),
  ];
}

/** A 4 × 4 matrix. `rawData` has the entries column by column, with the translation at the indexes 12 to 14. */
export class Matrix3D {
  rawData: Vector$Number;
  /** Creates the identity unless `v` has 16 entries. */
  constructor(v: Vector$Number | null = null) {
    const given = strict(v, Vector$Number);
    if (given?.length === 16) this.rawData = given.slice();
    else this.rawData = Vector$Number.create(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1);
  }

  static create2D(x: number, y: number, scale = 1, rotation = 0): Matrix3D {
    const angle = toNumber(rotation) * DEGREE;
    const cos = Math.cos(angle) * toNumber(scale);
    const sin = Math.sin(angle) * toNumber(scale);
    return fromColumns([cos, -sin, 0, 0], [sin, cos, 0, 0], [0, 0, 1, 0], [toNumber(x), toNumber(y), 0, 1]);
  }
  static createABCD(a: number, b: number, c: number, d: number, tx: number, ty: number): Matrix3D {
    return fromColumns(
      [toNumber(a), toNumber(b), 0, 0],
      [toNumber(c), toNumber(d), 0, 0],
      [0, 0, 1, 0],
      [toNumber(tx), toNumber(ty), 0, 1],
    );
  }
  static createOrtho(x0: number, x1: number, y0: number, y1: number, z0: number, z1: number): Matrix3D {
    const kx = 1 / (toNumber(x1) - toNumber(x0));
    const ky = 1 / (toNumber(y1) - toNumber(y0));
    const kz = 1 / (toNumber(z1) - toNumber(z0));
    const middle = new Vector3D(x0, y0, z0).add(new Vector3D(x1, y1, z1));
    return fromColumns(
      [2 * kx, 0, 0, 0],
      [0, 2 * ky, 0, 0],
      [0, 0, -2 * kz, 0],
      [-middle.x * kx, -middle.y * ky, -middle.z * kz, 1],
    );
  }
  static interpolate(thisMat: Matrix3D, toMat: Matrix3D, percent: number): Matrix3D {
    const result = strict(thisMat, Matrix3D)!.clone();
    result.interpolateTo(toMat, percent);
    return result;
  }
  /** Returns a rotation around the axis (x, y, z), which must have length 1. */
  static getAxisRotation(x: number, y: number, z: number, degrees: number, _target: Matrix3D | null = null): Matrix3D {
    const angle = -degrees * DEGREE;
    const c = Math.cos(angle);
    const s = Math.sin(angle);
    const t = 1 - c;
    return fromColumns(
      [c + x * x * t, x * y * t - z * s, x * z * t + y * s, 0],
      [x * y * t + z * s, c + y * y * t, y * z * t - x * s, 0],
      [x * z * t - y * s, y * z * t + x * s, c + z * z * t, 0],
      [0, 0, 0, 1],
    );
  }

  get determinant(): number {
    let sum = 0;
    for (let column = 0; column < 4; column++) sum += entry(this.rawData, 0, column) * this.__cofactor(0, column);
    return sum;
  }
  get position(): Vector3D {
    const m = this.__entries();
    return new Vector3D(m[12], m[13], m[14]);
  }
  set position(value: Vector3D) {
    const { x, y, z } = strict(value, Vector3D)!;
    this.rawData[12] = x;
    this.rawData[13] = y;
    this.rawData[14] = z;
  }

  /** Combines two matrices: the result applies this one first, then `lhs`. */
  append(lhs: Matrix3D): void {
    this.__setProduct(strict(lhs, Matrix3D)!, this);
  }
  appendRotation(degrees: number, axis: Vector3D, pivotPoint: Vector3D | null = null): void {
    this.append(rotation(degrees, axis, pivotPoint));
  }
  appendScale(xScale: number, yScale: number, zScale: number): void {
    this.append(diagonal(xScale, yScale, zScale));
  }
  /**
   * Adds a translation that is applied after this matrix. Only changes `position`, even if the last row isn't (0, 0, 0,
   * 1).
   */
  appendTranslation(x: number, y: number, z: number): void {
    this.position = this.position.add(new Vector3D(x, y, z));
  }
  /** Combines two matrices: the result applies `rhs` first, then this one. */
  prepend(rhs: Matrix3D): void {
    this.__setProduct(this, strict(rhs, Matrix3D)!);
  }
  prependRotation(degrees: number, axis: Vector3D, pivotPoint: Vector3D | null = null): void {
    this.prepend(rotation(degrees, axis, pivotPoint));
  }
  prependScale(xScale: number, yScale: number, zScale: number): void {
    this.prepend(diagonal(xScale, yScale, zScale));
  }
  prependTranslation(x: number, y: number, z: number): void {
    const translation = new Matrix3D();
    translation.position = new Vector3D(x, y, z);
    this.prepend(translation);
  }

  clone(): Matrix3D {
    return new Matrix3D(this.rawData);
  }
  copyFrom(sourceMatrix3D: Matrix3D): void {
    this.rawData = strict(sourceMatrix3D, Matrix3D)!.rawData.slice();
  }
  copyToMatrix3D(dest: Matrix3D): void {
    strict(dest, Matrix3D)!.copyFrom(this);
  }
  copyColumnFrom(column: int, vector3D: Vector3D): void {
    const values = components(strict(vector3D, Vector3D)!);
    const index = toNumber(column) | 0;
    if (isLine(index)) for (const row of LINES) this.rawData[4 * index + row] = values[row]!;
  }
  copyColumnTo(column: int, vector3D: Vector3D): void {
    const v = strict(vector3D, Vector3D)!;
    const index = toNumber(column) | 0;
    if (isLine(index)) [v.x, v.y, v.z, v.w] = LINES.map((row) => entry(this.rawData, row, index)) as Column;
  }
  copyRowFrom(row: uint, vector3D: Vector3D): void {
    const values = components(strict(vector3D, Vector3D)!);
    const index = toNumber(row) | 0;
    if (isLine(index)) for (const column of LINES) this.rawData[4 * column + index] = values[column]!;
  }
  copyRowTo(row: int, vector3D: Vector3D): void {
    const v = strict(vector3D, Vector3D)!;
    const index = toNumber(row) | 0;
    if (isLine(index)) [v.x, v.y, v.z, v.w] = LINES.map((column) => entry(this.rawData, index, column)) as Column;
  }
  copyRawDataFrom(vector: Vector$Number, index: uint = 0, transpose = false): void {
    const source = strict(vector, Vector$Number) as Vector$Number;
    const start = toNumber(index) >>> 0;
    const count = Math.min(source.length - start, 16);
    // copied first, because `source` may be the matrix's own vector
    for (let i = 0; i < count; i++) results[i] = source[start + i]!;
    for (let i = 0; i < count; i++) this.rawData[transpose ? transposed(i) : i] = results[i]!;
  }
  copyRawDataTo(vector: Vector$Number, index: uint = 0, transpose = false): void {
    const target = strict(vector, Vector$Number) as Vector$Number;
    const start = toNumber(index) >>> 0;
    for (let i = 0; i < 16; i++) target.__set(start + i, this.rawData[transpose ? transposed(i) : i]);
  }

  /** Returns three vectors: translation, rotation and scale. `recompose` creates a matrix from them. */
  decompose(orientationStyle: string = EULER_ANGLES): Vector$any<Vector3D | null> {
    const m = this.__entries();
    const scale = new Vector3D(
      Math.hypot(m[0], m[1], m[2]),
      Math.hypot(m[4], m[5], m[6]),
      Math.hypot(m[8], m[9], m[10]),
    );
    if (this.__cofactor(3, 3) < 0) scale.z = -scale.z;
    const divisors = components(scale);
    const unscaled = [...m] as Entries;
    for (let i = 0; i < 12; i++) unscaled[i]! /= divisors[i >> 2]!;
    return Vector$Vector3D.create(this.position, rotationOf(unscaled, toStyle(orientationStyle)), scale);
  }
  /** Returns false and changes nothing if one of the three vectors is missing or a scale is 0. */
  recompose(components: Vector$any<Vector3D | null>, orientationStyle: string = EULER_ANGLES): boolean {
    const [translation, turn, scale] = strict(components, Vector$Vector3D) as (Vector3D | null)[];
    if (!translation || !turn || !scale?.x || !scale.y || !scale.z) return false;
    const [x, y, z] = axesOf(turn, toStyle(orientationStyle));
    x.scaleBy(scale.x);
    y.scaleBy(scale.y);
    z.scaleBy(scale.z);
    const { x: tx, y: ty, z: tz } = translation;
    this.rawData = fromColumns([x.x, x.y, x.z, 0], [y.x, y.y, y.z, 0], [z.x, z.y, z.z, 0], [tx, ty, tz, 1]).rawData;
    return true;
  }

  identity(): void {
    this.rawData = new Matrix3D().rawData;
  }
  /** Moves each entry towards that of `toMat`. `percent`: 0 changes nothing, 1 results in `toMat`. */
  interpolateTo(toMat: Matrix3D, percent: number): void {
    const { rawData: target } = strict(toMat, Matrix3D)!;
    const share = toNumber(percent);
    this.__write(this.rawData.map((value, i) => value + (target[i]! - value) * share));
  }
  /** Returns false and changes nothing if the matrix is singular. */
  invert(): boolean {
    const { determinant } = this;
    if (!(Math.abs(determinant) > SINGULAR)) return false; // written this way, it also excludes NaN
    for (let i = 0; i < 16; i++) results[i] = this.__cofactor(i >> 2, i & 3) / determinant;
    this.__write(results);
    return true;
  }
  transpose(): void {
    for (let i = 0; i < 16; i++) results[i] = this.rawData[transposed(i)]!;
    this.__write(results);
  }
  /**
   * Sets the matrix to a rotation that looks from `pos` to `at`. For compatibility, `pos` is stored in the last row
   * (indexes 3, 7 and 11 of `rawData`), not as the translation.
   */
  pointAt(pos: Vector3D, at: Vector3D | null = null, up: Vector3D | null = null): void {
    const eye = strict(pos, Vector3D)!;
    const ahead = (strict(at, Vector3D) ?? new Vector3D(0, 0, -1)).subtract(eye);
    ahead.normalize();
    const upright = (strict(up, Vector3D) ?? new Vector3D(0, -1, 0)).clone();
    upright.normalize();
    const share = upright.dotProduct(ahead);
    upright.decrementBy(new Vector3D(ahead.x * share, ahead.y * share, ahead.z * share));
    if (!upright.normalize()) upright.copyFrom(ahead.x ? new Vector3D(-ahead.y, ahead.x) : Vector3D.X_AXIS);
    const right = upright.crossProduct(ahead);
    right.normalize();
    this.__write(
      fromColumns(
        [right.x, upright.x, ahead.x, eye.x],
        [right.y, upright.y, ahead.y, eye.y],
        [right.z, upright.z, ahead.z, eye.z],
        [0, 0, 0, 1],
      ).rawData,
    );
  }

  transformVector(v: Vector3D): Vector3D {
    const { x, y, z } = strict(v, Vector3D)!;
    const m = this.__entries();
    return new Vector3D(
      x * m[0] + y * m[4] + z * m[8] + m[12],
      x * m[1] + y * m[5] + z * m[9] + m[13],
      x * m[2] + y * m[6] + z * m[10] + m[14],
      x * m[3] + y * m[7] + z * m[11] + m[15],
    );
  }
  /**
   * Transforms a vector without the translation. For compatibility, the last row (indexes 3, 7 and 11 of `rawData`) is
   * added to the result. That row is usually 0, but `pointAt` stores a position there.
   */
  deltaTransformVector(v: Vector3D): Vector3D {
    const { x, y, z } = strict(v, Vector3D)!;
    const m = this.__entries();
    return new Vector3D(
      x * m[0] + y * m[4] + z * m[8] + m[3],
      x * m[1] + y * m[5] + z * m[9] + m[7],
      x * m[2] + y * m[6] + z * m[10] + m[11],
    );
  }
  /** Transforms points that are stored as three numbers each. Numbers after the last complete point are ignored. */
  transformVectors(vin: Vector$Number, vout: Vector$Number): void {
    const source = strict(vin, Vector$Number) as Vector$Number;
    const target = strict(vout, Vector$Number) as Vector$Number;
    const m = this.__entries();
    for (let i = 0; i + 3 <= source.length; i += 3) {
      const x = source.__get(i);
      const y = source.__get(i + 1);
      const z = source.__get(i + 2);
      target.__set(i, x * m[0] + y * m[4] + z * m[8] + m[12]);
      target.__set(i + 1, x * m[1] + y * m[5] + z * m[9] + m[13]);
      target.__set(i + 2, x * m[2] + y * m[6] + z * m[10] + m[14]);
    }
  }
  toString(): string {
    return '[object Matrix3D]';
  }

  __entries(): Entries {
    return this.rawData as unknown as Entries;
  }
  /** Replaces the entries. The vector object remains the same, because programs may hold a reference to it. */
  __write(entries: ArrayLike<number>): void {
    for (let i = 0; i < 16; i++) this.rawData[i] = entries[i]!;
  }
  __setProduct({ rawData: left }: Matrix3D, { rawData: right }: Matrix3D): void {
    for (let i = 0; i < 16; i++) {
      const row = i & 3;
      const column = i >> 2;
      results[i] =
        entry(left, row, 0) * entry(right, 0, column) +
        entry(left, row, 1) * entry(right, 1, column) +
        entry(left, row, 2) * entry(right, 2, column) +
        entry(left, row, 3) * entry(right, 3, column);
    }
    this.__write(results);
  }
  /**
   * Returns the cofactor of an entry: the determinant of the matrix without the entry's row and column, with its sign.
   */
  __cofactor(row: int, column: int): number {
    const m = this.rawData;
    const r1 = (row + 1) & 3;
    const r2 = (row + 2) & 3;
    const r3 = (row + 3) & 3;
    const c1 = (column + 1) & 3;
    const c2 = (column + 2) & 3;
    const c3 = (column + 3) & 3;
    const determinant =
      entry(m, r1, c1) * (entry(m, r2, c2) * entry(m, r3, c3) - entry(m, r2, c3) * entry(m, r3, c2)) -
      entry(m, r1, c2) * (entry(m, r2, c1) * entry(m, r3, c3) - entry(m, r2, c3) * entry(m, r3, c1)) +
      entry(m, r1, c3) * (entry(m, r2, c1) * entry(m, r3, c2) - entry(m, r2, c2) * entry(m, r3, c1));
    return (row + column) % 2 ? -determinant : determinant;
  }
  static {
    define(this, 'flash.geom::Matrix3D', { plain: true });
  }
}
