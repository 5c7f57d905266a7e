import { define, strict } from '../../kernel/asc';
import { Vector$Number } from '../vec/Vector';
import { Matrix3D } from './Matrix3D';
import { Vector3D } from './Vector3D';

export class Utils3D {
  static projectVector(m: Matrix3D, v: Vector3D): Vector3D {
    const result = strict(m, Matrix3D)!.transformVector(v);
    result.project();
    result.w = 0;
    return result;
  }
  /**
   * Projects points to the screen. `verts`: x, y and z of each point. Appends the projected x and y of each point to
   * `projectedVerts`, and stores 1 / w in every third element of `uvts`.
   */
  static projectVectors(m: Matrix3D, verts: Vector$Number, projectedVerts: Vector$Number, uvts: Vector$Number): void {
    const matrix = strict(m, Matrix3D)!;
    const places = strict(verts, Vector$Number) as Vector$Number;
    const projected = strict(projectedVerts, Vector$Number) as Vector$Number;
    const texture = strict(uvts, Vector$Number) as Vector$Number;
    if (places.length % 3) return;
    for (let i = 0; i < places.length; i += 3) {
      const { x, y, w } = matrix.transformVector(new Vector3D(places[i], places[i + 1], places[i + 2]));
      projected.push(x / w, y / w);
      while (texture.length < i + 2) texture.push(0);
      texture.__set(i + 2, 1 / w);
    }
  }
  /** Not implemented: returns null. */
  static pointTowards(
    _percent: number,
    mat: Matrix3D,
    pos: Vector3D,
    at: Vector3D | null = null,
    up: Vector3D | null = null,
  ): Matrix3D | null {
    strict(mat, Matrix3D);
    for (const v of [pos, at, up]) strict(v, Vector3D);
    return null;
  }
  static {
    define(this, 'flash.geom::Utils3D');
  }
}
