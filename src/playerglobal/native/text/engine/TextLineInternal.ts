import { define } from '../../../../kernel/asc';
import type { Stage } from '../../../display/Stage';
import { Matrix } from '../../../geom/Matrix';
import { Point } from '../../../geom/Point';
import type { Rectangle } from '../../../geom/Rectangle';
import type { TextLine } from '../../../text/engine/TextLine';
import type { BitmapStore } from '../../bitmap/BitmapStore';
import { DisplayObjectContainerInternal } from '../../display/DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from '../../display/DisplayObjectInternal';
import { type Purpose, paintContent } from '../../display/painting';
import type { WebGLContext2D } from '../../renderer/WebGLContext2D';

const sMatrix = new Matrix();
const sPoint = new Point();

/** Draws a line of the text engine: first its letters, then its graphics. */
export class TextLineInternal extends DisplayObjectContainerInternal {
  declare readonly __external: TextLine;

  /**
   * Returns the line's transform to the canvas or bitmap, including `lineRotation`. The next call overwrites the result.
   */
  private lineWorldTransform(world: Matrix): Matrix {
    return sMatrix.__copyFrom(this.__external._lineRotationTransform).__concat(world);
  }
  protected override prepare(ctx: WebGLContext2D, world: Matrix, smoothing: boolean, purpose: Purpose): void {
    super.prepare(ctx, world, smoothing, purpose);
    const matrix = this.lineWorldTransform(world);
    for (const atom of this.__external._clusters) atom.__predraw(matrix);
  }
  protected override drawOwn(ctx: WebGLContext2D, world: Matrix, smoothing: boolean, purpose: Purpose): void {
    super.drawOwn(ctx, world, smoothing, purpose);
    const matrix = this.lineWorldTransform(world);
    for (const atom of this.__external._clusters) atom.__draw(ctx, matrix);
  }
  override __drawsItself(): boolean {
    return this.__external._clusters.length > 0 || super.__drawsItself();
  }
  /** Letters can't be moved. */
  protected override moveQuads(): boolean {
    return false;
  }
  override __findSingleBitmap(): null {
    return null;
  }
  override __drawAsMask(target: BitmapStore, world: Matrix, purpose: Purpose): void {
    paintContent(this, target, world, purpose);
  }

  /** A hit on a graphic that takes no input counts as a hit on the line. */
  override __findTarget(x: number, y: number): DisplayObjectInternal | null {
    const target = super.__findTarget(x, y);
    return this.findStrict(target) ?? (target && this.__isHitItself(x, y, true, true) ? this : null);
  }
  /** Returns true anywhere in the line's bounds, also between its letters. */
  override __hitTestGraphics(x: number, y: number): boolean {
    return this.__external._bounds.__containsPoint(
      this.__external.__globalToLocal__world(sPoint.__setTo(x, y), sPoint),
    );
  }
  override __expandByContent(rect: Rectangle, matrix: Matrix | null, visible: boolean): void {
    rect.__expandByBox(this.__external._bounds, matrix);
    super.__expandByContent(rect, matrix, visible);
  }

  override __setStageChildren(stage: Stage | null, stageInternal: boolean, silent: boolean): void {
    super.__setStageChildren(stage, stageInternal, silent);
    for (const region of this.__external._mirrorRegions) region?.__broadcastSetStage(stage, silent);
  }
  static {
    define(this, 'flash.__native.text.engine::TextLineInternal', { plain: true });
  }
}
