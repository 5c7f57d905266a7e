// What the benchmarks of whole frames share: a stage of ours, the renderer of pixi.js, and the wait for the GPU.
import { WebGLRenderer } from 'pixi.js';
import type { Stage } from '../src/playerglobal/display/Stage';
import { current } from '../src/playerglobal/native/now';
import { WebGLContext2D } from '../src/playerglobal/native/renderer/WebGLContext2D';
import { FakeStage } from '../tools/testing/fakes/stage';

export const WIDTH = 640;
export const HEIGHT = 480;
const gls: (WebGLRenderingContext | WebGL2RenderingContext)[] = [];

/** `draw` makes a frame of it, whatever other stages there are. */
export function startStage(): { stage: FakeStage; draw: () => void } {
  const stage = FakeStage.start();
  const ctx = new WebGLContext2D(document.createElement('canvas'));
  ctx.configureBackBuffer(WIDTH, HEIGHT);
  gls.push(ctx.context().__gl);
  current.ctx = ctx;
  const draw = (): void => {
    current.ctx = ctx;
    current.stage = stage as unknown as Stage;
    stage.drawFrame(ctx);
    ctx.present();
  };
  return { stage, draw };
}
export async function pixiRenderer(): Promise<WebGLRenderer> {
  const renderer = new WebGLRenderer();
  await renderer.init({ width: WIDTH, height: HEIGHT, antialias: true });
  gls.push(renderer.gl);
  return renderer;
}
/** A frame of what starts at the first call. */
export function later(start: () => Promise<() => void>): () => void | Promise<void> {
  let frame: (() => void) | null = null;
  return () => {
    if (frame) return frame();
    return start().then((started) => {
      frame = started;
    });
  };
}
const pixel = new Uint8Array(4);
export function settle(): void {
  for (const gl of gls) gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
}
