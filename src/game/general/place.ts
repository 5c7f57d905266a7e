export interface Place {
  readonly x: number;
  readonly y: number;
}
/** Returns true if two places are at most `across` apart horizontally, and at most `down` vertically. */
export const isNear = (a: Place, b: Place, across: number, down = across): boolean =>
  Math.abs(a.x - b.x) <= across && Math.abs(a.y - b.y) <= down;
/** How far a clip extends from its position, in pixels. Clips can be mirrored, so `side` applies to both sides. */
export interface Box {
  readonly side: number;
  readonly above: number;
  readonly below: number;
}
