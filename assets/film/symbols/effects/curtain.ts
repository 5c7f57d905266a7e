// The curtain of leaves that covers the screen while another one opens.
import { CURTAIN } from '../../../../src/game/general/labels';
import { art, clip, ease, sprite, symbol } from '../../format';
import { curl, curve, dice, ink, leaf, limb, line, type Picture, path, put, rect, stroke } from '../../kit/draw';
import { SPRIG } from '../../kit/palette';
import { place } from '../../matrix';

/** Height of the curtain, in pixels: 8 leaves below each other, 86 pixels apart. */
const HIGH = 8 * 86;
/** Length of a leaf of the curtain, in pixels. */
const LONG = 206;
/**
 * The leaf of each row of the curtain, and its colour. The first row is the one whose tips meet in the middle of the
 * screen. All leaves of a row share one drawing, because the curtain must appear without delay.
 */
const LEAF_ROWS = (
  [
    ['#2f8a5e', '#8fd668'],
    ['#1f6f62', '#4fae78'],
    ['#175460', '#2f8a78'],
    ['#123f50', '#1f6a6c'],
    ['#0f3046', '#185060'],
    ['#0d263c', '#133f52'],
  ] as const
).map(([body, rib]) => ({
  body,
  leaf: [
    path(leaf(0, 0, LONG, LONG * 0.42, 0, 0, 0.4), body, ink(2.8)),
    stroke(line([20, 0], [LONG * 0.86, 0]), rib, 3),
  ],
}));
const CURL = [
  path(
    limb([[-190, 84], [-90, 42], [-24, 30], ...curl(8, 0, 30, 90, -1.3, 0.2)], [24, 19, 16, 14, 10, 5], 4),
    SPRIG[1],
    ink(2.8),
  ),
  stroke(curve('-80 34, -24 24, 20 22, 34 -4'), SPRIG[2], 3.4),
];
/**
 * Half of the curtain: the left one (`dir` 1) or the right one (-1). Its rows of leaves overlap like roof tiles. x 0 is
 * its inner edge; the tips of the first row reach a little further.
 */
const side = (dir: number, seed: number) => {
  const rnd = dice(seed);
  const piece = (drawing: Picture, x: number, y: number, turn = 0, size = 1) => ({
    drawing,
    at: [dir * x, y, dir * turn, dir * size, size] as const,
  });
  const [front = [], ...others] = LEAF_ROWS.map(({ leaf }, row) => {
    const all = Array.from({ length: 8 }, (_, i) =>
      piece(
        leaf,
        -120 - row * 112 + rnd.in(-12, 12),
        -20 + i * 86 + (row % 2) * 43,
        rnd.in(-13, 13),
        1 + rnd.in(-0.07, 0.1),
      ),
    );
    return [...all.filter((_, i) => i % 2 === 0), ...all.filter((_, i) => i % 2)];
  });
  const pieces = [
    piece(path(rect(-720, -30, 700, HIGH + 30), LEAF_ROWS[5]?.body), 0, 0),
    ...front,
    ...[0, 1, 2].map((i) => piece(CURL, 0, 66 + i * 170)),
    ...others.flat(),
  ];
  const whole = pieces.map(({ drawing, at }) => put(drawing, ...at));
  return sprite({
    frames: 2, // with one frame, the renderer could cache the clip as a single picture, as large as the screen
    stops: [1],
    layers: [
      // two more copies below the stage, for screens that are taller than the stage
      ...[2, 1].map((i) => art(whole, { at: place(0, i * HIGH) })),
      ...pieces.map(({ drawing, at }) => art(drawing, { at: place(...at) })),
    ],
  });
};
const FRAMES = 30;
const { open, closed } = CURTAIN;
/**
 * Returns how far the curtain is closed on a frame, from 0 to 1. It closes from frame `open` to `closed`. Then it opens
 * until the last frame, and from frame 1 to `open`.
 */
function closedPart(frame: number): number {
  if (frame > open && frame <= closed) return ease.out((frame - open) / (closed - open - 1));
  const sinceClosed = frame > closed ? frame - closed : frame + FRAMES - closed;
  return 1 - ease.in(sinceClosed / (open + FRAMES - closed));
}
/** The two halves of the curtain between screens. */
export const LEAVES = [side(1, 4), side(-1, 9)] as const;
symbol('transitioner', {
  frames: FRAMES,
  stops: [open],
  layers: LEAVES.map((leaves, i) => [leaves, 1 - 2 * i] as const).map(([leaves, dir]) =>
    clip(leaves, {
      on: `1-${open - 1} ${open + 1}-`,
      fresh: true,
      at: (frame) => place(320 + dir * (-860 + 880 * closedPart(frame)), 0),
    }),
  ),
});
