// Pictures outside of the game: the app's icon and the pictures of the game services. `npm run pictures` writes the
// files.

import { captive } from './kit/captive';
import {
  closed,
  fade,
  fuse,
  glow,
  invisible,
  line,
  mix,
  type Picture,
  path,
  pathsOf,
  put,
  type Ramp,
  rect,
  reshape,
  type Shape,
  solid,
  stroke,
} from './kit/draw';
import { head } from './kit/helmet';
import { AIR, ENAMEL, GEAR, LAGOON, LANTERN, SIGNAL, SPRIG } from './kit/palette';
import { canopy } from './kit/scene';
import { SOLDIERS } from './kit/soldier';
import { title } from './kit/title';
import { button, glyph, plate } from './kit/ui';
import { svg } from './svg';

/** Writes a picture as SVG. Outlines are rounded to tenths of a pixel, which makes the files much smaller. */
const short = (picture: Picture): string =>
  svg(pathsOf(picture).map((path) => ({ ...path, d: reshape(path.d, (x, y) => [+x.toFixed(1), +y.toFixed(1)]) })));
/**
 * Returns the content of an SVG file. If `stretch` is true, the picture is distorted to fill the box in which a web
 * page shows it. If `hasSize` is true, the file states its width and height, so that an `<img>` element without a size
 * shows it at 100 %. `arrow` is a part that code turns.
 */
const image = (
  width: number,
  height: number,
  picture: Picture,
  { stretch = false, hasSize = false, arrow = [] as Picture } = {},
): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}"` +
  `${hasSize ? ` width="${width}" height="${height}"` : ''}${stretch ? ' preserveAspectRatio="none"' : ''}>` +
  `${short(picture)}${arrow.length ? `<g id="store_btn_arrow">${short(arrow)}</g>` : ''}</svg>`;

/** The icon's background. It has only large shapes, because the icon can be as small as 48 pixels. */
const sky = (): Picture => [
  path(rect(0, 0, 96, 96), fade(0, 0, 0, 96, [0, '#1f6f86'], [0.5, '#7cc9ac'], [0.85, AIR.dawn], [1, AIR.glow])),
  path(rect(0, 0, 96, 96), glow(50, 62, 54, [0, '#fffbe0', 0.95], [0.5, AIR.glow, 0.6], [1, AIR.dawn, 0])),
  put(canopy(0, 8, 0.35, 5), 20, 86, 0, 0.5),
];
const hero = (): Picture => put(head(SOLDIERS.rifle), 45.5, 80, 0, 2.5);

const panel = (w: number, h: number): Picture =>
  fuse(
    [
      {
        d: plate(4, 4, w - 8, h - 8, 26),
        fill: fade(0, 0, 0, h, [0, ENAMEL[2]], [0.5, ENAMEL[1]], [1, mix(ENAMEL[1], ENAMEL[0], 0.4)]),
      },
      stroke(plate(16, 16, w - 32, h - 32, 20), ENAMEL[0], 3),
    ],
    4,
  );
const face = (ramp: Ramp): Picture => put(button(230, 88, { ramp }), 5, 5);

/** The bright background of `card`. It must look inviting even at a very small size. */
const clearing = (w: number, h: number): Picture => [
  path(rect(0, 0, w, h), fade(0, 0, 0, h, [0, '#1f6f86'], [0.55, '#7cc9ac'], [1, AIR.glow])),
  path(rect(0, 0, w, h), glow(w / 2, h * 0.6, w * 0.42, [0, '#fffbe0', 0.95], [0.5, AIR.glow, 0.5], [1, AIR.dawn, 0])),
];
/**
 * The advertisement for the maker's other games. Its play and close buttons are separate pictures, because code places
 * them on it.
 */
const card = (): Picture => [
  put(panel(800, 600), 0, 0),
  put(clearing(728, 420), 36, 36),
  put(captive(0, 'free'), 250, 352, 0, 4.6),
  put(head(SOLDIERS.rifle), 560, 420, 0, -7, 7),
  put(title('MORE GAMES', 104), 400, 170),
];
const playButton = (): Picture => [put(button(300, 104), 5, 5), put(glyph('next'), 155, 55, 0, 3.2)];
const closeButton = (): Picture => [
  put(button(86, 86, { ramp: GEAR }), 2.5, 2.5, 0, 2),
  put(glyph('no'), 91, 86, 0, 4),
];

export const icon = image(96, 96, [sky(), hero()]);
/**
 * The layers of the phone app's icon. Phones cut them into various shapes, so the soldier has some space around him.
 */
export const layers: Readonly<Record<string, string>> = {
  foreground: image(96, 96, put(hero(), 18, 18, 0, 0.62)),
  background: image(96, 96, sky()),
};
/** The pictures of the game services' windows and advertisements, by file name without ".svg" (src/sdk/files/). */
export const screens: Readonly<Record<string, string>> = {
  preloader: image(400, 280, [put(head(SOLDIERS.rifle), 196, 114, 0, 4), put(title('VELMORA', 76), 200, 200)]),
  panelHor: image(640, 400, panel(640, 400)),
  panelVert: image(440, 440, panel(440, 440)),
  buttonYes: image(240, 98, face(ENAMEL), { stretch: true }),
  buttonNo: image(240, 98, face(SIGNAL), { stretch: true }),
  close: image(182, 182, closeButton()),
  card: image(800, 600, card(), { hasSize: true }),
  cardPlay: image(310, 114, playButton(), { hasSize: true }),
  cardClose: image(91, 91, put(closeButton(), 0, 0, 0, 0.5), { hasSize: true }),
  storeButton: image(122, 45, path(closed('0 0, 122 0, 110 38, 108 43 102 43, 20 43, 14 43 12 38'), GEAR[1]), {
    arrow: put(stroke(line('-14 6, 0 -7, 14 6'), '#ffffff', 6), 61, 21),
  }),
};

/** Adds a transparent rectangle with the full size of a button to its picture. The origin is its centre. */
const sized = (w: number, h: number, content: Picture): Picture => [invisible(-w / 2, -h / 2, w, h), content];
export const logo = (): Picture => sized(185, 44, put(title('VELMORA', 31), 0, 6));
export const moreGames = (): Picture => {
  const game = (x: number, y: number, ramp: Ramp): Shape => solid(rect(x, y, 26, 26, 5), ramp);
  return sized(104, 104, [
    put(button(96, 96, { ramp: GEAR }), -48, -48),
    fuse([game(-32, -35, SIGNAL), game(6, -35, LAGOON), game(-32, 1, SPRIG)], 2),
    put(glyph('plus', LANTERN[1]), 19, 14, 0, 1.3),
  ]);
};
