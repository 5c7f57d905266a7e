// Replaces the usual pictures of blocks by large ones that cover several cells, such as stones, fossils and cave walls.
// Each cell of a large picture is a frame of the back layer's clip. The label of its first frame is a pattern of the
// blocks that the picture needs, row by row: "TT/EE roots" fits two cells of turf above two of earth. The text after
// the space only names the picture.
import type { int } from '../../kernel/asc';
import { BACK, SOLID } from '../battlefield/layers';
import { backIds, solidIds } from '../tables/BlockConfig';

type Letter = readonly [layer: int, ids: readonly int[], share?: number];
const CAVE = backIds('earth -, earth - spot');
/**
 * The letters of the patterns in frame labels, each with the layer and the ids of the blocks that match it. "." stands
 * for air. Cells with lower-case letters must match, but keep their usual pictures. The third value makes pictures
 * rarer: if their pattern begins with the letter, only this share of the cells is tried, chosen at random.
 */
export const LETTERS: Readonly<Record<string, Letter>> = {
  E: [SOLID, solidIds('earth -, earth - stones, bedrock -, bedrock - fossils, bedrock - crystals, turf -'), 0.14],
  T: [SOLID, solidIds('turf T, earth T'), 0.3],
  Y: [SOLID, solidIds('slope rises-45'), 0.5],
  Z: [SOLID, solidIds('slope falls-45'), 0.5],
  U: [SOLID, solidIds('earth B')], // the ceiling of a cave
  '>': [SOLID, solidIds('ceiling upper-right')], // a ceiling that slopes down to the right
  '<': [SOLID, solidIds('ceiling upper-left')], // a ceiling that slopes up to the right
  N: [SOLID, solidIds('turf TRB')],
  S: [SOLID, solidIds('turf -')], // earth with layers of clay
  P: [SOLID, solidIds('earth - stones')],
  F: [SOLID, solidIds('bedrock - fossils')],
  G: [SOLID, solidIds('bedrock - crystals')],
  C: [BACK, CAVE, 0.8], // the back wall of a cave
  D: [BACK, CAVE], // the back wall of a cave, with a cell of air at one of its corners
  X: [BACK, backIds('earth - spot')], // the back wall of a cave, where no larger picture has been placed
  W: [BACK, backIds('stone -, stone - curl')], // a wall in the background
  V: [BACK, backIds('stone T'), 0.6], // the top of a wall in the background
  K: [BACK, backIds('stone TL')], // the left end of a wall's top
  M: [BACK, backIds('stone TR')], // the right end of a wall's top
  // the edges of a cave's back wall
  a: [BACK, backIds('cave R, cave TR')], // with air on the right and more wall below
  b: [BACK, backIds('cave T, cave TR')], // with air above and more wall on the left
  c: [BACK, backIds('cave R, cave BR')], // with air on the right and more wall above
  d: [BACK, backIds('cave B, cave BR')], // with air below and more wall on the left
  e: [BACK, backIds('cave L, cave TL')], // with air on the left and more wall below
  f: [BACK, backIds('cave T, cave TL')], // with air above and more wall on the right
  g: [BACK, backIds('cave L, cave BL')], // with air on the left and more wall above
  h: [BACK, backIds('cave B, cave BL')], // with air below and more wall on the right
};
/** The ids of cells where nothing is visible. */
const AIR = [0, ...solidIds('nothing')];
/** Equal pictures are at least this many cells apart if another picture fits as well. */
const MIN_DISTANCE = 11;
/** Labels of pictures that appear only once in a level end like this. */
const RARE = / rare$/;

export interface LabelledFrame {
  readonly name: string | null;
  readonly frame: int;
}
/** The map of a level. */
export interface LevelMap {
  readonly columns: int;
  readonly rows: int;
  /** Returns the id of the block or object in a cell of a layer. 0: the cell is empty. */
  idAt(layer: int, x: int, y: int): int;
}
interface Place {
  readonly x: int;
  readonly y: int;
}
interface Picture {
  /** The blocks that the picture needs, row by row: a letter of `LETTERS` for each cell, or "." for air. */
  readonly rows: readonly (readonly string[])[];
  readonly frame: int;
  readonly isRare: boolean;
  /** The cells where the picture has been placed: the upper left corner of each copy. */
  readonly places: Place[];
}
type Fits = (letter: string, x: int, y: int) => boolean;

