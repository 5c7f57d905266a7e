// The front end: loader, splash, title, save slots, options, notices and the end screen.

import { art, clip, during, ease, fall, glide, type LayerSpec, loop, sprite, swing, symbol, text } from '../format';
import { captive, captiveParts } from '../kit/captive';
import {
  around,
  curl,
  curve,
  dice,
  each,
  fade,
  fuse,
  glow,
  leaf,
  limb,
  line,
  oval,
  type Picture,
  path,
  poly,
  put,
  type Ramp,
  rect,
  solid,
  stroke,
} from '../kit/draw';
import { AIR, ENAMEL, LANTERN, MOSS, SIGNAL, SPRIG } from '../kit/palette';
import { depths, EVERYWHERE, shelf, watchers } from '../kit/scene';
import { beam, loadBack, menuBack, menuFront } from '../kit/screens';
import { arm, farArm, GUNS, head, SOLDIERS, type SoldierKind, soldier, body as trunk } from '../kit/soldier';
import { dropship, gem } from '../kit/thing';
import { title } from '../kit/title';
import { plate, button as plateOf, vine } from '../kit/ui';
import { word } from '../makers';
import { place, radians } from '../matrix';
import { AQUA, board, body, digits, GOLD, glass, heading, lines, sign, veil } from './screens-common';
import { scatterTank } from './vehicles/tanks';

// ---------- moving figures for the large scenes: a few pictures in changing places ----------
symbol('headarmy1riflefire2AAtitleAAAcopy_2990', { layers: [art(head(SOLDIERS.rifle))] });
// The heads are symbols of their own because `trooper` takes the name of a head and turns it apart
// from the trunk. The soldier kind in the call decides the face: this "commando" is the bazooka
// soldier, the next one has the jetpack.
symbol('headarmy1commandofire_2981', { layers: [art(head(SOLDIERS.bazooka))] });
symbol('headarmy1commandomecMAINMENUhcopy_2968', { layers: [art(head(SOLDIERS.jetpack))] });
/** Plants in front of a scene, down to the lower end of the page. */
const front = [...menuFront(), depths()].map((picture) => art(picture));
/** A soldier who breathes, looks around, and lowers and raises the gun. His soles are at y 32. */
const trooper = (kind: SoldierKind, headName: string, { phase = 0, aim = 0 } = {}) => {
  const k = SOLDIERS[kind];
  // The breath. The fixed 0.6 equals the size of the swing, so the parts that use it sink and rise
  // from their highest place and don't drop below it.
  const b = (t: number) => 0.6 + swing(t, 0.6, phase);
  // A glance to the side, once in a loop. In the first half the clamp gives 0 and the head is
  // still; then the angle rises to 7 degrees and is back at 0 after five sixths of the loop. For
  // (t + phase) % 1 = 2/3 the inner value is 0.5, the sine is 1 and the angle is 7. Squaring the
  // sine makes the turn start and end softly.
  const look = (t: number) => 7 * Math.sin(Math.PI * Math.min(1, Math.max(0, (((t + phase) % 1) - 0.5) * 3))) ** 2;
  // The layers go from the far arm to the near one, so the gun lies over the trunk and the near
  // arm over the gun. The trunk has no movement, which keeps the soles on the ground while the
  // rest breathes. Gun and arm share the phase + 0.2 so that they move together, and the arm
  // follows with 0.7 of the aim: with -12 the gun is turned by -12 and the arm by -8.4.
  return sprite({
    frames: 72,
    layers: [
      art(farArm(), { at: loop((t) => place(3, 12 - b(t))) }),
      art(trunk(k, { spread: 1.8 })),
      clip(headName, { at: loop((t) => place(-0.85 + look(t) * 0.1, 9 - b(t) * 1.2, look(t) * (aim < 0 ? 1 : -1))) }),
      art(GUNS[k.gun].draw(k.accent), { at: loop((t) => place(-3.5, 10 - b(t), aim + swing(t, 1.6, phase + 0.2))) }),
      art(arm(k.accent), { at: loop((t) => place(-6.3, 12.5 - b(t), aim * 0.7 + swing(t, 1.6, phase + 0.2))) }),
    ],
  });
};
/** A freed captive who hops: squashed before the jump, stretched in the air. The ground is at y 20. */
const hopper = (who: number, { frames = 40, wait = 0 } = {}) => {
  const p = captiveParts(who, 'free');
  const k = p.size;
  // The height of the jump, from 0 to 1. u runs from 0 to 2 in one loop: the first half is the
  // jump, the second is spent on the ground. With `wait` 0, t = 0.25 gives u = 0.5 and the top of
  // the leap. `wait` shifts the loop so that neighbours don't hop in step.
  const leap = (t: number) => {
    const u = ((t + wait) % 1) * 2;
    return u < 1 ? Math.sin(Math.PI * u) : 0;
  };
  // The height factor of the body. In the air it grows to 1.05 at the top. After the landing it
  // dips to 0.9 at about u = 1.2 and is back at 1 at u = 1.42, where the sine has just reached its
  // end; then the figure stands still until u = 2. It must use the same u as `leap`, or the dip
  // would no longer fall on the landing.
  const squash = (t: number) => {
    const u = ((t + wait) % 1) * 2;
    return u < 1
      ? 1 + 0.05 * Math.sin(Math.PI * u)
      : 1 - 0.1 * Math.sin(Math.PI * Math.min(1, (u - 1) * 2.4)) * (u < 1.42 ? 1 : 0);
  };
  // The shift 20 - 20 * k * squash cancels the scaling at the soles: a point at y 20 lands on 20
  // again, whatever the squash. Width gets 2 - squash, so a body at 0.9 of its height is 1.1 times
  // as wide. The head rises 14.5 where the body rises 13, so it lifts a little at the top of the
  // jump. The halo follows the leap but isn't squashed.
  return sprite({
    frames,
    layers: [
      art(p.halo, { at: loop((t) => place(0, 20 * (1 - k) - leap(t) * 13, 0, k)) }),
      art(p.body, {
        at: loop((t) => place(0, 20 - 20 * k * squash(t) - leap(t) * 13, 0, k * (2 - squash(t)), k * squash(t))),
      }),
      art(p.head, {
        at: loop((t) =>
          place(
            0,
            20 - 20 * k * squash(t) - leap(t) * 14.5,
            swing(t * 2 + wait, 3),
            k * (2 - squash(t)),
            k * squash(t),
          ),
        ),
      }),
    ],
  });
};
/**
 * Makes a still picture breathe by stretching it up and down by 0.8 percent. As in `hopper`, y 20
 * is the fixed ground: with s = 1.008 the shift is -0.16, and 20 * 1.008 - 0.16 is 20 again.
 */
