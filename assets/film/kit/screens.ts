// @ts-nocheck: its types come next
import type { FONTS } from '../fonts';
import { drifter, scuttler, stalker } from './alien';
import { captive } from './captive';
import { type Colour, fade, path, poly, put, rect, type Svg } from './draw';
import { GEAR, LAGOON, MOSS, SIGNAL } from './palette';
import { canopy, curler, frame, grove, hanging, mist, monument, rays, shelf, sky, tree, watchers } from './scene';
import { soldier } from './soldier';
import { blast, dropship, gem } from './thing';
import { cracks, rubble, tile } from './tile';
import { title } from './title';
import { bar, button, panel } from './ui';
import { mech, tank } from './vehicle';

/** Its texts are text fields of the film, never part of the picture. */
export interface Screen {
  art: Svg;
  texts: Label[];
}
interface Label {
  text: string;
  x: number;
  y: number;
  w: number;
  size: number;
  colour: Colour;
  font: keyof typeof FONTS;
  align: 'left' | 'center' | 'right';
}
const label = (
  text: string,
  x: number,
  y: number,
  w: number,
  size: number,
  colour = '#fffbf0',
  font: Label['font'] = 'title',
  align: Label['align'] = 'center',
): Label => ({ text, x, y, w, size, colour, font, align });
/** A button's word is two fields: an ink copy, a little lower, makes the light one readable on any ramp. */
const word = (text: string, x: number, y: number, w: number, size: number) => [
  label(text, x, y + size * 0.075, w, size, '#1c1433'),
  label(text, x, y, w, size),
];

/** The menu's scene in two halves; figures stand between them. */
export const menuBack = () =>
  sky({ sun: [250, 270], planet: [392, 172, 22] }) +
  canopy(296, 22, 0.88, 2, { bump: 20 }) +
  grove(
    [
      [-150, 120],
      [70, 96],
      [520, 130],
      [840, 120],
    ],
    320,
    0.76,
    40,
  ) +
  mist(240, 90, 0.5) +
  canopy(334, 22, 0.7, 3, { bump: 28 }) +
  monument(236, 374, 222, 1, 0.3) +
  curler(-215, 410, 200, 1, 0.5) +
  curler(716, 410, 190, -1, 0.5) +
  canopy(364, 16, 0.56, 6, { bump: 34 }) +
  mist(310, 80, 0.4) +
  tree(-96, 440, 372, 0.36, 12, { lean: 26, fruit: 2 }) +
  tree(800, 440, 360, 0.36, 17, { lean: -34, fruit: 2 }) +
  tree(-290, 440, 320, 0.3, 13, { fruit: 1 }) +
  canopy(400, 16, 0.36, 4, { bump: 42 }) +
  rays([
    [240, 60, 0.26],
    [430, 110, 0.2],
    [690, 70, 0.22],
  ]);
export const menuFront = () =>
  frame(2) +
  hanging([
    [-250, 170, 16],
    [-40, 120, -12],
    [700, 130, 12],
    [880, 180, -16],
  ]);
/** The menu's scene without title and buttons. */
export function menuScene() {
  const squad =
    put(tank('scatter', -16), 78, 345, 0, 1.75) +
    put(soldier('bazooka', 'idle', 0.2), 186, 324, 0, 1.75) +
    put(captive(0, 'free', 0.3), 256, 352, 0, 1.4) +
    put(soldier('rifle', 'aim', 0, -14), 312, 324, 0, 1.75);
  return (
    menuBack() +
    shelf(-330, 376, 380) +
    squad +
    menuFront() +
    watchers([
      [548, 456, 7],
      [-150, 452, 6],
      [800, 446, 6],
    ])
  );
}
export function menu() {
  const art =
    menuScene() +
    put(title('SKARNHOLD', 86), 320, 112) +
    put(button(190, 60), 414, 196) +
    put(button(190, 44, { ramp: LAGOON }), 414, 268) +
    put(button(91, 38, { ramp: GEAR }), 414, 324) +
    put(button(91, 38, { ramp: GEAR }), 513, 324) +
    ['sound', 'music'].map((icon, i) => put(button(38, 38, { ramp: GEAR, icon }), 520 + i * 46, 376)).join('');
  return {
    art,
    texts: [
      word('PLAY', 414, 202, 190, 36),
      word('OPTIONS', 414, 274, 190, 24),
      word('HELP', 414, 330, 91, 18),
      word('CREDITS', 513, 330, 91, 18),
    ].flat(),
  };
}

