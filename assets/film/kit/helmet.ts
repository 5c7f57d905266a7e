// Helmets. Soldiers, drivers and pilots wear them. They are seen from the right.
import { fuse, INK, type Items, leaf, lit, oval, type Picture, path, poly, type Ramp, rect, solid } from './draw';
import { ENAMEL, GEAR, LANTERN, SIGNAL, SPRIG, VISOR } from './palette';

/** The two green leaves that all soldiers and vehicles wear. `sway` rotates them, in degrees. */
export const sprig = (x: number, y: number, size = 1, sway = 0) => [
  solid(leaf(x, y, 11 * size, 5.5 * size, -152 + sway, 0, 0.5), SPRIG),
  solid(leaf(x, y, 12 * size, 6 * size, -108 + sway, 0, 0.5), SPRIG),
];

/** A decoration of the helmet: what is drawn behind its shell, on the shell behind the visor, and over everything. */
interface Crest {
  behind?: Items;
  on?: Items;
  over?: Items;
}
/** The decorations give each soldier a silhouette of his own. */
const CRESTS = {
  band: (accent) => ({ on: [path(poly('-10.5 -15 2, -6 -18.6 2, 11 -15.6 1, 12 -12.6 1, -11 -11.6 1'), accent[1])] }),
  ridge: (accent) => ({
    on: [solid(poly('-9 -17.5 2, -3 -22.5 3, 7 -22.5 3, 13 -15 2, 15 -14 1, -10.5 -14 1'), accent)],
  }),
  hood: (accent) => ({
    on: [solid(poly('-12 1 2, -13 -13 8, -4 -22 8, 6 -21.5 6, 3 -17 4, -4 -14 4, -4 1 2'), accent)],
  }),
  fin: (accent) => ({
    behind: [solid(poly('-3 -19 1, -14 -24 1, -10 -12 1'), accent)],
    on: [path(poly('-11 -13 3, -4 -19.6 6, -1 -19.6 1, -6 -11 3'), accent[1])],
  }),
  knob: (accent) => ({
    behind: [
      solid(rect(3.4, -25, 2.6, 8), GEAR),
      solid(rect(0.6, -28, 8.2, 2.8, 1), accent),
      solid(rect(-0.6, -24, 10.6, 2.8, 1), accent),
    ],
    over: [path(poly('-7.5 -18 2, 8.5 -18.6 2, 11.4 -14.6 1, -10.4 -14.6 1'), accent[1])],
  }),
  bandana: () => ({
    behind: [solid(poly('-9 -16 1, -24 -17 1, -20 -12.5 1, -26 -7 1, -9 -10 1'), SIGNAL)],
    over: [
      path(poly('-11.2 -15.4 1, -8.4 -18 2, 11.4 -17 2, 12.6 -13 1, -11.4 -10.8 1'), SIGNAL[1]),
      path(poly('-11.4 -12.4, 12.6 -14.4, 12.6 -13, -11.4 -10.8'), SIGNAL[0]),
    ],
  }),
  cap: (accent) => ({
    over: [
      solid(poly('-11 -15 1, -15 -22 3, -5 -28 5, 9 -27.5 4, 14 -20 2, 12 -15 1'), accent, 0.36, 0.9),
      path(rect(-11, -17.4, 23.4, 3.4, 1), GEAR[0]),
      solid(poly('5 -16.4 1, 14 -16.4 2, 20 -12 1.5, 8 -13 1'), GEAR), // peak
      path(poly('4 -25.6, 7.4 -21.6, 4 -17.6, 0.6 -21.6'), LANTERN[1]), // badge
    ],
  }),
  hat: () => ({
    over: [
      solid(poly('-8 -15 1, -6 -26 4, 0 -24 2, 7 -26.4 4, 10 -15 1'), GEAR, 0.2, 0.8),
      path(rect(-8, -18.4, 17.6, 3, 0.5), SIGNAL[1]),
      solid(poly('-18 -13 2, -8 -16.4 3, 11 -16.4 3, 20 -11 2, 10 -12.2 2, -8 -12.2 2'), GEAR, 0.3, 0.7), // brim
    ],
  }),
  scarf: (accent) => ({
    behind: [solid(poly('-6 -4 2, -20 -8 2, -17 -3 1, -24 2 2, -8 3 2'), SIGNAL)],
    over: [
      solid(poly('-12 1 2, -13 -13 8, -7 -24 5, 6 -21.5 6, 9 -15.5 3, -3 -14.4 4, -4 1 2'), accent), // hood
      solid(poly('-11 -5 3, 2 -3.6 1, 14.4 -4.6 2, 12 2.4 4, -10 3 3'), SIGNAL, 0.3, 0.7),
    ],
  }),
  muffs: (accent) => ({
    over: [
      solid(poly('-11 -10 2, -9 -21 7, 3 -24 4, 12 -20 5, 14.4 -13.4 1, -3 -14 2, -5 -10 1'), GEAR, 0.26, 0.8),
      path(poly('-6 -20.6, -1.6 -22.6, -4 -14, -8.6 -13'), accent[1]),
    ],
  }),
} satisfies Record<string, (accent: Ramp) => Crest>;

/** Anyone with a helmet, including drivers and pilots. */
export interface Crew {
  accent: Ramp;
  /** The decoration of the helmet. */
  crest: keyof typeof CRESTS;
}
/** The outlines of the helmet. */
export const HELMET = {
  shell: '-10 0 4, -11.5 -12 9, -4 -20 8, 6 -20 8, 12.5 -13 5, 12 0 4',
  glass: '-1 -13.5 4, 14.5 -13.5 3, 14.5 -4 4, 1 -4 4',
  glint: '7 -12, 11 -12, 8.4 -6 1, 5.4 -6 1',
  glimmer: '12.4 -12, 13.4 -12, 11.2 -6.5, 10.2 -6.5',
};
/** Draws a head with its helmet. If `off` is true, the visor is dark. `sway` rotates the leaves on it, in degrees. */
export function head({ accent, crest }: Crew, { off = false, sway = 0 } = {}): Picture {
  const { behind = [], on = [], over = [] }: Crest = CRESTS[crest](accent);
  const glass = poly(HELMET.glass);
  return fuse([
    ...sprig(-5, -16, 0.95, sway),
    ...behind,
    solid(poly(HELMET.shell), ENAMEL, 0.26, 0.8),
    ...on,
    { d: glass, fill: off ? GEAR[0] : lit(glass, [VISOR[0], VISOR[0], VISOR[1]], 0.2, 0.6), line: INK, w: 1.2 },
    !off && path(poly(HELMET.glint), VISOR[2]),
    !off && path(poly(HELMET.glimmer), VISOR[2], { a: 0.7 }),
    { d: oval(-5, -7, 3.2), fill: accent[0] },
    path(oval(-5, -7.6, 2.2), accent[1]),
    ...over,
  ]);
}
