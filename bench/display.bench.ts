// Compares the display list with pixi.js. Both move objects on a stage through their public members. pixi.js gets all
// pictures in one texture.
import { Container, Sprite as PixiSprite, Rectangle, Texture } from 'pixi.js';
import { Bitmap } from '../src/playerglobal/display/Bitmap';
import { BitmapData } from '../src/playerglobal/display/BitmapData';
import type { DisplayObject } from '../src/playerglobal/display/DisplayObject';
import { Sprite } from '../src/playerglobal/display/Sprite';
import { ColorTransform } from '../src/playerglobal/geom/ColorTransform';
import { bench } from '../tools/testing/bench';
import { HEIGHT, later, startPixi, startStage, WIDTH } from './scenes';

const SIDE = 8;
const SOURCES = 200;
/**
 * One small canvas per picture: a 6 by 6 square with a transparent border of one pixel, in a hue
 * of its own. Picture 100 gets hue 180.
 */
const sources = Array.from({ length: SOURCES }, (_, i) => {
  const canvas = Object.assign(document.createElement('canvas'), { width: SIDE, height: SIDE });
  const pen = canvas.getContext('2d')!;
  pen.fillStyle = `hsl(${(360 * i) / SOURCES} 80% 60%)`;
  pen.fillRect(1, 1, SIDE - 2, SIDE - 2);
  return canvas;
});

interface Scene {
  readonly count: number;
  /** The interval between moving objects: with 10, every tenth object moves. */
  readonly step: number;
  /** If true, each picture is inside a clip of its own, and the clip moves instead of the picture. */
  readonly inClips?: boolean;
  /** If true, the container of all objects moves, too. */
  readonly scrolls?: boolean;
}
/**
 * The mask keeps each channel's addition at 0x7f or less, so no channel carries into the next and
 * all stay between 0x80 and 0xff. For `i` = 1, 7919 is 0x1eef, masked 0x1e6f, which gives
 * 0x809eef.
 */
const tintOf = (i: number) => 0x808080 + ((i * 7919) & 0x7f7f7f);
const xOf = (i: number, time: number) => (i * 37 + time) % WIDTH;
const yOf = (i: number, time: number) => ((i * 91 + time) % HEIGHT) + 0.3;
/**
 * Stays in the range from -180 to 179: `i` = 30 at time 0 gives 210 - 180 = 30.
 */
const angleOf = (i: number, time: number) => ((i * 7 + time) % 360) - 180;
/**
 * Swings between -100 and 100 and repeats after about 314 frames.
 */
const scrollOf = (time: number) => 100 * Math.sin(time / 50);

/**
 * Builds the scene once and returns the function for one frame: it advances the time, moves
 * objects, then draws. `pixi` follows the same steps with the same formulas, so both show equal
 * motion.
 */
function ours({ count, step, inClips, scrolls }: Scene): () => void {
  const { stage, draw } = startStage();
  // The objects share these 200 bitmaps; with 10,000 objects, each bitmap is shown 50 times.
  const bitmaps = sources.map((canvas) => new BitmapData(SIDE, SIDE, true, 0).__fromElement(canvas));
  const layer = new Sprite();
  stage.addChild(layer);
  const objects = Array.from({ length: count }, (_, i): DisplayObject => {
    const picture = new Bitmap(bitmaps[i % SOURCES], 'auto', true);
    const tint = tintOf(i);
    // Splits the tint into a factor for each channel, from about 0.5 to 1, to match the `tint` of
    // pixi.js.
    picture.transform.colorTransform = new ColorTransform(
      (tint >> 16) / 255,
      ((tint >> 8) & 255) / 255,
      (tint & 255) / 255,
    );
    const clip = new Sprite();
    if (inClips) clip.addChild(picture);
    // Returns the object that will move: the clip if there is one, otherwise the picture itself.
    return layer.addChild(inClips ? clip : picture);
  });
  let time = 0;
  return () => {
    time++;
    if (scrolls) layer.x = scrollOf(time);
    // With 5,000 objects and a step of 10, this changes objects 0, 10, 20 and so on up to 4,990,
    // which makes 500.
    for (let i = 0; i < count; i += step) {
      const object = objects[i]!;
      object.x = xOf(i, time);
      object.y = yOf(i, time);
      object.rotation = angleOf(i, time);
    }
    draw();
  };
}

const pixi = ({ count, step, inClips, scrolls }: Scene) =>
  later(async () => {
    const { stage, draw } = await startPixi();
    // A strip of 1,600 by 8 pixels with picture `i` at x = 8 * `i`. The frames of the textures
    // below rely on this order.
    const sheet = Object.assign(document.createElement('canvas'), { width: SIDE * SOURCES, height: SIDE });
    const pen = sheet.getContext('2d')!;
    for (const [i, canvas] of sources.entries()) pen.drawImage(canvas, i * SIDE, 0);
    const { source } = Texture.from(sheet);
    // All these textures point to the same source and differ only in their frame.
    const textures = sources.map((_, i) => new Texture({ source, frame: new Rectangle(i * SIDE, 0, SIDE, SIDE) }));
    const layer = stage.addChild(new Container());
    const objects = Array.from({ length: count }, (_, i) => {
      const picture = new PixiSprite(textures[i % SOURCES]);
      picture.tint = tintOf(i);
      if (!inClips) return layer.addChild(picture);
      const clip = layer.addChild(new Container());
      clip.addChild(picture);
      return clip;
    });
    let time = 0;
    return () => {
      time++;
      if (scrolls) layer.x = scrollOf(time);
      for (let i = 0; i < count; i += step) {
        const object = objects[i]!;
        object.position.set(xOf(i, time), yOf(i, time));
        object.angle = angleOf(i, time);
      }
      draw();
    };
  });

/**
 * Wraps only our setup in `later`, because `pixi` already returns a wrapped one.
 */
const compare = (name: string, scene: Scene, aim?: number) =>
  bench(name, { ours: later(() => ours(scene)), 'pixi.js': pixi(scene) }, aim);
compare('10,000 moving, turning, tinted bitmaps', { count: 10_000, step: 1 }, 0.75);
compare('5,000 bitmaps, of which 500 move', { count: 5000, step: 10 }, 0.6);
compare('5,000 clips with a bitmap, all move', { count: 5000, step: 1, inClips: true }, 1);
compare('5,000 bitmaps that scroll, of which 500 move', { count: 5000, step: 10, scrolls: true }, 0.9);
compare('3,000 clips that scroll, of which 300 move', { count: 3000, step: 10, inClips: true, scrolls: true }, 0.9);
