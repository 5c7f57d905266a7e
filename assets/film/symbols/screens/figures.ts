// Moving figures and backgrounds of the large scenes: a few pictures in changing places.
import { art, clip, loop, sprite, symbol, wave } from '../../format';
import { captiveParts } from '../../kit/captive';
import { dice, glow, leaf, oval, type Picture, path } from '../../kit/draw';
import { drawGun, GUNS } from '../../kit/guns';
import { head } from '../../kit/helmet';
import { DARK_GLASS, LANTERN, SIGNAL } from '../../kit/palette';
import { depths, EVERYWHERE, watchers } from '../../kit/scene';
import { menuBack, menuFront } from '../../kit/screens';
import { arm, farArm, SOLDIERS, type SoldierKind, body as trunk } from '../../kit/soldier';
import { dropship } from '../../kit/thing';
import { clamp, place } from '../../matrix';
import { scatterTank } from '../vehicles/tanks';

symbol('headarmy1riflefire2AAtitleAAAcopy_2990', { layers: [art(head(SOLDIERS.rifle))] });
symbol('headarmy1commandofire_2981', { layers: [art(head(SOLDIERS.bazooka))] });
symbol('headarmy1commandomecMAINMENUhcopy_2968', { layers: [art(head(SOLDIERS.jetpack))] });
/** Plants in front of a scene, down to the lower end of the page. */
export const front = [...menuFront(), depths()].map((picture) => art(picture));
/** A soldier who breathes, looks around, and lowers and raises the gun. His soles are at y 32. */
export const trooper = (kind: SoldierKind, headName: string, { phase = 0, aim = 0 } = {}) => {
  const who = SOLDIERS[kind];
  const breath = (t: number) => 0.6 + wave(t + phase) * 0.6;
  const look = (t: number) => 7 * Math.sin(Math.PI * clamp((((t + phase) % 1) - 0.5) * 3)) ** 2;
  const sway = (t: number) => wave(t + phase + 0.2) * 1.6;
  return sprite({
    frames: 72,
    layers: [
      art(farArm(), { at: loop((t) => place(3, 12 - breath(t))) }),
      art(trunk(who, { spread: 1.8 })),
      clip(headName, {
        at: loop((t) => place(-0.85 + look(t) * 0.1, 9 - breath(t) * 1.2, look(t) * (aim < 0 ? 1 : -1))),
      }),
      art(drawGun(GUNS[who.gun], who.accent), { at: loop((t) => place(-3.5, 10 - breath(t), aim + sway(t))) }),
      art(arm(who.accent), { at: loop((t) => place(-6.3, 12.5 - breath(t), aim * 0.7 + sway(t))) }),
    ],
  });
};
/** A freed captive who hops: squashed before the jump, stretched in the air. The ground is at y 20. */
export const hopper = (who: number, { frames = 40, wait = 0 } = {}) => {
  const { size, halo, body, head } = captiveParts(who, 'free');
  /** Goes from 0 to 1 during the jump, and from 1 to 2 on the ground. */
  const step = (t: number) => ((t + wait) % 1) * 2;
  const leap = (t: number) => (step(t) < 1 ? Math.sin(Math.PI * step(t)) : 0);
  const height = (t: number) => {
    const now = step(t);
    if (now < 1) return size * (1 + 0.05 * Math.sin(Math.PI * now));
    return size * (1 - 0.1 * Math.sin(Math.PI * Math.min(1, (now - 1) * 2.4)) * (now < 1.42 ? 1 : 0));
  };
  const standing = (t: number, jump: number, turn = 0) =>
    place(0, 20 - 20 * height(t) - leap(t) * jump, turn, 2 * size - height(t), height(t));
  return sprite({
    frames,
    layers: [
      art(halo, { at: loop((t) => place(0, 20 * (1 - size) - leap(t) * 13, 0, size)) }),
      art(body, { at: loop((t) => standing(t, 13)) }),
      art(head, { at: loop((t) => standing(t, 14.5, wave(t * 2 + wait) * 3)) }),
    ],
  });
};
const breathing = (picture: Picture, frames: number) =>
  sprite({
    frames,
    layers: [
      art(picture, {
        at: loop((t) => {
          const s = 1 + wave(t) * 0.008;
          return place(0, 20 * (1 - s), 0, 2 - s, s);
        }),
      }),
    ],
  });
/** `n` sparks that drift upwards in a loop. */
export const drift = (
  n: number,
  seed: number,
  [left, right, top, bottom]: readonly [number, number, number, number],
) => {
  const rnd = dice(seed);
  const spark = [
    path(oval(0, 0, 7), glow(0, 0, 7, [0, LANTERN[2], 0.9], [0.3, LANTERN[2], 0.4], [1, LANTERN[2], 0])),
    path(oval(0, 0, 1.5), '#ffffff'),
  ];
  return sprite({
    frames: 120,
    layers: Array.from({ length: n }, () => {
      const [x, y, start] = [rnd.in(left, right), rnd.in(top, bottom), rnd()];
      const [height, width, size] = [rnd.in(40, 90), rnd.in(6, 16), rnd.in(0.6, 1.3)];
      const age = (t: number) => (t + start) % 1;
      return art(spark, {
        at: loop((t) => place(x + Math.sin(age(t) * 6.28) * width, y - age(t) * height, 0, size)),
        alpha: loop((t) => Math.sin(age(t) * Math.PI)),
      });
    }),
  });
};
/** The eyes of hidden aliens, which blink. `y` is the line towards which they close. */
export const blinking = (list: string, y: number) =>
  sprite({
    frames: 110,
    layers: [
      art(watchers(list), { at: (frame) => (frame > 60 && frame < 64 ? place(0, y * 0.9, 0, 1, 0.1) : place()) }),
    ],
  });
export const squad = () => [
  clip(breathing(scatterTank, 48), { at: place(78, 345, 0, 1.75) }),
  clip(trooper('bazooka', 'headarmy1commandofire_2981', { phase: 0.3, aim: 6 }), { at: place(184, 324, 0, 1.75) }),
  clip(hopper(0), { at: place(254, 352, 0, 1.4) }),
  clip(trooper('rifle', 'headarmy1riflefire2AAtitleAAAcopy_2990', { aim: -12 }), { at: place(312, 324, 0, 1.75) }),
];

export const ship = sprite({
  frames: 96,
  layers: [
    art(dropship({ legs: false, jets: false }), { at: loop((t) => place(0, wave(t) * 4, wave(t + 0.25) * 0.8)) }),
  ],
});
export const jets = sprite({
  frames: 6,
  layers: [-30, 112].map((x, i) =>
    art(
      [path(leaf(0, 0, 34, 12, 90, 0, 0.3), SIGNAL[1], { a: 0.9 }), path(leaf(0, 0, 22, 7, 90, 0, 0.3), LANTERN[2])],
      {
        at: loop((t) => place(x, -36, 0, 1, 1 + wave(t + i * 0.4) * 0.22)),
      },
    ),
  ),
});
/** A quiet background for pages: the menu's valley, darker. */
export const valley = [
  art(menuBack()),
  front,
  art(path(EVERYWHERE, DARK_GLASS, { a: 0.42 })),
  clip(drift(12, 17, [-40, 680, 220, 470])),
];
/** Freed captives who dance on the upper edge of a panel. */
export const dancers = (y: number, ...list: readonly (readonly [x: number, who: number])[]) =>
  list.map(([x, who], i) => clip(hopper(who, { frames: 40 + who * 3, wait: i * 0.37 }), { at: place(x, y - 19) }));
