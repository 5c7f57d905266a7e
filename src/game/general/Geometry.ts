import { type b2AABB, b2Dot, b2PolygonDef, b2Vec2 } from '../../../physics/box2d';
import { define } from '../../kernel/asc';
import { Trig } from './Trig';

/** Returns the unit vector from `a` to `b`, or a zero vector if both are at the same place. */
function direction(a: b2Vec2, b: b2Vec2): b2Vec2 {
  const unit = new b2Vec2(b.x - a.x, b.y - a.y);
  unit.Normalize();
  return unit;
}
/**
 * Returns a point on the line through `a` with the direction `unit`. `distance` is measured from the point of the line
 * that is nearest to the origin.
 */
function alongLine(a: b2Vec2, unit: b2Vec2, distance: number): b2Vec2 {
  const across = unit.y * a.x - unit.x * a.y;
  return new b2Vec2(distance * unit.x + across * unit.y, distance * unit.y - across * unit.x);
}

/** Plane geometry. Points that are passed in are never changed. */
export class Geometry {
  /** Returns the intersection of two infinite lines. For parallel lines, its coordinates are infinite or NaN. */
  static lineIntersection(a1: b2Vec2, a2: b2Vec2, b1: b2Vec2, b2: b2Vec2): b2Vec2 {
    const [ax, ay] = [a2.x - a1.x, a2.y - a1.y];
    const [bx, by] = [b2.x - b1.x, b2.y - b1.y];
    const t = ((b1.x - a1.x) * by - (b1.y - a1.y) * bx) / (ax * by - ay * bx);
    return new b2Vec2(a1.x + ax * t, a1.y + ay * t);
  }
  /** Returns the intersection of two segments, or null if they don't cross or only touch. */
  static segmentIntersection(p1: b2Vec2, p2: b2Vec2, q1: b2Vec2, q2: b2Vec2): b2Vec2 | null {
    if (Math.max(p1.x, p2.x) < Math.min(q1.x, q2.x) || Math.min(p1.x, p2.x) > Math.max(q1.x, q2.x)) return null;
    if (Math.max(p1.y, p2.y) < Math.min(q1.y, q2.y) || Math.min(p1.y, p2.y) > Math.max(q1.y, q2.y)) return null;
    if (Geometry.isLeft(p1, p2, q1) * Geometry.isLeft(p1, p2, q2) >= 0) return null;
    if (Geometry.isLeft(q1, q2, p1) * Geometry.isLeft(q1, q2, p2) >= 0) return null;
    return Geometry.lineIntersection(p1, p2, q1, q2);
  }
  /**
   * Returns twice the area of the triangle. It is positive if `c` is to the right of the way from `a` to `b` on the
   * screen, and negative if it is to the left.
   */
  static isLeft(a: b2Vec2, b: b2Vec2, c: b2Vec2): number {
    return (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
  }
  /** Returns true if `p` is inside the triangle or on its edges. */
  static pointInsideTriangle(a: b2Vec2, b: b2Vec2, c: b2Vec2, p: b2Vec2): boolean {
    const isInside = (start: b2Vec2, end: b2Vec2, opposite: b2Vec2): boolean =>
      Geometry.isLeft(start, end, p) * Geometry.isLeft(start, end, opposite) >= 0;
    return isInside(a, b, c) && isInside(b, c, a) && isInside(c, a, b);
  }
  static squareDistancePointToPoint(a: b2Vec2, b: b2Vec2): number {
    return (b.x - a.x) ** 2 + (b.y - a.y) ** 2;
  }
  static squareDistancePointToSegment(a: b2Vec2, b: b2Vec2, p: b2Vec2): number {
    return Geometry.squareDistancePointToPoint(Geometry.nearestPointOnSegment(a, b, p), p);
  }
  static nearestPointOnLine(a: b2Vec2, b: b2Vec2, p: b2Vec2): b2Vec2 {
    const unit = direction(a, b);
    return alongLine(a, unit, b2Dot(unit, p));
  }
  static nearestPointOnSegment(a: b2Vec2, b: b2Vec2, p: b2Vec2): b2Vec2 {
    const unit = direction(a, b);
    return alongLine(a, unit, Math.min(Math.max(b2Dot(unit, p), b2Dot(unit, a)), b2Dot(unit, b)));
  }
  /** Returns true if the segment crosses the rectangle or lies in it. */
  static segmentTouchesRectangle({ lowerBound: low, upperBound: high }: b2AABB, p1: b2Vec2, p2: b2Vec2): boolean {
    if (Math.max(p1.x, p2.x) < low.x || Math.min(p1.x, p2.x) > high.x) return false;
    if (Math.max(p1.y, p2.y) < low.y || Math.min(p1.y, p2.y) > high.y) return false;
    const normal = new b2Vec2(p2.y - p1.y, p1.x - p2.x);
    const distance = b2Dot(normal, p1);
    const isBeyond = (x: number, y: number): boolean => normal.x * x + normal.y * y > distance;
    const corners = [
      isBeyond(low.x, low.y),
      isBeyond(high.x, low.y),
      isBeyond(high.x, high.y),
      isBeyond(low.x, high.y),
    ];
    return corners.includes(true) && corners.includes(false);
  }
  /**
   * Returns the position of `p` along the line from `a` (0) to `b` (1). Points beyond the ends are below 0 or above 1.
   */
  static between(a: b2Vec2, b: b2Vec2, p: b2Vec2): number {
    const unit = direction(a, b);
    const start = b2Dot(a, unit);
    const length = b2Dot(b, unit) - start;
    return length && (b2Dot(p, unit) - start) / length;
  }
  static lerpVec2(a: b2Vec2, b: b2Vec2, t: number): b2Vec2 {
    return new b2Vec2(a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t);
  }
  /** Creates a regular polygon, or changes `def` into one. */
  static setupPolygon(
    def: b2PolygonDef | null,
    count: number,
    radius: number,
    centre: b2Vec2 | null = null,
    angleOffset = 0,
  ): b2PolygonDef {
    const polygon = def ?? new b2PolygonDef();
    polygon.vertexCount = Math.trunc(count);
    const { x, y } = centre ?? new b2Vec2();
    for (let i = 0; i < count; i++) {
      const angle = (i * 360) / count + angleOffset;
      polygon.vertices[i] = new b2Vec2(Trig.getCos(angle) * radius + x, Trig.getSin(angle) * radius + y);
    }
    return polygon;
  }
  static {
    define(this, 'com.brindlewick.general::Geometry');
  }
}
