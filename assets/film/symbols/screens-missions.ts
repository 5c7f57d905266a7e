// @ts-nocheck: its types come next
// Twenty pictures for the briefings, 190 x 186: one of five evenings, the thing to fear there (as creatures.js draws it), who waits to be freed.
import { art, clip, place, sprite } from '../format';
import { drifter, scuttler, stalker } from '../kit/alien';
import { captive } from '../kit/captive';
import { curl, fade, glow, INK, limb, oval, path, poly, rect } from '../kit/draw';
import { ENAMEL } from '../kit/palette';
import { tile } from '../kit/tile';
import { portrait } from './screens-common';

/**
 * The ground strip is H - GROUND = 36 px high. Blocks, captives and enemies are measured up from
 * GROUND, so moving it moves them all except the tower and the crack, which have their own
 * numbers.
 */
const W = 190,
  H = 186,
  GROUND = 150;
/** Sky, light, two hills, a curl of the great tower, ground. */
function evening(
  top: string | string[],
  low: string | undefined,
  far: string | null | undefined,
  near: string | null | undefined,
  earth: Ramp | undefined,
  sun = '#fff0b8',
) {
  // The centre line climbs from the ground through three points and runs on into the curl, while
  // the widths shrink from 22 to 4. It is painted after the far hill and before the near one,
  // which therefore hides its foot.
  const tower = limb([[34, 150], [38, 100], [44, 70], ...curl(66, 66, 24, 190, 1.1, 0.3)], [22, 18, 15, 11, 7, 4], 2);
  return (
    path(
      rect(0, 0, W, H),
      fade(0, 0, 0, H, [
        [0, top],
        [0.75, low],
        [1, low],
      ]),
    ) +
    path(
      oval(116, 86, 62),
      glow(116, 86, 62, [
        [0, sun, 0.9],
        [0.4, sun, 0.35],
        [1, sun, 0],
      ]),
    ) +
    path(
      poly([
        [0, 104],
        [24, 92, 12],
        [60, 102, 12],
        [100, 90, 14],
        [150, 104, 14],
        [190, 92, 2],
        [190, 186],
        [0, 186],
      ]),
      far,
      { a: 0.6 },
    ) +
    path(tower, far) +
    path(
      poly([
        [0, 128],
        [40, 118, 14],
        [90, 130, 14],
        [140, 116, 14],
        [190, 128],
        [190, 186],
        [0, 186],
      ]),
      near,
    ) +
    path(rect(0, GROUND, W, H - GROUND), earth[0]) +
    path(rect(0, GROUND, W, 6), earth[1]) +
    path(rect(0, GROUND, W, 2), earth[2])
  );
}
/**
 * Each row is spread into evening() by position: top, low, far, near, earth, sun. `day` has no
 * sixth value and takes the default sun. tenants also picks the first, second and fourth by
 * position, so a new order must be changed there too. The earth colours are the body, the 6 px
 * strip and the 2 px rim.
 */
const MOOD = {
  day: ['#3f9aa0', '#d7e6b4', '#7dbfa6', '#4c998e', ['#52303f', '#43a04c', '#a9dc58']],
  dusk: ['#39507f', '#f0b98a', '#8a8aa6', '#4b6a8c', ['#45283c', '#3a8a58', '#8fc65a'], '#ffd9a0'],
  swamp: ['#1f5f66', '#b8d88a', '#5f9f7c', '#2f7560', ['#24403c', '#6fae3c', '#c6ec5e'], '#e8ffb0'],
  ember: ['#4a2f5c', '#ff9a5a', '#9a5f70', '#6b3f5c', ['#3a1f36', '#b5302e', '#ffb650'], '#ffd24a'],
  night: ['#122c58', '#3f8f98', '#2f6a86', '#1d4a66', ['#1f2238', '#2a6a62', '#5fae7c'], '#b8f0e0'],
};
/**
 * The five evenings are drawn once, on load, and four pictures share each of them. The keys must
 * match the first column of LIST.
 */
const skies = Object.fromEntries(Object.entries(MOOD).map(([k, v]) => [k, evening(...v)]));
/**
 * Both lines follow the same outline, so the narrower one leaves (8 - 4.6) / 2 = 1.7 px of ink on
 * either side of it.
 */
const edge =
  path(
    poly([
      [0, 0],
      [W, 0],
      [W, H],
      [0, H],
    ]),
    'none',
    { line: INK, w: 8 },
  ) +
  path(
    poly([
      [0, 0],
      [W, 0],
      [W, H],
      [0, H],
    ]),
    'none',
    { line: ENAMEL[1], w: 4.6 },
  );

/** Small buildings of the battle's own blocks, 28 px each, within x 4 to 88. `at`: where people stand, best place first. */
const T = 28,
  brick = (block: string, _seed: number, c: number, r: number, open: string | any[], o = {}) =>
    art(tile(block, { seed: open.length > 1 ? 4 : 1 + (r % 2), open, ...o }), {
      at: place(18 + c * T, GROUND - T / 2 - r * T, 0, T / 40),
    }); // few pictures, many places
