// The options.
import { art, clip, during, sprite, symbol, text } from '../../format';
import { stroke } from '../../kit/draw';
import { GOLD, LANTERN } from '../../kit/palette';
import { plate } from '../../kit/ui';
import { place } from '../../matrix';
import { body, glass, heading, lines, veil } from './common';

symbol('mediumpanelback_OPTIONS_3055', {
  layers: [glass(0, 0, 440, 296, { tab: 0.36 }), heading('OPTIONS', 141, -12.6, 158, 21)],
});
/**
 * Leaves 4 pixels around an area of 104 x 44 at the origin. The buttons are 120 apart, so the
 * outline doesn't reach the next one.
 */
const chosen = stroke(plate(-4, -4, 112, 52, 14), LANTERN[1], 4);
symbol('qualityButtons_3056', {
  layers: [
    clip('lowQButt', { name: 'low' }),
    clip('medQButt', { name: 'med', at: place(120, 0) }),
    clip('highQualityButton', { name: 'high', at: place(240, 0) }),
  ],
});
/**
 * The buttons run from low to high but the frames from high to low, so the outline moves left as
 * the frame rises: frame 1 gives x 240, frame 3 gives 240 - 2 * 120 = 0. The stop keeps it on
 * frame 1 until another frame is chosen.
 */
const quality = sprite({
  frames: 3,
  stops: [1],
  layers: [clip('qualityButtons_3056'), art(chosen, { at: (frame) => place(240 - (frame - 1) * 120, 0) })],
}); // frame 1: high quality, 2: medium, 3: low
/**
 * The labels give both the frame and the outline's place, so `on` and `off` must stay the same in
 * `labels` and `at`.
 */
const particles = sprite({
  frames: 2,
  labels: { on: 1, off: 2 },
  stops: [1],
  layers: [
    clip('particlesOn_button', { name: 'p_on' }),
    clip('particlesOff', { name: 'p_off', at: place(120, 0) }),
    art(chosen, { at: { on: place(), off: place(120, 0) } }),
  ],
});
// Nothing is drawn before frame 5. The veil comes first, to darken what lies behind the panel and
// not the panel itself.
symbol('optionsPanel_3054', {
  labels: { off: 1, on: 5 },
  layers: [
    art(veil(0.5), { on: 'on' }),
    during(
      'on',
      clip('mediumpanelback_OPTIONS_3055', { at: place(100, 70) }),
      body('Picture quality', 148, 102, 200, { size: 19 }),
      clip(quality, { name: 'qualityClip', at: place(148, 134) }),
      body('Dust, sparks and smoke', 148, 196, 300, { size: 19 }),
      clip(particles, { name: 'particlesClip', at: place(148, 228) }),
      lines('', 120, 284, 400, 46, { name: 'message', size: 17, align: 'center', colour: GOLD }),
      text('', { name: 'fpVersion', size: 16, colour: '#6fb3ae', w: 110, at: place(400, 240) }),
      clip('closePerformancePanel_button', { at: place(255, 340) }),
    ),
  ],
});
