// Drawings that the front end and the army screens share: text, panels, and pictures of symbols from other files.

import {
  art,
  clip,
  film,
  frameNumber,
  type LayerOptions,
  type LayerSpec,
  sprite,
  standing,
  type TextOptions,
  text,
} from '../../format';
import { path, put, stroke } from '../../kit/draw';
import { ENAMEL } from '../../kit/palette';
import { EVERYWHERE } from '../../kit/scene';
import { wide } from '../../kit/title';
import { glyph, type Icon, panel, plate } from '../../kit/ui';
import { word } from '../../makers';
import { type Matrix, ONE, place, times } from '../../matrix';
import { box } from '../../measure';

/** Plain text in the body font, at least 16 px high. */
export const body = (first: string, x: number, y: number, w: number, o: TextOptions = {}) =>
  text(first, { size: 17, w, at: place(x, y), ...o });
export const lines = (first: string, x: number, y: number, w: number, h: number, o: TextOptions = {}) =>
  text(first, { size: 17, w, h, lines: true, at: place(x, y), ...o });
/** A text field for a number that the game sets. */
export const digits = (
  name: string | undefined,
  first: string | number,
  x: number,
  y: number,
  w: number,
  o: TextOptions = {},
) => text(first, { name, font: 'digits', size: 18, w, at: place(x, y), ...o });
/** A word in the title font, as large as its width `w` allows, but at most `size`. */
export const heading = (label: string, x: number, y: number, w: number, size = 22) =>
  word(label, x, y, w, Math.min(size, (w - 8) / wide(label)));

/** The two creepers that decorate all panels (made by menu.ts); they grow each time a panel opens. */
const creepers = { long: 'vine4copySFSDF_3032', short: 'vine4copyMENU_3023' };
/** Returns the layers of a panel without a heading. */
export const glass = (
  x: number,
  y: number,
  w: number,
  h: number,
  { tab = 0, ...o }: LayerOptions & { tab?: number } = {},
) => [
  art(panel(w, h, { tab, vines: false }), { at: place(x, y), ...o }),
  clip(w > 420 ? creepers.long : creepers.short, { at: place(x + w + 1, y + 20, 0, -1, 1), ...o }),
  clip(creepers.short, { at: place(x + 2, y + h - 18, 0, 1, -1), ...o }),
];
/** Returns the layers of a panel with a heading; x, y is its corner on the screen. */
export function board(label: string, x: number, y: number, w: number, h: number) {
  const tab = Math.min(0.8, (wide(label, 21) + 56) / w);
  return [...glass(x, y, w, h, { tab }), ...heading(label, x + (w * (1 - tab)) / 2, y - 12.6, w * tab, 21)];
}
/** Darkens and covers everything behind a popup, on the widest phones too. */
export const veil = (a = 0.72) => path(EVERYWHERE, '#0b2233', { a });
/** A dark card inside a panel. */
export const card = (w: number, h: number, { cut = 9, a = 0.5 } = {}) => [
  path(plate(0, 0, w, h, cut), '#061d2c', { a }),
  stroke(plate(0, 0, w, h, cut), '#4d97a0', 1.4, 0.55),
];
export const sign = (name: Icon, x: number, y: number, k = 1, colour = ENAMEL[2]) =>
  put(glyph(name, colour), x, y, 0, k);

/**
 * Returns layers that look like one frame of another symbol. They use that symbol's own pictures, so the icon of a unit
 * always looks like the unit.
 */
function likeness(name: string, label: string | number, matrix: Matrix, alpha: number): LayerSpec[] {
  const symbol = film.symbols[name];
  if (!symbol) throw new Error(`there is no ${name} to portray`);
  return standing(symbol, frameNumber(symbol, label)).flatMap((shown) => {
    const at = times(matrix, shown.at);
    const a = alpha * shown.alpha;
    if (a <= 0.02 || shown.text) return [];
    if (shown.clip) return likeness(shown.clip, 1, at, a);
    const picture = film.pictures[shown.art ?? ''] ?? [];
    const isZone = picture.every(({ a }) => !a);
    return isZone ? [] : art(picture, { at, ...(a < 1 ? { alpha: a } : {}) });
  });
}
interface Portrait {
  clip: string;
  at: Matrix;
}
/** A figure scaled to fit into w x h around 0, 0, standing on the lower edge. */
export function portrait(
  name: string,
  label: string,
  w: number,
  h: number,
  { flip = false, most = 1.4 } = {},
): Portrait {
  const figure = sprite({ layers: likeness(name, label, ONE, 1) });
  const [left, top, right, bottom] = box(figure) ?? [0, 0, 1, 1];
  const k = Math.min(w / (right - left), h / (bottom - top), most);
  return {
    clip: figure,
    at: place((-(left + right) / 2) * k * (flip ? -1 : 1), h / 2 - bottom * k, 0, flip ? -k : k, k),
  };
}
/** Returns a layer with a portrait, moved by dx, dy. */
export const moved = (
  { clip: figure, at: [a, b, c, d, x, y] }: Portrait,
  dx: number,
  dy: number,
  o: LayerOptions = {},
) => clip(figure, { at: [a, b, c, d, x + dx, y + dy], ...o });
