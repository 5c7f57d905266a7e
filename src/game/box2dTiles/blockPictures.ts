// Draws the cracks and pieces of blocks pixel by pixel, because vector graphics are too slow during a collapse.
// Positions are relative to the centre of the block's body. The picture is rotated against the body by `crackRotation`.
import type { b2Vec2 } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import { changePixels, endChange, readPixels } from '../../playerglobal/extensions';
import { type Bitmap, BitmapData, Rectangle } from '../../playerglobal/flash';
import { type FrameRecord, MOST_SCALE, showFrame } from '../battlefield/ClipPreRenderer';
import { Config } from '../general/Config';
import type { Place } from '../general/place';

const SIDE = Config.GRIDSIZE;
const HALF = SIDE / 2;
const PIECES = 3;
/** Empty pixels between two pieces in their shared bitmap, so that smoothing doesn't mix their edges. */
const GAP = 2;
/** The width of a crack, in pixels of the game. */
const CRACK_WIDTH = 2;

/** The look of a line: a crack, its shadow, or the lighter tip of a crack that ends before the edge of its block. */
interface Line {
  /** Pixels by which the line is drawn further right and down than the crack. Only a shadow needs this. */
  readonly offset: number;
  readonly grey: int;
  readonly alpha: number;
}
const SHADOW: Line = { offset: 1, grey: 0x88, alpha: 0.5 };
const CRACK: Line = { offset: 0, grey: 0, alpha: 0.75 };
const END: Line = { offset: 0, grey: 0x55, alpha: 0.5 };

/** Returns the bytes of a bitmap as one 32-bit number for each pixel. */
const pixelWords = ({ pixels }: { pixels: Uint8Array }): Uint32Array =>
  new Uint32Array(pixels.buffer, pixels.byteOffset, pixels.length / 4);

function drawLine(data: BitmapData, scale: number, from: Place, to: Place, { offset, grey, alpha }: Line): void {
  const { pixels, width, height } = changePixels(data);
  const ax = (from.x + offset + HALF) * scale;
  const ay = (from.y + offset + HALF) * scale;
  const dx = (to.x - from.x) * scale;
  const dy = (to.y - from.y) * scale;
  const length = dx * dx + dy * dy || 1;
  const reach = (CRACK_WIDTH / 2) * scale + 0.5;
  const [left, right] = [Math.min(ax, ax + dx) - reach, Math.max(ax, ax + dx) + reach];
  const [top, bottom] = [Math.min(ay, ay + dy) - reach, Math.max(ay, ay + dy) + reach];
  for (let y = Math.max(0, Math.floor(top)); y < Math.min(height, bottom); y++)
    for (let x = Math.max(0, Math.floor(left)); x < Math.min(width, right); x++) {
      const along = Math.max(0, Math.min(1, ((x + 0.5 - ax) * dx + (y + 0.5 - ay) * dy) / length));
      const across = x + 0.5 - ax - along * dx;
      const down = y + 0.5 - ay - along * dy;
      const cover = Math.min(1, reach - Math.sqrt(across * across + down * down)) * alpha;
      if (cover <= 0) continue;
      const at = 4 * (y * width + x);
      const under = 1 - cover;
      for (let i = at; i < at + 3; i++) pixels[i] = pixels[i]! * under + grey * cover;
      pixels[at + 3] = pixels[at + 3]! * under + 255 * cover;
    }
  endChange(data);
}

/**
 * Creates an empty bitmap that lies over a block's picture and shows its cracks. `scale` is the resolution of the
 * picture. `rotation` is the block's `crackRotation`: the bitmap is rotated like the block's body, because the
 * positions of cracks are relative to the body.
 */
export function makeCracks(scale: number, rotation: int): Bitmap {
  const side = Math.round(SIDE * scale);
  const bitmap = showFrame({ x: -HALF, y: -HALF, bitmapData: new BitmapData(side, side, true, 0), scale });
  bitmap.rotation = rotation;
  if (rotation) bitmap.x = HALF;
  if (rotation === 180) bitmap.y = HALF;
  return bitmap;
}
/**
 * Draws a crack from the middle of the block to a point on its outline. If `isComplete` is false, the crack ends just
 * before that point.
 */
export function drawCrack(data: BitmapData, scale: number, middle: Place, edge: Place, isComplete: boolean): void {
  if (isComplete) {
    drawLine(data, scale, middle, edge, SHADOW);
    drawLine(data, scale, middle, edge, CRACK);
    return;
  }
  const end = { x: edge.x > 0 ? edge.x - 2 : edge.x + 2, y: edge.y > 0 ? edge.y - 2 : edge.y + 2 };
  drawLine(data, scale, middle, end, CRACK);
  drawLine(data, scale, end, { x: end.x + 1, y: end.y + 1 }, END);
}

/** To smooth the edges of pieces, the coverage of a row of pixels is measured along this many lines and averaged. */
const SAMPLES = 4;
/** Pixels of which a piece covers less than this are left empty. */
const LEAST_COVER = 0.02;
/**
 * For each pixel of a row: the part of it that lies within a piece's outline, minus that of the pixel to its left. The
 * sum of the values up to a pixel is therefore the covered part of that pixel.
 */
