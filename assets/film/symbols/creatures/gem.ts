// The gems that soldiers collect. Their drawings are in kit/thing.ts.
import { art, clip, ease, progress, symbol, zone } from '../../format';
import { glow, oval, path, poly } from '../../kit/draw';
import { LANTERN } from '../../kit/palette';
import { gem } from '../../kit/thing';
import { strip } from '../../makers';
import { place } from '../../matrix';

// Look 0 comes twice, so look n is at position n + 2, counted from 1.
strip(
  'coinanim_2175',
  [0, 0, 1, 2, 3, 4].map((look) => gem(look, 0.3)),
);
/** A white star with four points. */
export const glint = path(poly('0 -9, 1.6 -1.6, 9 0, 1.6 1.6, 0 9, -1.6 1.6, -9 0, -1.6 -1.6'), '#ffffff');
symbol('gemshineflashanim_2177', {
  frames: 41,
  layers: [
    art(glint, {
      on: '28-40',
      // The glint grows from 0.22 in frame 28 to full size in frame 34 and shrinks again. The
      // empty frames before it are the pause between two flashes.
      at: (frame) => place(5, -7, (frame - 28) * 9, Math.max(0.05, Math.sin(((frame - 27) / 14) * Math.PI))),
    }),
  ],
});

const shine = path(oval(0, 0, 24), glow(0, 0, 24, [0, '#fffbe0', 0.9], [0.5, LANTERN[1], 0.45], [1, LANTERN[1], 0]));
/** The collected gem is squeezed, jumps up, grows and disappears. */
const collected = (frame: number) => {
  if (frame === 1) return place();
  if (frame < 4) return place(0, 3, 0, 1.15, 0.8);
  // The extra size peaks between frames 7 and 8 and is back to 0 in frame 12, at the top of the
  // jump. Only then does `left` begin to shrink the gem, down to the minimum of 0.02 from frame 22
  // on.
  const growth = 0.3 * Math.sin(progress(frame, 3, 12, ease.line) * Math.PI);
  const left = 1 - progress(frame, 12, 22, ease.in);
  const y = -progress(frame, 3, 12, ease.out) * 28;
  return place(0, y, 0, Math.max(0.02, (1 + growth) * left), Math.max(0.02, (1.1 + growth) * left));
};
symbol('coinTilecopy_2174', {
  frames: 26,
  labels: { collected: 2 },
  layers: [
    art(shine, {
      on: '2-16',
      at: (frame) => place(0, -progress(frame, 2, 12, ease.out) * 26, 0, 0.5 + frame * 0.05),
      // The opacity would reach 0 in frame 17, so the layer can end after frame 16 without a
      // visible jump.
      alpha: (frame) => 1 - frame / 17,
    }),
    clip('coinanim_2175', { name: 'gem', at: collected }),
    clip('gemshineflashanim_2177', { on: 1 }),
    [0, 1, 2, 3, 4].map((i) =>
      art(glint, {
        on: '8-24',
        at: (frame) => {
          const t = (frame - 8) / 16;
          // 1.257 is a fifth of a full turn. The centre at y -26 is near the top of the gem's
          // jump. The square root makes the stars start fast: at a quarter of the time they have
          // covered half the distance.
          const angle = i * 1.257 - 1.2;
          const [x, y] = [Math.cos(angle) * 26 * t ** 0.5, -26 + Math.sin(angle) * 22 * t ** 0.5];
          return place(x, y, t * 200, 0.75 * (1 - t) + 0.03);
        },
      }),
    ),
    zone('collectHitArea', -14, -14, 28, 28),
  ],
});
