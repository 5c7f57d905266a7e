import type { Stage } from '../display/Stage';
import type { Context2D } from './renderer/Context2D';

/** Global state of the running stage. `context.get` sets `ctx`, the stage sets everything else. */
export const current: {
  ctx: Context2D | null;
  stage: Stage | null;
  /** The number of frames that the stage has run so far, including the current one. */
  frame: number;
  /** The id of the HTML element through which scripts of the page can call the application. */
  pageObjectId: string | null;
} = { ctx: null, stage: null, frame: 0, pageObjectId: null };

/**
 * `sPublicScope` is true while game code runs. Code that changes it must restore the previous value in a `finally`
 * block.
 */
export const scope = {
  sPublicScope: false,
  __setPublicScope(value: boolean): boolean {
    const previous = scope.sPublicScope;
    scope.sPublicScope = value;
    return previous;
  },
};

/** Switches for debug views of the renderer. */
export const debugFlags = {
  graphicsDebug: false, // marks rasterised drawings
  cacheDebug: false, // marks cached display objects
  simpleGraphicsDebug: false, // tints drawings that need no raster
  magicDebug: false, // marks very large rasters and drawings that are completely transparent
  /** The four flags above as one number. When it changes, everything has to be drawn again. */
  get marks(): number {
    const { graphicsDebug, cacheDebug, simpleGraphicsDebug, magicDebug } = debugFlags;
    return (graphicsDebug ? 1 : 0) | (cacheDebug ? 2 : 0) | (simpleGraphicsDebug ? 4 : 0) | (magicDebug ? 8 : 0);
  },
  renderDebug: false, // shows the renderer's work instead of the application, which is paused and gets no input
  renderAtlas: false, // shows the atlas, at the position and scale below
  renderAtlasX: 0, // in screen pixels
  renderAtlasY: 0,
  renderAtlasScale: 0, // the factor by which the atlas is scaled; 0: fits the height of the screen
  renderDraw: false, // shows only the first `renderDrawCnt` pictures of a frame
  renderDrawCnt: 0,
  renderBatch: false, // shows a frame up to batch number `renderBatchCnt`
  renderBatchCnt: 0,
};
