// The sound ship, unit type 25: a flying loudspeaker that blows itself up.
import { art, clip, fall, loop, symbol, wave } from '../../format';
import { fuse, INK, lit, oval, path, poly, rect, solid, stroke } from '../../kit/draw';
import { sprig } from '../../kit/helmet';
import { ENAMEL, GEAR, LANTERN, SIGNAL, VISOR } from '../../kit/palette';
import { type Placing, place, times } from '../../matrix';
import { jetFlame, vehicle, wreck } from './common';

/** The ship without its horn: a round body on two jets, with a dark visor and two green leaves. */
const hull = fuse([
  ...sprig(-9, -21, 1),
  solid(poly('-17 10 2, -7 10 2, -9 18 1, -15 18 1'), GEAR), // jets
  solid(poly('1 10 2, 11 10 2, 9 18 1, 3 18 1'), GEAR),
  solid(rect(-24, -11, 9, 15, 3), SIGNAL),
  solid(poly('-18 -13 8, -8 -23 8, 8 -22 7, 13 -10 4, 13 5 4, 2 13 8, -14 12 8'), ENAMEL, 0.26, 0.72),
  {
    d: poly('-6 -18 3, 9 -18 3, 11 -11 2, -5 -11 3'),
    fill: lit(rect(-6, -18, 17, 7), [VISOR[0], VISOR[0], VISOR[1]]),
    line: INK,
    w: 1.2,
  },
  path(poly('3 -17, 6 -17, 4 -12, 1 -12'), VISOR[2]),
]);
/**
 * The horn. `open` (0 to 1) makes it wider and uncovers the cone inside. If `isHot` is true, the middle of the cone is
 * white.
 */
const horn = (open: number, isHot = false) => {
  const half = 11 + open * 8;
  const x = 11 + open * 8;
  const funnel = `-4 -7 2, 4 -7 1, ${x} ${-half} 2, ${x + 4} ${-half} 1.5, ${x + 4} ${half} 1.5, ${x} ${half} 2, 4 7 1, -4 7 2`;
  return fuse([
    solid(poly(funnel), SIGNAL, 0.3, 0.7),
    { d: oval(x + 4, 0, 2.6 + open * 2.4, half * 0.94), fill: ENAMEL[1], line: INK, w: 1.3 },
    path(oval(x + 4.4, 0, 1.9 + open * 2, half * 0.72), open > 0.5 ? LANTERN[0] : GEAR[0]),
    path(oval(x + 5, 0, 1.3 + open * 1.6, half * 0.34), isHot ? '#ffffff' : LANTERN[1]),
  ]);
};
/** A ring of sound that grows and fades. `way` returns its place; `t` goes from 0 to 1. */
const ring = (on: string, way: (t: number) => Placing) =>
  art(stroke(oval(0, 0, 9, 13.5), LANTERN[1], 2.4), {
    on,
    at: fall((t) => place(...way(t))),
    alpha: fall((t) => 1 - t),
  });

const opening = [0, 0.25, 0.55, 0.85, 1.08, 1.12, 1.04, 1, 1, 1].map((open) => horn(open, open > 0.9));
symbol('soundblasternowcharged_1001', {
  frames: 10,
  layers: [art((frame) => opening[frame - 1]), ring('5-9', (t) => [20 + t * 12, 0, 0, 0.6 + t * 0.9])],
});
symbol('soundblasterfiring_1006', {
  frames: 35,
  layers: [
    art(horn(1, true), {
      at: (frame) => {
        if (frame >= 30) return place();
        return place(frame % 2 ? -1 : 1, 0, 0, frame < 5 ? 1 - frame * 0.03 : 1.14);
      },
    }),
    [3, 9, 15, 21].map((start) => ring(`${start}-${start + 11}`, (t) => [20 + t * 46, 0, 0, 0.7 + t * 3])),
  ],
});
symbol('sonicblaster_1000', {
  frames: 3,
  labels: { open: 2, fire: 3 },
  layers: [
    art(horn(0), { on: 1 }),
    clip('soundblasternowcharged_1001', { on: 'open' }),
    clip('soundblasterfiring_1006', { on: 'fire' }),
  ],
});
// The ship dies: there are three rings of sound, then its body and its horn break apart.
symbol('fullsoundblasterdie_1009', {
  frames: 95,
  layers: [
    [1, 5, 9].map((start) => ring(`${start}-${start + 15}`, (t) => [0, 0, 0, 1 + t * 7, 0.7 + t * 4.6])),
    wreck(hull, { gun: horn(1), helmet: false, tilt: -38, sunk: 1, size: 1.5, ground: 16 }),
  ],
});

const body = (state: string) => {
  const isMoving = state === 'move';
  const lean = isMoving ? 8 : 0;
  return [
    [-11, 5].map((x) =>
      clip(jetFlame, {
        at: loop((t) => times(place(0, 0, lean), place(x, 17 + wave(t) * 0.8, 0, 0.75, isMoving ? 0.9 : 0.5))),
      }),
    ),
    art(hull, { at: loop((t) => place(0, wave(t) * 0.8, lean)) }),
  ];
};
vehicle('sonicbommer_states_999', {
  body,
  still: hull,
  ground: 16,
  wreck: [clip('fullsoundblasterdie_1009')],
  wreckFrames: 1,
  teleportName: 'unit1teleportanimcopy8_1017',
  beam: 1.2,
  gun: { name: 'sonicboomer', at: [5, -1], picture: horn(0), clip: 'sonicblaster_1000' },
});
