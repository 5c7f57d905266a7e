// The root timeline, with a range of frames for each screen. The parts of the screens are in the folder screens/,
// those of the battle in battle-ui.ts.

import { ROOT_FRAMES, SCREENS } from '../../../src/game/general/labels';
import { art, clip, during, symbol, text } from '../format';
import { path, put } from '../kit/draw';
import { AIR, GOLD, LAGOON, LIGHT, SIGNAL } from '../kit/palette';
import { EVERYWHERE } from '../kit/scene';
import { menuBack, menuFront } from '../kit/screens';
import { gem } from '../kit/thing';
import { title } from '../kit/title';
import { place } from '../matrix';
import { battleScreen } from './battle-ui';
import { LEAVES } from './effects/curtain';
import { stock } from './screens/armyButtons';
import { missionChoice } from './screens/choice';
import { board, body, card, digits, heading, sign } from './screens/common';
import { ending } from './screens/ending';
import { dancers, valley } from './screens/figures';
import { loadingScreen } from './screens/loading';
import { medal } from './screens/ranks';
import { freePlace } from './screens/unitCell';
import './screens/buttons';
import './screens/intro';
import './screens/menu';
import './screens/saves';
import './screens/options';
import './screens/notices';
import './screens/armyPopup';
import './screens/memorial';
import './screens/rare';

/** The heading of a screen without a panel. */
const top = (label: string, x: number, w: number) => heading(label, x, 10, w, 34);

/**
 * Left edge of the unit cells. The lower buttons use it with the same step of 111, so they line up
 * with the four columns.
 */
const X = 22;
/**
 * Top of both the cells and the stock buttons. The three buttons start at 66, 122 and 178, and the
 * unit's card follows at 236.
 */
const Y = 66;
/**
 * Left edge of the right-hand column. Its cards are 148 wide and end at 618, which leaves the same
 * 22 px margin as X when the middle is x 320.
 */
const RIGHT = 470;
/**
 * Four columns and three rows, filled row by row: index 5 is column 1, row 1, at (133, 171), and
 * the last cell is at (355, 276).
 */
const CELLS = Array.from({ length: 12 }, (_, i) => place(X + (i % 4) * 111, Y + Math.floor(i / 4) * 105));
/**
 * Later entries lie above earlier ones. The empty places and the units t1 to t12 share the
 * matrices of CELLS, so a unit covers its place; t6, for example, is index 5. buyButton and
 * sellButton have the same position, so sellButton covers the other while both are visible. The
 * memorial and the popup come last to lie over the whole screen.
 */
const levelSetUp = [
  valley,
  art(path(EVERYWHERE, '#0b2a3a', { a: 0.4 })),
  clip('selectAnotherLevel_button', { at: place(X, 14) }),
  heading('YOUR ARMY', 134, 14, 200, 30),
  art([put(card(122, 42, { a: 0.62 }), 336, 14), sign('cup', 354, 35, 0.7)]),
  digits('totalScore', '0', 370, 22, 86, { size: 18 }),
  art([put(card(148, 42, { a: 0.62 }), RIGHT, 14), put(gem(2, 0.3), RIGHT + 20, 36, 0, 0.95)]),
  digits('totalFunds', '$1000', RIGHT + 36, 19, 108, { size: 22, colour: GOLD }),
  CELLS.map((at) => clip(freePlace, { at })),
  CELLS.map((at, i) => clip('unitInfo_new_2629', { name: `t${i + 1}`, at })),
  (
    [
      ['airstrike', 'strike', SIGNAL],
      ['nepalm', 'napalm', SIGNAL],
      ['medic', 'medic', LAGOON],
    ] as const
  ).map(([name, icon, ramp], i) => clip(stock(name, icon, ramp), { name, at: place(RIGHT, Y + i * 56) })),
  art(card(148, 136, { a: 0.62 }), { at: place(RIGHT, Y + 170) }),
  text('Pvt. Barry', {
    name: 'unitName',
    size: 20,
    colour: LIGHT,
    align: 'center',
    w: 148,
    at: place(RIGHT, Y + 180),
  }),
  body('Missions', RIGHT + 10, Y + 222, 80, { colour: '#b9dcd6' }),
  digits('unitMissions', '0', RIGHT + 88, Y + 221, 52, { align: 'right' }),
  body('Aliens', RIGHT + 10, Y + 254, 80, { colour: '#b9dcd6' }),
  digits('unitKills', '0', RIGHT + 88, Y + 253, 52, { align: 'right' }),
  clip('buybuttoncontainer_3073', { name: 'buyButton', at: place(X, 390) }),
  clip('sellButtonContainer_3074', { name: 'sellButton', at: place(X, 390) }),
  clip('changeNames_button', { at: place(X + 111, 390) }),
  clip('missionbrief_button', { at: place(X + 222, 390) }),
  clip('fallenheroscontainer_3095', { name: 'memorialButton', at: place(X + 333, 390) }),
  clip('startnextmission_button', { name: 'startMissionButton', at: place(RIGHT, 382) }),
  clip('memorial_3096', { name: 'memorial' }),
  clip('setup_popup_3109', { name: 'popup' }),
];

/**
 * Shared by the submitScore and complete screens. The text holds a line break, so it needs `lines`
 * and a box high enough for both rows; the button then sits below it, inside the card.
 */
const score = [
  art(card(250, 128, { a: 0.74, cut: 12 }), { at: place(356, 128) }),
  text('Final Score\n0', {
    name: 'finalScore',
    font: 'title',
    size: 26,
    colour: LIGHT,
    align: 'center',
    lines: true,
    w: 250,
    h: 74,
    at: place(356, 132),
  }),
  clip('submitscore_button_2627', { name: 'submitScoreButton', at: place(416, 208) }),
];
/**
 * Pairs of a small caption and the larger line under it. They are 64 px apart from y 154, so the
 * third pair ends the free space: a fourth would start at 346 and run into the buttons at 362.
 */
