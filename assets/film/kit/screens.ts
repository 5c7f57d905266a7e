import { fade, path, poly, rect } from './draw';
import { canopy, curler, frame, grove, hanging, mist, monument, rays, sky, tree } from './scene';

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
