import { define, type int, type uint } from '../../../kernel/asc';
import { Rectangle } from '../../geom/Rectangle';
import { ASM } from '../codec/ASM';
import { ASMMemOwner } from '../codec/ASMMemOwner';
import { SystemBitmapData } from '../display/SystemBitmapData';
import { current } from '../now';
import { DynamicAtlasFixedScheme } from '../renderer/atlas/DynamicAtlasFixedScheme';
import { BitmapKind } from '../renderer/bitmaps';
import { beforeFrame, type Context2D } from '../renderer/Context2D';
import { getNextPowerOfTwo } from '../utils/getNextPowerOfTwo';
import type { FontGlyphScale } from './FontGlyph';

/** Transparent pixels on each side of a glyph. */
export const GLYPH_BORDER = 2;
const SIDE = 512;
const SMALLEST_CELL = 16;
const LARGEST_CELL = 128;
const BYTES_PER_PIXEL = 4;
/** From so many atlases on, glyphs that leave the screen are soon forgotten. */
const MANY = 16;
const FEW_FRAMES = 8;

export const atlases: FontAtlas[] = [];
/** The context in which the atlases' textures were made. */
let home: Context2D | null = null;
const queue: FontGlyphScale[] = [];
/** In the codec's heap. */
let buffer: uint = 0;
let bufferSize = 0;

/** One texture with many glyphs, white on nothing. Its pixels can't be read. */
export class FontAtlas extends DynamicAtlasFixedScheme {
  /** What changed since the renderer got its copy. */
  private readonly changed = new Rectangle();
  constructor(
    index: int,
    private readonly cell: int,
  ) {
    super(index, ...schemeFor(index, cell));
  }
  protected override get keepFrames(): int {
    return atlases.length < MANY ? super.keepFrames : FEW_FRAMES;
  }
  override initBitmapData(): void {
    this._sysBitmapData = new SystemBitmapData(BitmapKind.CPP_BUFFER, this._wh, this._wh, true, 0);
    current.ctx?.addImageToAtlas(this._sysBitmapData, true);
  }
  get bitmap(): SystemBitmapData {
    return this._sysBitmapData as SystemBitmapData;
  }
  /** False: there is no room. `cell`: the side of the smallest one that it fits. */
  add(glyph: FontGlyphScale, cell: int, width: int, height: int): boolean {
    const entry = this._index && cell !== this.cell ? null : this.selectPos(cell, cell, glyph, null);
    if (!entry) return false;
    const size = width * height * BYTES_PER_PIXEL;
    const { _font, _glyphIndex, a, b, c, d } = glyph;
    const pixels = _font._cppFont.renderGlyphMatrix(room(size), _glyphIndex, a, b, c, d, width, height, GLYPH_BORDER);
    const { _posX: x, _posY: y } = entry;
    this.bitmap.__getTexture()?.fragmentUploadFromCPPMemory(pixels, size, x, y, width, height);
    this.bitmap._version++;
    this.changed.__expand(x, y, width, height);
    glyph._aEntry = entry;
    return true;
  }
  show(): void {
    if (this.changed.isEmpty()) return;
    current.ctx?.updateImageInAtlas(this.bitmap, this.changed);
    this.changed.__identity();
  }
  static {
    define(this, 'flash.__native.text::FontAtlas', { plain: true });
  }
}
/**
 * Its side, the blocks along it and the cells along each block. The first atlas has cells of all sizes, the others are for the size
 * that ran out; a larger glyph gets one of its own.
 */
function schemeFor(index: int, cell: int): [side: int, blocks: int, cells: int[]] {
  const side = Math.max(Math.min(SIDE, largestSide()), cell);
  const half = side / 2;
  if (index || cell > half) return [side, 1, [cell > LARGEST_CELL ? 1 : side / cell]];
  return [side, 2, [128, 64, 32, 16].map((size) => Math.max(half / size, 1))];
}
/** What the renderer takes into its own atlas: else each glyph would be a draw call. */
function largestSide(): int {
  const largest = current.ctx?.largestInAtlas() || SIDE; // 0: it has no atlas
  let side = SIDE;
  while (side > largest) side /= 2;
  return side;
}
function room(size: int): uint {
  if (size <= bufferSize) return buffer;
  if (buffer) ASM.freeBuffer(buffer);
  buffer = bufferSize = 0;
  buffer = ASM.getBuffer(size, ASMMemOwner.OWNER_FONT);
  bufferSize = size;
  return buffer;
}

beforeFrame.push(renderGlyphs);

/** Null: it has no place in one. */
export function atlasOf(glyph: FontGlyphScale): FontAtlas | null {
  const entry = glyph._aEntry;
  const atlas = entry?.verify(glyph) ? atlases[entry._aIndex] : null;
  return atlas?._id === entry?._aID ? (atlas ?? null) : null;
}
/** It is drawn in this frame: it keeps its place, or gets one. */
export function requestGlyph(glyph: FontGlyphScale): void {
  if (glyph.__isQueued) return;
  if (current.ctx === home && atlasOf(glyph)) glyph._aEntry?.refresh(glyph);
  else {
    glyph.__isQueued = true;
    queue.push(glyph);
  }
}
/** Before anything of a frame is drawn, so that its quads stay together. */
export function renderGlyphs(): void {
  if (!queue.length) return;
  if (current.ctx !== home) atlases.length = 0;
  home = current.ctx;
  for (let glyph = queue.pop(); glyph; glyph = queue.pop()) {
    glyph.__isQueued = false;
    const width = glyph._width + 2 * GLYPH_BORDER;
    const height = glyph._height + 2 * GLYPH_BORDER;
    const cell = Math.max(getNextPowerOfTwo(Math.max(width, height)), SMALLEST_CELL);
    if (atlases.some((atlas) => atlas.add(glyph as FontGlyphScale, cell, width, height))) continue;
    const atlas = new FontAtlas(atlases.length, cell);
    atlases.push(atlas);
    atlas.add(glyph, cell, width, height);
  }
  for (const atlas of atlases) atlas.show();
}
