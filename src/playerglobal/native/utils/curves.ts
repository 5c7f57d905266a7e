// Finds the extreme value of a Bézier curve on one axis. If there is none, an end point is returned, which doesn't
// change bounds that already contain it.

export function quadraticExtreme(p0: number, p1: number, p2: number): number {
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
export function cubicExtreme(p0: number, p1: number, p2: number, p3: number, sign: 1 | -1): number {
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
