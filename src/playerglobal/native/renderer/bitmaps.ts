// The runtime's own bitmaps, as rooms below them ask for one.

import type { int } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';

export const BitmapKind = {
  SWF: 1, // pictures of a film; their textures go when idle and come back
  LOADER: 2,
  EMBED: 3,
  VECTOR: 4, // drawings
  TEXT: 5,
  DISPLAY: 6, // caches of display objects
  FILTERS: 7, // results that are kept
  BUFFER: 8, // scratch, pooled by texture size
  CPP_BUFFER: 9, // filled from the codec's heap; has no pixels to read
} as const;

/** Filled by `SystemBitmapData`: a transparent one, and scratch ones that `dispose` gives back. */
export const bitmaps: {
  create: (kind: int, width: int, height: int) => BitmapData;
  popBuffer: (width: int, height: int, transparent: boolean, clean?: boolean) => BitmapData;
} = { create: notStarted, popBuffer: notStarted };
/** The old one, if its size will do, else a new one in its place. */
export function reuseBitmap(old: BitmapData | null, kind: int, width: int, height: int): BitmapData {
  if (old?.__compareTextureSize(width, height)) return old.__resize(width, height);
  old?.dispose();
  const bitmap = bitmaps.create(kind, width, height);
  bitmap.__isRoomy ||= old !== null;
  return bitmap;
}
function notStarted(): never {
  throw new Error('Bitmaps have not started');
}
