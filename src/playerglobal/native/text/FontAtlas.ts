import { define, type int, type uint } from '../../../kernel/asc';
import { Rectangle } from '../../geom/Rectangle';
import { ASM } from '../codec/ASM';
import { ASMMemOwner } from '../codec/ASMMemOwner';
import { SystemBitmapData } from '../display/SystemBitmapData';
import { current } from '../now';
import { DynamicAtlasFixedScheme } from '../renderer/atlas/DynamicAtlasFixedScheme';
import { BitmapKind } from '../renderer/bitmaps';
import { beforeFrame } from '../renderer/WebGLContext2D';
import { getNextPowerOfTwo } from '../utils/getNextPowerOfTwo';
import type { FontGlyphScale } from './FontGlyph';

/** Transparent pixels on each side of a glyph. */
export const GLYPH_BORDER = 2;
const SIDE = 512;
const SMALLEST_CELL = 16;
const LARGEST_CELL = 128;
const BYTES_PER_PIXEL = 4;

const atlases: FontAtlas[] = [];
const queue: FontGlyphScale[] = [];
/** In the codec's heap. */
let buffer: uint = 0;
let bufferSize = 0;

/** One texture with many glyphs, white on nothing. Its pixels can't be read. */
export class FontAtlas extends DynamicAtlasFixedScheme {
  /** What changed since the renderer got its copy. */
  private readonly changed = new Rectangle();
  constructor(index: int, glyphSide: int) {
    super(index, ...schemeFor(index, glyphSide));
  }
  override initBitmapData(): void {
    this._sysBitmapData = new SystemBitmapData(BitmapKind.CPP_BUFFER, this._wh, this._wh, true, 0);
    current.ctx?.addImageToAtlas(this._sysBitmapData, true);
  }
  get bitmap(): SystemBitmapData {
    return this._sysBitmapData as SystemBitmapData;
  }
  /** False: there is no room. */
  add(glyph: FontGlyphScale, width: int, height: int): boolean {
    const side = Math.max(width, height);
    const entry = this.selectPos(side, side, glyph, null);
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
function schemeFor(index: int, glyphSide: int): [side: int, blocks: int, cells: int[]] {
  const cell = Math.max(getNextPowerOfTwo(glyphSide), SMALLEST_CELL);
  const side = Math.max(Math.min(SIDE, largestSide()), cell);
  const half = side / 2;
  if (index || cell > half) return [side, 1, [cell > LARGEST_CELL ? 1 : side / cell]];
  return [side, 2, [128, 64, 32, 16].map((size) => Math.max(half / size, 1))];
}
/** What the renderer takes into its own atlas: else each glyph would be a draw call. */
function largestSide(): int {
  let side = SIDE;
  while (side > (current.ctx?.largestInAtlas() ?? SIDE)) side /= 2;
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

export const atlasOf = ({ _aEntry }: FontGlyphScale): FontAtlas | undefined => atlases[_aEntry?._aIndex ?? -1];

/** It is drawn in this frame: it keeps its place, or gets one. */
export function requestGlyph(glyph: FontGlyphScale): void {
  if (glyph._isQueued) return;
  if (glyph._isKept) glyph._aEntry?.refresh(glyph);
  else {
    glyph._isQueued = true;
    queue.push(glyph);
  }
}
/** Before anything of a frame is drawn, so that its quads stay together. */
export function renderGlyphs(): void {
  if (!queue.length) return;
  for (let glyph = queue.pop(); glyph; glyph = queue.pop()) {
    glyph._isQueued = false;
    const width = glyph._width + 2 * GLYPH_BORDER;
    const height = glyph._height + 2 * GLYPH_BORDER;
    if (atlases.some((atlas) => atlas.add(glyph as FontGlyphScale, width, height))) continue;
    const atlas = new FontAtlas(atlases.length, Math.max(width, height));
    atlases.push(atlas);
    atlas.add(glyph, width, height);
  }
  for (const atlas of atlases) atlas.show();
}
