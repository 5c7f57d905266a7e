// Draws a frame of the stage, in two steps: the predraw finds out what has changed, and draws into bitmaps what the frame
// needs; then the draw fills the canvas. `LastPicture` explains how both reuse the last frame.

import { hooks } from '../hooks';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { findChangedMasks } from './bitmapCache';
import { Dirty, endMoment } from './changes';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { updateMotion } from './motion';
import { markChangedBitmaps } from './shownBitmaps';

/** Prepares a frame. Returns false if the canvas needn't be drawn again. `stage`: the internal object of the stage. */
export function predrawStage(stage: DisplayObjectInternal, ctx: WebGLContext2D): boolean {
  markChangedBitmaps();
  updateMotion();
  findChangedMasks();
  ctx.branches.haveChanged = stage._dirty !== Dirty.NONE;
  endMoment(); // what changes during the predraw must be noticed by the next one
  stage.__predraw(ctx, false);
  hooks.renderGlyphs?.(); // now, because uploads during the draw would interrupt its batches
  endMoment();
  return ctx.branches.haveChanged;
}
/** Draws a frame. Call this after `ctx.enter`. */
export function drawStage(stage: DisplayObjectInternal, ctx: WebGLContext2D): void {
  ctx.setTransformFromMatrix(stage.__getWorldTransform());
  stage.__draw(ctx, false);
  stage._dirty = Dirty.NONE;
}
