// The 2D renderer beside pixi.js: 10,000 moving, turning, tinted pictures from 200 sources. pixi.js has a texture for each source.

import { Container, Rectangle, Sprite, Texture, WebGLRenderer } from 'pixi.js';
import type { Stage } from '../src/playerglobal/display/Stage';
import { ColorTransform } from '../src/playerglobal/geom/ColorTransform';
import { SystemBitmapData } from '../src/playerglobal/native/display/SystemBitmapData';
import { current } from '../src/playerglobal/native/now';
import { BitmapKind } from '../src/playerglobal/native/renderer/bitmaps';
import { WebGLContext2D } from '../src/playerglobal/native/renderer/WebGLContext2D';
import { WContext3D } from '../src/playerglobal/native/renderer3D/WContext3D';
import { bench } from '../tools/testing/bench';

const PICTURES = 10_000;
const SOURCES = 200;
const SIDE = 8;
const WIDTH = 640;
const HEIGHT = 480;

/**
 * Each source is a square of 6 × 6 pixels with a transparent border one pixel wide. Neighbouring
 * sources differ by 1.8 degrees of hue.
 */
const sources = Array.from({ length: SOURCES }, (_, i) => {
  const canvas = Object.assign(document.createElement('canvas'), { width: SIDE, height: SIDE });
  const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
  pen.fillStyle = `hsl(${(360 * i) / SOURCES} 80% 60%)`;
  pen.fillRect(1, 1, SIDE - 2, SIDE - 2);
  return canvas;
});
/**
 * The mask limits each channel to 127, so adding 0x80 can't carry into the next channel, and all
 * channels end up between 128 and 255. For i = 1, 7919 is 0x1eef, the mask makes it 0x1e6f, and
 * the tint is 0x809eef.
 */
const tintOf = (i: number) => 0x808080 + ((i * 7919) & 0x7f7f7f);
const xOf = (i: number, time: number) => (i * 37 + time) % WIDTH;
const yOf = (i: number, time: number) => (i * 91 + time * 0.7) % HEIGHT;
const angleOf = (i: number, time: number) => i + time * 0.01;
/**
 * The contexts that `settle` waits for. `ours` adds its context at once, but `pixi` only after its
 * renderer is ready.
 */
const gls: (WebGLRenderingContext | WebGL2RenderingContext)[] = [];

/**
 * The highest WebGL version is a static setting, so it is set before the context is created, and
 * it stays set for contexts that are created later.
 */
function ours(version: number): () => void {
  WContext3D.sMaxVersion = version;
  const ctx = new WebGLContext2D(document.createElement('canvas'));
  ctx.configureBackBuffer(WIDTH, HEIGHT);
  gls.push(ctx.context().__gl);
  current.ctx = ctx;
  const bitmaps = sources.map((canvas) =>
    new SystemBitmapData(BitmapKind.DISPLAY, SIDE, SIDE, true, 0).__fromElement(canvas),
  );
  // Creates the colour transforms once, so that frames don't measure their creation. A channel of
  // 128 becomes a factor of about 0.5, and 255 becomes 1.
  const tints = Array.from({ length: PICTURES }, (_, i) => {
    const tint = tintOf(i);
    return new ColorTransform((tint >> 16) / 255, ((tint >> 8) & 255) / 255, (tint & 255) / 255);
  });
  let time = 0;
  return () => {
    time++;
    current.frame++;
    ctx.frameNumber(current.frame);
    ctx.batchStart();
    ctx.enter(false);
    ctx.save().fill(0xff000000);
    for (let i = 0; i < PICTURES; i++) {
      const angle = angleOf(i, time);
      const cos = Math.cos(angle);
      const sin = Math.sin(angle);
      // The first four values turn the picture by `angle`, and the last two move it. `pixi` gets
      // the same angle and position from the same functions.
      ctx.setTransform(cos, sin, -sin, cos, xOf(i, time), yOf(i, time)).setColorTransform(tints[i] as ColorTransform);
      ctx.drawImage(bitmaps[i % SOURCES] as SystemBitmapData, false, true, false);
    }
    ctx.restore();
    ctx.batchStop();
    ctx.present();
  };
}

function pixi(textures: Texture[]): () => void | Promise<void> {
  const renderer = new WebGLRenderer();
  const stage = new Container();
  const sprites = Array.from({ length: PICTURES }, (_, i) => {
    const sprite = new Sprite(textures[i % SOURCES]);
    sprite.tint = tintOf(i);
    return stage.addChild(sprite);
  });
  let isReady = false;
  let time = 0;
  return () => {
    // pixi.js starts asynchronously. The first call only returns the promise of that and draws
    // nothing; calls after it draw synchronously.
    if (!isReady)
      return renderer.init({ width: WIDTH, height: HEIGHT, antialias: true }).then(() => {
        gls.push(renderer.gl);
        isReady = true;
      });
    time++;
    for (let i = 0; i < PICTURES; i++) {
      const sprite = sprites[i] as Sprite;
      sprite.position.set(xOf(i, time), yOf(i, time));
      sprite.rotation = angleOf(i, time);
    }
    renderer.render(stage);
  };
}
/**
 * Puts all sources side by side on a canvas of 1600 × 8 pixels. The textures share its source and
 * differ only in their frame, which starts at x = 24 for the source with index 3, so pixi.js
 * needn't switch between textures.
 */
const oneSheet = () => {
  const sheet = Object.assign(document.createElement('canvas'), { width: SIDE * SOURCES, height: SIDE });
  const pen = sheet.getContext('2d') as CanvasRenderingContext2D;
  for (const [i, canvas] of sources.entries()) pen.drawImage(canvas, i * SIDE, 0);
  const { source } = Texture.from(sheet);
  return sources.map((_, i) => new Texture({ source, frame: new Rectangle(i * SIDE, 0, SIDE, SIDE) }));
};

const pixel = new Uint8Array(4);
/**
 * Reading a pixel back makes the script wait until the GPU has carried out the commands before it.
 * Otherwise, a benchmark would only measure how fast commands are queued.
 */
const settle = () => {
  for (const gl of gls) gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
};
let drawCalls = 0;
const stage = {
  __stats: {
    draw(_images: number, batches: number, singles: number): void {
      drawCalls = batches + singles;
    },
  },
};
current.stage = stage as unknown as Stage;
const webgl2 = ours(2);
for (let i = 0; i < 3; i++) webgl2();
// The stage is only there for the three frames that count the draw calls. The benchmarks run
// without it.
current.stage = null;
bench(
  `10,000 moving pictures, ${drawCalls} draw call`,
  { ours: webgl2, 'pixi.js': pixi(sources.map((canvas) => Texture.from(canvas))) },
  1,
  settle,
);
bench(
  'the same on WebGL 1, beside pixi.js with one sheet',
  { ours: ours(1), 'pixi.js': pixi(oneSheet()) },
  undefined,
  settle,
);
