// The buttons for orders to the squad, such as "follow me". A golden ring marks the current order.
import { art, clip, group, sprite, symbol, type Tint, text } from '../../format';
import { stroke } from '../../kit/draw';
import * as hud from '../../kit/hud';
import { GEAR, LANTERN } from '../../kit/palette';
import { plate } from '../../kit/ui';
import { place } from '../../matrix';

const activeRing = [
  stroke(plate(1, 1, 33, 33, 9), LANTERN[1], 3.2),
  stroke(plate(2.8, 2.8, 29.4, 29.4, 8), LANTERN[2], 1, 0.8),
];
const dimmed: Tint = [0.74, 0.82, 0.88]; // for all orders except the current one
for (const [name, button, at] of [
  ['ungroupArmyButtonStates_3162', 'ungroupButton', hud.ORDERS.ungroup],
  ['groupButtonStates_3167', 'groupArmyButton', hud.ORDERS.group],
  ['forceFireButtonStates_3172', 'forceFireButton', hud.ORDERS.fire],
] as const)
  symbol(name, {
    frames: 2,
    labels: { off: 1, on: 2 },
    layers: [clip(button, { tint: { off: dimmed, on: [1, 1, 1] } }), art(activeRing, { on: 'on', at: place(...at) })],
  });
const [MODE_X, MODE_Y] = hud.ORDERS.message;
/** The name of the current order. */
export const orderName = sprite({
  labels: { follow: 1, hold: 2, fire: 3, fireGuns: 4 },
  stops: [1],
  layers: [
    art(hud.slab(54, 20, { a: 0.66, edge: GEAR[1] }), { at: place(MODE_X, MODE_Y) }),
    ['Follow', 'Hold', 'Fire', 'Guns'].map((t, i) =>
      text(t, { size: 15, align: 'center', w: 54, at: place(MODE_X, MODE_Y - 1.6), on: i + 1 }),
    ),
  ],
});
/**
 * Places order button i in the strip below the battle, where desktops show it. x, y is the position of the button's
 * picture relative to the button. `lower` moves the button down, in pixels.
 */
export const inStrip = (i: number, [x, y]: readonly [number, number], lower = 0) => ({
  at: place(4 + i * 37 - x, 442 + lower - y),
});
/** The button that moves the view to the ship, once for desktops (`m1`) and once for phones (`m1_mob`). */
symbol('Symbol2896_756', {
  layers: [
    group([clip('dropOff_button')], { name: 'm1', at: place(485, 4) }),
    group([clip('dropOff_button')], { name: 'm1_mob', at: place(108, 4, 0, 1.27) }),
  ],
});
