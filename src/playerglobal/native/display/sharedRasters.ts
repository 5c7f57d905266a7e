// Lets instances of the same film shape share the rasters of vector drawings. Each raster has one owner. Other
// instances that fit its scale borrow it.

import type { int } from '../../../kernel/asc';
import type { Graphics } from '../../display/Graphics';
import type { Matrix } from '../../geom/Matrix';
import type { BitmapStore } from '../bitmap/BitmapStore';
import type { ShapeTag } from '../format/swf/tags/ITag';
import { current } from '../now';
import type { Raster } from '../renderer/raster/Raster';

/** Drawings of film shapes that have a raster, by their shape. Drawings without a film shape (null) share nothing. */
const drawings = new Map<ShapeTag | null, Set<Graphics>>();
/** Rasters that no drawing uses at present, with their film shape. They are kept for reuse. */
const spares = new Map<Raster, ShapeTag | null>();
/** The size in bytes up to which unused rasters are kept. */
const LARGEST_SPARE = 2 << 20;
/** Rasters that will soon be needed. They don't expire until `giveUpEarly` is called. */
const reserved = new Set<Raster>();

export function addTo<Key, T>(sets: Map<Key, Set<T>>, key: Key, value: T): void {
  const set = sets.get(key);
  if (set) set.add(value);
  else sets.set(key, new Set([value]));
}
export function removeFrom<Key, T>(sets: Map<Key, Set<T>>, key: Key, value: T): void {
  const set = sets.get(key);
  if (set?.delete(value) && !set.size) sets.delete(key);
}
const fits = (cache: Raster | null, ratio: number, world: Matrix, qualityScale: number, isSliced: boolean): boolean =>
  cache?._tagRatio === ratio && cache.isSliced === isSliced && cache.suits(world, qualityScale);

/** Lists a drawing with a raster, so that other drawings of the same film shape can borrow the raster. */
export function mapGraphicsCache(g: Graphics): void {
  addTo(drawings, g.__getSourceTag(), g);
}
export function unmapGraphicsCache(g: Graphics): void {
  removeFrom(drawings, g.__getSourceTag(), g);
}
/** Finds a drawing of the same film shape whose raster fits the matrix. */
export function findGraphicsCache(
  g: Graphics,
  world: Matrix,
  qualityScale: number,
  isSliced: boolean,
): Graphics | null {
  const ratio = g.__getSourceTagRatio();
  for (const other of drawings.get(g.__getSourceTag()) ?? [])
    if (fits(other._cache ?? other._suitableCache, ratio, world, qualityScale, isSliced)) return other;
  return null;
}
/** Finds a drawing that borrows the raster, to become its new owner. */
export function findGraphicsHeir(g: Graphics, raster: Raster): Graphics | null {
  for (const other of drawings.get(g.__getSourceTag()) ?? []) if (other._suitableCache === raster) return other;
  return null;
}
/**
 * Keeps an unused raster, because pulsating clips soon need the same scale again. Returns false if the raster is too
 * large for that.
 */
export function keepGraphicsCache(g: Graphics, raster: Raster): boolean {
  if (bytesOf(firstBitmap(raster)) > LARGEST_SPARE && !reserved.has(raster)) return false;
  spares.set(raster, g.__getSourceTag());
  return true;
}
function findSpare(g: Graphics, world: Matrix, qualityScale: number, isSliced: boolean): Raster | null {
  for (const [raster, tag] of spares)
    if (tag === g.__getSourceTag() && fits(raster, g.__getSourceTagRatio(), world, qualityScale, isSliced))
      return raster;
  return null;
}
/**
 * Returns an unused raster of the same film shape that fits this scale, and hands it over to the caller. Returns null
 * if there is none.
 */
export function takeGraphicsCache(g: Graphics, world: Matrix, qualityScale: number, isSliced: boolean): Raster | null {
  const raster = findSpare(g, world, qualityScale, isSliced);
  if (raster) {
    spares.delete(raster);
    reserved.delete(raster);
  }
  return raster;
}
/** Keeps a raster that was drawn in advance, until `giveUpEarly` is called. */
export function keepEarly(g: Graphics, raster: Raster): void {
  spares.set(raster, g.__getSourceTag());
  reserved.add(raster);
}
/**
 * Looks for an existing raster that an instance with this matrix can use, and keeps it until `giveUpEarly` is called.
 * Returns false if there is none.
 */
export function reserveEarly(g: Graphics, world: Matrix, qualityScale: number): boolean {
  const other = findGraphicsCache(g, world, qualityScale, false);
  const raster = other ? (other._cache ?? other._suitableCache) : findSpare(g, world, qualityScale, false);
  if (raster) reserved.add(raster);
  return raster !== null;
}
export const isReserved = (raster: Raster): boolean => reserved.has(raster);
export const giveUpEarly = (): void => reserved.clear();
/** Disposes the `spares` that weren't drawn for `idle` frames, except reserved ones. */
export function clearSpares(idle: int): void {
  for (const raster of spares.keys()) {
    if (reserved.has(raster) || current.frame - (firstBitmap(raster)?._usedInFrame ?? 0) < idle) continue;
    raster.dispose(false);
    spares.delete(raster);
  }
}
export const firstBitmap = (cache: Raster | null): BitmapStore | null => cache?._parts[0]?.bitmap ?? null;

export const bytesOf = (bitmap: BitmapStore | null): number => (bitmap ? 4 * bitmap._width * bitmap._height : 0);
