// Compares drawings that change in each frame: rotating stars, each an object on a stage. Our stage paints them within
// the measured time. pixi.js only creates triangles, which the GPU paints later.
import { Graphics as PixiGraphics } from 'pixi.js';
import { Shape } from '../src/playerglobal/display/Shape';
import { bench } from '../tools/testing/bench';
import { canvas } from '../tools/testing/canvas';
import { HEIGHT, later, startPixi, startStage, WIDTH } from './scenes';

const SHAPES = 1000;
/**
 * The path methods that our graphics, those of pixi.js and the page's canvas have in common, so
 * `star` can draw on all of them.
 */
interface Pen {
  moveTo(x: number, y: number): void;
  lineTo(x: number, y: number): void;
}
/**
 * Starts at an outer point and draws ten lines, whose ends alternate between radius 8 and 20 in
 * steps of 36 degrees. The tenth line ends where the path began, a full turn later, so the outline
 * is closed. Each frame turns the star by 0.1 radians.
 */
function star(pen: Pen, x: number, y: number, frame: number): void {
  const turn = frame / 10;
  pen.moveTo(x + 20 * Math.sin(turn), y - 20 * Math.cos(turn));
  for (let i = 1; i <= 10; i++) {
    const angle = turn + (i * Math.PI) / 5;
    const radius = i % 2 ? 8 : 20;
    pen.lineTo(x + radius * Math.sin(angle), y - radius * Math.cos(angle));
  }
}
const xOf = (i: number) => (i * 37) % WIDTH;
const yOf = (i: number) => (i * 53) % HEIGHT;
/**
 * The highest value is 999 * 999 = 998,001, which still fits in 24 bits.
 */
const colorOf = (i: number) => i * 999;

function ours(): () => void {
  const { stage, draw } = startStage();
  const shapes = Array.from({ length: SHAPES }, (_, i) => {
    const shape = new Shape();
    shape.x = xOf(i);
    shape.y = yOf(i);
    stage.addChild(shape);
    return shape;
  });
  let frame = 0;
  return () => {
    frame++;
    // The position was set once at the start, so each star is drawn around its shape's own origin
    // and only the drawing changes.
    shapes.forEach(({ graphics }, i) => {
      graphics.clear();
      graphics.beginFill(colorOf(i));
      star(graphics, 0, 0, frame);
      graphics.endFill();
    });
    draw();
  };
}
const pixi = later(async () => {
  const { stage, draw } = await startPixi();
  const shapes = Array.from({ length: SHAPES }, (_, i) => {
    const shape = stage.addChild(new PixiGraphics());
    shape.position.set(xOf(i), yOf(i));
    return shape;
  });
  let frame = 0;
  return () => {
    frame++;
    shapes.forEach((shape, i) => {
      shape.clear();
      star(shape, 0, 0, frame);
      shape.fill(colorOf(i));
    });
    draw();
  };
});

const page = canvas(WIDTH, HEIGHT);
let frame = 0;
bench(
  `${SHAPES} shapes that change in each frame`,
  {
    ours: later(ours),
    "the page's canvas"() {
      frame++;
      page.clearRect(0, 0, WIDTH, HEIGHT);
      for (let i = 0; i < SHAPES; i++) {
        // Without the padding, 999 would become `#3e7`, which CSS reads as the short form of
        // `#33ee77` instead of `#0003e7`.
        page.fillStyle = `#${colorOf(i).toString(16).padStart(6, '0')}`;
        page.beginPath();
        star(page, xOf(i), yOf(i), frame);
        page.fill('evenodd');
      }
      // Reading a pixel back makes the canvas finish its painting within the measured time.
      page.getImageData(0, 0, 1, 1);
    },
    'pixi.js': pixi,
  },
  2,
);
