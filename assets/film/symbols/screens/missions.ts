// Pictures for the briefings, 190 x 186 pixels: one of five landscapes, captives, and the mission's main enemy, as
// in the battle. The line `picture` in a mission's map (assets/levels/maps/) says what its picture shows.

import { pictures } from 'missions';
import { art, during, group, type LayerSpec, sprite } from '../../format';
import { captive } from '../../kit/captive';
import {
  around,
  type Colour,
  closed,
  fade,
  glow,
  INK,
  limb,
  mix,
  oval,
  type Picture,
  path,
  poly,
  type Ramp,
  rect,
  stroke,
} from '../../kit/draw';
import { ENAMEL } from '../../kit/palette';
import { towerShape } from '../../kit/scene';
import { plate } from '../../kit/ui';
import { place } from '../../matrix';
import { type BlockKind, block, isBlockKind } from '../blocks-kit';
import { moved, portrait } from './common';

const W = 190;
const H = 186;
const GROUND = 150;
interface Mood {
  top: Colour;
  low: Colour;
  far: Colour;
  near: Colour;
  earth: Ramp;
  sun?: Colour;
}
/** A landscape: sky, sun, two hills, a curled tower, and the ground. */
function landscape({ top, low, far, near, earth, sun = '#fff0b8' }: Mood): Picture {
  const tower = limb(towerShape(43, 146, 102, 1).pts, [22, 18, 15, 11, 7, 4], 2);
  return [
    path(rect(0, 0, W, H), fade(0, 0, 0, H, [0, top], [0.75, low], [1, low])),
    path(oval(116, 86, 62), glow(116, 86, 62, [0, sun, 0.9], [0.4, sun, 0.35], [1, sun, 0])),
    path(poly('0 104, 24 92 12, 60 102 12, 100 90 14, 150 104 14, 190 92 2, 190 186, 0 186'), far, { a: 0.6 }),
    path(tower, far),
    path(poly('0 128, 40 118 14, 90 130 14, 140 116 14, 190 128, 190 186, 0 186'), near),
    path(rect(0, GROUND, W, H - GROUND), earth[0]),
    path(rect(0, GROUND, W, 6), earth[1]),
    path(rect(0, GROUND, W, 2), earth[2]),
  ];
}
/** The colours of the landscapes, by the first word of the line `picture` in a mission's map. */
const MOODS: Readonly<Record<string, Mood | undefined>> = {
  day: { top: '#3f9aa0', low: '#d7e6b4', far: '#7dbfa6', near: '#4c998e', earth: ['#52303f', '#43a04c', '#a9dc58'] },
  dusk: {
    top: '#39507f',
    low: '#f0b98a',
    far: '#8a8aa6',
    near: '#4b6a8c',
    earth: ['#45283c', '#3a8a58', '#8fc65a'],
    sun: '#ffd9a0',
  },
  swamp: {
    top: '#1f5f66',
    low: '#b8d88a',
    far: '#5f9f7c',
    near: '#2f7560',
    earth: ['#24403c', '#6fae3c', '#c6ec5e'],
    sun: '#e8ffb0',
  },
  ember: {
    top: '#4a2f5c',
    low: '#ff9a5a',
    far: '#9a5f70',
    near: '#6b3f5c',
    earth: ['#3a1f36', '#b5302e', '#ffb650'],
    sun: '#ffd24a',
  },
  night: {
    top: '#122c58',
    low: '#3f8f98',
    far: '#2f6a86',
    near: '#1d4a66',
    earth: ['#1f2238', '#2a6a62', '#5fae7c'],
    sun: '#b8f0e0',
  },
};
const edge = [
  stroke(poly(`0 0, ${W} 0, ${W} ${H}, 0 ${H}`), INK, 8),
  stroke(poly(`0 0, ${W} 0, ${W} ${H}, 0 ${H}`), ENAMEL[1], 4.6),
];

