// The flying aliens: drops with petals as wings, about 40 across. Their centre is at 0, 0.
import { art, clip, loop, sprite, symbol, wave } from '../../format';
import { eyes, GLOWS, type Weapon } from '../../kit/alien';
import { each, fuse, INK, leaf, limb, path, put, soft, solid, stroke } from '../../kit/draw';
import { VENOM } from '../../kit/palette';
import { place } from '../../matrix';
import { alienGun, states, struck, wreck } from './common';

/** The parts of a flying alien. The wings start at 0, 0 and point to the right. */
function flyerParts(weapon: Weapon) {
  const glow = GLOWS[weapon];
  // All wings use this one outline, which starts at 0, 0 so that a wing turns around its root.
  const wing = leaf(0, 0, 27, 11, 0, 0, 0.62);
  const outline = stroke(wing, INK, 1.5);
  return {
    farWing: [path(wing, glow[0], { a: 0.75 }), outline],
    nearWing: [path(wing, glow[2], { a: 0.88 }), outline],
    body: fuse([
      solid(limb('-8 0, -17 3, -21 10, -17 16, -11 16.6', [13, 8, 5, 3, 0.6]), VENOM, 0.3, 0.7), // tail
      solid(soft('-14 -8, -2 -14, 12 -11, 18 -1, 12 8, -1 10, -13 6'), VENOM, 0.3, 0.66),
      ...each('-12.4 7, -8.4 6.8, -4.4 6.6', (x, y) => path(limb(`${x} ${y}, ${x - 1} 2.4`, [2.4, 1]), glow[1])),
      eyes('9 -2.4 5, -0.4 -6 2.4', glow),
    ]),
  };
}

function flyer(weapon: Weapon, name: string, gun: string, death: string): string {
  const { farWing, nearWing, body } = flyerParts(weapon);
  // The body and the wings add the same height, otherwise the wings would come loose as the alien
  // bobs.
  const height = (t: number) => wave(t) * 1.6;
  // Five beats in 30 frames make six frames for each. The shift of a quarter turn starts the loop
  // at the end of a stroke.
  const beat = (t: number) => wave(t, 5, Math.PI / 2);
  const flying = sprite({
    frames: 30,
    layers: [
      art(farWing, { at: loop((t) => place(0, -8 + height(t), -60 + beat(t) * 26, 0.93)) }),
      art(farWing, { at: loop((t) => place(-7, -8 + height(t), -124 - beat(t) * 26)) }),
      art(body, { at: loop((t) => place(0, height(t), wave(t, 1, 1) * 2)) }),
      art(nearWing, { at: loop((t) => place(-3, -8 + height(t), -92 + beat(t) * 36)) }),
    ],
  });
  const still = [put(farWing, 0, -8, -62, 0.93), put(farWing, -7, -8, -122), body, put(nearWing, -3, -8, -92)];
  // The gun is drawn at 0.72 / 1.64 = 0.44, and the clip below enlarges it by 1.64 again. The
  // shots then start 20 * 0.72 = 14.4 from the gun's origin. Both factors must stay equal.
  alienGun(weapon, { name: gun, size: 0.72, enlarged: 1.64 });
  // The floor at 300 is out of reach: the body falls to about y 170 in the 24 frames of the wreck,
  // so nothing bounces in mid-air.
  const pieces = [
    [nearWing, -3, -8, -3, -4, 31, 300],
    [farWing, 0, -8, 2.4, -4.4, -27, 300],
    [body, 0, 0, 0.6, -3.4, 15, 300],
  ] as const;
  symbol(death, { frames: 5, layers: [clip(wreck(weapon, pieces, { y: 0 }))] });
  const hasLightning = weapon === 'arc';
  // Only the `arc` alien gets the label `zapping`, and the gun's `on` must list it too, or the gun
  // would vanish in that state. The gun isn't shown in `dead`.
  states(
    name,
    { normal: flying, shock: struck(still, 0.8, 6), dead: death, ...(hasLightning && { zapping: flying }) },
    clip(gun, { name: 'badgun', on: `normal shock${hasLightning ? ' zapping' : ''}`, at: place(1, 11, 0, 1.64) }),
  );
  // Returned without the gun, so that the eggs can let the same sprite hatch.
  return flying;
}
/** The sprites of the flying aliens without their guns. */
export const FLYING = {
  bolt: flyer('bolt', 'flyingAlien1_1827', 'greenfly5copy_1828', 'greenfly5_death_1865'),
  bomb: flyer('bomb', 'flyingAlien2_1878', 'greenfly5copyfire_1879', 'greenfly5copy2_1892'),
  arc: flyer('arc', 'flyingAlien3_1893', 'greenfly5copyzap_1894', 'greenfly5copy3_1907'),
};
// This gun isn't enlarged by its clip, so it is drawn at 0.72 directly and ends up as big as the
// others.
symbol('whiterifleman_turn_1875', {
  layers: [art(flyerParts('bolt').body), clip(alienGun('bolt', { size: 0.72 }), { name: 'badgun', at: place(1, 11) })],
});
