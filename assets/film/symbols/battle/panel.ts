// The panel that opens over the battle, with a page for each label: pause, defeat, report, choice of soldiers, and
// questions.
import { PANEL } from '../../../../src/game/general/labels';
import { art, clip, during, ease, glide, group, type LayerSpec, sprite, symbol, text } from '../../format';
import { lostNight } from '../../kit/backdrop';
import { fuse, line, oval, path, type Ramp, stroke } from '../../kit/draw';
import * as hud from '../../kit/hud';
import { DARK_GLASS, ENAMEL, GOLD, LAGOON, MOSS, SIGNAL } from '../../kit/palette';
import { EVERYWHERE } from '../../kit/scene';
import { soldier } from '../../kit/soldier';
import { dropship } from '../../kit/thing';
import { button as face, glyph, panel, plate } from '../../kit/ui';
import { word } from '../../makers';
import { place } from '../../matrix';
import { body, digits, fixedButton, glory, hoppingCaptive, keys, title } from './common';

symbol('smallpanelback_2615', { layers: [art(panel(380, 168))] });
symbol('mediumpanelback_2623', { layers: [art(panel(600, 384, { tab: 0.4 }))] });
symbol('mediumpanelback_deploy_2628', { layers: [art(panel(612, 316, { tab: 0.4, ramp: MOSS }))] });
symbol('mediumpanelbackcopy_3192', { layers: [art(panel(580, 236, { tab: 0.56 }))] });

// The labels of the panel's pages, grouped by the size of their background.
const SMALL = 'paused abort retire loselife restart';
const WIDE = 'gameover levelcomplete';
const SQUAD = 'deploy deployNewUnit';
/** A page of a notebook, 318 x 262 pixels, on which the mission's report is typed. */
const sheet = [
  fuse(
    [
      { d: plate(0, 0, 318, 262, 14), fill: ENAMEL[1] },
      [...Array(9)].map((_, i) => path(oval(10, 20 + i * 28, 3), DARK_GLASS)),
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
    group(
      [
        art([stroke(plate(-58, -24, 116, 48, 8), SIGNAL[0], 4), stroke(plate(-52, -18, 104, 36, 5), SIGNAL[0], 1.6)]),
        text('CLEAR', { font: 'title', size: 29, colour: SIGNAL[0], align: 'center', w: 116, at: place(-58, -20) }),
      ],
      {
        on: '2-',
        at: (frame) => place(0, 0, -13, frame < 6 ? 2.2 - (frame - 2) * 0.35 : frame === 6 ? 0.8 : 0.88),
        alpha: (frame) => Math.min(0.82, (frame - 1) / 5),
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
      art(lostNight(), { at: place(50, 94) }),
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
      // the report names the fallen units, too, but scrolls them out of sight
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
      group([keys([['G', 0, 0]]), body('next order', 32, 1, 100)], {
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
        art(glyph('up', GOLD), { at: place(222, 84) }),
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
  frames: PANEL.closed,
  labels: { open: PANEL.open, close: PANEL.close },
  stops: [1, PANEL.close - 1],
  layers: [
    art(veil, {
      on: '2-',
      alpha: (frame) =>
        0.62 * (frame < PANEL.close ? Math.min(1, (frame - 1) / 6) : Math.max(0, (PANEL.closed - 1 - frame) / 9)),
    }),
    clip('ingamePanelContent_2613', {
      name: 'panelContent',
      at: (frame) =>
        frame === 1
          ? place(0, -520)
          : frame < PANEL.close
            ? glide([0, -470], [0, 0], swingIn)(frame, frame - PANEL.open, PANEL.close - PANEL.open)
            : glide([0, 0], [0, -500], ease.in)(frame, frame - PANEL.close, PANEL.closed - PANEL.close + 1),
    }),
  ],
});