const breathing = (picture: Picture, frames: number) =>
  sprite({
    frames,
    layers: [
      art(picture, {
        at: loop((t) => {
          const s = 1 + swing(t, 0.008);
          return place(0, 20 * (1 - s), 0, 2 - s, s);
        }),
      }),
    ],
  });
/** Pollen and sparks that drift upwards in a loop. */
const drift = (n: number, seed: number, [x0, x1, y0, y1]: [number, number, number, number]) => {
  // The dice start from a seed, so the same call should give the same cloud each time. The values
  // are drawn once for each spark, outside the functions that run per frame; drawn inside, the
  // sparks would jump about. The order of the draws counts too, because swapping two of them
  // changes the whole pattern.
  const r = dice(seed);
  const dot = [
    path(oval(0, 0, 7), glow(0, 0, 7, [0, LANTERN[2], 0.9], [0.3, LANTERN[2], 0.4], [1, LANTERN[2], 0])),
    path(oval(0, 0, 1.5), '#ffffff'),
  ];
  return sprite({
    frames: 120,
    layers: Array.from({ length: n }, () => {
      const x = r.in(x0, x1);
      const y = r.in(y0, y1);
      const p = r();
      const h = r.in(40, 90);
      const w = r.in(6, 16);
      const k = r.in(0.6, 1.3);
      return art(dot, {
        at: loop((t) => {
          // p gives each spark its own start in the loop. The spark climbs h while it sways
          // through one full wave, 6.28 being nearly two pi. Its alpha is 0 at both ends of the
          // way, which hides the jump back down; halfway it is 1.
          const u = (t + p) % 1;
          return place(x + Math.sin(u * 6.28) * w, y - u * h, 0, k);
        }),
        alpha: loop((t) => Math.sin(((t + p) % 1) * Math.PI)),
      });
    }),
  });
};
/**
 * The eyes shut for frames 61 to 63 of 110. They are flattened to a tenth of their height, and the
 * shift of 0.9 * y brings the first pair back to its place: 458 * 0.1 + 412.2 = 458. The others
 * use the same shift, so the pairs in a list should have nearly the same y; one at 446 closes at
 * 456.8.
 */
