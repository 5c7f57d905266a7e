import { define, type int } from '../../../../../../kernel/asc';
import { ObjectPool } from '../../../../utils/ObjectPool';

/** A run of connected edges: a part of a line, or of the outline of a fill. */
export class ShapeSubPath {
  static readonly __pool = new ObjectPool(() => new ShapeSubPath());
  pathBegin: int = 0; // index of the first edge in `ShapePath.path`
  pathEnd: int = 0; // index of the last edge
  fromLong: number = 0; // start point, as a `pointKey`
  toLong: number = 0; // end point, as a `pointKey`
  needRevert: boolean = false; // true: the outline follows the edges backwards
  sorted: boolean = false;
  /** The next sub-path with the same start point, in the order of the records. */
  next: ShapeSubPath | null = null;

  __setTo(pathBegin: int, pathEnd: int, fromLong: number, toLong: number, needRevert: boolean): this {
    this.pathBegin = pathBegin;
    this.pathEnd = pathEnd;
    this.fromLong = fromLong;
    this.toLong = toLong;
    this.needRevert = needRevert;
    this.sorted = false;
    this.next = null;
    return this;
  }
  static {
    define(this, 'flash.__native.format.swf.data.etc::ShapeSubPath', { plain: true });
  }
}
