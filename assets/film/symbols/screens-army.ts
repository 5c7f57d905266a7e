// Parts of the army screen: unit cells, ranks, medals, the shop and its popups, the memorial. screens.ts places them.

import { UnitConfig, type UnitType } from '../../../src/game/buildingDestructor/UnitConfig';
import { art, clip, during, type LayerOptions, type Layers, loop, sprite, symbol, text } from '../format';
import {
  around,
  closed,
  curl,
  curve,
  fade,
  fuse,
  INK,
  leaf,
  limb,
  line,
  mix,
  oval,
  path,
  poly,
  put,
  type Ramp,
  solid,
  stroke,
} from '../kit/draw';
import { candle, evening, heart } from '../kit/hud';
import { ENAMEL, EVENING, GEAR, LAGOON, LANTERN, MOSS, SIGNAL, SPRIG } from '../kit/palette';
import { head, SOLDIERS } from '../kit/soldier';
import { gem } from '../kit/thing';
import { glyph, HELMET, type Icon, plate, button as plateOf } from '../kit/ui';
import { holder, message, strip, word } from '../makers';
import { place, radians } from '../matrix';
import { AQUA, board, body, card, digits, GOLD, glass, lines, moved, portrait, sign, veil } from './screens-common';
import { missions } from './screens-missions';

// ---------- ranks: a sprig that grows leaves, then chevrons, then stars ----------
const chevron = (y: number, w = 9) =>
  solid(
    poly([
      [0, y, 1],
      [w, y + 5, 1],
      [w, y + 9.4, 1],
      [0, y + 4.6, 1],
      [-w, y + 9.4, 1],
      [-w, y + 5, 1],
    ]),
    LANTERN,
    0.3,
    0.85,
  );
/**
 * Builds a five-pointed star as ten corners that alternate between an outer and an inner radius.
 * With r = 11, the even corners lie 11 from the centre and the odd ones 11 * 0.46 = 5.06. The
 * ratio 0.46 sets how sharp the points look, so a change here reshapes the stars of the last three
 * ranks together.
 */
const spark = (x: number, y: number, r: number) =>
  solid(
    poly(
      Array.from({ length: 10 }, (_, i) => {
        // Ten steps of 36 degrees close the circle. The -90 puts corner 0 straight above the
        // centre, because y grows downwards; without it the star would lie on its side.
        const a = radians(i * 36 - 90);
        const q = i % 2 ? r * 0.46 : r;
        return [x + Math.cos(a) * q, y + Math.sin(a) * q];
      }),
    ),
    LANTERN,
    0.35,
    0.8,
  );
/**
 * Returns n mirrored pairs of leaves that climb outwards from the bottom centre. Each pair is
 * drawn at s = -1 and s = 1, and the angles add up to 180, which makes one leaf the mirror of the
 * other: pair 0 uses 200 and -20, pair 1 uses 228 and -48. From the third pair on, y gets 1 more,
 * so i = 2 gives 10 - 8.8 + 1 = 2.2. The result is flattened so that callers can spread it beside
 * the stars.
 */
const wreath = (n: number) =>
  Array.from({ length: n }, (_, i) =>
    [-1, 1].map((s) =>
      solid(
        leaf(s * (3 + i * 3.2), 10 - i * 4.4 + (i > 1 ? 1 : 0), 9, 5, s > 0 ? -20 - i * 28 : 200 + i * 28, 0, 0.5),
        SPRIG,
      ),
    ),
  ).flat();
/**
 * The order of this list is the order of the ranks, so a new picture in the middle would shift the
 * ranks after it. Index 0 is the sprig, 1 to 3 have one to three chevrons, 4 is a single star, 5
 * adds a wreath of three pairs, and 6 has three stars in a wreath of four pairs. The y values keep
 * each group of chevrons roughly centred: three of them stand 7.4 apart, two stand 8 apart.
 */
