import { define, type int } from '../../../../kernel/asc';
import { Matrix, type ReadonlyMatrix } from '../../../geom/Matrix';
import { Rectangle } from '../../../geom/Rectangle';
import type { BitmapStore } from '../../bitmap/BitmapStore';
import type { WebGLContext2D } from '../WebGLContext2D';
import { BitmapPart } from './BitmapPart';
import type { Sliceable } from './RasterPart';

const IDENTITY = new Matrix();
/** Returns the object whose `scale9Grid` applies to the drawing of `object`: the object itself or its parent. */
function gridOwner(object: Sliceable): Sliceable | null {
  const owner = object._scale9Grid ? object : (object.__parentInternal ?? object.__renderParentInternal);
  return owner?._scale9Grid ? owner : null;
}
/** Returns the matrix that was set on an object with a `scale9Grid`. */
const ownMatrix = ({ __transform }: Sliceable): ReadonlyMatrix => __transform?._matrix ?? IDENTITY;
/** Returns the matrix that stretches the object in nine slices, or null if it isn't drawn in slices. */
export function getStretch(object: Sliceable): ReadonlyMatrix | null {
  const grid = gridOwner(object);
  const matrix = grid && ownMatrix(grid);
  return matrix?.__hasSkew() ? null : matrix;
}

/** The edges of the three slices along one axis, in pixels. */
interface Axis {
  /** Where the slices begin and end in the bitmap, in ascending order: its start, the two cuts and its end. */
  readonly from: [number, number, number, number];
  /** Where the four positions of `from` are drawn, before the object's scale is applied. Only the two cuts differ. */
  readonly to: [number, number, number, number];
  /** The object's scale along this axis. */
  scale: number;
}
const columns: Axis = { from: [0, 0, 0, 0], to: [0, 0, 0, 0], scale: 1 };
const rows: Axis = { from: [0, 0, 0, 0], to: [0, 0, 0, 0], scale: 1 };
const cell = new Rectangle();

/**
 * Computes the edges of the slices. The size of the outer slices is divided by `scale`, so that they have their
 * original size after scaling. If there isn't enough room for both, they shrink.
 */
function cut(axis: Axis, size: number, start: number, middle: number, scale: number): void {
  const { from, to } = axis;
  axis.scale = Math.abs(scale);
  from[1] = Math.max(0, Math.min(size, start));
  from[2] = Math.max(from[1], Math.min(size, start + middle));
  from[3] = size;
  const end = size - from[2];
  const k = Math.min(1 / axis.scale, size / (from[1] + end || 1));
  to[1] = from[1] * k;
  to[2] = size - end * k;
  to[3] = size;
}
/**
 * The distance in pixels from the edge of a slice to the centre of its second pixel. The first pixel may contain
 * colours of the next slice, because fills overlap a little (see `PixelGluing`).
 */
const CLEAN_PIXEL = 1.5;
/**
 * Returns how many pixels at the edges of a slice are left out if it is smoothed. The more the slice is stretched, the
 * further the colours of the next slice would otherwise spread into it.
 */
function margin({ from, to, scale }: Axis, slice: int): number {
  const size = from[slice + 1]! - from[slice]!;
  const stretched = scale * (to[slice + 1]! - to[slice]!);
  return Math.min(CLEAN_PIXEL, size / 2) * Math.max(0, 1 - size / stretched);
}

/** A bitmap in nine slices: corners keep their size, edges stretch in one direction, the centre in both. */
export class SlicedBitmapPart extends BitmapPart {
  override draw(object: Sliceable, ctx: WebGLContext2D, world: Matrix, smoothing: boolean): void {
    const bitmap = this.bitmap;
    const owner = gridOwner(object);
    const grid = owner?._scale9Grid;
    if (!bitmap || !grid) return;
    const { a, d } = ownMatrix(owner);
    const q = this.raster._qualityScale;
    cut(columns, bitmap._width, grid.x * q + this.drawMatrix.tx, grid.width * q, a);
    cut(rows, bitmap._height, grid.y * q + this.drawMatrix.ty, grid.height * q, d);
    const smooth = this.isSmooth(world, smoothing);
    for (let row = 0; row < 3; row++)
      for (let column = 0; column < 3; column++) this.drawCell(bitmap, row, column, ctx, world, smooth);
  }
  private drawCell(
    bitmap: BitmapStore,
    row: int,
    column: int,
    ctx: WebGLContext2D,
    world: Matrix,
    smoothing: boolean,
  ): void {
    const [left, right] = [columns.from[column]!, columns.from[column + 1]!];
    const [top, bottom] = [rows.from[row]!, rows.from[row + 1]!];
    const [x, y] = [columns.to[column]!, rows.to[row]!];
    const width = columns.to[column + 1]! - x;
    const height = rows.to[row + 1]! - y;
    if (right <= left || bottom <= top || width <= 0 || height <= 0) return;
    const dx = smoothing ? margin(columns, column) : 0;
    const dy = smoothing ? margin(rows, row) : 0;
    cell.__setTo(left + dx, top + dy, right - left - 2 * dx, bottom - top - 2 * dy);
    const matrix = ctx.getTransform().__setTo(width / cell.width, 0, 0, height / cell.height, x, y);
    matrix.__concat(this.toObject).__concat(world);
    ctx.drawImage(bitmap, smoothing, cell);
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObjectPartFill9Grid', { plain: true });
  }
}
