// A tree of 5,000 nested objects: what a frame costs by how many of them move, and beside pixi.js, which has a texture for each source.

import { Container, Sprite as PixiSprite, Texture, WebGLRenderer } from 'pixi.js';
import { Bitmap } from '../src/playerglobal/display/Bitmap';
import { BitmapData } from '../src/playerglobal/display/BitmapData';
import type { DisplayObject } from '../src/playerglobal/display/DisplayObject';
import { Shape } from '../src/playerglobal/display/Shape';
import { Sprite } from '../src/playerglobal/display/Sprite';
import { current } from '../src/playerglobal/native/now';
import type { Context2D } from '../src/playerglobal/native/renderer/Context2D';
import { WebGLContext2D } from '../src/playerglobal/native/renderer/WebGLContext2D';
import { bench } from '../tools/testing/bench';
import { RecordingContext2D } from '../tools/testing/fakes/context2d';
import { FakeStage } from '../tools/testing/fakes/stage';

const SOURCES = 100;
const SIDE = 10;
const WIDTH = 640;
const HEIGHT = 480;

/** Ten groups of ten groups of `perGroup` leaves. */
function grow<T, G extends T>(root: G, perGroup: number, group: (on: G) => G, leaf: (on: G, i: number) => T): T[] {
  const leaves: T[] = [];
  for (let i = 0; i < 10; i++) {
    const outer = group(root);
    for (let j = 0; j < 10; j++) {
      const inner = group(outer);
      for (let k = 0; k < perGroup; k++) leaves.push(leaf(inner, leaves.length));
    }
  }
  return leaves;
}
const placeOf = (i: number) => [(i * 37) % WIDTH, (i * 91) % HEIGHT] as const;
function place(on: Sprite, o: DisplayObject, i: number): DisplayObject {
  [o.x, o.y] = placeOf(i);
  return on.addChild(o);
}

/** Each call is a frame in which every `step`-th object turns. */
function frames(turn: (i: number, degrees: number) => void, count: number, step: number, draw: () => void): () => void {
  let angle = 0;
  const frame = () => {
    angle = (angle + 1) % 180;
    for (let i = 0; i < count; i += step) turn(i, angle);
    draw();
  };
  for (let i = 0; i < 100; i++) frame(); // the first ones make everything
  return frame;
}

/** The walks alone: a context that draws nothing. */
class QuietContext extends RecordingContext2D {
  static {
    for (const name of ['save', 'restore', 'colorTransform', 'blendMode', 'drawGraphics'] as const)
      Object.assign(QuietContext.prototype, { [name]: () => null as unknown as Context2D });
  }
  override repeatBranches(): boolean {
    return true;
  }
}
function walks(perGroup: number, step: number): () => void {
  const stage = FakeStage.start();
  stage.context = new QuietContext();
  const shapes = grow<DisplayObject, Sprite>(
    stage as unknown as Sprite,
    perGroup,
    (on) => on.addChild(new Sprite()) as Sprite,
    (on, i) => {
      const shape = new Shape();
      shape.graphics.beginFill(1);
      shape.graphics.drawRect(0, 0, SIDE, SIDE);
      return place(on, shape, i);
    },
  );
  return frames(
    (i, degrees) => {
      (shapes[i] as DisplayObject).rotation = degrees;
    },
    shapes.length,
    step,
    () => stage.validate(),
  );
}
bench(
  'the walks, where 50 of 5,000 objects move',
  { ours: walks(50, 100), '50 of 100': walks(1, 2), '5,000 of 5,000': walks(50, 1) },
  2,
);
bench('the walks, where nothing moves', { ours: walks(50, Number.POSITIVE_INFINITY) });

const sources = Array.from({ length: SOURCES }, (_, i) => {
  const canvas = Object.assign(document.createElement('canvas'), { width: SIDE, height: SIDE });
  const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
  pen.fillStyle = `hsl(${(360 * i) / SOURCES} 80% 60%)`;
  pen.fillRect(1, 1, SIDE - 2, SIDE - 2);
  return canvas;
});
const gls: (WebGLRenderingContext | WebGL2RenderingContext)[] = [];

function ours(step: number): () => void {
  const stage = FakeStage.start();
  const ctx = new WebGLContext2D(document.createElement('canvas'));
  ctx.configureBackBuffer(WIDTH, HEIGHT);
  gls.push(ctx.context().__gl);
  current.ctx = ctx;
  const bitmaps = sources.map((canvas) => new BitmapData(SIDE, SIDE, true, 0).__fromElement(canvas));
  const pictures = grow<DisplayObject, Sprite>(
    stage as unknown as Sprite,
    50,
    (on) => on.addChild(new Sprite()) as Sprite,
    (on, i) => place(on, new Bitmap(bitmaps[i % SOURCES]), i),
  );
  return frames(
    (i, degrees) => {
      (pictures[i] as DisplayObject).rotation = degrees;
    },
    pictures.length,
    step,
    () => {
      current.ctx = ctx;
      stage.drawFrame(ctx);
      ctx.present();
    },
  );
}
function pixi(step: number): () => void | Promise<void> {
  let frame: (() => void) | null = null;
  return () => {
    if (frame) return frame();
    return pixiFrames(step).then((made) => {
      frame = made;
    });
  };
}
async function pixiFrames(step: number): Promise<() => void> {
  const renderer = new WebGLRenderer();
  await renderer.init({ width: WIDTH, height: HEIGHT, antialias: true });
  gls.push(renderer.gl);
  const textures = sources.map((canvas) => Texture.from(canvas));
  const stage = new Container();
  const pictures = grow<Container, Container>(
    stage,
    50,
    (on) => on.addChild(new Container()),
    (on, i) => {
      const picture = on.addChild(new PixiSprite(textures[i % SOURCES]));
      picture.position.set(...placeOf(i));
      return picture;
    },
  );
  return frames(
    (i, degrees) => {
      (pictures[i] as Container).angle = degrees;
    },
    pictures.length,
    step,
    () => renderer.render(stage),
  );
}
const pixel = new Uint8Array(4);
const settle = () => {
  for (const gl of gls) gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
};
bench('a whole frame, where 500 of 5,000 pictures move', { ours: ours(10), 'pixi.js': pixi(10) }, 0.8, settle);
bench('where 50 move', { ours: ours(100), 'pixi.js': pixi(100) }, undefined, settle);
bench('where all move', { ours: ours(1), 'pixi.js': pixi(1) }, undefined, settle);
