// What all units share: the teleport beam, the shock, the plain state clip of a type that has no parts.
import { art, clip, ease, fall, glide, loop, type Matrix, place, sprite, symbol } from '../format';
import { path, poly, type Svg } from '../kit/draw';
import { VISOR } from '../kit/palette';
import { death, sparks } from '../makers';
import { type Bounds, pictureBox } from '../measure';

const beam = (t: number) => {
  const w = 16 * Math.sin(Math.PI * Math.min(1, t * 1.02)) + 1,
    d = poly([
      [-w, -60],
      [w, -60],
      [w, 32],
      [-w, 32],
    ]);
  return (
    path(d, VISOR[2], { a: 0.45 }) +
    path(
      poly([
        [-w * 0.45, -60],
        [w * 0.45, -60],
        [w * 0.45, 32],
        [-w * 0.45, 32],
      ]),
      '#ffffff',
      { a: 0.8 },
    )
  );
};
death('teleporteffect_751', 25, beam);
/** Gone after 25 frames, back from 26 on: the battle moves the unit in between. `foot` = y of the soles, `wide` widens the beam. */
export const teleport = (name: string | undefined, figure: Svg, { wide = 1, foot = 32 } = {}) => {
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
  return name ? symbol(name, spec) : sprite({ ...spec, stops: [51] });
};
const jolt = [1, 2, 3].map((n) => sparks(n)); // the same three bolts for everybody
/** Held by a tesla: blue and trembling, six frames for ever. */
export const shocked = (figure: Svg, { wide = 1, at = place(0, 0, 0, wide, 1) } = {}) =>
  sprite({
    frames: 6,
    layers: [
      art(figure, {
        tint: loop((t) => (t < 0.5 ? [0.45, 0.55, 1] : [1, 1, 1])),
        at: (f) => place(f % 2 ? -0.8 : 0.8, 0),
      }),
      art((f) => jolt[(f - 1) >> 1], { at }),
    ],
  });

/** A light runs over a visor at the start of each round. */
export const glint = (t: number): Svg =>
  t < 0.12
    ? path(
        poly([
          [2 + t * 60, -12],
          [5 + t * 60, -12],
          [3 + t * 60, -6],
          [t * 60, -6],
        ]),
        '#ffffff',
        { a: 0.9 },
      )
    : '';

/** Left, top, right and bottom of a picture under a matrix. */
export const extent = (picture: Svg, matrix: Matrix): Bounds => pictureBox(picture, matrix) ?? [0, 0, 0, 0];
/** Its lowest point: wrecks and fallen soldiers are laid exactly on the ground with it. */
export const lowest = (picture: Svg, matrix: Matrix): number => extent(picture, matrix)[3];
