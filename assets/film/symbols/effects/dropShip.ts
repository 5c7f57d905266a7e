// The ship that brings the units, and how it lands.
import { art, clip, ease, glide, loop, point, progress, sprite, symbol, zone } from '../../format';
import { closed, fuse, INK, ink, leaf, mix, path, paths, poly, rect, solid } from '../../kit/draw';
import { ENAMEL, GEAR, LANTERN, SIGNAL, VISOR } from '../../kit/palette';
import { dropship } from '../../kit/thing';
import { clamp, place, radians } from '../../matrix';

/** The drop ship's pilot. Only his helmet is visible. */
const pilot = [
  path(closed('79 -64.4, 77 -79 87 -79.4, 97 -79 97 -64.4'), ENAMEL[1], ink(1.5)),
  path(closed('80.4 -73, 82 -78.6 87 -78.6, 93 -78.6 95.4 -73'), SIGNAL[1]),
  path(rect(87, -73, 11, 6.4, 2.4), VISOR[0], ink(1)),
  path(rect(91.6, -72, 2.4, 4.4, 0.8), VISOR[2]),
];
/**
 * Drawn without legs and jets, because those are separate clips with their own frames and
 * movements.
 */
const hull = sprite({ layers: [art([dropship({ legs: false, jets: false }), pilot])] });
const jet = sprite({
  frames: 6,
  layers: [
    art(
      loop((t) => [
        path(leaf(0, 0, 44 + 8 * Math.sin(t * 6.28), 15, 90, 0, 0.28), SIGNAL[1], { a: 0.92 }),
        path(leaf(0, 0, 28 + 5 * Math.cos(t * 6.28), 9, 90, 0, 0.28), LANTERN[2]),
      ]),
    ),
  ],
});
const base = sprite({
  layers: [
    art(
      fuse(
        [
          solid(poly('-16 -44, 82 -44, 82 0, -16 0', 2), GEAR, 0.1, 0.74),
          path(poly('-12 -27, 80 -27, 80 -21, -12 -21'), SIGNAL[1]),
          [10, 30, 50].map((x) =>
            path(poly(`${x} -17, ${x + 12} -17, ${x + 10} -5, ${x - 2} -5`, 1), mix(GEAR[0], INK, 0.5)),
          ),
          [10, 30, 50].map((x) => path(rect(x + 1, -16, 9, 2), GEAR[2])),
        ],
        2,
      ),
    ),
  ],
});
/**
 * The stripes drop 0.464 pixels per pixel of x, the slope of the plate under them (38 / 82), so
 * both must change together. Placed at 80, -40, the ramp has its foot at y 0, and its x 0 to 80
 * covers the range that the physics uses.
 */
const ramp = sprite({
  layers: [
    art(
      fuse(
        [
          {
            d: poly('0 4, 78 40, 0 40'),
            fill: mix(GEAR[0], INK, 0.3),
          },
          paths(
            [
              poly('6 40, 6 10, 11 12, 11 40'),
              poly('34 40, 34 23, 39 25, 39 40'),
              poly('11 36, 34 25, 34 30, 15 40, 11 40'),
            ],
            GEAR[1],
          ),
          {
            d: poly('-2 0, 80 38, 80 41, 68 41, -2 8', 1),
            fill: GEAR[2],
          },
          [6, 22, 38, 54].map((x) =>
            path(
              poly([
                [x, 3.4 + x * 0.464],
                [x + 7, 6.6 + x * 0.464],
                [x + 4, 9.2 + x * 0.464],
                [x - 3, 6 + x * 0.464],
              ]),
              LANTERN[1],
            ),
          ),
        ],
        1.8,
      ),
    ),
  ],
});
/**
 * The origin is near the lower end of the panel, so the turn to 58 degrees tips it over instead of
 * spinning it around its middle.
 */
const folded = sprite({
  layers: [
    art(
      fuse(
        [solid(rect(-4, -58, 7, 60, 2), GEAR), [-52, -38, -20].map((y) => path(rect(-2.6, y, 4.2, 8, 1), LANTERN[1]))],
        1.8,
      ),
    ),
  ],
});
const shipHeight = (frame: number) => {
  // the ship starts far above and gets slower; it lands on frame 40 and bounces a little on its legs
  if (frame <= 2) return -520;
  const u = progress(frame, 2, 40, ease.line);
  // At frame 21, u is 0.5 and the ship is only about 113 pixels up.
  const y = -520 * (1 - u) ** 2.2;
  // Both branches give 0 at frame 40, so the landing has no jump. After that the sine swings less
  // and less: about 2.7 pixels down at frame 42.
  return frame < 40 ? y : 4.5 * Math.sin((frame - 40) * 0.75) * Math.exp(-(frame - 40) / 4);
};
/** Scale and x of the hull. With them, the whole hull is inside the map, and soldiers come out in front of its nose. */
const HULL_SIZE = 0.86;
const HULL_X = 42;
/**
 * The hull straightens up from -7 degrees and reaches its final x by frame 36, before it lands on
 * frame 40. After that only its height still changes, through shipHeight.
 */
const hullPlace = (frame: number): readonly [x: number, y: number, turn: number] => [
  HULL_X - (frame < 40 ? 26 * (1 - progress(frame, 2, 36, ease.line)) ** 2 : 0),
  -9 + shipHeight(frame),
  frame < 40 ? -7 * (1 - progress(frame, 8, 36, ease.line)) : 0,
];
// The ship stands on y 0. In the physics, its deck is 40 pixels high and lies between x 0 and 80, and its ramp between
// x 80 and 160.
symbol('DropShip', {
  frames: 70,
  layers: [
    clip(ramp, { on: '55-', at: (frame) => place(80, -40, 0, clamp(0.25 + (frame - 54) / 7), 1) }),
    clip(folded, { on: '42-56', at: glide([82, -2, 0, 1], [86, -8, 58, 1], ease.in) }),
    clip(base, {
      on: '26-',
      // The legs start 30 pixels further up, behind the hull, and are fully out by frame 38. From
      // frame 40 they stay at y 0 while the hull bounces above them.
      at: (frame) => place(0, frame < 40 ? shipHeight(frame) - 30 * (1 - progress(frame, 27, 38, ease.line)) : 0),
    }),
    [-30 * HULL_SIZE, 112 * HULL_SIZE].map((x) =>
      clip(jet, {
        on: '2-46',
        at: (frame) => {
          // The flame shortens from frame 37 and narrows from frame 41. At 46, its last frame, the
          // width is 1/7 and the length is held at 0.1.
          const wide = frame > 40 ? 1 - (frame - 40) / 7 : 1;
          const long = frame > 36 ? Math.max(0.1, 1 - (frame - 36) / 11) : 1;
          const [hullX, hullY, turn] = hullPlace(frame);
          // The jets are not part of the hull clip, so their point (x, -34) is turned by the
          // hull's angle here and then added to its place. Without this they would come away from
          // the hull while it leans.
          const [cos, sin] = [Math.cos(radians(turn)), Math.sin(radians(turn))];
          return place(hullX + x * cos + 34 * sin, hullY + x * sin - 34 * cos, turn, wide, long);
        },
      }),
    ),
    clip(hull, { at: (frame) => place(...hullPlace(frame), HULL_SIZE) }),
    zone('clickArea', 0, -126, 156, 126, { on: '58-' }),
    point('steam1', 8, -10),
    point('steam2', 96, -10),
    clip('INSTRUCTIONS_1808', { name: 'instructions', on: '58-', at: place(78, -128) }),
  ],
});
