import { type PathCommand, parse } from 'opentype.js';
import { FONTS } from '../fonts';
import {
  box,
  closed,
  curl,
  type Edge,
  fade,
  fuse,
  INK,
  leaf,
  limb,
  move,
  type Outline,
  type Picture,
  path,
  paths,
  put,
  solid,
} from './draw';
import { ENAMEL, LANTERN, MOSS, SIGNAL, SPRIG } from './palette';

const font = parse(FONTS.title.file.slice().buffer);

/** Returns the width of a word in the title font at a font size. */
export const wide = (word: string, size = 1): number => font.getAdvanceWidth(word, size);

function outline(commands: readonly PathCommand[]): Outline {
  const contours: Edge[][] = [];
  for (const c of commands) {
    if (c.type === 'M') contours.push([]);
    if (c.type !== 'Z') contours.at(-1)?.push(c.type === 'Q' ? [c.x1, c.y1, c.x, c.y] : [c.x, c.y]);
  }
  return contours.flatMap((edges) => closed(...edges));
}
/** Returns the outlines of a word's letters, centred on x 0. The word is bent: its ends are lower by `arch`. */
function letters(word: string, size: number, arch = 0): Outline[] {
  let end = 0;
  const set = [...word].map((char) => {
    const glyph = font.charToGlyph(char);
    const w = (glyph.advanceWidth ?? 0) * (size / font.unitsPerEm);
    const x = end;
    end += w + size * 0.03;
    return { x, w, d: outline(glyph.getPath(0, 0, size).commands) };
  });
  return set.map(({ x, w, d }) => {
    const u = ((x + w / 2) / end) * 2 - 1;
    return move(d, x - end / 2, arch * u * u, u * arch * 0.32);
  });
}

/**
 * Draws a word as a logo, such as the game's name: letters that are white above and golden below, with a thick lower
 * edge and a green sprig.
 */
export function title(word: string, size = 84): Picture {
  const face = letters(word, size, 10).flat();
  const { y: top, r: right, b: bottom } = box(face);
  const lip = size * 0.1;
  const low = move(face, 0, lip);
  return [
    paths([move(face, 0, lip * 1.5), face], INK, { line: INK, w: size * 0.2 }),
    paths([low, face], SIGNAL[0], { line: SIGNAL[0], w: size * 0.075 }),
    path(face, SIGNAL[1], { line: SIGNAL[1], w: size * 0.075 }),
    path(
      face,
      fade(
        0,
        top,
        0,
        bottom,
        [0, '#ffffff'],
        [0.46, ENAMEL[2]],
        [0.48, LANTERN[2]],
        [0.78, LANTERN[1]],
        [1, LANTERN[0]],
      ),
    ),
    put(
      fuse(
        [
          solid(limb([[0, 6], [-3, -8], ...curl(-12, -15, 9, 10, -1.2, 0.2)], [4.6, 4, 3.4, 2.6, 1.4], 4), MOSS),
          solid(leaf(-1, -2, 24, 13, -24, 0, 0.5), SPRIG),
          solid(leaf(-1, 1, 22, 12, -160, 0, 0.5), SPRIG),
        ],
        2,
      ),
      right - size * 0.98,
      top + (bottom - top) * 0.1,
      0,
      size / 92,
    ),
  ];
}
