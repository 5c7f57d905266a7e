/*
 * Draws a page of four fallen soldiers, each with a stone that shows icon, rank, name and health,
 * and below it a card with a record of deeds. The page is empty from frame 1 and appears as a
 * whole at the label `on`, frame 7. Stone `p1` belongs to record `s1`, and so on up to 4, and the
 * texts inside have names of their own, with only sample values here.
 */
import { art, clip, during, sprite, symbol, text } from '../../format';
import { closed, curl, curve, fade, fuse, INK, line, oval, path, poly, put, stroke } from '../../kit/draw';
import { heart } from '../../kit/hud';
import { EVENING, LIGHT, MOSS } from '../../kit/palette';
import { place } from '../../matrix';
import { board, body, card, veil } from './common';

symbol('unitInfo_memorial_3106', {
  layers: [
    art([
      fuse(
        [
          {
            d: poly('0 30 16, 10 8 20, 64 0 40, 118 8 20, 128 30 16, 128 132 4, 0 132 4'),
            fill: fade(0, 0, 0, 132, [0, EVENING[2]], [0.6, EVENING[1]], [1, EVENING[0]]),
          },
          stroke(line('3 34, 4 14 20 9, 44 2.4 64 2.4, 84 2.4 108 9, 124 14 125 34'), '#a9b8de', 2.4, 0.8),
          stroke(curve(curl(64, 60, 40, -70, 1.7, 0.16)), EVENING[0], 6, 0.4),
          path(closed('38 4, 64 -1 88 3.4, 90 13 83 9, 78 19 71 10, 65 17 59 9, 52 20 46 10, 39 13 38 4'), MOSS[1]),
          path(closed('38 4, 64 -1 88 3.4, 64 4 38 4'), MOSS[2], { line: MOSS[2], w: 1.6 }),
        ],
        2,
      ),
      path(oval(64, 98, 34, 5), INK, { a: 0.4 }),
      put(heart('#a9b3dc'), 17, 25.6, 0, 0.8),
    ]),
    clip('uniticons_memorial_3107', { name: 'icon', at: place(64, 66, 0, 1.3) }),
    clip('rankClipcopy4_3108', { name: 'rank', at: place(108, 30, 0, 0.8) }),
    text('Pvt. Carl', { name: 'unitName', size: 16, colour: LIGHT, align: 'center', w: 128, at: place(0, 104) }),
    text('0/6', { name: 'unitHP', size: 16, colour: '#a9b3dc', w: 58, at: place(21, 14) }),
  ],
});
/**
 * The first word becomes the name of a number field in `record`, the second its label. The order
 * here is the order of the rows, 23 pixels apart.
 */
const deeds = [
  ['missionCount', 'Missions'],
  ['killsCount', 'Aliens'],
  ['starsCount', 'Gems'],
  ['bestCombo', 'Best combo'],
  ['civsCount', 'People freed'],
] as const;
/**
 * The fifth row starts at 3 + 4 * 23 = 95. A sixth would start at 118 and run out of the card,
 * which is 122 high.
 */
const record = sprite({
  layers: [
    art(card(128, 122)),
    deeds.map(([name, label], i) => [
      body(label, 5, 3 + i * 23, 90, { size: 16, colour: '#b9dcd6' }),
      text('0', {
        name,
        font: 'digits',
        size: 16,
        colour: LIGHT,
        align: 'right',
        w: 46,
        at: place(78, 3 + i * 23),
      }),
    ]),
  ],
});
// Columns are 140.5 apart and 128 wide: the first starts at 45 and the last ends at 466.5 + 128 =
// 594.5, which leaves about 15 pixels to the board on both sides. The records start 10 pixels
// below the stones, which end at y 220.
symbol('memorial_3096', {
  labels: { off: 1, on: 7 },
  layers: [
    art(veil(0.74), { on: 'on' }),
    during('on', board('THEY FELL FOR THE FREE', 30, 46, 580, 366)),
    [1, 2, 3, 4].map((i) => [
      clip('unitInfo_memorial_3106', { name: `p${i}`, on: 'on', at: place(45 + (i - 1) * 140.5, 88) }),
      clip(record, { name: `s${i}`, on: 'on', at: place(45 + (i - 1) * 140.5, 230) }),
    ]),
    clip('prevMemContainer_3100', { name: 'prevPage', on: 'on', at: place(180, 386) }),
    clip('closeMemButton', { on: 'on', at: place(255, 386) }),
    clip('nextMemContainer_3102', { name: 'nextPage', on: 'on', at: place(404, 386) }),
  ],
});
