// Arrows at the screen's edge, marks on the minimap, and points that float up.
import { art, clip, ease, loop, sprite, symbol, text } from '../../format';
import {
  type Colour,
  fuse,
  INK,
  ink,
  mix,
  oval,
  type Picture,
  path,
  paths,
  poly,
  type Ramp,
  type Shape,
  solid,
} from '../../kit/draw';
import { LANTERN, SAP, SIGNAL, SPRIG, VENOM } from '../../kit/palette';
import { clamp, place } from '../../matrix';

/**
 * An arrow that contains a sign. Its origin is its tip, so the sign stays visible when the tip is at the screen's edge.
 */
const wedge = (c: Ramp, sign: Shape | Picture) =>
  fuse(
    [
      solid(poly('-37 -13 6, -15 -13 3, -1 0 2, -15 13 3, -37 13 6'), c),
      path(oval(-23, 0, 9.4), mix(c[0], INK, 0.55)),
      sign,
    ],
    1.8,
  );
symbol('ReelPointer', {
  labels: { enemy: 1, person: 2 },
  cells: true,
  stops: [1],
  layers: [
    art({
      enemy: wedge(VENOM, paths([oval(-27, 0, 3.4), oval(-21, 0, 2.5), oval(-16.6, 0, 1.6)], SAP[1])),
      person: wedge(LANTERN, [path(oval(-23, 0, 5.6), LANTERN[2]), path(oval(-23, 0, 2.4), SIGNAL[1])]),
    }),
  ],
});
const chevron = art(path(poly('-12 -7, 0 1, 12 -7, 12 0, 0 9, -12 0', 1.4), SPRIG[2], ink(2)));
symbol('EnterArrows', {
  frames: 18,
  layers: [0, 1, 2].map((i) => ({
    ...chevron,
    at: loop((t) => place(0, -66 + i * 13 + 4 * Math.sin((t - i * 0.16) * 2 * Math.PI), 0, 0.86 + i * 0.1)),
    alpha: loop((t) => 0.55 + 0.45 * Math.sin((t - i * 0.16) * 2 * Math.PI)),
  })),
});
const mark = (c: Ramp) => [
  art([path(oval(0, 0, 8), c[1], { a: 0.35 }), path(oval(0, 0, 4.4), c[1], ink(1.4)), path(oval(-0.6, -1, 1.7), c[2])]),
];
symbol('GreenMapHilight', { layers: mark(SPRIG) });
symbol('RedMapHilight', { layers: mark(['#9c1f3a', '#ff4a4a', '#ffc0a0']) });
// The number of points that the player has just earned. It pops up, stays and drifts away. Four dark copies of the
// number lie behind the gold one and form its outline. The battle sets the text of all five.
const digits = (name: string, first: string, x: number, y: number, colour: Colour) =>
  text(first, { name, font: 'title', size: 24, align: 'center', w: 90, colour, at: place(x - 45, y - 17) });
const sum = sprite({
  layers: [
    [
      [-1.8, 0],
      [1.8, 0],
      [0, -1.6],
      [0, 2.6],
    ].map(([x = 0, y = 0], i) => digits(`edge${i + 1}`, '', x, y, INK)),
    digits('pointValue', '10', 0, 0, '#ffd84a'),
  ],
});
symbol('PointsFloater', {
  frames: 31,
  layers: [
    clip(sum, {
      name: 'points',
      at: (frame) =>
        place(
          0,
          -14 - 44 * (1 - (1 - (frame - 1) / 30) ** 2),
          0,
          frame < 8 ? 0.5 + 0.6 * ease.back((frame - 1) / 7) : 1.1 - (frame > 10 ? 0.1 : (frame - 7) * 0.03),
        ),
      alpha: (frame) => clamp((31 - frame) / 8),
    }),
  ],
});
