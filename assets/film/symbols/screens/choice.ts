// The screen where players choose a mission. A path winds from the near jungle up to a tower. Each stop on it has a
// window with a picture of its mission.

import { count } from 'missions';
import { art, clip, loop, sprite, symbol, text, wave } from '../../format';
import { fade, fuse, INK, type Picture, type Point, path, poly, put, type Ramp, solid, stroke } from '../../kit/draw';
import { DARK_GLASS, ENAMEL, LANTERN, LIGHT, SIGNAL } from '../../kit/palette';
import { depths } from '../../kit/scene';
import { journey } from '../../kit/screens';
import { glyph, plate } from '../../kit/ui';
import { place } from '../../matrix';
import { heading } from './common';
import { places } from './missions';
import { medal } from './ranks';

const W = 84;
const H = 58;
/** There are four rows. More than twenty missions need more columns, so the windows become smaller. */
const COLUMNS = Math.max(5, Math.ceil(count / 4));
const SCALE = 4 / (COLUMNS - 1);
/** The centre of each stop, starting with the bottom row. Along the path, every second row runs from right to left. */
const STOPS = Array.from({ length: count }, (_, i): Point => {
  const row = Math.floor(i / COLUMNS);
  const column = row % 2 ? COLUMNS - 1 - (i % COLUMNS) : i % COLUMNS;
  return [92 + column * 112 * SCALE + (row % 2 ? 8 : 0), 400 - row * 87 + 11 * Math.sin(column * 1.7 + row * 0.5)];
});
const around = ([x, y]: Point) => place(x - (W / 2) * SCALE, y - (H / 2) * SCALE, 0, SCALE);

// ---------- the button of a mission: the game sets its number, shows the medal and locks it ----------
/** An enamel frame from the edge of the picture to `w` pixels outside of it. */
const frame = ([shade, body, light]: Ramp, w = 4) => {
  const enamel = fade(0, -w, 0, H + w, [0, light], [0.1, light], [0.11, body], [0.9, body], [0.91, shade], [1, shade]);
  return path([...plate(-w, -w, W + 2 * w, H + 2 * w, 9 + w * 0.6), ...plate(0, 0, W, H, 9)], enamel, {
    line: INK,
    w: 2.2,
  });
};
/** The pane over a mission's picture. It also receives the clicks. */
const glass = (colour: string, a: number) => path(plate(0, 0, W, H, 9), colour, { a });
const FACES: Readonly<Record<string, Picture>> = {
  up: [glass('#ffffff', 0.02), frame(ENAMEL, 4.6)],
  over: [glass(LANTERN[2], 0.22), stroke(plate(-6.4, -6.4, W + 12.8, H + 12.8, 13), LANTERN[2], 6), frame(LANTERN)],
  down: [glass(INK, 0.4), frame([ENAMEL[0], ENAMEL[0], ENAMEL[1]])],
  locked: [
    glass(DARK_GLASS, 0.54),
    frame(['#1d3f55', '#2f6674', '#4f8f94']),
    put(glyph('lock', '#cfe6d8'), W / 2, H / 2 + 1, 0, 0.92),
  ],
};
const ring = stroke(plate(-6, -6, W + 12, H + 12, 13), LANTERN[1], 3);
const pointer = fuse([solid(poly('-6 -17 1.4, 6 -17 1.4, 6 -9, 12 -9 1.4, 0 3 1.4, -12 -9 1.4, -6 -9'), SIGNAL)], 2);
/** The mark of missions that are open but not yet won: larger, orange and moving. */
const calling = sprite({
  frames: 36,
  layers: [
    art(ring, {
      at: loop((t) =>
        place(W / 2 - (W / 2) * (1 + t * 0.16), H / 2 - (H / 2) * (1 + t * 0.2), 0, 1 + t * 0.16, 1 + t * 0.2),
      ),
      alpha: loop((t) => 1 - t),
    }),
    art(frame(SIGNAL, 7)),
    art(pointer, { at: loop((t) => place(W / 2, -8 - Math.abs(wave(t) * 5))) }),
  ],
});
const prize = sprite({
  frames: 4,
  stops: [1],
  cells: true,
  layers: [
    clip(calling, { on: 1 }),
    art({ 1: [], 2: medal(1), 3: medal(2), 4: medal(3) }, { at: place(W - 3, 4, 0, 0.86) }),
  ],
});
symbol('levelSelectButton_alien', {
  labels: { up: 1, over: 10, down: 20, locked: 30 },
  layers: [
    art(FACES),
    clip(prize, { name: 'medal', on: 'up over down' }),
    art([
      path(plate(-9, -11, 31, 23, 6), DARK_GLASS, { line: INK, w: 4 }),
      path(plate(-9, -11, 31, 23, 6), DARK_GLASS),
    ]),
    text('20', {
      name: 'levelName',
      font: 'digits',
      size: 17,
      colour: LIGHT,
      align: 'center',
      w: 35,
      at: place(-11, -13),
      alpha: { up: 1, locked: 0.7 },
    }),
  ],
});

export const missionChoice = [
  art(journey(STOPS, COLUMNS)),
  art(depths()),
  heading('CHOOSE A MISSION', 236, 9, 330, 32),
  places(W, H).map((view, i) => clip(view, { at: around(STOPS[i]!) })),
  // The nearer stops lie on top, because an open mission's mark reaches over the row behind it.
  STOPS.map((stop, i) => clip('levelSelectButton_alien', { name: `l${i + 1}`, at: around(stop) })).reverse(),
  clip('menuButton', { name: 'menuButton', at: place(22, 8) }),
];
