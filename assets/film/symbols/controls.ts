// The on-screen controls, in units of a screen of 1024 x 538. Frames: as it rests, pressed, out of use.
import { art, clip, place, sprite, symbol } from '../format';
import { oval, path, poly, put, type Svg } from '../kit/draw';

const disc = (r: number, fill: string, a: number, line: string): Svg =>
  path(oval(r, r, r - 2), fill, { a }) + path(oval(r, r, r - 2), 'none', { line, w: 3 });
const states = (...pictures: Svg[]): string =>
  sprite({ frames: pictures.length, layers: [art(Object.fromEntries(pictures.map((svg, i) => [i + 1, svg])))] });

const pointer = poly([
  [0, -10, 2],
  [9, 6, 2],
  [-9, 6, 2],
]);
function stick(name: string, r: number): void {
  const marks = ['up', 'right', 'down', 'left'].map((side, i) => {
    const angle = ((i * 90 - 90) * Math.PI) / 180;
    return art(put(path(pointer, '#f3e6cd'), r + Math.cos(angle) * r * 0.78, r + Math.sin(angle) * r * 0.78, i * 90), {
      name: side,
    });
  });
  const base = (fill: string, a: number): string => sprite({ layers: [art(disc(r, fill, a, '#f3e6cd')), ...marks] });
  void base;
  symbol(name, {
    layers: [
      clip(
        sprite({
          frames: 3,
          layers: [
            art({
              1: disc(r, '#0e3040', 0.3, '#f3e6cd'),
              2: disc(r, '#0e3040', 0.5, '#ffd24a'),
              3: disc(r, '#0e3040', 0.1, '#565d8e'),
            }),
            ...marks,
          ],
        }),
        { name: 'bg' },
      ),
      clip(
        states(
          disc(r * 0.4, '#f3e6cd', 0.6, '#f3e6cd'),
          disc(r * 0.4, '#ffd24a', 0.9, '#ffd24a'),
          disc(r * 0.4, '#565d8e', 0.2, '#565d8e'),
        ),
        {
          name: 'btnJoystic',
          at: place(r * 0.6, r * 0.6),
        },
      ),
    ],
  });
}
for (const suffix of ['', 'Transparent']) {
  stick(`DeveloperJoysticControl${suffix}`, 90);
  stick(`DeveloperCameraControl${suffix}`, 70);
  for (const [name, r] of [
    ['Buttons', 45],
    ['Arrows', 95],
    ['WheelRotate', 95],
    ['ShooterFire', 55],
    ['Pedal', 100],
    ['PedalGas', 58],
    ['PedalBrake', 50],
  ] as const)
    symbol(`Developer${name}Control${suffix}`, {
      frames: 3,
      layers: [
        art({
          1: disc(r, '#0e3040', 0.3, '#f3e6cd'),
          2: disc(r, '#ffd24a', 0.7, '#ffd24a'),
          3: disc(r, '#0e3040', 0.1, '#565d8e'),
        }),
      ],
    });
  symbol(`DeveloperSystemButton${suffix}`, { layers: [art(disc(30, '#0e3040', 0.3, '#f3e6cd'))] });
}
