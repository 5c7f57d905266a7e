// A helicopter lifts a unit out of the battle; a unit boards a transport.
import { art, clip, ease, progress, sprite, symbol } from '../../format';
import { INK, ink, line, path, rect, stroke } from '../../kit/draw';
import { LANTERN, SIGNAL } from '../../kit/palette';
import { place } from '../../matrix';

const hook = art([
  stroke(line('0 18, 0 58'), INK, 3),
  stroke(line('0 18, 0 58'), LANTERN[1], 1.2),
  path(rect(-4, 56, 8, 5, 2), SIGNAL[1], ink()),
]);
const chopper = sprite({
  frames: 2,
  labels: { on: 1, off: 2 },
  stops: [1],
  layers: [{ ...hook, on: 'on' }, clip('redCross_chopper_3491', { on: 'on' })],
});
const rise = (frame: number): readonly [x: number, y: number] => {
  const u = progress(frame, 30, 66, ease.line);
  return [u * u * 190, -u * u * 470];
};
symbol('AirliftAnim', {
  frames: 67,
  layers: [
    clip('airlift_unit_2601', {
      name: 'unit',
      at: (frame) => {
        const [x, y] = rise(frame);
        const hop = frame > 22 && frame < 30 ? Math.sin(((frame - 22) / 8) * Math.PI) * -9 : 0;
        return place(
          x,
          y + hop,
          frame > 30 ? Math.sin((frame - 30) / 6) * 7 : 0,
          1,
          frame > 19 && frame < 23 ? 0.9 : 1,
        );
      },
    }),
    clip(chopper, {
      name: 'chopper',
      at: (frame) => {
        const u = progress(frame, 1, 22, ease.line);
        const e = 1 - (1 - u) ** 2;
        const [x, y] = rise(frame);
        return place(
          -150 * (1 - e) + x,
          -90 - 250 * (1 - e) + y + (frame > 18 && frame <= 30 ? Math.sin(frame / 2) * 1.5 : 0),
          frame < 22 ? 10 * (1 - e) : progress(frame, 30, 44, ease.line) * 8,
        );
      },
    }),
  ],
});
symbol('LoadUpAnim', {
  frames: 10,
  layers: [
    clip('airlift_unit_2601', {
      name: 'unit',
      at: (frame) => {
        const u = (frame - 1) / 9;
        return place(
          0,
          -26 * Math.sin(u * Math.PI),
          u * 25,
          frame === 1 ? 1.06 : 1 - u * 0.62,
          frame === 1 ? 0.9 : 1 - u * 0.62,
        );
      },
      alpha: (frame) => (frame > 8 ? 0.5 : 1),
    }),
  ],
});