const blinking = (list: Parameters<typeof watchers>[0]) =>
  sprite({
    frames: 110,
    layers: [
      art(watchers(list), { at: (f) => (f > 60 && f < 64 ? place(0, around(list, 0)[1] * 0.9, 0, 1, 0.1) : place()) }),
    ],
  });
/**
 * The four figures stand on one line at y 380, though their own ground differs. The soldiers have
 * their soles at 32, so 324 + 32 * 1.75 = 380; the tank gives 345 + 20 * 1.75 and the captive 352
 * + 20 * 1.4, which is the same. After a change of scale, y must be worked out again.
 */
const squad = () => [
  clip(breathing(scatterTank, 48), { at: place(78, 345, 0, 1.75) }),
  clip(trooper('bazooka', 'headarmy1commandofire_2981', { phase: 0.3, aim: 6 }), { at: place(184, 324, 0, 1.75) }),
  clip(hopper(0), { at: place(254, 352, 0, 1.4) }),
  clip(trooper('rifle', 'headarmy1riflefire2AAtitleAAAcopy_2990', { aim: -12 }), { at: place(312, 324, 0, 1.75) }),
];

/**
 * Built once and used both by the loading screen, at 0.8 of its size, and by the title symbol.
 */
const NAME = title('SKARNHOLD', 84);

// ---------- loader ----------
const inner = path(
  rect(0, 0, 286, 16),
  fade(
    0,
    0,
    0,
    16,
    [0, SIGNAL[2]],
    [0.4, SIGNAL[2]],
    [0.44, SIGNAL[1]],
    [0.8, SIGNAL[1]],
    [0.84, SIGNAL[0]],
    [1, SIGNAL[0]],
  ),
);
/**
 * The bar is stacked in three layers: this back, then the filling, then the rims. The filling is
 * 286 wide and starts at x 7, which leaves 7 on either side of the 300.
 */
const barBack = fuse([{ d: plate(0, 0, 300, 28, 9), fill: '#0b2a3a' }], 2.4);
/**
 * The first rim is as dark as the back and 6 thick, so it covers the strip from 1 to 7 and ends
 * right where the filling begins. It gives the square filling the cut corners of the plate, and so
 * it has to be drawn after it.
 */
const barRim = [stroke(plate(4, 3, 292, 22, 7), '#0b2a3a', 6), stroke(plate(0, 0, 300, 28, 9), '#6fb3ae', 1.6, 0.8)];
/** The loading bar: frame n shows n percent; on the last frame a button replaces the bar. */
symbol('STARLOADdfgdfgdfgggdfgfddgf_2', {
  frames: 100,
  layers: [
    art(barBack, { on: '1-99' }),
    art(inner, { on: '1-99', at: (f) => place(7, 6, 0, f / 100, 1) }),
    art(barRim, { on: '1-99' }),
    text('1%', {
      name: 'percentage',
      font: 'digits',
      size: 18,
      colour: '#fff6bd',
      w: 60,
      at: place(306, 1),
      // The number is made invisible on frame 100 instead of being taken off the timeline. The
      // field `percentage` therefore still exists there for code that writes to it.
      alpha: (f) => (f < 100 ? 1 : 0),
    }),
    text('Free the lantern people. Leave no one in the vines.', {
      size: 18,
      align: 'center',
      w: 400,
      colour: '#e6f6d6',
      on: '1-99',
      at: place(-50, 32),
    }),
    clip('playButton_loader', { name: 'loader', on: '100', at: place(55, -16) }),
  ],
});
// Has two frames and draws nothing.
symbol('levelsClip_36', { frames: 2 });
/**
 * The ship is drawn without its flames, because `jets` supplies them as a clip with a much faster
 * loop. The tilt runs a quarter of a loop apart from the rise and fall, so the two don't reach
 * their ends together.
 */
const ship = sprite({
  frames: 96,
  layers: [
    art(dropship({ legs: false, jets: false }), { at: loop((t) => place(0, swing(t, 4), swing(t, 0.8, 0.25))) }),
  ],
});
/**
 * Two flames that point down, at x -30 and 112. Just the y scale flickers, so they change in
 * length while their upper ends stay at y -36. The second is 0.4 of a loop off, so they don't
 * pulse together.
 */