/** The evening of the loading screen: what lies behind the ship and what hangs before it. */
export const loadBack = () =>
  sky({ top: '#122c58', mid: '#2f7f92', low: '#eab98a', sun: [320, 330], planet: [120, 92, 46] }) +
  canopy(318, 24, 0.74, 21, { bump: 20 }) +
  grove(
    [
      [-120, 130],
      [90, 100],
      [540, 120],
      [800, 140],
    ],
    340,
    0.62,
    60,
  ) +
  mist(270, 90, 0.4) +
  canopy(356, 22, 0.5, 22, { bump: 30 }) +
  monument(520, 400, 170, -1, 0.4) +
  curler(80, 410, 150, 1, 0.42) +
  canopy(382, 16, 0.42, 27, { bump: 34 }) +
  mist(330, 70, 0.3) +
  tree(-70, 450, 390, 0.22, 31, { lean: 30, fruit: 3 }) +
  tree(726, 450, 400, 0.22, 35, { lean: -36, fruit: 3 }) +
  tree(-280, 450, 360, 0.2, 33, { fruit: 2 }) +
  tree(920, 450, 350, 0.2, 34, { fruit: 2 }) +
  canopy(410, 14, 0.2, 23, { bump: 42 }) +
  path(rect(-320, 0, 1280, 480), '#1a2560', { a: 0.22 });
export const beam = () =>
  path(
    poly([
      [286, 190],
      [358, 190],
      [446, 424],
      [200, 424],
    ]),
    fade(0, 184, 0, 424, [
      [0, '#fff6bd', 0.85],
      [1, '#fff6bd', 0.08],
    ]),
  );
export const loadFront = () =>
  frame(5, { floor: 436 }) +
  hanging([
    [-220, 170, 14],
    [-30, 110, -10],
    [680, 130, 12],
    [870, 160, -14],
  ]);
export function loading(value = 0.64) {
  const art =
    loadBack() +
    beam() +
    put(soldier('jetpack', 'move', 0.25), 356, 256, 10, 1.15) +
    put(soldier('rifle', 'move', 0.75), 288, 312, -8, 1.3) +
    put(dropship({ legs: false }), 262, 236, -3, 1.35) +
    loadFront() +
    put(bar(300, 26, value), 170, 392);
  return {
    art,
    texts: [
      label(`${Math.round(value * 100)} %`, 478, 394, 60, 18, '#fff6bd', 'digits', 'left'),
      label('Free the lantern people. Leave no one in the vines.', 120, 426, 400, 17, '#e6f6d6', 'body'),
    ],
  };
}

