// The whole content of a film's still symbol as one bitmap, shared by its instances.
import type { BitmapData } from '../../../contracts/bitmap';
import type { WebGLContext2D } from '../../../contracts/context2d';
import type { int } from '../../../kernel/asc';
import type { CacheDisplayObject } from '../renderer/cache/CacheDisplayObject';
import type { DisplayObjectInternal } from './DisplayObjectInternal';

export function updateContentCache(_o: DisplayObjectInternal, _ctx: WebGLContext2D): CacheDisplayObject | null {
  return null;
}

export function disposeContentCache(_o: DisplayObjectInternal, _keep: int): BitmapData | null {
  return null;
}
