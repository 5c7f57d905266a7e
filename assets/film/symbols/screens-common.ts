// @ts-nocheck: its types come next
// What the front end and the army screens share: words, panels, and pictures of what other files draw.
import { art, type ByFrame, clip, film, frameNumber, place, sprite, standing, text } from '../format';
import { path, put, rect } from '../kit/draw';
import { ENAMEL } from '../kit/palette';
import { wide } from '../kit/title';
import { glyph, panel, plate } from '../kit/ui';
import { word } from '../makers';
import { box, times } from '../measure';

export const GOLD = '#ffd24a',
  AQUA = '#8df5e6';
/** Plain text in the body font, 16 px and more; a text of several lines breaks by itself. */
export const body = (first: string | number | (() => string) | undefined, x: number, y: number, w: number, o = {}) =>
  text(first, { size: 17, w, at: place(x, y), ...o });
export const lines = (first: string, x: number, y: number, w: number, h: number, o = {}) =>
  text(first, { size: 17, w, h, lines: true, at: place(x, y), ...o });
/** Numbers that code writes. */
export const digits = (name: string | undefined, first: string | number, x: number, y: number, w: number, o = {}) =>
  text(first, { name, font: 'digits', size: 18, w, at: place(x, y), ...o });
/** A word of the title font, as large as its room allows. */
export const heading = (label: string, x: number, y: number, w: number, size = 22, o = {}) =>
  word(label, x, y, w, Math.min(size, (w - 8) / wide(label)), o);

/** Two creepers for all panels (screens-front.js); they grow each time a panel opens. */
const creepers = ['vine4copySFSDF_3032', 'vine4copyMENU_3023'];
/** A panel without a heading, as layers. */
export const glass = (x: number, y: number, w: number, h: number, { tab = 0, ...o } = {}) => [
  art(panel(w, h, { tab, vines: false }), { at: place(x, y), ...o }),
  clip(creepers[w > 420 ? 0 : 1], { at: place(x + w + 1, y + 20, 0, -1, 1), ...o }),
  clip(creepers[1], { at: place(x + 2, y + h - 18, 0, 1, -1), ...o }),
];
/** A panel with its heading: { x, y } is its corner on the screen. */
export function board(label: string, x: number, y: number, w: number, h: number, o = {}) {
  const tab = Math.min(0.8, (wide(label, 21) + 56) / w);
  return [...glass(x, y, w, h, { tab, ...o }), ...heading(label, x + (w * (1 - tab)) / 2, y - 12.6, w * tab, 21, o)];
}
/** Dims and covers what lies behind a popup, on the widest phone too. */
export const veil = (a = 0.72) => path(rect(-330, -10, 1300, 500), '#0b2233', { a });
/** A quiet dark card inside a panel. */
export const card = (w: number, h: number, { cut = 9, a = 0.5, line = '#4d97a0' } = {}) =>
  path(plate(0, 0, w, h, cut), '#061d2c', { a }) + path(plate(0, 0, w, h, cut), 'none', { line, w: 1.4, a: 0.55 });
export const sign = (name: string, x: number, y: number, k = 1, colour = ENAMEL[2]) =>
  put(glyph(name, colour), x, y, 0, k);

/** The layers of another file's symbol as it stands on a label: its own pictures, no copies, so an icon always fits its unit.
 * Empty when that symbol does not exist (yet). */
export function likeness(name: string, label = 1, m = [1, 0, 0, 1, 0, 0], alpha = 1) {
  const s = film.symbols[name];
  return !s
    ? []
    : standing(s, frameNumber(s, label)).flatMap((l) => {
        const at = times(m, l.at),
          a = alpha * l.alpha;
        if (a <= 0.02 || l.text) return [];
        if (l.clip) return likeness(l.clip, 1, at, a);
        const picture = film.pictures[l.art].replace(/^<defs>.*?<\/defs>/s, '');
        return picture.includes('opacity="0"') && picture.match(/<path/g).length === 1
          ? []
          : [art(picture, { at, ...(a < 1 ? { alpha: a } : {}) })];
      });
}
const seen = (layers: any) => {
  // bounds of such layers
  const id = sprite({ layers });
  return [id, box(id)];
};
/** A portrait: the figure fitted into w x h round 0, 0, standing on its lower edge. `otherwise` is drawn as long as the figure is missing. */
export function portrait(
  name: string | number | number[] | (() => string) | undefined,
  label: string | number,
  w: string | number | number[] | (() => string) | undefined,
  h: string | number | number[] | (() => string) | undefined,
  otherwise: ByFrame<string>,
  { flip = false, most = 1.4 } = {},
) {
  const found = likeness(name, label),
    [id, b] = seen(found.length ? found : [art(otherwise)]);
  const k = Math.min(w / (b[2] - b[0]), h / (b[3] - b[1]), most);
  return { clip: id, at: place((-(b[0] + b[2]) / 2) * k * (flip ? -1 : 1), h / 2 - b[3] * k, 0, flip ? -k : k, k) };
}
export const standIn = (p: { clip: any; at: any }, o = {}) => clip(p.clip, { at: p.at, ...o });
