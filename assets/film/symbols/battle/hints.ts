// The hints for beginners. The battle's hints.ts decides when they appear.
import { art, clip, ease, fall, group, type Layers, loop, sprite } from '../../format';
import { captive } from '../../kit/captive';
import { INK, oval, type Picture, path, put, stroke } from '../../kit/draw';
import * as hud from '../../kit/hud';
import { ENAMEL, LANTERN, LIGHT, MOSS } from '../../kit/palette';
import { soldier } from '../../kit/soldier';
import { likeness } from '../../kit/stick';
import { button as face } from '../../kit/ui';
import { place, radians } from '../../matrix';
import { block } from '../blocks-kit';
import { blank, body, keys } from './common';
import { badge, shipFace, soldierFace } from './pointers';

/** Height of a hint in pixels. Hints lie on the earth between the player's thumbs, where nobody fights. */
const HINT_HEIGHT = 62;
/** A hint that fades in while it moves into place. Its lines of text start at `x`. */
const hint = (w: number, x: number, says: readonly string[], picture: Layers) =>
  sprite({
    frames: 16,
    stops: [16],
    layers: [
      group(
        [
          art(hud.slab(w, HINT_HEIGHT, { a: 0.78 })),
          picture,
          says.map((line, i) =>
            body(line, x, HINT_HEIGHT / 2 + (i - says.length / 2) * 22 - 2, w - x, { size: 18, colour: LIGHT }),
          ),
        ],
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
export const WASD = sprite({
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
export const hints = sprite({
  cells: true,
  stops: [1],
  labels: Object.fromEntries(Object.keys(HINTS).map((label, i) => [label, i + 1])),
  layers: Object.entries(HINTS).map(([label, picture]) => clip(picture, { on: label })),
});
