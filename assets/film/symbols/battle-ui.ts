// Everything that is drawn over the battle: HUD, messages, the panel with its pages, the screen while a mission loads,
// and parts that are as wide as the screen. During a fight, only the bottom strip, the minimap and a few signs are
// visible. Sound, music, options and help are on the pause page. screens.ts adds `battleScreen` to the root timeline.
// All pages are drawn in stage coordinates (640 x 480).

import {
  art,
  clip,
  during,
  ease,
  fall,
  glide,
  type LayerSpec,
  type Layers,
  loop,
  sprite,
  swing,
  symbol,
  type Tint,
  text,
} from '../format';
import { walker } from '../kit/alien';
import { captive } from '../kit/captive';
import {
  closed,
  fuse,
  glow,
  INK,
  invisible,
  line,
  move,
  oval,
  type Picture,
  path,
  paths,
  poly,
  put,
  type Ramp,
  rect,
  stroke,
} from '../kit/draw';
import * as hud from '../kit/hud';
import { AIR, ENAMEL, GEAR, LAGOON, LANTERN, MOSS, SIGNAL, SPRIG } from '../kit/palette';
import { depths, EVERYWHERE, monument, tree } from '../kit/scene';
import { head, SOLDIERS, soldier } from '../kit/soldier';
import { likeness, switchLikeness } from '../kit/stick';
import { dropship, gem } from '../kit/thing';
import { button as face, type Icon, panel } from '../kit/ui';
import { message, word } from '../makers';
import { place, radians } from '../matrix';
import { block, cracks } from './blocks-kit';

const LIGHT = '#fffbf0';
const SOFT = '#f3e6cd';
const GOLD = '#ffd24a';
const MINT = '#8df5e6';
const digits = (name: string, x: number, y: number, w: number, o = {}) =>
  text('0', { name, font: 'digits', size: 17, colour: LIGHT, w, at: place(x, y), ...o });
const body = (first: string, x: number, y: number, w: number, o = {}) =>
  text(first, { size: 16, colour: SOFT, w, at: place(x, y), ...o });
const blank = sprite({});

/**
 * Places a button for pause, help, sound, music or options, so that its point (ax, ay) is at (x, y). 0, 0 is the
 * button's upper left corner, 1, 1 the lower right one.
 *
 * On phones, these buttons enlarge themselves around the point (520, 0) of their parent (`CornerButton`). So each gets
 * a parent of its own, in which (ax, ay) lies at that point and doesn't move.
 */
const fixedButton = (name: string, w: number, h: number, x: number, y: number, ax = 0.5, ay = 0.5) =>
  clip(sprite({ layers: [clip(name, { name, at: place(520 - ax * w, -ay * h) })] }), { at: place(x - 520, y) });

// ---------- backgrounds of panels ----------
symbol('smallpanelback_2615', { layers: [art(panel(380, 168))] });
symbol('mediumpanelback_2623', { layers: [art(panel(600, 384, { tab: 0.4 }))] });
symbol('mediumpanelback_deploy_2628', { layers: [art(panel(612, 316, { tab: 0.4, ramp: MOSS }))] });
symbol('mediumpanelbackcopy_3192', { layers: [art(panel(580, 236, { tab: 0.56 }))] });

// ---------- the captain who gives the briefing, and the help pages ----------
symbol('headarmy1commandocopy2_2723', { layers: [art(hud.captain())] });
/**
 * Returns the layers of a picture with its text on a help page. Each frame of the help is one page of 540 x 252 pixels.
 */
const card = (x: number, w: number, picture: LayerSpec[], first: string) => [
  art(hud.screen(w, 136), { at: place(x, 0) }),
  art(path(rect(0, 0, w - 6, 3, 1), '#3b7f8c', { a: 0.8 }), { at: place(x + 3, 116) }),
  picture,
  body(first, x, 142, w, { align: 'center', lines: true, h: 66 }),
];
const keys = (list: readonly (readonly [label: string, x: number, y: number, w?: number])[]) =>
  list.map(([label, x, y, w = 26]) => [
    art(hud.key(w, 28), { at: place(x, y) }),
    text(label, { font: 'digits', size: 14, colour: INK, align: 'center', w, at: place(x, y + 1) }),
  ]);
const legend = (first: string, x: number, y: number, w = 128) =>
  body(first, x, y, w, { align: 'center', lines: true, h: 46 });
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
          art([block('stone', { seed: 3, open: 'TRBL' }), cracks(3, 4)], { at: place(142, 94, 0, 1.05) }),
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
      clip(
        sprite({
          layers: [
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
        }),
        { name: 't1' },
      ),
      clip(
        sprite({
          layers: [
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
        }),
        { name: 't2', at: place(278, 0) },
      ),
      clip(
        sprite({
          layers: [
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
        }),
        { name: 't1_mob' },
      ),
      clip('PrevPageButton', { at: place(0, 204) }),
    ),
  ],
});

// ---------- the panel that opens over the battle ----------
// The labels of the panel's pages, grouped by the size of their background.
const SMALL = 'paused abort retire loselife restart';
const WIDE = 'gameover levelcomplete';
const SQUAD = 'deploy deployNewUnit';
/** A freed captive who hops for joy: one picture that moves and is squashed on landing. */
const hoppingCaptive = (who: number, phase = 0) =>
  sprite({
    frames: 18,
    layers: [
      art(captive(who, 'free'), {
        at: loop((t) => {
          const u = (t + phase) % 1;
          const h = Math.max(0, Math.sin(u * 1.25 * Math.PI));
          const q = u > 0.8 ? Math.sin((u - 0.8) * 5 * Math.PI) * 0.14 : 0;
          return place(0, -12 * h + 20 * q, 0, 1 + q, 1 - q);
        }),
      }),
    ],
  });
