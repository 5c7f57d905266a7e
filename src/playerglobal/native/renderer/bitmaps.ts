import type { int } from '../../../kernel/asc';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { hooks } from '../hooks';

/** What an internal bitmap is used for. */
export const BitmapKind = {
  SWF: 1, // pictures of a film; idle textures are released and restored on demand
  LOADER: 2,
  EMBED: 3,
  VECTOR: 4, // rasterised drawings of `Graphics`
  TEXT: 5,
  DISPLAY: 6, // caches of display objects
  FILTERS: 7, // cached results of filters
  BUFFER: 8, // temporary bitmaps from a pool
  CPP_BUFFER: 9, // glyphs, uploaded from the memory of the codec module; their pixels can't be read
} as const;

/** Returns `old`, resized and cleared, if its texture fits. Otherwise disposes of it and returns a new bitmap. */
export function reuseBitmap(old: BitmapStore | null, kind: int, width: int, height: int): BitmapStore {
  if (old?.__compareTextureSize(width, height)) return old.__resize(width, height);
  old?.dispose();
  const bitmap = hooks.createBitmap(kind, width, height);
  bitmap.__isRoomy ||= old !== null;
  return bitmap;
}
