// Converts the colours, matrices and bounds of drawings to the types of the film format.
import type { Colour } from '../../assets/film/kit/draw';
import type { Matrix } from '../../assets/film/matrix';
import type { Bounds } from '../../assets/film/measure';
import type { uint } from '../../src/kernel/asc';
import { SWFMatrix } from '../../src/playerglobal/native/format/swf/data/SWFMatrix';
import { SWFRectangle } from '../../src/playerglobal/native/format/swf/data/SWFRectangle';

/** Films store lengths in twentieths of a pixel. */
export const TWIPS = 20;

export const make = <T extends object>(type: new () => T, values: Partial<T>): T => Object.assign(new type(), values);

export const argb = (colour: Colour, opacity = 1): uint =>
  ((Math.round(opacity * 255) << 24) | Number.parseInt(colour.slice(1), 16)) >>> 0;

/** Converts a matrix and rounds it to the precision of films. Without that, writing it would cut off further digits. */
export function matrixOf([a, b, c, d, x, y]: Matrix): SWFMatrix {
  const fraction = (value: number) => Math.round(value * 65536) / 65536;
  const place = (value: number) => Math.round(value * TWIPS) / TWIPS;
  return make(SWFMatrix, {
    a: fraction(a),
    b: fraction(b),
    c: fraction(c),
    d: fraction(d),
    tx: place(x),
    ty: place(y),
  });
}

/**
 * Returns the smallest rectangle in whole twips that contains the bounds. These are first rounded to a thousandth of a
 * twip, because a tiny rounding error would otherwise enlarge the rectangle by a whole twip.
 */
export function rectangle(bounds: Bounds | null): SWFRectangle {
  const [left, top, right, bottom] = (bounds ?? [0, 0, 0, 0]).map((side) => Math.round(side * TWIPS * 1000) / 1000) as [
    number,
    number,
    number,
    number,
  ];
  return new SWFRectangle().__setTwips(Math.floor(left), Math.ceil(right), Math.floor(top), Math.ceil(bottom));
}
