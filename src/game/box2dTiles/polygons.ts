// Cuts outlines into triangles, because the physics engine supports only convex shapes.
import type { b2Vec2 } from '../../../physics/box2d';
import { Geometry } from '../general/Geometry';

/** Returns the angle between the directions from a to b and from b to c, in radians. */
function turnAt(a: b2Vec2, b: b2Vec2, c: b2Vec2): number {
  const turn = Math.atan2(c.y - b.y, c.x - b.x) - Math.atan2(b.y - a.y, b.x - a.x);
  return turn > Math.PI ? turn - 2 * Math.PI : turn < -Math.PI ? turn + 2 * Math.PI : turn;
}

/**
 * Cuts an outline into triangles, beginning at the sharpest corner. If the rest can't be cut, it is returned as the
 * last piece.
 */
export function triangles(outline: readonly b2Vec2[]): b2Vec2[][] {
  const left = [...outline];
  const pieces: b2Vec2[][] = [];
  while (left.length > 3) {
    let best: b2Vec2[] | null = null;
    let sharpest = 0;
    for (let i = 0; i < left.length; i++) {
      const corner = [0, 1, 2].map((n) => left[(i + n) % left.length]!);
      const [a, b, c] = corner as [b2Vec2, b2Vec2, b2Vec2];
      const turn = turnAt(a, b, c);
      if (turn <= sharpest || left.some((p) => !corner.includes(p) && Geometry.pointInsideTriangle(a, b, c, p)))
        continue;
      best = corner;
      sharpest = turn;
    }
    if (!best) break;
    pieces.push(best);
    left.splice(left.indexOf(best[1]!), 1);
  }
  return [...pieces, left];
}
