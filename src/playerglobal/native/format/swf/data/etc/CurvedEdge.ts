/*
 * Extends the straight edge with a control point and overrides its methods so that copies,
 * reversals and texts keep the curve. Objects are taken from this class's own pool and given back
 * to it.
 */
import { define, type int } from '../../../../../../kernel/asc';
import { ObjectPool, type Pool } from '../../../../utils/ObjectPool';
import { StraightEdge } from './StraightEdge';

/** A quadratic curve between two points. */
export class CurvedEdge extends StraightEdge {
  static override readonly __pool: Pool<CurvedEdge> = new ObjectPool(() => new CurvedEdge());
  controlX: int = 0;
  controlY: int = 0;

  /**
   * The control point stands before the end point, so the argument order differs from that of the
   * base method.
   */
  override __setTo(
    fromX: int,
    fromY: int,
    controlX: int,
    controlY: int,
    toX: int,
    toY: int,
    lineStyleIdx: int = 0,
    fillStyleIdx: int = 0,
  ): this {
    this.controlX = controlX | 0;
    this.controlY = controlY | 0;
    return super.__setTo(fromX, fromY, toX, toY, lineStyleIdx, fillStyleIdx);
  }
  override __clone(): CurvedEdge {
    const { fromX, fromY, controlX, controlY, toX, toY, lineStyleIdx, fillStyleIdx } = this;
    return CurvedEdge.__pool.get().__setTo(fromX, fromY, controlX, controlY, toX, toY, lineStyleIdx, fillStyleIdx);
  }
  /**
   * Only the ends swap: 0,0 to 10,0 with control 5,8 becomes 10,0 to 0,0 with the same control.
   */
  override reverseWithNewFillStyle(fillStyleIdx: int): CurvedEdge {
    const { fromX, fromY, controlX, controlY, toX, toY, lineStyleIdx } = this;
    return CurvedEdge.__pool.get().__setTo(toX, toY, controlX, controlY, fromX, fromY, lineStyleIdx, fillStyleIdx);
  }
  /**
   * Without this override, curves would end up in the pool of straight edges.
   */
  override __release(): void {
    CurvedEdge.__pool.release(this);
  }
  override toString(): string {
    return super.toString().replace(', end:', `, control:${this.controlX} ${this.controlY}, end:`);
  }
  static {
    define(this, 'flash.__native.format.swf.data.etc::CurvedEdge', { plain: true });
  }
}
