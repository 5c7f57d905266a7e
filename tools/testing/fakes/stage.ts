// A stage without page, frame loop and input. It only holds display objects, and draws them like the real stage.

import { DisplayObjectContainer } from '../../../src/playerglobal/display/DisplayObjectContainer';
import type { InteractiveObject } from '../../../src/playerglobal/display/InteractiveObject';
import type { Stage } from '../../../src/playerglobal/display/Stage';
import { Point } from '../../../src/playerglobal/geom/Point';
import type { Transform } from '../../../src/playerglobal/geom/Transform';
import { drawStage, predrawStage } from '../../../src/playerglobal/native/display/frame';
import { setStage } from '../../../src/playerglobal/native/display/tree';
import { current } from '../../../src/playerglobal/native/now';
import type { WebGLContext2D } from '../../../src/playerglobal/native/renderer/WebGLContext2D';
import { RecordingContext2D } from './context2d';

export class FakeStage extends DisplayObjectContainer {
  declare __focus: InteractiveObject | null;
  declare __stageMouse: Point;
  declare __canvasMouse: Point;
  declare __transform__invert: Transform;
  /** The number of frames that are still drawn after the last change. */
  declare redraws: number;
  declare context: RecordingContext2D;
  /** Creates a stage and makes it the current one. */
  static start(): FakeStage {
    const stage = new FakeStage();
    stage.__stageMouse = new Point();
    stage.__canvasMouse = new Point();
    stage.__transform__invert = new DisplayObjectContainer().transform;
    stage.redraws = 1;
    stage.context = new RecordingContext2D();
    setStage(stage.__internal, stage as unknown as Stage, false, true);
    current.stage = stage as unknown as Stage;
    current.ctx = stage.context;
    return stage;
  }
  /**
   * Draws a frame if something has changed. Returns the calls that the context has logged, or null if nothing was
   * drawn.
   */
  validate(): string[] | null {
    const { context: ctx, __internal: o } = this;
    ctx.log.length = 0;
    const isNeeded = predrawStage(o, ctx);
    const isDrawn = isNeeded || this.redraws > 0;
    if (isDrawn) {
      ctx.save();
      drawStage(o, ctx);
      ctx.restore();
      this.redraws = isNeeded ? 1 : this.redraws - 1;
    }
    return isDrawn ? ctx.log.slice(1, -1) : null;
  }
  /** Draws a whole frame on a real context, even if nothing has changed. */
  drawFrame(ctx: WebGLContext2D): void {
    const { __internal: o } = this;
    current.frame++;
    ctx.batchStart();
    ctx.reset();
    predrawStage(o, ctx);
    ctx.enter(o.__lastPicture.readsCanvas());
    ctx.save().fill(0xffffffff);
    drawStage(o, ctx);
    ctx.restore();
    ctx.batchStop();
    ctx.present();
  }
}
