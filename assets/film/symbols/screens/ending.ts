// The end of the story: the tower in the morning, the ship, the army, and everybody who was freed.
import { art, clip, symbol } from '../../format';
import { each, fade, path, rect } from '../../kit/draw';
import { shelf } from '../../kit/scene';
import { menuBack } from '../../kit/screens';
import { place } from '../../matrix';
import { drift, front, hopper, jets, ship, trooper } from './figures';

// The warm light is strongest at 0.6 of the way down to y 400, so at y 240, and is faint at both
// ends. It lies over the sky but under the shelf, which therefore keeps its colours.
symbol('endscreeng752_3488', {
  layers: [
    art(menuBack()),
    art(
      path(
        rect(-330, 0, 1300, 480),
        fade(0, 0, 0, 400, [0, '#ffe9a0', 0.05], [0.6, '#ffd98a', 0.34], [1, '#ffd98a', 0.1]),
      ),
    ),
    art(shelf(-330, 970, 392, 6)),
  ],
});
symbol('endscreeng385_3479', { layers: [clip(jets), clip(ship)] });
// Soles are at y 32 in a trooper, so -48 + 32 * 1.5 = 0 puts them on this symbol's origin line.
// The different phases keep the three from breathing together.
symbol('endscreeng374_3224', {
  layers: [
    clip(trooper('bazooka', 'headarmy1commandofire_2981', { phase: 0.3, aim: -30 }), { at: place(-82, -48, 0, 1.5) }),
    clip(trooper('rifle', 'headarmy1riflefire2AAtitleAAAcopy_2990', { aim: -38 }), { at: place(0, -48, 0, 1.5) }),
    clip(trooper('jetpack', 'headarmy1commandomecMAINMENUhcopy_2968', { phase: 0.6, aim: -34 }), {
      at: place(78, -48, 0, 1.5),
    }),
  ],
});
// Each entry gives who, x, scale and wait. The ground of a hopper is at y 20, so -20 * k keeps all
// feet on y 0 at every size.
symbol('endscreeng211_3470', {
  layers: each(
    '0 -120 1.3 0, 1 -72 1.15 0.4, 2 -24 1.35 0.7, 3 22 1.2 0.2, 1 66 1.3 0.85, 0 114 1.15 0.55',
    (who, x, k, wait) => clip(hopper(who, { wait, frames: 36 + who * 4 }), { at: place(x, -20 * k, 0, k) }),
  ),
});
export const ending = [
  clip('endscreeng752_3488'),
  clip(drift(14, 31, [0, 640, 200, 420])),
  clip('endscreeng385_3479', { at: place(66, 238, -3, 0.74) }),
  clip('endscreeng374_3224', { at: place(134, 394) }),
  clip('endscreeng211_3470', { at: place(420, 394) }),
  front,
];
