// Pictures for the tests of filters, and the same filters as the browser applies them.
import assert from 'node:assert/strict';
import { BitmapData } from '../../src/playerglobal/display/BitmapData';
import type { BitmapFilter } from '../../src/playerglobal/filters/BitmapFilter';
import { Point } from '../../src/playerglobal/geom/Point';

type Pen = CanvasRenderingContext2D;
export interface Picture {
  readonly canvas: HTMLCanvasElement;
  readonly bitmap: BitmapData;
}
const penOf = (width: number, height: number): Pen =>
  Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!;

/** Draws the same picture on a canvas and into a bitmap. */
export function picture(width: number, height: number, draw: (pen: Pen) => void): Picture {
  const pen = penOf(width, height);
  draw(pen);
  return { canvas: pen.canvas, bitmap: new BitmapData(width, height, true, 0).__fromElement(pen.canvas) };
}
/** Returns a new bitmap with the filtered source. It has the source's size. */
export function filtered(source: BitmapData, filter: BitmapFilter): BitmapData {
  const result = new BitmapData(source.width, source.height, true, 0);
  result.applyFilter(source, source.rect, new Point(), filter);
  return result;
}
/** Applies one of the browser's own filters, given as an SVG element. */
export function filteredByPage({ canvas }: Picture, element: string): BitmapData {
  const { width, height } = canvas;
  const svg = document.createElement('div');
  const area = 'x="0" y="0" width="1" height="1"';
  svg.innerHTML = `<svg><filter id="f" color-interpolation-filters="sRGB" ${area}>${element}</filter></svg>`;
  document.body.append(svg);
  const pen = penOf(width, height);
  pen.filter = 'url(#f)';
  pen.drawImage(canvas, 0, 0);
  svg.remove();
  return new BitmapData(width, height, true, 0).__fromElement(pen.canvas);
}

/** Returns red, green, blue and alpha of a pixel, from 0 to 255. The colours are premultiplied by alpha. */
export function pixelAt(bitmap: BitmapData, x: number, y: number): number[] {
  const at = 4 * (y * bitmap.width + x);
  return [...bitmap.__getPixels().subarray(at, at + 4)];
}
/**
 * Fails if two bitmaps differ. `tolerance`: the largest accepted difference of a channel, from 0 to 255. The outermost
 * `edge` pixels aren't compared.
 */
export function areAlike(a: BitmapData, b: BitmapData, tolerance: number, edge = 0): void {
  for (let y = edge; y < a.height - edge; y++)
    for (let x = edge; x < a.width - edge; x++) isNear(pixelAt(a, x, y), pixelAt(b, x, y), tolerance, `at ${x}, ${y}`);
}
/** Fails if one of the channels differs by more than `tolerance`. */
export function isNear(actual: readonly number[], wanted: readonly number[], tolerance = 1, where = ''): void {
  const isFar = actual.some((value, i) => Math.abs(value - wanted[i]!) > tolerance);
  if (isFar) assert.fail(`${actual} is not ${wanted} ${where}`);
}