const ranks = [
  fuse(
    [
      solid(limb('0 12, -1 6, 0 1', [3.4, 2.8, 2.4]), MOSS),
      solid(leaf(0, 2, 15, 8.4, -38, -2, 0.46), SPRIG),
      solid(leaf(0, 2, 13, 7.6, -146, 2, 0.46), SPRIG),
    ],
    1.8,
  ),
  fuse([chevron(-4)], 1.8),
  fuse([chevron(-8), chevron(0)], 1.8),
  fuse([chevron(-12), chevron(-4.6), chevron(2.8)], 1.8),
  fuse([spark(0, 0, 11)], 1.8),
  fuse([...wreath(3), spark(0, -2, 9.4)], 1.8),
  fuse([...wreath(4), spark(-6, -1, 6.4), spark(6, -1, 6.4), spark(0, -8, 7.4)], 1.8),
];
// The same list goes into three symbols, so a rank looks alike wherever it appears. The unit cell
// places `rankClipcopy3_2676` and the memorial places `rankClipcopy4_3108`, both under the name
// `rank`.
for (const name of ['rankClip_3132', 'rankClipcopy3_2676', 'rankClipcopy4_3108']) strip(name, ranks);

// ---------- medals: none, one leaf, a wreath, a wreath with a star ----------
const METALS: readonly Ramp[] = [['#7c3f2c', '#c47a48', '#f3b98a'], ['#66729a', '#b4c3d8', '#f7feff'], LANTERN];
/**
 * Draws the medal of grade n, from 0 to 3. Grade 0 leaves early with an empty ring; the others
 * take their metal from METALS at n - 1, so grade 1 is the brown ramp and grade 3 is LANTERN.
 * Grade 3 differs in three more ways: a notched disc, a second ribbon in ENAMEL, and a star in
 * place of the leaves.
 */
export function medal(n: number) {
  if (!n) return path(oval(0, 3, 10.6), '#061d2c', { a: 0.45, line: '#8fc3bb', w: 1.4 });
  const m = around(METALS, n - 1);
  // The notched disc of grade 3 has 16 corners, 22.5 degrees apart, at radius 13 and 10.4 in turn,
  // which gives eight blunt points. The lower grades get a plain circle of radius 11 round the
  // same centre (0, 4), so the parts drawn on top fit either shape.
  const disc =
    n === 3
      ? poly(
          Array.from({ length: 16 }, (_, i) => {
            const a = radians(i * 22.5);
            const r = i % 2 ? 10.4 : 13;
            return [Math.cos(a) * r, 4 + Math.sin(a) * r, 1.4];
          }),
        )
      : oval(0, 4, 11);
  // The order is the paint order. The two ribbons come first and reach down to about y -2, while
  // the disc starts at y -7 or higher, so it hides their cut ends. The darker inner circle of
  // radius 7.6 then leaves a ring of metal as a rim, and the emblem lies on that circle.
  return fuse(
    [
      solid(poly('-9 -16 1, -1 -16 1, 3 -4, -4 -2'), SIGNAL),
      solid(poly('9 -16 1, 1 -16 1, -3 -4, 4 -2'), n === 3 ? ENAMEL : SIGNAL),
      solid(disc, m, 0.34, 0.74),
      path(oval(0, 4, 7.6), mix(m[0], m[1], 0.35)),
      n === 3
        ? path(
            poly(
              Array.from({ length: 10 }, (_, i) => {
                const a = radians(i * 36 - 90);
                // The longer radius, 6.6, stays inside the inner circle of 7.6, so the star
                // doesn't touch the metal rim.
                const q = i % 2 ? 2.8 : 6.6;
                return [Math.cos(a) * q, 4 + Math.sin(a) * q] as const;
              }),
            ),
            m[2],
          )
        : (n === 1 ? [-90] : [-30, -90, -150]).map((a) =>
            path(leaf(0, n === 1 ? 9.8 : 7.4, n === 1 ? 11.4 : 7.6, n === 1 ? 6.4 : 4.2, a, 0, 0.5), m[2]),
          ),
    ],
    1.8,
  );
}
// `map` also passes the index and the whole array to `medal`. That does no harm while `medal`
// takes one parameter, but a second, optional parameter would silently receive the index here.
strip('medals_1283', [0, 1, 2, 3].map(medal));

