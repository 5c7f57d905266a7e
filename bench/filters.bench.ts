// The battle's most expensive effect: three bolts of lightning, each with three glows and 25 branches, which change in
// each frame. A frame should take less than 4 ms.

import { BitmapData } from '../src/playerglobal/display/BitmapData';
import { Sprite } from '../src/playerglobal/display/Sprite';
import { Stage } from '../src/playerglobal/display/Stage';
import { GlowFilter } from '../src/playerglobal/filters/GlowFilter';
import { Point } from '../src/playerglobal/geom/Point';
import { bench } from '../tools/testing/bench';
import { canvas } from '../tools/testing/canvas';

const WIDTH = 640;
const HEIGHT = 480;
Object.assign(document.body.style, { margin: '0', width: `${WIDTH}px`, height: `${HEIGHT}px` });
const stage = new Stage(Sprite, WIDTH, HEIGHT, null, { parent: document.body });

/**
 * Each branch's number of line segments: 50 for the 5 branches of a bolt, 25 for the 10 that grow out of these, and 12
 * for the 10 smallest.
 */
const BRANCHES = [...Array(5).fill(50), ...Array(10).fill(25), ...Array(10).fill(12)];
interface Pen {
  moveTo(x: number, y: number): void;
  lineTo(x: number, y: number): void;
}
/** A jagged line. The Perlin noise in `jitter` and `wave` displaces its points, with one pixel for each point. */
class Bolt {
  readonly jitter: BitmapData;
  readonly wave: BitmapData;
  readonly offsets = [new Point()];
  constructor(
    readonly steps: number,
    readonly seed: number,
  ) {
    this.jitter = new BitmapData(steps, 1, false, 0);
    this.wave = new BitmapData(steps, 1, false, 0);
  }
  draw(pen: Pen, x: number, y: number, length: number): void {
    const { steps, jitter, wave, offsets } = this;
    offsets[0]!.x += steps / 100;
    jitter.perlinNoise(steps / 20, steps / 20, 1, this.seed, false, true, 7, true, offsets);
    wave.perlinNoise(0.3 * steps, 0.3 * steps, 1, this.seed + 1, false, true, 7, true, offsets);
    const offset = (strip: BitmapData, step: number) => ((strip.getPixel(step, 0) - 0x808080) / 0xffffff) * length;
    pen.moveTo(x, y);
    for (let s = 0; s < steps; s++)
      pen.lineTo(x + (length * s) / steps, y + 0.03 * offset(jitter, s) + 0.3 * offset(wave, s));
  }
}
const bolts = [0, 1, 2].map((i) => [100, ...BRANCHES].map((steps, j) => new Bolt(steps, 100 * i + j)));
const lengthOf = ({ steps }: Bolt) => 3 * steps;
const placeOf = (i: number, j: number) => [60 + (j % 5) * 50, 100 + 130 * i + (j % 3) * 15] as const;

const roots = bolts.map((lines) => {
  const root = new Sprite();
  for (const _ of lines) root.addChild(new Sprite());
  root.filters = [
    new GlowFilter(0x3366cc, 1, 3, 3, 3, 1, true),
    new GlowFilter(0x702178, 1, 10, 10, 0.5),
    new GlowFilter(0x3366cc, 1, 5, 5, 1),
  ];
  stage.addChild(root);
  return root;
});
const update = () => {
  bolts.forEach((lines, i) => {
    lines.forEach((bolt, j) => {
      const { graphics } = roots[i]!.getChildAt(j) as Sprite;
      graphics.clear();
      graphics.lineStyle(4 - Math.min(j, 3), 0xffffff);
      bolt.draw(graphics, ...placeOf(i, j), lengthOf(bolt));
    });
  });
};
const { __gl: gl } = stage.__ctx.device;
const pixel = new Uint8Array(4);
const frame = () => {
  update();
  stage.__frames.__run(1);
  // waits for the GPU; otherwise, its queue would fill up and slow down the script
  gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
};

const page = canvas(WIDTH, HEIGHT);
bench('three glowing bolts of 25 branches', {
  ours: frame,
  "the page's canvas, with one shadow"() {
    page.clearRect(0, 0, WIDTH, HEIGHT);
    Object.assign(page, { shadowBlur: 10, shadowColor: '#36c', strokeStyle: 'white', lineWidth: 2 });
    bolts.forEach((lines, i) => {
      page.beginPath();
      for (const [j, bolt] of lines.entries()) bolt.draw(page, ...placeOf(i, j), lengthOf(bolt));
      page.stroke();
    });
  },
  'the lines and their noise alone': update,
});