const jets = sprite({
  frames: 6,
  layers: [-30, 112].map((x, i) =>
    art(
      [path(leaf(0, 0, 34, 12, 90, 0, 0.3), SIGNAL[1], { a: 0.9 }), path(leaf(0, 0, 22, 7, 90, 0, 0.3), LANTERN[2])],
      {
        at: loop((t) => place(x, -36, 0, 1, 1 + swing(t, 0.22, i * 0.4))),
      },
    ),
  ),
});
/**
 * Lets a picture hover. The sideways swing runs a quarter of a loop ahead of the one up and down,
 * which turns the path into a flat oval, 3 to each side and 7 up and down. `turn` is the middle of
 * the tilt.
 */
const floating = (picture: Picture, frames: number, turn: number, phase: number) =>
  sprite({
    frames,
    layers: [
      art(picture, {
        at: loop((t) => place(swing(t, 3, phase + 0.25), swing(t, 7, phase), turn + swing(t, 5, phase))),
      }),
    ],
  });
/**
 * From back to front. The tint lies on the background alone, since it comes before the sparks, the
 * beam and the figures. `jets` and `ship` must have the same place and scale, with the jets first,
 * so that the hull covers the roots of the flames. The soldiers' loops have 84 and 96 frames, so
 * the pair repeats its pose just once in 672 frames.
 */
export const loadingScreen = [
  art(loadBack()),
  art(path(EVERYWHERE, '#1a2560', { a: 0.22 })),
  clip(drift(9, 5, [230, 410, 250, 420]), {}),
  art(beam()),
  clip(floating(soldier('jetpack', 'move', 0.25), 84, 10, 0.3), { at: place(360, 268, 0, 1.1) }),
  clip(floating(soldier('rifle', 'move', 0.75), 96, -8, 0), { at: place(284, 306, 0, 1.2) }),
  clip(jets, { at: place(276, 248, -3, 1.05) }),
  clip(ship, { at: place(276, 248, -3, 1.05) }),
  front,
  art(NAME, { at: place(320, 84, 0, 0.8) }),
];

// ---------- splash and intro ----------
// The timeline still has both, but the game skips them. So they share one small scene: a curl opens, and a sprig grows
// out of it.
const furl = (t: number) => [
  stroke(curve(curl(0, 0, 46, 90, 1.5 * t + 0.15, 0.24)), MOSS[0], 15),
  stroke(curve(curl(0, 0, 46, 90, 1.5 * t + 0.15, 0.24)), MOSS[1], 10),
  stroke(curve(curl(0, -2, 46, 90, 1.5 * t + 0.15, 0.24)), MOSS[2], 2.4),
];
/**
 * A vein of a leaf: a line of length n from the origin, where the leaves join, in the direction a.
 */
const rib = (a: number, n: number) =>
  stroke(line([0, 0], [Math.cos(radians(a)) * n, Math.sin(radians(a)) * n]), SPRIG[0], 1.6, 0.7);
/**
 * The origin is the joint of the leaves, and the stem reaches down to y 22. The veins follow the
 * angles of the two large leaves within a few degrees, and are shorter than the leaves. The small
 * middle leaf comes last and hides the point where the veins meet.
 */