// ---------- icons of units ----------
/** The types of units for hire, each with the symbol of its picture, and its name and description in the shop. */
const HIRE = [
  [UnitConfig.RIFLEMEN, 'lazerguy_states_691', 'Rifle', 'quick and exact'],
  [UnitConfig.BAZOOKAMEN, 'bazooka_man_states_758', 'Bazooka', 'breaks steel'],
  [UnitConfig.GRENADEMEN, 'grenade_man_states_785', 'Grenades', 'shocks in a ring'],
  [UnitConfig.SMALLTANK, 'small_tank_states_808', 'Scatter tank', 'three at once'],
  [UnitConfig.HELICOPTER2, 'rocketFighter_states_865', 'Rocket ship', 'rockets, flies'],
  [UnitConfig.JEEP, 'jeep_states_889', 'Buggy', 'fast on wheels'],
  [UnitConfig.JETPACKMEN, 'jetpack_lazerguy_states_920', 'Jetpack', 'flies, fires fast'],
  [UnitConfig.FIRECANNONGUY, 'firecannonguystates_945', 'Flamer', 'burns wood'],
  [UnitConfig.SONICBOOMER, 'sonicbommer_states_999', 'Sound ship', 'blows itself up'],
  [UnitConfig.MECHSUIT, 'mechsuit_states_1019', 'Mech', 'strong, flies'],
] as const;
/**
 * `portrait` looks the symbols up in `film.symbols` at once, while this module loads, and not when
 * a frame is drawn. The symbols of the units must therefore be registered before this line runs.
 * No `otherwise` picture is passed, so there is nothing to draw in place of a figure that isn't
 * there yet.
 */
const faces = HIRE.map(([, state]) => portrait(state, 'idle', 46, 45));
/**
 * The scale is the smallest of the width ratio, the height ratio and `most`. A figure 40 wide and
 * 30 high gets min(46/40, 45/30, 1.4) = 1.15 as an icon, but min(92/40, 46/30, 1.5) = 1.5 here.
 * The index must stay that of HIRE, since the shop pairs the two lists by it.
 */
const models = HIRE.map(([, state]) => portrait(state, 'idle', 92, 46, { most: 1.5 })); // larger ones for the shop
/**
 * Makes a symbol with one frame for each entry of HIRE. Frame i + 1 shows face i and carries the
 * type's `icon` as its label, so the frame can be found from a UnitConfig type without knowing the
 * order of HIRE. The icons must differ, because of two equal keys the later one wins. The options
 * in `o` apply to the faces but not to `more`, which is drawn over them: that keeps the words "No
 * crew" untinted.
 */
const icons = (name: string, o: LayerOptions = {}, more: Layers = []) =>
  symbol(name, {
    frames: HIRE.length,
    cells: true,
    labels: Object.fromEntries(HIRE.map(([{ icon }], i) => [icon, i + 1])),
    layers: [faces.map((p, i) => moved(p, 0, 0, { on: i + 1, ...o })), more],
  });
icons('uniticons_2637');
// Icons of lost units, tinted like evening light. The sound ship is a drone that blows itself up, so its icon says that
// nobody was on board.
icons(
  'uniticons_memorial_3107',
  { tint: [0.72, 0.74, 0.9] },
  during(
    HIRE.findIndex(([type]) => type === UnitConfig.SONICBOOMER) + 1,
    art(path(plate(-28, 10, 56, 17, 5), EVENING[0], { a: 0.9 })),
    text('No crew', { size: 13, colour: '#c3cdf0', align: 'center', w: 60, at: place(-30, 7) }),
  ),
);
// The kind in the second column decides which head is drawn, not the words in the symbol's name:
// of the two "commando" symbols, one shows the jetpack soldier and the other the flamer.
for (const [name, kind] of [
  ['headarmy12AAAAA_2640', 'bazooka'],
  ['headarmy1rifle2AAAAA_2643', 'rifle'],
  ['headarmy1commando_2648', 'jetpack'],
  ['headarmy1commandocopy_2659', 'flamer'],
  ['headarmy1granade2AAAAA_2667', 'grenade'],
] as const)
  symbol(name, { layers: [art(head(SOLDIERS[kind]))] });

// ---------- the unit cell, 104 x 98: name, figure, rank, health, promotion ----------
const W = 104;
/**
 * The back, the rims, the lock's shade and the cover of a fallen soldier all take their size from
 * W and H. The places and text widths inside `unitInfo_new_2629` are plain numbers, so a new cell
 * size means changing those by hand.
 */
