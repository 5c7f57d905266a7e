// A drawing context for page tests, and the clock that the frame loop would turn.

import { SystemBitmapData } from '../../src/playerglobal/native/display/SystemBitmapData';
import { current } from '../../src/playerglobal/native/now';
import { WebGLContext2D } from '../../src/playerglobal/native/renderer/WebGLContext2D';
import { WContext3D } from '../../src/playerglobal/native/renderer3D/WContext3D';

const contexts = new Map<number, WebGLContext2D>();

/** One for each GL version; bitmaps made from now on belong to it. */
export function startContext(): WebGLContext2D {
  let ctx = contexts.get(WContext3D.sMaxVersion);
  if (!ctx) {
    ctx = new WebGLContext2D(document.createElement('canvas'));
    ctx.configureBackBuffer(64, 64);
    ctx.batchLevel(1); // a small atlas: a large one takes a second to clear
    contexts.set(WContext3D.sMaxVersion, ctx);
  }
  current.ctx = ctx;
  nextFrame();
  SystemBitmapData.__clearUnused(); // buffers of the other one
  return ctx;
}
export function nextFrame(frames = 1): void {
  current.frame += frames;
  current.ctx?.frameNumber(current.frame);
}
