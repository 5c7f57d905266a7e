/** First flags byte of a placement. */
export const PlaceFlag = {
  MOVE: 0x01, // updates what stands at the depth
  CHARACTER: 0x02,
  MATRIX: 0x04,
  COLOR_TRANSFORM: 0x08,
  RATIO: 0x10,
  NAME: 0x20,
  CLIP_DEPTH: 0x40,
  CLIP_ACTIONS: 0x80,
} as const;
/** Second flags byte. */
export const PlaceFlag2 = {
  FILTER_LIST: 0x01,
  BLEND_MODE: 0x02,
  BITMAP_CACHE: 0x04,
  CLASS_NAME: 0x08,
  VISIBLE: 0x20,
  BACKGROUND: 0x40,
} as const;