const H = 98;
/**
 * The stops at 0.235 and 0.25 lie so close together that the gradient shows an edge at about y 23
 * to 24.5, which makes the band behind the name. The oval at (27, 70) is the figure's shadow: the
 * icon is centred at y 47.5 and fitted into a height of 45, so its feet stand at 47.5 + 22.5 = 70.
 */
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
          [1, '#0e3040'],
        ),
      },
    ],
    2,
  ),
  path(oval(27, 70, 22, 4), '#061d2c', { a: 0.55 }),
];
/**
 * The plate has an alpha of just 0.3, so `freePlace`, which lies below, shows through a vacant
 * cell. The back of a filled cell is opaque and hides it.
 */
const vacantBack = [
  path(plate(0, 0, W, H, 11), '#0e3040', { a: 0.3 }),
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
// The wide dark rim goes under the bright one: 7 against 3.6 leaves a dark edge of 1.7 on both
// sides, so the selection stands out on light and dark ground. `selectButton` has no `on`, so it
// is there in both frames, and a cell that isn't selected can still be tapped.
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
const top = path(plate(0, 12, 48, 24, 6), '#0e3040', { a: 0.7 });
/**
 * The promotion button of a unit cell. Frame 1: top rank, 2: promotion for sale, 3: empty. The game's code needs two of
 * them in each cell. Players need only one, so the other one isn't `shown`.
 */
const promotion = (name: string, shown: boolean) =>
  symbol(name, {
    frames: 3,
    layers: [
      shown && art(top, { on: '1' }),
      shown && word('TOP', 0, 14, 48, 16, { colour: GOLD, on: '1' }),
      clip('addStarButton', { name: 'upgradeButton', on: '2', ...(shown ? {} : { alpha: 0 }) }),
    ],
  });
// This is the one that players see. The other one differs in frame 2, where its button has an
// alpha of 0 but keeps its place and its name `upgradeButton`, so code that looks for it still
// finds it. In frame 1 it draws nothing, because `shown &&` leaves false in the list of layers.
promotion('unitupgradeButtonStates_2680', true);
promotion('unitupgradeButtonStatescopy_2679', false);
/**
 * Three small chevrons rise and fade, a third of a loop or so apart. Each moves from y -18 to -40
 * while its alpha falls from 1 to 0, so the jump back to the start happens when it can't be seen.
 * At t = 0 their phases are 0, 0.37 and 0.74, which puts them at about y -18, -26 and -34.
 */
const rising = sprite({
  frames: 20,
  layers: [-34, 0, 34].map((x, i) =>
    art(fuse([chevron(-4, 8)], 1.6), {
      at: loop((t) => place(x, -18 - ((t + i * 0.37) % 1) * 22)),
      alpha: loop((t) => 1 - ((t + i * 0.37) % 1)),
    }),
  ),
});
// The chevrons come first in the list, so they seem to rise from behind the upper edge of the
// plate, which is at y -15. Their loop of 20 frames fits twice into the 40 of the message. The
// plate is centred on (0, 0), so the message is placed by its middle.
message(
  'hp_inc_messanim_2681',
  [
    clip(rising),
    art(
      fuse(
        [
          {
            d: plate(-50, -15, 100, 30, 8),
            fill: fade(
              0,
              -15,
              0,
              15,
              [0, MOSS[2]],
              [0.14, MOSS[2]],
              [0.16, MOSS[1]],
              [0.86, MOSS[1]],
              [0.88, MOSS[0]],
              [1, MOSS[0]],
            ),
          },
        ],
        2,
      ),
    ),
    word('PROMOTED', -50, -12, 100, 18),
  ],
  { frames: 40 },
);
/** Covers the cell of a soldier who has fallen. */
const gone = sprite({
  frames: 2,
  stops: [1],
  cells: true,
  layers: during(
    2,
    art([evening(W, H, 11), stroke(plate(0, 0, W, H, 11), INK, 2), put(candle(), W / 2, 66, 0, 1.3)]),
    text('Pvt. Carl', { name: 'unitName', size: 17, colour: '#fffbf0', align: 'center', w: 108, at: place(-2, -2) }),
    text('is gone', { size: 17, colour: '#c3cdf0', align: 'center', w: W, at: place(0, 71) }),
  ),
});
// A cell has two states: vacant from frame 1, filled from frame 10. The layers without `on`, which
// are the selection and `gone`, exist in both. Order matters: `gone` covers the figure, rank, name
// and health, but the two promotion buttons and the message come after it and so lie above it;
// frame 3 of the promotion clip is the one that shows nothing. The name is 108 wide and starts at
// -2, which keeps its middle at 52, the middle of the cell.
symbol('unitInfo_new_2629', {
  labels: { vacant: 1, unitInfo: 10 },
  layers: [
    art({ vacant: vacantBack, unitInfo: cellBack }),
    clip('uniticons_2637', { name: 'icon', on: 'unitInfo', at: place(27, 47.5) }),
    clip('rankClipcopy3_2676', { name: 'rank', on: 'unitInfo', at: place(78, 36, 0, 0.92) }),
    text('Pvt. Barry', {
      name: 'unitName',
      size: 17,
      colour: '#fffbf0',
      align: 'center',
      w: 108,
      on: 'unitInfo',
      at: place(-2, -2),
    }),
    text('24.5/60', {
      name: 'unitHP',
      size: 16,
      colour: AQUA,
      align: 'center',
      w: 56,
      on: 'unitInfo',
      at: place(1.6, 73),
    }),
    art(heart(AQUA), { on: 'unitInfo', at: place(7, 84.4, 0, 0.72) }),
    clip('selectedBoxcopy_2633', { name: 'selectedHilight' }),
    clip('unavailableBox_2634', { name: 'unavailableHilight', on: 'unitInfo' }),
    clip(gone, { name: 'gone' }),
    clip('unitupgradeButtonStatescopy_2679', { name: 'upgradeButton2', on: 'unitInfo', at: place(49, 54) }),
    clip('unitupgradeButtonStates_2680', { name: 'upgradeButton', on: 'unitInfo', at: place(49, 54) }),
    clip('hp_inc_messanim_2681', { name: 'hp_inc_mess', on: 'unitInfo', at: place(52, 46) }),
  ],
});

// ---------- button clips of the army screen: a disabled button leaves a dark plate, so the row has no gaps ----------
const seat = path(plate(0, 0, 104, 44, 11), '#0e3040', { a: 0.5 });
// While the button is off, the plate keeps its place in the row and carries a pale candle. The
// button itself exists just in the frame `on`, so there is nothing to tap before that.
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

/**
 * The list is in paint order: the card, a square tinted with the ramp's middle colour, and the
 * sign. The square runs from 5 to 45, so the sign at (25, 24) stands in its middle, and the number
 * of `stock` starts at x 47, just right of it.
 */
const stockBack = (icon: Icon, ramp: Ramp) => [
  card(148, 50, { a: 0.7 }),
  path(plate(5, 5, 40, 40, 6), mix(ramp[1], '#0e3040', 0.3)),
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
      digits('numberAvailable', 'X 0', 47, 12, 44, { size: 18, colour: '#fffbf0' }),
      clip('addStarButton', { name, at: place(91, 4) }),
    ],
  });

