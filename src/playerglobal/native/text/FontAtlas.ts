// The pictures of glyphs, in textures that hold many of them. `requestGlyph` queues those that the next frame shows, and
// `renderGlyphs` rasterises them before the frame is drawn. If no cell is free for a new picture, it gets the cell of one
// that no frame has shown for a while. The old picture is rasterised again when it's next requested.

import { define, type int, type uint } from '../../../kernel/asc';
import { Rectangle } from '../../geom/Rectangle';
import { BitmapStore } from '../bitmap/BitmapStore';
import { ASM } from '../codec/ASM';
import { ASMMemOwner } from '../codec/ASMMemOwner';
import { hooks } from '../hooks';
import { current } from '../now';
import { DynamicAtlasFixedScheme } from '../renderer/atlas/DynamicAtlasFixedScheme';
import { getNextPowerOfTwo } from '../utils/getNextPowerOfTwo';
import type { FontGlyphScale } from './FontGlyph';

/** Transparent pixels on each side of a glyph. */
export const GLYPH_BORDER = 2;
/** The normal width and height of an atlas, in pixels. */
const SIDE = 512;
/** An atlas is divided into square cells, each for one glyph. This is the side of the smallest ones, in pixels. */
const SMALLEST_CELL = 16;
/**
 * The side of the largest cells in an atlas with several glyphs, in pixels. A larger glyph gets an atlas of its own.
 */
const LARGEST_CELL = 128;
const BYTES_PER_PIXEL = 4;
/** If there are at least this many atlases, unused glyphs expire after `SHORT_LIFE` frames. */
const MANY_ATLASES = 16;
const SHORT_LIFE = 8;

export const atlases: FontAtlas[] = [];
/** The glyphs that `renderGlyphs` will rasterise before the next frame. */
const queue = new Set<FontGlyphScale>();
/** The address of the memory in which glyphs are rasterised, in the codec module's heap. */
let buffer: uint = 0;
let bufferSize = 0;

/** A texture with many white glyphs on a transparent background. */
export class FontAtlas {
  readonly bitmap: BitmapStore;
  private readonly cells: DynamicAtlasFixedScheme;
  /** The area that has changed since the last `copyChanges`. */
  private readonly changed = new Rectangle();
  /** `cell`: the side of the cells, in pixels. The first atlas has cells of all sizes. */
  constructor(
    private readonly isFirst: boolean,
    private readonly cell: int,
  ) {
    const [side, blocks, cells] = schemeFor(isFirst, cell);
    this.cells = new DynamicAtlasFixedScheme(side, blocks, cells);
    this.bitmap = new BitmapStore(side, side);
    current.ctx?.atlas.add(this.bitmap, true);
  }
  /**
   * Rasterises a glyph into a free cell. `cell`: the smallest cell size that fits the glyph. Returns false if no such
   * cell is free.
   */
  add(glyph: FontGlyphScale, cell: int, width: int, height: int): boolean {
    if (!this.isFirst && cell !== this.cell) return false;
    const keepFrames = atlases.length < MANY_ATLASES ? undefined : SHORT_LIFE;
    const entry = this.cells.selectPos(cell, glyph, keepFrames);
    if (!entry) return false;
    const size = width * height * BYTES_PER_PIXEL;
    const { a, b, c, d } = glyph;
    const { _font, _glyphIndex } = glyph._glyph;
    const pixels = getBuffer(size);
    _font._cppFont.renderGlyphMatrix(pixels, _glyphIndex, a, b, c, d, width, height, GLYPH_BORDER);
    const { _posX: x, _posY: y } = entry;
    this.bitmap.__upload(pixels, size, x, y, width, height);
    this.changed.__expand(x, y, width, height);
    glyph._atlas = this;
    glyph._aEntry = entry;
    return true;
  }
  /** Copies the changed area into the renderer's atlas, which batches letters with other pictures. */
  copyChanges(): void {
    if (this.changed.isEmpty()) return;
    current.ctx?.atlas.update(this.bitmap, this.changed);
    this.changed.__identity();
  }
  static {
    define(this, 'flash.__native.text::FontAtlas', { plain: true });
  }
}
/**
 * Returns the side of an atlas in pixels, the number of blocks along it, and for each block the number of cells along
 * its side. The first atlas has cells of all sizes. Each further atlas has cells of one size, or holds a single large
 * glyph.
 */
function schemeFor(isFirst: boolean, cell: int): [side: int, blocks: int, cells: int[]] {
  const side = Math.max(Math.min(SIDE, largestSide()), cell);
  const half = side / 2;
  if (!isFirst || cell > half) return [side, 1, [cell > LARGEST_CELL ? 1 : side / cell]];
  return [side, 2, [128, 64, 32, 16].map((size) => Math.max(half / size, 1))];
}
/**
 * Returns the largest width and height of a glyph, in pixels, that fits into the renderer's atlas. Each letter of a
 * larger glyph would need its own draw call.
 */
function largestSide(): int {
  const largest = current.ctx?.atlas.getLargestPicture() || SIDE; // 0: the renderer has no atlas
  let side = SIDE;
  while (side > largest) side /= 2;
  return side;
}
/** Returns the address of a buffer with at least `size` bytes. The next call may free it. */
function getBuffer(size: int): uint {
  if (size <= bufferSize) return buffer;
  if (buffer) ASM.freeBuffer(buffer);
  buffer = bufferSize = 0;
  buffer = ASM.getBuffer(size, ASMMemOwner.OWNER_FONT);
  bufferSize = size;
  return buffer;
}

hooks.renderGlyphs = renderGlyphs;

/** Returns the atlas that holds the glyph. Returns null if the glyph isn't rasterised, or if its cell has a new owner. */
export function atlasOf(glyph: FontGlyphScale): FontAtlas | null {
  const { _atlas: atlas, _aEntry: entry } = glyph;
  return entry?.verify(glyph) && atlas?.bitmap._ctx === current.ctx ? atlas : null;
}
/** Returns false for a picture that its atlas has removed, unless it is queued again. */
export const isKept = (glyph: FontGlyphScale): boolean => atlasOf(glyph) !== null || queue.has(glyph);
/** Called for each glyph that a frame shows. Keeps its cell in use, or queues it for `renderGlyphs`. */
export function requestGlyph(glyph: FontGlyphScale): void {
  if (atlasOf(glyph)) glyph._aEntry?.refresh(glyph);
  else queue.add(glyph);
}
/** Rasterises the queued glyphs. Runs before each frame, because an upload during the draws would split their batch. */
export function renderGlyphs(): void {
  if (!queue.size) return;
  if (atlases[0]?.bitmap._ctx !== current.ctx) atlases.length = 0;
  for (const glyph of queue) {
    queue.delete(glyph);
    const width = glyph._width + 2 * GLYPH_BORDER;
    const height = glyph._height + 2 * GLYPH_BORDER;
    const cell = Math.max(getNextPowerOfTwo(Math.max(width, height)), SMALLEST_CELL);
    if (atlases.some((atlas) => atlas.add(glyph, cell, width, height))) continue;
    const atlas = new FontAtlas(!atlases.length, cell);
    atlases.push(atlas);
    atlas.add(glyph, cell, width, height);
  }
  for (const atlas of atlases) atlas.copyChanges();
}
