// Pictures larger than a cell: stones, fossils, the rock of caves. The film keeps their cells on frames of the back layer's clip
// that no id has. The label on the first of these draws where such a picture fits, row by row: "TT/EE roots".
import type { int } from '../../kernel/asc';

const [BACK, SOLID] = [0, 1];
/** An id that shows nothing. */
const TURN_MARK = 154;
type Letter = readonly [layer: int, ids: readonly int[], share?: number];
const CAVE = [16, 17, 18, 21, 63];
/** What a letter of such a label stands for, and at how many of such cells a picture may begin; without a share it does at each.
 *  "." is air; a small letter must be there, but is not drawn. */
export const LETTERS: Readonly<Record<string, Letter>> = {
  E: [SOLID, [5, 7, 15, 26, 27, 28], 0.14], // earth,
  T: [SOLID, [1, 12], 0.3], // turf,
  Y: [SOLID, [14], 0.5], // a slope that rises,
  Z: [SOLID, [13], 0.5], // and one that falls
  U: [SOLID, [11]], // over a cave
  '>': [SOLID, [32]],
  '<': [SOLID, [31]],
  N: [SOLID, [22]], // a block that stands alone
  I: [SOLID, [30]], // under a gentle slope
  S: [SOLID, [15]], // seams,
  P: [SOLID, [7]], // stones,
  F: [SOLID, [27]], // fossils
  G: [SOLID, [28]], // and crystals in the earth
  C: [BACK, CAVE, 0.8], // the rock behind a cave,
  D: [BACK, CAVE], // at a bend of its rim,
  X: [BACK, [17, 18]], // and what is left of its finds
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

export interface LabelledFrame {
  readonly name: string | null;
  readonly frame: int;
}
/** The ids of a level's blocks. */
export interface Blocks {
  readonly columns: int;
  readonly rows: int;
  idAt(layer: int, x: int, y: int): int;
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
type Fits = (letter: string, x: int, y: int) => boolean;

export const isDrawn = (letter: string): boolean => letter in LETTERS && letter < 'a';
/** Levels have fewer rows and columns. */
const MOST = 1024;
export const cellKey = (layer: int, x: int, y: int): int => (layer * MOST + y) * MOST + x;

/** What is left to chance at a place. */
const [TURN, SHARE, CHOICE] = [1, 2, 3];
/** 0 to 1. A level has the same chances each time, and others than its neighbours. */
function chanceAt(level: int, { x, y }: Place, of: int): number {
  let h = Math.imul(x, 374761393) + Math.imul(y, 668265263) + Math.imul(4 * level + of, 1103515245);
  h = Math.imul(h ^ (h >>> 13), 1274126177);
  return ((h ^ (h >>> 16)) >>> 0) / 2 ** 32;
}

/** Places that a step looks at. */
const STEP = 300;
/**
 * Fills `frames`, by `cellKey`, with those that stand in for the ids' own ones. Pictures that stand together in the film and begin
 * alike share their places; who stands first there chooses first.
 */
export function* placeLargePictures(
  frames: Map<int, int>,
  labels: readonly LabelledFrame[],
  level: int,
  { columns, rows, idAt }: Blocks,
): Generator<void> {
  const isAir = (x: int, y: int) =>
    x >= 0 && x < columns && y >= 0 && y < rows && !idAt(BACK, x, y) && [0, TURN_MARK].includes(idAt(SOLID, x, y));
  const fits: Fits = (letter, x, y) => {
    const meaning = LETTERS[letter];
    if (!meaning) return isAir(x, y);
    const [layer, ids] = meaning;
    return ids.includes(idAt(layer, x, y)) && (!isDrawn(letter) || !frames.has(cellKey(layer, x, y)));
  };
  const places = Array.from({ length: columns * rows }, (_, i) => {
    const place = { x: i % columns, y: Math.floor(i / columns) };
    return { ...place, turn: chanceAt(level, place, TURN) };
  }).sort((a, b) => a.turn - b.turn);
  for (const { start, pictures } of groupsOf(labels)) {
    const share = LETTERS[start]?.[2];
    const corners = [...new Set(pictures.map((picture) => picture.rows[0]?.[0] ?? ''))];
    for (const [i, place] of places.entries()) {
      if (i % STEP === 0) yield;
      if (!corners.some((letter) => fits(letter, place.x, place.y))) continue;
      if (share && chanceAt(level, place, SHARE) >= share) continue;
      const first = Math.floor(chanceAt(level, place, CHOICE) * pictures.length);
      const picture = choose([...pictures.slice(first), ...pictures.slice(0, first)], place, !share, fits);
      if (picture) lay(picture, place, frames);
    }
  }
}
function groupsOf(labels: readonly LabelledFrame[]): { start: string; pictures: Picture[] }[] {
  const groups: { start: string; pictures: Picture[] }[] = [];
  for (const { name, frame } of labels) {
    if (!name) continue;
    const start = [...name].find(isDrawn) ?? '';
    const rows = (name.split(' ')[0] ?? '').split('/').map((row) => [...row]);
    const picture = { rows, frame, isRare: RARE.test(name), places: [] };
    const last = groups[groups.length - 1];
    if (last?.start === start) last.pictures.push(picture);
    else groups.push({ start, pictures: [picture] });
  }
  return groups;
}
/** The first one that fits and has none of its kind near it; if there `must` be one, else the first that fits. */
function choose(pictures: readonly Picture[], { x, y }: Place, must: boolean, fits: Fits): Picture | undefined {
  const fitting = pictures.filter(({ rows }) =>
    rows.every((row, dy) => row.every((letter, dx) => fits(letter, x + dx, y + dy))),
  );
  const isNear = (place: Place) => Math.abs(place.x - x) < APART && Math.abs(place.y - y) < APART;
  const fresh = fitting.find(({ isRare, places }) => !places.some((place) => isRare || isNear(place)));
  return fresh ?? (must ? fitting[0] : undefined);
}
function lay({ rows, places, frame: first }: Picture, place: Place, frames: Map<int, int>): void {
  places.push(place);
  let frame = first;
  rows.forEach((row, dy) => {
    row.forEach((letter, dx) => {
      const layer = LETTERS[letter]?.[0];
      if (layer !== undefined && isDrawn(letter)) frames.set(cellKey(layer, place.x + dx, place.y + dy), frame++);
    });
  });
}