// ---------- the popup over the army screen ----------
/** The first frame of each page of the popup, by the page's label. */
const POPUP_PAGES = {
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
};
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
          [0, 1, 2, 3, 4, 5, 6, 7].map((i) => path(oval(7, 18 + i * 24, 2.6), '#0e3040')),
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

// A wrapper round the shared button. The shop places one for each unit and names it, so the code
// can reach a single offer by its own name while the button inside stays the same.
symbol('buyaunit_button_container_3120', { layers: [clip('buy_a_unit_button')] });
/**
 * The number used in the names of a unit's shop fields. It follows the order of
 * `UnitConfig.ALLUNITS`, not the order on the shelf: a type at index 4 there gets `p5` and `b5`
 * wherever it stands in HIRE. Each type in HIRE must be in ALLUNITS, since `indexOf` gives -1 for
 * a stranger and its fields would be called `p0` and `b0`.
 */
const idOf = (type: UnitType) => UnitConfig.ALLUNITS.indexOf(type) + 1;
/**
 * Five columns, at x 37, 151, 265, 379 and 493. Cards are 110 wide, so 4 remain between them, and
 * the last one ends at 603, inside the board's edge at 620.
 */
const shopX = (i: number) => 37 + (i % 5) * 114;
/**
 * The rows start at y 92 and 248, and the second ends at 398, above the board's lower edge at 416.
 * Ten units fill both rows exactly; an eleventh would begin a third row at y 404, where there is
 * no room.
 */
const shopY = (i: number) => 92 + Math.floor(i / 5) * 156;
/**
 * The shadow at +70 belongs to the model drawn later: that one is centred at +48 and fitted into a
 * height of 46, so its feet are at +71. Move one and the other has to follow.
 */
