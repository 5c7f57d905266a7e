// The popup over the army's screen: briefing, shop, sale, names, and what helps in battle.

import { UnitConfig, type UnitType } from '../../../../src/game/tables/UnitConfig';
import { art, clip, during, symbol, text } from '../../format';
import { around, fuse, INK, line, mix, oval, path, poly, put, type Ramp, solid, stroke } from '../../kit/draw';
import { DARK_GLASS, GOLD, LAGOON, LIGHT, MINT, MOSS, SIGNAL } from '../../kit/palette';
import { gem } from '../../kit/thing';
import { type Icon, plate } from '../../kit/ui';
import { message, word } from '../../makers';
import { place } from '../../matrix';
import { board, body, card, digits, glass, lines, moved, sign, veil } from './common';
import { missions } from './missions';
import { HIRE, models } from './unitIcons';

// Since 380 is not over 420, `glass` hangs the short creeper at both corners. No `tab` is passed,
// so the panel keeps the default of 0 and has no place for a heading.
symbol('smallpanelbackcopy_3114', { layers: [glass(0, 0, 380, 230)] });
/** A page of a notebook, on which the mission's picture lies. */
symbol('Page_3110', {
  layers: [
    art(
      fuse(
        [
          {
            d: poly('0 0 4, 196 0 4, 214 18 3, 214 204 4, 0 204 4'),
            fill: '#e2cfae',
          },
          path(poly('196 0, 214 18 2, 197 18 3'), '#b9987c'),
          [0, 1, 2, 3, 4, 5, 6, 7].map((i) => path(oval(7, 18 + i * 24, 2.6), DARK_GLASS)),
          stroke(
            [0, 1, 2].flatMap((i) => line([16, 193 + i * 3.4], [200 - i * 60, 193 + i * 3.4])),
            '#b9987c',
            1.2,
          ),
        ],
        2,
      ),
    ),
  ],
});

// The shop places one of these per unit and gives the instance name to this container, not to the
// button inside it.
symbol('buyaunit_button_container_3120', { layers: [clip('buy_a_unit_button')] });
/**
 * Ids count from 1 in the order of `ALLUNITS`, not in the order of the shelf. The third type there
 * gets `p3` for its price and `b3` for its button wherever `HIRE` puts it. So reordering `HIRE`
 * only moves cards, while reordering `ALLUNITS` renames fields and buttons. A type that is not in
 * the table would get 0.
 */
const idOf = (type: UnitType) => UnitConfig.ALLUNITS.indexOf(type) + 1;
/**
 * Left edge of card `i`, five to a row. The cards are 110 wide, so the step of 114 leaves a gap of
 * 4. For `i` = 7 the column is 2 and x is 37 + 228 = 265.
 */
const shopX = (i: number) => 37 + (i % 5) * 114;
/**
 * Top edge of card `i`. For `i` = 7 the row is 1 and y is 92 + 156 = 248, so that card ends at
 * 398, inside the panel, which ends at 416. A third row would start at 404 and run out of the
 * panel; ten units are the most that fit.
 */
const shopY = (i: number) => 92 + Math.floor(i / 5) * 156;
/**
 * Only the cards and the shadows under the figures are here, so they can go into one still picture
 * below everything that changes. The shadow's centre is 55 from the card's left edge, half its
 * width, and the figures in `shop` are moved by the same 55.
 */
const shelf = HIRE.map((_, i) => [
  put(card(110, 150), shopX(i), shopY(i)),
  path(oval(shopX(i) + 55, shopY(i) + 70, 30, 5), '#061d2c', { a: 0.7 }),
]);
/**
 * Order matters: the panel comes first, then the shelf, then figures, texts and buttons on top.
 * All parts of an offer are offsets from its card's corner; the button, 84 wide, starts at 13 to
 * leave 13 on both sides of the 110. The button for going back starts at 402 and so hangs over the
 * panel's lower edge at 416.
 */
