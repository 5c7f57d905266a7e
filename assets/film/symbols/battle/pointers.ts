// The mouse pointer, the aiming marks on phones, hints for the first seconds, and the signs that lead to a soldier or to
// the ship.
import { art, clip, ease, group, loop, progress, sprite, symbol, text, wave } from '../../format';
import { INK, ink, oval, type Picture, path, put, stroke } from '../../kit/draw';
import { head } from '../../kit/helmet';
import * as hud from '../../kit/hud';
import { DARK_GLASS, GEAR, LANTERN, LIGHT } from '../../kit/palette';
import { SOLDIERS } from '../../kit/soldier';
import { dropship } from '../../kit/thing';
import { place } from '../../matrix';
import { body, keys } from './common';

/** Number of dots that show the path of the next shot. The battle places them 28 pixels apart. */
const FLIGHT = 16;
export const cursor = sprite({
  labels: { aim: 1, select: 2 },
  stops: [1],
  layers: [art({ aim: hud.crosshair(9), select: [hud.brackets(15, 17), put(hud.pointer(), 0, -12, 0, 0.62)] })],
});
/**
 * The aiming marks on phones. They lie over the selected soldier and turn with the right stick; 0 degrees is straight
 * up. The battle places the children of `flight`: dots along the path of the next shot and, as the last child, a
 * crosshair where the shot will hit.
 */
symbol('target_3184', {
  layers: [
    group(
      [
        ...Array.from({ length: FLIGHT }, (_, i) =>
          art(path(oval(0, 0, 4 - (1.6 * i) / FLIGHT), LANTERN[2], ink()), {
            alpha: 0.95 - (0.72 * i) / FLIGHT,
          }),
        ),
        art(hud.crosshair(9)),
      ],
      { name: 'flight' },
    ),
    art(hud.brackets(12, 12), { name: 'desC' }),
    art(path(oval(0, 0, 4), LANTERN[1], ink()), { name: 'mobC' }),
  ],
});
/**
 * Returns the alpha of the hint for keys and mouse on a frame of its clip. The battle starts this clip when the soldier
 * stops, so the hint fades in two seconds later. When he moves, the battle jumps to the empty frame "off".
 */
const keyHintAlpha = (frame: number) => progress(frame, 46, 64, ease.line);
symbol('arrow_overlay_tween_3134', {
  frames: 70,
  labels: { on: 1, off: 70 },
  stops: [69],
  layers: [
    group(
      [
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
      {
        on: '46-69',
        at: (frame) => place(320, 54 - 8 * (1 - ease.out(keyHintAlpha(frame))), 0, 0.9),
        alpha: keyHintAlpha,
      },
    ),
  ],
});
symbol('INSTRUCTIONS_1808', {
  frames: 71,
  labels: { on: 1, off: 71 },
  stops: [70],
  layers: [
    group(
      [
        art(hud.slab(142, 30)),
        text('Send a soldier', { size: 17, colour: LIGHT, align: 'center', w: 142, at: place(0, 2) }),
      ],
      {
        on: '8-70',
        at: (frame) => place(-22, -52 - wave(Math.min(1, (frame - 8) / 62) * 3) * 4),
        alpha: (frame) => Math.min(1, (frame - 7) / 8),
      },
    ),
    art(hud.pointer(), {
      on: '8-70',
      at: (frame) => place(0, -6 - wave(Math.min(1, (frame - 8) / 62) * 3) * 4),
      alpha: (frame) => Math.min(1, (frame - 7) / 8),
    }),
  ],
});

// ---------- signs that lead to a soldier or to the ship outside of the view; the battle turns their arrow ----------
export const soldierFace = put(head(SOLDIERS.rifle), 0, 9, 0, 0.92);
export const shipFace = put(dropship({ legs: false, jets: false }), -10, 17, 0, 0.235);
export const badge = (face: Picture) => [
  path(oval(0, 0, 25), DARK_GLASS, { a: 0.9, line: INK, w: 5 }),
  stroke(oval(0, 0, 25), LANTERN[1], 2.6),
  face,
];
const beckoning = sprite({
  frames: 24,
  layers: [art(hud.pointer(), { at: loop((t) => place(42 + wave(t) * 4, 0, -90, 1.25)) })],
});
export const wayBack = sprite({
  labels: { off: 1, soldier: 2, ship: 3 },
  stops: [1],
  layers: [
    clip(beckoning, { name: 'arrow', on: 'soldier ship' }),
    art({ soldier: badge(soldierFace), ship: badge(shipFace) }, { on: 'soldier ship' }),
  ],
});