const sprout = fuse(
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
 * The curl opens in steps of a sixth, so 24 frames need at most seven different drawings of it.
 * From frame 8 the sprout grows out of the point (0, 46), from a tenth of its size to full size.
 * The stop at frame 24 holds the final picture while the scenes that contain this clip run on.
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
/**
 * Covers the whole scene in one dark colour. The fades below change its alpha: falling alpha opens
 * a scene, rising alpha closes it.
 */
const curtain = path(EVERYWHERE, AIR.dark);
// The sprout has reached full size at t = 0.625, about frame 16, because its time runs 1.6 times
// as fast and is then held at 1. A slanted white strip crosses it from frame 12 to 24; its alpha
// follows half a sine wave, so it neither appears nor vanishes abruptly.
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
symbol('vardel_fader_32', { frames: 10, layers: [art(curtain, { at: place(), alpha: fall((t) => 1 - t) })] });
symbol('assets_38', { layers: [art(sprout)] });
// The opening is over after 24 frames and then stands still; the last 21 of the 225 frames fade to
// dark.
symbol('vd_intro_mc_2907', {
  frames: 225,
  layers: [
    art(dusk),
    clip(opening, { at: place(320, 230, 0, 1.4) }),
    art(curtain, { on: '205-225', alpha: fall((t) => t) }),
  ],
});
symbol('TAMSELcopy_2915', { frames: 61, layers: [clip(opening, { at: place(0, 0) })] });
symbol('splashNew_2913', {
  frames: 84,
  layers: [
    art(dusk),
    clip('TAMSELcopy_2915', { at: place(320, 220, 0, 1.4) }),
    art(curtain, { on: '70-84', alpha: fall((t) => t) }),
  ],
});

// ---------- the title screen with the main menu ----------
symbol('title_3021', {
  frames: 57,
  layers: [
    art(NAME, {
      at: fall((t) => {
        // The fall of the name fills the first 0.3125 of the timeline, from 190 above its place.
        // Then v takes over, from 0 to 1 in the same span, and drives the wobble.
        const u = Math.min(1, t * 3.2);
        const v = Math.min(1, Math.max(0, t * 3.2 - 1));
        // The wobble scales width and height in opposite directions, one and a half waves that die
        // away with 1 - v. At v = 1/6 the sine is 1, so the name is 1.05 times as wide and about
        // 0.92 times as high: the squash of the landing. At v = 1 both factors are 1 again and
        // stay there.
        return place(
          0,
          -190 * (1 - ease.in(u)),
          0,
          1 + 0.06 * Math.sin(v * Math.PI * 3) * (1 - v),
          1 - 0.1 * Math.sin(v * Math.PI * 3) * (1 - v),
        );
      }),
    }),
  ],
});
/** The creepers of every panel: they grow along its edge, then swing a little. */
symbol('vine4copyMENU_3023', {
  frames: 9,
  layers: [art(vine(52), { at: fall((t) => place(0, 14 * (1 - t), 0, 0.2 + 0.8 * ease.back(t))) })],
});
symbol('vine4copySFSDF_3032', {
  frames: 25,
  layers: [
    art(vine(84), {
      at: fall((t) => {
        // The growth is done after 1 / 2.4 of the time, about frame 11 of 25. The sway uses the
        // full t and fades with 1 - t, so the creeper ends upright, at exactly its final size.
        const u = Math.min(1, t * 2.4);
        return place(0, 14 * (1 - u), 4 * Math.sin(t * 12) * (1 - t), 0.2 + 0.8 * ease.out(u));
      }),
    }),
  ],
});
symbol('highscore_button_container_3019', { layers: [clip('SCORESbutton')] });
symbol('titlebuttonsanim_3018', {
  frames: 40,
  layers: [clip('highscore_button_container_3019', { name: 'scoresButtonContainer' })],
});
/**
 * Gives the timing of a button that slides in from 300 to the right, starting at frame `late` and
 * taking 14 frames. `late` 22 puts the play button at x 714 up to frame 22 and at its goal of 414
 * from frame 36. The light behind it starts on frame 38, after it has arrived, so raise that
 * number if this one grows.
 */
const rise = (x: number, y: number, late: number) => ({
  on: '2-',
  at: (f: number) => {
    const t = Math.min(1, Math.max(0, (f - late) / 14));
    return place(x + 300 * (1 - ease.back(t)), y);
  },
});
/** A warm light that pulses behind the most important button. */
const pulse = sprite({
  frames: 48,
  layers: [
    art(path(oval(0, 0, 150), glow(0, 0, 150, [0, LANTERN[2], 0.9], [0.5, LANTERN[1], 0.3], [1, LANTERN[1], 0])), {
      alpha: loop((t) => 0.45 + swing(t, 0.4)),
      at: loop((t) => place(0, 0, 0, 1 + swing(t, 0.05), 0.44 + swing(t, 0.03))),
    }),
  ],
});
/**
 * The title screen. Its buttons for sound, music and options don't move in like the others, because on phones they
 * enlarge themselves around the point (520, 0) as soon as they exist.
 */
symbol('titlescreenClip_2924', {
  frames: 65,
  layers: [
    art(menuBack()),
    clip(drift(12, 9, [-60, 620, 240, 400])),
    art(shelf(-330, 376, 380)),
    squad(),
    front,
    clip(
      blinking([
        [396, 458, 6],
        [-150, 452, 6],
        [800, 446, 6],
      ]),
    ),
    clip('title_3021', { at: place(286, 138, 0, 0.95) }),
    clip('titlebuttonsanim_3018', { at: place(444, 400) }),
    clip(pulse, { on: '38-', at: place(509, 255) }),
    clip('playButton', { name: 'playButton', ...rise(414, 226, 22) }),
    clip('helpButton', { name: 'helpButton', ...rise(414, 302, 27) }),
    clip('creditsButton', { name: 'creditsButton', ...rise(513, 302, 30) }),
    clip('optionsButton', { name: 'optionsButton', at: place(457, 10) }),
    clip('soundButton', { name: 'soundButton', at: place(501, 10) }),
    clip('musicButton', { name: 'musicButton', at: place(545, 10) }),
    art(curtain, { on: '1-9', alpha: fall((t) => 1 - t) }),
  ],
});

// ---------- save slots ----------
symbol('empty_slot_message_3053', {
  frames: 2,
  layers: [
    art([path(rect(6, 0, 156, 90), '#123c4c'), put(sprout, 84, 42, 0, 0.8)], { on: '2' }),
    word('NEW STORY', 0, 56, 168, 21, { on: '2', colour: SPRIG[2] }),
  ],
});
/**
 * One line of a save slot. The icon is centred 14 below the top of the text, so both share a
 * middle; `name` is the field that receives the value.
 */
const rowOf = (name: string, icon: Picture, y: number, first: string, colour: string) => [
  art(icon, { at: place(28, y + 14) }),
  digits(name, first, 48, y, 114, { size: 20, colour }),
];
/**
 * The message for an empty slot comes after the three rows and covers y 46 to 136 with an opaque
 * patch in the card's own colour, so the rows needn't be cleared. The buttons start at y 146 and
 * stay free. The gradient's edge at 0.16 of 252, about y 40, sets off the band for the slot's
 * title.
 */
const slotCard = sprite({
  layers: [
    art(
      fuse(
        [
          {
            d: plate(0, 0, 168, 252, 12),
            fill: fade(0, 0, 0, 252, [0, '#2b7d88'], [0.16, '#2b7d88'], [0.165, '#123c4c'], [1, '#123c4c']),
          },
        ],
        2,
      ),
    ),
    text('Slot A', {
      name: 'slotID',
      font: 'title',
      size: 23,
      colour: '#fffbf0',
      align: 'center',
      w: 168,
      at: place(0, 4),
    }),
    rowOf('cash', put(gem(2, 0.3), 0, 0, 0, 0.8), 50, '$1000', GOLD),
    rowOf('units', sign('helmet', 0, 0, 0.76, AQUA), 79, '1', AQUA),
    rowOf('score', sign('cup', 0, 0, 0.76), 108, '0', '#fffbf0'),
    clip('empty_slot_message_3053', { name: 'emptyMessage', at: place(0, 46) }),
    clip('selectSlotButton', { at: place(19, 146) }),
    clip('big_reset_button', { name: 'reset', at: place(32, 204) }),
  ],
});
const spinner = sprite({
  frames: 30,
  layers: [art(stroke(curve(curl(0, 0, 26, 0, 1.4, 0.2)), LANTERN[1], 6), { at: loop((t) => place(0, 0, t * 360)) })],
});
/**
 * The first frame of each page; a page lasts until the next label. `slotReset` comes last and runs
 * to frame 70, which gives its sprout time to spring up.
 */
const LABELS = { off: 1, chooseSlot: 10, confirmReset: 20, uploading: 30, slotReset: 40 };
// The three cards are called `s0` to `s2`, counted from 0, unlike the fields of the army screens,
// which start at 1. They stand 190 apart with 168 of width, so the gaps are 22, as wide as the
// margins to the board's edges. The veil starts on frame 10, which leaves the page `off` empty.
symbol('saveSlotPopup_3051', {
  frames: 70,
  labels: LABELS,
  layers: [
    art(veil(), { on: '10-' }),
    clip(sprite({ layers: [board('CHOOSE YOUR STORY', 24, 62, 592, 340)] }), { name: 'bg', on: 'chooseSlot' }),
    [0, 1, 2].map((i) => clip(slotCard, { name: `s${i}`, on: 'chooseSlot', at: place(46 + i * 190, 96) })),
    // No button is in the lower left corner, because the link to more games can cover it.
    clip('exportSaveDataButton', { on: 'chooseSlot', at: place(106, 376) }),
    clip('cancelBuy_button', { name: 'slots', on: 'chooseSlot', at: place(268, 376) }),
    clip('importSaveDataButton', { on: 'chooseSlot', at: place(404, 376) }),
    during(
      'confirmReset',
      board('ERASE THIS STORY?', 120, 130, 400, 200),
      art(captive(1, 'held'), { at: place(186, 212, 0, 1.9) }),
      lines('Its army, cash and medals are lost for ever.', 250, 186, 240, 70, { size: 21 }),
      clip('buyYes_big_button_slotconfirm', { at: place(165, 302) }),
      clip('resetConfirm_no_button', { at: place(325, 302) }),
    ),
    during(
      'uploading',
      board('READING THE FILE', 150, 130, 340, 190),
      clip(spinner, { at: place(320, 220) }),
      clip('cancelBuy_button', { at: place(268, 300) }),
    ),
    during('slotReset', board('A NEW STORY', 170, 130, 300, 180)),
    art(sprout, {
      on: 'slotReset',
      at: fall((t) => place(320, 262, swing(t, 5) * (1 - t), 1.5 * ease.back(Math.min(1, t * 2.2)))),
    }),
  ],
});

// ---------- options ----------
symbol('mediumpanelback_OPTIONS_3055', {
  layers: [glass(0, 0, 440, 296, { tab: 0.36 }), heading('OPTIONS', 141, -12.6, 158, 21)],
});
/**
 * The frame round the chosen button. It starts at -4 and is 8 larger than a button of 104 x 44, so
 * placing it where the button is puts it evenly around it.
 */
const chosen = stroke(plate(-4, -4, 112, 52, 14), LANTERN[1], 4);
symbol('qualityButtons_3056', {
  layers: [
    clip('lowQButt', { name: 'low' }),
    clip('medQButt', { name: 'med', at: place(120, 0) }),
    clip('highQualityButton', { name: 'high', at: place(240, 0) }),
  ],
});
/**
 * The frames run against the order of the buttons, which stand low, medium, high from left to
 * right. Frame 1 therefore puts the mark at x 240, frame 2 at 120 and frame 3 at 0. The spacing
 * must equal the 120 between the buttons.
 */
const quality = sprite({
  frames: 3,
  stops: [1],
  layers: [clip('qualityButtons_3056'), art(chosen, { at: (f) => place(240 - (f - 1) * 120, 0) })],
}); // frame 1: high quality, 2: medium, 3: low
const particles = sprite({
  frames: 2,
  labels: { on: 1, off: 2 },
  stops: [1],
  layers: [
    clip('particlesOn_button', { name: 'p_on' }),
    clip('particlesOff', { name: 'p_off', at: place(120, 0) }),
    art(chosen, { at: { on: place(), off: place(120, 0) } }),
  ],
});
// The settings are nested clips, `qualityClip` and `particlesClip`, whose frames show the choice.
// `message` and `fpVersion` start out empty and take no room until something writes to them.
symbol('optionsPanel_3054', {
  labels: { off: 1, on: 5 },
  layers: [
    art(veil(0.5), { on: 'on' }),
    during(
      'on',
      clip('mediumpanelback_OPTIONS_3055', { at: place(100, 70) }),
      body('Picture quality', 148, 102, 200, { size: 19 }),
      clip(quality, { name: 'qualityClip', at: place(148, 134) }),
      body('Dust, sparks and smoke', 148, 196, 300, { size: 19 }),
      clip(particles, { name: 'particlesClip', at: place(148, 228) }),
      lines('', 120, 284, 400, 46, { name: 'message', size: 17, align: 'center', colour: GOLD }),
      text('', { name: 'fpVersion', size: 16, colour: '#6fb3ae', w: 110, at: place(400, 240) }),
      clip('closePerformancePanel_button', { at: place(255, 340) }),
    ),
  ],
});

// ---------- notices ----------
/** Runs for 26 frames, then closes the notice that contains it. */
symbol('gameSavedMessage_fader_3064', {
  frames: 26,
  layers: [art(path(rect(0, 0, 60, 4, 2), LANTERN[1]), { at: fall((t) => place(0, 0, 0, 1 - t * 0.98, 1)) })],
});
/**
 * The coloured strip at the left end is 44 wide, so a sign at x 22 stands in its middle.
 */
const note = (w: number, h: number, ramp: Ramp) =>
  fuse([{ d: plate(0, 0, w, h, 9), fill: '#0e3040' }, path(plate(0, 0, 44, h, 9), ramp[1])], 2);
/**
 * Moves the layers up by 40 into their place within 8 frames, then stops. They are wrapped in a
 * sprite first, so that they move as one.
 */
const slide = (layers: LayerSpec[], x: number, y: number) =>
  sprite({ frames: 8, stops: [8], layers: [clip(sprite({ layers }), { at: glide([x, y + 40], [x, y], ease.back) })] });
const saved = slide(
  [
    art([note(170, 40, MOSS), sign('yes', 22, 20, 0.9)]),
    body('Game saved', 52, 8, 116, { size: 19, colour: '#fffbf0' }),
  ],
  236,
  432,
);
/**
 * Unlike the notice above, this one doesn't slide and has a button. `reason` is empty until code
 * fills it, and its 184 of width ends at x 236, just before the button at 238.
 */
const unsaved = sprite({
  layers: [
    art([note(330, 56, SIGNAL), sign('no', 22, 28, 0.9)]),
    lines('', 52, 6, 184, 48, { name: 'reason', size: 17, colour: '#fffbf0' }),
    clip('OKSOErrorButton', { at: place(238, 8) }),
  ],
});
// Frame 1 shows nothing, frame 2 the good news, frame 3 the failure. The fader spans both notices,
// so either of them gets its running bar; at 60 wide from x 290 it is centred on 320.
symbol('gameSavedMessages_3063', {
  frames: 3,
  layers: [
    clip(saved, { on: '2' }),
    clip(unsaved, { name: 'unsaved', on: '3', at: place(155, 414) }),
    clip('gameSavedMessage_fader_3064', { on: '2-3', at: place(290, 466) }),
  ],
});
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

// ---------- the end screen: the tower in the morning, the ship, the army, and everybody who was freed ----------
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
// The flames go below the ship, as on the loading screen. Joined in one symbol, the two can be
// shifted and scaled together.
symbol('endscreeng385_3479', { layers: [clip(jets), clip(ship)] });
// The soles are at 32 * 1.5 = 48 below each soldier's origin, so y -48 puts them on the line y 0
// of this symbol. The three aim upwards at slightly different angles and phases.
symbol('endscreeng374_3224', {
  layers: [
    clip(trooper('bazooka', 'headarmy1commandofire_2981', { phase: 0.3, aim: -30 }), { at: place(-82, -48, 0, 1.5) }),
    clip(trooper('rifle', 'headarmy1riflefire2AAtitleAAAcopy_2990', { aim: -38 }), { at: place(0, -48, 0, 1.5) }),
    clip(trooper('jetpack', 'headarmy1commandomecMAINMENUhcopy_2968', { phase: 0.6, aim: -34 }), {
      at: place(78, -48, 0, 1.5),
    }),
  ],
});
// A row of six captives; each group of numbers is figure, x, scale and wait. The shift -20 * k
// lifts the ground of `hopper` to y 0 for every scale: 1.15 gives -23, and 20 * 1.15 brings it
// back. The loops last from 36 to 56 frames, depending on the figure, so the crowd doesn't hop in
// a fixed pattern.
symbol('endscreeng211_3470', {
  layers: each(
    '0 -120 1.3 0, 1 -72 1.15 0.4, 2 -24 1.35 0.7, 3 22 1.2 0.2, 1 66 1.3 0.85, 0 114 1.15 0.55',
    (who, x, k, wait) => clip(hopper(who, { wait, frames: 36 + who * 4 }), { at: place(x, -20 * k, 0, k) }),
  ),
});
/**
 * From back to front. The army and the captives both stand on y 394, because their symbols keep
 * the ground at y 0. `front` comes last, so its plants pass in front of all the figures.
 */
export const ending = [
  clip('endscreeng752_3488'),
  clip(drift(14, 31, [0, 640, 200, 420])),
  clip('endscreeng385_3479', { at: place(66, 238, -3, 0.74) }),
  clip('endscreeng374_3224', { at: place(134, 394) }),
  clip('endscreeng211_3470', { at: place(420, 394) }),
  front,
];
/** A quiet background for pages: the menu's valley, darker. */
export const valley = [
  art(menuBack()),
  front,
  art(path(EVERYWHERE, '#0e3040', { a: 0.42 })),
  clip(drift(12, 17, [-40, 680, 220, 470])),
];
/** Freed captives who dance on the upper edge of a panel. */
export const dancers = (y: number, ...list: readonly (readonly [x: number, who: number])[]) =>
  list.map(([x, who], i) => clip(hopper(who, { frames: 40 + who * 3, wait: i * 0.37 }), { at: place(x, y - 19) }));
