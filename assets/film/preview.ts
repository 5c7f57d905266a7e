// Draws symbols as SVG straight from the authored data, as a reference for what the game must show.
import { type FilmSymbol, film, frameNumber, standing, type Text } from './format';
import type { Svg } from './kit/draw';

export interface Moment {
  /** Frames or labels of children, by the children's names. */
  pick?: Readonly<Record<string, string | number>>;
  /** Number of frames that the clip has played. Without it, children show frame 1. */
  age?: number;
  /** Makes transparent areas visible. */
  zones?: boolean;
}

const escaped = (text: string): string => text.replace(/&/g, '&amp;').replace(/</g, '&lt;');
const pen = document.createElement('canvas').getContext('2d') as CanvasRenderingContext2D;
/** Breaks text into lines as the browser does. */
function linesOf(text: string, room: number): string[] {
  return text.split('\n').flatMap((paragraph) => {
    const lines: string[] = [];
    for (const word of paragraph.split(' ')) {
      const longer = lines.length ? `${lines[lines.length - 1]} ${word}` : word;
      if (lines.length && pen.measureText(longer).width <= room) lines[lines.length - 1] = longer;
      else lines.push(word);
    }
    return lines;
  });
}
const ANCHORS = { left: 'start', center: 'middle', right: 'end' };
const PADDING = 2;
/** Draws a text field. The page must provide fonts with the names "title", "body" and "digits". */
function field({ first, font, size, colour, align, w, h, lines: wraps }: Text): Svg {
  pen.font = `${size}px ${font}`;
  const { fontBoundingBoxAscent: up, fontBoundingBoxDescent: down } = pen.measureText('');
  const x = { left: PADDING, center: w / 2, right: w - 2 * PADDING }[align];
  const lines = linesOf(first, wraps ? w - 2 * PADDING : Number.POSITIVE_INFINITY).map(
    (line, i) => `<text x="${x}" y="${PADDING + up + i * (up + down)}">${escaped(line)}</text>`,
  );
  const look = `font-family="${font}" font-size="${size}" fill="${colour}" text-anchor="${ANCHORS[align]}"`;
  return `<svg width="${w}" height="${h}" ${look} style="font-variant-ligatures:none">${lines.join('')}</svg>`;
}

/** Returns the frame of a clip after it has played for `age` frames. It ends at the first stop, or else loops. */
function frameAtAge({ frames, stops = [] }: FilmSymbol, age: number): number {
  const end = Math.min(...stops);
  return stops.length ? Math.min(1 + age, end, frames) : 1 + (age % frames);
}

/** Draws a symbol on a frame. Opacity is applied to each picture in it, not to the clip as a whole. */
export function draw(name: string, frame = 1, moment: Moment = {}, opacity = 1): Svg {
  const symbol = film.symbols[name];
  if (!symbol) throw new Error(`there is no symbol ${name}`);
  const { pick = {}, age, zones } = moment;
  return standing(symbol, frame)
    .map(({ name: child = '', art, text, clip = '', at, alpha, tint, since }) => {
      const shown = opacity * alpha;
      if (shown <= 0) return '';
      let content = '';
      if (art) {
        content = film.pictures[art] ?? '';
        if (zones)
          content = content.replace(/fill="#ff00ff" opacity="0"/g, 'fill="none" stroke="#ff00ff" stroke-width="0.7"');
      } else if (text) content = field(text);
      else {
        const inner = film.symbols[clip];
        const own = age === undefined ? undefined : Math.max(0, age - (since - 1));
        const picked = pick[child];
        const on = !inner ? 1 : picked !== undefined ? frameNumber(inner, picked) : own ? frameAtAge(inner, own) : 1;
        content = draw(clip, on, { ...moment, age: own }, shown);
      }
      const fade = shown < 1 && !clip ? ` opacity="${shown}"` : '';
      if (!tint) return `<g transform="matrix(${at.join(' ')})"${fade}>${content}</g>`;
      const [r, g, b] = tint;
      const id = `tint${tint.join('-').replace(/\./g, '_')}`;
      const values = `${r} 0 0 0 0 0 ${g} 0 0 0 0 0 ${b} 0 0 0 0 0 1 0`;
      const filter = `<filter id="${id}" color-interpolation-filters="sRGB"><feColorMatrix values="${values}"/></filter>`;
      return `${filter}<g transform="matrix(${at.join(' ')})"${fade} filter="url(#${id})">${content}</g>`;
    })
    .join('');
}

/** Returns the frames that are worth a look: all independent ones, or else those with labels, or else five moments. */
export function interesting({ frames, labels, cells }: FilmSymbol): number[] {
  if (cells) return Array.from({ length: frames }, (_, i) => i + 1);
  const named = new Set([1, ...Object.values(labels)]);
  const moments = new Set([0, 0.25, 0.5, 0.75, 1].map((t) => 1 + Math.round(t * (frames - 1))));
  return [...(named.size > 1 ? named : moments)].sort((a, b) => a - b);
}