/** Returns false for lower-case letters and ".": their cells must match the pattern, but keep their usual pictures. */
export const isDrawn = (letter: string): boolean => letter in LETTERS && letter < 'a';
/** More than the rows or columns of any level, so that `cellKey` is different for each cell. */
const MAX_CELLS = 1024;
/** Returns a number that identifies a cell of a layer. */
export const cellKey = (layer: int, x: int, y: int): int => (layer * MAX_CELLS + y) * MAX_CELLS + x;

/**
 * Which random number `chanceAt` returns for a cell. ORDER decides how early the cell is tried, SHARE whether a picture
 * may begin there, and CHOICE which picture is tried first.
 */
const [ORDER, SHARE, CHOICE] = [1, 2, 3];
/**
 * Returns a number from 0 to 1 that looks random, but is always the same for the same arguments. So a level looks the
 * same each time. `purpose` is ORDER, SHARE or CHOICE.
 */
function chanceAt(level: int, { x, y }: Place, purpose: int): number {
  let h = Math.imul(x, 374761393) + Math.imul(y, 668265263) + Math.imul(4 * level + purpose, 1103515245);
  h = Math.imul(h ^ (h >>> 13), 1274126177);
  return ((h ^ (h >>> 16)) >>> 0) / 2 ** 32;
}

/** The number of cells that `placeLargePictures` checks in each step. */
const PLACES_PER_STEP = 300;
/**
 * Chooses the large pictures of a level. Stores the new frame of each replaced cell in `frames`, by `cellKey`.
 * `labels` are the labelled frames of the pictures. The pictures of a group (`groupsOf`) compete: at each cell where
 * several of them fit, one is chosen at random. Groups with earlier frames are placed first.
 */
export function* placeLargePictures(
  frames: Map<int, int>,
  labels: readonly LabelledFrame[],
  level: int,
  { columns, rows, idAt }: LevelMap,
): Generator<void> {
  const isAir = (x: int, y: int) =>
    x >= 0 && x < columns && y >= 0 && y < rows && !idAt(BACK, x, y) && AIR.includes(idAt(SOLID, x, y));
  const fits: Fits = (letter, x, y) => {
    const meaning = LETTERS[letter];
    if (!meaning) return isAir(x, y);
    const [layer, ids] = meaning;
    return ids.includes(idAt(layer, x, y)) && (!isDrawn(letter) || !frames.has(cellKey(layer, x, y)));
  };
  const places = Array.from({ length: columns * rows }, (_, i) => {
    const place = { x: i % columns, y: Math.floor(i / columns) };
    return { ...place, order: chanceAt(level, place, ORDER) };
  }).sort((a, b) => a.order - b.order);
  for (const { start, pictures } of groupsOf(labels)) {
    const share = LETTERS[start]?.[2];
    const corners = [...new Set(pictures.map((picture) => picture.rows[0]?.[0] ?? ''))];
    for (const [i, place] of places.entries()) {
      if (i % PLACES_PER_STEP === 0) yield;
      if (!corners.some((letter) => fits(letter, place.x, place.y))) continue;
      if (share && chanceAt(level, place, SHARE) >= share) continue;
      const first = Math.floor(chanceAt(level, place, CHOICE) * pictures.length);
      const picture = choose([...pictures.slice(first), ...pictures.slice(0, first)], place, !share, fits);
      if (picture) placePicture(picture, place, frames);
    }
  }
}
/**
 * Groups consecutive pictures whose patterns begin with the same letter, `start`. Lower-case letters and "." at the
 * beginning of a pattern are skipped.
 */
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
/**
 * Returns the first picture that fits and has no equal one nearby. If there is none and `must` is true, returns the
 * first one that fits.
 */
function choose(pictures: readonly Picture[], { x, y }: Place, must: boolean, fits: Fits): Picture | undefined {
  const fitting = pictures.filter(({ rows }) =>
    rows.every((row, dy) => row.every((letter, dx) => fits(letter, x + dx, y + dy))),
  );
  const isNear = (place: Place) => Math.abs(place.x - x) < MIN_DISTANCE && Math.abs(place.y - y) < MIN_DISTANCE;
  const fresh = fitting.find(({ isRare, places }) => !places.some((place) => isRare || isNear(place)));
  return fresh ?? (must ? fitting[0] : undefined);
}
function placePicture({ rows, places, frame: first }: Picture, place: Place, frames: Map<int, int>): void {
  places.push(place);
  let frame = first;
  rows.forEach((row, dy) => {
    row.forEach((letter, dx) => {
      const layer = LETTERS[letter]?.[0];
      if (layer !== undefined && isDrawn(letter)) frames.set(cellKey(layer, place.x + dx, place.y + dy), frame++);
    });
  });
}
