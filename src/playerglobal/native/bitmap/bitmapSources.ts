// Uploads drawings, page elements and image files to textures, and converts bitmaps to image files and canvas patterns.

import { type int, logError } from '../../../kernel/asc';
import { JPEGEncoderOptions, JPEGXREncoderOptions, PNGEncoderOptions } from '../../display/encoderOptions';
import type { Rectangle } from '../../geom/Rectangle';
import type { ByteArray } from '../../utils/ByteArray';
import { ASM } from '../codec/ASM';
import { ASMMemOwner } from '../codec/ASMMemOwner';
import { ModuleCPP } from '../codec/ModuleCPP';
import { CanvasRenderer } from '../renderer/canvas/CanvasRenderer';
import type { WTexture } from '../renderer3D/WTexture';
import { CSSColor } from '../utils/CSSColor';
import type { BitmapStore } from './BitmapStore';
import { copyRows, type Pixels, type SizedPixels } from './bitmapPixels';

// uploading drawings and page elements to a texture, through a canvas

type Canvas = CanvasRenderingContext2D;
/**
 * Canvases that are kept for reuse, because a picture that changes in each frame needs the same size again. The key
 * combines width and height in one number.
 */
const idle = new Map<int, Canvas>();
const MAX_IDLE_CANVASES = 4;
/** Canvases with more pixels than this aren't kept for reuse, but released after a single drawing. */
const MAX_KEPT_PIXELS = 1024 * 1024;
const MAX_PIECES = 8;
/** The least number of pixels in a piece of `uploadInPieces`. */
const MIN_PIECE_PIXELS = 65536;

function newCanvas(width: int, height: int): Canvas {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  return canvas.getContext('2d')!;
}
/** Calls `draw` with a clear canvas of at least this size, then uploads the canvas to the texture. */
export function uploadCanvas(texture: WTexture, width: int, height: int, draw: (canvas: Canvas) => void): void {
  const { __width, __height } = texture;
  if (__width * __height > MAX_KEPT_PIXELS) {
    const canvas = newCanvas(Math.max(width, 1), Math.max(height, 1));
    draw(canvas);
    texture.__uploadCorner(canvas.canvas);
    release(canvas);
    return;
  }
  const key = (__width << 16) | __height;
  const canvas = idle.get(key) ?? newCanvas(__width, __height);
  // removed while it is in use, because a bitmap within the drawing may need another canvas of this size
  idle.delete(key);
  draw(canvas);
  texture.uploadFromElement(canvas.canvas, height);
  canvas.clearRect(0, 0, __width, __height);
  idle.set(key, canvas);
  const [oldest] = idle;
  if (idle.size <= MAX_IDLE_CANVASES || !oldest) return;
  idle.delete(oldest[0]);
  release(oldest[1]);
}
/**
 * Draws and uploads a picture in pieces of several rows, one piece in each step of the generator. `begin` returns the
 * function that draws the piece from row `y` on.
 */
export function* uploadInPieces(
  texture: WTexture,
  width: int,
  height: int,
  begin: (canvas: Canvas) => (y: int) => void,
): Generator<void> {
  const rows = Math.min(Math.max(Math.ceil(height / MAX_PIECES), Math.ceil(MIN_PIECE_PIXELS / width)), height);
  const canvas = newCanvas(width, rows);
  const draw = begin(canvas);
  texture.clear();
  try {
    for (let next = 0; next < height; next += rows) {
      // the last piece overlaps the one before, because WebGL 1 can only upload whole canvases
      const y = Math.min(next, height - rows);
      canvas.clearRect(0, 0, width, rows);
      draw(y);
      texture.uploadCanvas(canvas.canvas, y);
      yield;
    }
  } finally {
    release(canvas);
  }
}
/** Returns the canvases that are kept for reuse. */
export const idleCanvases = (): HTMLCanvasElement[] => [...idle.values()].map(({ canvas }) => canvas);
const release = ({ canvas }: Canvas): void => {
  canvas.width = canvas.height = 0;
};

