import { FONTS } from '../../assets/film/fonts';
import type { FilmSymbol } from '../../assets/film/format';
import { draw } from '../../assets/film/preview';
import { framed, type View } from './view';

/**
 * Pictures are compared at a quarter of their size, on a grey background. A pixel may also match a neighbour, so that
 * anti-aliasing doesn't count.
 */
const SHRINK = 4;
/**
 * The largest difference of a colour channel that is accepted. Letters are moved to whole pixels in the runtime, which
 * changes edges by a quarter of the range.
 */
const VISIBLE = 72;
/** Up to this number of different pixels are ignored. */
const FEW = 8;

const face = ([role, { file }]: [string, { file: Uint8Array }]): string => {
  const base64 = btoa(Array.from(file, (byte) => String.fromCharCode(byte)).join(''));
  return `@font-face { font-family: ${role}; src: url(data:font/ttf;base64,${base64}); }`;
};
/** The fonts as part of an SVG file, because such a file can't use the fonts of the page. */
const fonts = `<style>${Object.entries(FONTS).map(face).join('')}</style>`;

/**
 * Rasterises an SVG at its full size, so that its pixels are then shrunk like those of the runtime's canvas. An SVG
 * image would instead be drawn anew at the smaller size.
 */
async function rasterised(svg: string): Promise<ImageBitmap> {
  const image = new Image();
  image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
  await image.decode();
  return createImageBitmap(image);
}
function small(picture: CanvasImageSource, w: number, h: number): Uint8ClampedArray {
  const canvas = new OffscreenCanvas(Math.ceil(w / SHRINK), Math.ceil(h / SHRINK));
  const context = canvas.getContext('2d', { willReadFrequently: true })!;
  context.imageSmoothingQuality = 'high'; // each pixel is the mean of those that it replaces
  context.fillStyle = '#808080';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(picture, 0, 0, w / SHRINK, h / SHRINK);
  return context.getImageData(0, 0, canvas.width, canvas.height).data;
}

/** Returns how many pixels differ between the drawing of a frame and what the runtime shows. */
export async function difference(
  { name }: FilmSymbol,
  frame: number,
  canvas: HTMLCanvasElement,
  view: View,
): Promise<number> {
  const { width, height } = view;
  const content = draw(name, frame);
  const svg = framed(content.includes('<text') ? fonts + content : content, view);
  const expected = small(await rasterised(svg), width, height);
  const shown = small(canvas, width, height);
  const row = 4 * Math.ceil(width / SHRINK);
  const near = [-row, 0, row].flatMap((y) => [y - 4, y, y + 4]);
  const isSame = (at: number, from: number) =>
    [0, 1, 2].every((channel) => Math.abs((shown[at + channel] ?? 0) - (expected[from + channel] ?? 0)) <= VISIBLE);
  let count = 0;
  for (let at = 0; at < shown.length; at += 4) if (!near.some((step) => isSame(at, at + step))) count++;
  return count > FEW ? count : 0;
}
