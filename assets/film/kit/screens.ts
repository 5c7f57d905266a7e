import { each, fade, limb, type Point, path, poly } from './draw';
import { LANTERN } from './palette';
import { canopy, curler, frame, grove, hanging, hidden, mist, monument, rays, sky, tree } from './scene';

/** The scenery of the menu, behind the figures. */
export const menuBack = () => [
  sky({ sun: [250, 270], moon: [600, 112, 20], down: hidden(296, 22) }),
  canopy(296, 22, 0.88, 2, { bump: 20, down: hidden(334, 22) }),
  grove('-150 120, 70 96, 520 130, 840 120', 320, 0.76, 40),
  mist(240, 90, 0.5),
  canopy(334, 22, 0.7, 3, { bump: 28, down: hidden(364, 16) }),
  monument(236, 374, 196, 1, 0.3),
  curler(-215, 410, 200, 1, 0.5),
  curler(716, 410, 190, -1, 0.5),
  canopy(364, 16, 0.56, 6, { bump: 34, down: hidden(400, 16) }),
  mist(310, 80, 0.4),
  tree(-96, 440, 372, 0.36, 12, { lean: 26, fruit: 2 }),
  tree(800, 440, 360, 0.36, 17, { lean: -34, fruit: 2 }),
  tree(-290, 440, 320, 0.3, 13, { fruit: 1 }),
  canopy(400, 16, 0.36, 4, { bump: 42 }),
  rays('240 60 0.26, 430 110 0.2, 690 70 0.22'),
];
/**
 * The plants in front of the menu's figures, as a list of separate drawings. A single drawing would be mostly empty,
 * but need as much memory as a full scene.
 */
export const menuFront = () => [frame(2), ...each('-250 170 16, -40 120 -12, 700 130 12, 880 180 -16', hanging)];

/**
 * The scenery of the page on which players choose a mission: woods, the stone tower in the distance, and a path to it
 * through all `stops`, the places of the missions. These are in rows of `columns` stops.
 */
export function journey(stops: readonly Point[], columns: number) {
  const way: Point[] = [
    [-340, 452],
    [-130, 428],
  ];
  stops.forEach(([x, y], i) => {
    const side = x > 320 ? 1 : -1;
    way.push([x, y + 6]);
    if (i % columns === columns - 1 && i < stops.length - 1) way.push([x + side * 60, y - 20], [x + side * 58, y - 62]);
  });
  way.push([30, 104], [80, 84], [166, 80]);
  const widths = [30, 26, 22, 19, 16, 13, 5];
  const lane = (k: number, more = 0, up = 0) =>
    limb(
      way.map(([x, y]): Point => [x, y - up]),
      widths.map((w) => w * k + more),
      6,
    );
  return [
    sky({
      top: '#1f5f86',
      mid: '#6fbfb0',
      low: '#ffd9a0',
      sun: [176, 66],
      moon: [716, 60, 30],
      down: hidden(86, 8),
    }),
    canopy(86, 8, 0.86, 2, { bump: 16, down: hidden(106, 7) }),
    monument(172, 98, 92, 1, 0.36),
    canopy(106, 7, 0.74, 3, { bump: 20, down: hidden(176, 9) }),
    grove('-250 64, -120 78, 706 70, 860 84', 176, 0.64, 50),
    canopy(176, 9, 0.6, 5, { bump: 26, down: hidden(266, 9) }),
    mist(196, 64, 0.3),
    grove('-200 92, -72 84, 742 96, 900 80', 268, 0.5, 60),
    canopy(266, 9, 0.46, 6, { bump: 32, down: hidden(356, 10) }),
    mist(290, 60, 0.22),
    curler(-100, 366, 116, 1, 0.36),
    curler(742, 366, 124, -1, 0.36),
    canopy(356, 10, 0.32, 4, { bump: 38 }),
    path(lane(1.3, 1), '#123f4c', { a: 0.55 }),
    path(lane(1), '#d3a67c'),
    path(lane(0.62, 0, 1.6), '#ecca98'),
    tree(-222, 452, 420, 0.2, 12, { lean: 20, fruit: 2 }),
    tree(866, 452, 410, 0.2, 17, { lean: -24, fruit: 2 }),
    frame(2, { floor: 468 }),
  ];
}

/** The evening scenery of the loading screen, behind the ship. */
export const loadBack = () => [
  sky({
    top: '#122c58',
    mid: '#2f7f92',
    low: '#eab98a',
    sun: [320, 330],
    moon: [70, 150, 34],
    down: hidden(318, 24),
  }),
  canopy(318, 24, 0.74, 21, { bump: 20, down: hidden(356, 22) }),
  grove('-120 130, 90 100, 540 120, 800 140', 340, 0.62, 60),
  mist(270, 90, 0.4),
  canopy(356, 22, 0.5, 22, { bump: 30, down: hidden(382, 16) }),
  monument(520, 400, 170, -1, 0.4),
  curler(80, 410, 150, 1, 0.42),
  canopy(382, 16, 0.42, 27, { bump: 34, down: hidden(410, 14) }),
  mist(330, 70, 0.3),
  tree(-70, 450, 390, 0.22, 31, { lean: 30, fruit: 3 }),
  tree(726, 450, 400, 0.22, 35, { lean: -36, fruit: 3 }),
  tree(-280, 450, 360, 0.2, 33, { fruit: 2 }),
  tree(920, 450, 350, 0.2, 34, { fruit: 2 }),
  canopy(410, 14, 0.2, 23, { bump: 42 }),
];
/** The light that the ship throws down on the loading screen. */
export const beam = () =>
  path(
    poly('286 190, 358 190, 446 424, 200 424'),
    fade(0, 184, 0, 424, [0, LANTERN[2], 0.85], [0.7, LANTERN[2], 0.36], [1, LANTERN[2], 0]),
  );
