import { define, type int } from '../../../../../../kernel/asc';
import { ObjectPool } from '../../../../utils/ObjectPool';

/** A run of edges of one style, to be walked forwards or backwards. */
export class ShapeSubPath {
  static readonly __pool = new ObjectPool(() => new ShapeSubPath());
  pathBegin: int = 0; // first and
  pathEnd: int = 0; // last edge in the raw list
  fromLong: number = 0; // where the walk starts and
  toLong: number = 0; // ends, each point as one number
  needRevert: boolean = false;
  sorted: boolean = false;
  /** The next one in recording order that starts at the same point. */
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
