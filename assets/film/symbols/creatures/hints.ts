// What appears above creatures: the exclamation mark, the hints that show where to hit them, and the speech bubbles of
// the captives.
import { art, clip, ease, progress, sprite, symbol, text } from '../../format';
import { fuse, INK, oval, poly, solid, stroke } from '../../kit/draw';
import { LANTERN, LIGHT, SIGNAL } from '../../kit/palette';
import { message } from '../../makers';
import { clamp, place, radians } from '../../matrix';

const exclamationMark = fuse(
  [
    { d: poly('-4.6 -25 2, 4.6 -25 2, 2.6 -8 1.6, -2.6 -8 1.6'), fill: SIGNAL[2] },
    { d: oval(0, -2, 3.2), fill: SIGNAL[2] },
  ],
  2.4,
);
message('exclaim_fade_1876', [art(exclamationMark)], { frames: 26 });

// A hint that appears after ten shots without effect: a ring closes on the alien's weak spot, and an arrow points at
// it. It contains no text, so it can be mirrored.
const arrow = fuse([solid(poly('-36 -4 1.6, -22 -4 1, -22 -10 2, -9 0 2, -22 10 2, -22 4 1, -36 4 1.6'), SIGNAL)], 2);
const ring = [stroke(oval(0, 0, 17), INK, 6), stroke(oval(0, 0, 17), LANTERN[1], 3)];
const alpha = (frame: number) => Math.min(1, (frame - 1) / 5, (60 - frame) / 8);
for (const [name, angle] of [
  ['nestTip_2008', 0],
  ['nestTip2copy_2115', 130],
  ['nestTip2_2226', 140],
] as const)
  symbol(name, {
    frames: 60,
    layers: [
      art(ring, {
        on: '2-',
        at: (frame) => place(0, 0, 0, 2.2 - 1.2 * progress(frame, 2, 10, ease.out) + Math.sin(frame / 2.4) * 0.06),
        alpha,
      }),
      art(arrow, {
        on: '2-',
        at: (frame) => {
          const distance = 14 + Math.abs(Math.sin(frame / 4.2)) * 12;
          return place(-Math.cos(radians(angle)) * distance, -Math.sin(radians(angle)) * distance, angle);
        },
        alpha,
      }),
    ],
  });

/** The look of the captives' speech bubbles, by what they express. `stay` and `frames` are durations in frames. */
const BUBBLES = {
  danger: { fill: SIGNAL[1], ink: LIGHT, stay: 44, frames: 96 },
  waiting: { fill: LIGHT, ink: INK, stay: 56, frames: 200 },
  thanks: { fill: LANTERN[1], ink: INK, stay: 60, frames: 200 },
};
/**
 * A speech bubble that pops in, is shown for a while and disappears. Then it waits on frame 1 until the battle plays it
 * again, so that neighbours speak in turns. Bubbles of thanks play at once. They appear above the soldiers' names, so
 * their tail is longer.
 */
const bubble = (words: string, mood: keyof typeof BUBBLES) => {
  const { fill, ink, stay, frames } = BUBBLES[mood];
  const w = words.length * 7.5 + 15;
  const isThanks = mood === 'thanks';
  const shape =
    mood === 'danger'
      ? `-5 -25 2, ${w * 0.3} -23, ${w * 0.6} -27 1, ${w - 3} -24 2, ${w - 1} -6 2, ${w * 0.55} -7, 9 -5, -1 4 1, 1 -6, -6 -7 2`
      : `-6 -25 8, ${w - 2} -25 8, ${w - 2} -6 8, 9 -6 1, -1 ${isThanks ? 40 : 4} 1, 1 -6 1, -6 -6 6`;
  const content = sprite({
    layers: [
      art(fuse([{ d: poly(shape), fill }], 1.8)),
      text(words, { font: 'title', size: 13, colour: ink, align: 'center', w: w + 8, at: place(-8, -26.4) }),
    ],
  });
  const layer = clip(content, {
    on: `2-${stay + 2}`,
    at: (frame) => {
      const time = frame - 2;
      const size = ease.back(clamp((time + 1) / 6)) * (1 - progress(time, stay - 4, stay, ease.in));
      const tremble = mood === 'danger' && time < stay ? Math.sin(time * 1.6) * 0.8 : 0;
      return place(tremble, 0, 0, Math.max(0.01, size));
    },
  });
  return sprite({
    frames,
    layers: [layer],
    ...(!isThanks && { labels: { speaks: 2, rests: stay + 3 }, stops: [1] }),
  });
};
const LINES = [
  ['HELP!', 'danger'],
  ['EEK!', 'danger'],
  ['THEY ARE HERE!', 'danger'],
  ['SAVE US!', 'danger'],
  ['OVER HERE!', 'waiting'],
  ['HELLO?', 'waiting'],
  ['LET ME OUT!', 'waiting'],
  ['PSST!', 'waiting'],
  ['THANK YOU!', 'thanks'],
  ['HOORAY!', 'thanks'],
  ['FREE!', 'thanks'],
  ['YOU CAME!', 'thanks'],
] as const;
symbol('helpBubbles_2302', {
  frames: 13,
  cells: true,
  layers: LINES.map(([words, mood], i) => clip(bubble(words, mood), { on: i + 2 })),
});
