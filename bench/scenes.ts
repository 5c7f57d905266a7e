// Shared by the benchmarks of whole frames: a stage of ours and one of pixi.js. Both send all data to the GPU, but the
// calls that draw do nothing. Without a graphics card, these would take most of the time.
import { Container, WebGLRenderer } from 'pixi.js';
import type { Stage } from '../src/playerglobal/display/Stage';
import { current } from '../src/playerglobal/native/now';
import { WebGLContext2D } from '../src/playerglobal/native/renderer/WebGLContext2D';
import { FakeStage } from '../tools/testing/fakes/stage';

export const WIDTH = 640;
export const HEIGHT = 480;
/** The number of frames after which the script waits for the GPU. */
const WAIT_EVERY = 8;
const pixel = new Uint8Array(4);

/**
 * Turns off drawing in a context. The returned function must be called after each frame. It keeps the GPU's queue from
 * filling up, which would slow down the script.
 */
function leaveUndrawn(gl: WebGLRenderingContext | WebGL2RenderingContext): () => void {
  gl.clear = () => {};
  gl.drawArrays = () => {};
  gl.drawElements = () => {};
  let frames = 0;
  return () => {
    if (++frames % WAIT_EVERY === 0) gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
  };
}
/** Creates a stage. `draw` renders a frame of it, even if there are other stages. */
export function startStage(): { stage: FakeStage; draw: () => void } {
  const stage = FakeStage.start();
  const ctx = new WebGLContext2D(document.createElement('canvas'));
  ctx.configureBackBuffer(WIDTH, HEIGHT);
  const endFrame = leaveUndrawn(ctx.device.__gl);
  current.ctx = ctx;
  const draw = (): void => {
    current.ctx = ctx;
    current.stage = stage as unknown as Stage;
    stage.drawFrame(ctx);
    endFrame();
  };
  return { stage, draw };
}
export async function startPixi(): Promise<{ stage: Container; draw: () => void }> {
  const renderer = new WebGLRenderer();
  await renderer.init({ width: WIDTH, height: HEIGHT, antialias: true });
  const endFrame = leaveUndrawn(renderer.gl);
  const stage = new Container();
  const draw = (): void => {
    renderer.render(stage);
    endFrame();
  };
  return { stage, draw };
}
/**
 * Returns a function that draws a frame with each call. The first call also runs `start` and takes as long as hundreds
 * of others, but isn't measured: it is part of the benchmark's warm-up.
 */
export function later(start: () => (() => void) | Promise<() => void>): () => void | Promise<void> {
  let frame: (() => void) | null = null;
  return () => {
    if (frame) return frame();
    return Promise.resolve(start()).then((started) => {
      started();
      frame = started;
    });
  };
}