const shelf = HIRE.map((_, i) => [
  put(card(110, 150), shopX(i), shopY(i)),
  path(oval(shopX(i) + 55, shopY(i) + 70, 30, 5), '#061d2c', { a: 0.7 }),
]);
/**
 * The cards are laid down together before the figures, texts and buttons, so nothing on a card is
 * hidden by its neighbour. This matters for the descriptions, which are 122 wide and stick out 6
 * on each side of a card of 110. `totalFunds`, the prices and the buttons have names, because the
 * game's code fills or watches them; the labels don't need any.
 */
const shop = [
  board('HIRE', 20, 40, 600, 376),
  art(shelf),
  art(put(gem(2, 0.3), 486, 71, 0, 0.9)),
  digits('totalFunds', '$1000', 500, 58, 104, { size: 20, colour: GOLD }),
  body('Who shall join your army?', 44, 60, 300, { size: 18 }),
  HIRE.map(([type, , label, says], i) => [
    moved(around(models, i), shopX(i) + 55, shopY(i) + 48),
    body(says, shopX(i) - 6, shopY(i) + 72, 122, { align: 'center', size: 16, colour: AQUA }),
    body(label, shopX(i), shopY(i) + 0, 110, { align: 'center', size: 16, colour: '#fffbf0' }),
    digits(`p${idOf(type)}`, '$2500', shopX(i), shopY(i) + 89, 110, { align: 'center', size: 17, colour: GOLD }),
    clip('buyaunit_button_container_3120', { name: `b${idOf(type)}`, at: place(shopX(i) + 13, shopY(i) + 112) }),
  ]),
  clip('cancelBuy_button', { at: place(268, 402) }),
];

// The places here are those of the screen, since the popup puts this symbol in without a shift.
// The board spans x 130 to 510, so its middle is at 320.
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
 * Two columns, at x 62 and 324. With cards 254 wide, 8 remain between them.
 */
const nameX = (i: number) => 62 + (i % 2) * 262;
/**
 * The names run across and then down. Index 7 is the right column of the fourth row, at (324, 112
 * + 3 * 45 = 247), and holds the field `n8`. Twelve names make six rows, the last of which ends at
 * 337 + 39 = 376.
 */
const nameY = (i: number) => 112 + Math.floor(i / 2) * 45;
// Draws the twelve cards first, then a number and an input field on each. The fields are named
// from `n1` to `n12`, one more than the index. The printed numbers have no name because they don't
// change. The count 12 stands in two places that must agree, or cards and fields no longer match.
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
        colour: '#fffbf0',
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
        path(plate(0, 0, 88, 88, 13), mix(ramp[1], '#0e3040', 0.25)),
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
 * The mission pictures are built once, here, and the popup then places the resulting clip as
 * `missionPic`, over the notebook page.
 */