export const uploadElement = (texture: WTexture, width: int, height: int, element: CanvasImageSource): void =>
  uploadCanvas(texture, width, height, (canvas) => CanvasRenderer.renderImage(canvas, element, true));

// image files, which the codec module decodes and encodes in its own memory

/**
 * Copies bytes into the memory of the codec module, calls `work` with the address and size of the copy, and frees it
 * afterwards.
 */
function withBlock<T>(bytes: Uint8Array, work: (address: int, size: int) => T): T {
  const block = ASM.getBuffer(bytes.length, ASMMemOwner.OWNER_IMAGE);
  try {
    ModuleCPP.HEAPU8.set(bytes, block);
    return work(block, bytes.length);
  } finally {
    ASM.freeBuffer(block);
  }
}
const heapBytes = (address: int, size: int): Pixels => ModuleCPP.HEAPU8.subarray(address, address + size);

/**
 * Reads a picture's size from the head of its file. Returns null if it isn't a picture. Throws if the codec module has
 * no memory for the file.
 */
export function readPictureSize(encoded: ByteArray): { width: int; height: int } | null {
  const head = withBlock(encoded.__bytes, ModuleCPP.decodeHead);
  return head.decodedHeadResult ? head : null;
}

/** Decodes a file and calls `take` with the pixels. If the file is damaged, `take` isn't called. */
function decode(
  { _width: width, _height: height }: Size,
  encoded: Uint8Array,
  alpha: ByteArray | null,
  take: (pixels: Pixels) => void,
): void {
  const picture = withBlock(encoded, ModuleCPP.decode);
  if (!picture.decodedResult) {
    logError('Decompress error');
    return;
  }
  const { decodedData, decodedDataSize } = picture;
  try {
    if (alpha && !joinAlpha(decodedData, decodedDataSize, alpha.__bytes)) {
      logError('Decompress alpha channel error');
      return;
    }
    const bytes = heapBytes(decodedData, decodedDataSize);
    if (alpha) limitToAlpha(bytes);
    take(cropped({ ...picture, pixels: bytes }, width, height));
  } finally {
    ASM.freeBuffer(decodedData);
  }
}
type Size = Pick<BitmapStore, '_width' | '_height'>;
/**
 * Decodes an image file and uploads it to the top left corner of the texture. If there is a separate alpha channel, the
 * colours in the file are already premultiplied.
 */
export function uploadEncoded(
  size: Size,
  texture: WTexture,
  encoded: Uint8Array,
  alpha: ByteArray | null = null,
  level: int = 0,
): void {
  decode(size, encoded, alpha, (pixels) =>
    texture.fragmentUploadFromTypedArray(pixels, 0, 0, size._width, size._height, level, !alpha),
  );
}
/** Decodes an image file into `to`. Only for files whose colours are premultiplied or opaque. */
export const readEncoded = (size: Size, to: Pixels, encoded: Uint8Array, alpha: ByteArray | null): void =>
  decode(size, encoded, alpha, (pixels) => to.set(pixels));
/**
 * Crops a decoded picture to the size of its bitmap, which is smaller if the picture exceeds the limit for textures.
 */
function cropped(bitmap: SizedPixels, width: int, height: int): Pixels {
  if (bitmap.width === width && bitmap.height === height) return bitmap.pixels;
  const pixels = new Uint8Array(4 * width * height);
  copyRows({ pixels, width, height }, bitmap);
  return pixels;
}
/**
 * Limits premultiplied colours to their alpha. JPEG compression spreads colours across edges: without the limit,
 * transparent pixels would glow.
 */
function limitToAlpha(pixels: Pixels): void {
  const words = new Uint32Array(pixels.buffer, pixels.byteOffset, pixels.length / 4);
  for (let i = 0; i < words.length; i++) {
    const alpha = words[i]! >>> 24;
    if (alpha === 0) words[i] = 0;
    else if (alpha < 255) for (let c = 4 * i; c < 4 * i + 3; c++) pixels[c] = Math.min(pixels[c]!, alpha);
  }
}
/**
 * Adds a separate alpha channel, plain or compressed with zlib, to a decoded picture. Returns false if the channel is
 * damaged.
 */
