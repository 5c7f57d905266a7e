// An object that can't be drawn straight into its parent is drawn into a bitmap first.
import type { BitmapData } from '../../../contracts/bitmap';
import type { WebGLContext2D } from '../../../contracts/context2d';
import type { CacheDisplayObjectDetails } from '../../../contracts/internals';
import type { int } from '../../../kernel/asc';
import type { DisplayObjectInternal } from './DisplayObjectInternal';

export function updateCache(
  _o: DisplayObjectInternal,
  _ctx: WebGLContext2D,
  _details: CacheDisplayObjectDetails | null,
): void {}

export function updateCacheDetails(_o: DisplayObjectInternal, _ctx: WebGLContext2D): CacheDisplayObjectDetails {
  throw new Error('No cache was made');
}

export function disposeCache(o: DisplayObjectInternal, keep: int): BitmapData | null {
  const bitmap = o._cache;
  o._cache = null;
  o._cacheDetails = null;
  o._cacheWorldMaskRelativePosition = null;
  if (keep) return bitmap;
  bitmap?.dispose();
  return null;
}