/** Gold rays that turn slowly behind a reward. */
const glory = sprite({
  frames: 120,
  layers: [
    art(
      paths(
        Array.from({ length: 12 }, (_, i) => move(closed('0 0, -10 -80, 10 -80'), 0, 0, i * 30)),
        glow(0, 0, 78, [0, LANTERN[1], 0.9], [0.45, LANTERN[1], 0.55], [1, LANTERN[1], 0]),
      ),
      { at: loop((t) => place(0, 0, t * 30)) },
    ),
  ],
});
const title = (x: number, y: number, w: number, first: string) => word(first, x, y, w, 20);
/** A page of a notebook, 318 x 262 pixels, on which the mission's report is typed. */
const sheet = [
  fuse(
    [
      { d: hud.plate(0, 0, 318, 262, 14), fill: ENAMEL[1] },
      [...Array(9)].map((_, i) => path(oval(10, 20 + i * 28, 3), '#0e3040')),
    ],
    2,
  ),
  stroke(line('20 6, 20 256'), SIGNAL[1], 1.2, 0.5),
];
/**
 * The stamp on the mission's report. Frame 1 is shown while the report is being typed, and says how to skip the typing.
 * From frame 2 on, the stamp lands on the finished report.
 */
const stamp = sprite({
  frames: 9,
  stops: [1, 9],
  layers: [
    body('Tap NEXT for the full report', 76, 32, 220, { on: 1, align: 'center', size: 17, colour: GOLD }),
    clip(
      sprite({
        layers: [
          art([
            stroke(hud.plate(-58, -24, 116, 48, 8), SIGNAL[0], 4),
            stroke(hud.plate(-52, -18, 104, 36, 5), SIGNAL[0], 1.6),
          ]),
          text('CLEAR', { font: 'title', size: 29, colour: SIGNAL[0], align: 'center', w: 116, at: place(-58, -20) }),
        ],
      }),
      {
        on: '2-',
        at: (f) => place(0, 0, -13, f < 6 ? 2.2 - (f - 2) * 0.35 : f === 6 ? 0.8 : 0.88),
        alpha: (f) => Math.min(0.82, (f - 1) / 5),
      },
    ),
  ],
});
/** The content of a small panel that asks a question: heading, picture on the left, text beside it. */
const question = (first: string, lines: string, picture?: LayerSpec | LayerSpec[]) => [
  title(225, 15, 190, first),
  picture,
  lines && body(lines, 244, 62, 246, { size: 17, lines: true, h: 62 }),
];
const retry = (name: string, label: string, ramp: Ramp, x: number) => [
  art(face(130, 40, { ramp }), { at: place(x, 362) }),
  word(label, x, 368, 130, 18),
  clip('retryLevelButton', { name, at: place(x, 362) }),
];
/**
 * Draws the main button of the pages `deploy` and `deployNewUnit`. Both pages share one invisible button, which lies on
 * top and receives the clicks.
 */
