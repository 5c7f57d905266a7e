import type { int } from '../../../kernel/asc';
import { debugFlags as flags } from '../now';
import type { DynamicAtlas } from './atlas/DynamicAtlas';
import type { WGLRender2D } from './WGLRender2D';

/** How far an arrow key moves the view of the atlas, in pixels. */
const STEP = 10;
const LEFT = 37;
const UP = 38;
const RIGHT = 39;
const DOWN = 40;
const NUMPAD_ADD = 107;
const NUMPAD_SUBTRACT = 109;

let isDrawingAtlas = false;

/**
 * Returns true if a debug view hides the current draw. The views show the atlas instead of the frame, or the frame only
 * up to a certain draw or batch.
 */
export function hidesDraw(ctx: WGLRender2D): boolean {
  if (!ctx.__isFrame()) return false; // drawing into a bitmap, which must be complete because later frames show it, too
  const atlas = ctx.__atlas;
  if (flags.renderAtlas && atlas) {
    if (isDrawingAtlas) return false;
    if (ctx.__drawImageCount === 0) drawAtlas(atlas, ctx);
    return true;
  }
  if (flags.renderDraw) return flags.renderDrawCnt <= ctx.__drawImageCount;
  return flags.renderBatch && flags.renderBatchCnt < ctx.__drawBatchCount;
}

function drawAtlas(atlas: DynamicAtlas, ctx: WGLRender2D): void {
  isDrawingAtlas = true;
  ctx.saveAndReset().setRenderToBitmapData(ctx.__frameTarget);
  if (ctx.__frameTarget) ctx.clear();
  flags.renderAtlasScale ||= ctx.contextScope.height / atlas._wh;
  ctx.translate(flags.renderAtlasX, flags.renderAtlasY);
  ctx.getTransform().a = ctx.getTransform().d = flags.renderAtlasScale;
  ctx.__drawSingleImage(atlas._sysBitmapData, false, false, false);
  ctx.restore();
  isDrawingAtlas = false;
}

/** Called for each key that is pressed while a debug view is on. */
export function onDebugKey(keyCode: int): void {
  const across = (keyCode === RIGHT ? 1 : 0) - (keyCode === LEFT ? 1 : 0);
  if (flags.renderAtlas) {
    flags.renderAtlasX += STEP * across;
    flags.renderAtlasY += STEP * ((keyCode === DOWN ? 1 : 0) - (keyCode === UP ? 1 : 0));
    if (keyCode === NUMPAD_ADD) flags.renderAtlasScale *= 1.1;
    else if (keyCode === NUMPAD_SUBTRACT) flags.renderAtlasScale *= 0.9;
  } else if (flags.renderDraw) flags.renderDrawCnt += across;
  else if (flags.renderBatch) flags.renderBatchCnt += across;
}
