/** Draws the shapes of which a line consists. */
export interface LinePen {
  /** Fills a quad. The corners are given in order around it. */
  quad(ax: number, ay: number, bx: number, by: number, cx: number, cy: number, dx: number, dy: number): void;
  /**
   * Fills half of a disc with the centre `x`, `y`: the half that lies in the direction of the unit vector `dx`, `dy`.
   */
  cap(x: number, y: number, dx: number, dy: number, radius: number): void;
}

/** Corners are rounded if the cosine of the angle by which the line turns is at most this. Others are pointed. */
const ROUND_CORNER = 0.8;
/**
 * The cosine that replaces `ROUND_CORNER` for lines one pixel wide. Right angles stay pointed, because a rounded corner
 * could leave the outermost pixel empty.
 */
const ROUND_THIN_CORNER = -0.01;
/** The largest angle, in radians, that one quad of a round corner covers. */
const WEDGE = Math.PI / 6;

/** A segment of a line, and the corners of the quad that draws it. Left and right are seen in its direction. */
class Segment {
  startX = 0;
  startY = 0;
  length = 0;
  /** The direction as a unit vector. */
  dx = 0;
  dy = 0;
  /** The vector from the segment to the left edge of the line. The right edge is on the opposite side. */
  leftX = 0;
  leftY = 0;
  // the corners of the quad
  startLeftX = 0;
  startLeftY = 0;
  startRightX = 0;
  startRightY = 0;
  endLeftX = 0;
  endLeftY = 0;
  endRightX = 0;
  endRightY = 0;

  /**
   * Sets the segment, and the corners of its quad as if no other segment were joined to it. Returns false if the
   * segment has no length.
   */
  setTo(startX: number, startY: number, endX: number, endY: number, radius: number): boolean {
    const length = Math.hypot(endX - startX, endY - startY);
    if (!length) return false;
    const dx = (endX - startX) / length;
    const dy = (endY - startY) / length;
    const leftX = dy * radius;
    const leftY = -dx * radius;
    this.startX = startX;
    this.startY = startY;
    this.length = length;
    this.dx = dx;
    this.dy = dy;
    this.leftX = leftX;
    this.leftY = leftY;
    this.startLeftX = startX + leftX;
    this.startLeftY = startY + leftY;
    this.startRightX = startX - leftX;
    this.startRightY = startY - leftY;
    this.endLeftX = endX + leftX;
    this.endLeftY = endY + leftY;
    this.endRightX = endX - leftX;
    this.endRightY = endY - leftY;
    return true;
  }
  draw(pen: LinePen): void {
    const { startLeftX, startLeftY, endLeftX, endLeftY, endRightX, endRightY, startRightX, startRightY } = this;
    pen.quad(startLeftX, startLeftY, endLeftX, endLeftY, endRightX, endRightY, startRightX, startRightY);
  }
}
// These two objects hold the segments before and after the current corner. They are reused for all lines, so that
// drawing allocates no memory.
const segmentA = new Segment();
const segmentB = new Segment();

/**
 * Draws a line through `points` (x, y, x, y, …): a quad for each segment, and round ends unless the line is closed.
 * `isThin`: the line is about one pixel wide. `mayOverlap`: false for half-transparent lines, which would be darker
 * where their shapes overlap.
 */
export function drawPolyline(
  points: readonly number[],
  width: number,
  isThin: boolean,
  mayOverlap: boolean,
  pen: LinePen,
): void {
  const radius = width / 2;
  const count = points.length;
  // If `points` begins with several equal points, only the last of them is used. `first` is its index.
  let first = 0;
  while (first + 2 < count && points[first] === points[first + 2] && points[first + 1] === points[first + 3])
    first += 2;
  let x = points[first]!;
  let y = points[first + 1]!;
  const isClosed = count - first > 6 && x === points[count - 2] && y === points[count - 1];
  if (isClosed) {
    // a closed line starts in the middle of its first segment, so that its first point is a corner like the others
    x = (x + points[first + 2]!) / 2;
    y = (y + points[first + 3]!) / 2;
  }
  const startX = x;
  const startY = y;
  let previous: Segment | null = null;
  for (let i = first + 2; i < count + (isClosed ? 2 : 0); i += 2) {
    const nextX = points[i] ?? startX;
    const nextY = points[i + 1] ?? startY;
    const next: Segment = previous === segmentA ? segmentB : segmentA;
    if (!next.setTo(x, y, nextX, nextY, radius)) continue;
    if (previous) drawToCorner(previous, next, radius, isThin, mayOverlap, pen);
    else if (!isClosed) pen.cap(x, y, -next.dx, -next.dy, radius);
    previous = next;
    x = nextX;
    y = nextY;
  }
  if (previous) previous.draw(pen);
  else pen.cap(x, y, -1, 0, radius); // a single point is drawn as a disc, which consists of two caps
  if (!isClosed) pen.cap(x, y, previous?.dx ?? 1, previous?.dy ?? 0, radius);
}

