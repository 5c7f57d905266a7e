// The title screen with the main menu.
import { art, clip, ease, fall, loop, progress, sprite, symbol, wave } from '../../format';
import { glow, oval, path } from '../../kit/draw';
import { LANTERN } from '../../kit/palette';
import { shelf } from '../../kit/scene';
import { menuBack } from '../../kit/screens';
import { vine } from '../../kit/ui';
import { clamp, place } from '../../matrix';
import { blinking, drift, front, squad } from './figures';
import { darkness } from './intro';
import { NAME } from './loading';

symbol('title_3021', {
  frames: 57,
  layers: [
    art(NAME, {
      at: fall((t) => {
        const u = Math.min(1, t * 3.2);
        const v = clamp(t * 3.2 - 1);
        return place(
          0,
          -190 * (1 - ease.in(u)),
          0,
          1 + 0.06 * Math.sin(v * Math.PI * 3) * (1 - v),
          1 - 0.1 * Math.sin(v * Math.PI * 3) * (1 - v),
        );
      }),
    }),
  ],
});
/** The creepers of every panel: they grow along its edge, then swing a little. */
symbol('vine4copyMENU_3023', {
  frames: 9,
  layers: [art(vine(52), { at: fall((t) => place(0, 14 * (1 - t), 0, 0.2 + 0.8 * ease.back(t))) })],
});
symbol('vine4copySFSDF_3032', {
  frames: 25,
  layers: [
    art(vine(84), {
      at: fall((t) => {
        const u = Math.min(1, t * 2.4);
        return place(0, 14 * (1 - u), 4 * Math.sin(t * 12) * (1 - t), 0.2 + 0.8 * ease.out(u));
      }),
    }),
  ],
});
symbol('highscore_button_container_3019', { layers: [clip('SCORESbutton')] });
symbol('titlebuttonsanim_3018', {
  frames: 40,
  layers: [clip('highscore_button_container_3019', { name: 'scoresButtonContainer' })],
});
const rise = (x: number, y: number, late: number) => ({
  on: '2-',
  at: (frame: number) => {
    const t = progress(frame, late, late + 14, ease.line);
    return place(x + 300 * (1 - ease.back(t)), y);
  },
});
/** A warm light that pulses behind the most important button. */
const pulse = sprite({
  frames: 48,
  layers: [
    art(path(oval(0, 0, 150), glow(0, 0, 150, [0, LANTERN[2], 0.9], [0.5, LANTERN[1], 0.3], [1, LANTERN[1], 0])), {
      alpha: loop((t) => 0.45 + wave(t) * 0.4),
      at: loop((t) => place(0, 0, 0, 1 + wave(t) * 0.05, 0.44 + wave(t) * 0.03)),
    }),
  ],
});
/**
 * The title screen. Its buttons for sound, music and options don't move in like the others, because on phones they
 * enlarge themselves around the point (520, 0) as soon as they exist.
 */
symbol('titlescreenClip_2924', {
  frames: 65,
  layers: [
    art(menuBack()),
    clip(drift(12, 9, [-60, 620, 240, 400])),
    art(shelf(-330, 376, 380)),
    squad(),
    front,
    clip(blinking('396 458 6, -150 452 6, 800 446 6', 458)),
    clip('title_3021', { at: place(286, 138, 0, 0.95) }),
    clip('titlebuttonsanim_3018', { at: place(444, 400) }),
    clip(pulse, { on: '38-', at: place(509, 255) }),
    clip('playButton', { name: 'playButton', ...rise(414, 226, 22) }),
    clip('helpButton', { name: 'helpButton', ...rise(414, 302, 27) }),
    clip('creditsButton', { name: 'creditsButton', ...rise(513, 302, 30) }),
    clip('optionsButton', { name: 'optionsButton', at: place(457, 10) }),
    clip('soundButton', { name: 'soundButton', at: place(501, 10) }),
    clip('musicButton', { name: 'musicButton', at: place(545, 10) }),
    art(darkness, { on: '1-9', alpha: fall((t) => 1 - t) }),
  ],
});
