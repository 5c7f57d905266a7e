import type { Bounds } from '../utils/Bounds';
import { Opcode, type Segment } from './commands';

/** Extends `bounds` by a line or curve whose start they already contain. `margin`: half of the line's width. */
export function extendBySegment(bounds: Bounds, segment: Segment, margin: number): void {
  const { from, x, y } = segment;
  bounds.extendByPoint(x, y, margin);
  if (segment.opcode === Opcode.CURVE_TO) {
    const { x1, y1 } = segment;
    bounds.extendByPoint(quadraticExtreme(from.x, x1, x), quadraticExtreme(from.y, y1, y), margin);
  } else if (segment.opcode === Opcode.CUBIC_CURVE_TO) {
    const { x1, y1, x2, y2 } = segment;
    for (const sign of [1, -1] as const)
      bounds.extendByPoint(cubicExtreme(from.x, x1, x2, x, sign), cubicExtreme(from.y, y1, y2, y, sign), margin);
  }
}

// These functions find the extreme value of a Bézier curve on one axis. If there is none, they return an end point, which
// doesn't change bounds that already contain it.

function quadraticExtreme(p0: number, p1: number, p2: number): number {
  if (p1 >= p0 && p1 <= p2) return p2;
  const t = (p0 - p1) / (p0 - 2 * p1 + p2);
  if (t < 0) return p0;
  if (t > 1) return p2;
  return p0 * (1 - t) ** 2 + 2 * p1 * (1 - t) * t + p2 * t ** 2;
}

/**
 * Returns the local minimum (`sign`: 1) or maximum (`sign`: -1) of a cubic curve, rounded to a whole number. Returns
 * `p3` if there is none.
 */
function cubicExtreme(p0: number, p1: number, p2: number, p3: number, sign: 1 | -1): number {
  if (Math.min(p1, p2) >= p0 && Math.max(p1, p2) <= p3) return p3;
  const d0 = p1 - p0;
  const d1 = 2 * (p2 - p1);
  let d2 = p3 - p2;
  if (d0 + d2 === d1) d2 *= 1.0001; // otherwise `a` would be 0, and the division below would fail
  const a = d0 - d1 + d2;
  const t = (2 * d0 - d1 + sign * Math.sqrt((d1 - 2 * d0) ** 2 - 4 * d0 * a)) / (2 * a);
  if (!(t >= 0 && t <= 1)) return p3;
  const u = 1 - t;
  return Math.round(p0 * u ** 3 + 3 * p1 * t * u ** 2 + 3 * p2 * u * t ** 2 + p3 * t ** 3);
}
