import type { FilmSymbol } from '../../assets/film/format';
import { type Bounds, box, join } from '../../assets/film/measure';

/** The scale of pictures, unless they would become too large. */
const SCALE = 2;
/** The longest side of a picture, in pixels. */
const LARGEST = 720;
/** The part of the stage that the widest phone shows: left, top, right and bottom. */
const STAGE: Bounds = [-320, 0, 960, 480];

/** The part of a symbol that a picture shows, and the picture's size. */
export interface View {
  bounds: Bounds;
  scale: number;
  width: number;
  height: number;
}
/** Returns one view that fits all these frames. */
export function viewOf({ name }: FilmSymbol, frames: readonly number[]): View {
  const all = frames.map((frame) => box(name, frame)).reduce(join, null) ?? [-10, -10, 10, 10];
  const bounds: Bounds = name === 'MainTimeline' ? STAGE : [all[0] - 3, all[1] - 3, all[2] + 3, all[3] + 3];
  const [w, h] = [bounds[2] - bounds[0], bounds[3] - bounds[1]];
  const scale = Math.min(SCALE, LARGEST / Math.max(w, h));
  return { bounds, scale, width: Math.ceil(w * scale), height: Math.ceil(h * scale) };
}
/** Returns an SVG picture with this content. */
export const framed = (content: string, { bounds: [left, top], scale, width, height }: View): string => {
  const box = `viewBox="${left} ${top} ${width / scale} ${height / scale}" width="${width}" height="${height}"`;
  return `<svg xmlns="http://www.w3.org/2000/svg" ${box}>${content}</svg>`;
};