const CREDITS = [
  ['Story, drawings, sounds, code', 'The Skarnhold crew'],
  ['Letters under the SIL Open Font License', 'Lilita One, Barlow, Chakra Petch'],
  ['Thanks to', 'everybody who left no one in the vines'],
] as const;
/**
 * The board comes after the dancers and covers them where they overlap. Board, medal and the 440
 * px text boxes share the middle x 320 (90 + 460 / 2 and 100 + 440 / 2), so a change of one width
 * needs a new x as well.
 */
const credits = [
  valley,
  dancers(64, [128, 0], [164, 2], [474, 1]),
  board('CREDITS', 90, 64, 460, 320),
  art(put(medal(3), 320, 118, 0, 1.5)),
  CREDITS.map(([a, b], i) => [
    body(a, 100, 154 + i * 64, 440, { align: 'center', size: 17, colour: '#9ad6cf' }),
    body(b, 100, 174 + i * 64, 440, { align: 'center', size: 23, colour: LIGHT }),
  ]),
  clip('menuButton', { at: place(208, 362) }),
  clip('tamselLinkButton', { at: place(322, 362) }),
];
/**
 * The row's position chooses its medal, i + 1, so Bronze, Silver and Gold must stay in this order;
 * credits shows number 3, the one beside Gold. Rows are 62 px apart, with the medals at y 152, 214
 * and 276.
 */
const awards = [
  valley,
  dancers(90, [132, 2], [168, 3]),
  board('MEDALS', 90, 90, 460, 260),
  (
    [
      ['Bronze', 'The mission is won.'],
      ['Silver', 'All lantern people live, or no unit fell.'],
      ['Gold', 'All lantern people live and no unit fell.'],
    ] as const
  ).map(([a, b], i) => [
    art(put(medal(i + 1), 146, 152 + i * 62, 0, 1.5)),
    body(a, 190, 126 + i * 62, 100, { size: 22, colour: GOLD }),
    body(b, 190, 151 + i * 62, 350, { size: 18 }),
  ]),
  clip('menuButton', { at: place(268, 328) }),
];

/**
 * Both ends of a frame range are included. The splash therefore stops at intro - 1 and the intro
 * at SCREENS.menu - 1, so neither shares a frame with what follows.
 */
const { loaded, splash, intro } = ROOT_FRAMES;
// Order is depth here too. In the loader the dark cover must stay after the early pictures, which
// join at frames 17, 21, 25 and 29, or they would be seen. submitScore and complete share the
// ending below and the score above, with a heading of their own in between. The saved message and
// the transition come last, so they lie over each screen from the menu on.
symbol('MainTimeline', {
  frames: 140,
  labels: SCREENS,
  layers: [
    during(
      `${SCREENS.loader}-${loaded}`,
      loadingScreen,
      clip('levelsClip_36'),
      clip('STARLOADdfgdfgdfgggdfgfddgf_2', { name: 'loadBar', at: place(170, 392) }),
      // The largest pictures of the menu and the curtain are drawn early, one at a time, hidden by a dark cover. They
      // are then ready, and the menu opens without a delay.
      art(menuBack(), { on: `17-${loaded}` }),
      menuFront().map((picture) => art(picture, { on: `21-${loaded}` })),
      clip(LEAVES[0], { on: `25-${loaded}`, at: place(320, 0) }),
      clip(LEAVES[1], { on: `29-${loaded}`, at: place(320, 0) }),
      art(path(EVERYWHERE, AIR.dark), {
        on: `${SCREENS.loader + 1}-${loaded}`,
        // The cover fades in before the first early picture: 0 at frame 2, 0.5 at frame 9 and 1 at
        // frame 16, one frame ahead of the menu's back at 17. Math.min holds it at 1 from then on.
        // A later start or a slower fade would let that picture show through, so keep these
        // numbers in step with the `17-` above.
        alpha: (frame) => Math.min(1, (frame - 2) / 14),
      }),
    ),
    clip('splashNew_2913', { on: `${splash}-${intro - 1}` }),
    clip('vd_intro_mc_2907', { on: `${intro}-${SCREENS.menu - 1}` }),
    during(
      'menu',
      clip('titlescreenClip_2924'),
      clip('VersionControlClip', { name: 'VCClip', at: place(8, 456) }),
      clip('saveSlotPopup_3051', { name: 'popup' }),
      clip('optionsPanel_3054'),
    ),
    during(
      'help',
      valley,
      dancers(62, [82, 1], [116, 3]),
      board('HOW TO PLAY', 30, 62, 580, 328),
      clip('helpScreenContent_2692', { at: place(54, 104) }),
      clip('menuButton', { at: place(268, 368) }),
    ),
    during('levelSelect', missionChoice),
    during('levelSetUp', levelSetUp),
    during('awards', awards),
    during('theGame', battleScreen),
    during('submitScore complete', ending),
    during('submitScore', top('YOUR SCORE', 150, 340)),
    during('complete', art(title('ALL FREE!', 62), { at: place(320, 72) })),
    during('submitScore complete', score, clip('menuButton', { at: place(268, 424) })),
    during('credits', credits),
    // These two clips are on all frames from the menu on, so they keep their state when the screen changes.
    clip('gameSavedMessages_3063', { name: 'gameSavedMessage', on: `${SCREENS.menu}-` }),
    clip('transitioner', { name: 'transition', on: `${SCREENS.menu}-` }),
  ],
});
