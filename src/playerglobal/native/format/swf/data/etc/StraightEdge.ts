/*
 * Holds one edge of a shape in a reusable object. Copies and reversals are new objects from the
 * pool, filled by `__setTo`, so the source edge stays unchanged. Whoever takes an edge has to
 * release it once, after its last use.
 */
import { define, defineInterface, type int } from '../../../../../../kernel/asc';
import { ObjectPool, type Pool } from '../../../../utils/ObjectPool';

export interface IEdge {
  reverseWithNewFillStyle(fillStyleIdx: int): IEdge;
}
/**
 * The type above vanishes at run time; this constant of the same name is what `implements` lists
 * below.
 */
export const IEdge = defineInterface<IEdge>('flash.__native.format.swf.data.etc::IEdge');

/** A line between two points in twips. Styles are indexes into the shape's style lists, counted from 1. 0: none. */
export class StraightEdge implements IEdge {
  static readonly __pool: Pool<StraightEdge> = new ObjectPool(() => new StraightEdge());
  fromX: int = 0;
  fromY: int = 0;
  toX: int = 0;
  toY: int = 0;
  lineStyleIdx: int = 0;
  fillStyleIdx: int = 0;

  /**
   * Sets each field, so nothing remains from an earlier use. `| 0` cuts fractions: 2.7 becomes 2.
   */
  __setTo(fromX: int, fromY: int, toX: int, toY: int, lineStyleIdx: int = 0, fillStyleIdx: int = 0): this {
    this.fromX = fromX | 0;
    this.fromY = fromY | 0;
    this.toX = toX | 0;
    this.toY = toY | 0;
    this.lineStyleIdx = lineStyleIdx | 0;
    this.fillStyleIdx = fillStyleIdx | 0;
    return this;
  }
  __clone(): StraightEdge {
    const { fromX, fromY, toX, toY, lineStyleIdx, fillStyleIdx } = this;
    return StraightEdge.__pool.get().__setTo(fromX, fromY, toX, toY, lineStyleIdx, fillStyleIdx);
  }
  /**
   * The line style is kept and the fill style replaced, which lets an edge serve the fill on its
   * other side.
   */
  reverseWithNewFillStyle(fillStyleIdx: int): StraightEdge {
    return StraightEdge.__pool
      .get()
      .__setTo(this.toX, this.toY, this.fromX, this.fromY, this.lineStyleIdx, fillStyleIdx);
  }
  __release(): void {
    StraightEdge.__pool.release(this);
  }
  toString(): string {
    const { lineStyleIdx, fillStyleIdx, fromX, fromY, toX, toY } = this;
    return `stroke:${lineStyleIdx}, fill:${fillStyleIdx}, start:${fromX} ${fromY}, end:${toX} ${toY}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data.etc::StraightEdge', { plain: true, implements: [IEdge] });
  }
}
