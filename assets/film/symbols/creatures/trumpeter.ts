// The trumpeter: a plant whose flower shoots, 30 x 50.
import { art, clip, loop, progress, sprite, symbol, wave } from '../../format';
import { DEEP, eyes, GLOWS, PALE } from '../../kit/alien';
import { fuse, leaf, limb, oval, path, poly, put, solid } from '../../kit/draw';
import { VENOM } from '../../kit/palette';
import { place } from '../../matrix';
import { alienGun, sprigLeaf, states, struck, wreck } from './common';

const glow = GLOWS.bolt;
/** Half of the height of the flower's mouth. */
const MOUTH = 9.4;
/**
 * The end of the tube and the three ovals of the mouth all depend on MOUTH. The tube ends 2.1
 * times as wide, a little more than the full height of the mouth, which leaves a rim around the
 * dark opening.
 */
const flower = fuse([
  solid(leaf(9, -3, 21, 9, -128), PALE),
  solid(leaf(7, -1, 20, 9, -162), VENOM, 0.2, 0.7),
  solid(leaf(9, 3, 18, 8, 140), DEEP),
  solid(limb('-9 1, -1 0, 8 0, 17 0', [8, 15, 15, MOUTH * 2.1], 6), VENOM, 0.3, 0.74),
  { d: oval(17.4, 0, 4.6, MOUTH), fill: DEEP[0] },
  path(oval(18, 0, 3.2, MOUTH * 0.74), glow[1]),
  path(oval(18.6, 0, 1.7, MOUTH * 0.4), glow[2]),
  eyes('6 -3 3.9, -2.2 -2.6 2.3', glow),
]);
const stem = fuse([
  solid(leaf(0, 18.6, 25, 9, -168, 3), DEEP, 0.3, 0.8),
  solid(leaf(0, 18.6, 25, 9, -12, -3), DEEP, 0.3, 0.8),
  solid(limb('1 17, -8 9, -7 -1, 1 -10', [10, 8, 6.6, 6.6]), VENOM, 0.1, 0.95),
  path(oval(-6.4, 0.6, 1.7), glow[1]),
  path(oval(-6.6, 7.4, 2), glow[1]),
  solid(poly('-9 20 2, -6 14 3, 6 14 3, 9 20 2'), DEEP, 0.3, 0.9),
]);

/**
 * The flower is the gun itself. The muzzle at x = 21 lies just inside the front edge of the mouth,
 * at 22.
 */
const gun = alienGun('bolt', { size: 1, muzzle: [21, 0], draw: (_, size) => put(flower, 0, 0, 0, size) });
const withering = art(stem, {
  at: (frame) => {
    // The stem sinks to 0.14 of its height. Its foot stays on the ground, since 20 * 0.14 + 17.2 =
    // 20, and it spreads to about 1.17 of its width.
    const height = 1 - progress(frame, 1, 12) * 0.86;
    return place(0, 20 * (1 - height), 0, 1 + (1 - height) * 0.2, height);
  },
  alpha: (frame) => 1 - progress(frame, 10, 18),
});
const pieces = [
  [flower, 0, -13, 1.4, -6, 17, 9],
  [sprigLeaf, -8, 10, -3, -4, 30, 17],
] as const;
symbol('plantaliendie_2067', { frames: 5, layers: [clip(wreck('bolt', pieces, { extra: [withering] }))] });
// The normal state shows only the stem, because the flower comes from the clip 'badgun'. The stem
// sways in width alone, so its upper end stays at the height of the flower.
states(
  'plantalien1_2063',
  {
    normal: sprite({ frames: 48, layers: [art(stem, { at: loop((t) => place(0, 0, 0, 1 + wave(t) * 0.03, 1)) })] }),
    shock: struck([stem, put(flower, 0, -13)]),
    dead: 'plantaliendie_2067',
  },
  clip(gun, { name: 'badgun', on: 'normal shock', at: place(0, -13) }),
);
