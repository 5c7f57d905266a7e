// Short notices, such as that the game was saved.
import { art, clip, ease, fall, glide, type LayerSpec, sprite, symbol } from '../../format';
import { fuse, path, poly, type Ramp, rect } from '../../kit/draw';
import { DARK_GLASS, ENAMEL, LANTERN, LIGHT, MOSS, SIGNAL } from '../../kit/palette';
import { plate, button as plateOf } from '../../kit/ui';
import { word } from '../../makers';
import { place } from '../../matrix';
import { body, lines, sign } from './common';

/** Runs for 26 frames, then closes the notice that contains it. */
symbol('gameSavedMessage_fader_3064', {
  frames: 26,
  layers: [art(path(rect(0, 0, 60, 4, 2), LANTERN[1]), { at: fall((t) => place(0, 0, 0, 1 - t * 0.98, 1)) })],
});
/**
 * The coloured strip on the left is 44 wide, so signs stand at x 22, its middle, and texts start
 * at 52.
 */
const note = (w: number, h: number, ramp: Ramp) =>
  fuse([{ d: plate(0, 0, w, h, 9), fill: DARK_GLASS }, path(plate(0, 0, 44, h, 9), ramp[1])], 2);
/**
 * The layers are wrapped in a sprite of their own, so that one movement carries them all. They
 * start 40 pixels too low, and the stop at frame 8 keeps the notice from sliding in again.
 */
const slide = (layers: LayerSpec[], x: number, y: number) =>
  sprite({ frames: 8, stops: [8], layers: [clip(sprite({ layers }), { at: glide([x, y + 40], [x, y], ease.back) })] });
const saved = slide(
  [art([note(170, 40, MOSS), sign('yes', 22, 20, 0.9)]), body('Game saved', 52, 8, 116, { size: 19, colour: LIGHT })],
  236,
  432,
);
/**
 * Appears without sliding. `reason` is empty until it gets a text; it ends at 52 + 184 = 236, just
 * before the button at 238.
 */
const unsaved = sprite({
  layers: [
    art([note(330, 56, SIGNAL), sign('no', 22, 28, 0.9)]),
    lines('', 52, 6, 184, 48, { name: 'reason', size: 17, colour: LIGHT }),
    clip('OKSOErrorButton', { at: place(238, 8) }),
  ],
});
// Each state is a single frame, and frame 1 shows nothing. The shrinking bar is in both notices,
// 60 wide from x 290, so its middle is at 320 like that of the wide note.
symbol('gameSavedMessages_3063', {
  labels: { off: 1, saved: 2, unsaved: 3 },
  layers: [
    clip(saved, { on: 'saved' }),
    clip(unsaved, { name: 'unsaved', on: 'unsaved', at: place(155, 414) }),
    clip('gameSavedMessage_fader_3064', { on: 'saved unsaved', at: place(290, 466) }),
  ],
});
// The pointer's tip is at (0, 16), so the tooltip hangs above and around its origin, 90 pixels to
// each side.
symbol('sub_disabled_tooltip_1349', {
  layers: [
    art(
      fuse(
        [
          {
            d: poly('-90 -30 6, 90 -30 6, 90 6 6, 8 6, 0 16 2, -8 6, -90 6 6'),
            fill: ENAMEL[1],
          },
        ],
        2,
      ),
    ),
    body('Nothing new to send', -90, -26, 180, { colour: '#33305a', align: 'center' }),
  ],
});
symbol('continue_button_1270', { layers: [art(plateOf(130, 50, { ramp: SIGNAL })), word('GO ON', 0, 8, 130, 23)] });
symbol('moregamesbutton_ingame_inner_1300', { layers: [art(sign('games', 0, 0, 1))] });
