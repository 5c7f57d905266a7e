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
/** Returns how far the helicopter has flown away with the unit. */
const flight = (frame: number): readonly [x: number, y: number] => {
  // t runs evenly over frames 30 to 66 and is squared, so the flight starts slowly: at frame 48, t
  // is 0.5 and the offset is 47.5, -117.5, a quarter of the full 190, -470.
  const t = progress(frame, 30, 66, ease.line);
  return [t * t * 190, -t * t * 470];
};
symbol('AirliftAnim', {
  frames: 67,
  layers: [
    clip('airlift_unit_2601', {
      name: 'unit',
      at: (frame) => {
        const [x, y] = flight(frame);
        // The hop covers frames 23 to 29, with its highest point, 9 pixels up, at frame 26.
        const hop = frame > 22 && frame < 30 ? Math.sin(((frame - 22) / 8) * Math.PI) * -9 : 0;
        const swing = frame > 30 ? Math.sin((frame - 30) / 6) * 7 : 0;
        return place(x, y + hop, swing, 1, frame > 19 && frame < 23 ? 0.9 : 1); // it crouches before it hops
      },
    }),
    clip(chopper, {
      name: 'chopper',
      at: (frame) => {
        const [x, y] = flight(frame);
        // Squared, so the helicopter brakes as it arrives: from -150, -340 at frame 1 to about 0,
        // -90 at frame 22. It also adds the same flight as the unit, which keeps the two together
        // on the way out.
        const distance = (1 - progress(frame, 1, 22, ease.line)) ** 2;
        const hover = frame > 18 && frame <= 30 ? Math.sin(frame / 2) * 1.5 : 0;
        const lean = frame < 22 ? 10 * distance : progress(frame, 30, 44, ease.line) * 8;
        return place(-150 * distance + x, -90 - 250 * distance + y + hover, lean);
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
        const t = (frame - 1) / 9;
        // Frame 1 only squashes the unit. After it both scales shrink evenly, down to 0.38 at
        // frame 10.
        const [wide, high] = frame === 1 ? [1.06, 0.9] : [1 - t * 0.62, 1 - t * 0.62];
        return place(0, -26 * Math.sin(t * Math.PI), t * 25, wide, high);
      },
      alpha: (frame) => (frame > 8 ? 0.5 : 1),
    }),
  ],
});
