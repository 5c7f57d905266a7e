// A drawing context for page tests, and a function that advances the frame counter, as the app's frame loop does.

import { current } from '../../src/playerglobal/native/now';
import { WebGLContext2D } from '../../src/playerglobal/native/renderer/WebGLContext2D';
import { WContext3D } from '../../src/playerglobal/native/renderer3D/WContext3D';

const contexts = new Map<number, WebGLContext2D>();

/**
 * Selects the context for the WebGL version `WContext3D.sMaxVersion`. There is one for each version, created when it is
 * first needed. New bitmaps belong to the selected context.
 */
export function startContext(): WebGLContext2D {
  let ctx = contexts.get(WContext3D.sMaxVersion);
  if (!ctx) {
    ctx = new WebGLContext2D(document.createElement('canvas'));
    ctx.configureBackBuffer(64, 64);
    ctx.atlas.level = 1; // a small atlas, because clearing a large one takes a second
    contexts.set(WContext3D.sMaxVersion, ctx);
  }
  current.ctx = ctx;
  nextFrame();
  return ctx;
}
export function nextFrame(frames = 1): void {
  current.frame += frames;
}
