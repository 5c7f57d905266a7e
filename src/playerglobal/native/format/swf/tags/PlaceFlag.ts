/** The first flags byte of a tag that places an object. */
export const PlaceFlag = {
  MOVE: 0x01, // updates the object at this depth
  CHARACTER: 0x02,
  MATRIX: 0x04,
  COLOR_TRANSFORM: 0x08,
  RATIO: 0x10,
  NAME: 0x20,
  CLIP_DEPTH: 0x40,
  CLIP_ACTIONS: 0x80,
} as const;
/** The second flags byte of a tag that places an object. */
export const PlaceFlag2 = {
  FILTER_LIST: 0x01,
  BLEND_MODE: 0x02,
  BITMAP_CACHE: 0x04,
  CLASS_NAME: 0x08,
  VISIBLE: 0x20,
  BACKGROUND: 0x40,
} as const;
