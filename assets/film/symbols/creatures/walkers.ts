// The walking aliens. Their drawing is in kit/alien.ts, because other screens also show it.
import { art, clip, loop, sprite, wave } from '../../format';
import { GLOWS, podGun, walkerParts } from '../../kit/alien';
import { place } from '../../matrix';
import { alienGun, states, struck, wreck } from './common';

for (const [name, weapon] of [
  ['standardalien1_2042', 'bolt'],
  ['standardalien2_2049', 'bomb'],
  ['standardalien3_2056', 'arc'],
] as const) {
  const { legs, trunk, head, whole } = walkerParts(GLOWS[weapon]);
  // Decides two things that belong together: whether the state zapping exists, and whether the gun
  // is shown in it. Spreading false into the states below adds nothing.
  const hasLightning = weapon === 'arc';
  // The legs stand still, while the trunk and the head move with different phases, so that the
  // body does not sway as one stiff piece.
  const standing = sprite({
    frames: 40,
    layers: [
      art(legs),
      art(trunk, { at: loop((t) => place(0, wave(t) * 0.9, wave(t, 1, 1) * 1.5)) }),
      art(head, {
        at: loop((t) => place(-0.5 + wave(t, 1, 0.6) * 0.6, -17 + wave(t, 1, -0.5) * 1.4, wave(t, 1, -0.9) * 3.4)),
      }),
    ],
  });
  // The legs and the trunk fly off as one piece. The gun and the head start from the places they
  // have while standing.
  states(
    name,
    {
      normal: standing,
      shock: struck(whole),
      dead: wreck(weapon, [
        [[legs, trunk], 0, 0, -1.5, -3.4, -10, 10],
        [podGun(GLOWS[weapon], 0.95), 1, -6, 3.2, -5, 24, 15],
        [head, 0, -17, -0.8, -7, -19, 10],
      ]),
      ...(hasLightning && { zapping: standing }),
    },
    clip(alienGun(weapon), { name: 'badgun', on: `normal shock${hasLightning ? ' zapping' : ''}`, at: place(1, -6) }),
  );
}
