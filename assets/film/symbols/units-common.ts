// Clips and functions that all units share: the teleport beam, the electric shock, the glint on a visor, and how a
// picture is measured.

import { TURNING_PARTS } from '../../../src/game/general/labels';
import { art, bump, clip, ease, fall, glide, type LayerOptions, loop, sprite, symbol, symbolOrSprite } from '../format';
import {
  type Colour,
  type Fill,
  fade,
  fuse,
  leaf,
  oval,
  type Picture,
  path,
  pathsOf,
  poly,
  solid,
  stroke,
} from '../kit/draw';
import { SPRIG, VISOR } from '../kit/palette';
import { sparks } from '../makers';
import { type Matrix, place } from '../matrix';
import { type Bounds, pictureBox } from '../measure';

/** A column of light with its foot on y 32, narrower at the top. */
const column = (w: number, fill: Fill) => path(poly(`${-w * 0.5} -74, ${w * 0.5} -74, ${w} 32, ${-w} 32`), fill);
const light = (colour: Colour, a: number) =>
  fade(0, -74, 0, 32, [0, colour, 0], [0.4, colour, a * 0.7], [1, colour, a]);
const halo = [stroke(oval(0, 0, 20, 5.4), VISOR[2], 3.4), stroke(oval(0, 0, 20, 5.4), '#ffffff', 1.2)];
const LEAF = fuse([solid(leaf(-5, 0, 10, 5.4, 0), SPRIG)], 1.2);
symbol('teleporteffect_751', {
  frames: 25,
  layers: [
    art(column(20, light(VISOR[2], 0.75)), {
      at: (frame) => place(0, 0, 0, 0.15 + bump(frame, 0, 25) * 0.95, 1),
    }),
    art(column(9, light('#ffffff', 0.95)), { at: (frame) => place(0, 0, 0, 0.1 + bump(frame, 2, 24), 1) }),
    [0, 1, 2].map((i) =>
      art(halo, {
        on: `${1 + i * 4}-${15 + i * 4}`,
        at: (frame) =>
          place(0, 30 - ((frame - 1 - i * 4) / 14) ** 1.3 * 88, 0, 1.1 - ((frame - 1 - i * 4) / 14) * 0.55),
        alpha: (frame) => Math.min(1, bump(frame, i * 4, 16 + i * 4) * 1.6),
      }),
    ),
    [-15, 12, -6, 17, 2].map((x, i) =>
      art(LEAF, {
        on: `${2 + i * 3}-${12 + i * 3}`,
        at: (frame) => {
          const u = (frame - 2 - i * 3) / 10;
          return place(x + Math.sin(u * 5 + i) * 5, 26 - u * 74, i * 70 + u * 260, 0.6 + 0.5 * Math.sin(u * Math.PI));
        },
        alpha: (frame) => Math.min(1, 2 * (1 - (frame - 2 - i * 3) / 10)),
      }),
    ),
  ],
});
/**
 * A unit that teleports. It disappears within 25 frames and reappears from frame 26 on; the battle moves it in between.
 * `foot` is the y of its soles, `wide` stretches the beam.
 */
export const teleport = (name: string | undefined, figure: Picture, { wide = 1, foot = 32 } = {}) => {
  const at = place(0, foot - 32, 0, wide, 1);
  const spec = {
    frames: 51,
    layers: [
      art(figure, { on: '1-25', at: glide([0, 0], [0, -14, 0, 0.2, 1.3], ease.in), alpha: fall((t) => 1 - t * t) }),
      art(figure, { on: '26-51', at: glide([0, -14, 0, 0.2, 1.3], [0, 0], ease.out), alpha: fall((t) => t) }),
      clip('teleporteffect_751', { on: '1-25', at }),
      clip('teleporteffect_751', { on: '26-50', at }),
    ],
  };
  return symbolOrSprite(name, spec, [51]);
};
const jolt = [1, 2, 3].map((n) => sparks(n)); // all units share these three pictures
/** A unit that a tesla weapon has hit. It trembles and flashes blue in a loop of six frames. */
export const shocked = (figure: Picture, { wide = 1, at = place(0, 0, 0, wide, 1) } = {}) =>
  sprite({
    frames: 6,
    layers: [
      art(figure, {
        tint: loop((t) => (t < 0.5 ? [0.45, 0.55, 1] : [1, 1, 1])),
        at: (frame) => place(frame % 2 ? -0.8 : 0.8, 0),
      }),
      art((frame) => jolt[(frame - 1) >> 1], { at }),
    ],
  });

/** The states of a unit that can act. */
export const ALIVE = ['idle', 'move', 'fire', 'aiming'];
/** Returns the states in which a part that turns with the aim is visible. `unit` is the name of the unit's symbol. */
export const visibleStates = (unit: string, part: string): string[] => TURNING_PARTS[unit]?.[part]?.split(' ') ?? ALIVE;
/**
 * Returns the options of a layer that shows such a part. If the battle hides the part in some states, it also exists,
 * hidden, while the unit dies.
 */
export function turning(unit: string, part: string): LayerOptions {
  const visible = visibleStates(unit, part);
  const states = TURNING_PARTS[unit] ? [...ALIVE, 'die'] : ALIVE;
  const alpha = Object.fromEntries(states.map((state) => [state, Number(visible.includes(state))]));
  return { name: part, on: states.join(' '), alpha };
}

/** A light that crosses a visor at the start of each loop. */
export const glint = (t: number): Picture =>
  t < 0.12
    ? path(poly(`${2 + t * 60} -12, ${5 + t * 60} -12, ${3 + t * 60} -6, ${t * 60} -6`), '#ffffff', { a: 0.9 })
    : [];

/** Returns the left, top, right and bottom of a picture that a matrix has transformed. */
export const extent = (picture: Picture, matrix: Matrix): Bounds =>
  pictureBox(pathsOf(picture), matrix) ?? [0, 0, 0, 0];
/** Returns the lowest y of a transformed picture. With it, wrecks and fallen soldiers lie exactly on the ground. */
export const lowest = (picture: Picture, matrix: Matrix): number => extent(picture, matrix)[3];
