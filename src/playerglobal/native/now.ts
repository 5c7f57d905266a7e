import type { Stage } from '../display/Stage';
import type { WebGLContext2D } from './renderer/WebGLContext2D';

/** Global state of the running stage. `getContext` sets `ctx`, the stage sets everything else. */
export const current: {
  ctx: WebGLContext2D | null;
  stage: Stage | null;
  /** The number of frames that the stage has run so far, including the current one. */
  frame: number;
} = { ctx: null, stage: null, frame: 0 };

/** Switches for debug views of the renderer. */
export const debugFlags = {
  graphicsDebug: false, // highlights vector drawings that are rasterised to a bitmap
  cacheDebug: false, // highlights display objects that are drawn from a cached bitmap
  simpleGraphicsDebug: false, // highlights vector drawings that the GPU draws as plain quads, without a bitmap
  magicDebug: false, // highlights very large bitmaps and drawings that are completely transparent
  /** The flags that highlight objects, such as `cacheDebug`, as one number. When it changes, everything is redrawn. */
  get marks(): number {
    const { graphicsDebug, cacheDebug, simpleGraphicsDebug, magicDebug } = debugFlags;
    return (graphicsDebug ? 1 : 0) | (cacheDebug ? 2 : 0) | (simpleGraphicsDebug ? 4 : 0) | (magicDebug ? 8 : 0);
  },
  renderDebug: false, // shows the renderer's work instead of the application, which is paused and gets no input
  renderAtlas: false, // shows the atlas instead of the frame
  renderAtlasX: 0, // where `renderAtlas` draws the atlas, in screen pixels
  renderAtlasY: 0,
  renderAtlasScale: 0, // screen pixels per pixel of the atlas; 0: makes the atlas as high as the screen
  renderDraw: false, // shows only the first `renderDrawCnt` quads of a frame
  renderDrawCnt: 0,
  renderBatch: false, // shows a frame up to batch number `renderBatchCnt`
  renderBatchCnt: 0,
};