const shop = [
  board('HIRE', 20, 40, 600, 376),
  art(shelf),
  art(put(gem(2, 0.3), 486, 71, 0, 0.9)),
  digits('totalFunds', '$1000', 500, 58, 104, { size: 20, colour: GOLD }),
  body('Who shall join your army?', 44, 60, 300, { size: 18 }),
  HIRE.map(([type, , label, says], i) => [
    moved(around(models, i), shopX(i) + 55, shopY(i) + 48),
    body(says, shopX(i) - 6, shopY(i) + 72, 122, { align: 'center', size: 16, colour: MINT }),
    body(label, shopX(i), shopY(i) + 0, 110, { align: 'center', size: 16, colour: LIGHT }),
    digits(`p${idOf(type)}`, '$2500', shopX(i), shopY(i) + 89, 110, { align: 'center', size: 17, colour: GOLD }),
    clip('buyaunit_button_container_3120', { name: `b${idOf(type)}`, at: place(shopX(i) + 13, shopY(i) + 112) }),
  ]),
  clip('cancelBuy_button', { at: place(268, 402) }),
];

// The two buttons are 130 wide and start at 180 and 330, which leaves 20 between them and centres
// the pair on x = 320, the middle of the board. A change of their width in buttons.ts needs new
// positions here.
symbol('sellPopup_3113', {
  layers: [
    board('SELL THIS UNIT?', 130, 130, 380, 200),
    art(put(gem(2, 0.3), 262, 216, 0, 1.5)),
    digits('sellValue', '$1250', 282, 194, 160, { size: 32, colour: GOLD }),
    body('It will not come back.', 130, 240, 380, { align: 'center', size: 18 }),
    clip('dosellUnit_button', { at: place(180, 300) }),
    clip('dontSell_button', { at: place(330, 300) }),
  ],
});

/**
 * Left edge of name card `i`, two to a row: even numbers go left, odd ones right. The step of 262
 * leaves 8 between cards that are 254 wide.
 */
const nameX = (i: number) => 62 + (i % 2) * 262;
/**
 * Top edge of name card `i`. For `i` = 5 the row is 2 and y is 112 + 90 = 202. The sixth row
 * starts at 337 and ends at 376, just above the button at 390.
 */
const nameY = (i: number) => 112 + Math.floor(i / 2) * 45;
// The cards and the fields come from two separate loops of 12, which must stay equal. The fields
// are named `n1` to `n12`, counting from 1 like the numbers printed beside them. Those numbers
// have no name because they are fixed. Each field starts 36 into its card and is 210 wide, so it
// ends 8 before the card does.
symbol('renamer_box_3111', {
  layers: [
    board('NAMES', 40, 56, 560, 356),
    text('Tap a name to write a new one.', { name: 'input', size: 18, align: 'center', w: 560, at: place(40, 78) }),
    art(Array.from({ length: 12 }, (_, i) => put(card(254, 39, { a: 0.7, cut: 7 }), nameX(i), nameY(i)))),
    Array.from({ length: 12 }, (_, i) => [
      digits(undefined, i + 1, nameX(i) + 2, nameY(i) + 8, 32, { size: 16, align: 'center', colour: '#7fc4bd' }),
      text('', {
        name: `n${i + 1}`,
        input: true,
        size: 21,
        colour: LIGHT,
        w: 210,
        h: 32,
        at: place(nameX(i) + 36, nameY(i) + 4),
      }),
    ]),
    clip('ok_names_button', { at: place(255, 390) }),
  ],
});

/** A popup that offers an airstrike or a medic: its sign, the price, and buttons for yes and no. */
const offer = (label: string, icon: Icon, ramp: Ramp, what: string, name: string) => [
  board(label, 120, 120, 400, 214),
  art(
    put(
      [
        path(plate(0, 0, 88, 88, 13), mix(ramp[1], DARK_GLASS, 0.25)),
        stroke(plate(0, 0, 88, 88, 13), ramp[2], 2, 0.7),
        sign(icon, 44, 43, 2.3),
      ],
      144,
      154,
    ),
  ),
  lines(what, 246, 152, 250, 66, { size: 18 }),
  art(put(gem(2, 0.3), 260, 243, 0, 1.1)),
  clip('buyYes_big_button', { name, at: place(180, 306) }),
  clip('bigOK_button', { at: place(330, 306) }),
];
/**
 * Called once while the module loads, because the briefing below needs the result as the clip for
 * `missionPic`.
 */