const mainAction = (label: string) => [
  art(face(130, 40, { ramp: SIGNAL }), { at: place(464, 312) }),
  word(label, 464, 318, 130, 18),
];
const ship = art(dropship({ legs: false }), { at: place(174, 118, -4, 0.46) });
const trooper = art(soldier('rifle', 'aim', 0, -14));
// The panels of the pages `deployNewUnit` and `deploy`. The first has a ship at its top and the second has soldiers, so
// that players don't confuse these similar pages.
const shipPage = [
  art(panel(612, 316, { tab: 0.4 }), { at: place(14, 56) }),
  art(dropship({ legs: false }), { at: place(66, 74, -3, 0.62) }),
];
const squadPage = [
  clip('mediumpanelback_deploy_2628', { at: place(14, 56) }),
  (['bazooka', 'jetpack', 'rifle'] as const).map((kind, i) =>
    art(soldier(kind, 'aim', 0, -14), { at: place(50 + i * 40, 26, 0, 0.9) }),
  ),
];
const cells = Array.from({ length: 12 }, (_, i) =>
  clip('unitInfo_new_2629', {
    name: `t${i + 1}`,
    on: SQUAD,
    at: place(30 + (i % 6) * 97, 84 + Math.floor(i / 6) * 92, 0, 0.9),
  }),
);
symbol('ingamePanelContent_2613', {
  frames: 76,
  labels: {
    empty: 1,
    paused: 2,
    gameover: 10,
    levelcomplete: 20,
    help: 30,
    deploy: 38,
    deployNewUnit: 48,
    abort: 58,
    retire: 64,
    loselife: 68,
    restart: 72,
  },
  layers: [
    // Soft shadows behind the larger pages. The game makes them as wide as the screen.
    clip('Symbol5535_2625', { on: `${WIDE} help`, at: place(346, -10) }),
    clip('Symbol5553_2635', { on: 'deploy', at: place(346, -10) }),
    clip('Symbol5575_2642', { on: 'deployNewUnit', at: place(346, -10) }),
    clip('smallpanelback_2615', { on: SMALL, at: place(130, 24) }),
    clip('mediumpanelback_2623', { on: WIDE, at: place(20, 42) }),
    clip('mediumpanelback_deploy_2628', { on: 'help', at: place(14, 56) }),
    during('deploy', squadPage),
    during('deployNewUnit', shipPage),
    during(
      'paused',
      question('PAUSED', ''),
      clip('menuButton_inGame', { at: place(196, 58) }),
      clip('closePanelButton', { at: place(334, 58) }),
      ['soundButton', 'musicButton', 'optionsButton', 'ingameHelpButton'].map((n, i) =>
        fixedButton(n, 38, 38, 227 + i * 62, 143),
      ),
    ),
    during(
      'gameover',
      title(200, 33, 240, 'ALL LOST'),
      art(hud.lostNight(), { at: place(50, 94) }),
      body('The ship has brought all home, even the fallen. They will be well by tomorrow.', 330, 104, 262, {
        size: 19,
        lines: true,
        h: 80,
      }),
      body('The lantern people still wait.', 330, 190, 262, { size: 19, colour: GOLD }),
      retry('retryLevelButton__r', 'YOUR ARMY', LAGOON, 172),
      retry('tryAgainButton', 'TRY AGAIN', SIGNAL, 464),
      clip('menuButton_inGame', { at: place(48, 362) }),
    ),
    during(
      'levelcomplete',
      title(200, 33, 240, 'MISSION CLEAR'),
      art(sheet, { at: place(44, 84) }),
      text('', { name: 'debriefing', lines: true, size: 16, colour: '#33305a', w: 290, h: 234, at: place(66, 96) }),
      clip(stamp, { name: 'stamp', at: place(298, 296) }),
      clip(glory, { at: place(488, 134) }),
      clip(hoppingCaptive(1), { at: place(404, 140, 0, 1.25) }),
      clip(hoppingCaptive(0, 0.4), { at: place(574, 140, 0, 1.25) }),
      clip('medals_1283', { name: 'medal', at: place(488, 128, 0, 2.6) }),
      text('', { name: 'medalInfo', lines: true, align: 'center', w: 228, h: 66, at: place(374, 176) }),
      text('', { name: 'fallen', lines: true, align: 'center', colour: '#c3cdf0', w: 228, h: 46, at: place(374, 233) }),
      body('This mission', 386, 278, 110),
      digits('levelScore', 490, 277, 104, { align: 'right', colour: GOLD }),
      clip('selectAnotherLevel_button_2', { name: 'missionCompleteButton', at: place(44, 362) }),
      retry('retryLevelButton__', 'TRY AGAIN', LAGOON, 172),
      clip('next_level_button', { name: 'nextLevelButton', at: place(476, 362) }),
    ),
    body('All missions', 386, 296, 110, {
      on: 'gameover levelcomplete',
      at: { gameover: place(330, 300), levelcomplete: place(386, 300) },
    }),
    digits('totalScore', 490, 299, 104, { align: 'right', on: 'gameover levelcomplete' }),
    clip('submitscore_button_2627', { name: 'submitScoreButton', on: 'gameover levelcomplete', at: place(310, 362) }),
    during(
      'help',
      title(197, 47, 246, 'FIELD GUIDE'),
      clip('helpScreenContent_2692', { at: place(50, 94) }),
      clip('closePanelButton', { at: place(265, 301) }),
    ),
    cells,
    during('deploy', mainAction('DONE')),
    during('deployNewUnit', mainAction('SEND')),
    clip('closePanelButton_CLOSE_groups', { name: 'deployingUnits', on: SQUAD, at: place(464, 312) }),
    during(
      'deploy',
      title(197, 47, 246, 'YOUR SQUAD'),
      body('Tap soldiers to take along: they get a golden frame. Locked ones are in the ship.', 34, 276, 560),
      clip('retire_button', { at: place(34, 312) }),
      body('Fly one out', 78, 318, 90),
      clip(sprite({ layers: [keys([['G', 0, 0]]), body('next order', 32, 1, 100)] }), {
        name: 'gr',
        at: place(196, 317),
      }),
    ),
    during(
      'deployNewUnit',
      title(197, 47, 246, 'WHO GOES OUT?'),
      body('Tap soldiers to send them out. Locked ones are out already.', 34, 276, 560),
      clip('closePanelButton_missionend', { at: place(34, 312) }),
      clip('deployAllButton', { at: place(318, 312) }),
    ),
    during(
      'abort',
      question('RETREAT?', 'Fly home unhurt and start this mission anew?', ship),
      clip('retreat_button_button', { name: 'confirmRetreat', at: place(184, 128) }),
      clip('closePanelButton', { at: place(346, 128) }),
    ),
    during(
      'retire',
      question('FLY OUT?', 'A flyer lifts the chosen soldier out of this battle.', [
        art(hud.glyph('up', GOLD), { at: place(222, 84) }),
        { ...trooper, at: place(172, 74) },
      ]),
      clip('newUnitUpgradeButton_copy', { name: 'retireYes', at: place(182, 120) }),
      clip('bigOK_button', { name: 'retireNo', at: place(328, 120) }),
    ),
    during(
      'loselife',
      question('SOLDIER DOWN', 'Form up again at the ship.', art(hud.lostHelmet(), { at: place(192, 114, 0, 0.72) })),
      clip('closePanelButton', { at: place(265, 128) }),
    ),
    during(
      'restart',
      question('ONCE MORE', 'Back to the start of the mission.', ship),
      clip('closePanelButton', { at: place(265, 128) }),
    ),
  ],
});
const veil = path(EVERYWHERE, '#071a28'); // darkens the battle and blocks clicks on the HUD while a page is open
/** Easing that overshoots a little at the end, but not so far that the panel's buttons cover the text below them. */
const swingIn = (t: number) => 1 + 1.9 * (t - 1) ** 3 + 0.9 * (t - 1) ** 2;
symbol('ingamePanel', {
  frames: 23,
  labels: { open: 2, close: 13 },
  layers: [
    art(veil, { on: '2-', alpha: (f) => 0.62 * (f < 13 ? Math.min(1, (f - 1) / 6) : Math.max(0, (22 - f) / 9)) }),
    clip('ingamePanelContent_2613', {
      name: 'panelContent',
      at: (f) =>
        f === 1
          ? place(0, -520)
          : f <= 12
            ? glide([0, -470], [0, 0], swingIn)(f, f - 2, 11)
            : glide([0, 0], [0, -500], ease.in)(f, f - 13, 11),
    }),
  ],
});