/**
 * Draws a segment and the corner between it and the next one. The quads of both segments end at the points where their
 * edges meet, so that they don't overlap. At a round corner, they do so only on the inner side, and wedges fill the gap
 * on the outer side. Both get round ends instead if one of the segments is too short for that, or if the corner is
 * round and overlaps are allowed (`mayOverlap`).
 */
function drawToCorner(
  segment: Segment,
  next: Segment,
  radius: number,
  isThin: boolean,
  mayOverlap: boolean,
  pen: LinePen,
): void {
  const { startX: x, startY: y } = next; // the corner
  const cosine = segment.dx * next.dx + segment.dy * next.dy;
  const isRound = cosine <= (isThin ? ROUND_THIN_CORNER : ROUND_CORNER);
  // How much shorter the inner edge of a joined quad is than its segment. Very large if the line turns back. `abs` is
  // needed because rounding may make the cosine less than -1.
  const inset = radius * Math.sqrt(Math.abs((1 - cosine) / (1 + cosine)));
  const canJoin = inset < Math.min(segment.length, next.length);
  if (!canJoin || (isRound && mayOverlap)) {
    segment.draw(pen);
    pen.cap(x, y, segment.dx, segment.dy, radius);
    pen.cap(x, y, -next.dx, -next.dy, radius);
    return;
  }
  const turnsRight = segment.dx * next.dy - segment.dy * next.dx > 0;
  // the vector from the corner to the point where the left edges meet; the right edges meet on the opposite side
  const meetX = ((segment.dy + next.dy) * radius) / (1 + cosine);
  const meetY = (-(segment.dx + next.dx) * radius) / (1 + cosine);
  if (!isRound || !turnsRight) {
    segment.endLeftX = next.startLeftX = x + meetX;
    segment.endLeftY = next.startLeftY = y + meetY;
  }
  if (!isRound || turnsRight) {
    segment.endRightX = next.startRightX = x - meetX;
    segment.endRightY = next.startRightY = y - meetY;
  }
  segment.draw(pen);
  if (!isRound) return;
  const { leftX, leftY } = segment;
  const angle = Math.acos(cosine);
  if (turnsRight) drawWedges(x, y, leftX, leftY, angle, next.startRightX, next.startRightY, pen);
  else drawWedges(x, y, -leftX, -leftY, -angle, next.startLeftX, next.startLeftY, pen);
}

/**
 * Fills the gap at a round corner: the area between the point `innerX`, `innerY` and an arc around `x`, `y`. The arc
 * begins at `x + dx`, `y + dy` and extends by `angle`, in radians. Positive angles are clockwise.
 */
function drawWedges(
  x: number,
  y: number,
  dx: number,
  dy: number,
  angle: number,
  innerX: number,
  innerY: number,
  pen: LinePen,
): void {
  const count = Math.ceil(Math.abs(angle) / WEDGE);
  const cos = Math.cos(angle / count / 2);
  const sin = Math.sin(angle / count / 2);
  for (let i = 0; i < count; i++) {
    const middleX = dx * cos - dy * sin;
    const middleY = dx * sin + dy * cos;
    const endX = middleX * cos - middleY * sin;
    const endY = middleX * sin + middleY * cos;
    pen.quad(innerX, innerY, x + dx, y + dy, x + middleX, y + middleY, x + endX, y + endY);
    dx = endX;
    dy = endY;
  }
}
