// The life of the rasters of vector drawings. Each raster has one owner. Other instances of the same film shape borrow
// it if it suits their scale. When its owner gives it up, a borrower becomes the new owner. If there is none, the raster
// is disposed of, or set aside for a while as a spare.

import type { int } from '../../../kernel/asc';
import type { Graphics } from '../../display/Graphics';
import type { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { current } from '../now';
import type { Drawing } from '../renderer/Drawing';
import type { Raster } from '../renderer/raster/Raster';
import { addTo, removeFrom } from '../utils/setsByKey';

/** The holders whose rasters can be borrowed, by the film shape that they show. */
const holders = new Map<Drawing, Set<RasterHolder>>();
/** Rasters that no object uses at present, with their film shape. They are kept for reuse. */
const spares = new Map<Raster, Drawing>();
/** The size in bytes up to which unused rasters are kept. */
const LARGEST_SPARE = 2 << 20;
/** Rasters that will soon be needed. They don't expire until `giveUpEarly` is called. */
const reserved = new Set<Raster>();

export const bytesOf = (bitmap: BitmapStore | null | undefined): number =>
  bitmap ? 4 * bitmap._width * bitmap._height : 0;

/** What an object needs of its raster. `view`: see `Raster.contains`. */
type Need = [world: Matrix, quality: number, isSliced: boolean, view: Rectangle | null];

/** Holds the raster of one `Graphics`. */
export class RasterHolder {
  raster: Raster | null = null;
  /** True if the raster belongs to another instance of the same film shape. */
  private isBorrowed = false;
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
  /** The raster, unless it is borrowed. */
  get owned(): Raster | null {
    return this.isBorrowed ? null : this.raster;
  }
  /** Returns true if the raster is up to date and suits the object. */
  fits(...need: Need): boolean {
    return !this.isStale && suits(this.raster, ...need);
  }
  /** Takes a raster that was made for this drawing. */
  take(raster: Raster): void {
    raster.isMask = this.isMask;
    this.hold(raster, false, !raster._simplified);
  }
  /** Looks for a suitable raster of the same film shape, to borrow it or to take a spare one. */
  share(...need: Need): Raster | null {
    if (!this.isShared) return null;
    const { __drawing: drawing } = this.graphics;
    const borrowed = findUsed(drawing, ...need);
    const raster = borrowed ?? findSpare(drawing, ...need);
    if (!raster) return null;
    if (!borrowed) {
      spares.delete(raster);
      reserved.delete(raster);
    }
    this.setAside();
    this.hold(raster, borrowed !== null, true);
    return raster;
  }
  private hold(raster: Raster, isBorrowed: boolean, mayBeBorrowed: boolean): void {
    this.raster = raster;
    this.isBorrowed = isBorrowed;
    this.isStale = false;
    if (mayBeBorrowed && this.isShared) addTo(holders, this.graphics.__drawing, this);
  }

  /** Gives up the raster. */
  release(): void {
    this.giveUp(false)?.dispose(false);
  }
  /** Gives up the raster, but keeps it for a while, because the same shape may soon be drawn again. */
  setAside(): void {
    this.giveUp(true)?.dispose(false);
  }
  /** Gives up the raster before a new one is made. Returns its bitmap for reuse, unless the raster is set aside. */
  recycle(): BitmapStore | null {
    const isShared = this.isShared;
    return this.giveUp(isShared)?.dispose(!isShared) ?? null;
  }
  /** Returns the raster if it must be disposed of. `mayKeep`: whether it may become a spare, even if not reserved. */
  private giveUp(mayKeep: boolean): Raster | null {
    const { raster, isBorrowed, isShared } = this;
    if (!raster) return null;
    const { __drawing: drawing } = this.graphics;
    this.raster = null;
    this.isBorrowed = false;
    this.isStale = false;
    if (isShared) removeFrom(holders, drawing, this);
    if (isBorrowed) return null;
    if (!isShared) return raster;
    for (const heir of holders.get(drawing) ?? [])
      if (heir.raster === raster) {
        heir.isBorrowed = false;
        return null;
      }
    const isKept = reserved.has(raster) || (mayKeep && bytesOf(raster.bitmap) <= LARGEST_SPARE);
    if (!isKept || drawing.hasBitmaps) return raster;
    spares.set(raster, drawing);
    return null;
  }
}

function suits(
  raster: Raster | null,
  world: Matrix,
  quality: number,
  isSliced: boolean,
  view: Rectangle | null,
): boolean {
  return raster?.isSliced === isSliced && raster.suits(world, quality) && raster.contains(view, world);
}
function findUsed(drawing: Drawing, ...need: Need): Raster | null {
  for (const { raster } of holders.get(drawing) ?? []) if (suits(raster, ...need)) return raster;
  return null;
}
function findSpare(drawing: Drawing, ...need: Need): Raster | null {
  for (const [raster, shape] of spares) if (shape === drawing && suits(raster, ...need)) return raster;
  return null;
}

/** Keeps a raster that was drawn in advance, until `giveUpEarly` is called. */
export function keepEarly(drawing: Drawing, raster: Raster): void {
  spares.set(raster, drawing);
  reserved.add(raster);
}
/**
 * Looks for an existing raster that an instance with this matrix can use, and keeps it until `giveUpEarly` is called.
 * Returns false if there is none.
 */
export function reserveEarly(drawing: Drawing, world: Matrix, quality: number, view: Rectangle): boolean {
  const raster = findUsed(drawing, world, quality, false, view) ?? findSpare(drawing, world, quality, false, view);
  if (raster) reserved.add(raster);
  return raster !== null;
}
export const giveUpEarly = (): void => reserved.clear();

/** Disposes the `spares` that weren't drawn for `idle` frames, except reserved ones. */
export function clearSpares(idle: int): void {
  for (const raster of spares.keys()) {
    if (reserved.has(raster) || current.frame - (raster.bitmap?._usedInFrame ?? 0) < idle) continue;
    raster.dispose(false);
    spares.delete(raster);
  }
}