// ---------- buttons for orders to the squad, such as "follow me"; a golden ring marks the current order ----------
const activeRing = [
  stroke(hud.plate(1, 1, 33, 33, 9), LANTERN[1], 3.2),
  stroke(hud.plate(2.8, 2.8, 29.4, 29.4, 8), '#fff6bd', 1, 0.8),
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
/** The name of the current order. Each order has a frame of its own. */
const orderName = sprite({
  frames: 4,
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
const inStrip = (i: number, [x, y]: readonly [number, number], lower = 0) => ({
  at: place(4 + i * 37 - x, 442 + lower - y),
});
/** The button that moves the view to the ship, once for desktops (`m1`) and once for phones (`m1_mob`). */
symbol('Symbol2896_756', {
  layers: [
    clip(sprite({ layers: [clip('dropOff_button')] }), { name: 'm1', at: place(485, 4) }),
    clip(sprite({ layers: [clip('dropOff_button')] }), { name: 'm1_mob', at: place(108, 4, 0, 1.27) }),
  ],
});

// ---------- counters, minimap, names over the soldiers ----------
symbol('newCivIcon_hud_3161', {
  frames: 3,
  layers: [
    art({ 1: hud.lanternSign(0), 2: hud.lanternSign(1), 3: hud.lanternSign(2) }),
    art(path(oval(-10, -8, 6.6), SIGNAL[0], { line: INK, w: 1.4 }), { on: 2 }),
    text('1', {
      name: 'deathCount',
      font: 'digits',
      size: 11,
      colour: LIGHT,
      align: 'center',
      w: 20,
      at: place(-20, -17.4),
      on: 2,
    }),
  ],
});
const map = sprite({
  layers: [
    art([
      path(hud.plate(-26, 6, 30, 33, 7), INK),
      path(hud.plate(-24.4, 7.6, 28, 29.8, 6), GEAR[0]),
      path(hud.plate(-5, -5, 190, 50, 9), INK),
      path(hud.plate(-3.4, -3.4, 186.8, 46.8, 8), ENAMEL[0]),
      path(hud.plate(-1.6, -1.6, 183.2, 43.2, 7), '#4f898c'),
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
    art(path(hud.plate(-1.6, -1.6, 75.2, 8.2, 3), INK)),
    art(path(rect(0, 0, 72, 5, 1), '#37566a')),
    art([path(rect(0, 0, 72, 5, 1), SPRIG[1]), path(rect(0, 0, 72, 1.8, 0.8), SPRIG[2])], { name: 'barfill' }),
  ],
});
/** Name and health of a soldier. The origin is the point above the soldier's head. */
const tag = (a: number) =>
  sprite({
    layers: [
      art(path(hud.plate(-62, -13, 124, 19, 6), '#0b2735', { a })),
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

// ---------- pointers ----------
/** Number of dots that show the path of the next shot. The battle places them 28 pixels apart. */
const FLIGHT = 16;
const cursor = sprite({
  frames: 2,
  stops: [1],
  layers: [art({ 1: hud.crosshair(9), 2: [hud.brackets(15, 17), put(hud.pointer(), 0, -12, 0, 0.62)] })],
});
/**
 * The aiming marks on phones. They lie over the selected soldier and turn with the right stick; 0 degrees is straight
 * up. The battle places the children of `flight`: dots along the path of the next shot and, as the last child, a
 * crosshair where the shot will hit.
 */
symbol('target_3184', {
  layers: [
    clip(
      sprite({
        layers: [
          ...Array.from({ length: FLIGHT }, (_, i) =>
            art(path(oval(0, 0, 4 - (1.6 * i) / FLIGHT), LANTERN[2], { line: INK, w: 1.4 }), {
              alpha: 0.95 - (0.72 * i) / FLIGHT,
            }),
          ),
          art(hud.crosshair(9)),
        ],
      }),
      { name: 'flight' },
    ),
    art(hud.brackets(12, 12), { name: 'desC' }),
    art(path(oval(0, 0, 4), LANTERN[1], { line: INK, w: 1.4 }), { name: 'mobC' }),
  ],
});
/**
 * Returns the alpha of the hint for keys and mouse on frame f of its clip. The battle starts this clip when the soldier
 * stops, so the hint fades in two seconds later. When he moves, the battle jumps to the empty frame "off".
 */
const keyHintAlpha = (f: number) => Math.min(1, Math.max(0, (f - 46) / 18));
symbol('arrow_overlay_tween_3134', {
  frames: 70,
  labels: { on: 1, off: 70 },
  layers: [
    clip(
      sprite({
        layers: [
          art(hud.slab(232, 68, { a: 0.6, edge: GEAR[1] }), { at: place(-116, 0) }),
          keys([
            ['W', -78, 4],
            ['A', -106, 34],
            ['S', -78, 34],
            ['D', -50, 34],
          ]),
          body('move', -16, 22, 50),
          art(hud.mouse(), { at: place(52, 34, 0, 1.15) }),
          body('fire', 70, 22, 44),
        ],
      }),
      { on: '46-69', at: (f) => place(320, 54 - 8 * (1 - ease.out(keyHintAlpha(f))), 0, 0.9), alpha: keyHintAlpha },
    ),
  ],
});
symbol('INSTRUCTIONS_1808', {
  frames: 71,
  labels: { on: 1, off: 71 },
  layers: [
    clip(
      sprite({
        layers: [
          art(hud.slab(142, 30)),
          text('Send a soldier', { size: 17, colour: LIGHT, align: 'center', w: 142, at: place(0, 2) }),
        ],
      }),
      {
        on: '8-70',
        at: (f) => place(-22, -52 - swing(Math.min(1, (f - 8) / 62) * 3, 4)),
        alpha: (f) => Math.min(1, (f - 7) / 8),
      },
    ),
    art(hud.pointer(), {
      on: '8-70',
      at: (f) => place(0, -6 - swing(Math.min(1, (f - 8) / 62) * 3, 4)),
      alpha: (f) => Math.min(1, (f - 7) / 8),
    }),
  ],
});

// ---------- signs that lead to a soldier or to the ship outside of the view; the battle turns their arrow ----------
const soldierFace = put(head(SOLDIERS.rifle), 0, 9, 0, 0.92);
const shipFace = put(dropship({ legs: false, jets: false }), -10, 17, 0, 0.235);
const badge = (face: Picture) => [
  path(oval(0, 0, 25), '#0e3040', { a: 0.9, line: INK, w: 5 }),
  stroke(oval(0, 0, 25), LANTERN[1], 2.6),
  face,
];
const beckoning = sprite({
  frames: 24,
  layers: [art(hud.pointer(), { at: loop((t) => place(42 + swing(t, 4), 0, -90, 1.25)) })],
});
const wayBack = sprite({
  labels: { off: 1, soldier: 2, ship: 3 },
  stops: [1],
  layers: [
    clip(beckoning, { name: 'arrow', on: 'soldier ship' }),
    art({ soldier: badge(soldierFace), ship: badge(shipFace) }, { on: 'soldier ship' }),
  ],
});

// ---------- hints for beginners: the battle's hints.ts decides when they appear ----------
/** Height of a hint in pixels. Hints lie on the earth between the player's thumbs, where nobody fights. */
const HINT_HEIGHT = 62;
/** A hint that fades in while it moves into place. Its lines of text start at `x`. */
const hint = (w: number, x: number, says: readonly string[], picture: Layers) =>
  sprite({
    frames: 16,
    stops: [16],
    layers: [
      clip(
        sprite({
          layers: [
            art(hud.slab(w, HINT_HEIGHT, { a: 0.78 })),
            picture,
            says.map((line, i) =>
              body(line, x, HINT_HEIGHT / 2 + (i - says.length / 2) * 22 - 2, w - x, { size: 18, colour: LIGHT }),
            ),
          ],
        }),
        {
          at: fall((t) => place(-w / 2, 12 * (1 - ease.out(t)))),
          alpha: fall((t) => t),
        },
      ),
    ],
  });
const DIAL = 27;
/** The soldier's aim in the demonstration below, in degrees (0: up), while t goes from 0 (start) to 1 (end). */
const shownAim = (t: number) => 76 + 28 * Math.sin(Math.min(1, t / 0.75) * 2 * Math.PI);
const thumb = path(oval(0, 0, 7), ENAMEL[2], { a: 0.92, line: INK, w: 2 });
/**
 * Demonstrates the right stick: a thumb circles on the stick's ring and the soldier's aim turns with it; then the thumb
 * taps to fire.
 */
const turning = sprite({
  frames: 96,
  layers: [
    art(likeness('aim', DIAL), { at: place(36, 31) }),
    art(stroke(oval(0, 0, 13), LANTERN[1], 3), {
      at: loop((t) => place(36, 31, 0, 0.6 + 4 * Math.max(0, t - 0.82))),
      alpha: loop((t) => (t > 0.82 ? 1 - (t - 0.82) * 5 : 0)),
    }),
    art(thumb, {
      at: loop((t) => {
        const angle = radians(shownAim(t) - 90);
        return t > 0.78 ? place(36, 31) : place(36 + Math.cos(angle) * 21, 31 + Math.sin(angle) * 21);
      }),
    }),
    art(
      loop((t) => soldier('rifle', 'aim', 0, 10 * Math.round(shownAim(t) / 10 - 9))),
      { at: place(92, 34, 0, 0.8) },
    ),
    art(
      [[24, 31, 38].map((y) => path(oval(0, -y, 1.9), LANTERN[2], { line: INK, w: 1 })), put(hud.crosshair(7), 0, -47)],
      { at: loop((t) => place(90, 44, shownAim(t), 0.9)) },
    ),
  ],
});
const WASD = sprite({
  layers: keys([
    ['W', -13, -30],
    ['A', -41, 0],
    ['S', -13, 0],
    ['D', 15, 0],
  ]),
});
const held = art(captive(0, 'held'), { at: place(32, 30, 0, 1) });
const steelPlate = art(block('hull', { open: 'TRBL' }), { at: place(34, 31) });
const call = art(face(38, 38, { ramp: MOSS, icon: 'teleport' }), { at: place(14, 12) });
const wayTo = (face: Picture) => [art(badge(face), { at: place(36, 31, 0, 0.9) })];
const yourSoldier = [
  art(soldier('rifle', 'aim', 0, -14), { at: place(34, 34, 0, 0.84) }),
  art(hud.pointer(), { at: place(34, 10, 0, 0.6) }),
];
const steelHint = hint(320, 72, ['Too hard for bullets: climb over,', 'or burst a barrel beside it'], [steelPlate]);
const freeHint = hint(320, 66, ['Touch the lantern people:', 'that frees them'], [held]);
const broodHint = hint(
  320,
  66,
  ['Hatched aliens are left:', 'the purple sign shows where'],
  [clip('ReelPointer', { at: place(53, 31) })],
);
/** The hints by their labels. Those that end with "_mob" are for phones. */
const HINTS: Readonly<Record<string, string>> = {
  off: blank,
  ship: hint(300, 72, ['Soldiers wait in the ship:', 'click here to go there'], wayTo(shipFace)),
  ship_mob: hint(300, 72, ['Soldiers wait in the ship:', 'tap here to go there'], wayTo(shipFace)),
  send: blank, // no hint, because a sign above the ship already explains this
  send_mob: blank,
  find: hint(300, 72, ['Your soldier is out of sight:', 'click here to go to him'], wayTo(soldierFace)),
  find_mob: hint(300, 72, ['Your soldier is out of sight:', 'tap here to go to him'], wayTo(soldierFace)),
  choose: hint(250, 72, ['Click your soldier', 'to command him'], yourSoldier),
  choose_mob: hint(250, 72, ['Tap your soldier', 'to command him'], yourSoldier),
  move: hint(250, 104, ['A and D walk', 'W jumps'], [clip(WASD, { at: place(50, 31, 0, 0.94) })]),
  move_mob: hint(
    300,
    84,
    ['Left thumb: push to walk,', 'push up to jump'],
    [art(likeness('walk', DIAL, [0.4, 0]), { at: place(38, 31) })],
  ),
  aim: hint(250, 60, ['Point at the aliens', 'and click to fire'], [art(hud.mouse(), { at: place(32, 30, 0, 1.3) })]),
  aim_mob: hint(390, 154, ['Right thumb: circle to aim,', 'push back to turn, tap to fire'], [clip(turning)]),
  free: freeHint,
  free_mob: freeHint,
  steel: steelHint,
  steel_mob: steelHint,
  brood: broodHint,
  brood_mob: broodHint,
  gather: hint(300, 66, ['Somebody is left behind:', 'T calls all to you'], [call]),
  gather_mob: hint(300, 66, ['Somebody is left behind:', 'the curl above calls all'], [call]),
};
const hints = sprite({
  cells: true,
  stops: [1],
  labels: Object.fromEntries(Object.keys(HINTS).map((label, i) => [label, i + 1])),
  layers: Object.entries(HINTS).map(([label, picture]) => clip(picture, { on: label })),
});

// ---------- messages ----------
const notice = (icon: Icon | Picture, first: string, ramp = MOSS, w = 300) => [
  art(
    [
      hud.slab(w, 38, { a: 0.8 }),
      typeof icon === 'string'
        ? put(face(34, 34, { ramp, icon }), 5, 2)
        : [put(face(34, 34, { ramp }), 5, 2), put(icon, 22, 17.6, 0, 1.1)],
    ],
    { at: place(-w / 2, -19) },
  ),
  text(first, { font: 'title', size: 19, colour: LIGHT, align: 'center', w: w - 54, at: place(-w / 2 + 44, -15) }),
];
symbol('AREACLEARMESS_3142', {
  frames: 7,
  cells: true,
  layers: (
    [
      [hud.lanternSign(2), 'FREE THE LANTERN PEOPLE', SIGNAL],
      ['ungroup', 'HOLD YOUR GROUND'],
      ['group', 'FOLLOW ME'],
      ['aim', 'FOLLOW AND FIRE', SIGNAL],
      ['teleport', 'ALL TO ME', LAGOON],
      ['helmet', 'MECH READY', SIGNAL],
    ] as const
  ).map(([icon, first, ramp], i) => during(i + 2, notice(icon, first, ramp))),
});
symbol('areaClearAnim_3141', {
  frames: 51,
  layers: [
    clip('AREACLEARMESS_3142', {
      name: 'mess',
      at: (f) => place(0, f < 2 || f > 9 ? 0 : -16 * (1 - ease.back((f - 2) / 7))),
    }),
  ],
}); // the game's code fades this message out
// The combo message slams in, shakes, rises and disappears. These are its scale and its rotation in degrees from frame
// 2 on; frame 1 is empty.
const slam = [1.7, 1.24, 0.9, 1.07, 0.98];
const shake = [0, 5, -4, 2.5, -1];
symbol('comboAnim_3139', {
  frames: 32,
  layers: [
    clip(
      sprite({
        layers: [
          art(hud.burst()),
          text('combo x3', {
            name: 'comboText',
            font: 'title',
            size: 23,
            colour: '#fff6bd',
            align: 'center',
            w: 150,
            at: place(-75, -17),
          }),
        ],
      }),
      {
        name: 'comboClip',
        at: (f) => place(0, f > 24 ? -(f - 24) * 1.6 : 0, shake[f - 2] ?? 0, slam[f - 2] ?? 1),
        alpha: (f) => (f === 1 ? 0 : f === 2 ? 0.7 : Math.min(1, (32 - f) / 7)),
      },
    ),
  ],
});
/** The message that a soldier has fallen, with a candle and his name. Up to six of them fit below the buttons. */
const farewell = sprite({
  frames: 76,
  stops: [1],
  layers: [
    clip(
      sprite({
        layers: [
          art([hud.evening(172, 44, 10, 0.84), put(hud.candle(), 17, 37, 0, 0.94)]),
          clip('uniticons_memorial_3107', { name: 'icon', at: place(52, 20, 0, 0.74) }),
          text('Pvt. Carl', { name: 'unitName', size: 18, colour: LIGHT, w: 98, at: place(74, -1) }),
          text('has fallen', { size: 16, colour: '#c3cdf0', w: 98, at: place(74, 18) }),
        ],
      }),
      {
        name: 'who',
        at: (f) => place(0, f < 12 ? -14 * (1 - ease.out((f - 1) / 11)) : 0),
        alpha: (f) => Math.min((f - 1) / 5, 1, (76 - f) / 16),
      },
    ),
  ],
});
const farewells = sprite({
  layers: Array.from({ length: 6 }, (_, i) => clip(farewell, { at: place((i % 3) * 178, Math.floor(i / 3) * 48) })),
});
/** Celebrates the end of a mission: plays from frame 2 until the debriefing opens. */
const cheer = sprite({
  frames: 120,
  stops: [1, 120],
  layers: during(
    '2-',
    art(path(oval(0, 0, 120, 26), glow(0, 0, 120, [0, LANTERN[2], 0.8], [0.5, LANTERN[1], 0.4], [1, LANTERN[1], 0])), {
      at: (f) => place(206, 334, 0, 1 + swing(f / 24, 0.12)),
    }),
    clip(glory, { at: place(0, 0, 0, 1.5) }),
    clip(hoppingCaptive(1), { at: place(-132, 6, 0, 1.2) }),
    clip(hoppingCaptive(0, 0.4), { at: place(132, 6, 0, 1.2) }),
    clip(sprite({ layers: word('ALL CLEAR!', -115, -28, 230, 40, { colour: '#fff6bd' }) }), {
      at: (f) => place(0, 0, 0, f < 14 ? 0.4 + 0.6 * ease.back((f - 2) / 12) : 1 + swing(f / 24, 0.03)),
    }),
  ),
});
message('autoFollowMessage_3160', notice('deploy', 'Go closer to get in', LAGOON, 250), { frames: 44 });
/**
 * Arrows that show the way back to the ship. The game doesn't play this clip, but selects frame 1 (empty) or 2
 * (visible).
 */
symbol('evacPromtContainer_3155', {
  frames: 2,
  layers: [
    clip('Symbol6760_3155', { on: 2, at: place(0, 0) }),
    during(
      2,
      text('BRING THEM TO THE SHIP', {
        font: 'title',
        size: 20,
        colour: LIGHT,
        align: 'center',
        w: 300,
        at: place(-150, 4),
      }),
    ),
  ],
});

// ---------- the question whether to start an airstrike ----------
symbol('airstrikePopup_3183', {
  frames: 3,
  labels: { off: 1, useairstrike: 2, usenepalmstrike: 3 },
  layers: [
    during(
      '2-3',
      art(panel(330, 116, { tab: 0 }), { at: place(-165, 0) }),
      clip('cancelAirstrike_button', { at: place(38, 62) }),
    ),
    during(
      2,
      art(put(hud.glyph('strike', SIGNAL[2]), -124, 44, 0, 1.9)),
      text('Seven rockets on all you see?', { size: 18, colour: LIGHT, w: 240, align: 'center', at: place(-88, 20) }),
      clip('ConfirmAirstrike_button', { name: 'rockets', at: place(-84, 62) }),
    ),
    during(
      3,
      art(put(hud.glyph('napalm', SIGNAL[1]), -124, 46, 0, 1.9)),
      text('Set all you see on fire?', { size: 18, colour: LIGHT, w: 240, align: 'center', at: place(-88, 20) }),
      clip('ConfirmAirstrike_button', { name: 'nepalm', at: place(-84, 62) }),
    ),
  ],
});

// ---------- parts that are as wide as the screen: the game's screenWide.ts stretches their named child ----------
const wide = (name: string, child: string, picture: Picture) =>
  symbol(name, { layers: [art(picture, { name: child })] });
// required.json demands the next four symbols, but no screen shows them.
wide('Symbol1582_37', 'tr', hud.foliage(1));
symbol('Symbol38_3034', { layers: [art(hud.foliage(-1), { name: 'tr2', at: place(32, 0) })] });
symbol('Symbol6234_2941', {
  layers: [
    art(hud.dawn(), { name: 'bg3' }),
    art(hud.hills(640, 322, 20, 15, 4, AIR.far, AIR.haze), { name: 'bg2' }),
    art(hud.hills(640, 380, 20, 11, 6, AIR.mid, AIR.near), { name: 'bg1' }),
  ],
});
symbol('Symbol6378_2939', { layers: [art(hud.turf(660), { name: 'ground', at: place(30.75, 0) })] });

wide('Symbol6809_3178', 'panel', hud.strip());
const chevrons = [
  path(rect(0, 0, 655, 34), '#0b2735', { a: 0.55 }),
  [60, 96, 132, 490, 526, 562].map((x) =>
    path(
      poly([
        [x + 18, 6],
        [x + 26, 6],
        [x + 12, 17],
        [x + 26, 28],
        [x + 18, 28],
        [x + 4, 17],
      ]),
      GOLD,
      { a: 0.85 },
    ),
  ),
];
symbol('Symbol6760_3155', { layers: [art(chevrons, { name: 'arr1', at: place(-323, 0) })] });
for (const name of ['Symbol5535_2625', 'Symbol5553_2635', 'Symbol5575_2642'])
  symbol(name, { layers: [art(hud.band(780, 500), { name: 'bg_slot', at: place(-389.1, 0) })] });
// Links to more games. required.json demands these symbols, but no screen shows them.
const sticker = (name: string, picture: Picture) =>
  symbol(name, { layers: [art([path(oval(0, 0, 34), '#134152', { line: ENAMEL[1], w: 3 }), picture])] });
sticker('Symbol10_3042', put(hud.glyph('games', ENAMEL[2]), 0, 0, 0, 1.8));
sticker('Symbol5_3043', hud.moon(0, 0, 16));
sticker('Symbol6_3039', put(dropship({ jets: false }), -17, 22, 0, 0.4));
sticker('Symbol7_3040', put(hud.lanternSign(2), 0, 0, 0, 1.9));
sticker('Symbol8_3041', put(hud.alienSign(), -2, 0, 0, 1.9));
symbol('Symbol6443_3068', { layers: [art(hud.slab(160, 40)), clip('MOREGAME_MENU', { at: place(5, -2) })] });
symbol('Symbol6452_3070', {
  layers: [1, 2, 3].map((i) => clip(`playLink${i}`, { name: `link${i}`, at: place((i - 1) * 138, 0) })),
});

// ---------- sky ----------
symbol('bgs_3123', { layers: [art(hud.battleSky())] });
symbol('sky_back_1_3122', {
  layers: [clip('bgs_3123', { name: 'bgs', at: place(320, 240) }), art(hud.moon(470, 96, 32))],
});

// ---------- the screen while a mission loads ----------
symbol('bgs_3194', { layers: [art(hud.dusk())] });
/**
 * The x on the stage where the origin of this screen lies. The game stretches its background to both sides from there.
 */
const X = 346;
const at = (x: number, y: number, ...o: number[]) => place(x - X, y, ...o);
/**
 * Explains one of the two controls that a player needs first, at the place where that control will be in the battle.
 */
const lessonAt = (x: number, picture: LayerSpec[], ...says: string[]) => [
  clip(sprite({ layers: picture }), { at: place(x, 340) }),
  says.map((line, i) => body(line, x - 60, 388 + i * 22, 120, { size: 18, align: 'center', colour: LIGHT })),
];
const working = sprite({
  frames: 48,
  layers: [
    art(
      loop((t) =>
        [0, 1, 2, 3].map((i) =>
          path(oval(i * 16, 0, 4 + 2.4 * Math.max(0, Math.sin((t * 2 - i * 0.14) * Math.PI * 2))), LANTERN[1], {
            a: 0.9,
          }),
        ),
      ),
    ),
  ],
});
symbol('startMissionButtonContainer_3196', {
  frames: 2,
  labels: { wait: 1, on: 2 },
  layers: [
    during(
      1,
      text('Landing', { size: 18, colour: SOFT, w: 80, at: place(14, 14) }),
      clip(working, { at: place(96, 29) }),
    ),
    clip('startnextmission_button_2', { name: 'start_real', on: 2 }),
  ],
});
const giant = tree(-110, 470, 400, 0.2, 31, { lean: 30, fruit: 2 }); // drawn on the left, and mirrored on the right
symbol('Symbol6904_3211', {
  layers: [
    clip('bgs_3194', { name: 'bg', at: place(-389.1, 0) }),
    art(hud.duskyHills(1300), { at: at(-330, 0) }), // wide enough for the widest phones
    art(monument(540, 430, 170, -1, 0.36), { at: at(0, 0) }),
    art(giant, { at: at(0, 0) }),
    art(giant, { at: at(656, -14, 0, -1.04, 1.04) }),
    art(hud.thicket(), { at: at(0, 0) }),
    art(depths('#0a1a33'), { at: at(0, 0) }),
    clip('mediumpanelbackcopy_3192', { at: at(30, 36) }),
    text('LOADING MISSION 1', {
      name: 'missionTitle',
      font: 'title',
      size: 21,
      colour: LIGHT,
      align: 'center',
      w: 316,
      at: at(162, 25),
    }),
    clip(
      sprite({
        frames: 56,
        layers: [
          clip('headarmy1commandocopy2_2723', {
            at: loop((t) => place(0, 0, 0, 1 - swing(t, 0.006), 1 + swing(t, 0.014))),
          }),
        ],
      }),
      { at: at(98, 264, 0, 1.16) },
    ),
    text('', { name: 'briefing', lines: true, size: 17, w: 232, h: 184, at: at(166, 68) }),
    art(hud.screen(180, 84), { at: at(408, 68) }),
    clip('medals_1283', { name: 'medal', at: at(438, 111, 0, 1.8) }),
    body('Best', 0, 0, 50, { at: at(468, 82) }),
    digits('levelScore', 0, 0, 70, { align: 'right', colour: GOLD, at: at(512, 81) }),
    body('Total', 0, 0, 50, { at: at(468, 112) }),
    digits('totalScore', 0, 0, 70, { align: 'right', at: at(512, 111) }),
    clip('startMissionButtonContainer_3196', { name: 'startButton', at: at(403, 176) }),
    clip(
      sprite({
        layers: [
          lessonAt(46, [art(likeness('walk', 44))], 'Push: walk', 'Up: jump'),
          lessonAt(594, [art(likeness('aim', 44))], 'Round: aim', 'Tap: fire'),
        ],
      }),
      { name: 'forThumbs', at: at(0, 0) },
    ),
    clip(
      sprite({
        layers: [
          lessonAt(46, [clip(WASD)], 'Walk, jump'),
          lessonAt(594, [art(hud.mouse(), { at: place(0, 0, 0, 1.7) })], 'Aim, fire'),
        ],
      }),
      { name: 'forKeys', at: at(0, 0) },
    ),
    clip(
      sprite({
        layers: [
          art([
            path(hud.plate(-9, -9, 440, 112, 12), INK),
            path(hud.plate(-7, -7, 436, 108, 11), ENAMEL[1]),
            path(hud.plate(-3, -3, 428, 100, 9), '#9fcdb6', { line: ENAMEL[0], w: 1.6 }),
            stroke(
              [
                ...[47, 94, 141, 188, 234, 281, 328, 375].flatMap((x) => line([x, 0], [x, 94])),
                ...[23, 47, 70].flatMap((y) => line([0, y], [422, y])),
              ],
              '#5f9d93',
              1,
              0.3,
            ),
          ]),
          clip(blank, { name: 'dynamicObjects' }),
        ],
      }),
      { name: 'miniMap', at: at(109, 312) },
    ),
  ],
});
symbol('pleasewait_mess_3190', {
  frames: 7,
  layers: [
    clip('Symbol6904_3211', { name: 'genScreen', on: '1-6', at: (_f) => place(X, 0), alpha: (f) => 1 - (f - 1) / 6 }),
  ],
});

// ---------- the whole battle screen, bottom layer first ----------
const strikes = [
  ['airstrikeButton', 'airstrikes_button'],
  ['nepalmstrikeButton', 'nepalm_strikes_button'],
  ['medicButton', 'medics_button'],
] as const;
export const battleScreen = [
  clip('sky_back_1_3122', { name: 'sky' }),
  ...['gameContainer', 'particleClip', 'particleClip2'].map((name) => clip(blank, { name })),
  clip('arrow_overlay_tween_3134', { name: 'arrows_overlay' }),
  clip(tag(0.5), { name: 'selectedUnitInfo', at: place(-1000, -1000) }),
  clip(tag(0.8), { name: 'hoverUnitInfo', at: place(-1000, -1000) }),
  clip('Symbol6809_3178'),
  clip(cheer, { name: 'cheer', at: place(320, 132) }),
  clip(map, { name: 'miniMap', at: place(230, 436) }),
  // Counters. The captives are next to the minimap, because they matter most.
  clip('newCivIcon_hud_3161', { name: 'civIcon', at: place(428, 465, 0, 0.92) }),
  digits('levelCivs', 438, 453, 42, { size: 15, colour: LANTERN[2] }),
  art(hud.alienSign(), { at: place(486, 466, 0, 0.86) }),
  digits('levelBaddies', 497, 453, 48, { size: 15 }),
  art(gem(0), { at: place(550, 466, 0, 0.7) }),
  digits('levelStars', 557, 453, 26, { size: 15, colour: MINT }),
  art(hud.glyph('cup', GOLD), { at: place(587, 465, 0, 0.62) }),
  digits('levelScore', 595, 453, 60, { size: 15, colour: GOLD }),
  digits('mission', 204, 448, 26, { size: 15, colour: '#b9d6de', align: 'center' }),
  // Orders. Desktops show these buttons in the strip below the battle, phones at the top beside the button RETREAT.
  clip('ungroupArmyButtonStates_3162', { name: 'ungroupButtonStates', ...inStrip(0, hud.ORDERS.ungroup) }),
  clip('groupButtonStates_3167', { name: 'groupButtonStates', ...inStrip(1, hud.ORDERS.group) }),
  clip('forceFireButtonStates_3172', { name: 'forceFireButtonStates', ...inStrip(2, hud.ORDERS.fire) }),
  clip('teleportButton', { name: 'teleport', ...inStrip(3, hud.ORDERS.teleport) }),
  clip(orderName, { name: 'groupArmyMessage', ...inStrip(4, hud.ORDERS.message, 10) }),
  clip('Symbol2896_756'),
  strikes.map(([name, symbolName], i) => clip(symbolName, { name, at: place(130 + i * 47, -48) })),
  clip('retreat_button_button', { name: 'abort', at: place(5, 5, 0, 0.7) }),
  clip('retreat_button_button', { name: 'abort_mob', at: place(4, 6, 0, 0.84) }),
  // The upper right corner of the screen stays free, because on narrow screens the web page shows its own menu there.
  clip('deploy_button', { name: 'grouping', at: place(527, 4, 0, 0.95) }),
  clip('deploy_button', { name: 'grouping_mob', at: place(158, 4, 0, 1.2) }),
  fixedButton('pauseButton', 38, 38, 608, 4, 1, 0),
  clip('areaClearAnim_3141', { name: 'areaClearMess', at: place(320, 132) }),
  clip(farewells, { name: 'farewells', at: place(8, 84) }),
  clip(hints, { name: 'hint', at: place(320, 367) }),
  clip(wayBack, { name: 'wayBack' }),
  clip('comboAnim_3139', { name: 'comboMessage', at: place(552, 84, 0, 0.86) }),
  clip('autoFollowMessage_3160', { name: 'getCloserMessage', at: place(320, 176) }),
  clip('evacPromtContainer_3155', { name: 'evacPrompt', at: place(320, 150) }),
  clip('airstrikePopup_3183', { name: 'airstrikepopup', at: place(320, 54) }),
  clip(cursor, { name: 'mouseTarget', at: place(-1000, 0) }),
  clip('pleasewait_mess_3190', { name: 'pleaseWaitMessage' }),
  clip('ingamePanel', { name: 'ingamePanel' }),
  clip('optionsPanel_3054'),
];