/** A moment of battle: the test picture for scale, values and clutter. Grid cells are 40 pixels, the ground starts at row 9. */
export function battle() {
  const at = (c: number, r: number, art: string) => put(art, c * 40 + 20, r * 40 + 20);
  let s =
    sky({ top: '#2c8391', mid: '#86c9ae', low: '#d8e6b4', sun: [300, 260], planet: [470, 90, 34] }) +
    canopy(270, 20, 0.92, 2, { bump: 20 }) +
    monument(250, 350, 150, 1, 0.74) +
    canopy(300, 20, 0.8, 3, { bump: 28 }) +
    grove(
      [
        [-210, 190],
        [110, 170],
        [700, 200],
        [880, 180],
      ],
      360,
      0.66,
      71,
    ) +
    canopy(340, 14, 0.68, 4, { bump: 36 }) +
    mist(230, 130, 0.35, '#d6eec4');
  const back = [
    [11, 5],
    [12, 5],
    [13, 5],
    [11, 6],
    [12, 6],
    [13, 6],
    [11, 7],
    [12, 7],
    [13, 7],
    [11, 8],
    [12, 8],
    [13, 8],
  ];
  s += back.map(([c, r]) => at(c, r, tile(r < 7 ? 'stone' : 'wood', { seed: c * 9 + r, back: true }))).join('');
  const put1 = (kind: string, c: number, r: number, open: string, o = {}, n = 0) =>
    at(c, r, tile(kind, { seed: c * 13 + r * 7, open, ...o }) + (n ? cracks(n, c + r) : ''));
  s +=
    put1('stone', 10, 4, 'TL', { mark: 'curl' }) +
    put1('stone', 11, 4, 'TB', {}, 2) +
    put1('stone', 12, 4, 'TB') +
    put1('stone', 13, 4, 'TB', { worn: 1 }) +
    put1('stone', 14, 4, 'TR', { mark: 'curl' });
  s +=
    [5, 6, 7, 8]
      .map(
        (r) =>
          put1(r === 6 ? 'glass' : 'stone', 10, r, 'LR', {}, r === 5 ? 3 : 0) +
          put1(r < 7 ? 'stone' : 'metal', 14, r, 'LR'),
      )
      .join('') +
    put1('wood', 11, 6, 'TB') +
    put1('wood', 12, 6, 'TB', { worn: 1 }, 1) +
    put1('wood', 13, 6, 'TB');
  s +=
    put1('wood', 7, 8, 'TLR') +
    put(tile('wood', { seed: 5, open: 'TRBL' }) + cracks(3, 4), 338, 300, 24) +
    put(rubble('wood', 9, 3), 330, 292);
  for (let c = -8; c < 24; c++)
    for (let r = 9; r < 12; r++) s += at(c, r, tile('earth', { seed: c * 5 + r + 90, open: r === 9 ? 'T' : '' }));
  s +=
    at(11, 8, captive(0, 'held')) +
    at(13, 8, captive(2, 'cower')) +
    put(stalker('bolt', { aim: -4 }), 540, 220, 0, -1, 1) +
    put(stalker('arc'), 500, 140, 0, -1, 1) +
    put(drifter('bomb'), 420, 108, 0, -1, 1) +
    put(scuttler('bolt'), 252, 340);
  s +=
    put(tank('scatter', -26), 56, 340) +
    put(soldier('bazooka', 'aim', 0, -24), 126, 328) +
    put(soldier('rifle', 'aim', 0, -12), 178, 328) +
    put(soldier('flamer', 'move', 0.2), -16, 328) +
    put(gem(0), 292, 308) +
    put(gem(0, 0.6), 312, 309) +
    put(gem(2), 570, 349);
  s +=
    put(blast(0.3, { size: 32 }), 372, 250) +
    put(dropship({ jets: false }), -190, 360) +
    put(mech({ aim: -16 }), -66, 328);
  s +=
    path(rect(-320, 450, 1280, 30), '#0e3040') +
    path(rect(-320, 449, 1280, 3), '#b39bb0') +
    path(rect(-320, 447, 1280, 2), '#1c1433') +
    put(bar(120, 16, 0.7, MOSS), 92, 457) +
    put(bar(76, 16, 0.45, LAGOON), 300, 457);
  s +=
    ['group', 'strike', 'medic']
      .map((icon, i) => put(button(38, 38, { icon, ramp: [MOSS, SIGNAL, LAGOON][i] }), 8 + i * 44, 8))
      .join('') +
    ['retreat', 'sound', 'pause'].map((icon, i) => put(button(34, 34, { icon, ramp: GEAR }), 518 + i * 40, 8)).join('');
  return {
    art: s,
    texts: [
      label('Cpl. Ada Moss', 8, 455, 84, 14, '#fffbf0', 'body', 'left'),
      label('FUEL', 262, 456, 36, 14, '#fffbf0', 'body'),
      label('1 250', 560, 454, 70, 18, '#ffd24a', 'digits', 'right'),
    ],
  };
}

/** A briefing page: the pattern for every panel. */
export function briefing() {
  const art =
    put(panel(360, 236, { tab: 0.56 }), 0, 20) +
    put(button(150, 44), 105, 226) +
    put(
      path(rect(0, 0, 118, 96), '#86c9ae') +
        monument(44, 82, 74, 1, 0.3) +
        path(rect(0, 84, 118, 12), '#3f8f88') +
        put(captive(1, 'held'), 92, 70),
      24,
      66,
    ) +
    path(rect(24, 66, 118, 96), 'none', { line: '#f3e6cd', w: 3 }) +
    put(gem(0), 40, 190) +
    put(gem(2), 110, 190);
  return {
    art,
    texts: [
      ...word('THE SUNKEN STAIR', 79, 11, 202, 19),
      label(
        'Four lantern people hang in the vines below the old tower. The walls are weak on the left.',
        156,
        62,
        184,
        16,
        '#f3e6cd',
        'body',
        'left',
      ),
      label('120', 54, 180, 40, 17, '#8df5e6', 'digits', 'left'),
      label('35', 124, 180, 40, 17, '#ffd24a', 'digits', 'left'),
      ...word('TO THE SHIP', 105, 234, 150, 20),
    ],
  };
}