/**
 * `art` is in painting order. `at` counts in cells: [c, r] becomes x = 18 + 28c on the surface r
 * blocks above the ground, so [1, 3] is x 46 on top of three blocks. The n-th person of a LIST row
 * takes the n-th place, so a building needs at least as many places as its rows have people.
 */
const BUILD = {
  // `open` names the sides where no front block joins: L and R on the shaft, T as well on the top
  // block.
  pillar: (b: any, s: number) => ({
    art: [brick(b, s, 0.4, 0, 'LR'), brick(b, s + 1, 0.4, 1, 'LR'), brick(b, s + 2, 0.4, 2, 'TLR', { mark: 'curl' })],
    at: [
      [0.4, 3],
      [1.7, 0],
    ],
  }),
  // The two back blocks come first, so the frame is painted over them. The middle block of the top
  // row is open at B because the passage lies below it. The first place is inside that passage,
  // the second on the roof.
  gate: (b: any, s: number) => ({
    art: [
      brick(b, s, 1, 0, '', { back: true }),
      brick(b, s + 3, 1, 1, '', { back: true }),
      brick(b, s, 0, 0, 'LR'),
      brick(b, s + 1, 0, 1, 'LR'),
      brick(b, s + 2, 2, 0, 'LR'),
      brick(b, s + 3, 2, 1, 'LR'),
      brick(b, s + 4, 0, 2, 'TL'),
      brick(b, s + 5, 1, 2, 'TB'),
      brick(b, s + 6, 2, 2, 'TR'),
    ],
    at: [
      [1, 0],
      [1, 3],
    ],
  }),
  // The columns are 3, 2 and 1 blocks high, and each place has its column's height as its row, so
  // people stand on the treads.
  steps: (b: any, s: number) => ({
    art: [
      brick(b, s, 0, 0, 'L'),
      brick(b, s + 1, 1, 0, ''),
      brick(b, s + 2, 2, 0, 'TR'),
      brick(b, s + 3, 0, 1, 'L'),
      brick(b, s + 4, 1, 1, 'TR'),
      brick(b, s + 5, 0, 2, 'TLR'),
    ],
    at: [
      [0, 3],
      [1, 2],
      [2, 1],
    ],
  }),
  // The posts under columns 0 and 2 end at GROUND - 2 * T = 94, exactly the underside of the row 2
  // blocks. They keep their own colour whatever the block is. The third place is on the ground
  // between them.
  perch: (b: any, s: number) => ({
    art: [
      art(
        [0, 2]
          .map((c) =>
            path(
              limb(
                [
                  [18 + c * T, GROUND],
                  [18 + c * T + 2, GROUND - T],
                  [18 + c * T, GROUND - 2 * T],
                ],
                [6, 5, 6],
              ),
              '#5c2a36',
              { line: INK, w: 1.6 },
            ),
          )
          .join(''),
      ),
      brick(b, s, 0, 2, 'TBL'),
      brick(b, s + 1, 1, 2, 'TB'),
      brick(b, s + 2, 2, 2, 'TBR'),
    ],
    at: [
      [0.5, 3],
      [1.6, 3],
      [1, 0],
    ],
  }),
  // No blocks, so the block name in LIST stays empty. The first place, x 26, is clear of even the
  // widest enemy, which at 130 px reaches from 54 to 184.
  open: () => ({
    art: [],
    at: [
      [0.3, 0],
      [1.4, 0],
      [2.4, 0],
    ],
  }),
  // The crack starts at GROUND and runs to the bottom edge. The loose block is placed by hand
  // because brick() cannot turn one; it touches no other, hence all four sides open. There is one
  // place only, so a row with this building can have one captive.
  split: () => ({
    art: [
      art(
        path(
          poly([
            [76, 150],
            [88, 150],
            [98, 160],
            [90, 168],
            [104, 186],
            [90, 186],
            [78, 168],
            [88, 160],
          ]),
          INK,
        ),
      ),
      brick('stone', 3, 0.2, 0, 'TLR', { worn: 1 }),
      art(tile('stone', { seed: 8, open: 'TRBL', worn: 1 }), { at: place(64, GROUND - 15, 24, T / 40) }),
    ],
    at: [[0.2, 1]],
  }),
};
/**
 * Kept as functions, so LIST can name a drawing without making it; missions and tenants call it
 * when they build a portrait.
 */
const S = () => stalker('bolt'),
  D = () => drifter('bolt'),
  B = () => scuttler('bolt');
