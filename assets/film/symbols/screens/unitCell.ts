import { art, clip, during, loop, sprite, symbol, text } from '../../format';
import { fade, fuse, INK, oval, path, put, solid, stroke } from '../../kit/draw';
import { candle, evening, heart } from '../../kit/hud';
import { DARK_GLASS, GOLD, LANTERN, LIGHT, MINT, MOSS } from '../../kit/palette';
import { glyph, HELMET, plate } from '../../kit/ui';
import { message, word } from '../../makers';
import { place } from '../../matrix';
import { body, sign } from './common';
import { chevron } from './ranks';

const W = 104;
const H = 98;
const cellBack = [
  fuse(
    [
      {
        d: plate(0, 0, W, H, 11),
        fill: fade(
          0,
          0,
          0,
          H,
          [0, '#2b7d88'],
          [0.235, '#2b7d88'],
          [0.25, '#17495a'],
          [0.74, '#123b4c'],
          [1, DARK_GLASS],
        ),
      },
    ],
    2,
  ),
  path(oval(27, 70, 22, 4), '#061d2c', { a: 0.55 }),
];
const vacantBack = [
  path(plate(0, 0, W, H, 11), DARK_GLASS, { a: 0.3 }),
  stroke(plate(1, 1, W - 2, H - 2, 10), '#6fb3ae', 1.6, 0.4),
];
/**
 * The picture of a vacant place on the army screen, where a tap hires a unit. It is drawn below the unit cells, which
 * cover it.
 */
export const freePlace = sprite({
  layers: [
    art([
      put(path(HELMET, '#6fb3ae', { a: 0.75 }), W / 2 - 10, H / 2 - 8, 0, 1.5),
      put(glyph('plus', '#b9dcd6'), W / 2 + 24, H / 2 - 10, 0, 0.8),
    ]),
    body('Hire', 0, H / 2 + 14, W, { align: 'center', colour: '#b9dcd6' }),
  ],
});
const rim = (c: string, w = 3.4) => stroke(plate(0, 0, W, H, 11), c, w);
symbol('selectedBoxcopy2_2631', { layers: [art(rim(LANTERN[2]))] });
symbol('selectedBoxcopy_2633', {
  labels: { off: 1, on: 2 },
  layers: [art([rim(INK, 7), rim(LANTERN[1], 3.6)], { on: 'on' }), clip('unitSlot_button', { name: 'selectButton' })],
});
symbol('unavailableBox_2634', {
  labels: { off: 1, on: 2 },
  layers: [
    art([path(plate(0, 0, W, H, 11), '#0d1f3a', { a: 0.66 }), sign('lock', 80, 38, 0.9, '#9cc4bc')], { on: 'on' }),
  ],
});
const top = path(plate(0, 12, 48, 24, 6), DARK_GLASS, { a: 0.7 });
/**
 * The promotion button of a unit cell. The game's code needs two of them in each cell. Players need only one, so the
 * other one isn't `shown`. On "none", it is empty, because the unit has no ranks or a battle is on.
 */
const promotion = (name: string, shown: boolean) =>
  symbol(name, {
    labels: { topRank: 1, offered: 2, none: 3 },
    layers: [
      shown && art(top, { on: 'topRank' }),
      shown && word('TOP', 0, 14, 48, 16, { colour: GOLD, on: 'topRank' }),
      clip('addStarButton', { name: 'upgradeButton', on: 'offered', ...(shown ? {} : { alpha: 0 }) }),
    ],
  });
promotion('unitupgradeButtonStates_2680', true);
promotion('unitupgradeButtonStatescopy_2679', false);
const rising = sprite({
  frames: 20,
  layers: [-34, 0, 34].map((x, i) =>
    art(fuse([chevron(-4, 8)], 1.6), {
      at: loop((t) => place(x, -18 - ((t + i * 0.37) % 1) * 22)),
      alpha: loop((t) => 1 - ((t + i * 0.37) % 1)),
    }),
  ),
});
message(
  'hp_inc_messanim_2681',
  [
    clip(rising),
    art(fuse([solid(plate(-50, -15, 100, 30, 8), MOSS, 0.15, 0.87)], 2)),
    word('PROMOTED', -50, -12, 100, 18),
  ],
  { frames: 40 },
);
/** Covers the cell of a soldier who has fallen. */
const gone = sprite({
  labels: { off: 1, on: 2 },
  stops: [1],
  cells: true,
  layers: during(
    'on',
    art([evening(W, H, 11), stroke(plate(0, 0, W, H, 11), INK, 2), put(candle(), W / 2, 66, 0, 1.3)]),
    text('Pvt. Carl', { name: 'unitName', size: 17, colour: LIGHT, align: 'center', w: 108, at: place(-2, -2) }),
    text('is gone', { size: 17, colour: '#c3cdf0', align: 'center', w: W, at: place(0, 71) }),
  ),
});
symbol('unitInfo_new_2629', {
  labels: { vacant: 1, unitInfo: 10 },
  layers: [
    art({ vacant: vacantBack, unitInfo: cellBack }),
    clip('uniticons_2637', { name: 'icon', on: 'unitInfo', at: place(27, 47.5) }),
    clip('rankClipcopy3_2676', { name: 'rank', on: 'unitInfo', at: place(78, 36, 0, 0.92) }),
    text('Pvt. Barry', {
      name: 'unitName',
      size: 17,
      colour: LIGHT,
      align: 'center',
      w: 108,
      on: 'unitInfo',
      at: place(-2, -2),
    }),
    text('59.9/60', { name: 'unitHP', size: 16, colour: MINT, w: 88, on: 'unitInfo', at: place(9.6, 73) }),
    art(heart(MINT), { on: 'unitInfo', at: place(7, 84.4, 0, 0.72) }),
    clip('selectedBoxcopy_2633', { name: 'selectedHilight' }),
    clip('unavailableBox_2634', { name: 'unavailableHilight', on: 'unitInfo' }),
    clip(gone, { name: 'gone' }),
    // an invisible copy of `upgradeButton`, which the game keeps on the same frame
    clip('unitupgradeButtonStatescopy_2679', { name: 'upgradeButton2', on: 'unitInfo', at: place(49, 54) }),
    clip('unitupgradeButtonStates_2680', { name: 'upgradeButton', on: 'unitInfo', at: place(49, 54) }),
    clip('hp_inc_messanim_2681', { name: 'hp_inc_mess', on: 'unitInfo', at: place(52, 46) }),
  ],
});
