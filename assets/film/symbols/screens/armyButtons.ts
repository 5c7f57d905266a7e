import { art, clip, during, sprite, symbol } from '../../format';
import { mix, path, put, type Ramp } from '../../kit/draw';
import { DARK_GLASS, LIGHT } from '../../kit/palette';
import { glyph, type Icon, plate } from '../../kit/ui';
import { holder } from '../../makers';
import { place } from '../../matrix';
import { card, digits, lines, sign } from './common';

const seat = path(plate(0, 0, 104, 44, 11), DARK_GLASS, { a: 0.5 });
symbol('fallenheroscontainer_3095', {
  labels: { off: 1, on: 2 },
  layers: [
    art([seat, put(glyph('candle', '#6fb3ae'), 52, 20, 0, 0.9, 0.9, 0.55)], { on: 'off' }),
    clip('fallenHerosButton', { on: 'on' }),
  ],
});
// SELL replaces HIRE while a unit is selected. The last unit can't be sold; then this clip tells how to hire.
symbol('buybuttoncontainer_3073', {
  labels: { on: 1, off: 2 },
  layers: [
    during(
      'off',
      art(seat),
      lines('To hire, tap\na free place', 0, 1, 104, 44, { size: 16, align: 'center', colour: '#b9dcd6' }),
    ),
    clip('buyunits_button', { on: 'on' }),
  ],
});
holder('sellButtonContainer_3074', [clip('sellUnit_button')]);
holder('submitscore_button_2627', [clip('submitbutton_actual')], { first: 'on' });
holder('prevMemContainer_3100', [clip('prevMemButton')]);
holder('nextMemContainer_3102', [clip('nextMemButton')]);

const stockBack = (icon: Icon, ramp: Ramp) => [
  card(148, 50, { a: 0.7 }),
  path(plate(5, 5, 40, 40, 6), mix(ramp[1], DARK_GLASS, 0.3)),
  sign(icon, 25, 24, 1.05),
];
/**
 * Shows how many airstrikes or medics the player has in stock (`numberAvailable`), with a button called `name` that
 * buys one more.
 */
export const stock = (name: string, icon: Icon, ramp: Ramp) =>
  sprite({
    layers: [
      art(stockBack(icon, ramp)),
      digits('numberAvailable', 'X 0', 47, 12, 44, { size: 18, colour: LIGHT }),
      clip('addStarButton', { name, at: place(91, 4) }),
    ],
  });