/** mood, the enemy's symbol, its width and height here, lifted by, who waits, building, block, a drawing until that symbol exists */
const LIST = [
  ['day', 'standardalien1_2042', 84, 96, 0, [0], 'perch', 'wood', S],
  ['day', 'oilBarrel_outer_2275', 54, 62, 0, [1], 'steps', 'stone', B],
  ['day', 'scuttlebugbaddieR_1947', 92, 62, 0, [2], 'pillar', 'wood', B],
  ['day', 'popupBaddie1_1908', 88, 88, 0, [3], 'gate', 'stone', S],
  ['dusk', 'standardalien2_2049', 84, 98, 0, [1, 3], 'steps', 'wood', S],
  ['ember', 'scuttlebugbaddie2R_1963', 92, 62, 0, [0], 'perch', 'metal', B],
  ['dusk', 'flyingAlien1_1827', 96, 84, 34, [2], 'pillar', 'stone', D],
  ['ember', 'spawner1_1975', 90, 84, 0, [3], 'gate', 'metal', B],
  ['swamp', 'teslaegg_2077', 88, 90, 0, [1], 'perch', 'wood', B],
  ['swamp', 'plantalien1_2063', 88, 96, 0, [0, 2], 'gate', 'wood', S],
  ['swamp', 'plantalien_big_2191', 116, 122, 0, [3], 'open', '', S],
  ['dusk', 'popupBaddie2_1929', 88, 88, 0, [0, 1], 'pillar', 'metal', S],
  ['dusk', 'spawner2_2010', 90, 84, 0, [2], 'perch', 'stone', B],
  ['night', 'plantalien1_2063', 82, 92, 0, [1], 'split', '', S],
  ['night', 'flyingAlien2_1878', 92, 84, 44, [0, 1, 3], 'steps', 'metal', D],
  ['ember', 'bigWormBaddie_2228', 130, 126, 0, [2], 'open', '', S],
  ['night', 'standardalien3_2056', 84, 100, 0, [0, 3], 'gate', 'glass', S],
  ['swamp', 'flyingAlien3_1893', 96, 84, 34, [1], 'gate', 'stone', D],
  ['ember', 'teslaeggcopy2_2149', 90, 92, 0, [2, 0], 'steps', 'metal', B],
  ['night', 'teslaboss_2256', 110, 136, 0, [3, 0], 'open', '', D],
];
/**
 * The position in LIST is the frame number, so a row put in the middle moves all later pictures,
 * and `frames` must equal the number of rows.
 */
export const missions = () =>
  sprite({
    frames: 20,
    stops: [1],
    cells: true,
    layers: LIST.map(([mood, name, w, h, lift, people, build, block, draw], i) => {
      // Names with oil, spawn, egg or boss are not mirrored. The test is case-sensitive and is
      // repeated in tenants, so change both together. Frames count from 1, hence i + 1.
      const p = portrait(name, 'normal', w, h, draw(), { most: 2.6, flip: !/oil|spawn|egg|boss/.test(name) }),
        on = i + 1,
        house = BUILD[build](block, i * 7 + 1);
      // Order is depth: sky, blocks, captives, enemy, then the edge over whatever reaches the
      // border. The enemy's right side is 6 px from the border, and one narrower than 70 moves 16
      // px further in: width 54 gives x = 190 - 6 - 27 - 16 = 141. Its y puts the feet on GROUND,
      // or `lift` above it: height 84 with lift 34 gives 150 - 42 - 34 = 74.
      return [
        art(skies[mood], { on }),
        ...house.art.map((l: any) => ({ ...l, on })),
        ...people.map((who: number, k: string | number) =>
          art(captive(who, 'held'), {
            on,
            at: place(18 + house.at[k][0] * T, GROUND - house.at[k][1] * T - 20 * 0.84, 0, 0.84),
          }),
        ),
        clip(p.clip, {
          on,
          at: [
            p.at[0],
            p.at[1],
            p.at[2],
            p.at[3],
            p.at[4] + W - 6 - w / 2 - (w < 70 ? 16 : 0),
            p.at[5] + GROUND - h / 2 - lift,
          ],
        }),
        art(edge, { on }),
      ];
    }),
  });
/** Who waits behind the windows of the level buttons: layers round the button's own corner. */
export const tenants = LIST.map(([mood, name, , , , , , , draw]) => {
  // The gaps skip six columns of LIST to reach the drawing, and `far` in MOOD. A column added
  // before the drawing needs another gap here.
  const p = portrait(name, 'normal', 46, 39, draw(), { most: 1.2, flip: !/oil|spawn|egg|boss/.test(name) }),
    [top, low, , near] = MOOD[mood];
  // Two stops at 0.8 make a hard horizon at y = 4 + 0.8 * 52 = 45.6 instead of a blend. The
  // portrait is centred at x 64.5, the middle of the window (38 + 53 / 2), and its 39 px reach
  // down to 48, just past the horizon.
  return [
    art(
      path(
        rect(38, 4, 53, 52),
        fade(0, 4, 0, 56, [
          [0, top],
          [0.8, low],
          [0.8, near],
          [1, near],
        ]),
      ),
    ),
    clip(p.clip, { at: [...p.at.slice(0, 4), p.at[4] + 64.5, p.at[5] + 28.5] }),
  ];
});
