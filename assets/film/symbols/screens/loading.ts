// The first loading screen.
import { art, clip, loop, sprite, symbol, text, wave } from '../../format';
import { fuse, type Picture, painted, path, rect, solid, stroke } from '../../kit/draw';
import { LANTERN, SIGNAL } from '../../kit/palette';
import { EVERYWHERE } from '../../kit/scene';
import { beam, loadBack } from '../../kit/screens';
import { soldier } from '../../kit/soldier';
import { title } from '../../kit/title';
import { plate } from '../../kit/ui';
import { place } from '../../matrix';
import { drift, front, jets, ship } from './figures';

export const NAME = title('SKARNHOLD', 84);

/**
 * Its left edge is at x 0, so scaling it by frame / 100 makes it grow to the right only: at frame
 * 50 it is 143 of its 286 pixels wide.
 */
const inner = painted([solid(rect(0, 0, 286, 16), SIGNAL, 0.42, 0.82)]);
const barBack = fuse([{ d: plate(0, 0, 300, 28, 9), fill: '#0b2a3a' }], 2.4);
/**
 * Drawn over the filling. The dark stroke is 6 wide around a line at x 4, so it covers x 1 to 7
 * and ends where the filling begins; on the right it covers 293 to 299, and the full filling ends
 * at 293. Change these sizes together with `inner` and its place.
 */
const barRim = [stroke(plate(4, 3, 292, 22, 7), '#0b2a3a', 6), stroke(plate(0, 0, 300, 28, 9), '#6fb3ae', 1.6, 0.8)];
/** The loading bar: frame n shows n percent; on the last frame a button replaces the bar. */
symbol('STARLOADdfgdfgdfgggdfgfddgf_2', {
  frames: 100,
  layers: [
    art(barBack, { on: '1-99' }),
    art(inner, { on: '1-99', at: (frame) => place(7, 6, 0, frame / 100, 1) }),
    art(barRim, { on: '1-99' }),
    text('1%', {
      name: 'percentage',
      font: 'digits',
      size: 18,
      colour: LANTERN[2],
      w: 60,
      at: place(306, 1),
      // The bar's parts leave the timeline after frame 99, but this field stays and only turns
      // invisible, so it still exists under its name on the last frame.
      alpha: (frame) => (frame < 100 ? 1 : 0),
    }),
    text('Free the lantern people. Leave no one in the vines.', {
      size: 18,
      align: 'center',
      w: 400,
      colour: '#e6f6d6',
      on: '1-99',
      at: place(-50, 32),
    }),
    clip('playButton_loader', { name: 'loader', on: '100', at: place(55, -16) }),
  ],
});
symbol('levelsClip_36', { frames: 2 });
/**
 * The sideways wave runs a quarter of a loop ahead of the upward one, so the picture goes round a
 * narrow ellipse instead of along a line. `turn` is the middle of its tilt.
 */
const floating = (picture: Picture, frames: number, turn: number, phase: number) =>
  sprite({
    frames,
    layers: [
      art(picture, {
        at: loop((t) => place(wave(t + phase + 0.25) * 3, wave(t + phase) * 7, turn + wave(t + phase) * 5)),
      }),
    ],
  });
/**
 * Jets and ship need the same place and scale, or the flames come off the hull. The blue tint lies
 * below the sparks, beam and soldiers, so it dulls only the background.
 */
export const loadingScreen = [
  art(loadBack()),
  art(path(EVERYWHERE, '#1a2560', { a: 0.22 })),
  clip(drift(9, 5, [230, 410, 250, 420]), {}),
  art(beam()),
  clip(floating(soldier('jetpack', 'move', 0.25), 84, 10, 0.3), { at: place(360, 268, 0, 1.1) }),
  clip(floating(soldier('rifle', 'move', 0.75), 96, -8, 0), { at: place(284, 306, 0, 1.2) }),
  clip(jets, { at: place(276, 248, -3, 1.05) }),
  clip(ship, { at: place(276, 248, -3, 1.05) }),
  front,
  art(NAME, { at: place(320, 84, 0, 0.8) }),
];
