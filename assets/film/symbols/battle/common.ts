// Texts, keys and moving pictures that several parts of the battle's user interface share. All pages are drawn in stage
// coordinates (640 x 480).
import { art, clip, group, loop, sprite, text } from '../../format';
import { captive } from '../../kit/captive';
import { closed, glow, INK, move, paths } from '../../kit/draw';
import * as hud from '../../kit/hud';
import { LANTERN, LIGHT } from '../../kit/palette';
import { word } from '../../makers';
import { place } from '../../matrix';

export const SOFT = '#f3e6cd';
export const digits = (name: string, x: number, y: number, w: number, o = {}) =>
  text('0', { name, font: 'digits', size: 17, colour: LIGHT, w, at: place(x, y), ...o });
export const body = (first: string, x: number, y: number, w: number, o = {}) =>
  text(first, { size: 16, colour: SOFT, w, at: place(x, y), ...o });
export const blank = sprite({});

/**
 * Places a button for pause, help, sound, music or options, so that its point (ax, ay) is at (x, y). 0, 0 is the
 * button's upper left corner, 1, 1 the lower right one.
 *
 * On phones, these buttons enlarge themselves around the point (520, 0) of their parent (`CornerButton`). So each gets
 * a parent of its own, in which (ax, ay) lies at that point and doesn't move.
 */
export const fixedButton = (name: string, w: number, h: number, x: number, y: number, ax = 0.5, ay = 0.5) =>
  group([clip(name, { name, at: place(520 - ax * w, -ay * h) })], { at: place(x - 520, y) });

/** Draws keys of a keyboard. The default width is 26 pixels. */
export const keys = (list: readonly (readonly [label: string, x: number, y: number, w?: number])[]) =>
  list.map(([label, x, y, w = 26]) => [
    art(hud.key(w, 28), { at: place(x, y) }),
    text(label, { font: 'digits', size: 14, colour: INK, align: 'center', w, at: place(x, y + 1) }),
  ]);
/** A freed captive who hops for joy: one picture that moves and is squashed on landing. */
export const hoppingCaptive = (who: number, phase = 0) =>
  sprite({
    frames: 18,
    layers: [
      art(captive(who, 'free'), {
        at: loop((t) => {
          const now = (t + phase) % 1;
          const height = Math.max(0, Math.sin(now * 1.25 * Math.PI));
          const squash = now > 0.8 ? Math.sin((now - 0.8) * 5 * Math.PI) * 0.14 : 0;
          return place(0, -12 * height + 20 * squash, 0, 1 + squash, 1 - squash);
        }),
      }),
    ],
  });
/** Gold rays that turn slowly behind a reward. */
export const glory = sprite({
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
export const title = (x: number, y: number, w: number, first: string) => word(first, x, y, w, 20);