const pic = missions();
// One timeline holds the pages of the popup, and a page lasts from its label to the next one;
// `notEnoughCash` starts on frame 106, which is also the last. The page `off` is left out of the
// veil's list, so it dims nothing. The four offers share one `cost` field, which comes after their
// boards and so lies on top. `specIncMess` has no `on`: it stays available on whatever page is
// open, above the rest. Clips given by name, such as that one, may be defined further down.
symbol('setup_popup_3109', {
  frames: 106,
  labels: POPUP_PAGES,
  layers: [
    art(veil(), { on: 'briefing sell naming buy buyAirStrike buyNepalmStrike buyMedic buyMechanic notEnoughCash' }),
    during(
      'briefing',
      glass(60, 66, 520, 344, { tab: 0.5 }),
      text('Mission 1 Briefing', {
        name: 'missionBriefTitle',
        font: 'title',
        size: 21,
        colour: '#fffbf0',
        align: 'center',
        w: 260,
        at: place(190, 53),
      }),
      clip('Page_3110', { at: place(78, 96, -2, 0.98) }),
      clip(pic, { name: 'missionPic', at: place(90, 99, 0, 0.98) }),
      lines('', 306, 100, 256, 200, { name: 'briefing', size: 19, colour: '#fffbf0' }),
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
// The plate is centred on (0, 0), and the popup puts the message at (320, 240). The words start at
// x -76 and end at 120, which leaves the left end free for the sign at -100.
message(
  'specialincmess_3085',
  [
    art([
      fuse(
        [
          {
            d: plate(-130, -26, 260, 52, 12),
            fill: fade(
              0,
              -26,
              0,
              26,
              [0, MOSS[2]],
              [0.12, MOSS[2]],
              [0.14, MOSS[1]],
              [0.86, MOSS[1]],
              [0.88, MOSS[0]],
              [1, MOSS[0]],
            ),
          },
        ],
        2.4,
      ),
      sign('yes', -100, -1, 1.15),
    ]),
    word('IN YOUR STOCK', -76, -15, 196, 23),
  ],
  { frames: 44 },
);

// ---------- the memorial: pages with four fallen soldiers each ----------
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
    text('Pvt. Carl', { name: 'unitName', size: 16, colour: '#fffbf0', align: 'center', w: 128, at: place(0, 104) }),
    text('0/6', { name: 'unitHP', size: 16, colour: '#a9b3dc', w: 58, at: place(21, 14) }),
  ],
});
/**
 * Each entry pairs the name of a text field with the label that players read. The names must stay
 * as the code that fills them expects; the labels may change freely.
 */
const deeds = [
  ['missionCount', 'Missions'],
  ['killsCount', 'Aliens'],
  ['starsCount', 'Gems'],
  ['bestCombo', 'Best combo'],
  ['civsCount', 'People freed'],
] as const;
/**
 * The rows are 23 apart, from y 3 to 95, on a card 122 high, so a sixth would start at 118 and run
 * over the edge. The numbers are aligned to the right at x 78 + 46 = 124, close to the card's edge
 * at 128.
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
        colour: '#fffbf0',
        align: 'right',
        w: 46,
        at: place(78, 3 + i * 23),
      }),
    ]),
  ],
});
// Shows four soldiers to a page, each as a stone `p1` to `p4` with a record `s1` to `s4` below it.
// They stand 140.5 apart and are 128 wide, so the last one ends at 594.5, about as far from the
// board's right edge as the first is from the left. A stone ends at y 88 + 132 = 220, and its
// record begins 10 lower.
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

// ---------- icons, tips and buttons that required.json demands, but that no screen shows ----------
const icon = (name: string, sign: Icon, ramp: Ramp) =>
  symbol(name, { layers: [art(plateOf(38, 38, { ramp, icon: sign }))] });
icon('icon1airstrike_1251', 'strike', SIGNAL);
icon('icon1mech_1255', 'wrench', LAGOON);
icon('icon1medic_1259', 'medic', LAGOON);
/**
 * A speech bubble whose box reaches from x -96 to 96 and whose tail ends at (0, 20). To point at
 * something, the tip must be placed 20 above it. The text box is 184 wide, 4 less than the bubble
 * on each side.
 */
const tip = (name: string, what: string) =>
  message(
    name,
    [
      art(
        fuse(
          [
            {
              d: poly('-96 -34 6, 96 -34 6, 96 10 6, 8 10, 0 20 2, -8 10, -96 10 6'),
              fill: ENAMEL[1],
            },
          ],
          2,
        ),
      ),
      lines(what, -92, -34, 184, 46, { colour: '#33305a', align: 'center', size: 16 }),
    ],
    { frames: 60 },
  );
tip('buy_airstrike_tip_1252', 'An air strike opens the hardest walls.');
tip('buy_medic_tip_1256', 'A medic heals one unit in battle.');
// In spite of its name, this one is about the mechanic; the tip for the medic is the symbol above.
tip('buy_medic_tipcopy_1260', 'A mechanic cares for your vehicles.');
// These are plain pictures of buttons: a plate with a word on it and no clip to tap inside.
for (const [name, label, ramp] of [
  ['tagexampleairbuyunitcontinue_1787', 'GO ON', SIGNAL],
  ['tagexampleairbuyunitbuttoncopy7_1790', 'HIRE', MOSS],
  ['tagexampleairbuyunitbuttoncopy13_1819', 'BUY', MOSS],
  ['tagexampleairbuyunitcontinuecopy_2799', 'READY', SIGNAL],
  ['tagexampleairbuyunitbuttoncopy6_2819', 'NAMES', GEAR],
  ['tagexampleairbuyunitbuttoncopy3_3197', 'START', SIGNAL],
] as const)
  symbol(name, { layers: [art(plateOf(104, 44, { ramp })), word(label, 0, 7, 104, 20)] });