const pic = missions();
// Each label is one page of the popup, and layers are tied to pages by `during` or `on`. A new
// page must also be added to the veil's list, which leaves out `off`. The four offers draw no
// price themselves: the one `cost` field serves them all and comes after them to lie on top.
// `specIncMess` is tied to no page, so it is there at `off` too, and it comes last to lie over
// every page. The label and instance name say `nepalm`, but the icon is `napalm`.
symbol('setup_popup_3109', {
  frames: 106,
  labels: {
    briefing: 1,
    off: 10,
    sell: 20,
    naming: 30,
    buy: 55,
    buyAirStrike: 60,
    buyNepalmStrike: 70,
    buyMedic: 80,
    buyMechanic: 90,
    notEnoughCash: 106,
  },
  layers: [
    art(veil(), { on: 'briefing sell naming buy buyAirStrike buyNepalmStrike buyMedic buyMechanic notEnoughCash' }),
    during(
      'briefing',
      glass(60, 66, 520, 344, { tab: 0.5 }),
      text('Mission 1 Briefing', {
        name: 'missionBriefTitle',
        font: 'title',
        size: 21,
        colour: LIGHT,
        align: 'center',
        w: 260,
        at: place(190, 53),
      }),
      clip('Page_3110', { at: place(78, 96, -2, 0.98) }),
      clip(pic, { name: 'missionPic', at: place(90, 99, 0, 0.98) }),
      lines('', 306, 100, 256, 200, { name: 'briefing', size: 19, colour: LIGHT }),
      art([put(card(250, 58), 306, 312), put(card(206, 58), 84, 312)]),
      clip('medals_1283', { name: 'medal', at: place(114, 340, 0, 1.25) }),
      body('Best score', 142, 316, 130, { colour: '#9ad6cf', size: 16 }),
      digits('levelScore', '0', 142, 336, 130, { size: 22 }),
      body('Total score', 316, 316, 120, { colour: '#9ad6cf', size: 16 }),
      digits('totalScore', '0', 316, 336, 120, { size: 22 }),
      clip('submitscore_button_2627', { name: 'submitScoreButton', at: place(420, 321) }),
      clip('ok_briefing_button', { at: place(92, 384) }),
      clip('startnextmission_button', { name: 'startMissionButton', at: place(402, 380) }),
    ),
    during('buy', shop),
    clip('sellPopup_3113', { on: 'sell' }),
    clip('renamer_box_3111', { on: 'naming' }),
    during(
      'buyAirStrike',
      offer('AIR STRIKE', 'strike', SIGNAL, 'Rockets from the sky, on all you see. For one use.', 'airstrike'),
    ),
    during(
      'buyNepalmStrike',
      offer('FIRE STRIKE', 'napalm', SIGNAL, 'Fire from the sky, on all you see. For one use.', 'nepalm'),
    ),
    during(
      'buyMedic',
      offer('MEDIC', 'medic', LAGOON, 'Heals one unit in the middle of a battle. For one use.', 'medic'),
    ),
    during('buyMechanic', offer('MECHANIC', 'wrench', LAGOON, 'Keeps your vehicles running. For one use.', 'mechanic')),
    digits('cost', '$2500', 276, 226, 160, {
      size: 26,
      colour: GOLD,
      on: 'buyAirStrike buyNepalmStrike buyMedic buyMechanic',
    }),
    during(
      'notEnoughCash',
      board('NOT NOW', 130, 130, 380, 190),
      art([
        put(gem(2, 0.3), 184, 214, -14, 2.1),
        path(poly('160 238 1, 206 186 1, 211 191 1, 165 243 1'), SIGNAL[1], { line: INK, w: 2 }),
      ]),
      lines('You need more cash. Gems and medals bring it.', 230, 184, 250, 76, { name: 'reason', size: 20 }),
      clip('buyButton_big_button', { at: place(255, 290) }),
    ),
    clip('specialincmess_3085', { name: 'specIncMess', at: place(320, 240) }),
  ],
});
// The popup above already refers to this symbol, which works because `clip` takes a name. The
// plate runs from -130 to 130 and from -26 to 26, so 0, 0 is its middle and the popup can centre
// the message by placing it at 320, 240.
message(
  'specialincmess_3085',
  [
    art([fuse([solid(plate(-130, -26, 260, 52, 12), MOSS, 0.13, 0.87)], 2.4), sign('yes', -100, -1, 1.15)]),
    word('IN YOUR STOCK', -76, -15, 196, 23),
  ],
  { frames: 44 },
);