const coverSteps = new Float32Array(Math.ceil(SIDE * MOST_SCALE) + 2);
// the range of indices in `coverSteps` whose values aren't 0
let coverStart = 0;
let coverEnd = 0;
/** Measures how much of each pixel in row `y` lies within a piece's outline, and stores the result in `coverSteps`. */
function measureCover(outline: readonly b2Vec2[], y: number, side: int): void {
  const toPixels = (Config.m_physScale * side) / SIDE;
  coverStart = side;
  coverEnd = 0;
  for (let sample = 0; sample < SAMPLES; sample++) {
    const at = (y + (sample + 0.5) / SAMPLES - side / 2) / toPixels;
    for (let i = 0; i < outline.length; i++) {
      const a = outline[i]!;
      const b = outline[(i + 1) % outline.length]!;
      if (a.y > at === b.y > at) continue;
      const x = (a.x + ((b.x - a.x) * (at - a.y)) / (b.y - a.y)) * toPixels + side / 2;
      const pixel = Math.max(0, Math.min(side, Math.floor(x)));
      const part = Math.max(0, Math.min(1, x - pixel));
      const sign = (a.y > b.y ? 1 : -1) / SAMPLES;
      coverStart = Math.min(coverStart, pixel);
      coverEnd = Math.max(coverEnd, pixel + 1);
      coverSteps[pixel] = coverSteps[pixel]! + sign * (1 - part);
      coverSteps[pixel + 1] = coverSteps[pixel + 1]! + sign * part;
    }
  }
}
/** Returns a pixel with its colour and its alpha multiplied by these ratios. */
const scaleColor = (color: int, ratio: number, alphaRatio: number): int =>
  (((color & 0xff) * ratio) |
    ((((color >> 8) & 0xff) * ratio) << 8) |
    ((((color >> 16) & 0xff) * ratio) << 16) |
    (((color >>> 24) * alphaRatio) << 24)) >>>
  0;
/** Blends a pixel of a crack over a pixel of the block. Both have premultiplied alpha. */
function blendOver(crack: int, color: int): int {
  const under = 1 - (crack >>> 24) / 255;
  let mixed = 0;
  for (let shift = 0; shift < 32; shift += 8)
    mixed |= Math.min(255, ((crack >>> shift) & 0xff) + ((color >>> shift) & 0xff) * under) << shift;
  return mixed >>> 0;
}

/** Unused bitmaps for pieces, by their height. They are reused when the next block breaks. */
const spare = new Map<int, BitmapData[]>();
export const reusePieces = (data: BitmapData): void => {
  const idle = spare.get(data.height) ?? [];
  spare.set(data.height, idle);
  idle.push(data);
};

/** What the pieces of a block look like. */
interface Look {
  readonly picture: FrameRecord;
  readonly cracks: BitmapData | null;
  /** The block's `crackRotation`, in degrees. */
  readonly rotation: int;
  /** Brightness of the block: 1, or less after a fire. */
  readonly brightness: number;
}
/**
 * Cuts the picture of a block into pieces and returns a bitmap that shows them side by side. `outlines` has the corners
 * of each piece, in metres.
 */
export function cutPieces(outlines: readonly (readonly b2Vec2[])[], look: Look): BitmapData {
  const { picture, cracks, rotation, brightness } = look;
  const { scale } = picture;
  const side = Math.round(SIDE * scale);
  const step = side + GAP;
  const data = spare.get(side)?.pop() ?? new BitmapData(PIECES * step, side, true, 0);
  const target = pixelWords(changePixels(data));
  const source = pixelWords(readPixels(picture.bitmapData));
  const crackPixels = cracks && pixelWords(readPixels(cracks));
  const { width, height } = picture.bitmapData;
  const left = Math.round((-HALF - picture.x) * scale);
  const top = Math.round((-HALF - picture.y) * scale);
  const last = side - 1;
  target.fill(0);
  outlines.forEach((outline, piece) => {
    for (let y = 0; y < side; y++) {
      measureCover(outline, y, side);
      let cover = 0;
      for (let x = coverStart; x <= coverEnd; x++) {
        cover += coverSteps[x]!;
        coverSteps[x] = 0;
        if (cover < LEAST_COVER || x >= side) continue;
        const column = left + (rotation === 0 ? x : rotation === 90 ? last - y : last - x);
        const row = top + (rotation === 0 ? y : rotation === 90 ? x : last - y);
        if (column < 0 || row < 0 || column >= width || row >= height) continue;
        let color = source[row * width + column]!;
        if (!color) continue;
        if (brightness < 1) color = scaleColor(color, brightness, 1);
        const crack = crackPixels?.[y * side + x];
        if (crack) color = blendOver(crack, color);
        target[y * PIECES * step + piece * step + x] =
          cover < 1 - LEAST_COVER ? scaleColor(color, cover, cover) : color;
      }
    }
  });
  endChange(data);
  return data;
}
export function showPiece(data: BitmapData, piece: int, scale: number): Bitmap {
  const side = data.height;
  const bitmap = showFrame({ x: -HALF, y: -HALF, bitmapData: data, scale });
  bitmap.region = new Rectangle(piece * (side + GAP), 0, side, side);
  return bitmap;
}