function joinAlpha(image: int, imageSize: int, plane: Uint8Array): boolean {
  const size = imageSize / 4;
  if (plane.length === size) {
    withBlock(plane, (address) => ModuleCPP.imageAlphaJoin(image, imageSize, address, size));
    return true;
  }
  const result = withBlock(plane, (address, length) => ModuleCPP.decompressZLIB(address, length, size));
  if (result.errorCode) return false;
  const { resultBuffer, resultBufferDataOffset, resultBufferDataSize } = result;
  ModuleCPP.imageAlphaJoin(image, imageSize, resultBuffer + resultBufferDataOffset, resultBufferDataSize);
  ASM.freeBuffer(resultBuffer);
  return true;
}

type Encoder = typeof ModuleCPP.encodePNG;
function encoderOf(options: unknown): Encoder | null {
  if (options instanceof PNGEncoderOptions) return ModuleCPP.encodePNG;
  if (options instanceof JPEGEncoderOptions)
    return (address, size, width, height) => ModuleCPP.encodeJPEG(address, size, width, height, options.quality);
  if (options instanceof JPEGXREncoderOptions)
    return (address, size, width, height) => ModuleCPP.encodeJXR(address, size, width, height, options.quantization);
  return null;
}
/**
 * Returns a part of a bitmap as an image file. The class of `options` selects the format. Null if the class is unknown
 * or encoding fails.
 */
export function encode(bitmap: BitmapStore, area: Rectangle, options: unknown): Uint8Array | null {
  const encoder = encoderOf(options);
  const { x, y, width, height } = area.__intersectInPlace(bitmap.rect);
  if (!encoder || area.isEmpty()) return null;
  const below = bitmap.__getPixels().subarray(4 * (y * bitmap._width + x));
  const part = cropped({ pixels: below, width: bitmap._width, height: bitmap._height - y }, width, height);
  const file = withBlock(part, (address, size) => {
    ModuleCPP.imageAlphaDivide(address, size); // colours in files aren't premultiplied
    return encoder(address, size, width, height);
  });
  if (!file.encodedResult) {
    logError('__encodeWithCPP: encode error');
    return null;
  }
  const bytes = heapBytes(file.encodedData, file.encodedDataSize).slice();
  ASM.freeBuffer(file.encodedData);
  return bytes;
}

// converting bitmaps to what page canvases use: image data and patterns

/** Converts the picture to `ImageData`, whose colours aren't premultiplied. */
function toImageData(bitmap: BitmapStore): ImageData {
  const image = new ImageData(bitmap._width, bitmap._height);
  const { data } = image;
  const pixels = bitmap.__getPixels();
  data.set(pixels);
  for (let i = 0; i < pixels.length; i += 4) {
    const alpha = pixels[i + 3]!;
    // `data` rounds the results and limits them to 255
    if (alpha && alpha < 255) for (let c = i; c < i + 3; c++) data[c] = (pixels[c]! * 255) / alpha;
  }
  return image;
}
function paint(bitmap: BitmapStore, canvas: Canvas, border: int): void {
  canvas.translate(border, border);
  const source = bitmap.__getSource();
  if (typeof source === 'number') CanvasRenderer.renderRect(canvas, CSSColor.hexToStringSimple(source), bitmap.rect);
  else if (source?.kind === 'element') CanvasRenderer.renderImage(canvas, source.element, true);
  else canvas.putImageData(toImageData(bitmap), border, border);
}
export function createPattern(bitmap: BitmapStore, canvas: Canvas, repeat: boolean, border: int): CanvasPattern {
  const sideOf = (length: int): int => Math.max(length, 1) + 2 * border;
  const own = newCanvas(sideOf(bitmap._width), sideOf(bitmap._height));
  if (!bitmap._invalid) paint(bitmap, own, border);
  const pattern = canvas.createPattern(own.canvas, repeat ? 'repeat' : 'no-repeat')!;
  release(own); // the pattern has its own copy of the canvas
  return pattern;
}
