import type { int } from '../../../kernel/asc';
import { current, debugFlags as flags } from '../now';
import type { QuadBatch } from './QuadBatch';
import type { WebGLContext2D } from './WebGLContext2D';

/** How far an arrow key moves the view of the atlas, in pixels. */
const STEP = 10;
const LEFT = 37;
const UP = 38;
const RIGHT = 39;
const DOWN = 40;
const NUMPAD_ADD = 107;
const NUMPAD_SUBTRACT = 109;

/**
 * Called before quads are drawn while a debug view is on. Returns how many of them it shows: it may show the frame only
 * up to a certain quad or batch.
 */
export function countShownQuads({ quadsDrawn, batchesDrawn }: QuadBatch, quads: int): int {
  const { ctx } = current;
  const frame = ctx?.__frameTarget?._texture ?? null;
  // other bitmaps must be complete, because later frames show them, too
  if (ctx?.device.getRenderToTexture() !== frame) return quads;
  if (flags.renderDraw) return Math.max(0, Math.min(flags.renderDrawCnt - quadsDrawn, quads));
  return flags.renderBatch && flags.renderBatchCnt < batchesDrawn ? 0 : quads;
}
/** Covers the screen with the atlas if that debug view is on. */
export function showAtlas(ctx: WebGLContext2D): void {
  const { bitmap } = ctx.atlas;
  if (!flags.renderAtlas || !bitmap) return;
  ctx.saveAndReset().clear();
  flags.renderAtlasScale ||= ctx.contextScope.height / bitmap._height;
  const { renderAtlasScale: scale, renderAtlasX, renderAtlasY } = flags;
  ctx.setTransform(scale, 0, 0, scale, renderAtlasX, renderAtlasY).single.draw(bitmap, false);
  ctx.restore();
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
