// The life of the rasters of vector drawings. A film shape has a raster for each scale at which its instances are shown.
// When none of them uses it any more, it is kept for a while. All other drawings have a raster of their own.

import type { Graphics } from '../../display/Graphics';
import type { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import type { Drawing } from '../renderer/Drawing';
import type { Raster } from '../renderer/raster/Raster';
import { isIdle } from '../utils/isIdle';
import { addTo, removeFrom } from '../utils/setsByKey';

/** The rasters of film shapes. */
const shared = new Map<Drawing, Set<Raster>>();
/** Rasters that will soon be needed. They don't expire until `giveUpEarly` is called. */
const reserved = new Set<Raster>();

/** The size in bytes up to which unused rasters are kept. */
const LARGEST_UNUSED = 2 << 20;

/** What an object needs of its raster. `view`: see `Raster.contains`. */
type Need = [world: Matrix, quality: number, isSliced: boolean, view: Rectangle | null];

/** Holds the raster of one `Graphics`. */
export class RasterHolder {
  raster: Raster | null = null;
  /** True if the raster is out of date. It is only kept so that its bitmap can be reused. */
  isStale = false;
  /** True if the drawing was last rasterised as a mask. */
  isMask = false;
  /**
   * True once an object has moved beyond the part that its raster contains. From then on, rasters contain the whole
   * drawing.
   */
  needsWhole = false;
  constructor(private readonly graphics: Graphics) {}

  /** False for drawings without a film shape, and for masks, because these are drawn differently. */
  private get isShared(): boolean {
    return this.graphics.__drawing.isShared && !this.isMask;
  }
  /** Returns true if the raster is up to date and suits the object. */
  fits(...need: Need): boolean {
    return !this.isStale && this.raster !== null && suits(this.raster, ...need);
  }
  /** Takes a raster that was made for this drawing. */
  take(raster: Raster): void {
    raster.isMask = this.isMask;
    if (this.isShared && !raster._simplified) addTo(shared, this.graphics.__drawing, raster);
    this.hold(raster);
  }
  /** Takes a suitable raster of the same film shape. Returns null if there is none. */
  share(...need: Need): Raster | null {
    const raster = this.isShared ? findShared(this.graphics.__drawing, ...need) : null;
    if (!raster) return null;
    this.setAside();
    this.hold(raster);
    reserved.delete(raster);
    return raster;
  }
  private hold(raster: Raster): void {
    this.raster = raster;
    this.isStale = false;
    raster.users++;
  }

  /** Gives up the raster. It is disposed of if no other object uses it. */
  release(): void {
    this.giveUp(false)?.dispose(false);
  }
  /** Gives up the raster. That of a film shape is kept for a while, because the same shape may soon be drawn again. */
  setAside(): void {
    this.giveUp(true)?.dispose(false);
  }
  /** Like `setAside`, but returns the bitmap for reuse instead of disposing of it. */
  recycle(): BitmapStore | null {
    return this.giveUp(true)?.dispose(true) ?? null;
  }
  /** Returns the raster if it must be disposed of. `mayKeep`: whether an unused one may be kept, even if not reserved. */
  private giveUp(mayKeep: boolean): Raster | null {
    const { raster } = this;
    const { __drawing: drawing } = this.graphics;
    this.raster = null;
    this.isStale = false;
    if (!raster || --raster.users) return null;
    const isSmall = bytesOf(raster.bitmap) <= LARGEST_UNUSED;
    if (shared.get(drawing)?.has(raster) && (reserved.has(raster) || (mayKeep && isSmall))) return null;
    removeFrom(shared, drawing, raster);
    return raster;
  }
}

const bytesOf = (bitmap: BitmapStore | null): number => (bitmap ? 4 * bitmap._width * bitmap._height : 0);
const suits = (raster: Raster, ...[world, quality, isSliced, view]: Need): boolean =>
  raster.isSliced === isSliced && raster.suits(world, quality) && raster.contains(view, world);
function findShared(drawing: Drawing, ...need: Need): Raster | null {
  for (const raster of shared.get(drawing) ?? []) if (suits(raster, ...need)) return raster;
  return null;
}

/** Keeps a raster that was drawn in advance, until `giveUpEarly` is called. */
export function keepEarly(drawing: Drawing, raster: Raster): void {
  addTo(shared, drawing, raster);
  reserved.add(raster);
}
/**
 * Looks for an existing raster that an instance with this matrix can use, and keeps it until `giveUpEarly` is called.
 * Returns false if there is none.
 */
export function reserveEarly(drawing: Drawing, world: Matrix, quality: number, view: Rectangle): boolean {
  const raster = findShared(drawing, world, quality, false, view);
  if (raster) reserved.add(raster);
  return raster !== null;
}
export const giveUpEarly = (): void => reserved.clear();

/** Disposes the rasters of film shapes that haven't been used for a while. */
export function clearShared(): void {
  for (const [drawing, rasters] of shared)
    for (const raster of rasters) {
      if (raster.users || reserved.has(raster) || !isIdle(raster.bitmap?._usedInFrame ?? 0)) continue;
      removeFrom(shared, drawing, raster);
      raster.dispose(false);
    }
}
