// The splash screen and the intro. The timeline still has both, but the game skips them.
import { art, clip, ease, fall, glide, sprite, symbol } from '../../format';
import { curl, curve, fade, fuse, leaf, limb, line, path, poly, rect, solid, stroke } from '../../kit/draw';
import { AIR, MOSS, SPRIG } from '../../kit/palette';
import { EVERYWHERE } from '../../kit/scene';
import { place, radians } from '../../matrix';

/**
 * One picture for every fade to or from black, here and in the menu. The layers that use it change
 * only its alpha.
 */
export const darkness = path(EVERYWHERE, AIR.dark);
// The timeline still has both, but the game skips them. So they share one small scene: a curl opens, and a sprig grows
// out of it.
const furl = (t: number) => [
  stroke(curve(curl(0, 0, 46, 90, 1.5 * t + 0.15, 0.24)), MOSS[0], 15),
  stroke(curve(curl(0, 0, 46, 90, 1.5 * t + 0.15, 0.24)), MOSS[1], 10),
  stroke(curve(curl(0, -2, 46, 90, 1.5 * t + 0.15, 0.24)), MOSS[2], 2.4),
];
/**
 * A vein from the origin, `n` long, at angle `a` in degrees. Since y grows downwards, -40 points
 * up to the right, along the leaf at -38.
 */
const rib = (a: number, n: number) =>
  stroke(line([0, 0], [Math.cos(radians(a)) * n, Math.sin(radians(a)) * n]), SPRIG[0], 1.6, 0.7);
/**
 * The leaves spring from the origin and the stem reaches down to y 22. The middle leaf comes last,
 * so that it covers the inner ends of the ribs.
 */
export const sprout = fuse(
  [
    solid(limb('0 22, -3 10, 0 -2', [7, 5, 4]), MOSS),
    solid(leaf(0, 0, 50, 26, -38, -5, 0.46), SPRIG, 0.42, 0.78),
    solid(leaf(0, 0, 42, 22, -146, 5, 0.46), SPRIG, 0.42, 0.78),
    rib(-40, 34),
    rib(-143, 28),
    solid(leaf(0, 0, 22, 11, -94, 0, 0.5), SPRIG, 0.42, 0.78),
  ],
  2.4,
);
/**
 * The curl opens in steps of a sixth, so neighbouring frames can share a picture. From frame 8 the
 * sprig grows at (0, 46), the lowest point of the curl's circle. The stop at frame 24 keeps the
 * finished picture standing in longer scenes; without it the curl would open again and again.
 */
const opening = sprite({
  frames: 24,
  stops: [24],
  layers: [
    art((_f, i, n) => furl(Math.round(ease.out(i / (n - 1)) * 6) / 6)),
    art(sprout, { on: '8-', at: glide([0, 46, 0, 0.1], [0, 46], ease.back) }),
  ],
});
const dusk = path(rect(-330, 0, 1300, 480), fade(0, 0, 0, 480, [0, AIR.dark], [1, AIR.near]));
// Growth ends at t = 1 / 1.6 = 0.625, and the minimum holds the full size after that. The slanted
// gleam crosses on frames 12 to 24; its alpha is 0 at both ends, so it doesn't pop in or out.
symbol('loaderlogoflash_5', {
  frames: 25,
  layers: [
    art(sprout, { at: fall((t) => place(0, 0, 0, ease.back(Math.min(1, t * 1.6)))) }),
    art(path(poly('-8 -60, 8 -60, -8 20, -24 20'), '#ffffff', { a: 0.7 }), {
      on: '12-24',
      at: glide([-40, 0], [60, 0], ease.both),
      alpha: fall((t) => Math.sin(t * Math.PI)),
    }),
  ],
});
symbol('vardel_fader_32', { frames: 10, layers: [art(darkness, { at: place(), alpha: fall((t) => 1 - t) })] });
symbol('assets_38', { layers: [art(sprout)] });
// The opening is finished after 24 frames and then stands still until the dark closes over it from
// frame 205.
symbol('vd_intro_mc_2907', {
  frames: 225,
  layers: [
    art(dusk),
    clip(opening, { at: place(320, 230, 0, 1.4) }),
    art(darkness, { on: '205-225', alpha: fall((t) => t) }),
  ],
});
symbol('TAMSELcopy_2915', { frames: 61, layers: [clip(opening, { at: place(0, 0) })] });
symbol('splashNew_2913', {
  frames: 84,
  layers: [
    art(dusk),
    clip('TAMSELcopy_2915', { at: place(320, 220, 0, 1.4) }),
    art(darkness, { on: '70-84', alpha: fall((t) => t) }),
  ],
});
