// The help pages: each frame is one page of 540 x 252 pixels.
import { art, clip, during, group, type LayerSpec, symbol } from '../../format';
import { walker } from '../../kit/alien';
import { captive } from '../../kit/captive';
import { each, line, path, rect, stroke } from '../../kit/draw';
import * as hud from '../../kit/hud';
import { soldier } from '../../kit/soldier';
import { likeness, switchLikeness } from '../../kit/stick';
import { place } from '../../matrix';
import { block } from '../blocks-kit';
import { body, keys } from './common';

/**
 * Returns the layers of a picture with its text on a help page. Each frame of the help is one page of 540 x 252 pixels.
 */
const card = (x: number, w: number, picture: LayerSpec[], first: string) => [
  art(hud.screen(w, 136), { at: place(x, 0) }),
  art(path(rect(0, 0, w - 6, 3, 1), '#3b7f8c', { a: 0.8 }), { at: place(x + 3, 116) }),
  picture,
  body(first, x, 142, w, { align: 'center', lines: true, h: 66 }),
];
/**
 * Places a caption below a drawing on page 2. The text is centred in a box that starts at x, so
 * each caller chooses x and w to match its drawing, not to mark a middle point. The boxes have to
 * stay clear of each other and inside the screen behind them: the four captions for phones cover 4
 * to 144, 150 to 258, 268 to 380 and 390 to 538 of 540 pixels. Being 46 pixels high, a caption at
 * y = 88 ends at 134, above the line about fuel at 150.
 */
const legend = (first: string, x: number, y: number, w = 128) =>
  body(first, x, y, w, { align: 'center', lines: true, h: 46 });
/** Cracks like those that the battle draws on damaged blocks. Each has a light edge. */
const cracks = each('-10 -19, 19 0, -19 0', (x, y) => [
  stroke(line([2.1, 1.5], [x + 1, y + 1]), '#888888', 2, 0.5),
  stroke(line([1.1, 0.5], [x, y]), '#000000', 2, 0.75),
]);
// Page 1 has three cards, each 172 pixels wide with gaps of 12: they start at 0, 184 and 368, and
// the last one ends at 540. Page 2 holds two versions in the same place. `t1` and `t2` lie side by
// side (278 + 262 = 540), while `t1_mob` covers the full width, so the two versions would hide
// each other if both were visible. Nothing in this symbol chooses between them; the names are the
// handles for that and must stay. Each page has just the button that leads to the other page, so
// there is no way past either end.
symbol('helpScreenContent_2692', {
  frames: 2,
  layers: [
    during(
      1,
      card(
        0,
        172,
        [
          art(soldier('rifle', 'aim', 0, -14), { at: place(52, 64, 0, 1.6) }),
          art([block('stone', { seed: 3, open: 'TRBL' }), cracks], { at: place(142, 94, 0, 1.05) }),
        ],
        'Shoot the walls. What has cracked will fall.',
      ),
      card(
        184,
        172,
        [
          art(captive(0, 'held'), { at: place(232, 84, 0, 1.6) }),
          art(captive(1, 'free'), { at: place(308, 76, 0, 1.6) }),
        ],
        'Touch the lantern people and they are free.',
      ),
      card(
        368,
        172,
        [
          art(walker('bolt'), { at: place(494, 84, 0, -1.5, 1.5) }),
          art(walker('arc'), { at: place(420, 88, 0, 1.35) }),
        ],
        'Beat every alien. Bring your squad home alive.',
      ),
      clip('NextPageButton', { at: place(484, 204) }),
    ),
    during(
      2,
      group(
        [
          art(hud.screen(262, 192)),
          keys([
            ['W', 60, 20],
            ['A', 32, 50],
            ['S', 60, 50],
            ['D', 88, 50],
          ]),
          legend('Walk, jump, fly', 10, 88),
          art(hud.mouse(), { at: place(194, 48, 0, 1.5) }),
          legend('Aim and fire', 130, 88),
          body('Fuel comes back while you stand.', 10, 150, 242, { align: 'center' }),
        ],
        { name: 't1' },
      ),
      group(
        [
          art(hud.screen(262, 192)),
          keys([
            ['-', 14, 22],
            ['=', 46, 22],
            ['G', 14, 82],
            ['T', 14, 142],
          ]),
          body('another soldier', 84, 23, 170),
          body('hold, follow or follow and fire', 52, 83, 206),
          body('call the squad to you', 52, 143, 200),
        ],
        { name: 't2', at: place(278, 0) },
      ),
      group(
        [
          art(hud.screen(540, 192)),
          art(likeness('walk', 54, [0.3, -0.2]), { at: place(74, 68) }),
          legend('Push: walk. Push up: jump, fly', 4, 126, 140),
          art(switchLikeness(28), { at: place(204, 68) }),
          legend('Next soldier', 150, 126, 108),
          art(likeness('look', 42), { at: place(324, 68) }),
          legend('Look around', 268, 126, 112),
          art(likeness('aim', 54), { at: place(464, 68) }),
          legend('Round the ring: aim. Tap: fire', 390, 126, 148),
        ],
        { name: 't1_mob' },
      ),
      clip('PrevPageButton', { at: place(0, 204) }),
    ),
  ],
});
