// The screen while a mission loads.
import { WIDE_X } from '../../../../src/game/general/battleLayout';
import { art, clip, during, group, type LayerSpec, loop, sprite, symbol, text, wave } from '../../format';
import { dusk, duskyHills, thicket } from '../../kit/backdrop';
import { INK, line, oval, path, stroke } from '../../kit/draw';
import * as hud from '../../kit/hud';
import { ENAMEL, GOLD, LANTERN, LIGHT } from '../../kit/palette';
import { depths, monument, tree } from '../../kit/scene';
import { likeness } from '../../kit/stick';
import { plate } from '../../kit/ui';
import { place } from '../../matrix';
import { blank, body, digits, SOFT } from './common';
import { WASD } from './hints';

symbol('headarmy1commandocopy2_2723', { layers: [art(hud.captain())] });
symbol('bgs_3194', { layers: [art(dusk())] });
/**
 * The x on the stage where the origin of this screen lies. The game stretches its background to both sides from there.
 */
const X = 346;
/**
 * Turns a stage position into one relative to this screen's origin: at(30, 36) gives (-316, 36).
 * Rotation and scale pass through unchanged. Children of a group that is itself placed with `at(0,
 * 0)` must use `place` with plain stage coordinates, as `lessonAt` does, or X would be subtracted
 * twice.
 */
const at = (x: number, y: number, ...o: number[]) => place(x - X, y, ...o);
/**
 * Explains one of the two controls that a player needs first, at the place where that control will be in the battle.
 */
const lessonAt = (x: number, picture: LayerSpec[], ...says: string[]) => [
  group(picture, { at: place(x, 340) }),
  says.map((line, i) => body(line, x - 60, 388 + i * 22, 120, { size: 18, align: 'center', colour: LIGHT })),
];
/**
 * Four dots that swell one after the other. Each pulses twice per loop, and the whole number of
 * pulses lets the loop close without a jump. Dot i lags by 0.14 of a pulse: dot 0 reaches its
 * largest radius, 6.4, at t = 0.125 and dot 1 at t = 0.195. Math.max cuts off the negative half of
 * the sine, so that a dot rests at radius 4 in between.
 */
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
// The real button exists on frame 2 alone, so nothing can be clicked while the text and the dots
// are shown.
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
/**
 * The mirrored copy maps x to 656 - 1.04 * x, so what is drawn at x = -110 appears at about 770,
 * beyond the right edge of the stage.
 */
const giant = tree(-110, 470, 400, 0.2, 31, { lean: 30, fruit: 2 }); // drawn on the left, and mirrored on the right
// Layers run from back to front. `forThumbs` and `forKeys` put their lessons at the same two
// places, x = 46 and 594, so only one of the groups can be visible at a time. `body` and `digits`
// apply their options last, which is why the `at` given here replaces the 0, 0 passed before it.
symbol('Symbol6904_3211', {
  layers: [
    clip('bgs_3194', { name: 'bg', at: place(WIDE_X.bg, 0) }),
    art(duskyHills(1300), { at: at(-330, 0) }), // wide enough for the widest phones
    art(monument(540, 430, 170, -1, 0.36), { at: at(0, 0) }),
    art(giant, { at: at(0, 0) }),
    art(giant, { at: at(656, -14, 0, -1.04, 1.04) }),
    art(thicket(), { at: at(0, 0) }),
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
            at: loop((t) => place(0, 0, 0, 1 - wave(t) * 0.006, 1 + wave(t) * 0.014)),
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
    group(
      [
        lessonAt(46, [art(likeness('walk', 44))], 'Push: walk', 'Up: jump'),
        lessonAt(594, [art(likeness('aim', 44))], 'Round: aim', 'Tap: fire'),
      ],
      { name: 'forThumbs', at: at(0, 0) },
    ),
    group(
      [
        lessonAt(46, [clip(WASD)], 'Walk, jump'),
        lessonAt(594, [art(hud.mouse(), { at: place(0, 0, 0, 1.7) })], 'Aim, fire'),
      ],
      { name: 'forKeys', at: at(0, 0) },
    ),
    group(
      [
        art([
          path(plate(-9, -9, 440, 112, 12), INK),
          path(plate(-7, -7, 436, 108, 11), ENAMEL[1]),
          path(plate(-3, -3, 428, 100, 9), '#9fcdb6', { line: ENAMEL[0], w: 1.6 }),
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
      { name: 'miniMap', at: at(109, 312) },
    ),
  ],
});
symbol('pleasewait_mess_3190', {
  frames: 7,
  layers: [
    clip('Symbol6904_3211', {
      name: 'genScreen',
      on: '1-6',
      // Adds the X that `at` subtracted, so everything lands on its stage position again: the
      // panel at 30 - 346 + 346 = 30.
      at: (_f) => place(X, 0),
      // Fades from 1 on frame 1 through 0.5 on frame 4 to 1/6 on frame 6. On frame 7 the value
      // would be 0, and the clip is already gone.
      alpha: (frame) => 1 - (frame - 1) / 6,
    }),
  ],
});
