// Pictures larger than a cell: stones, fossils, the rock of caves. The film keeps their cells on frames of the back layer's clip
// that no id has. The label on the first of these draws where such a picture fits, row by row: "TT/EE roots".
import type { int } from '../../kernel/asc';

const [BACK, SOLID] = [0, 1];
/** An id that shows nothing. */
const TURN_MARK = 154;
type Letter = readonly [layer: int, ids: readonly int[], share?: number];
const EARTH = [5, 7, 15, 26, 27, 28];
const CAVE = [16, 17, 18, 21];
/** What a letter of such a label stands for, and at how many of such cells a picture may begin. "." is air; a small letter must be
 *  there, but is not drawn. */
const LETTERS: Readonly<Record<string, Letter>> = {
  E: [SOLID, EARTH, 0.14],
  T: [SOLID, [1, 12], 0.3], // turf
  Y: [SOLID, [14], 0.5], // a slope that rises,
  Z: [SOLID, [13], 0.5], // and one that falls
  U: [SOLID, [11], 0.6], // over a cave
  '>': [SOLID, [32]],
  '<': [SOLID, [31]],
  P: [SOLID, [7]], // stones,
  F: [SOLID, [27]], // fossils
  G: [SOLID, [28]], // and crystals in the earth
  C: [BACK, CAVE, 0.8], // the rock behind a cave,
  D: [BACK, CAVE], // at a bend of its rim,
  X: [BACK, [18]], // and what is left of its veins
  W: [BACK, [1, 2, 3, 22, 23, 24, 29]], // a wall behind the fight,
  V: [BACK, [5, 26], 0.6], // its top,
  K: [BACK, [6, 27]], // the left end of that
  M: [BACK, [7, 28]], // and the right one
  // where a cave ends: to the right above, below, above and below on its right; then the same on its left
  a: [BACK, [10, 11, 15]],
  b: [BACK, [12, 15]],
  c: [BACK, [10, 11, 20]],
  d: [BACK, [13, 20]],
  e: [BACK, [8, 9, 14]],
  f: [BACK, [12, 14]],
  g: [BACK, [8, 9, 19]],
  h: [BACK, [13, 19]],
};
/** Cells between two equal pictures, where there are others. A rare one has the level to itself. */
const APART = 11;
const RARE = / rare$/;

interface LabelledFrame {
  readonly name: string | null;
  readonly frame: int;
}
interface Place {
  readonly x: int;
  readonly y: int;
}
interface Picture {
  /** Of letters. */
  readonly rows: readonly (readonly string[])[];
  readonly frame: int;
  readonly isRare: boolean;
  readonly places: Place[];
}
/** Chance that stays the same for a place: 0 to 1. */
function hash(x: int, y: int): number {
  let h = Math.imul(x + 1, 374761393) + Math.imul(y + 1, 668265263);
  h = Math.imul(h ^ (h >>> 13), 1274126177);
  return ((h ^ (h >>> 16)) >>> 0) / 2 ** 32;
}

const isDrawn = (letter: string): boolean => letter in LETTERS && letter < 'a';

type IdAt = (layer: int, x: int, y: int) => int;
/** Levels have fewer rows and columns. */
const MOST = 1024;
export const cellKey = (layer: int, x: int, y: int): int => (layer * MOST + y) * MOST + x;
/**
 * Fills `frames`, by `cellKey`, with those that stand in for the ids' own ones. A level has the same ones each time. Each step places
 * the pictures that stand together in the film and begin alike: who stands first there chooses first.
 */
export function* placeLargePictures(
  frames: Map<int, int>,
  labels: readonly LabelledFrame[],
  idAt: IdAt,
  columns: int,
  rows: int,
): Generator<void> {
  const isAir = (x: int, y: int) =>
    x >= 0 && x < columns && y >= 0 && y < rows && !idAt(BACK, x, y) && [0, TURN_MARK].includes(idAt(SOLID, x, y));
  const fits = (letter: string, x: int, y: int): boolean => {
    const meaning = LETTERS[letter];
    if (!meaning) return isAir(x, y);
    const [layer, ids] = meaning;
    return ids.includes(idAt(layer, x, y)) && (!isDrawn(letter) || !frames.has(cellKey(layer, x, y)));
  };
  const cells = Array.from({ length: columns * rows }, (_, i) => {
    const [x, y] = [i % columns, Math.floor(i / columns)];
    return { x, y, chance: hash(x, y) };
  }).sort((a, b) => a.chance - b.chance);
  yield;
  for (const { start, pictures } of groupsOf(labels)) {
    const share = LETTERS[start]?.[2] ?? 1;
    const corners = [...new Set(pictures.map((picture) => picture.rows[0]?.[0] ?? ''))];
    for (const { x, y } of cells) {
      if (!corners.some((letter) => fits(letter, x, y)) || hash(x + 7, y + 3) >= share) continue;
      const picture = choose(pictures, x, y, share === 1, fits);
      if (!picture) continue;
      picture.places.push({ x, y });
      let { frame } = picture;
      picture.rows.forEach((row, dy) => {
        row.forEach((letter, dx) => {
          const layer = LETTERS[letter]?.[0];
          if (layer !== undefined && isDrawn(letter)) frames.set(cellKey(layer, x + dx, y + dy), frame++);
        });
      });
    }
    yield;
  }
}
function groupsOf(labels: readonly LabelledFrame[]): { start: string; pictures: Picture[] }[] {
  const groups: { start: string; pictures: Picture[] }[] = [];
  for (const { name, frame } of labels) {
    if (!name) continue;
    const start = [...name].find(isDrawn) ?? '';
    const picture = {
      rows: (name.split(' ')[0] ?? '').split('/').map((row) => [...row]),
      frame,
      isRare: RARE.test(name),
      places: [],
    };
    const last = groups[groups.length - 1];
    if (last?.start === start) last.pictures.push(picture);
    else groups.push({ start, pictures: [picture] });
  }
  return groups;
}
/** One that fits and has none of its kind near it; if there `must` be one, else any that fits. */
function choose(
  pictures: readonly Picture[],
  x: int,
  y: int,
  must: boolean,
  fits: (letter: string, x: int, y: int) => boolean,
): Picture | null {
  const first = Math.floor(hash(y, x) * pictures.length);
  let spare: Picture | null = null;
  for (let i = 0; i < pictures.length; i++) {
    const picture = pictures[(first + i) % pictures.length] as Picture;
    const { rows, places, isRare } = picture;
    if (!rows.every((row, dy) => row.every((letter, dx) => fits(letter, x + dx, y + dy)))) continue;
    const isNear = (place: Place) => isRare || (Math.abs(place.x - x) < APART && Math.abs(place.y - y) < APART);
    if (!places.some(isNear)) return picture;
    if (must) spare ??= picture;
  }
  return spare;
}
