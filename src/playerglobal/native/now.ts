import type { Stage } from '../display/Stage';
import type { Context2D } from './renderer/Context2D';

/** `ctx` is set by `context.get`, the rest by the stage. */
export const current: {
  ctx: Context2D | null;
  stage: Stage | null;
  /** Frames entered. */
  frame: number;
  /** The id of the page element that scripts of the page call. */
  pageObjectId: string | null;
} = { ctx: null, stage: null, frame: 0, pageObjectId: null };

/** Whether game code runs now. Put the previous value back, in a `finally`. */
export const scope = {
  sPublicScope: false,
  __setPublicScope(value: boolean): boolean {
    const previous = scope.sPublicScope;
    scope.sPublicScope = value;
    return previous;
  },
};

/** What the renderer shows of its own work. */
export const debugFlags = {
  graphicsDebug: false, // marks rasters of drawings
  cacheDebug: false, // marks caches of display objects
  simpleGraphicsDebug: false, // tints drawings that need no raster
  magicDebug: false, // colours drawings whose rasters cost more than they show
  /** One number for these four: what was drawn under another isn't good any longer. */
  get marks(): number {
    const { graphicsDebug, cacheDebug, simpleGraphicsDebug, magicDebug } = debugFlags;
    return (graphicsDebug ? 1 : 0) | (cacheDebug ? 2 : 0) | (simpleGraphicsDebug ? 4 : 0) | (magicDebug ? 8 : 0);
  },
  renderDebug: false, // shows the renderer's work in place of the application, which stands still and gets no input
  renderAtlas: false, // three views of it: the atlas,
  renderAtlasX: 0, // screen pixels
  renderAtlasY: 0,
  renderAtlasScale: 0, // 0: fits the height
  renderDraw: false, // a frame's first `renderDrawCnt` pictures,
  renderDrawCnt: 0,
  renderBatch: false, // a frame up to its `renderBatchCnt`th batch
  renderBatchCnt: 0,
};
