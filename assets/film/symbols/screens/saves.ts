// The choice between the saved games.
import { art, clip, during, ease, fall, group, loop, sprite, symbol, text, wave } from '../../format';
import { captive } from '../../kit/captive';
import { curl, curve, fade, fuse, type Picture, path, put, rect, stroke } from '../../kit/draw';
import { GOLD, LANTERN, LIGHT, MINT, SPRIG } from '../../kit/palette';
import { gem } from '../../kit/thing';
import { plate } from '../../kit/ui';
import { holder, word } from '../../makers';
import { place } from '../../matrix';
import { board, digits, lines, sign, veil } from './common';
import { sprout } from './intro';

// As wide as a card (168). On the card it lies at y 46, so its rectangle covers y 46 to 136 and
// hides the three rows of figures. It has the colour of the card's lower part, so no edge shows.
holder('empty_slot_message_3053', [
  art([path(rect(6, 0, 156, 90), '#123c4c'), put(sprout, 84, 42, 0, 0.8)]),
  word('NEW STORY', 0, 56, 168, 21, { colour: SPRIG[2] }),
]);
/**
 * The figures end at x 162, level with the right edge of the rectangle that covers them in an
 * empty slot.
 */
const rowOf = (name: string, icon: Picture, y: number, first: string, colour: string) => [
  art(icon, { at: place(28, y + 14) }),
  digits(name, first, 48, y, 114, { size: 20, colour }),
];
/**
 * The stops 0.16 and 0.165 are so close that the title strip ends in a sharp edge near y 41.
 * `emptyMessage` must come after the rows to cover them; the title above and the buttons below
 * stay visible.
 */
const slotCard = sprite({
  layers: [
    art(
      fuse(
        [
          {
            d: plate(0, 0, 168, 252, 12),
            fill: fade(0, 0, 0, 252, [0, '#2b7d88'], [0.16, '#2b7d88'], [0.165, '#123c4c'], [1, '#123c4c']),
          },
        ],
        2,
      ),
    ),
    text('Slot A', {
      name: 'slotID',
      font: 'title',
      size: 23,
      colour: LIGHT,
      align: 'center',
      w: 168,
      at: place(0, 4),
    }),
    rowOf('cash', put(gem(2, 0.3), 0, 0, 0, 0.8), 50, '$1000', GOLD),
    rowOf('units', sign('helmet', 0, 0, 0.76, MINT), 79, '1', MINT),
    rowOf('score', sign('cup', 0, 0, 0.76), 108, '0', LIGHT),
    clip('empty_slot_message_3053', { name: 'emptyMessage', at: place(0, 46) }),
    clip('selectSlotButton', { at: place(19, 146) }),
    clip('big_reset_button', { name: 'reset', at: place(32, 204) }),
  ],
});
/**
 * The curl is centred on the origin, so it turns in place, and a full turn per loop hides the jump
 * back to the start.
 */
const spinner = sprite({
  frames: 30,
  layers: [art(stroke(curve(curl(0, 0, 26, 0, 1.4, 0.2)), LANTERN[1], 6), { at: loop((t) => place(0, 0, t * 360)) })],
});
// Each layer names its states and none names `off`, so the popup is empty there. The cards are 168
// wide and 190 apart, which leaves gaps of 22, the same as the margins to the board's edges at 24
// and 616. In `slotReset`, the sprout reaches full size at `t` = 1 / 2.2, about 0.45; `Math.min`
// holds it there while the sway fades out.
symbol('saveSlotPopup_3051', {
  frames: 70,
  labels: { off: 1, chooseSlot: 10, confirmReset: 20, uploading: 30, slotReset: 40 },
  layers: [
    art(veil(), { on: 'chooseSlot confirmReset uploading slotReset' }),
    group([board('CHOOSE YOUR STORY', 24, 62, 592, 340)], { name: 'bg', on: 'chooseSlot' }),
    [0, 1, 2].map((i) => clip(slotCard, { name: `s${i}`, on: 'chooseSlot', at: place(46 + i * 190, 96) })),
    // No button is in the lower left corner, because the link to more games can cover it.
    clip('exportSaveDataButton', { on: 'chooseSlot', at: place(106, 376) }),
    clip('cancelBuy_button', { name: 'slots', on: 'chooseSlot', at: place(268, 376) }),
    clip('importSaveDataButton', { on: 'chooseSlot', at: place(404, 376) }),
    during(
      'confirmReset',
      board('ERASE THIS STORY?', 120, 130, 400, 200),
      art(captive(1, 'held'), { at: place(186, 212, 0, 1.9) }),
      lines('Its army, cash and medals are lost for ever.', 250, 186, 240, 70, { size: 21 }),
      clip('buyYes_big_button_slotconfirm', { at: place(165, 302) }),
      clip('resetConfirm_no_button', { at: place(325, 302) }),
    ),
    during(
      'uploading',
      board('READING THE FILE', 150, 130, 340, 190),
      clip(spinner, { at: place(320, 220) }),
      clip('cancelBuy_button', { at: place(268, 300) }),
    ),
    during('slotReset', board('A NEW STORY', 170, 130, 300, 180)),
    art(sprout, {
      on: 'slotReset',
      at: fall((t) => place(320, 262, wave(t) * 5 * (1 - t), 1.5 * ease.back(Math.min(1, t * 2.2)))),
    }),
  ],
});
