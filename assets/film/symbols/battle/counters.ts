// The counter of captives, the minimap, and the names over the soldiers.
import { art, clip, sprite, symbol, text } from '../../format';
import { INK, invisible, oval, path, paths, rect } from '../../kit/draw';
import * as hud from '../../kit/hud';
import { ENAMEL, GEAR, LIGHT, SIGNAL, SPRIG } from '../../kit/palette';
import { plate } from '../../kit/ui';
import { place } from '../../matrix';
import { blank } from './common';

symbol('newCivIcon_hud_3161', {
  labels: { held: 1, died: 2, freed: 3 },
  layers: [
    art({ held: hud.lanternSign('held'), died: hud.lanternSign('died'), freed: hud.lanternSign('freed') }),
    art(path(oval(-10, -8, 6.6), SIGNAL[0], { line: INK, w: 1.4 }), { on: 'died' }),
    text('1', {
      name: 'deathCount',
      font: 'digits',
      size: 11,
      colour: LIGHT,
      align: 'center',
      w: 20,
      at: place(-20, -17.4),
      on: 'died',
    }),
  ],
});
export const map = sprite({
  layers: [
    art([
      path(plate(-26, 6, 30, 33, 7), INK),
      path(plate(-24.4, 7.6, 28, 29.8, 6), GEAR[0]),
      path(plate(-5, -5, 190, 50, 9), INK),
      path(plate(-3.4, -3.4, 186.8, 46.8, 8), ENAMEL[0]),
      path(plate(-1.6, -1.6, 183.2, 43.2, 7), '#4f898c'),
    ]),
    clip(blank, { name: 'dynamicObjects' }),
    // Marks the visible area on the minimap. The mark's upper part is transparent, because it can reach above the map.
    art(
      [
        invisible(0, 0, 48, 37.5),
        path(rect(0, 7.5, 48, 30), LIGHT, { a: 0.16 }),
        paths([rect(0, 7.5, 1.2, 30), rect(46.8, 7.5, 1.2, 30)], LIGHT, { a: 0.95 }),
      ],
      { name: 'displayArea' },
    ),
  ],
});
const health = sprite({
  layers: [
    art(path(plate(-1.6, -1.6, 75.2, 8.2, 3), INK)),
    art(path(rect(0, 0, 72, 5, 1), '#37566a')),
    art([path(rect(0, 0, 72, 5, 1), SPRIG[1]), path(rect(0, 0, 72, 1.8, 0.8), SPRIG[2])], { name: 'barfill' }),
  ],
});
/** Name and health of a soldier. The origin is the point above the soldier's head. */
export const tag = (a: number) =>
  sprite({
    layers: [
      art(path(plate(-62, -13, 124, 19, 6), '#0b2735', { a })),
      text('Cpl. Ada Moss', {
        name: 'unitname',
        size: 16,
        colour: LIGHT,
        align: 'center',
        w: 106,
        at: place(-46, -16),
      }),
      clip('rankClip_3132', { name: 'rank', at: place(-52, -4, 0, 0.62) }),
      clip(health, { name: 'healthbar', at: place(-36, 8) }),
    ],
  });