/** Width of a block in the pictures. The blocks are those of the battle, drawn smaller. */
const BLOCK = 28;
/** A block of a building. `column` counts from the left, and `row` from the ground. */
const brick = (kind: BlockKind, column: number, row: number, open: string, back = false) => {
  const seed = open.length > 1 ? 4 : 1 + (row % 2); // few different seeds, so that blocks share their pictures
  const at = place(18 + column * BLOCK, GROUND - BLOCK / 2 - row * BLOCK, 0, BLOCK / 40);
  return art(block(kind, { seed, open, back }), { at });
};
interface Building {
  art: LayerSpec[];
  /** Places for captives, in cells of the building. The first ones are used first. */
  at: readonly (readonly [column: number, row: number])[];
}
/** The buildings, by the second word of the line `picture` in a mission's map. */
const BUILDINGS: Readonly<Record<string, ((kind: BlockKind) => Building) | undefined>> = {
  pillar: (kind) => ({
    art: [brick(kind, 0.4, 0, 'LR'), brick(kind, 0.4, 1, 'LR'), brick(kind, 0.4, 2, 'TLR')],
    at: [
      [0.4, 3],
      [1.7, 0],
    ],
  }),
  gate: (kind) => ({
    art: [
      brick(kind, 1, 0, '', true),
      brick(kind, 1, 1, '', true),
      brick(kind, 0, 0, 'LR'),
      brick(kind, 0, 1, 'LR'),
      brick(kind, 2, 0, 'LR'),
      brick(kind, 2, 1, 'LR'),
      brick(kind, 0, 2, 'TL'),
      brick(kind, 1, 2, 'TB'),
      brick(kind, 2, 2, 'TR'),
    ],
    at: [
      [1, 0],
      [1, 3],
    ],
  }),
  steps: (kind) => ({
    art: [
      brick(kind, 0, 0, 'L'),
      brick(kind, 1, 0, ''),
      brick(kind, 2, 0, 'TR'),
      brick(kind, 0, 1, 'L'),
      brick(kind, 1, 1, 'TR'),
      brick(kind, 0, 2, 'TLR'),
    ],
    at: [
      [0, 3],
      [1, 2],
      [2, 1],
    ],
  }),
  perch: (kind) => ({
    art: [
      art(
        [18, 18 + 2 * BLOCK].map((x) =>
          path(limb(`${x} ${GROUND}, ${x + 2} ${GROUND - BLOCK}, ${x} ${GROUND - 2 * BLOCK}`, [6, 5, 6]), '#5c2a36', {
            line: INK,
            w: 1.6,
          }),
        ),
      ),
      brick(kind, 0, 2, 'TBL'),
      brick(kind, 1, 2, 'TB'),
      brick(kind, 2, 2, 'TBR'),
    ],
    at: [
      [0.5, 3],
      [1.6, 3],
      [1, 0],
    ],
  }),
  open: () => ({
    art: [],
    at: [
      [0.3, 0],
      [1.4, 0],
      [2.4, 0],
    ],
  }),
  split: () => ({
    art: [
      art(path(poly('76 150, 88 150, 98 160, 90 168, 101 180, 91 180, 78 168, 88 160'), INK)),
      brick('stone', 0.2, 0, 'TLR'),
      art(block('stone', { seed: 8, open: 'TRBL' }), { at: place(64, GROUND - 15, 24, BLOCK / 40) }),
    ],
    at: [[0.2, 1]],
  }),
};
/**
 * What each mission's picture shows, from the line `picture` of its file in assets/levels/maps/: landscape, building,
 * material of the blocks, captives, the enemy's symbol, its width and height, and how high it flies.
 */
const LIST = pictures.map((line, i) => {
  const [land = '', building = '', blocks = '', people = '', name = '', w, h, lift = 0] = line.split(' ');
  const mood = MOODS[land];
  const house = isBlockKind(blocks) && BUILDINGS[building]?.(blocks);
  if (!mood || !house || !name) throw new Error(`Mission ${i + 1} has no picture that can be drawn: "${line}"`);
  return { mood, house, people: people.split(',').map(Number), name, w: Number(w), h: Number(h), lift: Number(lift) };
});
const flip = (name: string) => !/oil|spawn|egg|boss/.test(name);
export const missions = () =>
  sprite({
    frames: LIST.length,
    stops: [1],
    cells: true,
    layers: LIST.map(({ mood, house, people, name, w, h, lift }, i) => {
      const waiting = people.map((who, k) => {
        const [column, row] = around(house.at, k);
        return art(captive(who, 'held'), {
          at: place(18 + column * BLOCK, GROUND - row * BLOCK - 20 * 0.84, 0, 0.84),
        });
      });
      const enemy = portrait(name, 'normal', w, h, { most: 2.6, flip: flip(name) });
      return during(
        i + 1,
        art(landscape(mood)),
        house.art,
        waiting,
        moved(enemy, W - 6 - w / 2 - (w < 70 ? 16 : 0), GROUND - h / 2 - lift),
        art(edge),
      );
    }),
  });
/**
 * Returns a small picture of each mission for the screen where players choose one. Its size is `w` x `h`, and its
 * origin is its upper left corner.
 */
export const places = (w: number, h: number) =>
  LIST.map(({ mood, house, people: [who = 0], name }, i) => {
    const { top, low, far, near, earth, sun = '#fff0b8' } = mood;
    const ground = h - 9;
    const x = 14 + ((i * 7) % 5) * 3;
    const k = 0.44; // scale of the buildings
    const land = [
      path(plate(0, 0, w, h, 9), fade(0, 0, 0, h, [0, top], [0.72, low], [1, low])),
      path(oval(w * 0.62, h * 0.46, 17), sun, { a: 0.55 }),
      path(
        closed(
          [0, ground - 12],
          [x, ground - 25, x + 22, ground - 12],
          [w - 22, ground - 24, w, ground - 13],
          [w, ground],
          [0, ground],
        ),
        mix(far, near, 0.4),
      ),
      path(closed([0, ground], [w, ground], [w, h], [9, h]), earth[0]),
      path(rect(0, ground, w, 4), earth[1]),
      path(rect(0, ground, w, 1.4), earth[2]),
    ];
    const [column, row] = house.at.reduce((lowest, place) => (place[1] < lowest[1] ? place : lowest));
    const enemy = portrait(name, 'normal', w * 0.55, ground - 5, { most: 1.3, flip: flip(name) });
    return sprite({
      layers: [
        art(land),
        group(house.art, { at: place(1, ground - GROUND * k, 0, k) }),
        art(captive(who, 'held'), {
          at: place(1 + (18 + column * BLOCK) * k, ground - row * BLOCK * k - 20 * 0.5, 0, 0.5),
        }),
        moved(enemy, w * 0.69, (ground + 5) / 2),
      ],
    });
  });
