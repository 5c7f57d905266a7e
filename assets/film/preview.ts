// Draws symbols as SVG from the data in `film`, without the runtime. The result shows what the game must look like.
import { type FilmSymbol, film, standing, type Text } from './format';
import { svg } from './svg';

export interface Moment {
  /**
   * How many frames ago the symbol appeared. Its animated children are drawn as they look after this time. By default,
   * they are on frame 1.
   */
  age?: number;
  /** Draws the outlines of transparent areas, such as those that the game measures. */
  zones?: boolean;
}

const escaped = (text: string): string => text.replace(/&/g, '&amp;').replace(/</g, '&lt;');
const pen = document.createElement('canvas').getContext('2d')!;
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
/** The distance between the edge of a text field and its text. */
const PADDING = 2;
/** Draws a text field. The page must provide fonts with the names "title", "body" and "digits". */
function field({ first, font, size, colour, align, w, h, lines: wraps }: Text): string {
  pen.font = `${size}px ${font}`;
  const { fontBoundingBoxAscent: up, fontBoundingBoxDescent: down } = pen.measureText('');
  const x = { left: PADDING, center: w / 2, right: w - 2 * PADDING }[align];
  const lines = linesOf(first, wraps ? w - 2 * PADDING : Number.POSITIVE_INFINITY).map(
    (line, i) => `<text x="${x}" y="${PADDING + up + i * (up + down)}">${escaped(line)}</text>`,
  );
  const look = `font-family="${font}" font-size="${size}" fill="${colour}" text-anchor="${ANCHORS[align]}"`;
  return `<svg width="${w}" height="${h}" ${look} style="font-variant-ligatures:none">${lines.join('')}</svg>`;
}

/**
 * Returns the frame that a clip shows after `age` frames. It stays on the first of its stops; without any, it loops.
 */
function frameAtAge({ frames, stops = [] }: FilmSymbol, age: number): number {
  const end = Math.min(...stops);
  return stops.length ? Math.min(1 + age, end, frames) : 1 + (age % frames);
}

/** How `zones` draws a transparent path. */
const ZONE = { a: 1, fill: null, line: '#ff00ff', w: 0.7 };
/** Draws a frame of a symbol. `opacity` is applied to each picture in it and not to the whole, as in the runtime. */
export function draw(name: string, frame = 1, moment: Moment = {}, opacity = 1): string {
  const symbol = film.symbols[name];
  if (!symbol) throw new Error(`there is no symbol ${name}`);
  const { age, zones } = moment;
  return standing(symbol, frame)
    .map(({ art, text, clip = '', at, alpha, tint, since }) => {
      const shown = opacity * alpha;
      if (shown <= 0) return '';
      let content = '';
      if (art) {
        const paths = film.pictures[art] ?? [];
        content = svg(zones ? paths.map((path) => (path.a ? path : { ...path, ...ZONE })) : paths);
      } else if (text) content = field(text);
      else {
        const inner = film.symbols[clip];
        const childAge = age === undefined ? undefined : Math.max(0, age - (since - 1));
        content = draw(clip, inner && childAge ? frameAtAge(inner, childAge) : 1, { ...moment, age: childAge }, shown);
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

/**
 * Returns the frames of a symbol that a preview should show: all if they are independent pictures, otherwise frame 1
 * and those with labels, or five frames from the first to the last if there are no labels.
 */
export function interesting({ frames, labels, cells }: FilmSymbol): number[] {
  if (cells) return Array.from({ length: frames }, (_, i) => i + 1);
  const named = new Set([1, ...Object.values(labels)]);
  const moments = new Set([0, 0.25, 0.5, 0.75, 1].map((t) => 1 + Math.round(t * (frames - 1))));
  return [...(named.size > 1 ? named : moments)].sort((a, b) => a - b);
}
